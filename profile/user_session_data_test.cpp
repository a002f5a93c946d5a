#include "profile/user_session_data.h"

#include <gmock/gmock.h>

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "localportal/accounts/accounts.h"
#include "localportal/profile/chat_bans.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "quillongames/api/bazaar/bazaar.pb.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/registration.pb.h"
#include "quillongames/api/settings/settings.pb.h"
#include "quillongames/api/social/bans/bans.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace profile;
using engine::Result;
using testing::ElementsAre;
using testing::EndsWith;

namespace login = quillongames::api::login;

namespace {

struct SessionDataTest : stage::Story, engine::Owner {
  UserSessionData& Data() { return stage.Get<UserSessionData>(); }

  // The data as a sign-in that brought these records would fill it.
  template <class... Records>
  void SignInWith(const std::string& userId, const Records&... records) {
    login::LoginResponse response;
    response.set_token("t");
    response.set_id(userId);
    (response.add_data()->PackFrom(records), ...);
    Data().FillWithLoginData(net::ReadLogin(response, {}), response);
  }
  std::vector<std::string> Played() {
    std::vector<std::string> names;
    for (const auto& entry : Data().LastPlayedGames()) names.push_back(entry.Game + "/" + entry.InternalId);
    return names;
  }
  std::string GameAfter(int64_t chatBansAsked) {
    std::string heard;
    const auto& me = stage.Get<net::SessionService>().UserId();
    Data().GetBan(me, ChatBan::SCOPE_CHAT, {this, [&](const Result<std::optional<ChatBan>>& answer) {
                                              heard = !answer ? "failed" : answer.Data ? "banned" : "free";
                                            }});
    stage.Run(3_s);
    EXPECT_EQ(int64_t(stage.Portal().ArrivalsOf<rpc::SocialBans::UserBans>().size()), chatBansAsked);
    return heard;
  }
  ModerationBan Ban(const std::string& id, const std::string& resource, int64_t seconds) {
    ModerationBan ban;
    ban.set_id(id);
    ban.set_resource_id(resource);
    ban.mutable_duration()->set_seconds(seconds);
    const auto now = std::chrono::floor<std::chrono::seconds>(stage.Loop().Utc()).time_since_epoch();
    ban.mutable_create_time()->set_seconds(now.count());
    return ban;
  }
};

}  // namespace

TEST_F(SessionDataTest, ASignInOnThePortalFillsWhatScreensRead) {
  const auto event = stage::SignIn(stage);
  EXPECT_EQ(Data().Chips, 10'000);
  EXPECT_EQ(Data().Language, "en");
  EXPECT_EQ(Data().Gender, UserGender::Invalid);
  EXPECT_THAT(Data().UserAvatar, EndsWith("=sd"));
  EXPECT_THAT(Data().UserAvatarHD(), EndsWith("=hd"));
  EXPECT_GT(Data().GetConversionReward(UserSessionData::LOGINTYPE_VJ), 0);
  EXPECT_GT(Data().GetConversionReward(UserSessionData::LOGINTYPE_FB), 0);
  EXPECT_TRUE(Data().UserLinks.empty());
}

TEST_F(SessionDataTest, RecordsOfASignInAreReadAndMissingOnesGiveDefaults) {
  quillongames::api::profile::User user;
  user.set_gender("m");
  user.set_lang("it");
  quillongames::api::bazaar::Avatar avatar;
  avatar.set_url("http://a/x?size=sd&small=sd");
  login::UserLinks links;
  (*links.mutable_links())["google"] = "g1";
  (*links.mutable_links())["twitter"] = "t1";
  login::ResourcesForGuestUserConversions rewards;
  auto& google = *rewards.add_conversions();
  google.set_guest_conversion_type(login::GUEST_CONVERSION_GOOGLE);
  google.mutable_resource()->set_amount(300);
  SignInWith("7", user, avatar, links, rewards);
  EXPECT_EQ(Data().Gender, UserGender::Male);
  EXPECT_EQ(Data().Language, "it");
  EXPECT_EQ(Data().UserAvatarMaxi(), "http://a/x?size=maxi&small=maxi");
  EXPECT_THAT(Data().UserLinks, ElementsAre(testing::Pair(UserLinkPlatforms::Google, "g1")));
  EXPECT_EQ(Data().GetConversionReward("Google"), 300);

  SignInWith("7");
  EXPECT_EQ(Data().Gender, UserGender::Invalid);
  EXPECT_EQ(Data().Language, "EN");
  EXPECT_EQ(Data().UserAvatarHD(), "");
  EXPECT_EQ(Data().Chips, 0);
  EXPECT_EQ(Data().GetConversionReward("Google"), 0) << "this player is no guest any more";
}

TEST_F(SessionDataTest, EightGamesAreRememberedAcrossStarts) {
  for (int i = 1; i <= 9; ++i) Data().SetGamePlayed("Slots", std::to_string(i), false);
  Data().SetGamePlayed("Slots", "5", true);
  const auto expected =
      ElementsAre("Slots/2", "Slots/3", "Slots/4", "Slots/5", "Slots/6", "Slots/7", "Slots/8", "Slots/9");
  EXPECT_THAT(Played(), expected);
  stage.Restart();
  EXPECT_THAT(Played(), expected);
}

TEST_F(SessionDataTest, GamesFollowThePlayerToAnotherDevice) {
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.SetPassword(accounts.Create("ana", false).Id, "hunter22");
  const auto signIn = [&] {
    stage.Get<net::LoginService>().LoginVeltrajuegos("ana", "hunter22", {});
    stage.RunUntil([&] { return stage.Get<net::SessionService>().Username() == "ana"; });
    stage.RunUntil([&] { return !stage.Get<core::PlayerPrefService>().IsReading(); });
  };
  signIn();
  Data().SetGamePlayed("Rummy", "rummy", true);
  stage.Run(0.1_s);
  stage.ChangeDevice();
  EXPECT_THAT(Played(), ElementsAre());
  signIn();
  EXPECT_THAT(Played(), ElementsAre("Rummy/rummy"));
}

TEST_F(SessionDataTest, RecordsOfOlderVersionsAndDamagedOnesDoNoHarm) {
  const auto store = [&](const char* record) {
    stage.Get<core::PlayerPrefService>().SetString("lastplayedgames", record);
  };
  store(R"({"Games":[{"Game":"Roulette","InternalId":"old","Id":0,"Timestamp":637000000000000000}]})");
  EXPECT_THAT(Played(), ElementsAre("Roulette/jogo-ruleta_vj"));
  Data().SetGamePlayed("Roulette", "old", true);
  EXPECT_THAT(Played(), ElementsAre("Roulette/jogo-ruleta_vj"));
  store("{broken");
  EXPECT_THAT(Played(), ElementsAre());
}

TEST_F(SessionDataTest, AChatBanIsAskedForOnceAndAgainOnlyAfterAFailure) {
  const std::string me = stage::SignIn(stage).UserId;
  quillongames::api::social::bans::Ban ban;
  ban.set_scope(ChatBan::SCOPE_CHAT);
  ban.mutable_until()->set_seconds(std::chrono::system_clock::to_time_t(stage.Loop().Utc()) + 60);
  stage.Portal().Get<localportal::ChatBans>().Of[me] = {ban};
  stage.Portal().Switches().Fail(rpc::SocialBans::UserBans::Path, engine::Status::NotFound);
  EXPECT_EQ(GameAfter(1), "failed");
  EXPECT_EQ(GameAfter(2), "banned");
  EXPECT_EQ(GameAfter(2), "banned");
  stage.Run(60_s);
  EXPECT_EQ(GameAfter(2), "free");
}

TEST_F(SessionDataTest, AKickHoldsUntilItEnds) {
  Data().AddMbaaSBan(Ban("A", "GAME:Parchis", 100));
  auto later = Ban("b", "game:veltra", 50);
  later.mutable_create_time()->set_seconds(later.create_time().seconds() + 86'400);  // the device's clock is slow
  Data().AddMbaaSBan(later);
  Data().AddMbaaSBan(Ban("c", "chat:veltra", 315'576'000'000));  // ten thousand years
  EXPECT_EQ(Data().GetMbaaSKicked("Parcheesi")->id(), "a");
  EXPECT_EQ(Data().GetMbaaSKicked("rummy")->id(), "b");
  EXPECT_EQ(Data().GetMbaaSBanFromChat("rummy")->id(), "c");
  EXPECT_FALSE(Data().GetMbaaSMute("rummy"));
  Data().AddMbaaSBan(Ban("d", "game:poker", 200));
  for (const char* name : {"poker", "PokerTexasHoldem", "vj_poker_texas"})
    EXPECT_EQ(Data().GetMbaaSKicked(name)->id(), "d") << name;
  stage.Run(49.5_s);
  EXPECT_FALSE(Data().GetMbaaSKicked("rummy"));
  EXPECT_TRUE(Data().GetMbaaSKicked("Parcheesi"));
  Data().RemoveMbaaSBan(Ban("a", {}, 0));
  EXPECT_FALSE(Data().GetMbaaSKicked("Parcheesi"));
}

TEST_F(SessionDataTest, AnotherUserInheritsNoBansAndNoRights) {
  SignInWith("7");
  Data().IsAdmin = true;
  Data().AddMbaaSBan(Ban("a", "game:veltra", 100));
  SignInWith("7");
  EXPECT_TRUE(Data().IsAdmin && Data().GetMbaaSKicked("rummy"));
  SignInWith("8");
  EXPECT_FALSE(Data().IsAdmin || Data().GetMbaaSKicked("rummy"));
}
