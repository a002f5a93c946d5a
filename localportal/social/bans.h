#pragma once
#include <string>

#include "engine/routine.h"
#include "iam/api/banning/v1/events.pb.h"
#include "localportal/accounts/accounts.h"

namespace localportal {

// What moderators keep players from, for a time: "game:veltra", "game:parchis", "chat:veltra". The player hears at once
// when a ban begins or ends.
class Bans : public engine::Owner {
 public:
  using Ban = iam::api::banning::v1::Ban;

  explicit Bans(Portal& portal);

  std::string Impose(int64_t player, const std::string& resource, int64_t seconds, const std::string& reason = {});
  void Lift(const std::string& id);
  // Those in force, of one resource or of all.
  std::vector<Ban> Of(int64_t player, const std::string& resource = {});
  // Neither the chat platform nor the portal (profile/chat_bans.h) forbids it.
  bool MayChat(int64_t player);

 private:
  engine::Routine AwaitEnds();

  Portal& m_portal;
  Database& m_database;
  bool m_isAwaiting = false;
};

}  // namespace localportal
