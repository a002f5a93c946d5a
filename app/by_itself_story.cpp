// Every game that can stake by itself, in the whole app: one rule holds for all of them (tables/service/by_itself.h). A
// new one has a line here.
#include "bingo/company/bingo_company.h"
#include "content/game_utils.h"
#include "engine/doors/web_page.h"
#include "localportal/accounts/accounts.h"
#include "localportal/bingo/players.h"
#include "localportal/bingo/small_games.h"
#include "localportal/klavion/web_slots.h"
#include "localportal/liveops/tutorials.h"
#include "localportal/people/residents.h"
#include "localportal/videobingo/videobingo.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "shell/popup/question.h"

using namespace stage::literals;

namespace {

struct ByItself;

struct Game {
  const char* Name;
  void (ByItself::*Begin)();                        // until it stakes by itself
  enum { Stays, Goes, IsHome } Unanswered = Stays;  // when the player is asked whether to leave
  bool GoesOnSeen = true;                           // after another screen has covered it for minutes
  std::vector<const char*> Sheet = {};              // the controls that lay one over it, which is no screen
};

struct ByItself : portal::LobbyStory, testing::WithParamInterface<Game>, engine::Owner {
  void SetUp() override {
    stage.Portal().Get<localportal::Residents>().Wake();
    for (const char* game : {"slots", "videobingo"})
      stage.Portal().Get<localportal::Tutorials>().Teach(
          game, {.Begin = [](const auto&) { return quillongames::api::game::tutorial::Tutorial(); }});
    (this->*GetParam().Begin)();
    ASSERT_TRUE(IsStaked()) << "by hand";
    ASSERT_TRUE(IsStaked()) << "by itself";
  }

  void Enter(const std::string& game) {
    LobbyStory::Enter(game.empty() ? game : portal::LinkToGame(game));
    Have(200'000);
  }
  void Have(int64_t chips) {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    const auto me = *accounts.WithId(stage.Get<net::SessionService>().UserId());
    Send(portal::OnBalanceUpdated{.Balance = *accounts.Pay(me.Id, chips - me.Chips)});
  }
  void Await(const std::string& control) {
    ASSERT_TRUE(stage.RunUntil([&] { return std::ranges::count(stage.Touchable(), control) > 0; })) << control;
    stage.Run(1_s);
  }
  void Click(std::initializer_list<const char*> controls) {
    for (const char* control : controls) {
      Await(control);
      stage.Click(control);
    }
  }

  void BeginSlots() {
    Enter("slots");
    Await("SpinButton");
    stage.Click("BTN_Turbo");
    stage.Click("SpinButton", 0.8_s);
  }
  void BeginSmallMachine() {
    Enter("slots");
    Click({"BTN_MiniOpen"});
    Await("SpinButtonMini0");
    stage.Click("SpinButtonMini0", 0.8_s);
  }
  void BeginVideoBingo() {
    stage.Portal().Get<localportal::VideoBingo>().Seeds = rules::Chance(1);  // balls on offer would end it too early
    Enter("videobingo-saturday_night");
    Click({"TGL_Turbo", "TGL_Auto"});
  }
  void BeginBingosSlot() {
    stage.Portal().Get<localportal::BingoPlayers>().TeachesNewcomers = false;
    Enter("bingo");
    auto& client = stage.Get<bingo::BingoService>().Client;
    ASSERT_TRUE(stage.RunUntil([&] { return client.Place().IsThere(); }));
    client.GoTo("201");
    // A spin for somebody else would wait for a touch.
    m_beforeStake = [this] {
      stage.Portal().Get<localportal::BingoHall>().With<localportal::BingoSmallGames>().NextSpin = {1, 2, 3};
    };
    m_beforeStake();
    stage.Get<bingo::BingoCompany>().Games.Slot.Free = 0;  // after the last one it would end
    Click({"BTN_More", "BTN_SmallGames", "TGL_SmallAuto", "BTN_SmallPlay"});
  }
  void BeginHomesSlot() {
    Enter("");
    Click({"BTN_MINIGAMES_MINISPIN", "BTN_MiniAuto", "BTN_MiniSpin"});
  }
  void BeginRoulette() {
    Enter("roulette");
    Click({"BTN_Autoplay", "BTN_Auto"});
    stage.Click("SPOT_17");
  }
  void BeginBicho() {
    Enter("jogodobicho");
    Click({"BTN_Play", "ANIMAL_7", "TGL_Auto"});
  }
  // Its page is another company's: here it only says whether it plays.
  void BeginWebSlot() {
    stage.Portal().Get<localportal::WebSlots>().Listed = {{90, 900, "Gems", "https://games.example/play?token={0}"}};
    Enter("");
    auto& page = static_cast<engine::PlayWebView&>(stage.Get<engine::WebView>());
    page.FinishWith(200);
    page.Says = [this](const std::string& script) {
      if (script.find("startAutoplay") != script.npos) m_isPagePlaying = true;
      if (script.find("stopAutoplay") != script.npos) m_isPagePlaying = false;
      return engine::Result<std::string>::Success(script == "HostraGetBets();"             ? "[1,2]"
                                                  : script == "HostraGetBaseBetInCoins();" ? "20"
                                                                                           : "");
    };
    Send(portal::OnGameOpened{{}, stage.Get<content::ContentGameConfig>().games.front()});  // the lower bar goes
    stage.Get<content::GameUtils>().AutoLoadMachineID = 900;
    stage.Scenes().Load("SlotsMobile");
    ASSERT_TRUE(stage.RunUntil([&] { return page.IsOpen(); }));
    stage.Run(1_s);
    page.TellMessage({"loadEnd", {}});
    page.TellMessage({"betChange", {{"betAmount", "20"}}});
    m_beforeStake = [this, &page] {
      if (m_isPagePlaying)
        page.TellMessage({"gameSpinEnd", {{"balance", std::to_string(m_chips)}, {"nextRoundType", "BaseGame"}}});
    };
    Click({"BTN_Auto"});
  }

  // Whatever moves the player's chips.
  int64_t Moves() {
    if (m_beforeStake) m_beforeStake();
    const int64_t now =
        stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
    if (std::exchange(m_chips, now) != now || m_isPagePlaying) ++m_moves;
    return m_moves;
  }
  bool IsStaked() {
    const int64_t before = Moves();
    return stage.RunUntil([&] { return Moves() != before; }, 120_s);
  }
  void Wait(int seconds) {
    for (; seconds > 0; --seconds) {
      Moves();
      stage.Run(1_s);
    }
  }
  void ExpectRest() {
    Wait(50);  // what was staked before comes to its end
    const int64_t before = Moves();
    Wait(60);
    EXPECT_EQ(Moves(), before) << "staked by itself";
  }

  std::function<void()> m_beforeStake;
  int64_t m_chips = 0, m_moves = 0;
  bool m_isPagePlaying = false;
};

struct ByItselfBelow : ByItself {};

Game Below(const char* name, Game game, std::vector<const char*> sheet) {
  game.Name = name;
  game.Sheet = std::move(sheet);
  return game;
}

const Game Roulette{"Roulette", &ByItself::BeginRoulette};
const Game JogoDoBicho{"JogoDoBicho", &ByItself::BeginBicho};
const Game VideoBingo{"VideoBingo", &ByItself::BeginVideoBingo, Game::Goes};
const Game BingosSlot{"BingosSlot", &ByItself::BeginBingosSlot};
const auto Games = testing::Values(Game{"Slots", &ByItself::BeginSlots, Game::Goes},
                                   Game{"SmallMachine", &ByItself::BeginSmallMachine, Game::Goes}, VideoBingo,
                                   BingosSlot, Game{"HomesSlot", &ByItself::BeginHomesSlot, Game::IsHome},
                                   Game{"WebSlot", &ByItself::BeginWebSlot, Game::Goes, false}, Roulette, JogoDoBicho);

}  // namespace

TEST_P(ByItself, NothingIsStakedOnceThePlayerWishesToGo) {
  if (GetParam().Unanswered == Game::IsHome) GTEST_SKIP() << "they are there";
  Send(portal::OnHomeClicked{});
  ExpectRest();
  EXPECT_EQ(TheLobby().CurrentGame() == nullptr, GetParam().Unanswered == Game::Goes);
}

TEST_P(ByItself, NothingIsStakedInAMinimisedWindow) {
  stage.Scenes().Window().showMinimized();
  ExpectRest();
}

TEST_P(ByItself, NothingIsStakedBehindAnotherScreen) {
  shell::Ask({.title = "INFO", .description = "INFO", .success = "ACCEPT"});
  ExpectRest();
  stage.Click("BTN_Success");
  if (GetParam().GoesOnSeen) EXPECT_TRUE(IsStaked());
}

TEST_P(ByItself, BoughtChipsBeginNothing) {
  Have(1);
  Wait(60);
  Have(200'000);
  Send(portal::OnIAPRewardCollected{});
  if (stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene)) stage.Press(Qt::Key_Escape);
  ExpectRest();
}

INSTANTIATE_TEST_SUITE_P(Games, ByItself, Games, [](const auto& game) { return game.param.Name; });

TEST_P(ByItselfBelow, NothingIsStaked) {
  for (const char* control : GetParam().Sheet) Click({control});
  ExpectRest();
  stage.Press(Qt::Key_Escape);
  if (GetParam().GoesOnSeen) EXPECT_TRUE(IsStaked());
}

INSTANTIATE_TEST_SUITE_P(
    Sheets, ByItselfBelow,
    testing::Values(Below("SmallGamesAtRoulette", Roulette, {"BTN_SHOW_HUD", "BTN_MINIGAMES_MINIPOKER"}),
                    Below("SmallGamesAtJogoDoBicho", JogoDoBicho, {"BTN_SHOW_HUD", "BTN_MINIGAMES_MINIPOKER"}),
                    Below("Limits", Roulette, {"BTN_Limits"}), Below("Paytable", JogoDoBicho, {"BTN_Paytable"}),
                    Below("Help", VideoBingo, {"BTN_Help"}),
                    Below("Friends", BingosSlot, {"BTN_SHOW_HUD", "BTN_FRIENDS"})),
    [](const auto& game) { return game.param.Name; });
