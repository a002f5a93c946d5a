#include "slots/machine/play.h"

namespace slots {

void Play::Read(int32_t machine, engine::Reply<GetSlotMachineInfo::Answer> reply) {
  Get<Platform>().Ask(GetSlotMachineInfo{.id = machine},
                      {this, [this, machine, reply](const engine::Result<GetSlotMachineInfo::Answer>& told) {
                         m_state.Id = machine;
                         if (told) m_state.Take(told.Data);
                         reply(told);
                       }});
}

engine::Routine Play::Spin(engine::Reply<SpinSlot::Answer> reply) {
  if (!m_wish) m_wish = {m_state.Next(), Platform::NewWish()};
  const auto outcome = co_await engine::Answer<SpinSlot::Answer>([this](engine::Reply<SpinSlot::Answer> answered) {
    Get<Platform>().Ask(m_wish->Spin, std::move(answered), m_wish->Id);
  });
  if (outcome) {
    m_state.Take(std::exchange(m_wish, std::nullopt)->Spin, outcome.Data);
  } else if (!Platform::IsInDoubt(outcome.Code)) {
    m_wish.reset();
    co_await engine::Answer<GetSlotMachineInfo::Answer>(
        [this](engine::Reply<GetSlotMachineInfo::Answer> answered) { Read(m_state.Id, std::move(answered)); });
  }
  reply(outcome);
}

}  // namespace slots
