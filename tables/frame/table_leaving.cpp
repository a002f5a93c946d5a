// How a table ends for the player: they leave, it closes, or all others have gone.
#include <algorithm>

#include "core/table_lobby.h"
#include "engine/ask.h"
#include "rules/refusals.h"
#include "shell/popup/question.h"
#include "tables/frame/table_controller.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/reconnect_analytics_tracker.h"

namespace tables {

using shell::operator""_text;

namespace {

constexpr double LongestWithdrawal = 2;
constexpr double ConclusionDelay = 8;  // in which the others may still come back
constexpr double LateEvents = 0.5;     // what was told before an answer may come behind it

// The portal has ended the match already: it was won all the same.
bool WasConcluded(const std::string& error) {
  using namespace rules::refusals;
  return Says(error, MatchIsOver, NoSuchTable, AlreadyConcluded);
}

}  // namespace

// ---- The player leaves

// What leaves nobody in the lurch needs no question.
const char* TableController::ReasonToStay() const {
  if (m_isWatching || !m_hasState || HasEnded() || !AsksToLeave()) return nullptr;
  if (Get<GroupService>().currentGroup.concludable()) return nullptr;  // the last one left wins
  if (!Facts().IsPlaying && !IsBegun()) return FreeExit();
  return m_wasLost ? LostExit() : PaidExit();
}

// A match may have begun by the time that one sits there. While a seat is looked for, none has.
bool TableController::KnowsLoss() const { return m_hasState || m_finding.IsRunning(); }

const char* TableController::FreeExit() const { return "EXIT_FREE"_text; }
const char* TableController::PaidExit() const { return "EXIT_PAY"_text; }
const char* TableController::LostExit() const { return "EXIT_LOST"_text; }

void TableController::PrepareToLeave(Going going, engine::Reply<engine::Nothing> ready) {
  if (Facts().IsPlaying && !m_isWatching) {
    Get<telemetry::ReconnectAnalyticsTracker>().LogEvent(telemetry::ReconnectAnalyticsEvent::MatchPlayerLeft);
    if (TellsMatches() != Teller::Nobody) TrackMatch("close", "BTN_Home");
  }
  const bool mayBegin = IsInStep() && !m_isWatching && IsAboutToBegin() && TellsReady();
  if (going == Going::ForGood && mayBegin)
    m_withdrawing = Withdraw(std::move(ready));
  else
    TakeBack(std::move(ready));
}

// A match may begin while `Leave` is on its way, which can't be taken back; this can. After it none begins with the
// player. If one has begun before, they are asked anew, and may stay for it. A portal that knows no such call, or a
// line on which it gets lost, keeps nobody here.
engine::Routine TableController::Withdraw(engine::Reply<engine::Nothing> done) {
  const auto in = [](double seconds) { return engine::Loop::Current().RealTime() + seconds; };
  m_withdrawnAt = in(LongestWithdrawal);
  Get<GroupService>().NotReady({this, [this, in](const engine::Result<engine::Nothing>& answer) {
                                  m_withdrawnAt = std::min(m_withdrawnAt, in(answer ? LateEvents : 0));
                                }});
  co_await engine::When([this, in] { return in(0) >= m_withdrawnAt || IsBegun(); });
  done.Succeed({});
  co_await engine::When([this] { return !IsAskingToLeave() && !IsLeaving(); });
  Get<GroupService>().Ready({});
}

void TableController::OpenLobby() {
  if (auto* lobby = Find<core::ITableLobby>())
    lobby->UnloadGameJoinLobbies(Get<GroupService>().currentGroup.game_id(), {});
}

// ---- It closes

void TableController::CloseTable() {
  if (MayClose()) CloseTable("TABLE_CLOSED"_text, "TABLE_CLOSED_TITLE"_text);
}

void TableController::LoseSeat(const char* reason) {
  if (MayClose()) CloseTable(reason, "");
}

bool TableController::MayClose() {
  if (m_concluding.IsRunning()) {  // it closes because it is won
    m_isClosed = true;
    return false;
  }
  // After a match the portal closes the table as a matter of course; and why a seat is lost will be told.
  return !LeadsAway() && !m_isSeatLost;
}

void TableController::CloseTable(const char* reason, const char* title) {
  if (IsLeaving() || m_isConcluded) return;
  m_syncing.Stop();
  m_summons.End();
  CloseGame(reason, title);
}

// ---- All others have gone

// If they stay away, a running match is won.
engine::Routine TableController::Conclude(std::string table) {
  m_concluding.Stop();
  m_isClosed = false;
  Announce(Line{"OPPONENTS_LEFT"_text});
  co_await engine::RealSeconds(ConclusionDelay);
  if (m_isConcluded || HasEnded() || IsLeaving() || table != TableId()) co_return Announce(Line{});
  const auto answer = co_await engine::Ask(&GroupService::Conclude, table);
  co_await engine::RealSeconds(LateEvents);
  Announce(Line{});
  if (!answer && HasEnded()) co_return;  // the others were quicker, and it was played to its end
  if (answer || WasConcluded(answer.Error))
    WinConcluded();
  else if (m_isClosed && !HasEnded())
    CloseTable("TABLE_CLOSED"_text, "TABLE_CLOSED_TITLE"_text);
}

void TableController::TakeConclusion(const std::string& player) {
  if (HasEnded()) {  // the end itself was told before; if nobody concluded it, it was played to it
    m_isConcluded |= !player.empty();
    m_concluding.Stop();
    return Announce(Line{});
  }
  const bool isRivals = std::ranges::any_of(Facts().Seats, [&](const SeatFacts& seat) {
    return !player.empty() && seat.Player == player && !IsMine(seat) && seat.Side != Side::Ally;
  });
  if (!m_isWatching && !isRivals) WinConcluded();
}

// The answer says so, or the event, or both; a partner may have been quicker.
void TableController::WinConcluded() {
  if (std::exchange(m_isConcluded, true)) return;
  HasEnded() ? Refresh() : WinAsTheLast();
}

void TableController::WinAsTheLast() {
  m_summons.End();
  shell::Ask({.title = "MATCH_ENDED"_text,
              .description = "OPPONENTS_LEFT"_text,
              .success = "CONTINUE"_text,
              .SuccessAction = {this, [this] { GoToLobby(); }}});
}

}  // namespace tables
