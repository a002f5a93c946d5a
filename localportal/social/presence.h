#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "quillongames/api/game/presence/v2/events.pb.h"

namespace localportal {

// Who is here and what they play, told to their friends, and the invitations among them. Both versions of the protocol
// lead here: their records are the same but for their names.
class Presence : public engine::Owner {
 public:
  using Activity = quillongames::api::game::presence::v2::Activity;
  using Availability = quillongames::api::game::presence::v2::Availability;
  using Friend = quillongames::api::game::presence::v2::Friend;
  using Snapshot = quillongames::api::game::presence::v2::Snapshot;
  using Invitation = quillongames::api::game::presence::v2::InvitedToPlayEvent;

  explicit Presence(Portal& portal);

  enum class Version { One, Two };
  // To watch makes nobody online: who wants to be seen says so.
  void Watch(int64_t player, Version version, Line stream);
  // A snapshot and the open invitations, on the player's streams or, if there is none yet, on the next one.
  void Synchronise(int64_t player);
  Snapshot SnapshotFor(int64_t player);

  void Update(int64_t player, const Availability& availability);
  void Update(int64_t player, const Activity& activity);

  // As friends see them: nobody offline plays anything.
  Friend Of(int64_t player);
  bool IsOnline(int64_t player);
  std::vector<int64_t> WhoIsOnline() const;  // without residents

  // The invitation's new id. Only friends invite one another.
  Answer<std::string> Invite(int64_t sender, int64_t receiver, Invitation invitation);
  void Decline(int64_t receiver, const std::string& invitationId);
  // Who was called to this table within the last minute, and has not answered.
  std::vector<std::pair<int64_t, Invitation>> JustInvitedTo(const std::string& table);
  // Tables say whether they take an invited resident in; one whom nobody takes declines.
  void AtInvitation(std::function<bool(const Resident&, const Invitation&)> take) {
    m_atInvitation.push_back(std::move(take));
  }

  // Hears of each invitation before the one who is invited.
  void AtInvite(std::function<void(int64_t sender, int64_t receiver, const Invitation&)> told) {
    m_atInvite.push_back(std::move(told));
  }

  // To all streams of a player.
  void Push(int64_t player, const google::protobuf::Message& event);

 private:
  struct Stream {
    Version Speaks;
    Line To;
  };
  struct Person {
    std::vector<Stream> Streams;
    Availability Is;
    Activity Does;
    bool IsWaiting = false;  // for a stream, to hear how things are
    double WasToldAt = -1e9;
    int Gaps = 0;  // how often a stream has ended
  };

  static void PushOn(const Stream& stream, const google::protobuf::Message& message);
  engine::Routine Miss(int64_t player);
  void PushState(int64_t player, const std::vector<Stream>& streams);
  void Move(int64_t player, const Activity& activity);
  void DropInvitations(int64_t player, const Activity& before, const Activity& now);
  void TellFriends(int64_t player);
  engine::Routine Consider(int64_t resident, Invitation invitation);

  Portal& m_portal;
  Database& m_database;
  Residents& m_residents;
  std::map<int64_t, Person> m_people;
  std::vector<std::function<bool(const Resident&, const Invitation&)>> m_atInvitation;
  std::vector<std::function<void(int64_t, int64_t, const Invitation&)>> m_atInvite;
};

}  // namespace localportal
