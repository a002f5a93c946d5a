#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "content/content_game_config.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "engine/scenes.h"
#include "engine/tween.h"
#include "portal/lobby/liveops/client_liveops_controller.h"
#include "portal/lobby/neighbours.h"

namespace portal {

// Owns the one game that is open at a time. It opens the game's scene beside the lobby, behind a curtain, hides the
// lobby while the game runs, and brings it back. Every game comes and goes this way, also one that fails to load.
class GameLauncher : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // The lobby as the player sees it: its tiles, its background, and whether there is anything of it at all.
  Q_PROPERTY(double contentAlpha MEMBER m_contentAlpha NOTIFY changed)
  Q_PROPERTY(double backgroundAlpha MEMBER m_backgroundAlpha NOTIFY changed)
  Q_PROPERTY(bool isCanvasOn MEMBER m_isCanvasOn NOTIFY changed)
  Q_PROPERTY(bool takesTouches MEMBER m_takesTouches NOTIFY changed)

 public:
  static constexpr double CONTENT_FADE_DURATION = 0.4;

  using Component::Component;

  // Does nothing while another game loads, or if this one is open.
  void OpenGame(liveops_api::OpenGame openGame);
  // The callback comes when the game's scene is gone; not if there was none.
  void CloseCurrentGame(std::function<void()> afterClose = {});
  // Shows the popups that are due when a game opens.
  void CheckOpenGameDecisionPoint() const;

  const OpenGamePtr& CurrentGame() const { return m_currentGame; }  // null if none
  bool IsLoading() const { return m_isLoading; }
  bool IsClosing() const { return m_isClosing; }
  bool IsMultiplayerGame() const;  // a table game that friends join by its table
  // The app has its screens. Table games share the first.
  static bool IsBuilt(const content::ContentGame& game);
  // It is built, and not closed to the player. Whoever has a seat there may go back to it in any case.
  static bool CanOpen(const liveops_api::OpenGame& openGame);
  static bool IsGameInstalled(const liveops_api::OpenGame& openGame);

  void SetTakesTouches(bool takesTouches) { Set(m_takesTouches, takesTouches); }
  // The lobby's tiles come into view.
  engine::Motion FadeInContent(std::function<void()> then = {});

  // The player is back in the lobby, or was never gone.
  engine::Signal<> OnReturned;

 private:
  void Awake() override;

  bool IsAlreadyOpen(const liveops_api::Game& game) const;
  void TellWhyNot(const liveops_api::Game& game, bool isKnown) const;
  bool CheckBundlesUpdated(const content::ContentGame& game);
  bool CheckBazaarGenderFilled(liveops_api::GameType type);

  engine::Routine LoadLevel(std::shared_ptr<content::ContentGame> game);
  void TellBroken();
  void HandOver(const content::ContentGame& game) const;
  void OnSceneLoaded(const engine::Scene& scene);
  void OnGameReady(const std::string& gameId);

  void ReloadMainLobby();
  // Shows the lobby again; gives the game that is to go.
  std::shared_ptr<content::ContentGame> BringBack();
  engine::Routine TearDown(std::shared_ptr<content::ContentGame> game, std::function<void()> afterClose);
  void TellClosed() const;

  std::shared_ptr<content::ContentGame> m_currentContent;
  OpenGamePtr m_currentGame;
  bool m_isLoading = false;  // from the request until the game is ready
  bool m_isClosing = false;
  std::optional<OpenGamePtr> m_bazaarFrom;  // the game where it was asked for, until the player has told their gender
  bool m_isCurtainDown = false;
  OpenGamePtr m_next;  // was asked for while the last one closed

  engine::Latest m_launch;
  engine::Motion m_contentFade, m_backgroundFade;
  ClientLiveopsController m_liveopsControllerOpenGame;

  double m_contentAlpha = 1, m_backgroundAlpha = 1;
  bool m_isCanvasOn = true, m_takesTouches = false;
};

}  // namespace portal
