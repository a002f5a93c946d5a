#pragma once
#include <QtQml/QQmlEngine>

#include "engine/app.h"

namespace shell {

// The shape of the screen, for layouts that differ between tablets and phones: `columns: Fit.isTablet ? 3 : 4`. All
// lengths are in the units of scenes, of which every screen has at least 1920 × 1080.
class Fit : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON
  Q_PROPERTY(double aspect READ Aspect NOTIFY changed)  // width by height: 1.33 on many tablets, 2.2 on long phones
  Q_PROPERTY(bool isTablet READ IsTablet NOTIFY changed)
  // What a notch or a rounded corner takes at each side. What is touched or read keeps out of there.
  Q_PROPERTY(double left READ Left NOTIFY changed)
  Q_PROPERTY(double top READ Top NOTIFY changed)
  Q_PROPERTY(double right READ Right NOTIFY changed)
  Q_PROPERTY(double bottom READ Bottom NOTIFY changed)
  // What a keyboard on the screen covers; 0 while there is none.
  Q_PROPERTY(double keyboardHeight READ KeyboardHeight NOTIFY changed)

 public:
  static constexpr double MAX_TABLET_ASPECT_RATIO = 1.6;

  Fit();
  ~Fit() override { EndLife(); }

  double Aspect() const;
  bool IsTablet() const { return Aspect() <= MAX_TABLET_ASPECT_RATIO; }
  double KeyboardHeight() const;

 Q_SIGNALS:
  void changed();

 private:
  double Left() const;
  double Top() const;
  double Right() const;
  double Bottom() const;
};

}  // namespace shell
