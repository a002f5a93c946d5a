#pragma once
#include <QtCore/QPointF>
#include <QtCore/QVariant>
#include <QtQml/QQmlEngine>

#include "tables/pieces/places.h"

namespace tables {

// Where seats stand around the table, me first, then clockwise.
class SeatPlaces : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON
  Q_PROPERTY(QPointF me READ Mine CONSTANT)

 public:
  using QObject::QObject;

  // The upper left corner of each; none for more than six.
  static std::vector<QPointF> Around(int players);
  Q_INVOKABLE QVariantList around(int players) const;
  // Where somebody's cards come from and go to: beside their face.
  static Place HandOf(int seat, int players);

 private:
  static QPointF Mine() { return {36, 828}; }
};

}  // namespace tables
