#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <functional>
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/routine.h"

namespace shell {

// Time that runs out, as a text that a label shows: "02:00:00", "01:30", "09". A controller holds one and hands it to
// QML, which shows it while it is `counting`.
class CountdownComponent : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("A controller has it")
  Q_PROPERTY(QString text READ Text NOTIFY changed)
  Q_PROPERTY(bool counting READ IsCounting NOTIFY changed)

 public:
  ~CountdownComponent() override { EndLife(); }

  // Counts anew, also if it counts already. The time goes on while the app is in the background.
  void ActivateCountdown(double seconds, std::function<void()> ended = {});
  // Ends it without a call.
  void DeactivateCountdown();

  bool IsCounting() const { return m_counting && !m_counting->IsDone(); }
  QString Text() const { return QString::fromStdString(m_text); }
  // Hours and minutes only when there are any. Days are not counted apart.
  static std::string Format(int64_t seconds);

 Q_SIGNALS:
  void changed();

 private:
  engine::Routine Countdown(double end, std::function<void()> ended);

  std::string m_text;
  std::optional<engine::Routine> m_counting;
};

}  // namespace shell
