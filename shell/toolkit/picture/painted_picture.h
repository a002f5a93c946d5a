#pragma once
#include <QtGui/QImage>

#include "shell/ui/painted.h"

namespace shell {

// A picture for what an Image cannot do on every renderer: round corners, a part of it like a slice of cake, a blend
// with another one. It shows one of the app's pictures by its name, or an image that the code has, such as a photo.
class PaintedPicture : public Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QImage image MEMBER m_image NOTIFY changed)
  Q_PROPERTY(bool empty READ IsEmpty NOTIFY changed)
  Q_PROPERTY(QColor tint MEMBER m_tint NOTIFY changed)
  // The part of the picture that is shown, each side from 0 to 1, for a picture that holds many.
  Q_PROPERTY(QRectF part MEMBER m_part NOTIFY changed)
  // Fills its place, though some of the picture is cut off; else all of it is seen.
  Q_PROPERTY(bool crop MEMBER m_isCropped NOTIFY changed)
  Q_PROPERTY(qreal radius MEMBER m_radius NOTIFY changed)
  Q_PROPERTY(qreal value MEMBER m_value NOTIFY changed)  // how much is there, from 0 to 1, clockwise from the top
  Q_PROPERTY(QString second MEMBER m_second NOTIFY changed)
  Q_PROPERTY(qreal delta MEMBER m_delta NOTIFY changed)  // 0 shows the first, 1 the second

 public:
  using Painted::Painted;
  bool IsEmpty() const { return m_name.isEmpty() && m_image.isNull(); }
  void paint(QPainter* painter) override;

 private:
  void Draw(QPainter& painter, const QImage& image, qreal opacity) const;
  QPainterPath Shape(const QRectF& place) const;

  QString m_name, m_second;
  QImage m_image;
  QColor m_tint = Qt::white;
  QRectF m_part{0, 0, 1, 1};
  bool m_isCropped = false;
  qreal m_radius = 0, m_value = 1, m_delta = 0;
};

}  // namespace shell
