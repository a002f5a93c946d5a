#include <gmock/gmock.h>

#include "content/remote_service.h"
#include "core/scene_utils.h"
#include "engine/system.h"
#include "friends/presence_friend_service.h"
#include "friends/presence_session.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "portal/events.h"
#include "portal/hud/bars_on_stage.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_on_stage.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace portal;
using namespace stage::literals;
using core::SceneUtils;
using testing::ElementsAre;

namespace {

struct BottomBar : BarStory {
  void Open() { BarStory::Open(SceneUtils::BottomBarScene); }
  void OpenWithTwoRequests() {
    const auto me = std::stoll(stage::SignIn(stage).UserId);
    for (const char* resident : {"pili", "marco"})
      stage.Portal().Get<localportal::Friendships>().Ask(
          stage.Portal().Get<localportal::Residents>().Named(resident).Id, me);
    Open();
  }
  bool IsThere(const std::string& control) { return stage.Find(control) != nullptr; }
};

const std::string Friends = "title_key: 'BAR_FRIENDS' status: STATUS_ENABLED";
const std::string Shop =
    "title_key: 'BAR_MARKETPLACE' status: STATUS_ENABLED badge: 3 "
    "operation { open_url_link { url: 'https://veltra.example/dresses' } }";

}  // namespace

TEST_F(BottomBar, FillsFromLiveOps) {
  OpenWithTwoRequests();
  EXPECT_EQ(BadgeOf("BTN_BAR_FRIENDS"), "2");
  EXPECT_TRUE(IsThere("BTN_RankingScene"));
  EXPECT_FALSE(IsThere("BTN_TournamentsScene"));
  stage.Shot("Spanish");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.1_s);
  stage.Shot("German");

  FillBar({Friends, Shop, "title_key: 'TournamentsScene' status: STATUS_ENABLED"});
  EXPECT_EQ(BadgeOf("BTN_BAR_MARKETPLACE"), "3");
  EXPECT_FALSE(IsThere("BTN_RankingScene"));
  EXPECT_FALSE(IsThere("BTN_TournamentsScene"));  // none is on
  stage.Get<content::RemoteService>().ReadTournaments();
  EXPECT_TRUE(stage.RunUntil([&] { return IsThere("BTN_TournamentsScene"); }));
  FillBar({Friends, "title_key: 'BAR_MARKETPLACE' status: STATUS_DISABLED badge: 3"});
  EXPECT_FALSE(IsThere("BTN_BAR_MARKETPLACE"));

  Send(OnFriendRequestAction{});
  EXPECT_EQ(BadgeOf("BTN_BAR_FRIENDS"), "1");
  Send(OnFriendRequestAction{});
  Send(OnFriendRequestAction{});
  EXPECT_EQ(BadgeOf("BTN_BAR_FRIENDS"), "");
}

TEST_F(BottomBar, CountsWhoWantsToBeAFriend) {
  OpenWithTwoRequests();
  auto& friends = stage.Get<friends::PresenceSession>();
  stage.RunUntil([&] { return friends.GetFriendRequests().size() == 2; });
  EXPECT_EQ(BadgeOf("BTN_BAR_FRIENDS"), "2");
  for (const char* left : {"1", ""}) {
    stage.Get<friends::PresenceFriendService>().AcceptFriendRequest(friends.GetFriendRequests().front().UserId);
    stage.Run(0.5_s);
    EXPECT_EQ(BadgeOf("BTN_BAR_FRIENDS"), left);
  }
}

TEST_F(BottomBar, MakesRoomForAGame) {
  Open();
  Send(OnGameOpened{});
  stage.Run(0.3_s);
  stage.Shot("on its way");
  stage.Run(0.5_s);
  EXPECT_FALSE(IsThere("BTN_BAR_FRIENDS"));
  Send(OnGameClosed{});
  stage.Run(0.7_s);
  EXPECT_TRUE(IsThere("BTN_BAR_FRIENDS"));
  Send(OnSessionFinished{});
  stage.Run(0.7_s);
  EXPECT_FALSE(IsThere("BTN_BAR_FRIENDS"));
}

TEST_F(BottomBar, DoesWhatLiveOpsSaysOnceForTwoQuickTaps) {
  Open();
  FillBar({Shop});
  stage.Click("BTN_BAR_MARKETPLACE");
  stage.Click("BTN_BAR_MARKETPLACE");
  EXPECT_EQ(stage.Get<engine::System>().Opened().size(), 1u);
  stage.Run(0.6_s);
  stage.Click("BTN_BAR_MARKETPLACE");
  EXPECT_EQ(stage.Get<engine::System>().Opened().size(), 2u);

  // A prize to wear leads there too.
  stage.Run(0.6_s);
  stage.Get<telemetry::DeepLinkManager>();
  Send(telemetry::DeepLinkEvents::OnInternalDeepLink{"veltrajuegos://link?open=bazar"});
  stage.Run(0.2_s);
  EXPECT_EQ(stage.Get<engine::System>().Opened().size(), 3u);
}

TEST_F(BottomBar, CountsTheLettersOfTheTopBarOnceAMinute) {
  struct : engine::Owner {
  } topBar;
  std::vector<int> told;
  stage.Get<core::F7nBus>().On<OnUnreadMessage>(&topBar,
                                                [&](const OnUnreadMessage& event) { told.push_back(event.messages); });
  Open();
  for (int i = 0; i < 5; ++i) EnterLobby();  // from one game after the other
  const auto asked = [&] { return stage.Portal().ArrivalsOf<rpc::Messaging::CountUnreadMessages>().size(); };
  const auto before = asked();
  stage.Run(121_s);
  EXPECT_EQ(asked(), before + 2);
  EXPECT_EQ(told.back(), 1);
  Send(OnInboxMessagesRead{7});
  EXPECT_EQ(told.back(), 0);
}

TEST_F(LobbyStory, TheBottomBarLeadsSomewhereWithEachOfItsButtons) {
  Enter();
  for (const char* button : {"BTN_BAR_FRIENDS", "BTN_TournamentsScene", "BTN_BAR_MARKETPLACE", "BTN_RankingScene"}) {
    stage.Click(button);
    stage.Run(1_s);
    EXPECT_EQ(stage.Get<shell::SceneManagement>().OpenModulesCount(), 1) << button;
    stage.Scenes().Unload(*stage.Scenes().Loaded().back());
    stage.Run(0.5_s);
  }
}
