#include "slots/machine/play.h"

#include "engine/ask.h"

namespace slots {

void Play::Read(int32_t machine, engine::Reply<GetSlotMachineInfo::Answer> reply) {
  Get<Platform>().Ask(GetSlotMachineInfo{.id = machine, .EventItemId = m_state.Mission},
                      {this, [this, machine, reply](const engine::Result<GetSlotMachineInfo::Answer>& told) {
                         m_state.Id = machine;
                         if (told) {
                           m_state.Take(told.Data);
                           Hear(m_state.Chips, 0);
                         }
                         reply(told);
                       }});
}

engine::Routine Play::Spin(engine::Reply<SpinSlot::Answer> reply) {
  if (!m_wish) {
    m_unseen.Set(Stake());
    m_wish = {m_state.Next(), Platform::NewWish()};
  }
  const auto outcome = co_await engine::Answer<SpinSlot::Answer>([this](engine::Reply<SpinSlot::Answer> answered) {
    Get<Platform>().Ask(m_wish->Spin, std::move(answered), m_wish->Id);
  });
  if (outcome) {
    m_state.Take(std::exchange(m_wish, std::nullopt)->Spin, outcome.Data);
    Hear(m_state.Chips, outcome.Data.TotalWinAmount + outcome.Data.WonForAll());
  } else if (!Platform::IsInDoubt(outcome.Code)) {
    m_wish.reset();
    co_await engine::Ask(*this, &Play::Read, m_state.Id);
  }
  reply(outcome);
}

engine::Routine Play::TakeGift(int64_t gift, int64_t lineBet, engine::Reply<SpinSlot::Answer> reply) {
  const SpinSlot spin{
      .spinType = SpinSlot::Given, .lines = m_state.Lines, .id = m_state.Id, .amount = lineBet, .activeGiftId = gift};
  const auto outcome = co_await Get<Platform>().Ask(spin);
  if (outcome) {
    m_state.Take(spin, outcome.Data);
    Hear(m_state.Chips, 0);
  }
  reply(outcome);
}

engine::Routine Play::OpenPicks(engine::Reply<StartBonusGame::Answer> reply) {
  const auto opened = co_await Get<Platform>().Ask(StartBonusGame{.slotMachineId = m_state.Id});
  if (opened) m_picks.Take(opened.Data);
  if (opened || !Platform::IsInDoubt(opened.Code)) m_state.HasPicks = opened.Ok;
  reply(opened);
}

engine::Routine Play::Pick(int32_t chest, engine::Reply<ProcessBonusLevelSelection::Answer> reply) {
  const ProcessBonusLevelSelection pick{m_picks.Id, m_picks.Level, chest};
  const auto opened = co_await Get<Platform>().Ask(pick);
  if (opened) {
    m_picks.Take(chest, opened.Data);
    m_state.Take(opened.Data);
    if (opened.Data.IsGameCompleted) Hear(m_state.Chips, opened.Data.AmountAddedToBalance);
  }
  reply(opened);
}

}  // namespace slots
