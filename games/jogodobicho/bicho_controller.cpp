#include "jogodobicho/bicho_controller.h"

#include <QtCore/QUuid>
#include <algorithm>
#include <cmath>
#include <random>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/key_fence.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "rules/chance.h"
#include "rules/jogodobicho_bets.h"
#include "rules/refusals.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/sound/music.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/invite_list_controller.h"
#include "tables/lobby/entrance.h"

namespace jogodobicho {

using diagnostics::GameConsole, diagnostics::GameConsoleErrors;
using rules::jogodobicho::Animals;
using shell::operator""_text;

namespace {

constexpr int Digits = 10, UsualMostBets = 50;
constexpr double SecondsToOpen = 2;  // after a match has begun
constexpr double SecondsToSee = 1;   // what was won
constexpr int64_t DearTest = 100;    // a tester's random bet stays below, if the table lets it

// What is heard, by what has happened.
struct Heard {
  static constexpr const char *Choice = "click", *Press = "click", *Close = "remove";
  static constexpr const char *Mode = "peg", *OtherModes = "flip", *Stake = "tick", *Bet = "chips";
  static constexpr const char *ToAnimals = "bicho-animals", *ToDrum = "bicho-drum", *Draw = "bicho-coconut";
  static constexpr const char *Prize = "prize", *Win = "win", *Jackpot = "fanfare";  // of one bet; of all
};

constexpr std::array ModeNames = {"VAV_1ANIMAL"_text,  "VAV_2ANIMALS"_text, "VAV_3ANIMALS"_text, "VAV_4ANIMALS"_text,
                                  "VAV_5ANIMALS"_text, "VAV_TENS"_text,     "VAV_HUNDREDS"_text, "VAV_THOUSANDS"_text};

}  // namespace

void BichoController::Awake() {
  for (int animal = 1; animal <= Animals; ++animal) {
    On("ANIMAL_" + std::to_string(animal), [this, animal] {
      if (!IsOnNumbers()) Pick(animal);
    });
    On("HOLD_" + std::to_string(animal), [this, animal] { Hold(animal); });
  }
  for (int digit = 0; digit < Digits; ++digit)
    On("DIGIT_" + std::to_string(digit), [this, digit] {
      if (IsOnNumbers()) Pick(digit);
    });
  // The control, what it changes, and how that sounds.
  const auto press = [this](const char* control, auto& property, auto value, const char* sound) {
    On(control, [this, &property, value, sound] {
      Play({.Sound = sound});
      Set(property, value);
    });
  };
  press("BTN_Mode", m_hasMenu, true, Heard::Press);
  press("BTN_CloseMenu", m_hasMenu, false, Heard::Close);
  press("BTN_Paytable", m_hasPaytable, true, Heard::Press);
  press("BTN_ClosePaytable", m_hasPaytable, false, Heard::Close);
  press("BTN_ClosePrize", m_prize, 0, Heard::Close);
  press("BTN_CloseJackpot", m_wonJackpot, 0, Heard::Close);
  On("BTN_Numbers", [this] {
    Play({.Sound = Heard::OtherModes});
    Set(m_hasNumberMenu, !m_hasNumberMenu);
  });
  OnSelect("MODES", [this](int mode) {
    Play({.Sound = Heard::Mode});
    ChangeMode(mode);
  });
  for (const auto& [control, by] : {std::pair{"BTN_Less", -1}, {"BTN_More", 1}}) On(control, [this, by] { Step(by); });
  OnToggle("TGL_Auto", [this](bool isOn) {
    Play({.Sound = Heard::Press});
    m_byItself.Switch(isOn);
  });

  On("BTN_InviteFriends", [this] {
    Play({.Sound = Heard::Press});
    engine::Scenes::FindIn<tables::InGameInviteListController>(InScene())->Show(tables::Entrance::AnySeat, false);
  });

  auto& console = Get<GameConsole>();
  console.RemoveCommand("bicho");  // of a table that is still closing
  console.AddCommand(this, {.Command = "bicho",
                            .HelpText = "Places a random bet: bicho one, bicho four or bicho dozen",
                            .ExecuteCommand = [this](const auto& words) { return PlaceRandomBet(words); }});
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { Refresh(); });
  Get<shell::Music>().Play(this, "bicho-music");
}

// ---- To a table

// Opened without one, the game finds it, or makes it, by itself.
void BichoController::AskForTable(engine::Reply<tables::SyncData> reply) {
  if (!TableId().empty()) return TableOf::AskForTable(std::move(reply));
  const auto leastBet = [](const tables::Any& options) {
    return net::ConvertFromAny<MatchSettings>(options).value_or(MatchSettings()).bet_minimum();
  };
  FindTable({.Game = "jogodobicho", .LeastBet = leastBet}, std::move(reply));
}

// ---- What is shown

void BichoController::Shows() {
  const State& state = Shown();
  if (IsFresh()) ComeBack();
  SetInRound(!Now().IsBetting);
  m_jackpots.SetInRound(!Now().IsBetting);
  m_jackpot = state.Jackpot;
  m_isHot = state.IsHot;
  m_hasOtherStake = HasOtherStake(state.Stakes(), m_stake, ChipsLeft());
  m_draws.clear();
  for (size_t place = 0; place < state.Draws.size(); ++place)
    if (const auto& number = state.Draws[place])
      m_draws.append(QVariantMap{{QStringLiteral("place"), int(place) + 1},
                                 {QStringLiteral("number"), QStringLiteral("%1").arg(*number, 4, 10, QLatin1Char('0'))},
                                 {QStringLiteral("animal"), rules::jogodobicho::AnimalOf(*number)}});
  ShowBets();
}

void BichoController::ShowBets() {
  const State& state = Shown();
  QVariantList won, others;
  std::vector<int64_t> stakes(Animals);
  m_chosen.clear();
  m_missing = IsOnNumbers() ? m_mode - 3 : m_mode + 1;
  for (const auto& bet : m_mine) {
    const auto placed = state.Bets.find(bet.Id);
    QVariantList animals, digits;
    for (const int animal : bet.Is.Animals) animals.append(animal);
    const int slots = bet.Is.Digits ? bet.Is.Digits : int(bet.Is.Animals.size()) + bet.Missing;
    for (int digit = bet.Is.Digits; digit > bet.Missing; --digit)
      digits.append(bet.Is.Number / int(std::pow(10, digit - 1)) % 10);
    const int64_t prize = placed == state.Bets.end() ? 0 : placed->second.Prize;
    (prize > 0 ? won : others)
        .append(QVariantMap{{QStringLiteral("id"), QString::fromStdString(bet.Id)},
                            {QStringLiteral("slots"), slots},
                            {QStringLiteral("animals"), animals},
                            {QStringLiteral("digits"), digits},
                            {QStringLiteral("stake"), qlonglong(bet.Stake)},
                            {QStringLiteral("prize"), qlonglong(prize)},
                            {QStringLiteral("isFilling"), bet.Missing > 0},
                            {QStringLiteral("isPending"), bet.Missing == 0 && !IsTaken(bet)}});
    if (bet.Missing > 0) {
      m_missing = bet.Missing;
      m_chosen = animals;
    } else {
      for (const int animal : bet.Is.Animals) stakes[size_t(animal) - 1] += bet.Stake;
    }
  }
  m_bets = won + others;
  m_stakes.clear();
  for (const int64_t stake : stakes) m_stakes.append(qlonglong(stake));
  m_best = IsOnNumbers() ? (m_mode == 5   ? 5'000
                            : m_mode == 6 ? 50'000
                                          : 500'000)
                         : rules::jogodobicho::HundredthsFor(size_t(m_mode) + 1, m_mode + 1, true);
}

bool BichoController::AsksToLeave() const {
  return Now().IsPlaying() || std::ranges::any_of(m_mine, [](const Mine& bet) { return bet.Asked.has_value(); });
}
const char* BichoController::LostExit() const { return "EXIT_LOST_BETS"_text; }
void BichoController::Tell(const char* key) { shell::Toast(key, false); }

// ---- The match

void BichoController::HearOfMatch(const tables::Any& event) {
  State::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    if constexpr (std::is_same_v<Event, MatchCreatedEvent>) BeginMatch();
    if constexpr (std::is_same_v<Event, MatchStartedEvent>) TrackMatch("open");
    if constexpr (std::is_same_v<Event, BettingTimeWasOverEvent>) CloseBets();
    if constexpr (std::is_same_v<Event, MatchLeaderBoardEvent>) CountPrizes();
    if constexpr (std::is_same_v<Event, MatchEndedEvent>) {
      TrackMatch("close");
      EndMatch();
    }
    if constexpr (std::is_same_v<Event, PlacedBetEvent>) TakeBet(told);
    if constexpr (std::is_same_v<Event, PlayerCashChargedEvent>) TakeCharge(told);
    if constexpr (std::is_same_v<Event, PlayerLeftEvent> || std::is_same_v<Event, PlayerKickedEvent>)
      if (told.player().id() == Me()) LoseSeat("TABLE_SEAT_LOST"_text);
    if constexpr (std::is_same_v<Event, DrawResultEvent>)
      if (m_isAtDrum) Play({.Sound = Heard::Draw});
    if constexpr (std::is_same_v<Event, BetsResultsEvent>)
      if (m_isIn && Now().PrizeInAll() > 0) Play({.Sound = Heard::Prize});
    if constexpr (std::is_same_v<Event, JackpotWonEvent>)
      if (told.player().id() == Me()) {
        m_pendingJackpot += int64_t(told.amount());
        m_jackpots.Owe(int64_t(told.amount()));
      }
  });
}

void BichoController::StartClock(double seconds) {
  const auto times = Now().TimesOf();
  m_secondsLeft = seconds;
  m_secondsInAll = std::max(seconds, Now().IsBetting ? times.Bets : times.InAll);
  ++m_clock;
}

// After a snapshot. What was sent before counts as taken until it is refused; what another match has taken is over.
void BichoController::ComeBack() {
  const State& state = Shown();
  for (auto& bet : m_mine)
    if (!bet.Match) bet.Match = bet.Asked;
  if (const auto stakes = state.Stakes(); m_stake == 0 && !stakes.empty()) m_stake = stakes.front();
  StartClock(state.Seconds.Is);
  m_isOpen = state.IsBetting;
  const auto isOver = [&](const Mine& bet) {
    return bet.Match && !bet.Match->empty() && !state.Match.empty() && *bet.Match != state.Match;
  };
  if (const auto over = std::ranges::find_if(m_mine, isOver); over != m_mine.end()) {
    if (*over->Match != m_counted) shell::Toast("TABLE_ENDED_AWAY"_text, true);
    PutBetsAway();
  }
  const auto mine = m_mine;
  for (auto& bet : m_mine) bet.IsInDoubt = false;
  for (const auto& bet : mine)
    if (bet.IsInDoubt && bet.Match == state.Match && !state.Match.empty()) Ask(bet);
  Get<portal::Purse>().Read();
  if (!state.IsBetting && IsWatching()) GoToDrum(m_isIn = true);
  if (!state.IsBetting) return;
  m_isIn = false;
  GoToDrum(false);
  m_opening.Stop();
  m_opening = OpenBets();
}

void BichoController::BeginMatch() {
  m_isIn = false;
  PutBetsAway();
  GoToDrum(false);
  StartClock(Now().TimesOf().Bets);
  m_opening.Stop();
  m_opening = OpenBets();
  Refresh();
}

// What was chosen meanwhile goes out with it, and then what is repeated, once the player sees it.
engine::Routine BichoController::OpenBets() {
  co_await engine::RealSeconds(SecondsToOpen);
  m_isOpen = Now().IsBetting;
  co_await m_byItself.Seen();
  SendWaiting(false);
  m_byItself.Next(0, [this] { SendWaiting(true); });
}

void BichoController::SendWaiting(bool areRepeated) {
  if (!CanPayAll()) return;
  const auto mine = m_mine;  // a refused one leaves the list
  for (const auto& bet : mine)
    if (bet.IsAutomatic == areRepeated && bet.Missing == 0 && !IsTaken(bet) && !bet.Asked) Send(bet);
  Refresh();
}

void BichoController::TellAuto() {
  if (!IsAuto()) std::erase_if(m_mine, [](const Mine& bet) { return bet.IsAutomatic && !bet.Match && !bet.Asked; });
  Refresh();
}

void BichoController::CloseBets() {
  m_isOpen = false;
  m_isIn = IsWatching() || std::ranges::any_of(m_mine, [this](const Mine& bet) { return IsTaken(bet); });
  if (m_isIn) {
    const size_t before = m_mine.size();
    std::erase_if(m_mine, [this](const Mine& bet) { return !IsTaken(bet); });
    if (m_mine.size() < before) Tell("VAV_NOT_ALL_BETS_PROCESSED"_text);
    GoToDrum(true);
  }
  StartClock(Now().TimesOf().InAll);
  Refresh();
}

void BichoController::CountPrizes() {
  const int64_t prize = Now().PrizeInAll();
  if (!m_isIn || IsWatching()) return;
  m_counted = Now().Match;
  m_telling = TellMissed(prize);
  if (prize == 0) return;
  Owe(prize);
  PayOut({}, 2);
  Play({.Sound = Heard::Win, .Shining = {Me()}});
  Set(m_prize, prize);
  constexpr double SecondsShown = 5;
  m_summons.Call(SecondsShown,
                 [prize](int) { return shell::MobileLocalization::Get("PRIZE_REPORT_TITLE"_text, prize); });
}

// The drum shows it for a few seconds. Who doesn't see it then, or hears of the whole match at once, reads it later.
engine::Routine BichoController::TellMissed(int64_t prize) {
  co_await engine::RealSeconds(SecondsToSee);
  co_await engine::When([this] { return Get<engine::KeyFences>().LetSee(*this); });
  if (m_isAtDrum) co_return;
  prize > 0 ? shell::Toast("BICHO_MISSED_WIN"_text, true, prize) : Tell("BICHO_MISSED_LOSS"_text);
}

void BichoController::EndMatch() {
  const auto times = Now().TimesOf();
  StartClock(times.Wait + times.Bets);
  GoToDrum(false);  // which pays a jackpot out
  if (std::exchange(m_isIn, false)) PutBetsAway();
  Refresh();
}

// The match that they were sent to is over: they go, or wait for the next one.
void BichoController::PutBetsAway() {
  std::erase_if(m_mine, [this](const Mine& bet) { return bet.Asked && (!IsAuto() || bet.Stake == 0); });
  for (auto& bet : m_mine) {
    bet.IsAutomatic |= std::exchange(bet.Asked, {}).has_value();
    bet.Match.reset();
    bet.IsTold = false;
  }
  CanPayAll();
}

// Who cannot pay all that waits to be sent is told so once, and nothing of it is sent.
bool BichoController::CanPayAll() {
  if (Get<profile::UserSessionData>().Chips >= Pending()) return true;
  std::erase_if(m_mine, [](const Mine& bet) { return !bet.Match; });
  m_byItself.Switch(false);
  Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  Refresh();
  return false;
}

// It may come from here before the app was started anew, or be told once more after a snapshot.
void BichoController::TakeBet(const PlacedBetEvent& event) {
  const std::string& id = event.has_animal() ? event.animal().id() : event.advanced().id();
  const auto placed = Now().Bets.find(id);
  if (placed == Now().Bets.end()) return;  // somebody else's
  auto mine = std::ranges::find(m_mine, id, &Mine::Id);
  if (mine == m_mine.end())
    mine = m_mine.insert(mine, {.Id = id, .Is = placed->second.Is, .Stake = placed->second.Stake});
  mine->Match = mine->Asked = Now().Match;
  const bool isNew = !std::exchange(mine->IsTold, true);
  if (isNew && !mine->IsAutomatic) Play({.Sound = Heard::Bet});
  if (Now().IsBetting) return;
  m_isIn = true;
  GoToDrum(true);
}

// What it leaves me holds, also if it is told once more or I have bought chips meanwhile. Else I have so much less.
void BichoController::TakeCharge(const PlayerCashChargedEvent& event) {
  if (event.player().id() != Me() && !event.player().id().empty()) return;
  const int64_t left = int64_t(event.player().cash());
  left ? Get<portal::Purse>().Hear({.Balance = left}) : Spend(int64_t(event.amount()));
}

// A jackpot is told at the next change between animals and drum, and only then reaches the balance.
void BichoController::GoToDrum(bool isAtDrum) {
  if (m_isAtDrum == isAtDrum) return;
  m_isAtDrum = isAtDrum;
  Play({.Sound = isAtDrum ? Heard::ToDrum : Heard::ToAnimals});
  m_hasMenu = false;
  m_held = 0;
  if (!isAtDrum) m_prize = 0;
  if (const int64_t won = std::exchange(m_pendingJackpot, 0)) {
    m_jackpots.PayOut();
    Play({.Sound = Heard::Jackpot});
    m_wonJackpot = won;
  }
}

// ---- Bets

void BichoController::ChangeMode(int mode) {
  m_hasMenu = false;
  if (mode != m_mode) std::erase_if(m_mine, [](const Mine& bet) { return bet.Missing > 0; });
  m_mode = std::clamp(mode, 0, int(ModeNames.size()) - 1);
  Refresh();
}

void BichoController::Step(int by) {
  m_stake = NextStake(Now().Stakes(), m_stake, by, ChipsLeft(), Heard::Stake);
  Refresh();
}

void BichoController::Pick(int what) {
  if (!TakesBets() || !HasLanded()) return;
  Play({.Sound = Heard::Choice});
  auto filling = std::ranges::find_if(m_mine, [](const Mine& bet) { return bet.Missing > 0; });
  if (filling == m_mine.end()) {
    Mine bet{.Id = NewId(), .Missing = m_mode + 1, .Stake = m_stake};
    if (IsOnNumbers()) bet.Missing = bet.Is.Digits = m_mode - 3;
    m_mine.push_back(bet);
    filling = m_mine.end() - 1;
  }
  --filling->Missing;
  if (IsOnNumbers())
    filling->Is.Number += what * int(std::pow(10, filling->Missing));
  else
    filling->Is.Animals.push_back(what);
  if (filling->Missing == 0) Send(Mine(*filling));
  Refresh();
}

GameConsoleErrors BichoController::PlaceRandomBet(const std::vector<std::string>& words) {
  const std::string kind = words.size() == 2 ? words[1] : std::string();
  const size_t animals = kind == "one" ? 1 : kind == "four" ? 4 : 0;
  if (animals == 0 && kind != "dozen") return GameConsoleErrors::WrongNumberOfArguments;
  auto stakes = Now().Stakes();
  if (!TakesBets() || stakes.empty()) {
    qWarning("Bet discarted because a match is in progress");
    return GameConsoleErrors::ErrorWhileTryToExecuteCommand;
  }
  rules::Chance chance(std::random_device{}());
  while (stakes.size() > 1 && stakes.back() >= DearTest) stakes.pop_back();
  Mine bet{.Id = NewId(), .Stake = stakes[size_t(chance.Below(int(stakes.size())))]};
  if (animals == 0) bet.Is = {.Digits = 2, .Number = 1 + chance.Below(9)};
  while (bet.Is.Animals.size() < animals) bet.Is.Animals.push_back(1 + chance.Below(Animals));
  m_mine.push_back(bet);
  Send(bet);
  Refresh();
  return GameConsoleErrors::Ok;
}

void BichoController::Hold(int animal) {
  QStringList endings;
  for (const int ending : rules::jogodobicho::EndingsOf(animal))
    endings.append(QStringLiteral("%1").arg(ending, 2, 10, QLatin1Char('0')));
  m_endings = endings.join(QStringLiteral(" – "));
  Set(m_held, m_held == animal ? 0 : animal);
}

int64_t BichoController::Pending() const {
  int64_t sum = 0;
  for (const auto& bet : m_mine)
    if (!bet.Match) sum += bet.Stake;
  return sum;
}

int64_t BichoController::ChipsLeft() const { return Get<profile::UserSessionData>().Chips - Pending(); }

// The chips go when the portal has taken the bet.
void BichoController::Send(const Mine& bet) {
  const auto most = int(Now().Settings.Is.maximum_bets_per_user_match());
  if (Get<profile::UserSessionData>().Chips < Pending()) {
    Remove(bet.Id);
    Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
    return;
  }
  if (int(m_mine.size()) > (most ? most : UsualMostBets)) {
    Remove(bet.Id);
    return Tell("VAV_MAXBETS"_text);
  }
  if (!m_isOpen) return;  // it goes out with the next match
  (*Now().Own.Is)[bet.Id] = {bet.Is, bet.Stake};
  if (const auto mine = std::ranges::find(m_mine, bet.Id, &Mine::Id); mine != m_mine.end()) mine->Asked = Now().Match;
  Ask(bet);
}

// The portal takes each id once. If it stays open whether it has this one, the table is asked how it stands, and then
// for the bet once more.
void BichoController::Ask(const Mine& bet) {
  BetRequest request;
  rules::jogodobicho::PutInto(request, bet.Is, bet.Id);
  request.set_amount(uint64_t(bet.Stake));
  const auto answered = [this, id = bet.Id](const engine::Result<BetResponse>& answer) {
    if (answer || Now().Bets.contains(id)) return Taken(id);
    if (!answer.MayHaveHappened) return Refused(id, answer.Error);
    for (auto& one : m_mine) one.IsInDoubt |= one.Id == id;
    Enter();
  };
  Call<rpc::JogodobichoMatch::Bet>(request, answered, net::Retry::WithPause());
}

// The event that tells it may still come, or have got lost with the line.
void BichoController::Taken(const std::string& id) {
  const auto mine = std::ranges::find(m_mine, id, &Mine::Id);
  if (mine != m_mine.end() && !mine->Match) mine->Match = mine->Asked;
  Refresh();
}

void BichoController::Refused(const std::string& id, const std::string& error) {
  Remove(id);
  if (rules::refusals::Says(error, rules::refusals::TooFewChipsToBet)) {
    Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  } else if (rules::refusals::Says(error, rules::refusals::BettingIsOver)) {
    Tell("VAV_NOT_ALL_BETS_PROCESSED"_text);
  } else {
    shell::Ask({.title = "POPUP_ERROR_TITLE"_text,
                .description = "VAV_BET_NOT_PROCESSED"_text,
                .success = "VAV_OK"_text,
                .SuccessAction = {this, [] {}},
                .BackgroundCloseAction = {this, [] {}}});
  }
}

void BichoController::Remove(const std::string& id) {
  std::erase_if(m_mine, [&id](const Mine& bet) { return bet.Id == id; });
  Refresh();
}

std::string BichoController::NewId() {
  if (m_client.isEmpty()) m_client = QString::fromLatin1(QUuid::createUuid().toRfc4122().toBase64().left(8));
  return (m_client + QStringLiteral("%1").arg(++m_lastId, 5, 10, QLatin1Char('0'))).toStdString();
}

QStringList BichoController::Modes() {
  QStringList modes;
  for (const char* mode : ModeNames) modes.append(QString::fromLatin1(mode));
  return modes;
}

QVariantList BichoController::Paytable() {
  QVariantList rows;
  const auto add = [&rows](int animals, int hits, bool inOrder) {
    rows.append(QVariantMap{
        {QStringLiteral("animals"), animals},
        {QStringLiteral("hits"), hits},
        {QStringLiteral("inOrder"), inOrder},
        {QStringLiteral("times"), double(rules::jogodobicho::HundredthsFor(size_t(animals), hits, inOrder)) / 100}});
  };
  for (int animals = 1; animals <= 5; ++animals) {
    if (animals < 5) add(animals, animals, true);
    for (int hits = animals; hits > 0; --hits) add(animals, hits, false);
  }
  return rows;
}

}  // namespace jogodobicho
