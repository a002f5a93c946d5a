#include <gmock/gmock.h>

#include <random>

#include "friends/on_stage.h"
#include "localportal/social/presence.h"
#include "net/lower.h"
#include "stage/bad_line.h"
#include "stage/endurance.h"

using namespace stage::literals;
using localportal::Presence;

namespace {

// Friends come, go, ask and invite while the line goes bad again and again.
struct Endurance_Friends : friends::FriendsStory {
  const std::vector<std::string> Cast = {"pili", "marco", "carmen", "joao", "amelie", "thiago"};

  std::string Known() {
    std::string known;
    for (const auto& one : Session().GetFriends())
      known += one.Username + (one.IsOnline() ? " " + one.UserActivity.group_id() : "") + "; ";
    known += "asked by:";
    auto requests = NamesOf(Session().GetFriendRequests());
    std::ranges::sort(requests);
    for (const auto& name : requests) known += " " + name;
    return known;
  }
  std::string True() {
    std::map<std::string, std::string> friends;
    std::set<std::string> requests;
    for (const auto& one : Cast) {
      const auto& who = People().Named(one);
      const auto place = People().WhereIs(who.Id);
      if (Graph().AreFriends(Me(), who.Id))
        friends[net::Lower(who.Username)] = who.Username + (place ? " " + place->Table : "");
    }
    for (const int64_t id : Graph().WhoAsked(Me())) requests.insert(People().Find(id)->Username);
    std::string all;
    for (const auto& [_, one] : friends) all += one + "; ";
    all += "asked by:";
    for (const auto& name : requests) all += " " + name;
    return all;
  }
};

}  // namespace

TEST_F(Endurance_Friends, NothingIsLostWhateverTheLineDoes) {
  stage::BadLine line(stage.Portal().Port());
  stage.Device().Settings["portal"] = line.Address();
  stage.Device().Settings["silence-ms"] = "1000";
  stage.Restart();
  std::mt19937 dice(stage::Endurance::Seed());
  const auto roll = [&](size_t sides) { return size_t(dice() % sides); };
  Enter(roll(2) == 1);

  const auto something = [&] {
    const int64_t who = Id(Cast[roll(Cast.size())]);
    switch (roll(5)) {
      case 0:
        return void(Graph().Ask(who, Me()));
      case 1:
        return void(Graph().Accept(Me(), who));
      case 2:
        if (Graph().AreFriends(who, Me())) Graph().End(who, Me());  // no event tells of a request that is taken back
        return;
      case 3:
        return void(People().Go(who, {.Game = "rummy", .Table = "table-" + std::to_string(roll(3))}));
      default:
        return People().GoOffline(who);
    }
  };
  for (int outage = 0; outage < stage::Endurance::Times(20); ++outage) {
    const size_t how = roll(5);
    SCOPED_TRACE("outage " + std::to_string(outage) + ", kind " + std::to_string(how));
    something();
    if (how == 0) stage.Portal().Stop();
    if (how == 1) line.Cut();
    if (how == 2) line.Silence();
    if (how == 3) line.Lose();
    if (how == 4) stage.Portal().CutStreams({}, engine::Status::Unavailable);
    for (size_t i = roll(4); i > 0; --i) {
      something();
      stage.Run({0.1 * double(roll(30))});
    }
    if (how == 0) stage.Portal().Start();

    // A friend who invites now or has done so meanwhile is heard in the end.
    const std::string& host = Cast[roll(Cast.size())];
    Presence::Invitation invitation;
    invitation.set_game_id("Rummy");
    const std::string table = "seat-" + std::to_string(outage);
    invitation.set_group_id(table);
    const bool isInvited = !stage.Portal().Get<Presence>().Invite(Id(host), Me(), invitation).Refused();
    ASSERT_TRUE(stage.RunUntil([&] {
      return Session().IsReady() && Known() == True() && stage.Portal().Get<Presence>().IsOnline(Me()) &&
             (!isInvited ||
              std::ranges::count(Session().GetInvitations(), table, &friends::FriendsActivityInvitationModel::GroupId));
    })) << Known()
        << "\n"
        << True();
  }
}
