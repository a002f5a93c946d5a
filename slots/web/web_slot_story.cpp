// A slot game of another company, with a page that only the story writes.
#include <signal.h>

#include <QtCore/QDeadlineTimer>
#include <QtCore/QThread>

#include "content/game_utils.h"
#include "engine/doors/web_page.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/web_slots.h"
#include "net/session_service.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/mobile_localization.h"
#include "slots/web/web_slot_controller.h"

// The browser gives back memory under another size than it took.
extern "C" const char* SanitizerOptions() { return "detect_leaks=0:detect_odr_violation=0:new_delete_type_mismatch=0"; }

using namespace stage::literals;
using testing::HasSubstr;

namespace {

struct WebSlot : portal::LobbyStory, engine::Owner {
  void Open(const std::string& link = {}, const std::string& language = "es") {
    stage.Portal().Get<localportal::WebSlots>().Listed = {
        {90, 900, "Gems", "https://games.example/play?gameCode=gems&token={0}&demo={1}&lang={2}"}};
    Enter(link, language);
    Page().FinishWith(m_status);
    Page().Says = [this](const std::string& script) {
      m_scripts += script;
      if (m_refuses) return engine::Result<std::string>::Failure(engine::Status::Unavailable, "not now");
      const std::string said = script == "HostraGetBets();"             ? "[1,2,x,5]"
                               : script == "HostraGetBaseBetInCoins();" ? "20"
                                                                        : "";
      return engine::Result<std::string>::Success(said);
    };
    Send(portal::OnGameOpened{{}, stage.Get<content::ContentGameConfig>().games.front()});  // the lower bar goes
    if (!link.empty()) stage.RunUntil([&] { return stage.IsOpen("SlotsMobile"); }, 20_s);
    stage.Scenes().Unload("SlotsMobile");
    stage.Run(0.5_s);
    stage.Get<content::GameUtils>().AutoLoadMachineID = 900;
    stage.Scenes().Load("SlotsMobile");
    stage.RunUntil([&] { return Page().IsOpen(); });
    stage.Run(1_s);
    Tell("loadEnd", {});
    Tell("betChange", {{"betAmount", "40"}});
    stage.Run(2_s);
  }
  engine::PlayWebView& Page() { return static_cast<engine::PlayWebView&>(stage.Get<engine::WebView>()); }
  portal::BetPanelController& Panel() { return *portal::BetPanelController::Instance(); }
  void Tell(const std::string& name, std::map<std::string, std::string> fields) {
    Page().TellMessage({name, std::move(fields)});
  }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
  bool m_refuses = false;
  int m_status = 200;     // with which the page finishes; 0: later
  std::string m_scripts;  // that the page was told
};

}  // namespace

TEST_F(WebSlot, IsPlayedFromThePortalsBetPanel) {
  Open();
  EXPECT_THAT(Page().Url(), HasSubstr("gameCode=gems&token="));
  EXPECT_THAT(Page().Url(), HasSubstr("&demo=false&lang=spa&badgeParameters=%7B%22showGameUi%22%3Atrue%2C"));
  EXPECT_EQ(Panel().Model()->bets, (std::vector<int64_t>{20, 40, 0, 100}));
  EXPECT_EQ(Panel().CurrentBet(), 40);
  EXPECT_THAT(stage.Touchable(), testing::IsSupersetOf({"BTN_HOME", "BTN_SETTINGS", "BTN_Machines"}));
  EXPECT_FALSE(stage.Find("BTN_Turbo")->isEnabled()) << "the page has none";
  stage.Shot("web slot");

  const int64_t before = Chips();
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  EXPECT_EQ(Chips(), before - 40);
  Tell("gameSpinStart", {});
  EXPECT_EQ(Chips(), before - 40) << "it is paid for once";
  Tell("gameSpinEnd",
       {{"balance", std::to_string(before + 60)}, {"totalWinAmount", "100"}, {"nextRoundType", "BaseGame"}});
  EXPECT_EQ(Chips(), before + 60);
  EXPECT_EQ(Panel().WinAmount(), 100);

  stage.Run(3_s);
  m_refuses = true;
  const int64_t now = Chips();
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  EXPECT_LE(now - Chips(), 60) << "only what the portal says of the balance";
  m_refuses = false;

  Tell("gameSpinEnd", {{"balance", "soon"}, {"nextRoundType", "FreeSpins"}});
  Tell("bonusSpins", {{"freeSpinsLeft", "3"}, {"bonusSpinsLeft", "2"}});
  EXPECT_TRUE(Panel().Model()->free);
  EXPECT_EQ(Panel().Model()->freeTries, 3);
  stage.Run(1_s);
  stage.Shot("web slot free spins");
  Tell("bonusSpins", {{"freeSpinsLeft", "0"}, {"bonusSpinsLeft", "0"}});
  EXPECT_FALSE(Panel().Model()->free);
  stage.Click("BTN_Machines");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("TILE_0") && !stage.IsOpen("SlotsWebView"); }));
}

TEST_F(WebSlot, StakesNothingWithoutThePortal) {
  Open();
  stage.Portal().Get<localportal::Http>().Fail("/kalamba/Balance", 503, 99);
  const int64_t before = Chips();
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.Shows("No hay conexión. No se pierde nada"); });
  stage.Shot("no connection");
  EXPECT_EQ(m_scripts.find("GUI.spin()"), m_scripts.npos);
  EXPECT_EQ(Chips(), before);
}

// One touch more on "less" stakes the most.
TEST_F(WebSlot, ALeapToTheDearestBetIsSeenBeforeItIsStaked) {
  Open();
  stage.Click("BTN_Decrease");
  Tell("betChange", {{"betAmount", "20"}});
  stage.Run(1_s);
  const auto spins = [&] { return m_scripts.find("GUI.spin()") != m_scripts.npos; };
  stage.Click("BTN_Decrease");
  stage.Click("BTN_Spin");
  stage.Run(0.2_s);
  Tell("betChange", {{"betAmount", "100"}});
  stage.Run(0.1_s);
  stage.Shot("a leap");
  stage.Click("BTN_Spin");
  stage.Run(0.2_s);
  EXPECT_FALSE(spins());
  stage.Run(1_s);
  stage.Click("BTN_Spin");
  stage.Run(0.5_s);
  EXPECT_TRUE(spins());
}

TEST_F(WebSlot, MayTakeItsTimeToLoad) {
  m_status = 0;
  Open();
  stage.Run(40_s);
  ASSERT_TRUE(stage.IsOpen("SlotsWebView"));
  Page().TellFinished(200);
  stage.Run(1_s);
  EXPECT_TRUE(engine::Scenes::FindIn<slots::WebSlotController>(stage.Scenes().Named("SlotsWebView"))
                  ->property("isSeen")
                  .toBool());
}

TEST_F(WebSlot, ALevelIsWonThereToo) {
  Enter({}, "de");
  const auto me = [&] {
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  };
  stage.Portal().Get<localportal::SlotsLevels>().Add(me().Id, 4'980);
  Open();
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  stage.Portal().Get<localportal::Accounts>().Pay(me().Id, -40);  // as the other company does
  stage.Portal().Get<localportal::WebSlots>().Stake(me().Id, 40);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsLevelUpScene"); }, 15_s));
  stage.Run(4_s);
  stage.Shot("a level at a web slot");
  stage.Click("BTN_Collect");
  stage.RunUntil([&] { return !stage.IsOpen("SlotsLevelUpScene"); });
  stage.Run(2_s);
  stage.Shot("its machine");
  EXPECT_EQ(Chips(), me().Chips);
  stage.Click("BTN_PlayNew");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsWebView") && stage.Find("BTN_Paytable"); }, 30_s));
  stage.Run(2_s);
  stage.Shot("and it is played");
}

TEST_F(WebSlot, MakesRoomForWhatOpensOverIt) {
  Open();
  const auto isSeen = [&] {
    return engine::Scenes::FindIn<slots::WebSlotController>(stage.Scenes().Named("SlotsWebView"))
        ->property("isSeen")
        .toBool();
  };
  EXPECT_TRUE(isSeen());
  shell::Ask({.title = "INFO", .description = "INFO", .success = "ACCEPT"});
  stage.Run(1_s);
  EXPECT_FALSE(isSeen());
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_TRUE(isSeen());
  stage.Get<shell::SoundService>().SetEnabled(false);
  stage.Run(0.5_s);
  EXPECT_THAT(m_scripts, testing::EndsWith("muteMusic();window.Kalamba.GUI.muteSound();"));
  stage.Get<portal::IWebSlotView>().SetActive(false);
  EXPECT_FALSE(isSeen());
}

TEST_F(WebSlot, LeadsToNoOtherMachineOnceItCloses) {
  Open(portal::LinkToGame("slots"));
  TheLobby().CloseCurrentGame();
  stage.Run(0.1_s);
  ASSERT_TRUE(stage.IsOpen("SlotsWebView"));
  EXPECT_THAT(stage.Touchable(), testing::Not(testing::Contains("BTN_Machines")));
}

TEST_F(WebSlot, WhosePageDiesIsLeftWithAWord) {
  Open(portal::LinkToGame("slots"), "de");
  stage.Click("BTN_Spin");
  stage.Run(0.5_s);
  const std::string me = stage.Get<net::SessionService>().UserId();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(accounts.WithId(me)->Id, 500);  // won, and never told
  Page().TellBroken();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Success") && !stage.IsOpen("SlotsWebView"); }, 10_s));
  stage.Run(2_s);
  stage.Shot("its page has died");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("ERROR_OTHER")));
  EXPECT_EQ(Chips(), accounts.WithId(me)->Chips);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SlotsMobile"));
}

struct RealWebSlot : WebSlot {
  void AtRestart() override { stage.App().Put<engine::WebView>(std::make_unique<engine::WebPage>()); }
  // The browser keeps real time.
  bool ComesAbout(const std::function<bool()>& so) {
    for (QDeadlineTimer patience(30'000); !so() && !patience.hasExpired(); QThread::msleep(16)) stage.Run(0.016_s);
    return so();
  }
};

// The game that the portal has for testers.
TEST_F(RealWebSlot, IsPlayedInABrowser) {
  stage.Portal().Get<localportal::WebSlots>().Listed.front().Only.clear();
  Enter();
  Send(portal::OnGameOpened{{}, stage.Get<content::ContentGameConfig>().games.front()});  // the lower bar goes
  stage.Get<content::GameUtils>().AutoLoadMachineID = 990;
  stage.Scenes().Load("SlotsMobile");
  ASSERT_TRUE(ComesAbout([&] { return stage.IsOpen("SlotsWebView") && Panel().CurrentBet() == 20; }));
  EXPECT_EQ(Panel().Model()->bets, (std::vector<int64_t>{20, 40, 100, 200}));
  stage.Click("BTN_Increase");
  ASSERT_TRUE(ComesAbout([&] { return Panel().CurrentBet() == 40; }));

  const int64_t before = Chips();
  stage.Run(2_s);
  stage.Click("BTN_Spin");
  const auto balance = [&] {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  };
  ASSERT_TRUE(ComesAbout([&] { return balance() != before && Chips() == balance(); }));
  stage.Shot("in a browser");

  stage.Portal().Get<localportal::WebSlots>().Tokens.clear();  // as when the portal begins anew
  stage.Run(2_s);
  stage.Click("BTN_Auto");
  ASSERT_TRUE(ComesAbout([&] { return Panel().Model()->auto_; }));
  EXPECT_TRUE(ComesAbout([&] { return !Panel().Model()->auto_ && Chips() == balance(); }));
  stage.Shot("a portal that knows nothing of it");

  shell::Ask({.title = "INFO", .description = "INFO", .success = "ACCEPT"});
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Success")) << "the hidden page takes the touch";

  std::string refusal;
  auto& page = stage.Get<engine::WebView>();
  page.Run("window.Nothing.go();", {this, [&](const engine::Result<std::string>& said) { refusal = said.Error; }});
  EXPECT_TRUE(ComesAbout([&] { return !refusal.empty(); }));
  const int process = stage.Scenes().Window().contentItem()->childItems().back()->property("renderProcessPid").toInt();
  ASSERT_GT(process, 0);  // 0 would be this process and its neighbours
  kill(process, SIGKILL);
  EXPECT_TRUE(ComesAbout([&] { return stage.Find("BTN_Success") && !page.IsOpen(); }));
}

TEST(WebSlots, FindWhatTheirAddressTells) {
  using slots::WebSlotController;
  EXPECT_EQ(WebSlotController::ParseQueryParameter("https://a/?gameCode=gems&token=ab==", "token"), "ab==");
  EXPECT_EQ(WebSlotController::ParseQueryParameter("gameCode=gems", "gameCode"), "gems");
  EXPECT_EQ(WebSlotController::ParseQueryParameter("https://a/?gameCode=gems", "token"), "");
}
