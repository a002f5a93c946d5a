#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <QtQuick/QQuickWindow>

class QPainter;

namespace shell {

// The base of what is drawn by hand: smooth on every renderer, and as sharp as the window allows,
// however large the window is. A change of its properties repaints it; hidden, it costs nothing.
class Painted : public QQuickItem {
  Q_OBJECT

 public:
  explicit Painted(QQuickItem* parent = nullptr);

  virtual void paint(QPainter* painter) = 0;
  QSize Pixels() const { return m_pixels; }  // in which it is drawn
  void SetPixels(const QSize& pixels);

 Q_SIGNALS:
  void changed();

 protected:
  // So far from the left and the right it may differ from column to column. If all between is alike, as on a plate,
  // a few columns of that are kept for all. 0: nothing is alike.
  virtual qreal Edge() const { return 0; }

  void itemChange(ItemChange change, const ItemChangeData& data) override;
  void geometryChange(const QRectF& now, const QRectF& before) override;
  QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData*) override;

 private:
  qreal ScaleOnScreen() const;
  void FitToWindow();
  QImage Draw(int edge, int between);

  QPointer<QQuickWindow> m_shownIn;
  QSize m_pixels;
  qreal m_density = 1;  // pixels for a unit
};

}  // namespace shell
