#include "engine/ask.h"
#include "slots/bar/visit.h"
#include "slots/machine/play.h"
#include "slots/missions/steps.h"
#include "slots/platform/account.h"
#include "slots/platform/gifts.h"
#include "tables/service/gambler.h"

namespace slots {
namespace {

constexpr int32_t LuckyFair = 464, NightMarket = 2, SeaLantern = 3;

// Plays a machine with all that it brings: free spins, jackpots, levels and picking games. Between the spins it plays
// the missions, and collects what the timer and friends give.
struct Gambler : tables::Gambler {
  explicit Gambler(int32_t machine) : m_machine(machine) {}
  ~Gambler() override { EndLife(); }

  void Sit(engine::Reply<engine::Nothing> isThere) override { Arrive(std::move(isThere)); }
  // What is in doubt is asked for again before anything else.
  void Step(uint64_t whim, engine::Reply<int64_t> told) override {
    if (!m_isInDoubt) m_deed = Next(whim);
    Do(whim, {this, [this, told](const engine::Result<int64_t>& outcome) {
                m_isInDoubt = !outcome;
                told(outcome);
              }});
  }

 private:
  using Outcome = engine::Result<int64_t>;
  enum class Deed { Spin, Pick, Mission, Prize, Timer, Gifts };

  Deed Next(uint64_t whim) const {
    if (m_play.Now().HasPicks) return Deed::Pick;
    switch (whim / 8 % 16) {
      case 0:
        return Deed::Timer;
      case 1:
        return Deed::Gifts;
      case 2:
      case 3:
      case 4:
        return m_step.Type == EventSet::Item::Machine ? Deed::Mission : Deed::Prize;
    }
    return Deed::Spin;
  }
  void Do(uint64_t whim, engine::Reply<int64_t> told) {
    switch (m_deed) {
      case Deed::Spin:
        return Spin(m_play, whim, std::move(told));
      case Deed::Pick:
        return void(Pick(whim, std::move(told)));
      case Deed::Mission:
        return void(PlayMission(whim, std::move(told)));
      case Deed::Prize:
        return void(TakePrize(std::move(told)));
      case Deed::Timer:
        return void(TakeBonus(std::move(told)));
      case Deed::Gifts:
        return void(TakeGifts(std::move(told)));
    }
  }

  // Some machines open on a later level: the fair is where it is reached.
  engine::Routine Arrive(engine::Reply<engine::Nothing> isThere) {
    co_await Get<Platform>().Ready();
    auto told = co_await Read(m_play, m_machine);
    while (told.Code == engine::Status::FailedPrecondition && co_await Read(m_play, LuckyFair)) {
      for (int more = 0; more < 5 && m_play.Stake() < 100; ++more) m_play.Bet(+1);  // nothing to raise in a free one
      co_await engine::Ask(m_play, &Play::Spin);
      told = co_await Read(m_play, m_machine);
    }
    told ? isThere.Succeed({}) : isThere.Fail(told);
  }
  engine::Answer<GetSlotMachineInfo::Answer> Read(Play& play, int32_t machine) {
    return engine::Ask(play, &Play::Read, machine);
  }

  void Spin(Play& play, uint64_t whim, engine::Reply<int64_t> told) {
    if (whim % 4 == 0) play.Bet(whim % 8 ? +1 : -1);
    const int64_t stake = State::StakeOf(play.Next());
    play.Spin({this, [this, told, stake](const engine::Result<SpinSlot::Answer>& outcome) {
                 if (!outcome) return Platform::IsInDoubt(outcome.Code) ? told.Fail(outcome) : told.Succeed(0);
                 m_isPicking = false;
                 told.Succeed(outcome.Data.TotalWinAmount + outcome.Data.NewLevelReachedBonusAmount +
                              outcome.Data.WonForAll() - stake);
               }});
  }

  // Any box. One whose answer was lost is opened again, and tells the same.
  engine::Routine Pick(uint64_t whim, engine::Reply<int64_t> told) {
    if (!m_isPicking) {
      const auto game = co_await engine::Ask(m_play, &Play::OpenPicks);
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
    const auto opened = co_await engine::Ask(m_play, &Play::Pick, box);
    if (!opened) co_return told.Fail(opened);
    m_box = 0;
    if (opened.Data.MoveToNextLevel) m_play.NextLevel();
    told.Succeed(opened.Data.AmountAddedToBalance);
  }

  // The map is read until a step is open, and again when its machine has no goals any more.
  engine::Routine PlayMission(uint64_t whim, engine::Reply<int64_t> told) {
    if (m_mission.IsInDoubt() || m_mission.Now().Mission == m_step.EventItemId) {
      const auto outcome =
          co_await engine::Answer<int64_t>([&](auto reply) { Spin(m_mission, whim, std::move(reply)); });
      if (outcome && whim % 5 == 0) m_mission.PlayFor({});  // perhaps it is done
      co_return told(outcome);
    }
    const auto lobby = co_await Get<Platform>().Ask(GetLobby{});
    if (lobby)
      for (const auto& set : lobby.Data.EventSets)
        for (const auto& step : set.EventItems)
          if (step.State == EventSet::Item::Open) m_step = step;
    if (lobby && m_step.Type == EventSet::Item::Machine) {
      m_mission.PlayFor(m_step.EventItemId);
      if (!co_await Read(m_mission, std::atoi(m_step.Response.c_str()))) m_mission.PlayFor({});
    }
    told.Succeed(0);
  }
  engine::Routine TakePrize(engine::Reply<int64_t> told) {
    const auto played = co_await engine::Ask(&Steps::Play, m_step.EventItemId);
    if (!played && Platform::IsInDoubt(played.Code)) co_return told.Fail(played);
    m_step = {.Type = EventSet::Item::Machine};  // the map tells
    told.Succeed(played.Data.WinAmount);
  }

  engine::Routine TakeBonus(engine::Reply<int64_t> told) {
    const auto bonus = co_await engine::Ask(&TimerBonus::Collect);
    if (!bonus && Platform::IsInDoubt(bonus.Code)) co_return told.Fail(bonus);
    told.Succeed(bonus.Data.BonusAmount);
  }
  engine::Routine TakeGifts(engine::Reply<int64_t> told) {
    auto& gifts = Get<Gifts>();
    if (!m_isInDoubt) {
      m_gifts.clear();
      for (const auto& gift : gifts.Active().ActiveGifts) m_gifts[gift.ActiveGiftId] = std::atoll(gift.Value.c_str());
    }
    std::vector<int64_t> ids;
    for (const auto& [id, _] : m_gifts) ids.push_back(id);
    if (ids.empty()) {  // friends return what they get
      const SendGifts sent{.receivingUserSocialIds = {"10200000000000077"}, .giftOrigin = 1, .giftType = 1};
      co_await engine::Ask(&Gifts::Send, sent);
      gifts.Refresh();
      co_return told.Succeed(0);
    }
    const auto taken = co_await engine::Ask(&Gifts::Collect, ids);
    if (!taken && Platform::IsInDoubt(taken.Code)) co_return told.Fail(taken);
    int64_t won = 0;
    for (const int64_t id : taken.Data.CollectedGiftIds) won += m_gifts[id];
    told.Succeed(won);
  }

  const int32_t m_machine;
  Play m_play, m_mission;
  Deed m_deed = Deed::Spin;
  bool m_isInDoubt = false, m_isPicking = false;
  int32_t m_box = 0;  // that is about to open
  EventSet::Item m_step{.Type = EventSet::Item::Machine};
  std::map<int64_t, int64_t> m_gifts;  // what each is worth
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
