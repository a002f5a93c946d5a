#include "tables/lobby/cards/avatar_options_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/ask.h"
#include "friends/friends_service.h"
#include "profile/profile_utils.h"
#include "shell/notices/toast.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/lobby_events.h"
#include "tables/popups/loss.h"

namespace tables {

using engine::Reply;
using engine::Result;
using friends::FriendsService;
using shell::operator""_text;

namespace {

namespace friends_api = quillongames::api::friends;

template <class List>
bool Lists(const List& players, const std::string& id) {
  return std::any_of(players.begin(), players.end(), [&](const auto& one) { return one.id() == id; });
}

}  // namespace

void AvatarOptionsController::Awake() {
  const auto press = [this](const char* button, std::function<void()> action) {
    On(button, [this, action = std::move(action)] {
      PlaySound(LobbiesActionSound::PRESS_BUTTON);
      action();
    });
  };
  auto& service = Get<FriendsService>();
  press("BTN_AddFriend", [this, &service] {
    service.RequestFriendship(
        m_id, Told<friends_api::RequestFriendshipResponse>("FRIEND_SENT"_text, "FRIEND_SENT_ERROR"_text));
    Hide();
  });
  press("BTN_RemoveFriend", [this, &service] {
    AskBefore(LossOfFriend(m_name), this, [this, &service] {
      service.RemoveFriend(m_id,
                           Told<friends_api::RemoveFriendResponse>("FRIEND_REMOVED"_text, "FRIEND_REMOVED_ERROR"_text));
    });
  });
  press("BTN_AddBlackList", [this, &service] {
    service.BlacklistFriend(
        m_id, Told<friends_api::BlacklistFriendResponse>("BLACKLIST_ADDED"_text, "BLACKLIST_ADDED_ERROR"_text));
  });
  press("BTN_RemoveBlackList", [this, &service] {
    service.UnBlackListFriend(
        m_id, Told<friends_api::UnBlacklistFriendResponse>("BLACKLIST_REMOVED"_text, "BLACKLIST_REMOVED_ERROR"_text));
  });
  press("BTN_ViewProfile", [this] {
    Get<core::UiBus>().Send(
        shell::OnOpenUserProfileRequest{.id = m_id, .name = m_name, .updateFriendState = true, .isFriend = m_isFriend});
    Hide();
  });
  press("BTN_PrivateChat", [this] {
    Get<core::UiBus>().Send(OnOpenNewMessageToUserRequest{m_id, m_name});
    Hide();
  });
  press("BTN_Like", [this] { Vote(true); });
  press("BTN_Dislike", [this] { Vote(false); });
  On("BTN_CloseMenu", [this] {
    PlaySound(LobbiesActionSound::CLOSE_POPUP);
    Hide();
  });
}

void AvatarOptionsController::Show(const std::string& id, const std::string& name, const std::string& avatar) {
  m_id = id;
  m_name = name;
  m_isFriend = m_isBlackListed = false;
  Set(m_player, QVariantMap{{QStringLiteral("id"), QString::fromStdString(id)},
                            {QStringLiteral("name"), QString::fromStdString(name)},
                            {QStringLiteral("avatar"), QString::fromStdString(avatar)}});
  PlaySound(LobbiesActionSound::OPEN_POPUP);
  m_reading.Stop();
  m_reading = ReadRelation();
}

void AvatarOptionsController::Hide() {
  m_reading.Stop();
  Set(m_isShown, false);
}

// Without an answer the menu offers what any stranger can be asked.
engine::Routine AvatarOptionsController::ReadRelation() {
  const auto all = co_await engine::Ask(&FriendsService::GetFriendsCached);
  m_isFriend = all && Lists(all.Data.friends(), m_id);
  if (all && !m_isFriend) {
    const auto blocked = co_await engine::Ask(&FriendsService::GetBlackListedFriends);
    m_isBlackListed = blocked && Lists(blocked.Data.blacklisted_friends(), m_id);
  }
  m_isShown = true;
  Q_EMIT changed();
}

template <class Response>
Reply<Response> AvatarOptionsController::Told(const char* done, const char* failed) {
  return {this, [this, id = m_id, name = shell::PlayerName(m_name), done, failed](const Result<Response>& answer) {
            shell::Toast(answer, done, failed, name);
            if (id == m_id) Hide();
          }};
}

void AvatarOptionsController::Vote(bool isLike) {
  const auto how = isLike ? profile::VoteReputationAction::Like : profile::VoteReputationAction::Dislike;
  profile::ProfileUtils::VoteReputation({m_id, how}, {this, [this, id = m_id](const Result<engine::Nothing>& answer) {
                                                        shell::Toast(answer, "VOTED_SUCCES"_text, "VOTED_FAIL"_text);
                                                        if (id == m_id) Hide();
                                                      }});
}

}  // namespace tables
