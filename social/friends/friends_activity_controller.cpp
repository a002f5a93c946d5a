#include "social/friends/friends_activity_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "friends/facebook_friends.h"
#include "friends/friends_service.h"
#include "net/session_service.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/tutorial/ftue_events.h"
#include "shell/texts/dates.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/web/web_view_service.h"
#include "social/friends/arrivals.h"
#include "social/friends/friend_joining.h"
#include "social/friends/friendship_answers.h"
#include "social/friends/in_game_invite_popup_controller.h"
#include "social/friends/recently_played_with.h"
#include "social/people/names.h"
#include "social/profile/user_sheet_controller.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

using friends::PresenceSession;

namespace {

constexpr double HeaderSize = 56, PersonSize = 112;

QString NameOfGame(const std::string& name, const std::string& internalId) {
  portal::liveops_api::Game game;
  game.set_game_type(core::TypeNamed(name));
  game.set_internal_id(internalId);
  return QString::fromStdString(portal::NameOf(game));
}

const friends::Person* FindIn(const std::vector<friends::Person>& people, const std::string& id) {
  const auto found = std::ranges::find(people, id, &friends::Person::UserId);
  return found == people.end() ? nullptr : &*found;
}

template <class Activity>
bool HasTable(const Activity& activity) {
  return FriendJoining::HasTable(core::TypeNamed(activity.application_name()), activity.group_id());
}

void FillFriend(QVariantMap& cell, const friends::FriendsActivityFriendModel& one) {
  if (!one.IsOnline()) {
    cell[QStringLiteral("avatar")] = QString();  // a thousand faces that nobody looks for
    return;
  }
  const bool isPlaying = one.IsInGame();
  cell[QStringLiteral("presence")] = isPlaying ? QStringLiteral("playing") : QStringLiteral("on");
  const auto& arrivals = engine::App::Current().Get<FriendArrivals>();
  if (engine::App::Current().Get<PresenceSession>().OwnActivity().application_id() !=
      friends::OwnPresence::NO_GAME_ACTIVITY_KEY) {
    cell[QStringLiteral("invite")] = QString::fromLatin1(arrivals.InviteTextFor(one.UserId));
    cell[QStringLiteral("canInvite")] = arrivals.CanInvite(one.UserId);
  }
  if (!isPlaying) return;
  const auto& activity = one.UserActivity;
  cell[QStringLiteral("game")] = NameOfGame(activity.application_name(), activity.application_id());
  if (const auto room = activity.meta().find("RoomName"); room != activity.meta().end())
    cell[QStringLiteral("room")] = QString::fromStdString(NameOfRoom(activity.group_id(), room->second));
  cell[QStringLiteral("join")] = QString::fromLatin1(HasTable(activity) ? "JOIN"_text : "OPEN"_text);
}

}  // namespace

// ---- What the rows say

double FriendsActivityController::List::GetCellSize(int row) {
  return CellData()[size_t(row)].type == FriendsComponentType::HEADER ? HeaderSize : PersonSize;
}

QVariant FriendsActivityController::List::UpdateContent(const Row& row) {
  auto& app = engine::App::Current();
  const auto& session = app.Get<PresenceSession>();
  QVariantMap cell{{QStringLiteral("isHeader"), row.type == FriendsComponentType::HEADER},
                   {QStringLiteral("section"), int(row.listType)},
                   {QStringLiteral("count"), row.headerCount},
                   {QStringLiteral("isEnabled"), row.isEnabled}};
  if (row.type == FriendsComponentType::HEADER) return cell;
  const auto one = session.GetFriend(row.UserId);
  if (one) cell.insert(FaceOf(*one));
  switch (row.listType) {
    case FriendsListType::REQUEST:
    case FriendsListType::REQUEST_SENT: {
      const auto people =
          row.listType == FriendsListType::REQUEST ? session.GetFriendRequests() : session.GetSentFriendRequests();
      if (const auto* person = FindIn(people, row.UserId)) cell.insert(FaceOf(*person));
      break;
    }
    case FriendsListType::INVITATION:
      for (const auto& invitation : session.GetInvitations()) {
        if (invitation.SenderId != row.UserId) continue;
        cell[QStringLiteral("game")] = NameOfGame(invitation.GameId, invitation.InternalId);
        cell[QStringLiteral("room")] =
            QString::fromStdString(NameOfRoom(invitation.GroupId, invitation.RoomName, invitation.RoomPrivate));
        cell[QStringLiteral("isSeat")] = invitation.type == friends::InvitationType::INGAME;
      }
      break;
    default:
      if (one) FillFriend(cell, *one);
  }
  cell[QStringLiteral("isFirst")] = row.UserId == FirstToJoin && row.listType == FriendsListType::FRIEND_ONLINE;
  if (const auto* download = app.Get<FriendJoining>().DownloadFor(row.UserId)) {
    cell[QStringLiteral("fetches")] = QString::fromStdString(download->Game);
    cell[QStringLiteral("megabytes")] = std::max(1, download->Megabytes);
    cell[QStringLiteral("percent")] = download->Percent;
  }
  return cell;
}

// ---- The sheet

void FriendsActivityController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnFriendsActivityOpened>(this, [this](const auto&) { Toggle(); });
  bus.On<portal::OnFriendsForceClose>(this, [this](const auto&) { Show(false); });
  bus.On<friends::OnFriendsChanged>(this, [this](const auto&) { Refresh(); });
  bus.On<shell::OnLanguageChanged>(this, [this](const auto&) { Refresh(); });
  Get<engine::Scenes>().OnUnloaded(this, [this](const std::string&) {
    if (m_isOld) Refresh();
  });
  Get<FriendJoining>().OnDownload(this, [this] { Refresh(); });
  Get<FriendArrivals>().OnInvite(this, [this] { Refresh(); });
  Get<RecentlyPlayedWith>().OnChange(this, [this] { RefreshSuggestions(); });
  ListenToList();
  ListenToPages();
  ListenToSettings();
}

void FriendsActivityController::Start() {
  Get<core::UiBus>().Send(portal::OnPresenceEnableEvent{.enablePresenceFeature = true});
  if (m_isStanding) Show(true);
  connect(Holder(), &QQuickItem::widthChanged, this, [this] { HangAgain(); });
}

// The bar finds its new places first.
engine::Routine FriendsActivityController::HangAgain() {
  co_await engine::NextFrame();
  Hang();
}

void FriendsActivityController::Destroyed() { Get<FriendArrivals>().SetListIsShown(false); }

void FriendsActivityController::Toggle() {
  Show(!m_isShowing);
  if (!m_isStanding && Get<net::SessionService>().IsGuest() && !std::exchange(m_wasGuestAsked, true)) AskGuest();
}

// Once, for an account of their own, with which friends would find them again; when they are back in the lobby.
engine::Routine FriendsActivityController::AskGuest() {
  const auto isHome = [this] {
    return !m_isShowing && portal::TheLobbyController::IsAtHome() && Get<portal::OperationsConsumer>().IsCalm();
  };
  co_await engine::Until(isHome);
  if (Get<net::SessionService>().IsGuest()) Get<core::UiBus>().Send(portal::RegisterUser{});
}

void FriendsActivityController::Show(bool isShown) {
  if (m_isShowing == isShown) return;
  TrackDeed(isShown ? "feature.friends.open" : "feature.friends.close");
  m_isShowing = isShown;
  Get<FriendArrivals>().SetListIsShown(isShown);
  if (m_isStanding) {
    Refresh();
    return Q_EMIT changed();
  }
  auto& page = Get<shell::WebViewService>();  // would lie over the sheet
  if (isShown) {
    Hang();
    m_view.filterName.clear();
    if (page.IsShowing()) page.HideCurrentWebView();
  } else if (page.GetCurrentWebView()) {
    page.ShowCurrentWebView();
  }
  Refresh();
  Q_EMIT changed();
}

void FriendsActivityController::Hang() {
  const auto* button = Get<FriendArrivals>().FriendsButton();
  Set(m_tail, button && button->isVisible() ? button->mapToItem(Holder(), QPointF(button->width() / 2, 0)).x() : -1);
}

void FriendsActivityController::ShowPage(Page page) {
  if (m_page == Page::Settings && page != m_page) TrackDeed("feature.friends.settings.close");
  if (page == Page::Settings) {
    TrackDeed("feature.friends.settings.open");
    m_isInvisible = Get<PresenceSession>().InvisibleMode();
    m_showsBubbles = Get<FriendArrivals>().ShowsBubbles();
    m_showsNotifications = Get<FriendArrivals>().CountsNews();
  }
  m_page = page;
  if (page == Page::AddFriend) {
    m_wanted.clear();
    RefreshSuggestions();
    Get<core::UiBus>().Send(portal::OnRecentlyPlayedWithOpened{});
  }
  Q_EMIT changed();
}

void FriendsActivityController::Refresh() {
  if (!m_isShowing) return;
  m_isOld = Get<engine::Scenes>().FindComponent<UserSheetController>();  // it points at a row
  if (m_isOld) return;
  const auto model = FriendsActivityModel::Now();
  const auto first = std::ranges::find_if(
      model.Friends, [](const auto& one) { return one.IsOnline() && one.IsInGame() && HasTable(one.UserActivity); });
  m_rows.FirstToJoin = first == model.Friends.end() ? std::string() : first->UserId;
  auto list = ShowList(model, m_view);
  Set(m_isNotFound,
      !Filter().trimmed().isEmpty() && std::ranges::count(list, FriendsComponentType::COMPONENT, &Row::type) == 0);
  m_rows.CellData() = std::move(list);
  m_rows.ReloadData(false);
  Set(m_isAlone, model.Friends.empty() && model.Requests.empty() && model.SentRequests.empty());
}

// ---- What the player does

void FriendsActivityController::ListenToList() {
  OnSelect("BTN_Section", m_rows, [this](const Row& row) {
    m_view.HeadersDisplayState[row.listType] = !row.isEnabled;
    Refresh();
  });
  OnSelect("BTN_AcceptFriend", m_rows, [this](const Row& row) { Answer(row, true); });
  OnSelect("BTN_DeclineFriend", m_rows, [this](const Row& row) { Answer(row, false); });
  OnSelect("BTN_InviteToGame", m_rows,
           [](const Row& row) { engine::App::Current().Get<FriendArrivals>().Invite(row.UserId); });
  OnSelect("BTN_JoinFriend", m_rows,
           [](const Row& row) { engine::App::Current().Get<FriendJoining>().Join(row.UserId); });
  OnText("FLD_FindFriend", [this](const std::string& filter) {
    m_view.filterName = filter;
    Refresh();
  });
}

void FriendsActivityController::Answer(const Row& row, bool isYes) {
  if (row.listType == FriendsListType::REQUEST)
    return isYes ? AcceptFriendship(row.UserId) : DeclineFriendship(row.UserId);
  auto& joining = Get<FriendJoining>();
  if (joining.DownloadFor(row.UserId)) {
    if (isYes) return joining.AcceptDownload();
    if (row.listType != FriendsListType::INVITATION) return joining.DeclineDownload();
  }
  if (!isYes) return joining.Decline(row.UserId);
  for (const auto& one : Get<PresenceSession>().GetInvitations())
    if (one.SenderId == row.UserId && one.type == friends::InvitationType::INGAME)
      return InGameInvitePopupController::Open({row.UserId, one, {}});
  joining.Accept(row.UserId);
}

void FriendsActivityController::ListenToPages() {
  On("BTN_OutsideFriends", [this] {
    ShowPage(Page::Friends);
    Show(false);
  });
  On("BTN_Back", [this] { ShowPage(Page::Friends); });
  for (const char* way : {"BTN_AddFriendPage", "BTN_AddFirstFriend"}) On(way, [this] { ShowPage(Page::AddFriend); });
  On("BTN_FriendsSettings", [this] { ShowPage(Page::Settings); });
  OnText("FLD_FriendName", [this](const std::string& name) { Set(m_wanted, QString::fromStdString(name).trimmed()); });
  for (const char* way : {"BTN_SendRequest", "FLD_FriendName"}) On(way, [this] { Ask(m_wanted.toStdString()); });
  const auto ask = [this](const friends::Person& one) { Ask(one.Username, one.UserId); };
  OnSelect("BTN_AddMet", m_peopleMet, ask);
  OnSelect("BTN_AddFacebookFriend", m_facebookFriends, ask);
}

void FriendsActivityController::Ask(const std::string& name, const std::string& userId) {
  if (m_isAsking || name.empty()) return;
  Set(m_isAsking, true);
  const auto life = LifeOf();
  AskForFriendship(name, userId, [this, life, isTyped = userId.empty()](bool isSent) {
    if (life.Ended()) return;
    Set(m_isAsking, false);
    if (isSent && isTyped) ShowPage(Page::Friends);
    if (isSent) RefreshSuggestions();
  });
}

void FriendsActivityController::RefreshSuggestions() {
  if (m_page != Page::AddFriend) return;
  m_met.clear();
  std::vector<friends::Person> people;
  for (const auto& one : Get<RecentlyPlayedWith>().Users()) {
    auto met = FaceOf(people.emplace_back(one.UserID, one.UserName));  // an address of then may lead nowhere by now
    met[QStringLiteral("game")] = NameOfGame(one.LastSeenGameName, {});
    met[QStringLiteral("when")] = QString::fromStdString(one.WhenSeen());
    m_met.append(met);
  }
  m_peopleMet.Show(std::move(people));
  Q_EMIT changed();
  if (friends::FacebookFriends::Read().empty()) return;
  Get<friends::FriendsService>().GetFacebookFriendsRequest(
      {this, [this](const friends::OnGetFacebookFriends& answer) {
         if (m_page != Page::AddFriend) return;
         if (!answer) return Tell("ERROR_OTHER"_text, false);
         const auto& session = Get<PresenceSession>();
         std::vector<friends::Person> people;
         for (const auto& one : answer.Data.friends())
           if (!session.IsFriend(one.id()) && !session.IsFriendshipRequestSentTo(one.id()))
             people.push_back({one.id(), one.username(), PictureOf(one.image_url(), "max")});
         m_facebook.clear();
         for (const auto& one : people) m_facebook.append(FaceOf(one));
         m_facebookFriends.Show(std::move(people));
         Q_EMIT changed();
       }});
}

void FriendsActivityController::ListenToSettings() {
  const auto track = [this](const char* what, bool isOn, const char* source) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(
        std::string("feature.friends.settings.") + what + (isOn ? "_on" : "_off"), source,
        telemetry::TriggerType::User);
  };
  OnToggle("TGL_InvisibleModeToggle", [this, track](bool isOn) {
    track("invisible", isOn, "TGL_INVISIBLE");
    Set(m_isInvisible, isOn);
    Get<PresenceSession>().SetInvisibleMode(isOn);
  });
  OnToggle("TGL_BubblesToggle", [this, track](bool isOn) {
    track("bubble", isOn, "TGL_BUBBLES");
    Set(m_showsBubbles, isOn);
    Get<core::UiBus>().Send(portal::OnShowInvitationBubblesChanged{isOn});
  });
  OnToggle("TGL_NotificationsToggle", [this](bool isOn) {
    Set(m_showsNotifications, isOn);
    Get<FriendArrivals>().SetCountsNews(isOn);
  });
}

}  // namespace social
