#include "social/friends/arrivals.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/storage/player_pref_service.h"
#include "engine/scenes.h"
#include "net/login_event.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/scene_management.h"
#include "shell/toolkit/player/player_name.h"
#include "social/friends/friend_joining.h"
#include "social/friends/receive_invite_popup_controller.h"
#include "social/people/names.h"
#include "tables/service/group_service.h"

namespace social {

using friends::InvitationType;
using friends::PresenceSession;

namespace {

constexpr double SecondsAtRest = 1, SecondsBetweenBubbles = 5;

// What comes right after the sign-in is heard, too.
const net::ReadsLogin hearsArrivals([](const auto&, const auto&) { engine::App::Current().Get<FriendArrivals>(); });

}  // namespace

FriendArrivals::FriendArrivals() {
  Get<PresenceSession>();  // hears of everything first
  auto& f7n = Get<core::F7nBus>();
  f7n.On<friends::OnInviteToPlayReceivedEvent>(this, [this](const friends::OnInviteToPlayReceivedEvent& event) {
    const auto& invitation = event.Data;
    const bool isNew = m_seen.insert(invitation.invitation_id()).second;
    if (!Stands({invitation.sender_id()})) return;
    if (invitation.meta().contains("GroupPosition")) RenewInvitation(invitation.sender_id());
    if (isNew) Arrived({invitation.sender_id()});
  });
  f7n.On<friends::OnFriendRelationshipRequest>(this, [this](const auto& event) {
    Arrived({event.Data.requester_id(), true});
  });
  Get<shell::SceneManagement>().AllModulesClosedAction(this, [this](const std::string&) { m_looking = LookAgain(); });
  auto& bus = Get<core::UiBus>();
  bus.On<friends::OnFriendsChanged>(this, [this](const auto&) { ShowNext(); });
  Get<FriendJoining>().OnDownload(this, [this] { ShowNext(); });
  bus.On<friends::OnInvitationDeclined>(this, [this](const friends::OnInvitationDeclined& event) {
    const std::string friendId = event.FriendId.empty() ? OnlyOneInvited() : event.FriendId;
    if (!friendId.empty()) m_rests.insert_or_assign(friendId, Rest(friendId, true));
    const auto who = Get<PresenceSession>().GetFriend(friendId);
    if (!who) return Tell("INVITATION_DECLINED"_text, false);
    if (!m_isListShown) Tell("FRIEND_DECLINES"_text, false, who->Username);  // there it stands beside the name
  });
  bus.On<core::OnLobbyInitialized>(
      this, [this](const auto&) { m_showsBubbles = Get<core::PlayerPrefService>().GetInt(SHOW_BUBBLES_KEY, 1) == 1; });
  bus.On<portal::OnShowInvitationBubblesChanged>(this, [this](const portal::OnShowInvitationBubblesChanged& event) {
    m_showsBubbles = event.show;
    Get<core::PlayerPrefService>().SetInt(SHOW_BUBBLES_KEY, event.show);
    if (!event.show) m_waiting.clear();
  });
  bus.On<portal::OnHideHUD>(this, [this](const portal::OnHideHUD& event) {
    m_isBarAway = event.hide;
    ShowNext();
  });
  bus.On<portal::OnFriendsActivitySetup>(
      this, [this](const portal::OnFriendsActivitySetup& event) { m_button = event.friendsButton; });
  bus.On<core::OnSessionFinished>(this, [this](const auto&) {
    m_waiting.clear();
    m_counted.clear();
    m_countsNews = true;
    m_hasBubble = m_isBarAway = false;
  });
}

void FriendArrivals::SetListIsShown(bool isShown) {
  m_isListShown = isShown;
  if (!isShown) return;
  m_waiting.clear();
  m_counted.clear();
}

bool FriendArrivals::Stands(const Arrival& arrival) const {
  const auto& session = Get<PresenceSession>();
  if (!arrival.IsRequest)
    return std::ranges::count(session.GetInvitations(), arrival.UserId,
                              &friends::FriendsActivityInvitationModel::SenderId) > 0;
  return std::ranges::count(session.GetFriendRequests(), arrival.UserId, &friends::Person::UserId) > 0;
}

void FriendArrivals::Arrived(const Arrival& arrival) {
  if (m_isListShown || !m_showsBubbles || std::ranges::count(m_waiting, arrival)) return;
  if (arrival.IsRequest && m_areRequestsShown) return;
  if (m_hasBubble || !m_waiting.empty() || !IsFree() || (arrival.IsRequest && !MayAsk())) Count(arrival);
  if (!arrival.IsRequest && !IsFree()) TellInvitation(arrival.UserId);
  m_waiting.push_back(arrival);
  ShowNext();
}

// No bubble can come now, and the seat may be gone before one does.
void FriendArrivals::TellInvitation(const std::string& friendId) const {
  const auto& session = Get<PresenceSession>();
  const auto& all = session.GetInvitations();
  const auto invitation = std::ranges::find(all, friendId, &friends::FriendsActivityInvitationModel::SenderId);
  const auto sender = session.GetFriend(friendId);
  if (sender && invitation != all.end())
    shell::Toast("FRIEND_INVITES_YOU"_text, true, shell::PlayerName(friendId, sender->Username),
                 FriendJoining::NameOfGame(*invitation));
}

void FriendArrivals::Count(const Arrival& arrival) {
  if (m_countsNews && m_counted.insert(arrival).second) Get<core::UiBus>().Send(portal::OnNewFriendNotification{});
}

// The first of whom the name is known.
void FriendArrivals::ShowNext() {
  if (m_hasBubble || m_isListShown) return;
  // The player has said yes, and the bubble went; but their game has to be fetched.
  if (const auto* download = Get<FriendJoining>().WantedDownload(); download && Stands({download->FriendId})) {
    m_hasBubble = true;
    Get<engine::Scenes>().Open<ReceiveInvitePopupController>(Arrival{download->FriendId});
    return;
  }
  std::erase_if(m_waiting, [this](const Arrival& one) { return !one.IsRequest && !Stands(one); });  // they gave up
  if (!MayShow()) {
    if (!m_waiting.empty()) m_looking = LookAgain();
    return;
  }
  const auto& session = Get<PresenceSession>();
  const auto next = std::ranges::find_if(m_waiting, [&](const Arrival& one) {
    return Stands(one) && (one.IsRequest ? MayAsk() : session.GetFriend(one.UserId).has_value());
  });
  if (next == m_waiting.end()) return;
  const Arrival arrival = *next;
  m_waiting.erase(next);
  m_hasBubble = true;
  if (arrival.IsRequest) Get<core::UiBus>().Send(portal::OnFriendRequestReceived{});
  Get<engine::Scenes>().Open<ReceiveInvitePopupController>(arrival);
}

// A bubble would lie over the cards, or over a prize; or, where somebody plays alone, over the game.
bool FriendArrivals::IsFree() const {
  const bool playsAlone = m_isBarAway && Get<tables::GroupService>().currentGroupId.empty();
  return !playsAlone && Get<shell::News>().HaveRoom();
}

// Nor may it get the touch that was meant for what it covers, or for the bubble before it.
bool FriendArrivals::MayShow() const {
  const auto& loop = engine::Loop::Current();
  return IsFree() && loop.SecondsUntouched() >= SecondsAtRest && loop.RealTime() >= m_nextBubble;
}

// Another screen may follow at once.
engine::Routine FriendArrivals::LookAgain() {
  co_await engine::RealSeconds(1);
  const auto mayShow = [this] { return MayShow(); };
  co_await engine::Until(mayShow);
  ShowNext();
}

void FriendArrivals::BubbleClosed() {
  m_hasBubble = false;
  m_nextBubble = engine::Loop::Current().RealTime() + SecondsBetweenBubbles;
  Get<core::UiBus>().Send(portal::OnFriendBubbleClosed{});
  ShowNext();
}

void FriendArrivals::RenewInvitation(const std::string& friendId) {
  const auto& all = Get<PresenceSession>().GetInvitations();
  const auto invitation = std::ranges::find(all, friendId, &friends::FriendsActivityInvitationModel::SenderId);
  if (invitation == all.end()) return;
  m_ending[friendId] = Expire(friendId, invitation->InvitationId);
}

engine::Routine FriendArrivals::AwaitEndOfWay(std::string friendId) {
  co_await engine::When([] { return !Get<FriendJoining>().IsOnTheWay(); });
  if (!Stands({friendId})) co_return;
  co_await engine::When([this] { return IsFree(); });  // a screen may say why, and take it away
  if (Stands({friendId})) Count({friendId});
}

engine::Routine FriendArrivals::Expire(std::string friendId, std::string invitationId) {
  co_await engine::RealSeconds(InGameInviteTimeout);
  auto& session = Get<PresenceSession>();
  for (const auto& one : session.GetInvitations())
    if (one.InvitationId == invitationId) co_return session.RemoveInvitation(friendId);
}

// ---- The player invites

void FriendArrivals::Invite(const std::string& friendId) {
  if (!CanInvite(friendId)) return;
  Get<PresenceSession>().InviteFriendToPlay(friendId,
                                            {this, [this, friendId](const engine::Result<engine::Nothing>& answer) {
                                               if (answer)
                                                 m_rests.insert_or_assign(friendId, Rest(friendId, false));
                                               else if (answer.Code == engine::Status::AlreadyExists)
                                                 Tell("USER_TO_INVITE_ALREADY_IN_GAME"_text, false);
                                               else
                                                 Tell(shell::WhyNot(answer, "FRIEND_INVITED_FAILED"_text), false);
                                             }});
}

std::string FriendArrivals::OnlyOneInvited() const {
  const auto isWaiting = [](const auto& invited) { return !invited.second; };
  const auto one = std::ranges::find_if(m_invited, isWaiting);
  return std::ranges::count_if(m_invited, isWaiting) == 1 ? one->first : std::string();
}

engine::Routine FriendArrivals::Rest(std::string friendId, bool hasDeclined) {
  if (const auto last = m_rests.find(friendId); last != m_rests.end()) last->second.Stop();
  m_invited[friendId] = hasDeclined;
  m_inviteChanged();
  co_await engine::RealSeconds(InviteResetTime);
  m_invited.erase(friendId);
  m_inviteChanged();
}

const char* FriendArrivals::InviteTextFor(const std::string& friendId) const {
  const auto invited = m_invited.find(friendId);
  if (invited == m_invited.end()) return "INVITE"_text;
  return invited->second ? "DECLINED"_text : "INVITED"_text;
}

}  // namespace social
