#include <algorithm>

#include "slots/machine/play.h"
#include "tables/service/gambler.h"

namespace slots {
namespace {

constexpr int32_t LuckyFair = 464, NightMarket = 2, SeaLantern = 3;

// Plays a machine with all that it brings: free spins, jackpots and picking games.
struct Gambler : tables::Gambler {
  explicit Gambler(int32_t machine) : m_machine(machine) {}
  ~Gambler() override { EndLife(); }

  void Sit(engine::Reply<engine::Nothing> isThere) override { Arrive(std::move(isThere)); }
  void Step(uint64_t whim, engine::Reply<int64_t> told) override {
    if (m_hasPicks) return void(Pick(std::move(told)));
    if (whim % 4 == 0) m_play.Bet(whim % 8 ? +1 : -1);
    const int64_t stake = State::StakeOf(m_play.Next());
    m_play.Spin({this, [this, told, stake](const engine::Result<SpinSlot::Answer>& outcome) {
                   if (!outcome) return Platform::IsInDoubt(outcome.Code) ? told.Fail(outcome) : told.Succeed(0);
                   m_hasPicks = outcome.Data.IsBonusRoundWon;
                   told.Succeed(outcome.Data.TotalWinAmount - stake);
                 }});
  }

 private:
  // Some machines open on a later level: the fair is where it is reached.
  engine::Routine Arrive(engine::Reply<engine::Nothing> isThere) {
    auto told = co_await Read(m_machine);
    while (told.Code == engine::Status::FailedPrecondition && co_await Read(LuckyFair)) {
      for (int more = 0; more < 5 && m_play.Stake() < 100; ++more) m_play.Bet(+1);  // nothing to raise in a free one
      co_await engine::Answer<SpinSlot::Answer>([this](auto reply) { m_play.Spin(std::move(reply)); });
      told = co_await Read(m_machine);
    }
    told ? isThere.Succeed({}) : isThere.Fail(told);
  }
  engine::Answer<GetSlotMachineInfo::Answer> Read(int32_t machine) {
    return engine::Answer<GetSlotMachineInfo::Answer>(
        [this, machine](auto reply) { m_play.Read(machine, std::move(reply)); });
  }

  // One box after the other. One whose answer was lost is opened again, and tells the same.
  engine::Routine Pick(engine::Reply<int64_t> told) {
    if (!m_isPickLost) {
      const auto game = co_await engine::Answer<StartBonusGame::Answer>(
          [this](auto reply) { Get<Platform>().Ask(StartBonusGame{m_machine}, std::move(reply)); });
      if (!game) co_return told.Fail(game);
      const auto level =
          std::ranges::find_if(game.Data.LevelsInfo, [](auto& one) { return one.AllowedSelections > 0; });
      if (level == game.Data.LevelsInfo.end()) co_return told.Fail(engine::Status::DataLoss, "a game without an end");
      const bool goesOn = m_pick.activeBonusGameId == game.Data.BonusGameId && m_pick.levelOrdinal == level->Ordinal;
      m_pick = {game.Data.BonusGameId, level->Ordinal, goesOn ? m_pick.selectionOrdinal + 1 : 1};
    }
    m_isPickLost = true;
    const auto opened = co_await engine::Answer<ProcessBonusLevelSelection::Answer>(
        [this](auto reply) { Get<Platform>().Ask(m_pick, std::move(reply)); });
    if (!opened) co_return told.Fail(opened);
    m_isPickLost = false;
    m_hasPicks = !opened.Data.IsGameCompleted;
    told.Succeed(opened.Data.AmountAddedToBalance);
  }

  const int32_t m_machine;
  Play m_play;
  ProcessBonusLevelSelection m_pick;
  bool m_hasPicks = false, m_isPickLost = false;
};

template <int32_t Machine>
struct At : Gambler {
  At() : Gambler(Machine) {}
};
const tables::Gambles<At<LuckyFair>> fair("slots");
const tables::Gambles<At<NightMarket>> market("slots_market");
const tables::Gambles<At<SeaLantern>> sea("slots_sea");

}  // namespace
}  // namespace slots
