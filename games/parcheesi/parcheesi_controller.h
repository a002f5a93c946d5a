#pragma once
#include <QtCore/QVariantList>

#include "core/described.h"
#include "engine/latest.h"
#include "parcheesi/layout.h"
#include "parcheesi/state.h"
#include "quillongames/api/game/parcheesi/parcheesi.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"

namespace parcheesi {

// The table of parcheesi: where each pawn stands or runs, which one the player has chosen, and where it can go.
class ParcheesiController : public tables::MatchOf<State, rpc::Parcheesi::SubmitRematchVote> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* pawns READ Pawns CONSTANT)
  Q_PROPERTY(int nearest MEMBER m_nearest NOTIFY changed)            // the colour at the lower left
  Q_PROPERTY(QVariantList targets MEMBER m_targets NOTIFY changed)   // a Target each
  Q_PROPERTY(QVariantMap chosen MEMBER m_chosenCell NOTIFY changed)  // its own cell, likewise
  // The dice of whoever is in turn: value, isUsed, canPress; a seat's number, or -1; and how often they were rolled.
  Q_PROPERTY(QVariantList dice MEMBER m_dice NOTIFY changed)
  Q_PROPERTY(int diceSeat MEMBER m_diceSeat NOTIFY changed)
  Q_PROPERTY(int rolls MEMBER m_rolls NOTIFY changed)
  // For whoever hesitates or must do something: points on the board.
  Q_PROPERTY(QVariantList pointers MEMBER m_pointers NOTIFY changed)
  Q_PROPERTY(bool pointsAtDice MEMBER m_pointsAtDice NOTIFY changed)
  Q_PROPERTY(QVariantList warnings MEMBER m_warnings NOTIFY changed)
  // What all shall read for a moment: left and right (faces, if there are any), key, values.
  Q_PROPERTY(QVariantMap banner MEMBER m_banner NOTIFY changed)

 public:
  explicit ParcheesiController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Pawns() { return &m_pawns; }
  Q_INVOKABLE void touchBoard(double x, double y);

 private:
  // What a pawn does that does not simply stand where the match has it.
  struct Passing {
    enum class Phase { Runs, Rises, Waits };
    int Pawn = 0, Cell = 0;
    Phase Does = Phase::Runs;
  };

  // Where the chosen pawn can go, and on it what leads there.
  struct Target {
    int cell = 0;
    double x = 0, y = 0, width = 0, height = 0;
    bool isUnder = false;         // the finger
    std::vector<int> dice;        // or
    int steps = 0;                // that were earned
    double signX = 0, signY = 0;  // the middle of these
    FIELDS(cell, x, y, width, height, isUnder, dice, steps, signX, signY)
  };

  void Awake() override;
  void Shows() override;
  void CallOut(const char* call);

  void ShowPawns();
  void ShowTargets();
  QPointF SignOf(const QRectF& cell, bool isPair) const;
  void ShowDice();
  tables::Look LookOf(const tables::Spot& spot) const;
  const char* MarkOf(int pawn) const;
  QPointF FootOf(int pawn) const;

  void Move();
  engine::Routine Run(std::vector<int> way);
  engine::Routine GoHome(int cell);
  void Arrive(int pawn);
  void TellCapture();
  engine::Routine ShowBanner(QVariantMap banner);
  engine::Routine MarkFor(int pawn, const char* mark, double seconds);

  // Once all has been seen: rolls by itself, chooses the only pawn, says what must be done.
  void Settle();
  void SayWhatMustBe();
  void Advise();
  engine::Routine Hint();
  void StopHints();

  bool MayMove() const;
  void Touch(int pawn);
  void Drop(int pawn, QPointF at);
  void Choose(int pawn);
  void Refuse(int pawn);
  bool CanPress(const std::string& die) const;
  bool CanPressAny() const;
  void PressDie(size_t die);
  engine::Routine WaitForSecondDie();
  void PlayWith(const std::vector<std::string>& dice);
  void Play(const Offer* offer);
  // The lit cell that a point means, or 0: a touch counts so far beside it.
  int TargetAt(QPointF point, double beside = 26) const;

  tables::Pieces m_pawns;
  Layout m_layout{Color::Yellow};
  int m_nearest = int(Color::Yellow);
  QVariantList m_targets, m_dice, m_pointers, m_warnings;
  QVariantMap m_chosenCell, m_banner;
  int m_diceSeat = -1, m_rolls = 0;
  bool m_pointsAtDice = false;

  std::vector<Target> m_ways;
  Passing m_passing;
  int m_chosen = 0, m_under = 0;  // pawn; cell below the finger
  double m_chosenAt = 0;
  int m_marked = 0;
  const char* m_mark = "";
  std::vector<std::string> m_pressed;
  int m_seenMoves = 0;
  bool m_isAdvised = false;
  std::pair<int, int> m_settled{-1, -1};  // for which moves and rolls
  engine::Latest m_moving, m_hinting, m_pressing, m_telling, m_marking;
};

}  // namespace parcheesi
