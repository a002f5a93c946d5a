#pragma once
#include <QtCore/QString>
#include <cstdint>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "engine/tween.h"
#include "portal/hud/hud_model.h"
#include "portal/hud/neighbours.h"

namespace portal {

// How the top bar stands on the screen: which of its parts there are, whether it is drawn out, down to its handle or
// away, and what it counts up to. HUDController tells it; HUDScene draws it.
class HUDView : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString userId MEMBER m_userId NOTIFY changed)
  Q_PROPERTY(QString username MEMBER m_username NOTIFY changed)
  Q_PROPERTY(QString avatar MEMBER m_avatar NOTIFY changed)
  Q_PROPERTY(qint64 chips MEMBER m_shownChips NOTIFY changed)
  Q_PROPERTY(qint64 level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)
  Q_PROPERTY(int unreadMessages MEMBER m_unreadMessages NOTIFY changed)
  Q_PROPERTY(int friendNews READ FriendNews NOTIFY changed)  // since their activity was opened last
  Q_PROPERTY(int unreadChat MEMBER m_unreadChat NOTIFY changed)
  Q_PROPERTY(qint64 loginReward MEMBER m_loginReward NOTIFY changed)

  Q_PROPERTY(LobbyGameType layout MEMBER m_layout NOTIFY changed)
  Q_PROPERTY(bool isViolet MEMBER m_isViolet NOTIFY changed)
  Q_PROPERTY(bool hasHome MEMBER m_hasHome NOTIFY changed)
  Q_PROPERTY(bool hasLogin MEMBER m_hasLogin NOTIFY changed)
  Q_PROPERTY(bool hasChat MEMBER m_hasChat NOTIFY changed)
  Q_PROPERTY(bool hasFriends MEMBER m_hasFriends NOTIFY changed)
  Q_PROPERTY(bool hasOpenMinigame MEMBER m_hasOpenMinigame NOTIFY changed)

  Q_PROPERTY(bool isOpened MEMBER m_isOpened NOTIFY changed)
  // Down to its handle; the player may draw it out for a while.
  Q_PROPERTY(bool isHidden MEMBER m_isHidden NOTIFY changed)
  Q_PROPERTY(bool isProfileAlwaysVisible MEMBER m_isProfileAlwaysVisible NOTIFY changed)
  Q_PROPERTY(bool isChatOpen MEMBER m_isChatOpen NOTIFY changed)  // it needs some of the bar's width
  Q_PROPERTY(bool isTouchable MEMBER m_isTouchable NOTIFY changed)

 public:
  // For whom the bar is laid out. A table is a game that has come to its table, or that has no lobby.
  enum class LobbyGameType {
    INVALID = -1,
    HOME = 0,
    BAZAAR = 1,
    BINGO = 2,
    SLOTS = 3,
    VIDEOBINGO = 4,
    PORTINGGAME = 5,
    PORTINGGAMETABLE = 6
  };
  Q_ENUM(LobbyGameType)

  using Component::Component;

  void Initialize();

  void SetActive(bool isActive);  // with the small game that is open in it
  // Drawn out by itself for a moment, to show something: a small game stays away.
  void Peek() { Set(m_isOpened, true); }
  bool IsOpened() const { return m_isOpened; }
  bool HideHUD() const { return m_isHidden; }
  void SetHideHUD(bool isHidden);
  void SetProfileIsAlwaysVisible(bool isVisible) { Set(m_isProfileAlwaysVisible, isVisible); }
  void UpdateElementsVisibility(LobbyGameType layout);
  void SetViolet(bool isViolet) { Set(m_isViolet, isViolet); }

  void SetData(const HUDModel& model);
  void SetBalance(int64_t balance);
  // From now on a new balance is counted up to for so long.
  void SetBalanceAnimation(double seconds) { m_countSeconds = seconds; }
  void SetProgression(const HUDModel& model);
  void SetUnreadMessages(int count) { Set(m_unreadMessages, count); }
  void CountFriendNews() { Set(m_friendNews, m_friendNews + 1); }
  void ForgetFriendNews() { Set(m_friendNews, 0); }
  void ShowFriendNews(bool isShown) { Set(m_showsFriendNews, isShown); }
  void SetUnreadChat(int count) { Set(m_unreadChat, count); }

  void SetHomeButton(bool isShown);
  void SetLoginButton(bool isShown, int64_t reward);
  void SetChatButton(bool isShown) { Set(m_hasChat, isShown); }
  void ShowPresenceButton(bool isShown);
  void SetChatOpen(bool isOpen) { Set(m_isChatOpen, isOpen); }

  // After a press no other button is pressed for a moment.
  void ResetButtons();
  void EnableButtons(bool isEnabled) { Set(m_isTouchable, isEnabled); }

  bool MinigamesOpened() const;
  void OpenCloseMinigame(MinigameType type);
  void CloseMinigame(std::function<void()> closed = {});
  void HideMinigames();

  // Beside the slot machines, for whoever lays something out around them.
  QQuickItem* GetLateralButtons() const { return Item("SlotsButtons"); }

 Q_SIGNALS:
  void balanceRose();
  void chipsFlewOff();

 private:
  int FriendNews() const { return m_showsFriendNews ? m_friendNews : 0; }
  void Count(int64_t balance);
  engine::Routine RestButtons();

  QString m_userId, m_username, m_avatar;
  qint64 m_shownChips = 0, m_balance = 0, m_level = 0, m_loginReward = 0;
  double m_progress = 0;
  int m_unreadMessages = 0, m_unreadChat = 0, m_friendNews = 0;
  bool m_showsFriendNews = true;
  LobbyGameType m_layout = LobbyGameType::HOME;
  bool m_hasHome = false, m_hasLogin = false, m_hasChat = false, m_hasFriends = false, m_hasOpenMinigame = false;
  bool m_isViolet = false, m_isOpened = false, m_isHidden = false, m_isProfileAlwaysVisible = false,
       m_isChatOpen = false;
  bool m_isTouchable = true;

  double m_countSeconds = -1;
  engine::Motion m_count;
  bool m_isOpenedToCount = false;
  engine::Latest m_rest;
};

}  // namespace portal
