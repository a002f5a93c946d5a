#pragma once
#include <QtCore/QVariantList>
#include <deque>

#include "engine/latest.h"
#include "quillongames/api/game/roulette/roulette.rpc.h"
#include "roulette/board.h"
#include "roulette/state.h"
#include "tables/frame/table_of.h"
#include "tables/service/by_itself.h"
#include "telemetry/tracking/visit.h"

namespace roulette {

// The roulette table. What the player lays, takes back, repeats or clears is one kind of move, places with signed
// amounts: it is shown at once, sent after those before it, and turned round if the portal refuses it.
class RouletteTableController : public tables::TableOf<State> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isAtWheel MEMBER m_isAtWheel NOTIFY changed)  // otherwise the view is at the board
  Q_PROPERTY(bool looksOn MEMBER m_looksOn NOTIFY changed)      // until the next round
  Q_PROPERTY(bool mayBet MEMBER m_mayBet NOTIFY changed)

  // Betting ends in so many seconds, of all that there were; another number starts the clock anew.
  Q_PROPERTY(int clock MEMBER m_clock NOTIFY changed)
  Q_PROPERTY(double secondsLeft MEMBER m_secondsLeft NOTIFY changed)
  Q_PROPERTY(double secondsInAll MEMBER m_secondsInAll NOTIFY changed)

  Q_PROPERTY(int number MEMBER m_number NOTIFY changed)         // what the wheel will show; -1 while it rests
  Q_PROPERTY(bool hasResult MEMBER m_hasResult NOTIFY changed)  // the wheel has stopped
  Q_PROPERTY(double wheelSeconds MEMBER m_wheelSeconds NOTIFY changed)
  Q_PROPERTY(QVariantList last MEMBER m_last NOTIFY changed)  // numbers, the newest first

  // One for each place: mine (the chips, "100,25"), sum, others (the colours of theirs).
  Q_PROPERTY(QVariantList piles MEMBER m_piles NOTIFY changed)
  Q_PROPERTY(QVariantList spots READ Spots CONSTANT)           // where they are: x, y, isLow
  Q_PROPERTY(QVariantList lit MEMBER m_lit NOTIFY litChanged)  // what a chip dropped here would be on: x, y, w, h
  Q_PROPERTY(QVariantList chips READ ChipValues CONSTANT)
  Q_PROPERTY(qlonglong chip MEMBER m_chip NOTIFY changed)     // the one in the hand; 0: the eraser
  Q_PROPERTY(qlonglong purse MEMBER m_purse NOTIFY changed)   // what I can pay
  Q_PROPERTY(bool hasTrack MEMBER m_hasTrack NOTIFY changed)  // instead of the lower bets
  Q_PROPERTY(bool showsAll MEMBER m_showsAll NOTIFY changed)  // everybody's chips
  Q_PROPERTY(bool isAuto READ IsAuto NOTIFY changed)          // repeats my bets in each round
  Q_PROPERTY(bool canUndo MEMBER m_canUndo NOTIFY changed)
  Q_PROPERTY(bool canRepeat MEMBER m_canRepeat NOTIFY changed)
  Q_PROPERTY(QString restedOn MEMBER m_restedOn WRITE RestOn NOTIFY changed)  // whose chips alone are shown

  // Since I sat down.
  Q_PROPERTY(qlonglong currentBet MEMBER m_currentBet NOTIFY changed)
  Q_PROPERTY(qlonglong lastBet MEMBER m_lastBet NOTIFY changed)
  Q_PROPERTY(qlonglong lastWin MEMBER m_lastWin NOTIFY changed)
  Q_PROPERTY(qlonglong sessionWin MEMBER m_sessionWin NOTIFY changed)

  Q_PROPERTY(bool hasWinners MEMBER m_hasWinners NOTIFY changed)
  Q_PROPERTY(QVariantList winners MEMBER m_winners NOTIFY changed)  // id, name, avatar, tint, won, isMe: I come first
  Q_PROPERTY(bool hasLimits MEMBER m_hasLimits NOTIFY changed)
  Q_PROPERTY(qlonglong mostOnSpot READ MostOnSpot CONSTANT)
  Q_PROPERTY(qlonglong mostInAll READ MostInAll CONSTANT)
  Q_PROPERTY(QString touchTold MEMBER m_touchTold NOTIFY litChanged)  // for developers

 public:
  explicit RouletteTableController(QObject* parent = nullptr) : TableOf(parent) {}

  // A finger or mouse over the board, and where it lets go.
  Q_INVOKABLE void point(double x, double y);
  Q_INVOKABLE void leave();
  Q_INVOKABLE void drop(double x, double y);

  // Mine on the board, with what is still on its way.
  Stakes Mine() const;

 Q_SIGNALS:
  void litChanged();  // follows a moving finger, so it stands apart
  // Beside the pile that has changed; for several, over the board.
  void laid(double x, double y, qlonglong by, bool isLarge);

 private:
  struct Move {
    int Id = 0;
    Stakes By = {};          // what the portal has not told yet
    std::string Match = {};  // the portal refuses it once that is over
    bool IsClear = false, IsSent = false;
  };

  void Awake() override;
  void Shows() override;
  void HearOfMatch(const tables::Any& event) override;
  bool AsksToLeave() const override { return Now().IsPlaying() || (IsOpenForBets() && !Mine().empty()); }
  Teller TellsMatches() const override { return Teller::Nobody; }
  const char* FreeExit() const override { return PaidExit(); }  // the portal has not told of my chips yet
  const char* PaidExit() const override;
  const char* LostExit() const override;
  void TakeBack(engine::Reply<engine::Nothing> done) override;
  engine::Routine EndMoves(engine::Reply<engine::Nothing> done);
  void ShowPiles();
  void Light(const std::vector<Area>& areas);
  void RestOn(const QString& player);

  void StartBetting(double seconds);
  void BeginRound(const MatchCreatedEvent& event);
  void CountRound();
  void KeepBets(const Stakes& mine);
  void TurnWheel(const MatchWheeledEvent& event);
  void EndRound(const PlayerWonBetEvent& event);
  engine::Routine ShowResult();
  void KeepNumber();
  void TellMissed();
  engine::Routine ShowWinners();

  bool IsOpenForBets() const;
  bool CanRepeat() const;
  void Lay(const std::vector<int>& spots, int64_t chip);
  void Erase(int spot);
  void Undo();
  void Clear();
  void Repeat();
  void RepeatOrStop();
  bool IsAuto() const { return m_byItself.IsOn(); }
  void Tell(const char* key);

  void Do(const Stakes& by, bool isClear = false);
  void Show(const Stakes& by);
  void SendNext();
  template <class Method>
  void SendAs(typename Method::Request request, const Move& move);
  void TurnRound(int move);
  void LookAgain();
  void HearEchoes();
  engine::Routine RestTrack();

  static QVariantList Spots();
  static QVariantList ChipValues();
  static qlonglong MostOnSpot() { return rules::roulette::MostOnSpot; }
  static qlonglong MostInAll() { return rules::roulette::MostInAll; }

  std::optional<telemetry::Visit> m_visit;  // the table's own, within that of the lobby
  std::deque<Move> m_moves;                 // on their way, the oldest first
  std::vector<Stakes> m_laid;               // in this round, for undo
  Stakes m_mine;                            // as last shown
  Stakes m_lastRound;
  bool m_isToRepeat = false;  // in this round, but the player hasn't seen it yet
  std::string m_match;
  size_t m_heard = 0;  // of the state's echoes
  int m_lastMove = 0, m_resting = 0;
  double m_closes = 0;
  using Wheeled = std::pair<std::string, int>;
  std::optional<Wheeled> m_wheeled;  // this round's wheel: match, if it is told, and number
  bool m_isCounted = false, m_isSending = false, m_wasLookingOn = false;
  engine::Latest m_turning, m_showingWinners;
  tables::ByItself m_byItself{*this, [this] { Q_EMIT changed(); }};

  bool m_isAtWheel = false, m_hasResult = false, m_looksOn = false, m_mayBet = false, m_hasTrack = false,
       m_showsAll = true, m_canUndo = false, m_canRepeat = false, m_hasWinners = false, m_hasLimits = false;
  int m_clock = 0, m_number = -1;
  double m_secondsLeft = 0, m_secondsInAll = 0, m_wheelSeconds = 0;
  QVariantList m_last, m_piles, m_lit, m_winners;
  qlonglong m_chip = 5, m_chipBefore = 5, m_purse = 0;
  qlonglong m_currentBet = 0, m_savedBet = 0, m_won = 0, m_lastBet = 0, m_lastWin = 0, m_sessionWin = 0;
  QString m_restedOn, m_touchTold;
};

}  // namespace roulette
