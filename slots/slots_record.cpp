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
    if (m_play.Now().HasPicks && !m_play.IsInDoubt()) return void(Pick(whim, std::move(told)));
    if (whim % 4 == 0) m_play.Bet(whim % 8 ? +1 : -1);
    const int64_t stake = State::StakeOf(m_play.Next());
    m_play.Spin({this, [this, told, stake](const engine::Result<SpinSlot::Answer>& outcome) {
                   if (!outcome) return Platform::IsInDoubt(outcome.Code) ? told.Fail(outcome) : told.Succeed(0);
                   m_isPicking = false;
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

  // Any box. One whose answer was lost is opened again, and tells the same.
  engine::Routine Pick(uint64_t whim, engine::Reply<int64_t> told) {
    if (!m_isPicking) {
      const auto game =
          co_await engine::Answer<StartBonusGame::Answer>([this](auto reply) { m_play.OpenPicks(std::move(reply)); });
      if (!game) co_return told.Fail(game);
      m_isPicking = true;
      m_box = 0;
    }
    const auto& picks = m_play.Picking();
    const auto count = int32_t(picks.Chests.size());
    if (!count) co_return told.Fail(engine::Status::DataLoss, "a game without an end");
    if (!m_box)
      for (m_box = 1 + int32_t(whim % uint64_t(count)); !picks.MayOpen(m_box);) m_box = m_box % count + 1;
    const int32_t box = m_box;
    const auto opened = co_await engine::Answer<ProcessBonusLevelSelection::Answer>(
        [this, box](auto reply) { m_play.Pick(box, std::move(reply)); });
    if (!opened) co_return told.Fail(opened);
    m_box = 0;
    if (opened.Data.MoveToNextLevel) m_play.NextLevel();
    told.Succeed(opened.Data.AmountAddedToBalance);
  }

  const int32_t m_machine;
  Play m_play;
  bool m_isPicking = false;
  int32_t m_box = 0;  // that is about to open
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
