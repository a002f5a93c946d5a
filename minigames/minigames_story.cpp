#include <gmock/gmock.h>

#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "localportal/accounts/accounts.h"
#include "localportal/accounts/pots.h"
#include "localportal/tables/tables.h"
#include "minigames/panel.h"
#include "minigames/poker_controller.h"
#include "minigames/slot_controller.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.rpc.h"
#include "quillongames/api/game/minislot/minislot.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

namespace minigames {
namespace {

using namespace stage::literals;
using portal::MinigameType;

struct Minigames : stage::Story {
  void Open(MinigameType type, const std::string& language = "en", int64_t chips = 200'000) {
    m_me = std::stoll(stage::SignIn(stage).UserId);
    stage.RunUntil([&] { return stage.Get<core::PlayerPrefService>().IsComplete(); });
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    auto& portal = stage.Portal();
    stage.Get<profile::UserSessionData>().Chips = *portal.Get<localportal::Accounts>().Pay(m_me, chips);
    portal.Get<localportal::Tables>().Seeds = rules::Chance(7);
    Show(type);
  }
  void Show(MinigameType type) {
    stage.Get<portal::IMinigamesHUDTab>().SelectTab(type);
    stage.RunUntil([&] { return Is<MinigameController>("mayAct"); }, 10_s);
    stage.Run(0.5_s);
  }
  // The cards lie open, and the button takes a press.
  void Await(bool isDealt) {
    stage.RunUntil(
        [&] {
          return Is<MinigamePokerController>("mayAct") && Is<MinigamePokerController>("isDealt") == isDealt &&
                 !stage.Find("BTN_MiniAct")->property("isDeaf").toBool();
        },
        10_s);
  }
  int64_t Seen() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t Chips() { return stage.Portal().Get<localportal::Accounts>().Find(m_me)->Chips; }
  template <class Controller>
  bool Is(const char* property) {
    const auto* controller = stage.Scenes().FindComponent<Controller>();
    return controller && controller->property(property).toBool();
  }

  int64_t m_me = 0;
  struct : engine::Owner {
  } m_ears;
};

}  // namespace

TEST_F(Minigames, PokerIsPlayedAndKeepsItsTable) {
  Open(MinigameType::MiniPoker);
  stage.Shot("mini poker");
  stage.Click("BTN_MiniPays");
  stage.Run(0.5_s);
  stage.Shot("what pays");
  bool isClosed = false;
  stage.Get<portal::IMinigamesHUDTab>().OnOpenCloseMinigames.Add(&m_ears, [&] { isClosed = true; });
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(Is<MinigamePokerController>("hasPays"));
  EXPECT_FALSE(isClosed) << "one after the other";
  stage.Press(Qt::Key_Escape);
  EXPECT_TRUE(isClosed);
  for (int round = 0; round < 3; ++round) {
    stage.Click("BTN_MiniAct");
    Await(true);
    stage.Shot("dealt");
    stage.Click("CARD_2");
    stage.Run(0.5_s);
    if (round == 1) {  // away, and back again
      const auto dealt = stage.Scenes().FindComponent<MinigamePokerController>()->Now().Dealt.Faces;
      isClosed = false;
      stage.Get<portal::IMinigamesHUDTab>().CloseMinigames([&] { isClosed = true; });
      EXPECT_TRUE(isClosed) << "the top bar takes no touch until then";
      stage.Run(1_s);
      EXPECT_FALSE(stage.IsOpen(Panel::Scene));
      Show(MinigameType::MiniPoker);
      EXPECT_EQ(stage.Scenes().FindComponent<MinigamePokerController>()->Now().Dealt.Faces, dealt);
    }
    Await(true);
    stage.Click("BTN_MiniAct");
    Await(false);
    stage.Shot("drawn");
    EXPECT_EQ(Seen(), Chips());
  }
}

// Not even if the player has other chips by now, and somebody else has played on this device.
TEST_F(Minigames, AnOpenHandOfPokerNeverChangesItsStake) {
  const auto open = [&](int64_t chips) {
    Open(MinigameType::MiniPoker, "en", chips);
    return stage.Scenes().FindComponent<MinigameController>()->property("stake").toLongLong();
  };
  const auto deal = [&] {
    Await(false);
    stage.Click("BTN_MiniAct");
    Await(true);
  };
  const auto stake = open(200'000);
  deal();
  const auto mine = std::exchange(stage.Device().Sandbox, std::make_shared<engine::Sandbox>());
  stage.Restart();
  EXPECT_GT(open(10'000'000), stake);
  deal();
  stage.Device().Sandbox = mine;
  stage.Restart();
  EXPECT_EQ(open(10'000'000), stake);
  EXPECT_TRUE(Is<MinigamePokerController>("isDealt"));
}

TEST_F(Minigames, PokerDealsOnceThoughSomebodyElseWinsThePotMeanwhile) {
  Open(MinigameType::MiniPoker);
  Await(false);
  stage.Portal().Switches().Delay(rpc::MiniPoker::Play::Path, 2);
  stage.Click("BTN_MiniAct");
  const auto winner = stage.Portal().Get<localportal::Accounts>().Create("Fortunata", false).Id;
  stage.Portal().Get<localportal::Pots>().Win("minipoker", winner);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Fortunata"));
  EXPECT_FALSE(Is<MinigamePokerController>("mayAct"));
}

TEST_F(Minigames, PokerOutlivesASecondWithoutALine) {
  Open(MinigameType::MiniPoker);
  Await(false);
  auto& switches = stage.Portal().Switches();
  const int64_t before = Chips();
  for (const auto& [path, isDealt] :
       {std::pair(rpc::MiniPoker::Play::Path, true), {rpc::MiniPoker::EndPlay::Path, false}}) {
    switches.Fail(path, engine::Status::Unavailable, 2);
    stage.Click("BTN_MiniAct");
    stage.Run(0.3_s);
    EXPECT_FALSE(Is<MinigamePokerController>("mayAct"));
    Await(isDealt);
    EXPECT_EQ(Is<MinigamePokerController>("isDealt"), isDealt) << path;
    if (isDealt) EXPECT_LT(Chips(), before);
    EXPECT_EQ(Seen(), Chips());
  }
}

TEST_F(Minigames, ATableThatMayNotBeWatchedAnyMoreIsForgotten) {
  Open(MinigameType::MiniPoker);
  stage.Get<portal::IMinigamesHUDTab>().CloseMinigames({});
  stage.Run(1_s);
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Grouping::Watch::Path, engine::Status::PermissionDenied, 1);
  const auto tables = stage.Portal().ArrivalsOf<rpc::Grouping::Create>().size();
  stage.Get<portal::IMinigamesHUDTab>().SelectTab(MinigameType::MiniPoker);
  stage.Run(2_s);
  EXPECT_FALSE(Is<MinigameController>("mayAct"));
  stage.Click("BTN_MiniRetry");
  EXPECT_TRUE(stage.RunUntil([&] { return Is<MinigameController>("mayAct"); }, 10_s));
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Create>().size(), tables + 1);
}

// Whoever uses the keys alone goes on with what lies beside the panel, as a finger does.
TEST_F(Minigames, TakeTheBackKeyAlone) {
  stage.Scenes().Load("GalleryScene");
  Open(MinigameType::MiniPoker);
  const auto isInPanel = [&] {
    return engine::Scene::Of(stage.Scenes().Window().activeFocusItem()) == stage.Scenes().Named(Panel::Scene);
  };
  for (const bool comes : {true, false, true}) {
    int steps = 0;
    while (isInPanel() != comes && ++steps < 200) stage.Press(Qt::Key_Tab);
    EXPECT_EQ(isInPanel(), comes);
  }
  for (int step = 0; isInPanel() && step < 10; ++step) stage.Press(Qt::Key_Left);
  EXPECT_FALSE(isInPanel());
}

TEST_F(Minigames, SlotSpinsByButtonByLeverAndByItself) {
  Open(MinigameType::MiniSpin, "de");
  stage.Shot("mini slot");
  const auto stands = [&] { return Is<MinigameSlotController>("mayAct"); };
  for (const char* control : {"BTN_MiniSpin", "BTN_MiniLever"}) {
    stage.Click(control);
    stage.Run(1_s);
    stage.Shot("turning");
    stage.RunUntil(stands, 10_s);
    stage.Run(0.5_s);
    stage.Shot("stands");
    EXPECT_EQ(Seen(), Chips()) << control;
  }
  stage.Click("BTN_MiniPays");
  stage.Run(0.5_s);
  stage.Shot("pays");
  stage.Click("BTN_MiniPaysClose");
  stage.Click("BTN_MoreMini");
  stage.Run(0.5_s);

  // The stake is kept, and whoever looks at the other game while the reels turn sees what that has brought.
  const auto stake = [&] { return stage.Scenes().FindComponent<MinigameController>()->property("stake").toLongLong(); };
  const auto chosen = stake();
  stage.Click("BTN_MiniSpin");
  stage.Run(0.3_s);
  stage.Click("TAB_MiniPoker");
  stage.RunUntil([&] { return Is<MinigamePokerController>("mayAct"); }, 10_s);
  EXPECT_EQ(Seen(), Chips());
  stage.Click("TAB_MiniSlot");
  stage.RunUntil(stands, 10_s);
  EXPECT_EQ(stake(), chosen);

  // A lost line ends automatic play.
  stage.Click("BTN_MiniAuto");
  EXPECT_TRUE(Is<MinigameSlotController>("isAutomatic"));
  for (auto* one : stage.Portal().Get<localportal::Tables>().All()) one->CutLineOf(std::to_string(m_me));
  stage.RunUntil([&] { return !stands(); }, 10_s);
  stage.RunUntil(stands, 20_s);
  EXPECT_FALSE(Is<MinigameSlotController>("isAutomatic"));

  stage.Click("BTN_MiniAuto");
  stage.Click("BTN_MiniSpin");
  const int64_t before = stage.Portal().Get<localportal::Tables>().Played;
  stage.Run(20_s);
  EXPECT_GE(stage.Portal().Get<localportal::Tables>().Played, before + 3);
  stage.Shot("automatic");
  // It ends when nobody sees it any more, also where the game itself lives on, and with the panel.
  auto& panel = stage.Get<portal::IMinigamesHUDTab>();
  const auto expectRest = [&] {
    stage.Run(1_s);
    const int64_t after = stage.Portal().Get<localportal::Tables>().Played;
    stage.Run(10_s);
    EXPECT_EQ(stage.Portal().Get<localportal::Tables>().Played, after);
  };
  panel.FadeMinigames(false);
  expectRest();
  panel.FadeMinigames(true);
  stage.Run(1_s);
  EXPECT_FALSE(Is<MinigameSlotController>("isAutomatic"));
  stage.Click("BTN_MiniAuto");
  stage.Click("BTN_MiniSpin");
  stage.Run(1_s);
  panel.CloseMinigames({});
  expectRest();
}

// It may have arrived, or not. The next press asks for the same one.
TEST_F(Minigames, ASpinWhoseAnswerIsLostIsPaidOnce) {
  Open(MinigameType::MiniSpin);
  auto& switches = stage.Portal().Switches();
  const auto& played = stage.Portal().Get<localportal::Tables>().Played;
  const auto spin = [&] {
    stage.Click("BTN_MiniSpin");
    ASSERT_TRUE(stage.RunUntil([&] { return Is<MinigameSlotController>("mayAct"); }, 20_s));
    stage.Run(1_s);
  };
  for (const bool arrives : {true, false}) {
    const int64_t before = played;
    arrives ? switches.LoseAnswer(rpc::Minislot::Spin::Path, 5)
            : switches.Fail(rpc::Minislot::Spin::Path, engine::Status::Unavailable, 5);
    spin();
    EXPECT_EQ(played, before + arrives);
    EXPECT_EQ(Seen(), Chips());
    EXPECT_FALSE(Is<MinigameSlotController>("mayChangeStake"));
    stage.Shot("in doubt");
    spin();
    EXPECT_EQ(played, before + 1) << arrives;
    EXPECT_EQ(Seen(), Chips()) << arrives;
    EXPECT_TRUE(Is<MinigameSlotController>("mayChangeStake"));
  }
}

// Who has lost nearly all, and wants no new chips, is offered stakes that they can pay.
TEST_F(Minigames, StakesFollowWhoHasLost) {
  Open(MinigameType::MiniSpin);
  const auto stake = [&] { return stage.Scenes().FindComponent<MinigameController>()->property("stake").toLongLong(); };
  const int64_t left = stake() - 1;
  stage.Portal().Get<localportal::Accounts>().Pay(m_me, left - Chips());
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = left});
  stage.Click("BTN_MiniSpin");
  stage.Run(1_s);
  EXPECT_GT(stake(), left) << "there may be new chips for it";
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_LE(stake(), left);
  stage.Click("BTN_MiniSpin");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
}

TEST_F(Minigames, TellWhatGoesWrong) {
  Open(MinigameType::MiniPoker, "de");
  auto& tables = stage.Portal().Get<localportal::Tables>();
  const auto table = [&] {
    for (auto* one : tables.All())
      if (one->SeatOf(std::to_string(m_me)) >= 0) return one;
    throw std::runtime_error("I sit nowhere");
  };
  // The other game, tapped at once: it opens as soon as it can.
  stage.Click("TAB_MiniSlot");
  stage.Shot("opens");
  stage.Run(0.5_s);
  stage.Click("TAB_MiniPoker");
  stage.RunUntil([&] { return Is<MinigamePokerController>("mayAct"); }, 10_s);

  stage.Portal().Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 5);
  for (auto* one : tables.All()) one->CutLineOf(std::to_string(m_me));
  stage.Run(2.5_s);
  stage.Shot("lost");
  EXPECT_TRUE(stage.Shows("Verbindung weg. Gleich wieder da."));
  stage.RunUntil([&] { return Is<MinigamePokerController>("mayAct"); }, 40_s);

  // Somebody else wins the pot.
  const auto winner = stage.Portal().Get<localportal::Accounts>().Create("Fortunata", false).Id;
  stage.Portal().Get<localportal::Pots>().Win("minipoker", winner);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Fortunata hat den Jackpot gewonnen!"));
  stage.Shot("the jackpot is gone");

  // The table ends.
  bool wasAsked = false;
  stage.Get<portal::IMinigamesHUDTab>().OnOpenCloseMinigames.Add(&m_ears, [&] { wasAsked = true; });
  table()->Close("maintenance");
  for (auto* one : tables.All()) one->Close("maintenance");
  stage.Run(1_s);
  EXPECT_TRUE(wasAsked);
}

// In a browser they lie above the player's friends, beside the game.
TEST_F(Minigames, ArePlayedInTheStripBesideAGame) {
  m_me = std::stoll(stage::SignIn(stage).UserId);
  stage.Scenes().Load("ExtendedCanvasScene");
  stage.Run(1_s);
  stage.Click("BTN_OpenCloseMinigames");
  Await(false);
  stage.Click("BTN_MiniAct");
  Await(true);
  stage.Shot("strip");
  EXPECT_FALSE(stage.IsOpen(Panel::Scene)) << "twice the same";
  stage.Get<Panel>().FadeMinigames(false);
  EXPECT_TRUE(stage.Get<Panel>().IsShown()) << "only the bar has gone";
  stage.Click("BTN_OpenCloseMinigames");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Get<Panel>().MinigamesOpened());
}

}  // namespace minigames
