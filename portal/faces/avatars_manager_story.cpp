#include "portal/faces/avatars_manager.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/analytics.h"
#include "localportal/http.h"
#include "shell/portal_events.h"
#include "stage/stage.h"

using namespace stage::literals;
using portal::AvatarsManager;
using shell::AvatarDisplay;

namespace {

struct Screen : engine::Owner {
  int Pictures = 0, Failures = 0;
  engine::Reply<QImage> Wants() {
    return {this, [this](const engine::Result<QImage>& answer) { answer ? ++Pictures : ++Failures; }};
  }
};

}  // namespace

TEST(AvatarUrl, ComesInEverySizeFromOneAddress) {
  const std::vector<std::tuple<const char*, AvatarDisplay, const char*>> cases = {
      {"http://a/x?size=sd", AvatarDisplay::MAXI, "http://a/x?size=maxi"},
      {"http://a/sd/x.png", AvatarDisplay::ROOMS, "http://a/cu-md/x.png"},
      {"http://a/{0}/x", AvatarDisplay::SD, "http://a/sd/x"},
      {"http://a/{0}/x", AvatarDisplay::HD, "http://a/sd/x"},
  };
  for (const auto& [url, display, wanted] : cases) EXPECT_EQ(AvatarsManager::FormatAvatarUrl(url, display), wanted);
}

STORY(Avatars, AreFetchedOnceAndKeptUntilTheSessionEnds) {
  auto& avatars = stage.Get<AvatarsManager>();
  const std::string address = stage.Portal().Get<localportal::Http>().Address() + "/";
  Screen one, other;
  avatars.LoadAvatar("ana", address + "art/face1.png", AvatarDisplay::SD, one.Wants());
  avatars.LoadAvatar("ana", address + "art/face1.png", AvatarDisplay::HD, other.Wants());
  ASSERT_TRUE(stage.RunUntil([&] { return one.Pictures == 1 && other.Pictures == 1; }));
  avatars.LoadAvatar("ana", address + "art/face1.png", AvatarDisplay::SD, one.Wants());
  EXPECT_EQ(one.Pictures, 2) << "at once";

  for (int i = 0; i < 3; ++i) {
    avatars.LoadAvatar("bea", address + "nobody", AvatarDisplay::SD, one.Wants());
    stage.RunUntil([&] { return one.Failures == i + 1; });
  }
  avatars.LoadAvatar("bea", address + "art/face2.png", AvatarDisplay::SD, one.Wants());
  EXPECT_EQ(one.Failures, 4) << "she is left alone for a while";
  stage.Run(61_s);
  avatars.LoadAvatar("bea", address + "art/face2.png", AvatarDisplay::SD, one.Wants());
  ASSERT_TRUE(stage.RunUntil([&] { return one.Pictures == 3; }));

  // One that comes but can't be shown is reported, unlike one that isn't there.
  auto& analytics = stage.Get<engine::PlayEngineAnalytics>();
  EXPECT_FALSE(analytics.WasAsked("CustomEvent image-red-question-mark"));
  stage.Portal().Get<localportal::Http>().Serve("/torn", "GIF");
  avatars.LoadAvatar("eva", address + "torn", AvatarDisplay::SD, one.Wants());
  stage.RunUntil([&] { return one.Failures == 5; });
  EXPECT_TRUE(analytics.WasAsked("CustomEvent image-red-question-mark"));

  stage.Get<core::UiBus>().Send(shell::OnSessionFinished{});
  avatars.LoadAvatar("ana", address + "art/face1.png", AvatarDisplay::SD, one.Wants());
  EXPECT_EQ(one.Pictures, 3);
  EXPECT_TRUE(stage.RunUntil([&] { return one.Pictures == 4; }));
}
