// Company at the slots: friends on the social network, to whom gifts can be sent, and the best players.
#include <algorithm>

#include "localportal/klavion/gifts.h"
#include "localportal/klavion/levels.h"
#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"

namespace localportal {
namespace {

using Json = Klavion::Json;
using Form = Klavion::Form;

// Each has come as far as suits them.
int64_t LevelOf(const Resident& one) { return 3 + int64_t(30 * one.Has.Skill) + one.Id % 7; }

struct Company {
  Portal& Of;

  Json Person(const Account& who, const std::string& socialId, int64_t level, bool mayGetOne) const {
    return {{"SocialNetworkUserId", socialId}, {"Name", who.Username},
            {"GiftBackAllowed", mayGetOne},    {"IsAppUser", true},
            {"PicUrl", AvatarOf(Of, who)},     {"CurrentLevel", std::to_string(level)}};
  }
  Json Friends(const Account& who) const {
    Json friends = Json::array();
    const auto hadOne = Of.Get<SlotsGifts>().SentToday(who);
    for (const Resident& one : Of.Get<Residents>().All())
      if (!one.Facebook.empty())
        friends.push_back(Person(*Of.Get<Accounts>().Find(one.Id), one.Facebook, LevelOf(one),
                                 !std::ranges::count(hadOne, one.Facebook)));
    return friends;
  }
  Json Everybody(const Account& who) const {
    Json all = Json::array();
    for (const Resident& one : Of.Get<Residents>().All())
      all.push_back(Person(*Of.Get<Accounts>().Find(one.Id), one.Facebook, LevelOf(one), false));
    auto& levels = Of.Get<SlotsLevels>();
    all.push_back(Person(who, {}, levels.Of(who.Id).Number, false));
    for (const auto& row : Of.Get<Database>().Ask(
             "SELECT account FROM slots_levels WHERE account <> ? ORDER BY experience DESC LIMIT 100", {who.Id}))
      if (const auto other = Of.Get<Accounts>().Find(row.Int(0)))
        all.push_back(Person(*other, {}, levels.Of(other->Id).Number, false));
    return all;
  }
};

std::vector<std::string> Listed(const std::string& names) {
  std::vector<std::string> list;
  for (size_t start = 0; start <= names.size();) {
    const size_t end = std::min(names.find(',', start), names.size());
    if (end > start) list.push_back(names.substr(start, end - start));
    start = end + 1;
  }
  return list;
}

const Serves slotsFriends([](Portal& portal) {
  auto& platform = portal.Get<Klavion>();
  auto& gifts = portal.Get<SlotsGifts>();
  const Company company{portal};
  platform.On("/Gift/GetFriendsList/", [company](const Account& who, const Form&) -> Json {
    return {{"ResultCode", 0}, {"FriendsData", company.Friends(who)}};
  });
  platform.On("/Gift/GetExcludedFriendsList/", [&gifts](const Account& who, const Form&) -> Json {
    return {{"ResultCode", 0}, {"GiftedUsers", gifts.SentToday(who)}};
  });
  platform.On("/Gift/SendGifts/", [&gifts](const Account& who, const Form& form) -> Json {
    const int64_t kind = form.Number("giftType");
    if (kind != SlotsGifts::Chips && kind != SlotsGifts::FreeSpins) return Klavion::Refuse(Klavion::NotPossible);
    const auto gifted = gifts.Send(who, SlotsGifts::Kind(kind), Listed(form["receivingUserSocialIds"]));
    return {{"ResultCode", 0}, {"GiftedUsers", gifted}};
  });
  platform.On("/LeaderBoard/GetLeaderBoardInfo/", [company](const Account& who, const Form&) -> Json {
    return {{"ResultCode", 0}, {"FriendsData", company.Friends(who)}, {"GlobalsData", company.Everybody(who)}};
  });
});

}  // namespace
}  // namespace localportal
