#pragma once
#include <QtQml/qqmlregistration.h>

#include "engine/app.h"
#include "shell/toolkit/picture/painted_picture.h"

namespace marketplace {

// Shows a picture of the shop as soon as it is drawn. Until then the one before stays, if it shows the same subject in
// another colour.
class DrawnFigure : public shell::PaintedPicture, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString subject MEMBER m_subject WRITE SetSubject)
  Q_PROPERTY(QString key MEMBER m_key WRITE SetKey)

 public:
  explicit DrawnFigure(QQuickItem* parent = nullptr);
  ~DrawnFigure() override { EndLife(); }

  void SetSubject(const QString& subject);
  void SetKey(const QString& key);

 private:
  void Take();

  QString m_subject, m_key;
};

}  // namespace marketplace
