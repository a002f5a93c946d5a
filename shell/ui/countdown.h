#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>

#include "engine/latest.h"

namespace shell {

// Seconds that run out, by the loop's clock: they are right also where few pictures are drawn. A handler says how many
// as they begin: bound ones may still be those of the last time.
class Countdown : public QObject, public engine::Owner {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double rest MEMBER m_rest NOTIFY changed)

 public:
  using QObject::QObject;
  ~Countdown() override { EndLife(); }

  Q_INVOKABLE void begin(double seconds) { m_running = Run(seconds); }

 Q_SIGNALS:
  void changed();

 private:
  engine::Routine Run(double seconds);

  double m_rest = 0;
  engine::Latest m_running;
};

}  // namespace shell
