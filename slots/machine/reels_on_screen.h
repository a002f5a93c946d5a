#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QStringList>
#include <QtCore/QVariantList>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "slots/machine/fall.h"
#include "slots/machine/outcome.h"
#include "slots/machine/reel.h"

namespace slots {

// One reel as QML shows it.
class ReelView : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("A machine has them")
  Q_PROPERTY(int rows MEMBER Rows NOTIFY cellsChanged)
  Q_PROPERTY(qreal lower MEMBER Lower NOTIFY cellsChanged)        // than the others, in cells
  Q_PROPERTY(QStringList cells MEMBER Cells NOTIFY cellsChanged)  // pictures, from just above the window down
  Q_PROPERTY(qreal sunk MEMBER Sunk NOTIFY moved)                 // how much of a cell they have come down
  Q_PROPERTY(QVariantList above MEMBER Above NOTIFY moved)        // how many units each is above its place
  Q_PROPERTY(bool awaited MEMBER IsAwaited NOTIFY changed)        // much depends on it
  Q_PROPERTY(bool filled MEMBER IsFilled NOTIFY changed)          // a wild has spread over it
  Q_PROPERTY(bool held MEMBER IsHeld NOTIFY changed)              // it does not turn

 public:
  using QObject::QObject;
  int Rows = 0;
  double Lower = 0, Sunk = 0;
  QStringList Cells;
  QVariantList Above;
  bool IsAwaited = false, IsFilled = false, IsHeld = false;

 Q_SIGNALS:
  void cellsChanged();
  void moved();
  void changed();
};

// All reels of a machine: what moves them, and what is seen of it in each frame.
class ReelsOnScreen {
 public:
  void Begin(const Look& look, std::vector<std::vector<int>> strips);
  QVariantList Views() const;

  // The layout of free spins or the usual one, and what comes by on the strips.
  void SetFree(bool isFree);
  void SetStrips(std::vector<std::vector<int>> strips);
  const std::vector<std::vector<int>>& Strips() const { return m_strips; }
  void SetTurbo(bool isTurbo) { m_isTurbo = isTurbo; }
  // Instead of the usual pictures, by symbol.
  void SetPictures(std::map<int, QString> pictures);
  // These don't turn. One that does already stops before the others.
  void Hold(const std::set<int>& reels);

  void Start(double now);
  // One after the other; those that are awaited take longer. Not before it has turned for its time.
  void StopOn(double now, const Symbols& result, const std::set<int>& awaited);
  // As soon as can be, unless one is awaited just now.
  void StopAtOnce(double now);
  // The last outcome never came: they stop on what they showed.
  void StopOnBefore(double now);
  bool IsMoving(double now) const;
  // Shows the moment, and tells which reels have come to rest since the last.
  std::vector<int> Step(double now);
  // … and which have begun to be awaited.
  std::vector<int> Awaited();

  // At rest.
  void Show(const Symbols& symbols);
  void Change(const CellPlace& cell, int symbol);
  void Fill(int reel, bool isFilled);
  void ShowFresh(uint64_t seed);
  Symbols Shown() const;

 private:
  QString PictureOf(int symbol, bool isFast) const;
  double Quicker() const { return m_isTurbo ? m_look->speedConfiguration.turboMultiplier : 1; }
  void ShowReel(int reel, double now);
  std::vector<int> RowsNow() const;

  const Look* m_look = nullptr;
  std::vector<std::vector<int>> m_strips;
  std::vector<Reel> m_reels;
  Fall m_fall{{}};
  std::vector<std::unique_ptr<ReelView>> m_views;
  std::map<int, QString> m_pictures;
  std::set<int> m_held, m_awaited, m_begun, m_landed;
  std::set<int> m_still;  // in this spin: they were held when it began
  std::vector<double> m_awaitedFrom;
  Symbols m_result;   // what they stop on; none until it is known
  Symbols m_resting;  // of falling ones: what lies there
  bool m_isFree = false, m_isTurbo = false, m_isIn = false;
  double m_started = 0;
};

}  // namespace slots
