#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtQuick/QQuickItem>

#include "engine/routine.h"

namespace engine {

// Whatever moves on and on for beauty: `Sway { id: sway; duration: Theme.floating }` and `y: 8 * sway.wave`. It goes
// round for as long as it is seen, 30 times a second, and comes to rest with the loop, when the screen has been left
// alone, and below a popup. All step in the same frames, since each frame costs the drawing of all that lies around.
class Sway : public QQuickItem, public Owner {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double duration MEMBER m_duration NOTIFY durationChanged)  // of a round, in milliseconds
  Q_PROPERTY(double step MEMBER m_step)                                 // milliseconds from one picture to the next
  Q_PROPERTY(bool running MEMBER m_isWanted WRITE Want)
  Q_PROPERTY(double phase MEMBER m_phase NOTIFY changed)  // from 0 to 1
  Q_PROPERTY(double wave READ Wave NOTIFY changed)        // from -1 to 1 and back, slowly at both ends

 public:
  using QQuickItem::QQuickItem;
  ~Sway() override { EndLife(); }

  void Want(bool isWanted);
  double Wave() const;

 Q_SIGNALS:
  void changed();
  void durationChanged();
  void cameRound();

 protected:
  void componentComplete() override;
  void itemChange(ItemChange change, const ItemChangeData& data) override;

 private:
  void GoOn();
  bool IsCovered() const;
  Routine Run();
  bool Goes() const { return m_isWanted && isVisible() && m_duration > 0; }

  double m_duration = 1000, m_step = 33, m_phase = 0;
  bool m_isWanted = true, m_isRunning = false;
};

}  // namespace engine
