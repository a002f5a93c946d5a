#include "roulette/roulette_table_controller.h"

#include <algorithm>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/loop.h"
#include "profile/user_session_data.h"
#include "roulette/board.h"
#include "rules/refusals.h"
#include "rules/roulette_bets.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/tracking_meta.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace roulette {

using rules::roulette::FewestChips;
using shell::operator""_text;

namespace {

constexpr double LastMoment = 0.5;       // before betting ends: a bet would come too late
constexpr double SecondsToTakeBack = 3;  // a lost line holds nobody
constexpr double SecondsToWinners = 1.5, SecondsOfWinners = 5;
constexpr qsizetype LastNumbers = 10;
constexpr Point OverTheBoard = {700, 166};

int64_t On(const Stakes& stakes, int spot) {
  const auto found = stakes.find(spot);
  return found == stakes.end() ? 0 : found->second;
}

// "1000,100,25": the lowest chip first.
QString PileOf(int64_t amount) {
  QStringList chips;
  for (const int64_t chip : FewestChips(amount)) chips.append(QString::number(chip));
  return chips.join(u',');
}

}  // namespace

void RouletteTableController::Awake() {
  m_visit.emplace("roulette");
  On("BTN_Undo", [this] { Undo(); });
  On("BTN_Clear", [this] { Clear(); });
  On("BTN_Repeat", [this] {
    if (CanRepeat()) Repeat();
  });
  On("BTN_Erase", [this] { Set(m_chip, m_chip == 0 ? m_chipBefore : 0); });
  OnSelect("CHIPS", [this](int chip) {
    m_chipBefore = rules::roulette::Chips[size_t(chip)];
    Set(m_chip, m_chipBefore);
  });
  On("BTN_Auto", [this] { m_byItself.Switch(!IsAuto()); });
  On("BTN_Eye", [this] {
    m_showsAll = !m_showsAll;
    Refresh();
  });
  On("BTN_Track", [this] {
    leave();
    Set(m_hasTrack, !m_hasTrack);
  });
  On("BTN_Limits", [this] { Set(m_hasLimits, true); });
  On("BTN_CloseLimits", [this] { Set(m_hasLimits, false); });
  On("BTN_CloseWinners", [this] { Set(m_hasWinners, false); });
}

// ---- What is shown

void RouletteTableController::Shows() {
  HearEchoes();
  const State& state = Shown();
  if (IsFresh()) {
    const std::string match = Get<tables::GroupService>().currentGroup.match_id(),
                      before = std::exchange(m_match, match);
    if (!before.empty() && !match.empty() && before != match) {  // its beginning got lost, and the last one's end
      if (IsAuto() || !m_mine.empty()) KeepBets(m_mine);         // by hand there was perhaps no time to repeat
      m_isToRepeat = IsAuto();
      if (std::exchange(m_isCounted, false))
        CountRound();
      else if (m_currentBet > 0)
        shell::Toast("TABLE_ENDED_AWAY"_text, true);
    }
    StartBetting(state.Is == State::Stage::Betting ? state.Seconds.Is : 0);
  }
  m_isAtWheel = state.Is == State::Stage::Wheeling;
  SetInRound(Now().Is != State::Stage::Betting);
  m_looksOn = state.LooksOn() && !IsWatching();
  m_wasLookingOn |= m_looksOn;
  m_mayBet = May(&State::MayPlay);
  m_mine = Mine();
  m_currentBet = SumOf(m_mine);
  m_canUndo = m_mayBet && m_currentBet > 0;
  m_canRepeat = CanRepeat();
  m_purse = Get<profile::UserSessionData>().Chips;
  if (!m_mayBet) leave();
  if (m_hasResult && rules::roulette::IsSpot(state.Number)) Light(LitBy(state.Number));
  ShowPiles();
}

void RouletteTableController::ShowPiles() {
  const State& state = Shown();
  const std::string alone = m_restedOn.toStdString();
  const Stakes shown = alone.empty() ? Mine() : state.StakesOf(alone);
  std::map<int, QVariantList> others;
  if (alone.empty() && (m_showsAll || m_looksOn || IsWatching()))
    for (const auto& [player, stakes] : state.Bets)
      if (player != Me())
        for (const auto& [spot, _] : stakes) others[spot].append(QString::fromStdString(state.ChipOf(player)));
  QVariantList piles;
  for (int spot = 0; spot < int(rules::roulette::Spots().size()); ++spot) {
    const int64_t sum = roulette::On(shown, spot);
    piles.append(QVariantMap{{QStringLiteral("chips"), PileOf(sum)},
                             {QStringLiteral("sum"), qlonglong(sum)},
                             {QStringLiteral("others"), others[spot]}});
  }
  m_piles = piles;
}

void RouletteTableController::RestOn(const QString& player) {
  const bool isOther = player != QString::fromStdString(Me());
  if (m_restedOn == (isOther ? player : QString())) return;
  m_restedOn = isOther ? player : QString();
  Refresh();
}

// ---- The round

void RouletteTableController::HearOfMatch(const tables::Any& event) {
  State::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    if constexpr (std::is_same_v<Event, MatchCreatedEvent>) BeginRound(told);
    if constexpr (std::is_same_v<Event, MatchWheeledEvent>) TurnWheel(told);
    if constexpr (std::is_same_v<Event, PlayerWonBetEvent>) EndRound(told);
  });
}

void RouletteTableController::StartBetting(double seconds) {
  m_secondsLeft = seconds;
  m_secondsInAll = std::max(m_secondsInAll, seconds);
  m_closes = engine::Loop::Current().RealTime() + seconds;
  ++m_clock;
}

void RouletteTableController::BeginRound(const MatchCreatedEvent& event) {
  m_match = event.match_id();
  m_showingWinners.Stop();
  if (m_turning.IsRunning()) TellMissed();
  m_turning.Stop();
  m_wheeled.reset();
  m_hasWinners = m_isCounted = false;  // the number stays until the wheel has gone
  m_number = -1;
  leave();
  m_laid.clear();
  CountRound();
  m_secondsInAll = double(event.betting_window_time());
  StartBetting(m_secondsInAll);
  if (std::exchange(m_wasLookingOn, false)) m_showsAll = false;
  Refresh();
  RepeatOrStop();
}

void RouletteTableController::CountRound() {
  m_lastBet = std::exchange(m_savedBet, 0);
  m_lastWin = std::exchange(m_won, 0);
  m_sessionWin += m_lastWin - m_lastBet;
}

// For repeating.
void RouletteTableController::KeepBets(const Stakes& mine) {
  if (!m_isToRepeat || !mine.empty()) m_lastRound = mine;
}

// Nobody must believe that they bet when they don't.
void RouletteTableController::RepeatOrStop() {
  m_isToRepeat = IsAuto();
  const auto repeat = [this] {
    if (!m_isToRepeat) return;  // the player has done so by hand
    if (!m_lastRound.empty()) return Repeat();
    m_byItself.Switch(false);
    Tell("ROUL_AUTO_NOTHING"_text);
  };
  m_byItself.Next(SumOf(m_lastRound), repeat, [this] { Tell("ROUL_AUTO_TOO_DEAR"_text); });
}

void RouletteTableController::TurnWheel(const MatchWheeledEvent& event) {
  m_number = Shown().Number;
  m_wheelSeconds = double(event.wheeling_window_time());
  if (const Wheeled now(event.match_id(), m_number); std::exchange(m_wheeled, now) == now) return;  // told once more
  m_isCounted = false;
  Play({.Sound = "roll"});
  const Stakes mine = Shown().StakesOf(Me());
  m_savedBet = SumOf(mine);
  KeepBets(mine);
  m_turning = ShowResult();
  Refresh();
}

engine::Routine RouletteTableController::ShowResult() {
  m_hasResult = false;
  co_await engine::RealSeconds(m_wheelSeconds);
  m_hasResult = true;
  KeepNumber();
  Refresh();
}

void RouletteTableController::KeepNumber() {
  m_last.prepend(m_number);
  if (m_last.size() > LastNumbers) m_last.removeLast();
}

// Who was away hears of a whole round at once, and the next one hides it.
void RouletteTableController::TellMissed() {
  KeepNumber();
  if (!m_isCounted || m_savedBet == 0) return;
  m_won > 0 ? shell::Toast("ROUL_MISSED_WIN"_text, true, m_number, m_won)
            : shell::Toast("ROUL_MISSED_LOSS"_text, false, m_number);
}

void RouletteTableController::EndRound(const PlayerWonBetEvent& event) {
  if (std::exchange(m_isCounted, true)) return;
  m_won = Shown().WonBy(Me());
  m_winners.clear();
  const auto add = [this](const std::string& player, int64_t won) {
    QVariantMap row = FaceOf(player);
    row[QStringLiteral("won")] = qlonglong(won);
    row[QStringLiteral("isMe")] = player == Me();
    m_winners.append(row);
  };
  if (!IsWatching()) add(Me(), m_won);
  for (const auto& win : event.player_win())
    if (win.player_id() != Me()) add(win.player_id(), win.bet_amount());
  m_showingWinners = ShowWinners();
  Refresh();
}

engine::Routine RouletteTableController::ShowWinners() {
  const auto hasStopped = [this] { return m_hasResult; };
  co_await engine::When(hasStopped);
  co_await engine::RealSeconds(SecondsToWinners);
  if (Shown().WonBy(Me()) > 0) Play({.Sound = "win", .Shining = {Me()}});
  Set(m_hasWinners, true);
  Refresh();
  co_await engine::RealSeconds(SecondsOfWinners);
  Set(m_hasWinners, false);
}

// ---- Moves

Stakes RouletteTableController::Mine() const {
  Stakes mine = Shown().StakesOf(Me());
  for (const auto& move : m_moves)
    for (const auto& [spot, chips] : move.By)
      if ((mine[spot] += chips) <= 0) mine.erase(spot);
  return mine;
}

bool RouletteTableController::IsOpenForBets() const {
  return May(&State::MayPlay) && m_closes - engine::Loop::Current().RealTime() >= LastMoment;
}

void RouletteTableController::Tell(const char* key) { shell::Toast(key, false); }

void RouletteTableController::Lay(const std::vector<int>& spots, int64_t chip) {
  const Stakes mine = Mine();
  Stakes by;
  for (const int spot : spots)
    if (roulette::On(mine, spot) + chip <= rules::roulette::MostOnSpot) by[spot] = chip;
  if (by.size() < spots.size()) Tell("ROUL_SINGLE_BET_ERROR"_text);
  if (by.empty()) return;
  if (SumOf(mine) + SumOf(by) > rules::roulette::MostInAll) return Tell("ROUL_TOTAL_BET_ERROR"_text);
  if (Get<profile::UserSessionData>().Chips < SumOf(by)) {
    Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
    return;
  }
  m_laid.push_back(by);
  Do(by);
}

// The topmost chip.
void RouletteTableController::Erase(int spot) {
  const auto chips = FewestChips(roulette::On(Mine(), spot));
  if (!chips.empty()) Do({{spot, -chips.back()}});
}

// Takes back what the last move has laid, as far as it still lies there.
void RouletteTableController::Undo() {
  if (!IsOpenForBets()) return;
  const Stakes mine = Mine();
  Stakes by;
  while (by.empty() && !m_laid.empty()) {
    for (const auto& [spot, chips] : m_laid.back())
      if (const int64_t left = std::min(chips, roulette::On(mine, spot)); left > 0) by[spot] = -left;
    m_laid.pop_back();
  }
  Do(by);
}

void RouletteTableController::Clear() {
  if (!IsOpenForBets()) return;
  Stakes by = Mine();
  for (auto& [_, chips] : by) chips = -chips;
  m_laid.clear();
  Do(by, true);
}

// Whoever goes before the wheel turns takes the bets along.
const char* RouletteTableController::PaidExit() const {
  return IsOpenForBets() ? "ROUL_EXIT_FREE"_text : TableOf::PaidExit();
}
const char* RouletteTableController::LostExit() const { return "EXIT_LOST_BETS"_text; }
void RouletteTableController::TakeBack(engine::Reply<engine::Nothing> done) {
  Clear();
  EndMoves(std::move(done));
}
engine::Routine RouletteTableController::EndMoves(engine::Reply<engine::Nothing> done) {
  co_await engine::When([this] { return !m_isSending; }, SecondsToTakeBack);
  done.Succeed({});
}

bool RouletteTableController::CanRepeat() const {
  return m_mayBet && m_resting == 0 && !m_lastRound.empty() &&
         Get<profile::UserSessionData>().Chips >= SumOf(m_lastRound);
}

void RouletteTableController::Repeat() {
  if (!IsOpenForBets()) return;
  m_isToRepeat = false;
  const Stakes mine = Mine();
  for (const auto& [spot, chips] : m_lastRound)
    if (roulette::On(mine, spot) + chips > rules::roulette::MostOnSpot) return Tell("ROUL_SINGLE_BET_ERROR"_text);
  if (SumOf(mine) + SumOf(m_lastRound) > rules::roulette::MostInAll) return Tell("ROUL_TOTAL_BET_ERROR"_text);
  if (!m_lastRound.empty()) m_laid.push_back(m_lastRound);
  Do(m_lastRound);
}

// A request has one amount for all its places.
void RouletteTableController::Do(const Stakes& by, bool isClear) {
  if (by.empty()) return;
  std::map<int64_t, Stakes> parts;
  for (const auto& [spot, chips] : by) parts[isClear ? 0 : chips][spot] = chips;
  for (const auto& [_, part] : parts)
    m_moves.push_back({.Id = ++m_lastMove, .By = part, .Match = m_match, .IsClear = isClear});
  Show(by);
  SendNext();
  Refresh();
}

void RouletteTableController::Show(const Stakes& by) {
  const int64_t sum = SumOf(by);
  const Point at = by.size() == 1 ? PlaceOf(by.begin()->first) : OverTheBoard;
  Play({.Sound = sum > 0 ? "chips" : "collect"});
  Spend(sum);
  Q_EMIT laid(at.X, at.Y, sum, by.size() > 1);
}

// One after the other: a chip may be taken off before the portal has heard that it was laid.
void RouletteTableController::SendNext() {
  const auto next = std::ranges::find(m_moves, false, &Move::IsSent);
  if (m_isSending || next == m_moves.end()) return;
  m_isSending = next->IsSent = true;
  ++m_resting;  // until a moment after the answer
  if (next->IsClear) return SendAs<rpc::Roulette::DeleteAll>({}, *next);
  const int64_t chips = next->By.begin()->second;
  const auto with = [&](auto request) {
    request.set_bet_amount(int32_t(std::abs(chips)));
    for (const auto& [spot, _] : next->By) *request.add_bet() = rules::roulette::BetOn<roulette::Bet>(spot);
    return request;
  };
  if (chips > 0)
    SendAs<rpc::Roulette::Bet>(with(BetRequest()), *next);
  else
    SendAs<rpc::Roulette::Delete>(with(DeleteRequest()), *next);
}

template <class Method>
void RouletteTableController::SendAs(typename Method::Request request, const Move& move) {
  request.set_match_id(move.Match);
  constexpr bool isBet = std::is_same_v<Method, rpc::Roulette::Bet>;
  const auto answered = [this, move = move.Id](const engine::Result<typename Method::Response>& answer) {
    m_isSending = false;
    if (isBet && answer)
      Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(tables::ActionOf("bet"), "Bet roulette",
                                                                           telemetry::TriggerType::User);
    if (answer.MayHaveHappened) {
      LookAgain();
    } else if (!answer) {
      TurnRound(move);
      if (rules::refusals::Says(answer.Error, rules::refusals::TooFewChipsToBet))
        Get<portal::Purse>().Read();
      else if (isBet)
        Tell("VAV_NOT_ALL_BETS_PROCESSED"_text);
    }
    RestTrack();
    SendNext();
    if (!m_isSending) PayOut();  // a balance that was read meanwhile may lack some of the moves
  };
  Call<Method>(std::move(request), answered, net::Retry::WithPause());
}

// Nobody knows whether it was done: the table tells.
void RouletteTableController::LookAgain() {
  Enter();
  Get<portal::Purse>().Read();
}

void RouletteTableController::TurnRound(int move) {
  const auto refused = std::ranges::find(m_moves, move, &Move::Id);
  if (refused == m_moves.end()) return;  // a snapshot has told what holds
  Stakes back = refused->By;
  // A clearing after it has given these chips back already.
  for (auto later = std::next(refused); later != m_moves.end() && !back.empty(); ++later)
    if (later->IsClear)
      for (const auto& [spot, chips] : std::exchange(back, {}))
        if ((later->By[spot] += chips) == 0) later->By.erase(spot);
  m_moves.erase(refused);
  std::erase_if(m_moves, [](const Move& one) { return one.By.empty(); });
  if (back.empty()) return Refresh();
  for (auto& [spot, chips] : back) {
    for (auto laid = m_laid.rbegin(); chips > 0 && laid != m_laid.rend(); ++laid)
      if (roulette::On(*laid, spot) == chips) {
        laid->erase(spot);
        break;
      }
    chips = -chips;
  }
  std::erase(m_laid, Stakes());
  Show(back);
  Refresh();
}

// What the portal tells of my own moves is on the board already, unless it comes from before a snapshot.
void RouletteTableController::HearEchoes() {
  if (IsFresh()) {
    if (!m_moves.empty()) Get<portal::Purse>().Read();
    m_moves.clear();
    m_heard = 0;
  }
  const auto& echoes = Now().Echoes.Is;
  while (m_heard < echoes.size()) {
    const Stakes echo = echoes[m_heard++];
    if (m_moves.empty()) {
      Spend(SumOf(echo));
      continue;
    }
    auto& told = m_moves.front().By;
    for (const auto& [spot, chips] : echo)
      if ((told[spot] -= chips) == 0) told.erase(spot);
    if (told.empty()) m_moves.pop_front();
  }
}

// From a touch until a little after its answer the racetrack and the repetition rest: two quick touches there are one.
engine::Routine RouletteTableController::RestTrack() {
  Refresh();
  co_await engine::RealSeconds(1);
  --m_resting;
  Refresh();
}

// ---- The board under the finger

void RouletteTableController::point(double x, double y) {
  const auto spots = m_mayBet ? SpotsAt({x, y}, m_hasTrack) : std::vector<int>();
  const bool isFromTrack = spots.size() > 1;
  std::vector<Area> areas;
  if (!isFromTrack || m_resting == 0)
    for (const int spot : spots) {
      for (const auto& area : LitBy(spot)) areas.push_back(area);
      if (isFromTrack) areas.push_back(OnTrack(spot));
    }
  QStringList touched;
  for (const int spot : spots) {
    QStringList numbers;
    for (const int number : rules::roulette::Spots()[size_t(spot)].Numbers) numbers.append(QString::number(number));
    touched.append(QStringLiteral("%1: %2").arg(spot).arg(numbers.join(u' ')));
  }
  m_touchTold = QStringLiteral("%1, %2\n%3\n%4 areas")
                    .arg(x, 0, 'f', 0)
                    .arg(y, 0, 'f', 0)
                    .arg(touched.join(u" · "))
                    .arg(areas.size());
  Light(areas);
}

void RouletteTableController::Light(const std::vector<Area>& areas) {
  m_lit.clear();
  for (const auto& area : areas)
    m_lit.append(QVariantMap{{QStringLiteral("x"), area.X},
                             {QStringLiteral("y"), area.Y},
                             {QStringLiteral("w"), area.Width},
                             {QStringLiteral("h"), area.Height}});
  Q_EMIT litChanged();
}

void RouletteTableController::leave() {
  if (!m_lit.isEmpty()) Light({});
}

void RouletteTableController::drop(double x, double y) {
  leave();
  const auto spots = SpotsAt({x, y}, m_hasTrack);
  const bool isFromTrack = spots.size() > 1;
  if (spots.empty() || !IsOpenForBets() || (isFromTrack && (m_resting > 0 || m_chip == 0))) return;
  if (m_chip == 0)
    Erase(spots.front());
  else
    Lay(spots, m_chip);
}

QVariantList RouletteTableController::Spots() {
  QVariantList spots;
  for (int spot = 0; spot < int(rules::roulette::Spots().size()); ++spot) {
    const Point at = PlaceOf(spot);
    spots.append(QVariantMap{
        {QStringLiteral("x"), at.X}, {QStringLiteral("y"), at.Y}, {QStringLiteral("isLow"), IsBelowNumbers(spot)}});
  }
  return spots;
}

QVariantList RouletteTableController::ChipValues() {
  QVariantList chips;
  for (const int64_t chip : rules::roulette::Chips) chips.append(qlonglong(chip));
  return chips;
}

}  // namespace roulette
