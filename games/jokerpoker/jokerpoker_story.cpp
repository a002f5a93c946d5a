#include "jokerpoker/joker_poker_controller.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "tables/frame/game_on_stage.h"
#include "telemetry/start.h"

namespace jokerpoker {
namespace {

using namespace stage::literals;

struct JokerPokerStory : tables::GameOnStage<JokerPokerController> {
  // As its tile at home does.
  void OpenTile() {
    auto& opened = stage.Get<portal::GameHandover>().OpenedGameData;
    opened.set_game_type(portal::liveops_api::GAME_TYPE_JOKER_POKER);
    opened.set_internal_id("jokerpoker");
    stage.Get<core::INavigationService>().LoadScene("jokerpokerLayout");
    Arrive("jokerpokerLayout");
  }
  void Open() {
    OpenTile();
    stage.RunUntil([&] { return Is("isOpen"); }, 10_s);
    stage.Run(1_s);
  }
  void WaitForMe() {
    stage.RunUntil([&] { return Is("mayAct") && !stage.Find("BTN_Act")->property("isDeaf").toBool(); }, 10_s);
  }
  void Deal() {
    WaitForMe();
    stage.Click("BTN_Act");
    stage.RunUntil([&] { return Is("isDealt"); }, 10_s);
    WaitForMe();
  }
  int64_t Chips() { return stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips; }
  int64_t Seen() { return stage.Get<profile::UserSessionData>().Chips; }
  void ChooseHands(int count) {
    const auto hands = [this] { return m_table->property("count").toInt(); };
    while (hands() != count) {
      stage.Click(hands() < count ? "BTN_MoreHands" : "BTN_LessHands");
      stage.Run(0.45_s);
    }
  }
  // A whole round, by the hints or against them.
  void PlayRound(const std::string& name) {
    Deal();
    stage.Shot(name + " dealt");
    stage.Click("BTN_Act");
    WaitForMe();
    stage.Run(0.6_s);
    stage.Shot(name + " drawn");
    EXPECT_FALSE(Is("isDealt"));
  }
};

}  // namespace

TEST_F(JokerPokerStory, PlaysWithOneFourAndTenHands) {
  SignIn("en", 11, 500'000);
  Open();
  stage.Shot("table");
  EXPECT_EQ(stage.Get<net::SessionService>().ParentGameId(), "jokerpoker") << "a kick would not be heeded";
  for (const QSize size : {QSize(2340, 1080), QSize(1024, 768), QSize(1920, 1080)}) {
    stage.Scenes().Window().resize(size);
    stage.Run(0.3_s);
    stage.Shot("table at " + std::to_string(size.width()));
  }
  for (const int hands : {1, 4, 10}) {
    ChooseHands(hands);
    PlayRound(std::to_string(hands) + " hands");
    stage.Run(5_s);
    EXPECT_EQ(Seen(), Chips()) << hands << " hands";
  }
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
}

// One button deals and exchanges: who presses again while the cards turn has not seen them yet.
TEST_F(JokerPokerStory, AnImpatientPressNeitherExchangesNorStakes) {
  SignIn("en", 11, 500'000);
  Open();
  ChooseHands(1);
  WaitForMe();
  for (const bool isDealt : {true, false}) {
    stage.Click("BTN_Act");
    stage.RunUntil([&] { return Is("mayAct") && Is("isDealt") == isDealt; }, 10_s);
    for (int press = 0; press < 2; ++press) {
      stage.Click("BTN_Act");
      stage.Run(0.3_s);
      EXPECT_TRUE(Is("mayAct")) << "nothing is asked for";
      EXPECT_EQ(Is("isDealt"), isDealt);
    }
    WaitForMe();
  }
}

TEST_F(JokerPokerStory, FindsTheDealtHandAgain) {
  SignIn("de", 3, 500'000);
  Open();
  Deal();
  const auto faces = Now().Dealt.Faces;
  const auto table = m_table->TableId();
  stage.Click("BTN_Pays");
  stage.Run(0.6_s);
  stage.Shot("pays");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(Is("hasPays"));

  // The line breaks. What the player has chosen holds.
  stage.Click("CARD_1");
  const auto chosen = m_table->property("hands");
  Table().CutLineOf(m_table->Me());
  stage.Run(1.5_s);
  stage.Shot("lost");
  stage.RunUntil([&] { return m_table->IsInStep() && Is("mayAct"); }, 20_s);
  EXPECT_EQ(Now().Dealt.Faces, faces);
  EXPECT_EQ(m_table->property("hands"), chosen);

  // The app ends.
  stage.Restart();
  stage::SignIn(stage);
  Open();
  EXPECT_EQ(m_table->TableId(), table);
  EXPECT_EQ(Now().Dealt.Faces, faces);
  stage.Shot("there again");

  // The line fails on the way back: that is no reason to begin at another table.
  for (const char* path : {rpc::Grouping::Locate::Path, rpc::Grouping::Join::Path}) {
    stage.Restart();
    stage::SignIn(stage);
    stage.Portal().Switches().Fail(path, engine::Status::Unavailable, 99);
    const size_t tables = Tables().All().size();
    OpenTile();
    stage.Run(5_s);
    EXPECT_EQ(Is("isOpen"), path == rpc::Grouping::Join::Path) << "the seat is still the player's";
    EXPECT_EQ(Tables().All().size(), tables) << path;
    stage.Portal().Switches().Clear();
    stage.Restart();
    stage::SignIn(stage);
    Open();
    EXPECT_EQ(m_table->TableId(), table) << path;
    EXPECT_EQ(Now().Dealt.Faces, faces) << path;
  }
  stage.Click("BTN_Act");
  WaitForMe();
  EXPECT_FALSE(Is("isDealt"));
}

TEST_F(JokerPokerStory, TellsTheStatisticsOfWhoLeavesADealtHand) {
  telemetry::Start();
  SignIn("en", 11, 500'000);
  Open();
  Deal();
  stage.Click("BTN_Home");
  const auto told = tables::MatchesTold(stage);
  ASSERT_FALSE(told.empty());
  EXPECT_EQ(told.back(), "close BTN_Home");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Your hand waits for you"));
  stage.Shot("left");
}

TEST_F(JokerPokerStory, CollectsTheGoldenCard) {
  SignIn("en", 5, 500'000);
  constexpr int64_t Stake = 1'000;
  auto& pots = stage.Portal().Get<localportal::Pots>();
  pots.Feed("jokerpoker", 1'000'000);  // so that it can be won
  const int64_t pot = pots.Read("jokerpoker").Chips;
  // The table's next deal holds it.
  const auto falls = [&](uint64_t seed) {
    rules::Chance chance(rules::Chance(seed).Next());
    for (int left = 53; left > 48; --left) chance.Below(left);  // five cards
    return localportal::Pots::IsWonBy(Stake, pot, chance);
  };
  uint64_t seed = 0;
  while (!falls(seed)) ++seed;
  Tables().Seeds = rules::Chance(seed);
  Open();
  EXPECT_EQ(m_table->property("pot").toLongLong(), pot);
  while (m_table->property("stake").toLongLong() < Stake) {
    stage.Click("BTN_MoreStake");
    stage.Run(0.45_s);
  }
  const int64_t before = Chips();
  stage.Click("BTN_Act");
  ASSERT_TRUE(stage.RunUntil([&] { return m_table->property("golden").toLongLong() > 0; }, 10_s));
  stage.Run(2.5_s);
  stage.Shot("golden card");
  EXPECT_EQ(m_table->property("golden").toLongLong(), pot + Stake / 100);
  EXPECT_EQ(Chips(), before + pot + Stake / 100) << "the stake comes back";
  stage.Click("BTN_Collect");
  stage.Run(2_s);
  EXPECT_EQ(Seen(), Chips());
  EXPECT_TRUE(Is("mayAct")) << "the next round begins at once";
  stage.Shot("collected");

  // Some portals only let it fall.
  for (const auto& [chips, isTold] : {std::pair{9'000, true}, {9'500, false}}) {
    quillongames::api::jokerpoker::GoldenCardUpdatedEvent fall;
    fall.set_amount(uint64_t(chips));
    google::protobuf::Any event;
    event.PackFrom(fall);
    Table().Tell(event);
    stage.Run(2_s);
    EXPECT_EQ(m_table->property("potWinner").toString(), isTold ? "Somebody" : "");
    stage.Run(5_s);
  }

  // Somebody else has the next one.
  const auto& winner = stage.Portal().Get<localportal::Residents>().All().front();
  stage.Portal().Switches().Delay(rpc::JokerPoker::Play::Path, 0.5);
  WaitForMe();
  stage.Click("BTN_Act");
  pots.Win("jokerpoker", winner.Id);
  stage.Run(2_s);
  EXPECT_TRUE(Is("isDealt"));
  EXPECT_EQ(m_table->property("potWinner").toString().toStdString(), winner.Username);
  stage.Shot("somebody else has it");
  stage.Run(5_s);
  EXPECT_EQ(m_table->property("potWinner").toString(), "");
}

}  // namespace jokerpoker
