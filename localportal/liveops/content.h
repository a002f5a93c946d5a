#pragma once
#include <functional>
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

  // A game of the lobby by any of its names: "vj_poker_texas", "PokerTexasHoldem" or "poker". Null if it
  // has no such game.
  const quillongames::api::liveops::Game* GameNamed(const std::string& name) const;

  static std::string TypeName(quillongames::api::liveops::GameType type);  // "PokerTexasHoldem"

  // Every message of a type in the content, however deep it lies.
  template <class Part>
  void Each(const std::function<void(const Part&)>& take) const {
    for (const auto& record : m_content)
      EachWithin(record, *Part::descriptor(), [&](const auto& part) { take(static_cast<const Part&>(part)); });
  }

  // Another content in the place of the files, for tests.
  void Set(std::vector<Liveops> content);

 private:
  static void EachWithin(const google::protobuf::Message& whole, const google::protobuf::Descriptor& type,
                         const std::function<void(const google::protobuf::Message&)>& take);

  Portal& m_portal;
  std::vector<Liveops> m_content;
  std::vector<quillongames::api::liveops::Game> m_games;  // each that is named anywhere
};

}  // namespace localportal
