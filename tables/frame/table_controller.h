#pragma once
#include <QtCore/QVariantList>
#include <map>
#include <optional>

#include "engine/latest.h"
#include "engine/reply.h"
#include "portal/lobby/hubs/summons.h"
#include "shell/popup/news.h"
#include "tables/frame/bubbles.h"
#include "tables/frame/calls.h"
#include "tables/frame/game_controller.h"
#include "tables/lobby/seat_finder.h"

namespace tables {

// The frame that all table games share: seats and faces, turns, speech, waiting, lost lines, leaving, the last one
// left. It knows no game: TableOf gives it one. TableFrame.qml shows it, with the game's pieces as its content.
class TableController : public GameController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of tables")
  // Me first, then clockwise. TableSeat.qml says what each holds.
  Q_PROPERTY(QVariantList seats MEMBER m_seats NOTIFY changed)
  // The clock of those in turn: another number starts it anew, with so much left of all its seconds.
  Q_PROPERTY(int turn MEMBER m_turn NOTIFY changed)
  Q_PROPERTY(double turnSeconds MEMBER m_turnSeconds NOTIFY changed)
  Q_PROPERTY(double turnLeft MEMBER m_turnLeft NOTIFY changed)

  Q_PROPERTY(qlonglong pot MEMBER m_pot NOTIFY changed)
  Q_PROPERTY(qlonglong bet MEMBER m_bet NOTIFY changed)
  Q_PROPERTY(bool isVip MEMBER m_isVip NOTIFY changed)
  Q_PROPERTY(QVariantList sides MEMBER m_sides NOTIFY changed)     // the scores of pairs, ours first: points, of, faces
  Q_PROPERTY(QVariantMap notice MEMBER m_notice NOTIFY changed)    // key, values
  Q_PROPERTY(QVariantList rules MEMBER m_rules NOTIFY changed)     // what is played here: see RulesCard.qml
  Q_PROPERTY(QString tableName MEMBER m_tableName NOTIFY changed)  // for those who ask for help

  Q_PROPERTY(bool isWaiting MEMBER m_isWaiting NOTIFY changed)    // for others, before a match
  Q_PROPERTY(bool isWatching MEMBER m_isWatching NOTIFY changed)  // without a seat
  Q_PROPERTY(bool isPrivate MEMBER m_isPrivate NOTIFY changed)
  Q_PROPERTY(bool isOwner MEMBER m_isOwner NOTIFY changed)                        // and may open it to everybody,
  Q_PROPERTY(bool isOpening MEMBER m_isOpening NOTIFY changed)                    // which is under way
  Q_PROPERTY(bool isPrivateExplained MEMBER m_isPrivateExplained NOTIFY changed)  // what that means for the table

  Q_PROPERTY(int unread MEMBER m_unread NOTIFY changed)

 public:
  explicit TableController(QObject* parent = nullptr) : GameController(parent) {}

  const std::string& Me() const;
  const std::string& TableId() const;
  // Whether what was heard is all there is. If not, nobody may act on it.
  bool IsInStep() const;

 protected:
  static constexpr double Forever = 1e9;
  struct TableFacts {
    std::vector<SeatFacts> Seats;
    TurnFacts Turn;
    bool IsPlaying = false, IsWaiting = true;
    int64_t Pot = 0;
    std::vector<SideFacts> Sides;
    bool IsShowing = false;
  };

  // The game's own properties follow here: what is shown, or what the player may do, has changed.
  virtual void Shows() {}
  // After a snapshot, and as long as what is shown is late, the picture is at once right: nothing moves there.
  bool IsFresh() const { return m_isFresh || IsLate(); }
  // What the portal repeats comes right behind the snapshot: nobody waits to see it happen.
  bool IsCatchingUp() const;

  // The table as it stands. A game whose portal answers in another way asks for itself, and hears all from then on.
  virtual void AskForTable(engine::Reply<SyncData> reply);
  // The same for a game that was opened without a table.
  void FindTable(SeatFinder::Wish wish, engine::Reply<SyncData> reply);
  // Whether the portal waits until everybody is.
  virtual bool TellsReady() const { return true; }
  // Whether the next match may begin at any moment, and with the player.
  virtual bool IsAboutToBegin() const { return m_isWaiting; }

  // What the score of a side shows, ours being 0: points may still be on their way to it.
  virtual int64_t Scored(size_t, int64_t points) const { return points; }

  // A line in the middle of the table until another takes its place; none without a key.
  void Say(const Line& notice);
  // The same for what has happened: it is read first. For so many seconds, or until it is taken back by one without a
  // key, nothing that the game says takes its place.
  void Announce(const Line& notice, double seconds = Forever);
  // What was to be read for some seconds has been seen to happen: the game's own word counts again.
  void GoOnSaying() {
    if (m_isPassing) Announce(Line{});
  }
  // A bubble over somebody's seat.
  void Say(const std::string& player, const Line& says) { m_bubbles.Say(player, says); }

  // Nothing can be played here any more: tells why, and goes to the lobby. Before the first two goes a win that may be
  // on its way.
  void CloseTable();
  void LoseSeat(const char* reason);  // the table plays on
  void CloseTable(const char* reason, const char* title);
  // Whether the portal has refused a call. The player is told if it was the line instead.
  static bool WasRefused(const std::string& error);
  static void LogRefusal(const char* call, const std::string& error);

  // From TableOf.
  virtual void ResetState(const Any& match) = 0;
  virtual void TakeEvent(const Any& event) = 0;
  virtual TableFacts Facts() const = 0;  // as it is shown
  virtual bool IsBegun() const = 0;      // as it is
  void Refresh();
  void StartClock(const TurnFacts& turn);
  void Play(const Cue& cue);

  // From the match frame.
  virtual bool IsLate() const { return false; }
  virtual void HearOfMatch(const Any&) {}
  virtual void ShowMatch() {}
  virtual bool HasEnded() const { return false; }    // the result is known: nothing can be won or lost any more
  virtual bool LeadsAway() const { return false; }   // its end is seen, which goes home or on to the next by itself
  virtual bool IsVoting() const { return false; }    // on another match
  virtual bool AsksToLeave() const { return true; }  // it costs something, or leaves others in the lurch
  virtual const char* FreeExit() const;              // the text that says why leaving costs nothing
  virtual const char* PaidExit() const;              // and what it costs while a match is played
  virtual const char* LostExit() const;              // the same while the line is down
  // For the statistics: who tells of matches' beginnings and ends. Who leaves in between is told here for either.
  enum class Teller { Frame, Game, Nobody };
  virtual Teller TellsMatches() const { return Teller::Frame; }
  void TrackMatch(const char* what, const char* button = "") const;  // "open", "close"
  // Before the player goes: what can still be undone.
  virtual void TakeBack(engine::Reply<engine::Nothing> done) { done.Succeed({}); }
  virtual bool IsPausing() const { return false; }  // between two rounds
  virtual void WinAsTheLast();
  // The match has ended because all others have left, and not been played to its end.
  bool IsConcluded() const { return m_isConcluded; }
  // Beside the face that was touched: what can be done with them, where the game has a menu for it; else who they are.
  void ShowPlayer(const std::string& player);
  // The same table once more, for the next match.
  void Enter();
  // Name, picture and colour of somebody who sits or sat here.
  QVariantMap FaceOf(const std::string& player) const;
  QVariantMap Worded(Line line) const;
  int64_t Bet() const { return m_bet; }
  bool IsWatching() const { return m_isWatching; }

  Calls m_calls;
  portal::Summons m_summons{*this, true};

 private:
  void Start() final;
  void ListenToTable();
  void ListenToPlayer();
  engine::Routine SitDown(SeatFinder::Wish wish, engine::Reply<SyncData> reply);
  engine::Routine Sync();
  void TakeSnapshot(const group::Group& table, const Any& match);
  void Heard(const Any& event);
  void TakeTable(const group::Group& table);
  void ShowRules(const group::Group& table);
  void TellMatch();
  void ShowSeats(const TableFacts& facts);
  void ShowClock(const TurnFacts& turn);
  engine::Routine ReadClock();
  engine::Routine Tick(double left);
  engine::Routine EndAnnouncement(double seconds);
  void ShowNotice() { Set(m_notice, m_announced.isEmpty() ? m_said : m_announced); }
  void Own();
  void SetPublic(bool isPublic);
  void LoseSeat(const group::Group& table);
  bool HasEndedAway() const;
  std::string ActionOf(const std::string& what) const final;
  // Also where the portal need not list whoever plays with their own chips.
  bool IsMine(const SeatFacts& seat) const { return seat.Player == Me() || seat.HasWallet; }

  // In table_leaving.cpp.
  const char* ReasonToStay() const final;
  bool KnowsLoss() const final;
  void PrepareToLeave(Going going, engine::Reply<engine::Nothing> ready) final;
  engine::Routine Withdraw(engine::Reply<engine::Nothing> done);
  void OpenLobby() final;
  bool MayClose();
  engine::Routine Conclude(std::string table);
  void TakeConclusion(const std::string& player);
  void WinConcluded();

  QVariantList m_seats, m_sides, m_rules;
  int m_turn = -1;
  double m_turnSeconds = 0, m_turnLeft = 0;
  qlonglong m_pot = 0, m_bet = 0;
  QVariantMap m_notice, m_said, m_announced;
  QString m_tableName;
  bool m_isVip = false, m_isWaiting = false, m_isWatching = false, m_isPrivate = false, m_isOwner = false,
       m_isOpening = false, m_isPrivateExplained = false;
  int m_unread = 0;

  struct Person {
    std::string Name, Avatar;
    bool IsAway = false;
  };
  std::map<std::string, Person> m_people;  // also those who have left: their chips and words may still be seen
  Bubbles m_bubbles{[this] { Refresh(); }};
  std::map<std::string, int> m_shines;  // how often
  engine::Latest m_announcing;
  bool m_isPassing = false;                   // what was announced
  std::optional<shell::News::Pause> m_quiet;  // while a round is played
  TurnFacts m_shownTurn, m_clocked;           // the picture's, and the one whose clock runs
  double m_clockSeconds = 0, m_clockEnds = 0, m_syncedAt = 0;
  double m_withdrawnAt = 0;  // when no match can have begun unheard of
  bool m_isBegun = false, m_isClockNew = false, m_hasState = false, m_isFresh = false, m_wasLost = false,
       m_isConcluded = false, m_isClosed = false, m_isSeatLost = false;
  SeatFinder m_seatFinder;
  engine::Latest m_finding, m_syncing, m_ticking, m_waking, m_concluding, m_withdrawing;
};

}  // namespace tables
