#pragma once
#include <gtest/gtest.h>

#include "localportal/leaderboards/leaderboards.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "stage/peer.h"
#include "stage/town.h"

namespace localportal {

// A player who notes what they hear.
struct Guest {
  explicit Guest(stage::Town& town) : Guest(town, town.NewDevice()) {}
  Guest(stage::Town& town, const std::string& device) : Town(town), Peer(town.Portal().Address(), device, [] {}) {
    town.Settle();
  }
  const std::string& Id() const { return Peer.Id(); }

  template <class Request>
  Request About(const std::string& table) {
    Request request;
    request.set_group_id(table);
    request.set_player_id(Id());
    return request;
  }
  template <class Method>
  engine::Result<typename Method::Response> Call(const typename Method::Request& request) {
    engine::Result<typename Method::Response> result;
    Peer.Call<Method>(
        request, [&result](const auto& answer) { result = answer; }, 1);
    Town.Settle();
    return result;
  }
  engine::Result<group::JoinResponse> SitDown(const std::string& table, int seat = -1) {
    Peer.Watch<rpc::Grouping::Watch>(
        About<group::WatchRequest>(table),
        [this](const group::WatchResponse& pushed) { Heard.push_back(pushed.event()); },
        [this](engine::Status status) { Ended = status; });
    Town.Settle();
    auto request = About<group::JoinRequest>(table);
    request.set_position(uint32_t(std::max(seat, 0)));
    request.set_strict(seat >= 0);
    return Call<rpc::Grouping::Join>(request);
  }
  void Ready(const std::string& table) { Call<rpc::Grouping::Ready>(About<group::ReadyRequest>(table)); }

  template <class Event>
  std::vector<Event> All() const {
    std::vector<Event> found;
    for (const auto& any : Heard)
      if (Event event; any.UnpackTo(&event)) found.push_back(event);
    return found;
  }

  stage::Town& Town;
  stage::Peer Peer;
  std::vector<Any> Heard;
  std::optional<engine::Status> Ended;
};

class TablesTest : public testing::Test {
 protected:
  Tables& All() { return m_town.Portal().Get<Tables>(); }
  void Wake() { m_town.Portal().Get<Residents>().Wake(); }

  std::string Make(Guest& guest, const std::string& preset, bool isPrivate = false) {
    auto request = guest.About<group::CreateRequest>("table" + std::to_string(++m_made));
    request.set_game_id(preset.substr(0, preset.find(':')));
    request.mutable_options()->set_private_(isPrivate);
    (*request.mutable_meta())["room_id"] = preset;
    (*request.mutable_meta())["@room_id"] = "nowhere";  // is for the portal to say
    EXPECT_TRUE(guest.Call<rpc::Grouping::Create>(request).Ok);
    return request.group_id();
  }
  // They need not be friends for this.
  void Invite(const std::string& table, const std::vector<Guest*>& guests) {
    for (const auto* guest : guests) All().Find(table)->Admit(std::atoll(guest->Id().c_str()));
  }
  // At a private table for two.
  std::string Seated(Guest& maker, Guest& other) {
    const auto table = Make(maker, "highest:2-100", true);
    Invite(table, {&other});
    for (auto* guest : {&maker, &other}) {
      guest->SitDown(table);
      guest->Ready(table);
    }
    return table;
  }
  double WonToday(const Guest& guest, const std::string& game) {
    return m_town.Portal()
        .Get<Leaderboards>()
        .Of(guest.Id(), game, quillongames::api::leaderboard::TIME_FRAME_DAILY)
        .value();
  }
  static quillongames::api::game::ListGroupsRequest Search(const std::map<std::string, std::string>& meta) {
    quillongames::api::game::ListGroupsRequest request;
    request.set_game_id("highest");
    request.mutable_meta()->insert(meta.begin(), meta.end());
    return request;
  }

  stage::Town m_town;
  int m_made = 0;
};

}  // namespace localportal
