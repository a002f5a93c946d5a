#pragma once
#include "engine/component.h"

namespace portal {

// Takes down which lobby or game the player is looking at, which scenes come and go, and a game's scene that is there
// twice.
class LobbiesScreenViewTracker : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override;
  void OnSceneLoaded(const std::string& scene);
  void OnSceneUnloaded(const std::string& scene);

  bool m_isGameLoading = false;  // from its scene on until it is ready
};

}  // namespace portal
