#include "liveops/live_ops_service.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include <QtCore/QBuffer>

#include "engine/device.h"
#include "localportal/http.h"
#include "net/login_event.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace liveops;
using engine::Result;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

api::Liveops Parsed(const std::string& text) {
  api::Liveops liveops;
  if (!google::protobuf::TextFormat::ParseFromString(text, &liveops)) throw std::runtime_error(text);
  return liveops;
}
// What a decision point holds: operations in protobuf's text form.
std::string At(const std::string& decisionPoint, const std::string& operations) {
  return "ops { key: '" + decisionPoint + "' value { " + operations + " } } ";
}
std::string Wheel(int prize) {
  return "operations { show_roulette { values { economic_resource { amount: " + std::to_string(prize) + " } } } } ";
}
std::string Lobby(const std::string& content) {
  return At("OnLobby", "operations { show_lobby { main_lobby { " + content + " } } }");
}

struct LiveOpsTest : stage::Story, engine::Owner {
  LiveOpsService& Live() { return stage.Get<LiveOpsService>(); }
  void Set(std::initializer_list<std::string> results) {
    std::vector<api::Liveops> parsed;
    for (const auto& text : results) parsed.push_back(Parsed(text));
    Live().SetLiveops(parsed);
  }
};

}  // namespace

TEST_F(LiveOpsTest, TheFirstOrTheLastCountsInTheOrderOfArrival) {
  Set({At("OnLogin", Wheel(1)) + Lobby("presence { feature_id: 'a' }") +
           At("OnShowIAP", "operations { show_iap_popup { title: 'a' } }"),
       At("OnLogin", Wheel(2) + Wheel(3)) + At("OnLobby", Wheel(9)) +
           At("Elsewhere",
              "operations { show_lobby { main_lobby { presence { feature_id: 'b' } } } }"
              "operations { show_iap_popup { title: 'b' } } operations { show_lobby { custom_lobby {} } }")});
  EXPECT_EQ(Live().GetBonusData()->WonPrize->Value, 3);
  EXPECT_EQ(Live().GetPresence()->feature_id(), "b");
  EXPECT_EQ(Live().GetIAPPopUpInfo()->title(), "a");
  EXPECT_EQ(Live().OperationsByDecisionPoint().at("OnLogin").size(), 3u);
}

TEST_F(LiveOpsTest, ADecisionPointNamedTwiceKeepsItsPlaceAndTakesTheLaterOperations) {
  Set({At("Z", "operations { show_iap_popup { title: 'old' } }") +
       At("A", "operations { show_iap_popup { title: 'a' } }") +
       At("Z", "operations { show_iap_popup { title: 'new' } }")});
  EXPECT_EQ(Live().GetIAPPopUpInfo()->title(), "new");
}

TEST_F(LiveOpsTest, TheLobbyTellsItsParts) {
  Set(
      {Lobby("elements { badge: LOBBY_ELEMENT_BADGE_NONE op { open_game { game { internal_id: '12' } } } }"
             "elements { badge: LOBBY_ELEMENT_BADGE_NONE op { open_game { game { internal_id: '12a' } } } }"
             "elements { badge: LOBBY_ELEMENT_BADGE_FEATURED op { open_game { game { internal_id: '13' } } } }"
             "elements { badge: LOBBY_ELEMENT_BADGE_NEW op { open_game { game { internal_id: '14' } } } }"
             "elements { op { show_lobby { custom_lobby { game_type: GAME_TYPE_OTHERS set { badge: 5 } } } } }"
             "bottom_bar { bottom_bar_element { title_key: 'A' } bottom_bar_element { title_key: 'HOURLY_BONUS' }"
             "  bottom_bar_element { title_key: 'hourly_bonus' operation { show_leaderboard { prefixes: 'p' } } } }"
             "carousel { banners { title_key: 'T' operation { open_url_link {} } } banners {} }"
             "game_categories { game_categories { game_type: GAME_TYPE_RUMMY } }")});
  EXPECT_THAT(Live().GetFeaturedSlots(), ElementsAre(12));
  EXPECT_THAT(Live().GetNewGames(), ElementsAre(14));
  EXPECT_EQ(Live().GetCustomLobby(api::GAME_TYPE_OTHERS)->set_size(), 1);
  EXPECT_FALSE(Live().GetCustomLobby(api::GAME_TYPE_SLOTS));
  ASSERT_EQ(Live().GetBottomBar().size(), 2u);
  EXPECT_EQ(Live().GetBottomBar()[1]->title_key(), "hourly_bonus");
  EXPECT_THAT(Live().GetLeaderboards()->prefixes(), ElementsAre("p"));
  EXPECT_EQ(Live().GetCarousel()[0].Action, ClickAction::LoadCustomerSupport);
  EXPECT_EQ(Live().GetCarousel()[1].Action, ClickAction::None);
  EXPECT_THAT(Live().GetGameCategories(), ElementsAre(api::GAME_TYPE_RUMMY));
}

TEST_F(LiveOpsTest, WithoutContentThereIsNothing) {
  EXPECT_FALSE(Live().GetMainLobby() || Live().GetIAPPopUpInfo() || Live().GetBonusData() || Live().GetVideoAdPopup());
  EXPECT_THAT(Live().GetBottomBar(), IsEmpty());
  EXPECT_FALSE(Live().CheckDecissionPoints("OnLobby"));
}

TEST_F(LiveOpsTest, ARatingIsAllowedWhereTheFirstResultSaysSo) {
  const std::string rating = "operations { show_app_rating_popup {} }";
  Set({At("AfterPayment", rating) + At("OnLobby", Wheel(1)), At("OnLobby", rating)});
  EXPECT_TRUE(Live().CheckDecissionPoints("AfterPayment"));
  EXPECT_FALSE(Live().CheckDecissionPoints("OnLobby"));
}

TEST_F(LiveOpsTest, ARefreshAnswersWithABonusIfItKnowsTheDecisionPoint) {
  EXPECT_EQ(Live().GetBonusData(Parsed(At("OnLogin", "") + At("OnLobby", Wheel(5))))->WonPrize->Value, 5);
  EXPECT_FALSE(Live().GetBonusData(Parsed(At("OnLobby", Wheel(5)))));
}

TEST_F(LiveOpsTest, AVideoForTheStakeIsRenewed) {
  const auto video = [](const std::string& game, int amount) {
    return "operations { watch_video_to_play { game_type: " + game +
           " economic_resource { amount: " + std::to_string(amount) + " } } }";
  };
  const auto amount = [&] { return Live().GetWatchVideoToPlay(api::GAME_TYPE_RUMMY)->economic_resource().amount(); };
  Set({At("OnOpenGame", video("GAME_TYPE_RUMMY", 1) + video("GAME_TYPE_TUTE", 2))});
  const auto queued = Live().OperationsByDecisionPoint().at("OnOpenGame")[0];
  api::WatchVideoToPlay offer;
  offer.set_game_type(api::GAME_TYPE_RUMMY);
  offer.mutable_economic_resource()->set_amount(3);
  Live().RefreshWatchVideoToPlay(api::GAME_TYPE_RUMMY, offer);
  EXPECT_EQ(amount(), 3);
  EXPECT_EQ(queued->watch_video_to_play().economic_resource().amount(), 3) << "queues see it, too";

  Live().RefreshWatchVideoToPlay(Parsed(At("x", video("GAME_TYPE_RUMMY", 4))).ops(0).value());
  EXPECT_EQ(amount(), 4);
  EXPECT_FALSE(Live().GetWatchVideoToPlay(api::GAME_TYPE_TUTE));
  EXPECT_EQ(queued->watch_video_to_play().economic_resource().amount(), 3);
}

TEST_F(LiveOpsTest, WhoHoldsContentKeepsItBeyondTheNextSignIn) {
  Set({Lobby("presence { feature_id: 'old' } bottom_bar { bottom_bar_element { title_key: 'old' } }")});
  const auto presence = Live().GetPresence();
  const auto bar = Live().GetBottomBar();
  Set({Lobby("presence { feature_id: 'new' }")});
  EXPECT_EQ(presence->feature_id(), "old");
  EXPECT_EQ(bar[0]->title_key(), "old");
  EXPECT_EQ(Live().GetPresence()->feature_id(), "new");
}

TEST_F(LiveOpsTest, ACountdownIsOneForAllAndGoesOnByItself) {
  Set(
      {Lobby("bottom_bar { bottom_bar_element { title_key: 'A' behaviour { recurrent_timer {"
             "frequency { seconds: 3600 } remaining { seconds: 60 } } } } }")});
  stage.Run(20_s);
  const auto& timer = Live().GetBottomBar()[0]->behaviour().recurrent_timer();
  const Countdown bar = Live().CountdownOf(timer), shop = Live().CountdownOf(timer);
  EXPECT_EQ(bar.SecondsLeft(), 40);
  stage.Loop().SetTimeScale(0);
  stage.Run(40_s);
  EXPECT_TRUE(bar.IsOver());
  shop.Restart();
  EXPECT_EQ(bar.SecondsLeft(), 3600);
  Set({});
  EXPECT_EQ(bar.SecondsLeft(), 3600);
}

TEST_F(LiveOpsTest, PopupPicturesWaitInTheCacheAndOnlyWebAddressesAreAsked) {
  QByteArray png;
  QBuffer buffer(&png);
  buffer.open(QIODevice::WriteOnly);
  QImage(3, 2, QImage::Format_ARGB32).save(&buffer, "PNG");
  auto& http = stage.Portal().Get<localportal::Http>();
  http.Serve("/party.png", png.toStdString(), "image/png");
  http.Serve("/text.png", "no picture", "image/png");
  const auto popup = [](const std::string& url) {
    return "operations { show_popup { background { url: '" + url + "' } } }";
  };
  const std::string party = http.Address() + "/party.png", text = http.Address() + "/text.png";
  Set({At("OnLobby", popup(party) + popup(party) + popup(text) + popup("file:///etc/hostname") +
                         popup("AlternateDefaultPopupScene"))});
  stage.Run(0.5_s);
  EXPECT_EQ(Live().GetCachedTexture(party).size(), QSize(3, 2));
  EXPECT_TRUE(Live().GetCachedTexture(text).isNull());
  EXPECT_TRUE(Live().GetCachedTexture("file:///etc/hostname").isNull());
  EXPECT_EQ(http.RequestsOf("/party.png").size(), 1u);
}

TEST_F(LiveOpsTest, ASignInBringsTheContentAndOneWithoutEmptiesIt) {
  std::vector<size_t> told;
  Live().OnNewLiveopsProcessed(this, [&](const auto& operations) { told.push_back(operations.size()); });
  stage::SignIn(stage);
  EXPECT_TRUE(Live().GetMainLobby());
  net::AdoptLogin(
      [] {
        quillongames::api::login::LoginResponse answer;
        answer.set_token("t");
        return answer;
      }(),
      {}, {});
  EXPECT_FALSE(Live().GetMainLobby());
  ASSERT_EQ(told.size(), 2u);
  EXPECT_GT(told[0], 0u);
  EXPECT_EQ(told[1], 0u);
}

TEST_F(LiveOpsTest, ARefreshCarriesTheSessionAndTheDecisionPoint) {
  const auto me = stage::SignIn(stage);
  std::vector<std::string> heard;
  const auto ask = [&] {
    Live().Refresh<api::OnOfferButton>({this, [&](const OnSendRefreshResponse& answer) {
                                          heard.push_back(answer ? answer.Data.liveops().ops(0).key() : answer.Error);
                                        }});
    stage.Run(0.1_s);
  };
  ask();
  stage.Portal().Switches().Fail(rpc::LiveOps::Refresh::Path, engine::Status::NotFound, 1, "gone");
  ask();
  EXPECT_THAT(heard, ElementsAre("OnOfferButton", HasSubstr("gone")));

  const auto sent = stage.Portal().ArrivalsOf<rpc::LiveOps::Refresh>().at(0);
  const auto request = sent.As<api::RefreshRequest>();
  EXPECT_EQ(sent.Who.Token(), me.Token);
  EXPECT_NE(sent.Who.Entry("x-session-id"), "");
  EXPECT_EQ(sent.Who.Entry("x-sharding-key"), "");
  EXPECT_EQ(request.user_id(), me.UserId);
  EXPECT_TRUE(request.decision_point().has_on_offer_button());
  EXPECT_EQ(request.environment().device_id(), stage.Get<engine::Device>().Id());
}
