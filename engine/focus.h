#pragma once
#include <QtCore/QObject>
#include <QtQuick/QQuickItem>

#include "engine/owner.h"

class QQuickWindow;

namespace engine {

class KeyFence;

// Where the keys are. The arrow keys lead from control to control, and what the keys reach scrolls into view.
class Focus : public QObject, public Owner {
 public:
  explicit Focus(QQuickWindow& window);
  ~Focus() override { EndLife(); }

  // For an arrow key that no item wanted; false if there is nothing on that side.
  bool Go(int key);

 private:
  void BringIntoView(QQuickItem* item);

  QQuickWindow& m_window;
};

}  // namespace engine
