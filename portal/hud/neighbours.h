#pragma once
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>
#include <cstdint>
#include <functional>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "engine/signal.h"

// What the portal's bars have to do with rooms that come later. They and those rooms see one another here only.
namespace portal {

// On the UI bus, from and to friends.
struct OnFriendsActivitySetup {
  QPointer<QQuickItem> friendsButton;  // their activity opens below it
};
struct OnFriendsActivityOpened {};
struct OnFriendsForceClose {};
struct OnPresenceEnableEvent {
  bool enablePresenceFeature = false;
  FIELDS(enablePresenceFeature)
};
struct OnFriendRequestReceived {};
struct OnFriendBubbleClosed {};     // it hung from the bar
struct OnNewFriendNotification {};  // something of theirs waits for the player: the button counts it
struct OnShowInvitationBubblesChanged {
  bool show = true;
  FIELDS(show)
};
struct OnFriendRequestAction {};  // the player has answered one

// On the UI bus, from the table games' lobby.
struct OnTableJoined {
  bool success = false;
  FIELDS(success)
};
struct OnRoomsOpened {};
struct OnRoomsClosed {};

// On the UI bus, to and from the chat beside the screen.
struct OnChatStateNeedsChange {};  // open it, or close it
struct OnSocialPanelChatStateChange {
  bool ChatActive = false;
  bool ChatVisible = false;
  FIELDS(ChatActive, ChatVisible)
};
// On the "f7n" bus: how many messages wait for the player.
struct OnUnreadMessage {
  int messages = 0;
  bool InChat = false;  // else in the inbox
  FIELDS(messages, InChat)
};

// On the UI bus, from the shop: the free chips are the player's, or the backend refused.
struct OnHourlyBonusCollected {
  bool Success = false;
  int64_t Reward = 0;
  FIELDS(Success, Reward)
};

// On the UI bus, from the shop: it has closed.
struct OnPaymentsPopupClosed {};

// On the UI bus, from the slot machines.
struct OnShowSlotsTutorial {
  bool showTutorial = false;
  FIELDS(showTutorial)
};

// The player's account on the slots' platform. There is none while no slot game has been opened.
class ISlotsAccount : public engine::Service {
 public:
  // Seconds until the timer's bonus can be collected; below 0 if that isn't known.
  virtual int32_t SecondsRemainingToCollectTimerBonus() const = 0;
  virtual void SetSecondsRemainingToCollectTimerBonus(int32_t seconds) = 0;
  virtual int64_t TimerBonusAmount() const = 0;
};

// A slot game on another company's site, which lies over all screens.
class IWebSlotView : public engine::Service {
 public:
  virtual void SetActive(bool isActive) = 0;  // does nothing while there is no such game
};

// Any user's profile; the player's own too.
class IProfileDirector : public engine::Service {
 public:
  virtual void ShowUser(const std::string& userId, const std::string& userName) = 0;
};

enum class MinigameType { MiniSpin = 0, MiniPoker = 1 };

// The small games that open below the top bar, over whatever the player does.
class IMinigamesHUDTab : public engine::Service {
 public:
  virtual bool MinigamesOpened() const = 0;
  virtual bool HasToOpen(MinigameType type) const = 0;  // choosing it opens it; else it is open
  virtual bool HasPendingAction() const = 0;            // one is about to open
  virtual void SelectTab(MinigameType type) = 0;
  virtual void FadeMinigames(bool isShown) = 0;  // the game goes on unseen
  virtual void CloseMinigames(std::function<void()> closed) = 0;
  virtual void Restart() = 0;  // the player is back in the lobby

  engine::Signal<> OnOpenCloseMinigames;  // it wants to be closed, or opened again
};

}  // namespace portal
