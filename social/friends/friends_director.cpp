#include "social/friends/friends_director.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/ask.h"
#include "engine/plain_name.h"
#include "friends/facebook_friends.h"
#include "friends/presence_session.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/game_names.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "social/friends/arrivals.h"
#include "social/friends/friendship_answers.h"
#include "social/messages/new_message_controller.h"
#include "social/people/names.h"
#include "social/profile/profile_director.h"
#include "tables/popups/loss.h"

namespace social {

using engine::Reply;
using friends::FriendsService;

namespace {

// The tab to which the player comes back from a profile.
struct TabToReopen : engine::Service {
  std::optional<FriendsDirector::FriendsTab> Tab;
};

template <class List>
std::vector<FriendsItemModel> Converted(const List& users) {
  std::vector<FriendsItemModel> items;
  for (const auto& one : users) items.push_back({one.id(), one.username(), PictureOf(one.image_url(), "max")});
  return items;
}

}  // namespace

double FriendsDirector::List::GetCellSize(int row) { return CellData()[size_t(row)].kind == RowKind::Header ? 56 : 0; }

void FriendsDirector::Awake() {
  for (const char* way : {"BTN_ClosePopup", "BTN_Background"}) On(way, [this] { Unload(); });
  m_hasFacebook = !friends::FacebookFriends::Read().empty();
  On("TAB_All", [this] { RefreshData(FriendsTab::FriendsAndRequests); });
  On("TAB_Facebook", [this] { RefreshData(FriendsTab::FaceBookFriends); });
  On("TAB_Blocked", [this] { RefreshData(FriendsTab::Blacklist); });
  OnText("FLD_Filter", [this](const std::string& name) {
    m_filterUsername = name;
    Set(m_isFiltered, !QString::fromStdString(name).trimmed().isEmpty());
    ShowRows();
  });
  ListenToRows();
  ListenToAddFriend();
  ListenToPortal();
  RefreshData(std::exchange(Get<TabToReopen>().Tab, std::nullopt).value_or(FriendsTab::FriendsAndRequests));
}

void FriendsDirector::Destroyed() { Get<FriendArrivals>().SetRequestsAreShown(false); }

// Friendships change elsewhere, too: on the friends' sheet, on another device, and by others.
void FriendsDirector::ListenToPortal() {
  Get<FriendArrivals>().SetRequestsAreShown(true);
  Get<friends::FriendshipChanges>().OnNote(this, [this] {
    if (!m_isReading) m_reading = Read(true);
  });
  Get<core::UiBus>().On<friends::OnFriendsChanged>(this, [this](const auto&) {
    if (!m_isReading) ShowRows();
  });
}

// ---- The lists

void FriendsDirector::RefreshData(FriendsTab tab) {
  m_tab = tab;
  m_isReading = true;
  m_rows.ClearData();
  Q_EMIT changed();
  m_reading.Stop();  // an answer for another tab comes too late
  m_reading = Read();
}

engine::Routine FriendsDirector::Read(bool isAgain) {
  namespace api = friends::api;
  const auto fail = [this, isAgain] {
    if (isAgain) return;  // what is there still tells more than nothing
    Tell("ERROR_OTHER"_text, false);
    Unload();
  };
  if (m_tab == FriendsTab::FriendsAndRequests) {
    const auto all = co_await engine::Ask(&FriendsService::GetFriends);
    const auto requests = co_await engine::Ask(&FriendsService::GetFriendRequests);
    if (!all || !requests) co_return fail();
    m_data.FriendsList = Converted(all.Data.friends());
    m_data.RequestsList = Converted(requests.Data.received());
    m_data.SentRequestsList = Converted(requests.Data.sent());
  } else if (m_tab == FriendsTab::FaceBookFriends) {
    const auto answer = co_await engine::Ask(&FriendsService::GetFacebookFriendsRequest);
    if (!answer) co_return fail();
    m_data.FacebookList = Converted(answer.Data.friends());
  } else {
    const auto answer = co_await engine::Ask(&FriendsService::GetBlackListedFriends);
    if (!answer) co_return fail();
    m_data.BlacklistList = Converted(answer.Data.blacklisted_friends());
  }
  Set(m_isReading, false);
  ShowRows();
}

void FriendsDirector::ShowRows() {
  std::vector<Row> rows;
  const auto& session = Get<friends::PresenceSession>();
  const auto told = [&](Row row) {
    row.isBusy = m_busy.contains(row.id);
    const auto one = session.GetFriend(row.id);
    if (row.kind != RowKind::Friend || !one || !one->IsOnline()) return row;
    row.presence = one->IsInGame() ? "playing" : "on";
    if (!one->IsInGame()) return row;
    portal::liveops_api::Game game;
    game.set_game_type(core::TypeNamed(one->UserActivity.application_name()));
    game.set_internal_id(one->UserActivity.application_id());
    row.where = portal::NameOf(game);
    return row;
  };
  const QString filter = engine::PlainName(m_filterUsername);
  const auto add = [&](const char* title, RowKind kind, const Users& users) {
    const size_t header = rows.size();
    rows.push_back({.kind = RowKind::Header, .title = title});
    for (const auto& one : users)
      if (engine::PlainName(one.Username).contains(filter))
        rows.push_back(
            told({.kind = kind, .id = one.UserId, .name = shell::PlayerName(one.Username), .avatar = one.PictureUrl}));
    rows[header].count = int(rows.size() - header - 1);
    if (rows[header].count == 0) rows.pop_back();
  };
  if (m_tab == FriendsTab::FriendsAndRequests) {
    add("FRIEND_REQUEST_TITLE"_text, RowKind::Request, m_data.RequestsList);
    add("FRIENDS_ALL"_text, RowKind::Friend, m_data.FriendsList);
    add("FRIEND_REQUEST_SENT_TITLE"_text, RowKind::SentRequest, m_data.SentRequestsList);
  } else if (m_tab == FriendsTab::FaceBookFriends) {
    add("FRIENDS_FACEBOOK"_text, RowKind::FacebookFriend, m_data.FacebookList);
  } else {
    add("FRIENDS_BLOCKED"_text, RowKind::Blocked, m_data.BlacklistList);
  }
  m_rows.CellData() = std::move(rows);
  m_rows.ReloadData(false);
}

// ---- What the player does

void FriendsDirector::ListenToRows() {
  const auto onUser = [this](const char* control, std::function<void(const FriendsItemModel&)> action) {
    OnSelect(control, m_rows, [this, action = std::move(action)](const Row& one) {
      if (!one.isBusy && !IsClosing()) action({one.id, one.name, one.avatar});
    });
  };
  onUser("IMG_Outline", [this](const auto& user) {
    if (m_tab != FriendsTab::FriendsAndRequests) Get<TabToReopen>().Tab = m_tab;
    Unload();
    static_cast<ProfileDirector&>(Get<portal::IProfileDirector>())
        .ShowUserProfile(user.UserId, user.Username, core::SceneUtils::FriendsScene);
  });
  onUser("BTN_Message", [this](const auto& user) {
    Unload();
    Get<NewMessage>().WriteTo(user.UserId, user.Username, core::SceneUtils::FriendsScene);
  });
  auto& service = Get<FriendsService>();
  onUser("BTN_Delete", [this, &service](const auto& user) {
    tables::AskBefore(tables::LossOfFriend(user.Username), this, [this, &service, user] {
      service.RemoveFriend(user.UserId,
                           Changing<friends::api::RemoveFriendResponse>(
                               user, "FRIEND_REMOVED"_text, "FRIEND_REMOVED_ERROR"_text, &FriendsModel::FriendsList));
    });
  });
  onUser("BTN_Accept", [this, &service](const auto& user) {
    service.AcceptFriend(user.UserId, Changing<friends::api::AcceptFriendRequestResponse>(
                                          user, "FRIEND_ADDED"_text, "FRIEND_ADDED_ERROR"_text,
                                          &FriendsModel::RequestsList, &FriendsModel::FriendsList));
  });
  onUser("BTN_Decline", [this, &service](const auto& user) {
    service.RejectFriendRequest(
        user.UserId, Changing<friends::api::RejectFriendRequestResponse>(
                         user, "FRIEND_DECLINED"_text, "FRIEND_DECLINED_ERROR"_text, &FriendsModel::RequestsList));
  });
  onUser("BTN_RemoveBlacklist", [this, &service](const auto& user) {
    service.UnBlackListFriend(
        user.UserId, Changing<friends::api::UnBlacklistFriendResponse>(
                         user, "BLACKLIST_REMOVED"_text, "BLACKLIST_REMOVED_ERROR"_text, &FriendsModel::BlacklistList));
  });
}

template <class Response>
Reply<Response> FriendsDirector::Changing(const FriendsItemModel& user, const char* done, const char* failed,
                                          Users FriendsModel::*from, Users FriendsModel::*to) {
  m_busy.insert(user.UserId);
  ShowRows();
  return {this, [this, user, done, failed, from, to](const engine::Result<Response>& answer) {
            m_busy.erase(user.UserId);
            Tell(answer, done, failed, user.Username);
            if (!answer) return ShowRows();
            const auto isUser = [&](const FriendsItemModel& one) { return one.UserId == user.UserId; };
            std::erase_if(m_data.*from, isUser);
            if (to && std::ranges::none_of(m_data.*to, isUser)) (m_data.*to).push_back(user);
            if (from == &FriendsModel::RequestsList) Get<core::UiBus>().Send(portal::OnFriendRequestAction{});
            ShowRows();
          }};
}

void FriendsDirector::ListenToAddFriend() {
  const auto showForm = [this](bool isShown) {
    m_newName.clear();
    Set(m_isAdding, isShown);
  };
  On("BTN_AddFriend", [showForm] { showForm(true); });
  On("BTN_CancelRequest", [showForm] { showForm(false); });
  OnText("FLD_NewFriend", [this](const std::string& name) { Set(m_newName, QString::fromStdString(name)); });
  for (const char* way : {"FLD_NewFriend", "BTN_RequestFriendship"}) On(way, [this] { AddFriendRequest(); });
}

void FriendsDirector::AddFriendRequest() {
  const std::string name = m_newName.trimmed().toStdString();
  if (name.empty() || m_isSending) return;
  Set(m_isSending, true);
  Get<FriendsService>().RequestFriendshipByUsername(
      name, {this, [this, name](const friends::OnRequestFriendshipByUsername& answer) {
               qInfo("Friendship requested by name: %s", name.c_str());
               Tell(answer ? "FRIEND_SENT"_text : WhyNotAsked(answer), answer.Ok, name);
               Set(m_isSending, false);
               if (!answer) return;  // the name can be mended
               m_isAdding = false;
               RefreshData(m_tab);
             }});
}

}  // namespace social
