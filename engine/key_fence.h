#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <vector>

#include "engine/app.h"

namespace engine {

class KeyFences;

// Keeps the keys among what lies in it while it is closed: the Tab key goes round inside, and the back key tells this
// fence. Of several, the one closed last holds. A popup's ground is one, since touches alone don't keep a player in.
class KeyFence : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool closed READ IsClosed WRITE Close NOTIFY closedChanged)

 public:
  using QQuickItem::QQuickItem;
  ~KeyFence() override;

  bool IsClosed() const { return m_isClosed; }
  void Close(bool isClosed);

 Q_SIGNALS:
  void closedChanged();
  void back();

 private:
  QPointer<KeyFences> m_keeper;  // while it is closed
  bool m_isClosed = false;
};

// Hears the keys for the fences.
class KeyFences : public QObject, public Service {
  Q_OBJECT

 public:
  KeyFences();
  ~KeyFences() override;

 private:
  friend class KeyFence;
  // Null if a control in front of it, such as an open list, has taken the keys.
  KeyFence* Holding() const;
  bool eventFilter(QObject* target, QEvent* event) override;

  std::vector<KeyFence*> m_closed;
  QPointer<KeyFence> m_asked;  // by the back key that is still down
};

}  // namespace engine
