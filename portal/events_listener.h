#pragma once
#include "engine/component.h"

namespace portal {

// Takes a player who has just been banned from a game out of it, and asks one to sign in again whom the backend no
// longer knows.
class EventsListener : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Start() override;
  void OnBanned();
  void OnRefused();

  double m_nextRestart = 0;
};

}  // namespace portal
