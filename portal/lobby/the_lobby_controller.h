#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/component.h"
#include "portal/lobby/friends_requests.h"
#include "portal/lobby/game_launcher.h"
#include "portal/lobby/the_lobby_view.h"

namespace portal {

enum class LobbyState { MAIN = 0, CUSTOM = 1 };

// The home lobby as the rest of the app knows it: games come and go through it, and it leads from lobby to lobby.
//   if (auto* lobby = TheLobbyController::Instance()) lobby->CloseCurrentGame();
class TheLobbyController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isVeiled MEMBER m_isVeiled NOTIFY changed)

 public:
  static constexpr double SecondsBetweenTaps = 2;
  static constexpr const char* VB_FIRST_OPEN_INTERNAL_ID = "Zazazidu Varor";
  static constexpr const char* VS_FIRST_OPEN_INTERNAL_ID = "13";

  using Component::Component;
  // Null while no lobby stands.
  static TheLobbyController* Instance();
  // No game is open, nor on its way: the place for news of the lobby's own.
  static bool IsAtHome();

  void OpenGame(const liveops_api::OpenGame& openGame) { m_launcher->OpenGame(openGame); }
  // Every game ends with this. The callback comes when its scene is gone; not if there was no game.
  void CloseCurrentGame(std::function<void()> afterClose = {}) { m_launcher->CloseCurrentGame(std::move(afterClose)); }
  void CheckOpenGameDecisionPoint() const { m_launcher->CheckOpenGameDecisionPoint(); }
  bool IsLoading() const { return m_launcher->IsLoading(); }
  const OpenGamePtr& CurrentGame() const { return m_launcher->CurrentGame(); }  // null if none
  bool IsMultiplayerGame() const { return m_launcher->IsMultiplayerGame(); }
  const std::shared_ptr<const liveops_api::CustomLobby>& CurrentLobby() const { return m_currentLobby; }

  void ShowMainLobby();
  // What the home button and the device's back key do.
  void GoBack();
  // A tap on anything in the lobby. One that follows too soon counts for nothing.
  void OnOperationCallback(std::shared_ptr<const liveops_api::Operation> operation);
  // The same, as soon as the lobby has come to rest.
  engine::Routine GoToCustomLobby(std::shared_ptr<const liveops_api::Operation> operation);
  // Opens a game without waiting for the lobby's leave, and fetches it first if it must.
  void OpenGameType(liveops_api::GameType type, const std::string& internalId);

  // Asks whether to do so by hand. Guests are told what becomes of their chips.
  static void AskToLogout();
  // Forgets the account on this device and starts the app anew. Whoever does so themselves is asked first what an open
  // game would ask them.
  void Logout(bool isAutoLogout);

  // Counts the player's ways through the lobby since the app's start; live-ops gifts wait for it.
  int Lobby() const { return m_lobby; }
  void SetLobby(int lobby) { m_lobby = lobby; }
  static void SetDownloadTrackerOpenedNewWindow(bool isOpened);
  static void ShowNetworkErrorPopup();
  void ShowVeil(bool show);

  // The lobby takes touches from now on.
  void TakeTouches() { m_launcher->SetTakesTouches(true); }

 private:
  void Awake() override;

  void ResetLobby(std::function<void()> onComplete = {});
  void ShowCustomLobby(std::shared_ptr<const liveops_api::CustomLobby> lobby, bool hidden);
  bool OpensFirstGame(liveops_api::GameType family);
  static void FixKalambaSlots(const liveops_api::CustomLobby& lobby);
  void UnlockMachine(const std::string& id);
  void AskToQuit();
  engine::Routine Debounce();
  void SignOut(bool isAutoLogout);
  engine::Routine Relaunch();

  GameLauncher* m_launcher = nullptr;
  TheLobbyView* m_view = nullptr;
  std::optional<FriendsRequests> m_friends;
  LobbyState m_state = LobbyState::MAIN;
  std::shared_ptr<const liveops_api::CustomLobby> m_currentLobby;
  bool m_canWork = true;
  int m_lobby = 0;
  bool m_isVeiled = false;
};

}  // namespace portal
