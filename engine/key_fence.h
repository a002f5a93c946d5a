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
// Whoever is asked for words finds the cursor in the first field that is empty.
class KeyFence : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool closed READ IsClosed WRITE Close NOTIFY closedChanged)

 public:
  using QQuickItem::QQuickItem;
  ~KeyFence() override;

  bool IsClosed() const { return m_isClosed; }
  void Close(bool isClosed);
  // Puts the cursor there, unless it is in one already.
  Q_INVOKABLE void write();
  // Whether the back key does anything here. If not, it may mean what lies below.
  bool HearsBack() const;

 Q_SIGNALS:
  void closedChanged();
  void back();

 protected:
  void componentComplete() override;
  void itemChange(ItemChange change, const ItemChangeData& data) override;

 private:
  void TakeKeys();

  QPointer<KeyFences> m_keeper;  // while it is closed
  bool m_isClosed = false;
};

// Hears the keys for the fences.
class KeyFences : public QObject, public Service {
  Q_OBJECT

 public:
  KeyFences();
  ~KeyFences() override;

  // Whether the back key that was pressed last was a fence's, and nobody else's.
  bool HadBackKey() const { return m_hadBackKey; }
  // The one that keeps the keys now; null if they may go anywhere.
  KeyFence* Holding() const { return m_closed.empty() ? nullptr : m_closed.back(); }

 private:
  friend class KeyFence;
  bool eventFilter(QObject* target, QEvent* event) override;

  std::vector<KeyFence*> m_closed;
  QPointer<KeyFence> m_asked;  // by the back key that is still down
  bool m_hadBackKey = false;
};

}  // namespace engine
