#pragma once
#include "engine/component.h"

namespace portal {

// Takes a player who has just been banned from a game out of it.
class EventsListener : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Start() override;
  void OnBanned();
};

}  // namespace portal
