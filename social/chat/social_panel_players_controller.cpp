#include "social/chat/social_panel_players_controller.h"

#include <algorithm>

#include "engine/plain_name.h"
#include "friends/events.h"
#include "friends/presence_session.h"
#include "net/session_service.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/chat_place.h"
#include "tables/lobby/lobby_events.h"

namespace social {

void SocialPanelPlayersController::Awake() {
  auto& place = Get<tables::ChatPlace>();
  place.OnChanged.Add(this, [this] { EnterRoom(); });
  Get<core::UiBus>().On<friends::OnFriendsChanged>(this, [this](const auto&) { Show(); });
  OnText("FLD_ChatPlayers", [this](const std::string& text) { m_wanted = QString::fromStdString(text); });
  for (const char* way : {"FLD_ChatPlayers", "BTN_FindChatPlayer"})
    On(way, [this] {
      m_filter = engine::PlainName(m_wanted.toStdString());
      Show();
    });
  OnSelect("BTN_ChatPlayer", m_players, [this](const SocialPanelPlayer& player) {
    Get<core::UiBus>().Send(shell::OnOpenUserProfileRequest{.id = player.Id,
                                                            .name = player.Name,
                                                            .origin = "PLAYERS",
                                                            .updateFriendState = true,
                                                            .isFriend = player.IsFriend});
  });
  OnSelect("BTN_ChatLetter", m_players, [this](const SocialPanelPlayer& player) {
    Get<core::UiBus>().Send(tables::OnOpenNewMessageToUserRequest{player.Id, player.Name});
  });
  EnterRoom();
}

void SocialPanelPlayersController::EnterRoom() {
  if (const auto& room = Get<tables::ChatPlace>().Room(); std::exchange(m_room, room) == room && room) return;
  const auto changed = [this](bool isAnew) {
    if (isAnew) {
      m_wanted.clear();
      m_filter.clear();
      Q_EMIT this->changed();
    }
    if (m_filter.isEmpty()) Show();
  };
  if (auto* channel = dynamic_cast<SocialPanelChatChannel*>(m_room.get())) channel->OnMembers.Add(this, changed);
  Show();
}

bool SocialPanelPlayersController::SortByFriends(const SocialPanelPlayer& one, const SocialPanelPlayer& other) {
  if (one.IsFriend != other.IsFriend) return one.IsFriend;
  if (one.Name.empty() != other.Name.empty()) return other.Name.empty();
  const auto& first = one.Name.empty() ? one.Id : one.Name;
  const auto& second = one.Name.empty() ? other.Id : other.Name;
  return QString::localeAwareCompare(QString::fromStdString(first).toLower(),
                                     QString::fromStdString(second).toLower()) < 0;
}

void SocialPanelPlayersController::Show() {
  std::vector<SocialPanelPlayer> players;
  const auto& friends = Get<friends::PresenceSession>();
  const auto& me = Get<net::SessionService>().UserId();
  if (const auto* channel = dynamic_cast<SocialPanelChatChannel*>(m_room.get()))
    for (const auto& member : channel->Members()) {
      const std::string name = shell::PlayerName(member.id(), member.name());
      if (engine::PlainName(name).startsWith(m_filter))
        players.push_back({member.id(), name, member.avatar_url(), friends.IsFriend(member.id()), member.id() == me});
    }
  std::ranges::sort(players, SortByFriends);
  m_players.CellData() = std::move(players);
  m_players.ReloadData(false);
}

}  // namespace social
