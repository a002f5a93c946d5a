#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtQuick/QQuickItem>
#include <functional>
#include <string>
#include <vector>

#include "engine/control.h"
#include "engine/owner.h"

namespace engine {

// The root of each screen's QML. It fills the window, which is at least 1920 × 1080 units large.
class Scene : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  // Stays when the app loads another scene alone or starts anew, and does not count as one.
  Q_PROPERTY(bool persistent MEMBER m_persistent)
  // Scenes with a higher level lie above others; within a level the last one opened is on top.
  Q_PROPERTY(int level MEMBER m_level)

 public:
  explicit Scene(QQuickItem* parent = nullptr);

  const std::string& Name() const { return m_name; }
  bool IsPersistent() const { return m_persistent; }

  using Handler = std::function<void(const Gesture&)>;
  void Listen(Owner* owner, const std::string& control, Gesture::Kind kind, Handler handler);
  void Tell(const Gesture& gesture);

  static Scene* Of(const QObject* object);

 protected:
  void keyPressEvent(QKeyEvent* event) override;

 private:
  friend class Scenes;
  struct Listener {
    Owner::Life Life;
    QString Control;
    Gesture::Kind Kind;
    Handler Call;
  };
  std::string m_name;
  bool m_persistent = false;
  int m_level = 0;
  std::vector<std::shared_ptr<Listener>> m_listeners;
};

}  // namespace engine
