#include "jokerpoker/joker_poker_controller.h"

#include <algorithm>

#include "core/storage/player_pref_service.h"
#include "portal/chips/purse.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/sound/music.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/stakes.h"

namespace jokerpoker {

using namespace quillongames::api::jokerpoker;
using rules::drawpoker::Prize;
using shell::operator""_text;
using tables::DrawPoker, tables::NextOf;

namespace {

// Of the last deal: a snapshot doesn't tell it.
constexpr const char *BetKey = "JokerPokerBet", *CountKey = "JokerPokerHands";
// Times the stake, from which on a win gets a banner.
constexpr int64_t ForPraise = 2, ForGreatPraise = 5;
constexpr double PraiseGrows = 0.5, PraiseSeconds = 4.5;

// One that pays, for the table of prizes.
struct PayRow {
  std::string name;
  std::vector<std::string> cards;
  int64_t times = 0, sum = 0;
  bool lit = false;
  FIELDS(name, cards, times, sum, lit)
};

}  // namespace

void JokerPokerController::Awake() {
  for (size_t card = 0; card < m_hand.Held.size(); ++card)
    On("CARD_" + std::to_string(card), [this, card] { Toggle(card); });
  for (const auto& [less, by] : {std::pair("Less", -1), {"More", 1}}) {
    On(std::string("BTN_") + less + "Stake", [this, by] { ChangeStake(by); });
    On(std::string("BTN_") + less + "Hands", [this, by] { ChangeHands(by); });
  }
  On("BTN_Act", [this] { m_isDealt ? Exchange() : Deal(); });
  On("BTN_Pays", [this] {
    Play({.Sound = "open"});
    Set(m_hasPays, true);
  });
  for (const char* away : {"BTN_Close", "BTN_BesidePays"})
    On(away, [this] {
      Play({.Sound = "click"});
      Set(m_hasPays, false);
    });
  On("BTN_Collect", [this] {
    m_win = std::exchange(m_golden, 0);
    PayOut();
    Get<portal::Purse>().Read();  // the pot may have been told without its payment
    Refresh();
  });
  m_game.Showing = [this](const tables::Any& event) { m_hand.Begin(event); };
  m_game.Rested = [this] { Rest(); };
  Get<shell::Music>().Play(this, "music-lounge");
}

void JokerPokerController::AskForTable(engine::Reply<tables::SyncData> reply) {
  const auto& tables = Get<tables::GroupService>();
  if (!TableId().empty() && tables.currentGroup.game_id() == "jokerpoker")
    return TableOf::AskForTable(std::move(reply));
  ShowLoaded(0.3);
  FindTable({.Game = "jokerpoker", .IsForOne = true}, std::move(reply));
}

// ---- What is shown

void JokerPokerController::Shows() {
  if (IsFresh()) ComeBack();
  const DrawPoker& state = Shown();
  PlayFlips(m_hand.Show(state));
  Set(m_isDealt, bool(state.Dealt));  // how the cards turn is told before them
  SetInRound(m_isDealt || m_hand.IsPrizeDue || m_golden);
  m_mayAct = IsInStep() && !m_game.IsMoving() && !m_isBlocked && !m_golden && m_game.May(&DrawPoker::MayPlay);
  m_looks = shell::ForQml(m_hand.Looks(state, size_t(m_count)));
  m_heldPrize = m_isDealt && !m_hand.IsCleared ? QString::fromLatin1(tables::NameOf(state.Dealt.Is)) : QString();

  m_stake = m_bet * m_count;
  m_isTooDear = !m_isDealt && m_stake > Get<profile::UserSessionData>().Chips;
  const auto& [bets, counts] = std::tie(state.Bets, state.Counts);
  m_steps = {{QStringLiteral("lessStake"), NextOf(bets, m_bet, -1) != m_bet},
             {QStringLiteral("moreStake"), NextOf(bets, m_bet, 1) != m_bet},
             {QStringLiteral("lessHands"), NextOf(counts, m_count, -1) != m_count},
             {QStringLiteral("moreHands"), NextOf(counts, m_count, 1) != m_count}};
  if (!m_pot || (!m_isDealt && !IsTurning() && !m_golden)) {  // nobody looks at it during a round
    m_pot = state.Pot.Is;
    m_isHot = state.IsHot.Is;
  }
  ShowPays();
}

void JokerPokerController::ShowPays() {
  std::vector<PayRow> rows;
  for (int prize = int(Prize::RoyalFlush); prize > 0; --prize) {
    const auto is = Prize(prize);
    const int64_t times = rules::drawpoker::Pays(is);
    rows.push_back({.name = is == Prize::Pair ? "JOKPOK_ONEPAIR"_text : tables::NameOf(is),
                    .cards = tables::ExampleOf(is),
                    .times = times,
                    .sum = times * m_bet,
                    .lit = m_isDealt && Shown().Dealt.Is == is});
  }
  m_pays = shell::ForQml(rows);
}

// After a snapshot, which counts for all that was heard or missed before.
void JokerPokerController::ComeBack() {
  const DrawPoker& state = Shown();
  if (!std::exchange(m_hasBegun, true)) {
    m_bet = Get<core::PlayerPrefService>().GetInt(BetKey);
    if (const int count = Get<core::PlayerPrefService>().GetInt(CountKey)) m_count = count;
    m_visit.emplace("jokerpoker");
    TellReady();
  }
  if (!std::ranges::count(state.Bets, m_bet)) m_bet = state.Bets.front();
  if (state.Dealt && state.Count.Is > 0) m_count = state.Count.Is;
  if (!std::ranges::count(state.Counts, m_count))
    m_count = std::max(state.Counts.front(), NextOf(state.Counts, m_count, -1));
  if (state.Dealt && !m_staked) m_staked = m_bet * m_count;
  m_hand.Reset(state);
  m_showing.Stop();
  m_isBlocked = false;
  m_praise = 0;
  m_win = state.Last.Won;
}

// ---- What the player does

void JokerPokerController::ChangeStake(int by) {
  if (m_isDealt || !m_mayAct) return;
  m_bet = NextOf(Now().Bets, m_bet, by);
  Play({.Sound = "tick"});
  Refresh();
}

void JokerPokerController::ChangeHands(int by) {
  if (m_isDealt || !m_mayAct) return;
  m_count = NextOf(Now().Counts, m_count, by);
  m_hand.IsCleared = true;
  Play({.Sound = "tick"});
  Refresh();
}

void JokerPokerController::Toggle(size_t card) {
  if (!m_isDealt || !m_mayAct) return;
  m_hand.Held.flip(card);
  Play({.Sound = "click"});
  Refresh();
}

void JokerPokerController::Deal() {
  if (!m_mayAct || m_stake <= 0) return;
  if (Get<profile::UserSessionData>().Chips >= m_stake) return DealNow();
  Get<portal::Purse>().Read({this, [this](const auto&) { DealNow(); }});  // there may be more than the player sees
}

void JokerPokerController::DealNow() {
  Afford(m_stake, [this] {
    if (m_isDealt || !m_game.May(&DrawPoker::MayDeal)) return;
    Get<core::PlayerPrefService>().SetInt(BetKey, m_bet);
    Get<core::PlayerPrefService>().SetInt(CountKey, m_count);
    PlayRequest request;
    request.set_bet(uint64_t(m_stake));
    request.set_number_of_hands(uint32_t(m_count));
    m_showing.Stop();
    m_win = m_praise = 0;
    m_hand.Held.reset();
    m_hand.Clear();
    TableOf::Play({.Sound = "chips"});
    Wish<rpc::JokerPoker::Play>(std::move(request), [this](const std::string& error) { Refused(error); });
  });
}

void JokerPokerController::Exchange() {
  if (!m_mayAct) return;
  m_hand.Clear();
  TableOf::Play({.Sound = "click"});
  Wish<rpc::JokerPoker::EndPlay>(m_hand.Exchange(Now()), [this](const std::string& error) { Refused(error); });
}

void JokerPokerController::TakeBack(engine::Reply<engine::Nothing> done) {
  if (Now().Dealt) shell::Toast("JOKPOK_WAITS"_text, true);
  done.Succeed({});
}

// Whatever has become of it, a snapshot tells what holds.
void JokerPokerController::Refused(const std::string& error) {
  m_hand.Refuse();
  if (WasRefused(error)) shell::Toast("ERROR_OTHER"_text, false);
  Get<portal::Purse>().Read();
  Enter();
}

// ---- How a round ends

void JokerPokerController::HearOfMatch(const tables::Any& event) {
  DrawPoker::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    if constexpr (std::is_same_v<Event, PlayerCashChargedEvent>) m_staked = Now().Spent(told);
    if constexpr (std::is_same_v<Event, PlayerCashPaidEvent>)
      if (Now().IsMine(told.player_id())) {
        Owe(int64_t(told.amount()));
        if (!m_hand.IsCleared && !m_isDealt && !m_golden && !m_game.IsMoving()) PayOut();  // told after the cards
      }
    if constexpr (std::is_same_v<Event, UserPlayedEvent>) m_isPotTold |= Now().Last.IsGolden();
    if constexpr (std::is_same_v<Event, GoldenCardGivenEvent>) {
      m_isPotTold = true;
      if (told.winner_id() != Me()) m_sign.TellWinner(told.winner_id());
    }
    if constexpr (std::is_same_v<Event, GoldenCardUpdatedEvent>) HearOfPot(int64_t(told.amount()), told.is_active());
    if constexpr (std::is_same_v<Event, MatchStartedEvent>) TrackMatch("open");
    if constexpr (std::is_same_v<Event, MatchEndedEvent>) TrackMatch("close");
  });
}

// If it falls, somebody has it. Who it was is told before or after that, or never.
engine::Routine JokerPokerController::HearOfPot(int64_t chips, bool isHot) {
  constexpr double SecondsToName = 1;
  const auto& before = m_sign.Now();
  const bool hasFallen = !isHot && (before.isHot || chips < before.amount);
  m_sign.Take(chips, isHot);
  if (!hasFallen) co_return;
  co_await engine::RealSeconds(SecondsToName);
  if (!std::exchange(m_isPotTold, false)) m_sign.TellWinner({});
}

// All cards lie open.
void JokerPokerController::Rest() {
  m_hand.IsTurning = false;
  const auto& last = Shown().Last;
  if (m_golden && last.Won > 0) m_golden = last.Won;  // it was told after the card
  if (m_hand.IsPrizeDue && (last.IsPaid() || last.IsGolden())) {
    m_hand.IsPrizeDue = false;
    m_showing = ShowPrize();
  }
  Refresh();
}

engine::Routine JokerPokerController::ShowPrize() {
  const auto& last = Shown().Last;
  const int64_t won = last.Won, times = won / std::max<int64_t>(1, m_staked);
  if (last.IsGolden()) {
    Get<shell::Music>().Jingle("jingle-jackpot");
    m_golden = won > 0 ? won : std::max<int64_t>(m_pot, 1);  // the page waits for "Collect"
    co_return;
  }
  m_win = won;
  PayOut();
  if (won > 0 && times < ForPraise) Play({.Sound = "prize"});
  if (times < ForPraise) co_return;
  m_praise = times < ForGreatPraise ? 1 : 2;
  Get<shell::Music>().Jingle(m_praise == 1 ? "jingle-win" : "jingle-big");
  m_isBlocked = true;  // nobody taps it away before they have seen it
  co_await engine::Seconds(PraiseGrows);
  m_isBlocked = false;
  Refresh();
  co_await engine::Seconds(PraiseSeconds - PraiseGrows);
  Set(m_praise, 0);
}

// Each of my cards is heard, and the others as they run through.
engine::Routine JokerPokerController::PlayFlips(tables::DrawHand::Flips flips) {
  constexpr double Apart = 0.05;
  constexpr std::array volumes = {0.8, 0.55, 0.7, 0.6, 0.9};
  for (int card = 0; card < std::max(flips.Mine, flips.Others); ++card) {
    if (card < flips.Mine)
      Get<tables::GenericAudioManager>().Play("card-turn", false, volumes[size_t(card) % volumes.size()]);
    if (card < flips.Others) Get<tables::GenericAudioManager>().Play("flip", false, 0.25);
    co_await engine::Seconds(Apart);
  }
}

}  // namespace jokerpoker
