#include "social/friends/recently_played_with.h"

#include <QtCore/QDateTime>
#include <algorithm>

#include "core/event_bus.h"
#include "core/game_names.h"
#include "core/storage/player_pref_service.h"
#include "friends/chat_service.h"
#include "friends/presence_session.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "profile/profile_service.h"
#include "shell/texts/dates.h"
#include "tables/service/group_service.h"

namespace social {
namespace {

constexpr int64_t TicksInSecond = 10'000'000, SecondsBefore1970 = 62'135'596'800;

struct RecentlyPlayedWithUserModelListWrapper {
  std::vector<RecentlyPlayedWithUserModel> UserList;  // the last one met comes last
  FIELDS(UserList)
};

// What the device's clock shows, as if that were UTC.
int64_t OffsetNow(int64_t utcSeconds) { return QDateTime::fromSecsSinceEpoch(utcSeconds).offsetFromUtc(); }

int64_t LocalTicks() {
  const int64_t now =
      std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
  return (now + OffsetNow(now) + SecondsBefore1970) * TicksInSecond;
}

const net::ReadsLogin remembersCompany([](const auto&, const auto&) {
  engine::App::Current().Get<RecentlyPlayedWith>();
});

}  // namespace

std::string RecentlyPlayedWithUserModel::WhenSeen() const {
  const int64_t local = LastSeenTime / TicksInSecond - SecondsBefore1970;
  const auto moment = engine::Loop::Wall(std::chrono::duration_cast<engine::Loop::Wall::duration>(
      std::chrono::seconds(local - OffsetNow(local - OffsetNow(local)))));
  return shell::FormatDate(moment, "d") + ", " + shell::FormatDate(moment, "t");
}

RecentlyPlayedWith::RecentlyPlayedWith() {
  auto& f7n = Get<core::F7nBus>();
  f7n.On<friends::OnPresenceGameOpened>(
      this, [this](const friends::OnPresenceGameOpened& event) { m_game = core::TypeName(event.Game.game_type()); });
  // At most tables all who sit there have played together; at this one they only watch the same draw, and meet in chat.
  f7n.On<tables::OnJoinedEvent>(this, [this](const tables::OnJoinedEvent& event) {
    if (core::TypeNamed(m_game) == core::liveops_api::GAME_TYPE_JOGO_DO_BICHO) return;
    const auto& player = event.Data.player();
    Add(player.id(), player.name(), player.avatar_url());
  });
  f7n.On<tables::OnChatMessageReceived>(this, [this](const tables::OnChatMessageReceived& event) {
    const auto game = core::TypeNamed(m_game);
    if (game == core::liveops_api::GAME_TYPE_JOGO_DO_BICHO || game == core::liveops_api::GAME_TYPE_BINGO)
      AddFromTable(event.Data.sender());
  });
  f7n.On<friends::OnMessage>(this, [this](const friends::OnMessage& event) {
    // That table has no chat but its room's.
    if (core::TypeNamed(m_game) == core::liveops_api::GAME_TYPE_JOGO_DO_BICHO && event.Data.has_text())
      AddFromTable(event.Data.text().sender());
  });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnGameReady>(this, [this](const auto&) { m_isInGame = true; });
  bus.On<portal::OnGameExited>(this, [this](const auto&) { m_isInGame = false; });
  bus.On<portal::OnTableJoined>(this, [this](const portal::OnTableJoined& event) {
    if (!event.success || core::TypeNamed(m_game) == core::liveops_api::GAME_TYPE_JOGO_DO_BICHO) return;
    for (const auto& member : Get<tables::GroupService>().currentGroup.members())
      Add(member.player().id(), member.player().name(), member.player().avatar_url());
  });
  bus.On<InteractionWithUserEvent>(this, [this](const InteractionWithUserEvent& event) {
    if (m_isInGame) AddById(event.UserID);
  });
  bus.On<friends::OnFriendsChanged>(this, [this](const auto&) { m_changed(); });
}

std::string RecentlyPlayedWith::Key() const { return "RecentlyPlayedWith_" + Get<net::SessionService>().UserId(); }

std::vector<RecentlyPlayedWithUserModel> RecentlyPlayedWith::Read() const {
  RecentlyPlayedWithUserModelListWrapper kept;
  if (const auto text = Get<core::PlayerPrefService>().GetString(Key()); !text.empty()) core::FromJson(text, kept);
  std::erase_if(kept.UserList, [](const auto& one) { return one.UserID.empty(); });
  return kept.UserList;
}

std::vector<RecentlyPlayedWithUserModel> RecentlyPlayedWith::Users() const {
  const auto& session = Get<friends::PresenceSession>();
  auto users = Read();
  std::erase_if(users, [&](const auto& one) {
    return session.IsFriend(one.UserID) || session.IsFriendshipRequestSentTo(one.UserID);
  });
  std::ranges::reverse(users);
  return users;
}

void RecentlyPlayedWith::Add(const std::string& id, const std::string& name, const std::string& avatar) {
  const auto& session = Get<friends::PresenceSession>();
  if (id.empty() || name.empty() || id == Get<net::SessionService>().UserId() || session.IsFriend(id) ||
      session.IsFriendshipRequestSentTo(id))
    return;
  RecentlyPlayedWithUserModelListWrapper kept{Read()};
  auto& users = kept.UserList;
  std::erase_if(users, [&](const auto& one) { return one.UserID == id; });
  users.push_back({id, name, avatar, LocalTicks(), m_game});
  if (users.size() > DEFAULT_MAX_USERS) users.erase(users.begin(), users.end() - DEFAULT_MAX_USERS);
  Get<core::PlayerPrefService>().SetString(Key(), core::ToJson(kept));
  m_changed();
}

void RecentlyPlayedWith::Clear() {
  Get<core::PlayerPrefService>().DeleteKey(Key());
  m_changed();
}

void RecentlyPlayedWith::AddById(const std::string& id) {
  profile::api::GetProfileRequest request;
  request.set_user_id(id);
  Get<profile::ProfileService>().GetProfile(request, {this, [this, id](const auto& profile) {
                                                        if (profile)
                                                          Add(id, profile.Data.Username, profile.Data.Avatar);
                                                      }});
}

void RecentlyPlayedWith::AddFromTable(const std::string& id) {
  for (const auto& member : Get<tables::GroupService>().currentGroup.members())
    if (member.player().id() == id) return Add(id, member.player().name(), member.player().avatar_url());
  const bool hasNoSeats = core::TypeNamed(m_game) == core::liveops_api::GAME_TYPE_BINGO;
  if (hasNoSeats && id != Get<net::SessionService>().UserId()) AddById(id);
}

}  // namespace social
