#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"

namespace engine {

class Component;
class KeyFences;

// Keeps the keys among what lies in it while it is closed: the Tab key goes round inside, and the back key tells this
// fence. Of several, the one on top holds, and in one scene the one closed last, unless a sheet hides it. A popup's
// ground is one, since touches alone don't keep a player in. Whoever is asked for words finds the cursor in the first
// field that is empty.
class KeyFence : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool closed READ IsClosed WRITE Close NOTIFY closedChanged)
  Q_PROPERTY(bool isSheet MEMBER m_isSheet)      // while it is closed, nobody sees what lies below it in its scene
  Q_PROPERTY(bool isWritten MEMBER m_isWritten)  // it holds words that would be lost with it
  Q_PROPERTY(
      bool takesBackAlone MEMBER m_takesBackAlone)  // what lies beside it is used as well: other keys go anywhere

 public:
  using QQuickItem::QQuickItem;
  ~KeyFence() override;

  bool IsClosed() const { return m_isClosed; }
  bool IsSheet() const { return m_isSheet; }
  bool IsWritten() const { return m_isWritten; }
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
  friend class KeyFences;
  void TakeKeys();

  QPointer<KeyFences> m_keeper;  // while it is closed
  bool m_isClosed = false, m_isSheet = false, m_isWritten = false, m_takesBackAlone = false;
};

// Hears the keys for the fences.
class KeyFences : public QObject, public Service {
  Q_OBJECT

 public:
  KeyFences();
  ~KeyFences() override;

  // Whether the back key that was pressed last was a fence's, and nobody else's.
  bool HadBackKey() const { return m_hadBackKey; }
  // The one that the back key tells; null if there is none.
  KeyFence* Holding() const;
  // Whether the Tab and arrow keys may lead there.
  bool LetReach(const QQuickItem& item) const;

  // Whether the player sees the scene in which this lies: the window isn't minimised, and no closed fence of a scene
  // above covers it.
  bool LetSee(const QObject& part) const;
  // The same for a game that goes on by itself: it doesn't below a sheet of its own scene either, unless it lies in
  // that.
  bool LetPlay(const Component& game) const;
  // Goes back, as by the key, until the player sees the game. What asks something before it closes is left to them, and
  // so is what holds words: nothing that is half written or half paid may get lost.
  Routine GoBackTo(QPointer<const Component> game, bool alsoFromSheets);

 private:
  friend class KeyFence;
  KeyFence* ScreenOver(const QObject& part) const;
  KeyFence* SheetOver(const Component& game) const;
  bool eventFilter(QObject* target, QEvent* event) override;

  std::vector<KeyFence*> m_closed;
  QPointer<KeyFence> m_asked;  // by the back key that is still down
  bool m_hadBackKey = false;
};

}  // namespace engine
