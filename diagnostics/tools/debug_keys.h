#pragma once
#include <QtCore/QObject>
#include <QtGui/QKeyEvent>
#include <functional>
#include <set>

#include "engine/app.h"
#include "engine/signal.h"

namespace diagnostics {

// The keys and fingers that open the debug tools. It listens only once somebody asks, which only open tools do, and
// never while a field has the cursor.
class DebugKeys : public QObject, public engine::Service {
  Q_OBJECT

 public:
  DebugKeys();
  ~DebugKeys() override { EndLife(); }

  void OnPress(engine::Owner* owner, std::function<void(const QKeyEvent&)> action) {
    m_onPress.Add(owner, std::move(action));
  }
  void OnRelease(engine::Owner* owner, std::function<void(const QKeyEvent&)> action) {
    m_onRelease.Add(owner, std::move(action));
  }
  // So many fingers lie on the screen, whenever one more does.
  void OnFingers(engine::Owner* owner, std::function<void(int)> action) { m_onFingers.Add(owner, std::move(action)); }
  bool IsHeld(Qt::Key key) const { return m_held.contains(key); }

 private:
  bool eventFilter(QObject* target, QEvent* event) override;

  engine::Signal<const QKeyEvent&> m_onPress, m_onRelease;
  engine::Signal<int> m_onFingers;
  std::set<int> m_held;
  int m_fingers = 0;
};

}  // namespace diagnostics
