#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtQuick/QQuickItem>

namespace engine {

// Put into a button, it lets a key touch it, wherever the cursor is:
//   TouchKey { key: Qt.Key_Space; onTouched: spin.clicked() }
// It does nothing where a finger would do nothing: while another screen lies over the button, or it is disabled, or has
// only just come. Nor does it take the key from somebody who writes.
class TouchKey : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int key MEMBER m_key)

 public:
  using QQuickItem::QQuickItem;

 Q_SIGNALS:
  void touched();

 protected:
  void itemChange(ItemChange change, const ItemChangeData& data) override;

 private:
  bool eventFilter(QObject* target, QEvent* event) override;
  bool MayTouch() const;

  int m_key = 0;
};

}  // namespace engine
