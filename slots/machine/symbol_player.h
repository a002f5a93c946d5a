#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <functional>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"
#include "slots/machine/outcome.h"
#include "slots/machine/sounds.h"

namespace slots {

// Plays what symbols do in their cells: whoever wins, has just landed, grows, or stays. An item of its own lies over
// the cell for as long as that takes.
class SymbolPlayer : public engine::Piece {
 public:
  ~SymbolPlayer();

  // How things lie on the screen, from whoever shows the machine.
  QPointer<QQuickItem> Layer;  // over the reels, in their units
  QPointer<QQuickItem> Wide;   // over all of the machine
  std::function<QRectF(const CellPlace&, int rows)> PlaceOf;
  std::function<QString(int symbol)> PictureOf;
  std::function<void(const SlotAnimation&, const CellPlace&)> OnMiddle;  // its effects are due
  MachineSounds* Sounds = nullptr;
  const Look* Of = nullptr;
  QVariant Machine;  // the controller, for what is shown

  // Nothing if the cell plays that already. `rows` cells may be one symbol. Its line frames it.
  void Play(const CellPlay& play, const Symbols& shown, int rows = 1, int line = -1);
  // The same over any place, for so long, or until whoever asked takes it away.
  QQuickItem* Show(const std::string& prefab, const QRectF& place, QVariantMap properties = {}, double seconds = 0);

  // Something plays that will end, or is about to begin.
  bool IsBusy() const;
  engine::Routine Idle();
  // What holds its cell stays, unless that is over too.
  void StopAll(bool alsoHolding = false);

 private:
  struct Playing {
    int Id = 0;
    CellPlace Cell;
    const SlotAnimation* Animation = nullptr;
    QPointer<QQuickItem> Item;
    bool Stays = false;  // what it does is over
  };
  engine::Routine Run(CellPlay play, int symbol, int ordinal, QVariantMap properties, int rows);
  engine::Routine Remove(QPointer<QQuickItem> item, double seconds);
  void End(int id);

  std::vector<Playing> m_playing;
  int m_waiting = 0, m_next = 0, m_era = 0;
};

}  // namespace slots
