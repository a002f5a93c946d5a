#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickPaintedItem>
#include <QtQuick/QQuickWindow>

namespace shell {

// The base of what is drawn by hand: smooth on every renderer, and as sharp as the window allows,
// however large the window is. A change of its properties repaints it; hidden, it costs nothing.
class Painted : public QQuickPaintedItem {
  Q_OBJECT

 public:
  explicit Painted(QQuickItem* parent = nullptr);

 Q_SIGNALS:
  void changed();

 protected:
  void itemChange(ItemChange change, const ItemChangeData& data) override;
  void geometryChange(const QRectF& now, const QRectF& before) override;
  QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

 private:
  void FitToWindow();

  QPointer<QQuickWindow> m_shownIn;
};

}  // namespace shell
