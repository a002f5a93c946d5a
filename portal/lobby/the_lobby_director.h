#pragma once
#include <optional>
#include <string>

#include "engine/component.h"
#include "engine/loop.h"
#include "portal/lobby/liveops/client_liveops_controller.h"
#include "portal/lobby/neighbours.h"

namespace telemetry {
class DeepLink;
}

namespace portal {

class TheLobbyController;

// Takes over when the start-up ends: shows the lobby, follows the link that brought the player, and leads through what
// waits for them there, one thing after another. Popups rest while the player is on the way to a game or buys
// something.
class TheLobbyDirector : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  static constexpr const char *LIVEOPS_ON_LOBBY = "OnLobby", *LIVEOPS_AFTER_PAYMENT = "AfterPayment",
                              *LOBBY_TUTORIAL_OPEN = "lobby_tutorial_open";

  using Component::Component;
  // Null while no lobby stands.
  static TheLobbyDirector* Instance();
  // What is bought at home is followed by a question for a rating and by what live-ops says then. The top bar's offer
  // does so by itself.
  static bool LeadsOnAfterPurchase();

  // The player enters, once for each sign-in.
  void Initialize();
  // Until a game closes.
  void PauseShowLiveOpsPopups();

 private:
  void Awake() override;

  void ProcessDeepLink(const telemetry::DeepLink& link);
  void OpenView(const std::string& section, const std::string& gameType);
  void PlayGame(const std::string& gameType, const std::string& internalId);

  engine::Routine ForgetTheWayHere();
  engine::Routine ShowPopups();
  void GoOnWithPopups();
  void OnPurchaseCollected();
  void AskForRating();
  void AfterRating();
  void ShowBonusOfTheDay();
  bool ShowCalendar();
  void ShowSelectFirstGame();
  void CheckShowSuperDailyBonus();

  // Whether the player's first day holds a session of 20 minutes.
  void BeginToMeasure();
  void EndToMeasure();

  TheLobbyController* m_controller = nullptr;
  ClientLiveopsController m_onLobbyLiveopsController;
  bool m_pausedShowingLiveops = false;
  bool m_hasBought = false;  // and wasn't asked for a rating yet
  int m_popupsTurn = 0;
  bool m_hasShownBonus = false;
  bool m_isChatOut = false;                               // over the game
  std::optional<engine::Loop::Wall> m_firstOpenDateTime;  // only on that day
};

}  // namespace portal
