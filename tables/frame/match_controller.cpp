#include "tables/frame/match_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/key_fence.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "tables/chat/chat_controller.h"
#include "tables/frame/profile_events.h"
#include "tables/frame/table_sounds.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

namespace tables {

using shell::operator""_text;

namespace {

constexpr double SecondsWithoutVote = 10;
constexpr double SecondsToVote = 5;    // are left of the vote, also for whoever comes back late
constexpr double SecondsToRepeat = 1;  // how a match has ended, to whoever returns after it; not every portal does
constexpr double LateResult = 2;       // after the vote's time, for a line that lost its end
// The table at which the player has chosen to watch on rather than to buy a way back.
constexpr const char* SpectatedTable = "LAST_SPECTATOR_GAME_ID";

double Now() { return engine::Loop::Current().RealTime(); }

bool Holds(const std::vector<std::string>& players, const std::string& player) {
  return std::find(players.begin(), players.end(), player) != players.end();
}

}  // namespace

void MatchController::Begin() {
  On("BTN_Tutorial", [] {
    const auto* game = GameRecord::Find(engine::App::Current().Get<GroupService>().currentGroup.game_id());
    auto& navigation = engine::App::Current().Get<core::INavigationService>();
    if (game && !navigation.SceneExists(game->TutorialScene)) navigation.LoadScene(game->TutorialScene);
  });
  On("BTN_Ready", [this] { GoOn(); });
  On("BTN_Watch", [this] {
    Get<core::PlayerPrefService>().SetString(SpectatedTable, TableId());
    GoOn();
  });
  On("BTN_Return", [this] { Return(); });
  On("BTN_LeaveMatch", [this] { GoToLobby(); });
  for (int position = 0; position < 4; ++position)
    On("FACE_" + std::to_string(position), [this, position] {
      for (const auto& seat : Facts().Seats) {
        if (int(seat.Position) != position || seat.Player.empty()) continue;
        Get<core::UiBus>().Send(OnProfileShow{
            seat.Player, FaceOf(seat.Player)[QStringLiteral("name")].toString().toStdString(), "EndGame"});
      }
    });
  On("BTN_Rematch", [this] { Vote(true); });
  On("BTN_Continue", [this] {
    if (ChatController::GoesIn()) return;  // it was the back key
    if (m_hasVote && !m_isStaying && !IsWatching()) SendVote(false, {});
    GoToLobby();
  });
}

// Whoever is out has nothing left to lose.
bool MatchController::AsksToLeave() const {
  return std::ranges::none_of(Facts().Seats,
                              [this](const SeatFacts& seat) { return seat.Player == Me() && seat.IsOut; });
}

void MatchController::Spend(int64_t chips) {
  if (m_cost == 0) Get<core::PlayerPrefService>().SetString(SpectatedTable, {});  // that was another match
  m_cost += chips;
  TableController::Spend(chips);
}

void MatchController::ShowMatch() {
  const MatchFacts facts = Ending();
  const auto& end = facts.End ? facts.End : m_untold;
  m_isOver = end.has_value();
  if (!end && m_isEnding) ForgetVote();                               // the next match runs, or is about to
  if (IsFresh() && m_cost == 0 && Facts().IsPlaying) m_cost = Bet();  // paid before I came back

  if (facts.Scores) {
    ShowScores(*facts.Scores);
    if (!m_hasScored && !m_scoring) {
      if (m_ending && !m_hasShownEnd) std::exchange(m_ending, std::nullopt)->Stop();  // it follows them
      m_scoring = Score(IsCatchingUp() ? 0 : facts.Scores->After, facts.Scores->Seconds);
    }
    if (m_isOver && m_isReady) m_isScoring = false;  // it was the last round, as we hear only now
  } else {
    if (m_scoring) std::exchange(m_scoring, std::nullopt)->Stop();
    m_isScoring = m_hasScored = m_isReady = m_isReturning = false;
    m_ready.clear();
  }

  if (!end) {
    if (m_ending) std::exchange(m_ending, std::nullopt)->Stop();
    m_hasShownEnd = m_isEnding = false;
    return;
  }
  const bool isScoreDone = !facts.Scores || m_hasScored;
  if (isScoreDone && !m_hasShownEnd && !m_ending)
    m_ending = End(facts.Scores || (facts.End && IsCatchingUp()) ? 0 : end->After);
  if (m_isEnding) ShowEnd(*end);
}

// Between two rounds: the last picture of the table, the scores, and on.
engine::Routine MatchController::Score(double after, double seconds) {
  co_await engine::Seconds(after);
  if (m_isOver && m_hasVote) seconds = std::clamp(m_voteEnds - Now() - SecondsToVote, 0.0, seconds);
  m_scoreSeconds = seconds;
  m_isScoring = true;
  Refresh();
  co_await engine::RealSeconds(seconds);
  const auto isSeen = [this] { return m_returnPrice < 0 || Get<engine::KeyFences>().LetSee(*this); };
  if (!isSeen()) {  // the way back would be given up unread
    co_await engine::When(isSeen);
    co_await engine::RealSeconds(seconds);
  }
  if (!m_isReady && !m_isReturning) GoOn();
}

void MatchController::GoOn() {
  if (m_hasScored) return;
  Get<GenericAudioManager>().Play("click");
  m_hasScored = true;
  if (m_isOver || IsWatching()) {
    m_isScoring = false;
    return Refresh();
  }
  m_isReady = true;
  TakeReady(Me());
  SendReady({this, [this](const engine::Result<engine::Nothing>& answer) {
               if (answer || !m_isScoring) return;
               if (rules::refusals::Says(answer.Error, rules::refusals::RoundHasBegun)) {
                 m_isScoring = false;
                 return Refresh();
               }
               m_isReady = m_hasScored = false;
               m_ready.erase(Me());
               shell::Toast(shell::WhyNot(answer, "ERROR_OTHER"_text), false);
               Refresh();
             }});
}

void MatchController::Return() {
  if (m_isReturning || !m_canReturn) return;
  Set(m_isReturning, true);
  SendReturn({this, [this](const engine::Result<engine::Nothing>& answer) {
                Set(m_isReturning, false);
                if (answer) return GoOn();
                shell::Toast(shell::WhyNot(answer, "RETURN_FAILED"_text), false);
              }});
}

void MatchController::TakeReady(const std::string& player) {
  m_ready.insert(player);
  // I said so before the line broke. The portal says it also of those who are out and may still return.
  if (player == Me() && m_returnPrice < 0) m_isReady = m_hasScored = true;
  Refresh();
}

void MatchController::ShowScores(const ScoreFacts& facts) {
  QVariantList columns;
  for (const auto& column : facts.Columns) {
    QVariantList faces;
    for (const auto& player : column.Players) {
      QVariantMap face = FaceOf(player);
      face[QStringLiteral("isReady")] = m_ready.contains(player);
      faces.append(face);
    }
    columns.append(QVariantMap{{QStringLiteral("faces"), faces},
                               {QStringLiteral("values"), shell::ForQml(column.Values)},
                               {QStringLiteral("left"), shell::ForQml(column.Left)},
                               {QStringLiteral("isBest"), column.IsBest},
                               {QStringLiteral("isOut"), column.IsOut}});
  }
  m_scores = {{QStringLiteral("title"), Worded(facts.Title)},
              {QStringLiteral("rows"), shell::ForQml(facts.Rows)},
              {QStringLiteral("columns"), columns}};
  const bool isOffered = facts.ReturnPrice && !m_isOver && !m_hasScored && !IsWatching() &&
                         Get<core::PlayerPrefService>().GetString(SpectatedTable) != TableId();
  m_returnPrice = isOffered ? *facts.ReturnPrice : -1;
  m_canReturn = isOffered && Get<profile::UserSessionData>().Chips >= *facts.ReturnPrice;
}

engine::Routine MatchController::End(double after) {
  co_await engine::Seconds(after);
  const auto told = Ending().End;
  const auto& facts = told ? told : m_untold;
  m_hasWon = Holds(facts->Winners, Me());
  m_hasShownEnd = true;
  ShowEnd(*facts);
  Q_EMIT changed();  // all that it shows is there when it opens
  m_isEnding = true;
  if (!facts->Winners.empty()) Get<GenericAudioManager>().Play(m_hasWon ? "fanfare" : "lose");
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetString(SpectatedTable, {});
  if (m_hasWon) preferences.SetInt("PLAYER_WIN", 1);
  m_canRematch = m_hasWon || Get<profile::UserSessionData>().Chips >= Bet();  // a prize may not be counted yet
  const double seconds = m_hasVote ? std::max(0.0, m_voteEnds - Now()) : SecondsWithoutVote;
  m_waiting = WaitForVote(seconds);
  if (!IsWatching())
    m_summons.Call(seconds, [prize = m_hasWon ? facts->Prize : 0](int) {
      return prize > 0 ? shell::MobileLocalization::Get("PRIZE_REPORT_TITLE"_text, prize)
                       : shell::MobileLocalization::Get("MATCH_ENDED"_text);
    });
  // The prize counts before the question whether the player can afford another match.
  if (m_hasWon) co_await Collect(facts->Prize);
  m_canRematch = Get<profile::UserSessionData>().Chips >= Bet();
  if (m_hasVote && !m_canRematch && !IsWatching()) SendVote(false, {});
  Refresh();
}

engine::Routine MatchController::Collect(int64_t prize) {
  if (prize <= 0) co_return;
  Get<GenericAudioManager>().Play("collect");
  Owe(prize);
  co_await engine::Answer<engine::Nothing>([this](Done done) { PayOut(std::move(done)); });
}

void MatchController::ShowEnd(const EndFacts& facts) {
  QVariantList large, small;
  for (const auto& seat : Facts().Seats) {
    if (seat.Player.empty()) continue;
    QVariantMap face = FaceOf(seat.Player);
    const auto vote = m_votes.find(seat.Player);
    face[QStringLiteral("position")] = seat.Position;
    face[QStringLiteral("stays")] = m_hasVote && vote != m_votes.end() ? int(vote->second) : -1;
    const bool isLarge =
        facts.Winners.empty() ? seat.Player == Me() || seat.Side == Side::Ally : Holds(facts.Winners, seat.Player);
    (isLarge ? large : small).append(face);
  }
  for (const auto& winner : facts.Winners)  // who has left before the line came back
    if (!std::ranges::count(Facts().Seats, winner, &SeatFacts::Player)) large.append(FaceOf(winner));
  m_end = {{QStringLiteral("large"), large},
           {QStringLiteral("small"), small},
           {QStringLiteral("prize"), qlonglong(facts.Prize)},
           {QStringLiteral("rule"), Worded(facts.Rule)}};
  if (!m_hasWon && !facts.Winners.empty() && !IsWatching()) m_end[QStringLiteral("cost")] = qlonglong(m_cost);
  m_isAlone = StaysAlone();
  if (!facts.Winners.empty()) m_end[QStringLiteral("winner")] = FaceOf(facts.Winners[0])[QStringLiteral("name")];
  if (facts.Winners.size() > 1) m_end[QStringLiteral("partner")] = FaceOf(facts.Winners[1])[QStringLiteral("name")];
  if (IsConcluded()) {  // the score and its rule decide nothing then
    m_end[QStringLiteral("rule")] = Worded({"OPPONENTS_LEFT"_text});
  } else if (facts.Result.size() == 2) {
    m_end[QStringLiteral("us")] = qlonglong(facts.Result[0].Points);
    m_end[QStringLiteral("inRounds")] = facts.IsInRounds;
    m_end[QStringLiteral("them")] = qlonglong(facts.Result[1].Points);
  }
}

bool MatchController::StaysAlone() const {
  return std::ranges::none_of(Get<GroupService>().currentGroup.members(), [this](const auto& member) {
    const auto vote = m_votes.find(member.player().id());
    return member.player().id() != Me() && !member.ghost() && (vote == m_votes.end() || vote->second);
  });
}

void MatchController::WinAsTheLast() {
  m_untold = EndFacts{.Winners = {Me()}, .Prize = Facts().Pot, .After = 0};
  for (const auto& seat : Facts().Seats)
    if (seat.Side == Side::Ally && seat.Player != Me() && !seat.Player.empty()) {
      m_untold->Winners.push_back(seat.Player);
      m_untold->Prize /= 2;
    }
  m_untold->Prize = PrizeOf(m_untold->Winners, m_untold->Prize);
  Refresh();
}

void MatchController::FindVote(bool isOpen) {
  if (isOpen && !m_hasVote) OpenVote(SecondsWithoutVote);
  const bool isWon = m_untold && !m_untold->Winners.empty();
  if (!isWon) m_untold = isOpen ? std::optional(EndFacts{.After = SecondsToRepeat}) : std::nullopt;
  if (!isOpen) m_hasVote = false;
  const auto& meta = Get<GroupService>().currentGroup.meta();
  const auto mark = meta.find(GroupService::META_VOTATION_STARTED);
  if (!isOpen && mark != meta.end() && mark->second == "true") MarkVote(false);  // nobody was left to take it back
}

void MatchController::MarkVote(bool isOpen) {
  if (IsWatching()) return;
  group::ChangeMetaRequest request;
  request.set_strategy(group::ChangeMetaRequest::STRATEGY_MERGE);
  (*request.mutable_meta())[GroupService::META_VOTATION_STARTED] = isOpen ? "true" : "false";
  Get<GroupService>().ChangeMeta(std::move(request), {});
}

void MatchController::OpenVote(double seconds) {
  m_hasVote = true;
  m_isStaying = false;
  m_votes.clear();
  m_voteEnds = Now() + seconds;
  if (m_isEnding) m_waiting = WaitForVote(seconds);
}

engine::Routine MatchController::WaitForVote(double seconds) {
  m_waiting.Stop();
  Set(m_endSeconds, seconds);
  co_await engine::RealSeconds(seconds);
  if (m_isStaying || m_isSending) co_await engine::RealSeconds(LateResult);
  Finish();
}

void MatchController::TakeVote(const std::string& player, bool staysForAnother) {
  m_votes[player] = staysForAnother;
  if (player == Me()) m_isStaying = staysForAnother;
}

void MatchController::Vote(bool stays) {
  if (m_isSending || m_isStaying || !m_canRematch) return;
  Set(m_isSending, true);
  m_summons.End();  // they have seen how it ended
  SendVote(stays, {this, [this](const engine::Result<engine::Nothing>& answer) {
                     if (!std::exchange(m_isSending, false)) return;  // it is over
                     m_isStaying = answer.Ok;
                     const bool isTooLate = !answer.MayHaveHappened && (!m_hasVote || Now() >= m_voteEnds);
                     if (!answer && !isTooLate) shell::Toast(shell::WhyNot(answer, "ERROR_OTHER"_text), false);
                     Refresh();
                   }});
}

// Of the match whose result is shown. A newer one is open already while a match's last picture is still seen.
void MatchController::ForgetVote() {
  m_waiting.Stop();
  m_hasVote = m_isStaying = m_isSending = false;
  m_cost = 0;
}

void MatchController::CloseVote() {
  if (m_isEnding) return Finish();
  m_voteEnds = Now();  // it ended while the last picture was still seen
}

// To the next match at this table, or back to the lobby.
void MatchController::Finish() {
  m_waiting.Stop();
  m_hasVote = false;
  if (!std::exchange(m_isStaying, false)) return GoToLobby();
  m_untold.reset();
  m_cost = 0;
  Enter();
}

}  // namespace tables
