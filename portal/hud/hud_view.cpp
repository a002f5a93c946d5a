#include "portal/hud/hud_view.h"

#include "core/event_bus.h"
#include "engine/tween.h"
#include "shell/popup/news.h"
#include "shell/toolkit/player/player_name.h"

namespace portal {
namespace {

constexpr double RestAfterPress = 0.3;

}  // namespace

void HUDView::Initialize() {
  Set(m_isProfileAlwaysVisible, false);
  Set(m_isHidden, false);
  if (MinigamesOpened()) CloseMinigame();
  UpdateElementsVisibility(LobbyGameType::HOME);
  SetHomeButton(false);
  SetActive(true);
}

void HUDView::SetActive(bool isActive) {
  Set(m_isOpened, isActive);
  if (!MinigamesOpened()) return;
  Find<IMinigamesHUDTab>()->FadeMinigames(isActive);
  Set(m_hasOpenMinigame, isActive);
}

void HUDView::SetHideHUD(bool isHidden) {
  m_isOpenedToCount = false;
  m_count.Finish();
  Set(m_isHidden, isHidden);
  SetActive(!isHidden);
}

void HUDView::UpdateElementsVisibility(LobbyGameType layout) {
  Set(m_layout, layout);
  SetViolet(false);
  if (layout != LobbyGameType::HOME) return;
  SetChatOpen(false);
  if (auto* minigames = Find<IMinigamesHUDTab>()) minigames->Restart();
}

void HUDView::SetData(const HUDModel& model) {
  Set(m_userId, QString::fromStdString(model.UserId));
  Set(m_username, shell::PlayerName(model.Username));
  Set(m_avatar, QString::fromStdString(model.Avatar));
  SetBalance(model.Chips);
  SetProgression(model);
}

void HUDView::SetBalance(int64_t balance) {
  if (balance == m_balance) return;
  if (m_balance != 0 && balance > m_balance) Q_EMIT balanceRose();
  m_balance = balance;
  if (m_countSeconds > 0 && !m_isProfileAlwaysVisible) return Count(balance);
  m_count.Stop();
  Set(m_shownChips, balance);
}

// A new balance while the last one is still counted: it goes on from there.
void HUDView::Count(int64_t balance) {
  m_count.Stop();
  if (m_isHidden && !m_isOpened && !Get<shell::News>().ArePaused()) {
    m_isOpenedToCount = true;
    Peek();
  }
  m_count =
      engine::Tween(m_countSeconds, int64_t(m_shownChips), balance, [this](int64_t chips) { Set(m_shownChips, chips); })
          .OnComplete([this] {
            if (std::exchange(m_isOpenedToCount, false) && m_isHidden) HideMinigames();
          })
          .Start(this);
}

void HUDView::SetProgression(const HUDModel& model) {
  Set(m_level, model.Level);
  Set(m_progress, model.Progression);
}

void HUDView::SetHomeButton(bool isShown) { Set(m_hasHome, isShown); }

void HUDView::SetLoginButton(bool isShown, int64_t reward) {
  Set(m_loginReward, reward);
  Set(m_hasLogin, isShown);
}

void HUDView::ShowPresenceButton(bool isShown) {
  Set(m_hasFriends, isShown);
  if (isShown) Get<core::UiBus>().Send(OnFriendsActivitySetup{Item("BTN_FRIENDS")});
}

void HUDView::ResetButtons() {
  m_rest.Stop();
  m_rest = RestButtons();
}

engine::Routine HUDView::RestButtons() {
  EnableButtons(false);
  co_await engine::Seconds(RestAfterPress);
  EnableButtons(true);
}

bool HUDView::MinigamesOpened() const {
  const auto* minigames = Find<IMinigamesHUDTab>();
  return minigames && minigames->MinigamesOpened();
}

void HUDView::OpenCloseMinigame(MinigameType type) {
  auto& minigames = Get<IMinigamesHUDTab>();
  if (minigames.HasToOpen(type)) {
    minigames.SelectTab(type);
    Set(m_hasOpenMinigame, true);
  } else if (!minigames.HasPendingAction()) {
    CloseMinigame();
  }
}

void HUDView::CloseMinigame(std::function<void()> closed) {
  Get<IMinigamesHUDTab>().CloseMinigames(std::move(closed));
  Set(m_hasOpenMinigame, false);
}

// While the bar is down to its handle a game in it goes on unseen; else it is closed.
void HUDView::HideMinigames() {
  if (m_isHidden) return SetActive(false);
  if (MinigamesOpened()) CloseMinigame();
}

}  // namespace portal
