#include "social/friends/receive_invite_popup_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/pointer.h"
#include "engine/scenes.h"
#include "friends/presence_friend_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "shell/popup/news.h"
#include "shell/screen_events.h"
#include "social/friends/friend_joining.h"
#include "social/friends/friendship_answers.h"
#include "social/friends/seat_rules.h"
#include "social/people/names.h"
#include "tables/chat/chat_controller.h"
#include "tables/frame/rules_told.h"

namespace social {

using friends::PresenceSession;

namespace {

constexpr double SecondsToSlideOut = 0.3, SecondsToRead = 1, SecondsToAnswer = 15;
constexpr qreal BelowBar = 138, AtEdge = 24;

}  // namespace

void ReceiveInvitePopupController::Awake() {
  On("BTN_AcceptInvite", [this] { Answer(true); });
  On("BTN_DeclineInvite", [this] { Answer(false); });
  Refresh();
  auto& bus = Get<core::UiBus>();
  bus.On<friends::OnFriendsChanged>(this, [this](const auto&) { Refresh(); });
  bus.On<shell::OnModuleOpen>(this, [this](const auto&) { StandBack(); });  // it would lie over that screen
  bus.On<portal::OnFriendsActivityOpened>(this, [this](const auto&) { Close(); });
  bus.On<portal::OnFriendsForceClose>(this, [this](const auto&) { Close(); });
  Get<FriendJoining>().OnDownload(this, [this] { ShowDownload(); });
  ShowDownload();
  bus.On<portal::OnGameReady>(this, [this](const auto&) { HangAgain(); });
  Hang();
  const auto& invitations = Get<PresenceSession>().GetInvitations();
  const auto seat =
      std::ranges::find(invitations, m_arrival.UserId, &friends::FriendsActivityInvitationModel::SenderId);
  if (!m_isSeat || seat == invitations.end()) return;
  m_table = seat->GroupId;
  Get<SeatRules>().Read(*seat, {this, [this](const auto& rules) {
                                  m_rules = rules.Data;
                                  Refresh();  // their friend may call from another table by now
                                }});
}

void ReceiveInvitePopupController::Start() {
  Set(m_isShown, true);
  Rest();
  Get<engine::Pointer>().OnPress(this, [this](QPointF at) {
    const auto* bubble = Item("Bubble");
    if (m_isRead && bubble && !bubble->contains(bubble->mapFromItem(Holder(), at))) StandBack();
  });
}

engine::Routine ReceiveInvitePopupController::Rest() {
  co_await engine::RealSeconds(SecondsToRead);
  m_isRead = true;
  // Cards that are dealt meanwhile need its place.
  const double end = engine::Loop::Current().RealTime() + SecondsToAnswer - SecondsToRead;
  const auto isOver = [end] {
    return engine::Loop::Current().RealTime() >= end || engine::App::Current().Get<shell::News>().ArePaused();
  };
  co_await engine::Until(isOver, engine::Phase::Routines, end);
  StandBack();
}

// Not while it shows how far a game has come.
void ReceiveInvitePopupController::StandBack() {
  if (m_isClosing || m_percent >= 0) return;
  if (m_megabytes > 0) Get<FriendJoining>().DeclineDownload();
  Get<FriendArrivals>().Count(m_arrival);
  Close();
}

void ReceiveInvitePopupController::Refresh() {
  const auto& session = Get<PresenceSession>();
  if (!Get<FriendArrivals>().Stands(m_arrival)) {
    Close();
    return;
  }
  m_isRequest = m_arrival.IsRequest;
  if (m_isRequest) {
    for (const auto& one : session.GetFriendRequests())
      if (one.UserId == m_arrival.UserId) m_person = FaceOf(one);
  } else if (const auto sender = session.GetFriend(m_arrival.UserId)) {
    m_person = FaceOf(*sender);
    for (const auto& one : session.GetInvitations()) {
      if (one.SenderId != m_arrival.UserId) continue;
      m_game = QString::fromStdString(FriendJoining::NameOfGame(one));
      m_room = QString::fromStdString(NameOfRoom(one.GroupId, one.RoomName, one.RoomPrivate));
      m_isSeat = one.type == friends::InvitationType::INGAME;
      m_isAlly = one.TeamAlly;
      if (one.GroupId != m_table) m_rules.clear();
    }
  }
  Q_EMIT changed();
}

void ReceiveInvitePopupController::ShowDownload() {
  const auto* download = Get<FriendJoining>().DownloadFor(m_arrival.UserId);
  if (m_percent >= 0 && !download) Close();  // it has come, or it failed; either is told elsewhere
  m_megabytes = download ? std::max(1, download->Megabytes) : 0;
  m_percent = download ? download->Percent : -1;
  Q_EMIT changed();
}

// Below the friends button, wherever that stands; at the edge if the top bar is away.
void ReceiveInvitePopupController::Hang() {
  if (m_arrival.IsRequest && Get<FriendArrivals>().AreRequestsShown()) Close();
  const auto* button = Get<FriendArrivals>().FriendsButton();
  const QPointF middle =
      button ? button->mapToItem(Holder(), QPointF(button->width() / 2, button->height() / 2)) : QPointF();
  const auto* seen = button && button->isVisible() ? engine::Pointer::ItemAt(middle) : nullptr;
  while (seen && seen != button) seen = seen->parentItem();
  const auto* chat = Get<engine::Scenes>().FindComponent<tables::ChatController>();
  Set(m_isBesideChat, chat && chat->ShowState() != tables::ChatShowState::Hidden);
  Set(m_top, seen ? BelowBar : AtEdge);
  Set(m_tail, seen ? middle.x() : -1);
}

// The bar comes with the game.
engine::Routine ReceiveInvitePopupController::HangAgain() {
  co_await engine::Seconds(SecondsToSlideOut);
  Hang();
}

void ReceiveInvitePopupController::Answer(bool isYes) {
  if (m_isClosing) return;
  auto& joining = Get<FriendJoining>();
  if (m_arrival.IsRequest) {
    isYes ? AcceptFriendship(m_arrival.UserId) : DeclineFriendship(m_arrival.UserId);
    Close();
  } else if (!isYes) {
    joining.Decline(m_arrival.UserId);
    Close();
  } else if (joining.DownloadFor(m_arrival.UserId)) {
    joining.AcceptDownload();
  } else {
    Close();  // a question may follow, and needs the room
    joining.Accept(m_arrival.UserId, tables::TellPrice(m_rules) ? m_table : "");
  }
}

engine::Routine ReceiveInvitePopupController::Close() {
  if (std::exchange(m_isClosing, true)) co_return;
  Set(m_isShown, false);
  co_await engine::RealSeconds(SecondsToSlideOut);
  Get<engine::Scenes>().Unload(*InScene());
}

}  // namespace social
