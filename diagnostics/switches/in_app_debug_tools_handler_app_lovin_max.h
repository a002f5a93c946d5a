#pragma once
#include "engine/component.h"

namespace diagnostics {

// Has the service for rewarded videos tell what it does, for as long as the operators want to know.
class InAppDebugToolsHandler_AppLovinMax : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override;
};

}  // namespace diagnostics
