#pragma once
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "portal/hud/neighbours.h"

namespace minigames {

// Which small game the player wants to see, if any. Its page follows: it closes what is open, and opens that.
class Panel : public portal::IMinigamesHUDTab {
 public:
  static constexpr const char* Scene = "MinigamesScene";

  ~Panel() override { EndLife(); }

  bool MinigamesOpened() const override { return m_game.has_value(); }
  bool HasToOpen(portal::MinigameType type) const override { return !IsShown() || m_game != type; }
  bool HasPendingAction() const override { return false; }
  void SelectTab(portal::MinigameType type) override;
  void FadeMinigames(bool isShown) override;
  void CloseMinigames(std::function<void()> closed) override;
  void Restart() override {}

  std::optional<portal::MinigameType> Game() const { return m_game; }
  bool IsShown() const { return m_game && m_isShown; }
  engine::Signal<> OnChanged;

 private:
  bool HasScene() const;  // else its page is in the strip beside the game
  engine::Routine Unload();

  std::optional<portal::MinigameType> m_game;
  bool m_isShown = false;
  engine::Latest m_unloading;
};

// What the page with both games follows, and its tabs.
class MinigamesController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int game MEMBER m_game NOTIFY changed)  // 0: mini slot, 1: mini poker; the last one while it goes away
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)

 public:
  using Component::Component;

 private:
  void Awake() override;
  void Follow();

  int m_game = 1;
  bool m_isShown = false;
};

}  // namespace minigames
