#include "liveops/countdown.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <vector>

#include "engine/loop.h"

namespace liveops {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

void EachTimer(const Message& message, const std::function<void(const api::RecurrentTimer&)>& take) {
  if (message.GetDescriptor() == api::RecurrentTimer::descriptor())
    return take(static_cast<const api::RecurrentTimer&>(message));
  const auto* reflection = message.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  reflection->ListFields(message, &fields);
  for (const auto* field : fields) {
    if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
    if (!field->is_repeated()) {
      EachTimer(reflection->GetMessage(message, field), take);
      continue;
    }
    for (int i = 0; i < reflection->FieldSize(message, field); ++i)
      EachTimer(reflection->GetRepeatedMessage(message, field, i), take);
  }
}

double Now() { return engine::Loop::Current().RealTime(); }

}  // namespace

Countdown::Countdown(const api::RecurrentTimer& timer)
    : m_state(std::make_shared<State>(
          State{Now() + double(timer.remaining().seconds()), double(timer.frequency().seconds())})) {}

int64_t Countdown::SecondsLeft() const { return int64_t(std::ceil(std::max(0.0, m_state->End - Now() - 1e-6))); }

void Countdown::Restart() const { m_state->End = Now() + m_state->Frequency; }

std::shared_ptr<api::Operation> Countdowns::Keep(api::Operation operation) {
  // The timers go with the operation: their addresses may belong to others then.
  std::shared_ptr<api::Operation> kept(new api::Operation(std::move(operation)),
                                       [running = m_running](const api::Operation* ended) {
                                         EachTimer(*ended, [&](const auto& timer) { running->erase(&timer); });
                                         delete ended;
                                       });
  EachTimer(*kept, [this](const auto& timer) { m_running->insert_or_assign(&timer, Countdown(timer)); });
  return kept;
}

Countdown Countdowns::Of(const api::RecurrentTimer& timer) const {
  const auto found = m_running->find(&timer);
  return found == m_running->end() ? Countdown(timer) : found->second;
}

}  // namespace liveops
