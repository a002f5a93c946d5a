#pragma once
#include "engine/component.h"
#include "engine/latest.h"

namespace tables {

// What a player reads who may not write: that it is so, and for how long still.
class ChatBanMessageComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QString timeLeft MEMBER m_timeLeft NOTIFY changed)  // "1d 0h 5m 3s"; empty if nobody knows

 public:
  using Component::Component;

  // Until then, in seconds since 1970 by UTC. At the end it goes by itself and tells the "f7n" bus.
  void Show(std::optional<int64_t> until);
  void Hide();

 private:
  engine::Routine Count(int64_t until);

  bool m_isShown = false;
  QString m_timeLeft;
  engine::Latest m_counting;
};

}  // namespace tables
