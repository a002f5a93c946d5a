#pragma once
#include <memory>
#include <string>

#include "core/navigation_events.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "portal/events.h"
#include "portal/hud/hud_slots_view.h"
#include "portal/hud/hud_view.h"
#include "portal/hud/rewarded_video_opener_component.h"

namespace portal {

// The top bar over the lobby and every game. It follows what they tell, leads to the player's own places, and shows
// the chips that Purse keeps.
class HUDController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

  // The start-up has come to the bar.
  void Initialize();

 private:
  // A button of the bar. Its control is called "BTN_" and the name.
  struct Button {
    const char* Name;
    void (HUDController::*Action)();
    bool ClosesMinigames = false;
  };

  void Awake() override;
  void ObserveButtons();
  void ObserveLobby();
  void ObserveGames();
  void ObservePlayer();
  void ObserveNeighbours();

  void Press(const Button& button);
  void ExecuteButtonAction(const Button& button);
  void GoHome();
  void Buy();
  void ShowProfile();
  void ShowSettings();
  void ShowInbox();
  void Login();
  void ShowHUD() { m_view->SetActive(true); }
  void HideHUD() { m_view->SetActive(false); }
  void ToggleChat();
  void ShowFriends();
  void ShowVideoAds() { m_videoAds->ShowVideoAds(); }
  void PlayMiniSpin() { PlayMinigame(MinigameType::MiniSpin); }
  void PlayMiniPoker() { PlayMinigame(MinigameType::MiniPoker); }
  void PlayMinigame(MinigameType type);
  void HideMinigames() { m_view->HideMinigames(); }
  void SoundSlotsButton();
  void DisplaySlotsHourlyBonus();

  void SetData();
  engine::Routine SetDataLater(double seconds);
  void ShowBalance(const OnBalanceUpdated& event);
  engine::Routine Count(double delay, double seconds);
  void ShowLayout(HUDView::LobbyGameType layout);
  void EnterGame(const OnGameReady& event);
  void LeaveGame(const OnGameExited& event);
  void TakeSlotsLevel();
  void ClearLevel();
  void ClearSlotsData();
  void UpdateSlotsHourlyBonus();

  HUDView* m_view = nullptr;
  HUDSlotsView* m_slots = nullptr;
  RewardedVideoOpenerComponent* m_videoAds = nullptr;
  HUDModel m_model;
  engine::Latest m_counting;
  std::shared_ptr<const quillongames::api::liveops::OpenGame> m_currentGame;    // null in the lobby
  std::shared_ptr<const quillongames::api::liveops::CustomLobby> m_gamesLobby;  // that a game has itself
  bool m_isInCustomLobby = false, m_isInSlotsLobby = false, m_isOpenedForFriend = false;
};

}  // namespace portal
