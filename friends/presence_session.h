#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/latest.h"
#include "engine/reply.h"
#include "friends/own_presence.h"

namespace friends {

// A player as lists show them.
struct Person {
  std::string UserId, Username, PictureUrl;
};

// Whether a friend with this availability is here.
bool IsFriendOnline(const presence::Availability& availability);

struct FriendsActivityFriendModel : Person {
  presence::Availability UserAvailability;
  presence::Activity UserActivity;
  presence::Availability::Status previousStatus = presence::Availability::STATUS_OFFLINE;

  bool IsOnline() const { return IsFriendOnline(UserAvailability); }
  // Not merely in the portal. What it is, core::TypeNamed tells from UserActivity.application_name().
  bool IsInGame() const;
};

enum class InvitationType { GAME = 0, INGAME = 3 };

// A friend wants the player to join them.
struct FriendsActivityInvitationModel {
  std::string InvitationId, SenderId;
  std::string GameId;      // by any of its names, see core::TypeNamed
  std::string GroupId;     // the table; empty for the game alone
  std::string InternalId;  // of the game
  InvitationType type = InvitationType::GAME;
  std::string RoomName, RoomId;
  std::optional<bool> RoomPrivate;  // not every invitation tells it
  // Of an invitation to a seat (INGAME):
  std::string GamePresetId;
  int GroupPosition = -1;  // -1 for any free seat
  bool TeamAlly = false;
};
FriendsActivityInvitationModel ReadInvitation(const presence::InvitedToPlayEvent& event);

// A seat to offer a friend, at the table where the player sits.
struct OfferedSeat {
  std::string GameId;  // as the table lobby writes it: "rummy"
  std::string GroupId, PresetId;
  int GroupPosition = 0;
  bool TeamAlly = false;
  std::string RoomName = {}, RoomId = {};  // empty outside of a room
  bool RoomPrivate = false;
};

// The player among their friends, from the lobby's opening to the end of the session. Keeps itself current through
// outages, pauses and changes on other devices; OnFriendsChanged tells when there is something new to see. Nothing
// needs to be started or asked for first. Friendships are changed through PresenceFriendService.
class PresenceSession : public engine::Service {
 public:
  PresenceSession();

  // The friends are known, and they know of the player.
  bool IsReady() const { return m_own.IsTold(); }

  // By name.
  std::vector<FriendsActivityFriendModel> GetFriends() const;
  std::vector<FriendsActivityFriendModel> GetOnlineFriends() const;
  std::optional<FriendsActivityFriendModel> GetFriend(const std::string& userId) const;
  bool IsFriend(const std::string& userId) const { return m_friends.contains(userId); }
  // Who wants to be a friend, and whom the player has asked.
  std::vector<Person> GetFriendRequests() const { return Named(m_requests); }
  std::vector<Person> GetSentFriendRequests() const { return Named(m_sentRequests); }
  bool IsFriendshipRequestSentTo(const std::string& userId) const;

  // One from each friend at most. They go when the friend leaves that game or table, and when the player gets there.
  const std::vector<FriendsActivityInvitationModel>& GetInvitations() const { return m_invitations; }
  // Accepted, or no longer wanted.
  void RemoveInvitation(const std::string& senderId);
  void DeclineInvitation(const std::string& senderId, engine::Reply<engine::Nothing> reply = {});
  void InvitePlayerToTable(const std::string& friendId, const OfferedSeat& seat,
                           engine::Reply<engine::Nothing> reply = {});
  // Into the game that the player has open. AlreadyExists if the friend is there.
  void InviteFriendToPlay(const std::string& friendId, engine::Reply<engine::Nothing> reply = {});

  bool InvisibleMode() const { return m_own.InvisibleMode(); }
  void SetInvisibleMode(bool isInvisible) { m_own.SetInvisibleMode(isInvisible); }
  // What friends see the player do.
  const presence::Activity& OwnActivity() const { return m_own.Activity(); }

  // Lobby and sign-out see to both.
  void Start();
  void Stop();

 private:
  void HearPlayer();
  void HearPortal();
  void Synchronise(bool isRefresh);
  engine::Routine SetUp(bool isRefresh);
  void ReadRequests();
  engine::Routine FetchRequests();
  void TakeSnapshot(const presence::Snapshot& snapshot);
  void TakeFriend(const presence::Friend& record);
  void TakeInvitation(FriendsActivityInvitationModel invitation);
  void DropFriend(const std::string& userId);
  engine::Routine Learn(std::string userId);
  bool Knows(const std::string& userId) const;
  std::vector<Person> Named(const std::vector<std::string>& ids) const;
  void Invite(const std::string& friendId, const presence::InviteToPlay& invitation,
              engine::Reply<engine::Nothing> reply);
  void Changed();
  engine::Routine TellChange();

  std::string m_playerId;  // whose session runs; empty without one
  OwnPresence m_own;
  std::map<std::string, FriendsActivityFriendModel> m_friends;  // without their names
  std::map<std::string, Person> m_people;                       // whose names are known
  std::set<std::string> m_learning;                             // … and are being asked for
  std::vector<std::string> m_requests, m_sentRequests;
  std::vector<FriendsActivityInvitationModel> m_invitations;
  std::map<std::string, std::string> m_invited;  // friends by the invitation's id

  bool m_isSettingUp = false;  // until the next snapshot
  bool m_isFriendListNotified = false;
  bool m_isChangeDue = false;
  engine::Latest m_synchronising, m_reading;
};

}  // namespace friends
