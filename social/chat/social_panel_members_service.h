#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/reply.h"
#include "engine/routine.h"
#include "friends/chat_service.h"

namespace social {

namespace channel = friends::channel;

// Who somebody in a chat is: name and picture. However many lines ask at once, a channel is asked for its people once;
// who is no longer there still has a profile.
class SocialPanelMembersService : public engine::Service {
 public:
  SocialPanelMembersService();
  ~SocialPanelMembersService() override { EndLife(); }

  void GetUserMember(const std::string& userId, const std::string& channelId, engine::Reply<channel::Member> reply);
  // Null if nobody has asked for them yet.
  const channel::Member* Find(const std::string& userId) const;
  // Does not replace what is known.
  void SetUserMember(const channel::Member& member);

 private:
  struct Lookup {
    std::string UserId;
    engine::Reply<channel::Member> Asked;
  };
  engine::Routine Serve(std::string channelId);

  std::map<std::string, channel::Member> m_members;
  std::map<std::string, std::vector<Lookup>> m_waiting;  // by channel
  std::set<std::string> m_served;                        // the channels whose list is being worked off
};

}  // namespace social
