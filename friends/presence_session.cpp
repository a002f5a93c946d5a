#include "friends/presence_session.h"

#include <algorithm>
#include <charconv>

#include "core/game_names.h"
#include "core/lobby_events.h"
#include "engine/ask.h"
#include "engine/system.h"
#include "friends/own_request.h"
#include "friends/presence_friend_service.h"
#include "liveops/live_ops_service.h"
#include "net/lower.h"
#include "profile/profile_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace friends {

using engine::Answer, engine::Reply, engine::Result, engine::Status;
using presence::Availability;

namespace {

constexpr double SnapshotSeconds = 10;  // until one that was promised is asked for again
constexpr double NameSeconds = 5;       // … and a name that nobody could tell

// The lobby opens after the sign-in: whoever waits for it must be there by then.
const net::ReadsLogin presenceSession([](const auto&, const auto&) { engine::App::Current().Get<PresenceSession>(); });

void TrackFriends(const char* action, telemetry::TriggerType type) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      std::string("feature.friends.") + action, type);
}

const char* Capitalised(bool flag) { return flag ? "True" : "False"; }

// Whether a friend who does this is where the invitation leads.
bool LeadsTo(const FriendsActivityInvitationModel& invitation, const presence::Activity& activity) {
  return core::TypeNamed(invitation.GameId) == core::TypeNamed(activity.application_name()) &&
         (invitation.GroupId.empty() || invitation.GroupId == activity.group_id());
}

}  // namespace

bool IsFriendOnline(const Availability& availability) {
  return availability.status() == Availability::STATUS_ONLINE ||
         availability.status() == Availability::STATUS_AVAILABLE || availability.status() == Availability::STATUS_BUSY;
}

bool FriendsActivityFriendModel::IsInGame() const {
  return !UserActivity.application_name().empty() && UserActivity.application_id() != OwnPresence::NO_GAME_ACTIVITY_KEY;
}

FriendsActivityInvitationModel ReadInvitation(const presence::InvitedToPlayEvent& event) {
  const auto meta = [&](const char* key) {
    const auto found = event.meta().find(key);
    return found == event.meta().end() ? std::string() : found->second;
  };
  const auto isTrue = [&](const char* key) { return net::Lower(meta(key)) == "true"; };
  FriendsActivityInvitationModel invitation{.InvitationId = event.invitation_id(),
                                            .SenderId = event.sender_id(),
                                            .GameId = event.game_id(),
                                            .GroupId = event.group_id(),
                                            .InternalId = meta("InternalId"),
                                            .RoomName = meta("RoomName"),
                                            .RoomId = meta("RoomID")};
  if (event.meta().contains("RoomPrivate")) invitation.RoomPrivate = isTrue("RoomPrivate");
  if (!event.meta().contains("GroupPosition")) return invitation;
  invitation.type = InvitationType::INGAME;
  invitation.GamePresetId = meta("PresetId");
  invitation.TeamAlly = isTrue("TeamAlly");
  const std::string position = meta("GroupPosition");
  int seat = 0;
  const auto [end, error] = std::from_chars(position.data(), position.data() + position.size(), seat);
  if (error == std::errc() && end == position.data() + position.size() && seat >= 0) invitation.GroupPosition = seat;
  return invitation;
}

PresenceSession::PresenceSession() {
  HearPlayer();
  HearPortal();
}

void PresenceSession::HearPlayer() {
  auto& bus = Get<core::UiBus>();
  bus.On<core::OnLobbyInitialized>(this, [this](const auto&) {
    if (!Get<liveops::LiveOpsService>().GetPresence()) return Stop();
    Start();
    if (m_own.IsInGame()) m_own.PlayNothing();
  });
  bus.On<core::OnSessionFinished>(this, [this](const auto&) { Stop(); });
  bus.On<core::OnGameExited>(this, [this](const auto&) {
    m_own.PlayNothing();
    m_own.Clear();
  });
  Get<engine::System>().OnPause(this, [this](bool isPaused) {
    m_own.SetAway(isPaused);
    if (!isPaused && !m_playerId.empty()) Synchronise(true);
  });
  auto& f7n = Get<core::F7nBus>();
  f7n.On<OnPresenceGameOpened>(this, [this](const OnPresenceGameOpened& event) {
    if (!event.GroupId.empty())
      std::erase_if(m_invitations, [&](const auto& invitation) { return invitation.GroupId == event.GroupId; });
    m_own.Play(event.Game, event.GroupId, event.RoomName);
    Changed();
  });
  f7n.On<OnPresenceGameClosed>(this, [this](const OnPresenceGameClosed& event) {
    // It may be told late: the player has gone home by then, or sits at another table.
    const auto& own = m_own.Activity();
    const bool isStillThere = own.application_id() == event.Game.internal_id() &&
                              (event.GroupId == event.GROUP_TERMINATED || own.group_id() == event.GroupId);
    if (event.GroupId.empty())
      m_own.PlayNothing();
    else if (isStillThere)
      m_own.Play(event.Game, {}, {});
  });
}

void PresenceSession::HearPortal() {
  auto& bus = Get<core::F7nBus>();
  bus.On<OnSnapshot>(this, [this](const OnSnapshot& event) { TakeSnapshot(event.Data); });
  bus.On<OnFriendChangedEvent>(this, [this](const auto& event) { TakeFriend(event.Data.friend_()); });
  bus.On<OnFriendRelationshipCreatedEvent>(this, [this](const auto& event) {
    TakeFriend(event.Data.friend_());
    Synchronise(true);
  });
  bus.On<OnFriendshipRemoved>(this, [this](const auto& event) { DropFriend(event.Data.friend_id()); });
  bus.On<OnInviteToPlayReceivedEvent>(this, [this](const auto& event) { TakeInvitation(ReadInvitation(event.Data)); });
  bus.On<OnDeclinedToPlayEvent>(this, [this](const auto& event) {
    const auto invited = m_invited.extract(event.Data.invitation_id());
    Get<core::UiBus>().Send(OnInvitationDeclined{invited ? invited.mapped() : std::string()});
  });
  bus.On<OnConnectionLostEvent>(this, [this](const auto&) {
    m_own.Lose();
    TrackFriends("connection.lost", telemetry::TriggerType::Automatic);
  });
  bus.On<OnReconnectListener>(this, [this](const auto&) {
    m_own.Lose();  // the portal may have given the player up
    Synchronise(false);
    TrackFriends("connection.reconnected", telemetry::TriggerType::Automatic);
  });
  Get<FriendshipChanges>().OnNote(this, [this] { ReadRequests(); });
}

void PresenceSession::Start() {
  if (m_playerId == OwnId()) return;
  Stop();
  m_playerId = OwnId();
  auto& service = Get<PresenceFriendService>();
  service.SetPresenceConfigVersion();
  service.Watch();
  ReadRequests();
  Synchronise(false);
  TrackFriends("connection.connected", telemetry::TriggerType::Automatic);
}

void PresenceSession::Stop() {
  if (m_playerId.empty()) return;
  m_own.SetAway(true);
  m_own.Lose();
  m_own.SetAway(Get<engine::System>().IsPaused());
  m_own.PlayNothing("GroupId");
  m_playerId.clear();
  m_synchronising.Stop();
  m_reading.Stop();
  Get<PresenceFriendService>().StopStreams();
  m_friends.clear();
  m_people.clear();
  m_learning.clear();
  m_requests.clear();
  m_sentRequests.clear();
  m_invitations.clear();
  m_invited.clear();
  m_isFriendListNotified = false;
  Changed();
}

void PresenceSession::Synchronise(bool isRefresh) {
  m_isSettingUp = true;
  m_synchronising.Stop();
  m_synchronising = SetUp(isRefresh);
}

// Until a snapshot has come.
engine::Routine PresenceSession::SetUp(bool isRefresh) {
  for (;; co_await engine::RealSeconds(1)) {
    if (Get<PresenceFriendService>().PresenceV2() && !m_isFriendListNotified) {
      const auto friends = co_await engine::Ask(&PresenceFriendService::GetFriends);
      if (!friends) continue;
      std::vector<std::string> ids;
      for (const auto& one : friends.Data.friends()) ids.push_back(one.id());
      const auto told = co_await engine::Ask(&PresenceFriendService::ChangeFriendList, ids);
      if (!told) continue;
      m_isFriendListNotified = true;
    }
    const auto asked =
        co_await engine::Ask(isRefresh ? &PresenceFriendService::Snapshot : &PresenceFriendService::Sync);
    if (!asked) continue;
    co_await engine::When([this] { return !m_isSettingUp; }, SnapshotSeconds);
    if (!m_isSettingUp) co_return;
  }
}

void PresenceSession::ReadRequests() {
  m_reading.Stop();
  if (!m_playerId.empty()) m_reading = FetchRequests();
}

engine::Routine PresenceSession::FetchRequests() {
  for (;; co_await engine::RealSeconds(1)) {
    const auto received = co_await engine::Ask(&PresenceFriendService::GetPendingFriendsRequest);
    const auto sent = co_await engine::Ask(&PresenceFriendService::GetSentFriendRequests);
    if (!received || !sent) continue;
    m_requests.clear();
    m_sentRequests.clear();
    for (const auto& one : received.Data.pending_requests()) m_requests.push_back(one.id());
    for (const auto& one : sent.Data.requests()) m_sentRequests.push_back(one.id());
    for (const auto* list : {&m_requests, &m_sentRequests})
      for (const auto& id : *list)
        if (!m_people.contains(id)) Learn(id);
    Changed();
    co_return;
  }
}

void PresenceSession::TakeSnapshot(const presence::Snapshot& snapshot) {
  if (m_playerId.empty()) return;
  std::set<std::string> gone;
  for (const auto& [id, _] : m_friends) gone.insert(id);
  for (const auto& record : snapshot.friends())
    if (gone.erase(record.player_id())) Learn(record.player_id());  // the name may be another by now
  for (const auto& id : gone) DropFriend(id);
  for (const auto& record : snapshot.friends()) TakeFriend(record);
  m_isSettingUp = false;
  if (!m_own.IsTold()) m_own.Begin();
  Changed();
}

void PresenceSession::TakeFriend(const presence::Friend& record) {
  const auto& id = record.player_id();
  if (id.empty() || m_playerId.empty()) return;
  const auto [known, isNew] = m_friends.try_emplace(id);
  auto& model = known->second;
  std::erase_if(m_invitations, [&](const auto& invitation) {
    return invitation.SenderId == id && LeadsTo(invitation, model.UserActivity) &&
           !LeadsTo(invitation, record.activity());
  });
  const bool wasOnline = model.IsOnline();
  if (!isNew) model.previousStatus = model.UserAvailability.status();
  model.UserAvailability = record.availability();
  if (model.UserAvailability.status() == Availability::STATUS_INVALID)
    model.UserAvailability.set_status(Availability::STATUS_OFFLINE);
  model.UserActivity = record.activity();
  if (isNew || (!wasOnline && model.IsOnline())) Learn(id);  // they may look different by now
  Changed();
}

void PresenceSession::DropFriend(const std::string& userId) {
  m_friends.erase(userId);
  RemoveInvitation(userId);
}

// ---- Names

bool PresenceSession::Knows(const std::string& userId) const {
  return m_friends.contains(userId) || std::ranges::count(m_requests, userId) ||
         std::ranges::count(m_sentRequests, userId);
}

engine::Routine PresenceSession::Learn(std::string userId) {
  if (!m_learning.insert(userId).second) co_return;
  profile::api::GetProfileRequest request;
  request.set_user_id(userId);
  for (; Knows(userId); co_await engine::RealSeconds(NameSeconds)) {
    const auto profile = co_await engine::Ask(&profile::ProfileService::GetProfile, request);
    if (!profile || !Knows(userId)) continue;
    m_people[userId] = {userId, profile.Data.Username, profile.Data.Avatar};
    Changed();
    break;
  }
  m_learning.erase(userId);
}

std::vector<Person> PresenceSession::Named(const std::vector<std::string>& ids) const {
  std::vector<Person> people;
  for (const auto& id : ids)
    if (const auto known = m_people.find(id); known != m_people.end()) people.push_back(known->second);
  return people;
}

std::optional<FriendsActivityFriendModel> PresenceSession::GetFriend(const std::string& userId) const {
  const auto found = m_friends.find(userId);
  const auto person = m_people.find(userId);
  if (found == m_friends.end() || person == m_people.end()) return std::nullopt;
  auto model = found->second;
  static_cast<Person&>(model) = person->second;
  return model;
}

std::vector<FriendsActivityFriendModel> PresenceSession::GetFriends() const {
  std::vector<FriendsActivityFriendModel> friends;
  for (const auto& [id, _] : m_friends)
    if (auto model = GetFriend(id)) friends.push_back(*std::move(model));
  std::ranges::sort(friends, {}, [](const auto& one) { return net::Lower(one.Username); });
  return friends;
}

std::vector<FriendsActivityFriendModel> PresenceSession::GetOnlineFriends() const {
  auto friends = GetFriends();
  std::erase_if(friends, [](const auto& one) { return !one.IsOnline(); });
  return friends;
}

bool PresenceSession::IsFriendshipRequestSentTo(const std::string& userId) const {
  return std::ranges::count(m_sentRequests, userId) > 0;
}

// ---- Invitations

void PresenceSession::TakeInvitation(FriendsActivityInvitationModel invitation) {
  if (!invitation.GroupId.empty() && invitation.GroupId == m_own.Activity().group_id()) return;
  std::erase_if(m_invitations, [&](const auto& one) { return one.SenderId == invitation.SenderId; });
  const bool isKnown = std::ranges::any_of(m_invitations, [&](const auto& one) {
    return core::TypeNamed(one.GameId) == core::TypeNamed(invitation.GameId) &&
           (invitation.GroupId.empty() || one.GroupId == invitation.GroupId);
  });
  if (!isKnown) m_invitations.push_back(std::move(invitation));
  Changed();
}

void PresenceSession::RemoveInvitation(const std::string& senderId) {
  std::erase_if(m_invitations, [&](const auto& invitation) { return invitation.SenderId == senderId; });
  Changed();
}

void PresenceSession::DeclineInvitation(const std::string& senderId, Reply<engine::Nothing> reply) {
  const auto invitation = std::ranges::find(m_invitations, senderId, &FriendsActivityInvitationModel::SenderId);
  if (invitation == m_invitations.end()) return reply.Fail(Status::NotFound, "No invitation of " + senderId);
  Get<PresenceFriendService>().DeclineInviteToPlay(
      invitation->InvitationId, senderId,
      {this, [this, senderId, reply](const OnDeclineInvitationToPlayResponse& answer) {
         if (answer) RemoveInvitation(senderId);
         answer ? reply.Succeed({}) : reply.Fail(answer);
       }});
}

void PresenceSession::InvitePlayerToTable(const std::string& friendId, const OfferedSeat& seat,
                                          Reply<engine::Nothing> reply) {
  presence::InviteToPlay invitation;
  std::string name = seat.GameId;
  if (!name.empty()) name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
  invitation.set_game_id(name);
  invitation.set_group_id(seat.GroupId);
  const bool hasRoom = !seat.RoomId.empty() || !seat.RoomName.empty();
  auto& meta = *invitation.mutable_meta();
  meta["InternalId"] = seat.GameId;
  meta["PresetId"] = seat.PresetId;
  meta["GroupPosition"] = std::to_string(seat.GroupPosition);
  meta["TeamAlly"] = Capitalised(seat.TeamAlly);
  meta["RoomName"] = seat.RoomName;
  meta["RoomID"] = seat.RoomId;
  meta["RoomPrivate"] = hasRoom ? Capitalised(seat.RoomPrivate) : "false";
  Invite(friendId, invitation, std::move(reply));
}

void PresenceSession::InviteFriendToPlay(const std::string& friendId, Reply<engine::Nothing> reply) {
  const auto& own = m_own.Activity();
  if (!m_own.IsInGame()) return reply.Fail(Status::FailedPrecondition, "No game is open");
  if (const auto known = m_friends.find(friendId); known != m_friends.end()) {
    const auto& there = known->second.UserActivity;
    if (there.application_name() == own.application_name() && there.application_id() == own.application_id() &&
        there.group_id() == own.group_id())
      return reply.Fail(Status::AlreadyExists, "They are in that game");
  }
  presence::InviteToPlay invitation;
  invitation.set_game_id(own.application_name());
  invitation.set_group_id(own.group_id());
  auto& meta = *invitation.mutable_meta();
  meta["InternalId"] = own.application_id();
  const auto room = own.meta().find("RoomName");
  meta["RoomName"] = room == own.meta().end() ? std::string() : room->second;
  Invite(friendId, invitation, std::move(reply));
}

void PresenceSession::Invite(const std::string& friendId, const presence::InviteToPlay& invitation,
                             Reply<engine::Nothing> reply) {
  Get<PresenceFriendService>().InviteToPlay(friendId, invitation,
                                            {this, [this, friendId, reply](const OnInviteToPlayResponse& answer) {
                                               if (answer) TrackFriends("invite_send", telemetry::TriggerType::User);
                                               if (!answer.Data.invite_id().empty())
                                                 m_invited[answer.Data.invite_id()] = friendId;
                                               answer ? reply.Succeed({}) : reply.Fail(answer);
                                             }});
}

// ---- Telling

void PresenceSession::Changed() {
  if (!std::exchange(m_isChangeDue, true)) TellChange();
}

// Once for all that a frame brings.
engine::Routine PresenceSession::TellChange() {
  co_await engine::NextFrame();
  m_isChangeDue = false;
  Get<core::UiBus>().Send(OnFriendsChanged());
}

}  // namespace friends
