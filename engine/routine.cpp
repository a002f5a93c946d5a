#include "engine/routine.h"

namespace engine {

void Routine::Promise::Begin(Owner* owner) {
  This = std::make_shared<State>();
  OwnedBy = owner;
  This->Handle = std::coroutine_handle<Promise>::from_promise(*this);
  This->Life = owner->LifeOf();
  Ending = owner->AtEnd([state = This] { state->Stop(); });
}

Routine::Promise::~Promise() {
  if (!This->Life.Ended()) OwnedBy->ForgetAtEnd(Ending);
  This->End();
}

void Routine::Promise::unhandled_exception() noexcept {
  try {
    throw;
  } catch (const std::exception& error) {
    ReportFault("Routine", error.what());
  } catch (...) {
    ReportFault("Routine", "an exception of unknown type");
  }
}

void Routine::State::Resume() {
  if (!Handle) return;
  const auto keep = shared_from_this();
  IsRunning = true;
  Handle.resume();
}

void Routine::State::Stop() {
  if (!Handle || std::exchange(IsStopped, true)) return;
  if (!IsRunning) Handle.destroy();
}

void Routine::State::Suspend() {
  IsRunning = false;
  if (IsStopped) Handle.destroy();
}

void Routine::State::End() {
  Handle = nullptr;
  for (const auto& wake : std::exchange(Waiting, {})) wake();
}

void Routine::Stop() const { Its().Stop(); }
bool Routine::IsDone() const { return !Its().Handle; }

void Routine::await_suspend(std::coroutine_handle<Promise> waiting) const {
  const auto state = waiting.promise().This;
  // In the next frame's turn, not on the stack of the one that ends.
  Its().Waiting.push_back([state] {
    if (Loop::IsRunning()) Loop::Current().Once(Phase::Routines, state->Life, {}, [state] { state->Resume(); });
  });
  state->Suspend();
}

void Until::await_suspend(std::coroutine_handle<Routine::Promise> waiting) const {
  const auto state = waiting.promise().This;
  Loop::Current().Once(
      At, state->Life, Due, [state] { state->Resume(); }, When, [state] { return !state->Handle; });
  state->Suspend();
}

}  // namespace engine
