// The stand-ins behave as the companies' kits do: what is built on them is tested with them.
#include <gmock/gmock.h>

#include "engine/doors/local_notifications.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/doors/sign_in.h"
#include "engine/doors/store.h"
#include "engine/doors/web_view.h"
#include "stage/stage.h"

using engine::Nothing;
using engine::Result;
using engine::Status;
using testing::ElementsAre;
using namespace stage::literals;

namespace {
struct Listener : engine::Owner {
  std::vector<std::string> Heard;
  engine::Reply<Nothing> Reply() {
    return {this, [this](const Result<Nothing>& answer) { Heard.push_back(answer ? "ok" : answer.Error); }};
  }
};
}  // namespace

STORY(Store, DeliversAPurchaseAgainUntilItIsConfirmed) {
  Listener you;
  auto& store = stage.Get<engine::Store>();
  auto& script = stage.Get<engine::PlayStore>();
  std::vector<std::string> transactions;
  store.OnPurchase(&you,
                   [&](const engine::StorePurchase& purchase) { transactions.push_back(purchase.TransactionId); });
  store.OnFailure(&you, [&](const std::string& item, engine::StoreFailure why) {
    you.Heard.push_back(item + " " + std::string(NameOf(why)));
  });
  script.RefuseStart("NoProductsAvailable");
  store.Start({"chips"}, you.Reply());
  script.RefuseStart("");
  store.Start({"chips"}, you.Reply());
  store.Buy("gold", "");
  script.FailNext(engine::StoreFailure::UserCancelled);
  store.Buy("chips", "");
  EXPECT_THAT(you.Heard, ElementsAre("NoProductsAvailable", "ok", "gold ProductUnavailable", "chips UserCancelled"));

  script.HoldPurchases();
  store.Buy("chips", "payload");
  EXPECT_TRUE(transactions.empty());
  script.Deliver();
  store.Start({}, {});
  ASSERT_EQ(transactions.size(), 2U);
  EXPECT_EQ(transactions[0], transactions[1]);
  store.Confirm(transactions[0]);
  EXPECT_TRUE(script.Unconfirmed().empty());
}

STORY(RewardedAds, PlayByThemselvesOrByTheScript) {
  Listener you;
  auto& ads = stage.Get<engine::RewardedAds>();
  using Moment = engine::RewardedAds::Moment;
  std::vector<Moment> moments;
  ads.OnNotice(&you, [&](const auto& notice) { moments.push_back(notice.What); });
  ads.Start();
  ads.Load("unit");
  EXPECT_TRUE(ads.IsReady("unit"));
  ads.Show("unit", "watch_videos");
  stage.Run(4_s);
  EXPECT_THAT(moments, ElementsAre(Moment::Loaded, Moment::Displayed, Moment::Rewarded, Moment::Hidden));
  EXPECT_FALSE(ads.IsReady("unit"));

  moments.clear();
  auto& script = stage.Get<engine::PlayRewardedAds>();
  script.Script();
  ads.Show("unit", "watch_videos");
  stage.Run(4_s);
  EXPECT_TRUE(moments.empty());
  script.Tell(Moment::Hidden);
  script.Tell(Moment::Rewarded);
  EXPECT_THAT(moments, ElementsAre(Moment::Hidden, Moment::Rewarded));
}

STORY(SignInDoors, AnswerAsTheyAreTold) {
  Listener you;
  auto& facebook = stage.Get<engine::PlayFacebook>();
  facebook.Be({"7", "Ana", "ana@example.com", "t"});
  const auto ask = [&](engine::SignInDoor& door) {
    door.SignIn({"email"}, {&you, [&](const Result<engine::Identity>& answer) {
                              you.Heard.push_back(answer ? answer.Data.UserId : std::string(NameOf(answer.Code)));
                            }});
  };
  facebook.AnswerNext(Status::Cancelled);
  ask(stage.Get<engine::FacebookDoor>());
  EXPECT_FALSE(facebook.Current());
  ask(facebook);
  ask(stage.Get<engine::AppleDoor>());
  EXPECT_THAT(you.Heard, ElementsAre("Cancelled", "7", "Unimplemented"));
  EXPECT_THAT(facebook.Calls(), ElementsAre("SignIn email", "SignIn email"));
  facebook.SignOut();
  EXPECT_FALSE(facebook.Current());
}

STORY(LocalNotifications, ReplaceTheirOlderSelvesAndComeInTime) {
  auto& notifications = stage.Get<engine::LocalNotifications>();
  auto& script = stage.Get<engine::PlayLocalNotifications>();
  const auto in = [&](int seconds) { return stage.Loop().Utc() + std::chrono::seconds(seconds); };
  notifications.Schedule({.Id = 1, .Title = "old", .At = in(5)});
  notifications.Schedule({.Id = 1, .Title = "new", .At = in(60)});
  stage.Run(10_s);
  EXPECT_TRUE(script.Shown().empty());
  stage.Run(51_s);
  EXPECT_EQ(script.Shown().at(1).Title, "new");
  EXPECT_TRUE(script.Scheduled().empty());
}

STORY(WebView, OpensWebPagesOnly) {
  Listener you;
  auto& view = stage.Get<engine::WebView>();
  view.OnFinished(&you, [&](int status) { you.Heard.push_back(std::to_string(status)); });
  EXPECT_FALSE(view.Load("file:///etc/passwd"));
  EXPECT_TRUE(view.Load("https://example.com"));
  EXPECT_TRUE(you.Heard.empty());
  stage.Run(0.1_s);
  EXPECT_THAT(you.Heard, ElementsAre("200"));
}
