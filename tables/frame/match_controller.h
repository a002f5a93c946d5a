#pragma once
#include <set>

#include "tables/frame/table_controller.h"

namespace tables {

// The frame around a match: scores between rounds, buying back in, the end, the vote for another match. MatchFrame.qml
// shows it.
class MatchController : public TableController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of tables with matches")
  // The score table: title {key, values}, rows, columns {faces {…, isReady}, values, isBest, isOut}.
  Q_PROPERTY(bool isScoring MEMBER m_isScoring NOTIFY changed)
  Q_PROPERTY(QVariantMap scores MEMBER m_scores NOTIFY changed)
  Q_PROPERTY(double scoreSeconds MEMBER m_scoreSeconds NOTIFY changed)   // until it goes on by itself
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)               // the others are waited for
  Q_PROPERTY(qlonglong returnPrice MEMBER m_returnPrice NOTIFY changed)  // -1: there is no way back, or no need
  Q_PROPERTY(bool canReturn MEMBER m_canReturn NOTIFY changed)
  Q_PROPERTY(bool isReturning MEMBER m_isReturning NOTIFY changed)
  Q_PROPERTY(bool isOver MEMBER m_isOver NOTIFY changed)  // it was the last round

  // The end: large and small faces {…, stays}, prize or cost, winner, partner (of the winner), rule {key, values}, and
  // us and them if there is a score to tell.
  Q_PROPERTY(bool isEnding MEMBER m_isEnding NOTIFY changed)
  Q_PROPERTY(bool hasWon MEMBER m_hasWon NOTIFY changed)
  Q_PROPERTY(QVariantMap end MEMBER m_end NOTIFY changed)
  Q_PROPERTY(double endSeconds MEMBER m_endSeconds NOTIFY changed)
  Q_PROPERTY(bool hasVote MEMBER m_hasVote NOTIFY changed)
  Q_PROPERTY(bool isAlone MEMBER m_isAlone NOTIFY changed)  // nobody else stays for another match
  Q_PROPERTY(bool canRematch MEMBER m_canRematch NOTIFY changed)
  Q_PROPERTY(qlonglong bet READ Bet NOTIFY changed)             // what another match costs
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)  // my vote
  Q_PROPERTY(bool isStaying MEMBER m_isStaying NOTIFY changed)

 public:
  using TableController::TableController;

 protected:
  struct MatchFacts {
    std::optional<ScoreFacts> Scores;
    std::optional<EndFacts> End;
  };
  using Done = engine::Reply<engine::Nothing>;

  // From MatchOf.
  virtual MatchFacts Ending() const = 0;  // as it is shown
  virtual bool IsDecided() const = 0;     // as it is
  // Of each winner: what was paid, as far as that is known, else this part of the pot.
  virtual int64_t PrizeOf(const std::vector<std::string>& winners, int64_t part) const = 0;
  virtual void SendVote(bool staysForAnother, Done done) = 0;
  virtual void SendReady(Done done) = 0;
  virtual void SendReturn(Done done) = 0;
  // Hides the frame's own, and counts what this match has taken from me.
  void Spend(int64_t chips);
  // A snapshot tells whether there is a vote, but not for how long.
  void FindVote(bool isOpen);
  // Tells the lobby, which offers nobody to watch meanwhile.
  void MarkVote(bool isOpen);
  void OpenVote(double seconds);
  void TakeVote(const std::string& player, bool staysForAnother);
  void CloseVote();
  void TakeReady(const std::string& player);

 private:
  void Begin() final;
  void ShowMatch() final;
  bool HasEnded() const final { return m_isEnding || IsDecided(); }
  bool LeadsAway() const final { return HasEnded(); }
  bool AsksToLeave() const final;
  bool IsVoting() const final { return m_hasVote; }
  bool IsPausing() const final { return m_isScoring; }
  void WinAsTheLast() final;

  engine::Routine Score(double after, double seconds);
  void GoOn();
  void Return();
  void ShowScores(const ScoreFacts& facts);

  engine::Routine End(double after);
  void ShowEnd(const EndFacts& facts);
  bool StaysAlone() const;
  engine::Routine Collect(int64_t prize);
  engine::Routine WaitForVote(double seconds);
  void Vote(bool stays);
  void ForgetVote();
  void Finish();

  bool m_isScoring = false, m_isReady = false, m_canReturn = false, m_isReturning = false, m_isOver = false;
  QVariantMap m_scores, m_end;
  double m_scoreSeconds = 0, m_endSeconds = 0;
  qlonglong m_returnPrice = -1;
  bool m_isEnding = false, m_hasWon = false, m_hasVote = false, m_isAlone = false, m_canRematch = false,
       m_isSending = false, m_isStaying = false;

  bool m_hasScored = false;    // this round's table was shown, and continued
  bool m_hasShownEnd = false;  // and so was this match's end
  int64_t m_cost = 0;          // of this match
  std::set<std::string> m_ready;
  std::map<std::string, bool> m_votes;
  double m_voteEnds = 0;
  std::optional<EndFacts> m_untold;  // won because everybody else has gone; or a snapshot tells only of the vote
  std::optional<engine::Routine> m_scoring, m_ending;
  engine::Latest m_waiting;
};

}  // namespace tables
