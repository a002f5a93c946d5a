#pragma once
#include <map>
#include <string>
#include <vector>

#include "localportal/liveops/bonuses.h"
#include "quillongames/api/liveops/liveops.pb.h"

namespace localportal {

// What live-ops shows to the players, from packed/liveops/*.textproto: lobby, popups and bonuses. The files hold what
// is the same for everybody; what differs from player to player is filled in here.
class LiveOpsContent {
 public:
  using Liveops = quillongames::api::liveops::Liveops;

  explicit LiveOpsContent(Portal& portal);

  // One record for each file, in the order of their names.
  std::vector<Liveops> For(const Account& player);
  // What is due at one decision point.
  Liveops For(const Account& player, const std::string& decisionPoint);

  // Another content in the place of the files, for tests.
  void Set(std::vector<Liveops> content) { m_content = std::move(content); }

 private:
  Portal& m_portal;
  std::vector<Liveops> m_content;
};

}  // namespace localportal
