#include <gmock/gmock.h>

#include "core/scene_utils.h"
#include "engine/doors/analytics.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "localportal/tracking/tracking.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/bars_on_stage.h"
#include "portal/hud/hud_controller.h"
#include "portal/hud/lobby_game_type.h"
#include "portal/hud/neighbours.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/start.h"

using namespace portal;
using namespace stage::literals;
using core::SceneUtils;
using testing::ElementsAre;
using testing::EndsWith;
using testing::UnorderedElementsAre;

namespace {

struct TopBar : BarStory {
  void Open() {
    BarStory::Open(SceneUtils::HUDScene);
    stage.Scenes().FindComponent<HUDController>()->Initialize();
    stage.Run(1_s);
  }
  std::string Chips() { return TextOf("BTN_BUY"); }
  int64_t SessionChips() { return stage.Get<profile::UserSessionData>().Chips; }
  // The buttons that the player sees, without their "BTN_".
  std::vector<std::string> Buttons() {
    std::vector<std::string> names;
    for (auto* control : engine::Scenes::AllIn<engine::Control>(stage.Scenes().Named(SceneUtils::HUDScene)))
      if (const auto name = control->objectName().toStdString(); !name.empty() && stage.Find(name) == control)
        names.push_back(name.substr(4));
    return names;
  }
  void OpenGame(liveops_api::GameType type) {
    OnGameOpened event;
    event.Game.set_game_type(type);
    auto content = std::make_shared<content::ContentGame>();
    auto opening = std::make_shared<liveops_api::OpenGame>();
    *opening->mutable_game() = event.Game;
    content->openGame = opening;
    event.ContentGame = content;
    Send(event);
  }
};

// Writes down what it hears.
struct Listener : engine::Owner {
  template <class Event>
  void Hear(std::function<std::string(const Event&)> name) {
    engine::App::Current().Get<core::UiBus>().On<Event>(
        this, [this, name](const Event& event) { Heard.push_back(name(event)); });
  }
  std::vector<std::string> Heard;
};

}  // namespace

TEST_F(TopBar, CountsTheChipsAndKeepsThemInTheSession) {
  Open();
  ASSERT_EQ(Chips(), "10.000");
  Send(OnBalanceUpdated{.Balance = 3000, .IsDelta = true});
  EXPECT_EQ(SessionChips(), 7000);
  stage.Run(0.3_s);
  EXPECT_NE(Chips(), "10.000");
  EXPECT_NE(Chips(), "7.000");
  stage.Run(0.8_s);
  EXPECT_EQ(Chips(), "7.000");

  // A second win while the first is counted.
  Send(OnBalanceUpdated{.Balance = -1000, .IsDelta = true});
  stage.Run(0.4_s);
  stage.Shot("win");
  Send(OnBalanceUpdated{.Balance = -1000, .IsDelta = true});
  stage.Run(0.5_s);
  Send(OnLanguageChanged{});  // refreshes the bar
  EXPECT_NE(Chips(), "9.000");
  stage.Run(0.6_s);
  EXPECT_EQ(Chips(), "9.000");

  Send(OnBalanceUpdated{.Balance = 42, .AnimDuration = 0});
  EXPECT_EQ(Chips(), "42");
  EXPECT_EQ(SessionChips(), 42);
}

TEST_F(TopBar, TellsEachMilestoneOfWhatWasSpentOnce) {
  telemetry::Start();
  Open();
  auto& company = stage.Get<engine::PlayEngineAnalytics>();
  const auto told = [&] {
    std::vector<std::string> milestones;
    for (const auto& call : company.Calls())
      if (const auto at = call.find("Chips1"); at != call.npos || call.find("Chips5") != call.npos)
        milestones.push_back(call.substr(call.find("Chips"), call.find(" UserId") - call.find("Chips")));
    company.ForgetCalls();
    return milestones;
  };
  Send(OnBalanceUpdated{.Balance = 2'000'000});  // a purchase
  EXPECT_THAT(told(), ElementsAre());
  Send(OnBalanceUpdated{.Balance = 800'000});
  EXPECT_THAT(told(), ElementsAre("Chips100k", "Chips500k", "Chips1M"));
  Send(OnBalanceUpdated{.Balance = -1'000'000, .IsDelta = true});  // a win counts against it
  Send(OnBalanceUpdated{.Balance = 1'100'000, .IsDelta = true});
  EXPECT_THAT(told(), ElementsAre());
}

TEST(HUDLayout, FollowsWhatAGameCallsItself) {
  const std::pair<const char*, LobbyGameType> games[] = {{"BINGO", LobbyGameType::BINGO},
                                                         {"SLOTS", LobbyGameType::INVALID},
                                                         {"SLOTS_MACHINE", LobbyGameType::SLOTS},
                                                         {"slots_machine", LobbyGameType::HOME},
                                                         {"BAZAAR", LobbyGameType::BAZAAR},
                                                         {"VIDEOBINGO_MACHINE", LobbyGameType::VIDEOBINGO},
                                                         {"BLACKJACK", LobbyGameType::PORTINGGAMETABLE},
                                                         {"jokerpoker", LobbyGameType::PORTINGGAMETABLE},
                                                         {"belote", LobbyGameType::PORTINGGAME},
                                                         {"Poker", LobbyGameType::PORTINGGAME},
                                                         {"chess", LobbyGameType::HOME}};
  for (const auto& [id, layout] : games) EXPECT_EQ(ParseGameType(id), layout) << id;
}

TEST_F(TopBar, FollowsLobbyGameAndTable) {
  Open();
  const std::vector<std::string> home = {
      "PROFILE",  "BUY",   "FREECHIPS", "LOGIN", "OFFER", "MINIGAMES_MINISPIN", "MINIGAMES_MINIPOKER",
      "VIDEOADS", "INBOX", "SETTINGS"};
  EXPECT_EQ(Buttons(), home);
  stage.Shot("home");

  Send(OnGameReady{GameIds::Slots});
  EXPECT_EQ(Buttons(), home);
  OpenGame(liveops_api::GAME_TYPE_RUMMY);
  stage.Run(1_s);
  EXPECT_THAT(Buttons(), ElementsAre());
  Send(OnGameReady{"rummy"});
  stage.Run(1_s);
  EXPECT_THAT(Buttons(), ElementsAre("HOME", "PROFILE", "BUY", "FREECHIPS", "MINIGAMES_MINISPIN", "MINIGAMES_MINIPOKER",
                                     "INBOX", "SETTINGS"));
  stage.Shot("table lobby");
  Send(OnTableJoined{false});
  EXPECT_EQ(Buttons().size(), 8u);
  Send(OnTableJoined{true});
  EXPECT_THAT(Buttons(),
              ElementsAre("HOME", "PROFILE", "BUY", "MINIGAMES_MINISPIN", "MINIGAMES_MINIPOKER", "SETTINGS"));
  stage.Shot("table");

  const std::pair<const char*, const char*> others[] = {
      {GameIds::Bingo, "bingo"}, {GameIds::VideoBingoMachine, "video bingo"}, {GameIds::SlotsMachine, "slots"}};
  Send(OnExperienceUpdated{24, 0.6f});
  Send(OnJackpotUpdated{{{"GRAND", 1'250'000}, {"MINI", 2'000}}});
  for (const auto& [id, name] : others) {
    Send(OnGameReady{id});
    stage.Run(1_s);
    stage.Shot(name);
  }
  EXPECT_THAT(Buttons(), ElementsAre("HOME", "PROFILE", "BUY", "SLOTS_JACKPOT", "SETTINGS", "SLOTS_LEVEL", "SLOTS_VIP",
                                     "SLOTS_HOURLY_BONUS"));

  Send(OnGameClosed{});
  Send(OnGameExited{GameIds::SlotsMachine});
  stage.Run(1_s);
  EXPECT_EQ(Buttons(), home);
  EXPECT_EQ(stage.Scenes().FindComponent<HUDView>()->property("level"), 0) << "it is the machines'";
  OpenGame(liveops_api::GAME_TYPE_BINGO);
  Send(OnExperienceUpdated{24, 0.6f});
  Send(OnGameClosed{});
  Send(OnGameExited{"Ballomar"});  // it was left before it was ready, and so the launcher says it
  EXPECT_EQ(stage.Scenes().FindComponent<HUDView>()->property("level"), 0);

  OpenGame(liveops_api::GAME_TYPE_BAZAAR);
  EXPECT_THAT(Buttons(), ElementsAre("HOME", "PROFILE", "BUY", "INBOX", "SETTINGS"));
  stage.Run(1_s);
  stage.Shot("marketplace");
}

TEST_F(TopBar, LeadsHomeFromACustomLobby) {
  Open();
  Send(OnCustomLobbyOpenedEvent{std::make_shared<liveops_api::CustomLobby>()});
  EXPECT_THAT(Buttons(),
              ElementsAre("HOME", "PROFILE", "BUY", "FREECHIPS", "LOGIN", "MINIGAMES_MINISPIN", "INBOX", "SETTINGS"));
  stage.Run(0.5_s);
  Send(OnGameExited{"belote"});            // a game that was opened from there
  OpenGame(liveops_api::GAME_TYPE_SLOTS);  // and one with a lobby of its own
  const auto machines = std::make_shared<liveops_api::CustomLobby>();
  Send(OnCustomLobbyOpenedEvent{machines});
  Send(OnGameClosed{});
  Send(OnCustomLobbyClosedEvent{machines});
  Send(OnGameExited{GameIds::Slots});
  stage.Run(0.5_s);
  Listener listener;
  listener.Hear<OnHomeClicked>([](const auto& event) { return event.AskConfirmation ? "home?" : "home!"; });
  listener.Hear<OnHUDButtonTouched>([](const auto& event) { return event.ButtonId; });
  stage.Click("BTN_HOME");
  stage.Click("BTN_HOME");  // too soon
  EXPECT_THAT(listener.Heard, ElementsAre("home?", "HOME"));
  Send(OnCustomLobbyClosedEvent{});
  EXPECT_EQ(stage.Find("BTN_HOME"), nullptr);
}

TEST_F(TopBar, GoesDownToItsHandleAndComesToCountTheChips) {
  Open();
  Send(OnHUDProfileVisibility{true});
  Send(OnHideHUD{true});
  stage.Run(1_s);
  EXPECT_THAT(Buttons(), ElementsAre("PROFILE", "SHOW_HUD"));
  stage.Shot("with the player");
  Send(OnHUDProfileVisibility{false});
  EXPECT_THAT(Buttons(), ElementsAre("SHOW_HUD"));
  Send(OnPresenceEnableEvent{true});
  Send(OnNewFriendNotification{});
  stage.Run(0.1_s);
  stage.Shot("somebody invites");
  EXPECT_TRUE(stage.Shows("1"));

  Send(OnBalanceUpdated{.Balance = 500, .IsDelta = true});
  stage.Run(0.5_s);
  EXPECT_NE(stage.Find("BTN_BUY"), nullptr);
  stage.Run(1.2_s);
  EXPECT_EQ(stage.Find("BTN_BUY"), nullptr);

  Send(OnFriendRequestReceived{});  // its bubble hangs from the bar
  stage.Run(1_s);
  EXPECT_NE(stage.Find("BTN_BUY"), nullptr);
  Send(OnFriendBubbleClosed{});
  stage.Run(1_s);
  EXPECT_EQ(stage.Find("BTN_BUY"), nullptr);

  stage.Click("BTN_SHOW_HUD");
  stage.Run(1_s);
  stage.Shot("drawn out");
  stage.Click("BTN_HIDE_HUD");
  stage.Run(1_s);
  EXPECT_THAT(Buttons(), ElementsAre("SHOW_HUD"));
  Send(OnHideHUD{false});
  stage.Run(1_s);
  EXPECT_EQ(Buttons().size(), 11u);
}

TEST_F(TopBar, HasFreeChipsReadyHoweverOftenItIsRefreshedAndWhereverTheAppWas) {
  Open();
  Listener shop;
  shop.Hear<OnHourlyBonusUpdated>([](const auto& event) { return std::to_string(event.remaining); });
  const auto timer = [](const char* remaining, const char* status = "STATUS_ENABLED") {
    return std::string("title_key: 'HOURLY_BONUS' status: ") + status +
           " behaviour { recurrent_timer { frequency { seconds: 20 } remaining { seconds: " + remaining + " } } }";
  };
  FillBar({timer("30")});
  for (int i = 0; i < 20; ++i) Send(OnLobbyInitialized{});
  auto& system = stage.Get<engine::System>();
  system.TellPause(true);
  stage.Run(9_s);
  system.TellPause(false);
  EXPECT_THAT(shop.Heard, ElementsAre("20"));
  EXPECT_EQ(stage.Find("BTN_FREECHIPS"), nullptr);
  system.TellPause(true);
  stage.Run(25_s);
  system.TellPause(false);
  stage.Run(0.1_s);
  EXPECT_THAT(shop.Heard, ElementsAre("20", "0"));

  stage.Click("BTN_FREECHIPS");  // to the shop
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("NOT_OPEN_YET")));
  stage.Click("BTN_Success");
  stage.Run(0.5_s);

  Send(OnHourlyBonusCollected{false, 0});
  EXPECT_NE(stage.Find("BTN_FREECHIPS"), nullptr);
  Send(OnHourlyBonusCollected{true, 500});
  stage.Run(19_s);
  EXPECT_EQ(stage.Find("BTN_FREECHIPS"), nullptr);
  stage.Run(2_s);
  EXPECT_NE(stage.Find("BTN_FREECHIPS"), nullptr);
  FillBar({timer("0", "STATUS_DISABLED")});
  EXPECT_EQ(stage.Find("BTN_FREECHIPS"), nullptr);
}

TEST_F(TopBar, InvitesGuestsToSignUpWhereThereIsRoom) {
  Open();
  const std::pair<QSize, bool> screens[] = {{{1920, 1080}, true}, {{1728, 1080}, false}, {{1440, 1080}, true}};
  for (const auto& [size, isThere] : screens) {
    stage.Scenes().Window().resize(size);
    stage.Run(0.2_s);
    EXPECT_EQ(stage.Find("BTN_LOGIN") != nullptr, isThere) << size.width();
  }
  stage.Shot("tablet");
}

TEST_F(TopBar, HasRoomForAllItsButtonsInLongWords) {
  Open();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  Send(OnPresenceEnableEvent{true});
  stage.Scenes().FindComponent<HUDView>()->SetChatButton(true);
  stage.Scenes().FindComponent<HUDView>()->SetUnreadMessages(12);
  const auto expectRoom = [&](const char* where) {
    stage.Run(0.2_s);
    stage.Shot(where);
    stage.Picture();  // a row places its items when it is drawn
    double end = 0;
    for (const auto& name : Buttons()) {
      const auto* button = stage.Find("BTN_" + name);
      const double left = button->mapToScene({0, 0}).x();
      EXPECT_GT(left, end) << name;
      end = left + button->width();
    }
    EXPECT_LT(end, 1920);
  };
  expectRoom("lobby");
  Send(OnCustomLobbyOpenedEvent{std::make_shared<liveops_api::CustomLobby>()});
  expectRoom("custom lobby");
  Send(OnSocialPanelChatStateChange{.ChatActive = true});
  Send(OnGameReady{"tute"});
  expectRoom("table lobby beside the chat");
}

TEST_F(TopBar, KnowsAGuestWhoHasBecomeAPlayer) {
  Open();
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("LOGIN_GUEST")));
  auto& session = stage.Get<profile::UserSessionData>();
  session.UserAvatar = stage.Portal().Get<localportal::Http>().Address() + "/art/face1.png";
  stage.Get<net::SessionService>().FillWithConvertedData("lucía m.", "secret");
  Send(net::OnConvertGuestEvent{true, {}});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Lucía M."));
  EXPECT_EQ(stage.Find("BTN_LOGIN"), nullptr);
  Send(OnBalanceUpdated{.Balance = 1'250'400, .AnimDuration = 0});
  stage.Run(3_s);
  stage.Shot("player");
  Send(OnExperienceUpdated{24, 0.65f});  // of a game that was left meanwhile
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("24"));
}

TEST_F(TopBar, OpensTheSettingsOfWhateverIsOpen) {
  telemetry::Start();
  Open();
  Listener game;
  game.Hear<OnSettingsClicked>([](const auto& event) { return event.Game->game().internal_id() + "settings"; });
  stage.Click("BTN_SETTINGS");
  stage.Run(0.5_s);
  EXPECT_THAT(game.Heard, ElementsAre());
  stage.Click("BTN_Success");  // the lobby's have not opened yet
  OpenGame(liveops_api::GAME_TYPE_BELOTE);
  Send(OnGameReady{"belote"});
  stage.Run(1_s);
  stage.Click("BTN_SETTINGS");
  EXPECT_THAT(game.Heard, ElementsAre("settings"));

  stage.Run(0.1_s);
  const auto actions = localportal::TrackedActions(stage.Portal());
  ASSERT_FALSE(actions.empty());
  EXPECT_EQ(actions.back().action_name(), "topbar.element.pressed.SETTINGS");
  EXPECT_EQ(actions.back().trigger(), "BTN_SETTINGS");
}

namespace {

struct Minigames : IMinigamesHUDTab {
  bool MinigamesOpened() const override { return IsOpen; }
  bool HasToOpen(MinigameType type) const override { return !IsOpen || type != Type; }
  bool HasPendingAction() const override { return false; }
  void SelectTab(MinigameType type) override { IsOpen = true, Type = type; }
  void FadeMinigames(bool isShown) override { IsSeen = isShown; }
  void CloseMinigames(std::function<void()> closed) override {
    Closed = std::move(closed);
    IsClosing = true;
  }
  void Restart() override {}
  void EndClosing() {
    IsOpen = false;
    if (Closed) Closed();
  }
  bool IsOpen = false, IsSeen = true, IsClosing = false;
  MinigameType Type = MinigameType::MiniSpin;
  std::function<void()> Closed;
};

struct SlotsAccount : ISlotsAccount {
  int32_t SecondsRemainingToCollectTimerBonus() const override { return Seconds; }
  void SetSecondsRemainingToCollectTimerBonus(int32_t seconds) override { Seconds = seconds; }
  int64_t TimerBonusAmount() const override { return 1500; }
  int32_t Seconds = 3;
};

}  // namespace

TEST_F(TopBar, ClosesASmallGameBeforeItLeadsElsewhere) {
  auto& games = static_cast<Minigames&>(stage.App().Put<IMinigamesHUDTab>(std::make_unique<Minigames>()));
  Open();
  Listener listener;
  listener.Hear<OnHUDButtonTouched>([](const auto& event) { return event.ButtonId; });
  stage.Click("BTN_MINIGAMES_MINIPOKER");
  EXPECT_TRUE(games.IsOpen);
  EXPECT_EQ(games.Type, MinigameType::MiniPoker);
  stage.Run(0.5_s);
  stage.Click("BTN_PROFILE");
  stage.Run(1_s);
  EXPECT_THAT(listener.Heard, ElementsAre("MINIGAMES_MINIPOKER"));
  games.EndClosing();
  EXPECT_THAT(listener.Heard, ElementsAre("MINIGAMES_MINIPOKER", "PROFILE"));
  stage.Run(0.5_s);
  stage.Click("BTN_Success");
  stage.Run(0.5_s);

  // At a table the bar goes away with the game in it, which goes on.
  stage.Click("BTN_MINIGAMES_MINISPIN");
  Send(OnHideHUD{true});
  EXPECT_FALSE(games.IsSeen) << "it lies over the table";
  stage.Run(1_s);
  Send(OnBalanceUpdated{.Balance = 77});
  stage.Run(0.5_s);
  EXPECT_FALSE(games.IsSeen) << "the bar only counts";
  stage.Run(2_s);
  Send(OnFriendRequestReceived{});
  stage.Run(0.5_s);
  EXPECT_FALSE(games.IsSeen) << "the bar only shows a friend's request";
  Send(OnFriendBubbleClosed{});
  stage.Run(1_s);
  stage.Click("BTN_SHOW_HUD");
  stage.Run(1_s);
  EXPECT_TRUE(games.IsSeen);
  stage.Click("BTN_HIDE_MINIGAMES");
  EXPECT_TRUE(games.IsOpen);
  EXPECT_FALSE(games.IsSeen);

  games.IsSeen = true;
  Send(OnGameOpened{});
  EXPECT_FALSE(games.IsSeen) << "it lies over the game's cover";

  // Bingo has no button for it.
  games.IsClosing = false;
  Send(OnGameReady{"rummy"});
  EXPECT_FALSE(games.IsClosing);
  Send(OnGameReady{GameIds::Bingo});
  EXPECT_TRUE(games.IsClosing);
}

TEST_F(TopBar, ShowsTheJackpotsInTurnAndTheBonusOfTheSlotMachines) {
  auto& account = static_cast<SlotsAccount&>(stage.App().Put<ISlotsAccount>(std::make_unique<SlotsAccount>()));
  Open();
  Send(OnGameReady{GameIds::SlotsMachine});
  Listener listener;
  listener.Hear<OnAnimationJackpotUpdated>([](const auto&) { return "next"; });
  Send(OnJackpotUpdated{{{"X_GRAND", 1'250'000}, {"X_MEGA", 2'000}}});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("JACKPOT_INFO_POPUP_GRAND_JACKPOT")));
  EXPECT_TRUE(stage.Shows("02"));
  EXPECT_FALSE(stage.Find("BTN_SLOTS_HOURLY_BONUS")->isEnabled());
  stage.Run(2_s);
  Send(OnJackpotUpdated{{{"X_GRAND", 1'260'000}, {"X_MEGA", 3'000}}});  // keeps nobody's turn back
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("JACKPOT_INFO_POPUP_MEGA_JACKPOT")));
  EXPECT_EQ(listener.Heard.size(), 2u);
  stage.Click("BTN_SLOTS_HOURLY_BONUS");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("1.500"));
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(account.Seconds, -1);
  account.Seconds = 0;  // not yet told by the backend
  Send(OnExperienceUpdated{24, 0.6f});
  EXPECT_FALSE(stage.Find("BTN_SLOTS_HOURLY_BONUS")->isEnabled());
  EXPECT_TRUE(stage.Shows("03:59:"));
  stage.Shot("slots");
}

TEST_F(TopBar, LeadsSomewhereWithEachOfItsButtons) {
  Open();
  for (const auto& name : Buttons()) {
    stage.Click("BTN_" + name);
    stage.Run(1_s);
    EXPECT_EQ(stage.Get<shell::SceneManagement>().OpenModulesCount(), 1) << name;
    stage.Scenes().Unload(*stage.Scenes().Loaded().back());
    stage.Run(0.5_s);
  }
}

TEST_F(TopBar, TellsHowManyVideosAreLeft) {
  Open();
  EXPECT_EQ(BadgeOf("BTN_VIDEOADS"), "7");
  const std::pair<int, const char*> counts[] = {{11, "+10"}, {10, "10"}, {0, ""}};
  for (const auto& [count, badge] : counts) {
    Send(OnVideoWatched{count});
    EXPECT_EQ(BadgeOf("BTN_VIDEOADS"), badge);
  }
}

TEST_F(TopBar, ShowsVideosInThePlaceOfTheShopAndThenTheShopAgain) {
  stage::SignIn(stage);
  stage.Open<shell::QuestionController>({.title = "SHOP"});  // stands for it
  auto* opener = new RewardedVideoOpenerComponent(stage.Scenes().Named("QuestionScene"));
  opener->setProperty("loadsFromShop", true);
  opener->ShowVideoAds();
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::RewardedVideoScene));
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
}
