#pragma once
#include "core/game_manager.h"
#include "engine/component.h"

namespace core {

// Stands in the first scene, before whatever needs the core services.
class GameManagerView : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override { GameManager::CreateGameManager(); }
};

}  // namespace core
