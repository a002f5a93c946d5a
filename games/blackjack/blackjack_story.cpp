// Blackjack in the whole app, with the mouse alone.
#include "blackjack/black_jack_controller.h"
#include "diagnostics/logging/log_capturer.h"
#include "diagnostics/tools/game_console.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "localportal/blackjack/blackjack.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using rules::blackjack::Result, rules::blackjack::TotalsOf;
using Dealt = rules::blackjack::Round;

namespace {

struct AtBlackjack : portal::LobbyStory {
  void Open(const std::string& language = "es") {
    table = &EnterGame<blackjack::BlackJackController>("blackjack", language);
  }
  // The next hand will be one for which this holds after these moves.
  template <class Condition>
  void Prepare(std::string_view moves, Condition isSo) {
    for (uint64_t seed = 0;; ++seed) {
      if (!isSo(Dealt(rules::Chance(seed).Next(), moves))) continue;
      stage.Portal().Get<localportal::Blackjack>().Seeds = rules::Chance(seed);
      return;
    }
  }
  void Do(const std::string& button) {
    stage.Click(button);
    Wait();
  }
  void Wait() {
    stage.RunUntil([&] { return !Actions().isEmpty() || table->property("isInsuring").toBool(); });
    stage.Run(0.6_s);
  }
  QStringList Actions() { return table->property("actions").toStringList(); }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  localportal::Account AtThePortal() {
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }
  void Give(int64_t chips) {
    stage.Portal().Get<localportal::Accounts>().Pay(AtThePortal().Id, chips);
    stage.Get<profile::UserSessionData>().Chips += chips;
  }
  blackjack::BlackJackController* table = nullptr;
};

bool IsDealersBlackjack(const Dealt& round) { return TotalsOf(round.House()).Best == 21 && round.House().size() == 2; }
int Mine(const Dealt& round) { return TotalsOf(round.Mine()[0].Cards).Best; }

}  // namespace

TEST_F(AtBlackjack, AHandIsPlayedFromTheTileToItsEnd) {
  Open();
  stage.Shot("table");
  EXPECT_EQ(table->property("stake").toInt(), 200) << "the highest below 3 % of 10,000";
  stage.Click("BTN_More");
  stage.Click("BTN_Less");
  stage.Click("BTN_Less");
  EXPECT_TRUE(stage.Shows("100"));
  Prepare("HS", [](const Dealt& round) {
    return round.IsOver() && round.House().size() == 3 && round.Mine()[0].Cards.size() == 3 &&
           round.Mine()[0].Ends == Result::Win && round.House()[0].Rank >= 10;
  });
  const int64_t before = Shown();
  stage.Click("BTN_START");
  stage.Run(0.1_s);
  EXPECT_EQ(Shown(), before - 100) << "the stake is gone at once";
  stage.Run(0.8_s);
  stage.Shot("dealing");
  stage.Run(0.9_s);
  stage.Shot("the dealer peeks");
  Wait();
  stage.Shot("my turn");
  Do("BTN_HIT");
  stage.Shot("hit");
  stage.Click("BTN_STAND");
  stage.Run(2.6_s);
  stage.Shot("turned");
  EXPECT_EQ(Shown(), before - 100) << "the end is not told before it is seen";
  Wait();
  stage.Shot("won");
  EXPECT_EQ(Shown(), before + 100);
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  Prepare("", [](const Dealt& round) {
    return round.May(rules::blackjack::Move::Surrender) && TotalsOf(round.Mine()[0].Cards).Least == 16;
  });
  Do("BTN_START");
  EXPECT_EQ(table->property("advice").toString(), "STAND") << "the gold one: a card might ruin the hand";
  Do("BTN_SURRENDER");
  stage.Shot("surrendered");
  EXPECT_EQ(Shown(), before + 50);
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BlackJack"); }, 10_s)) << "between hands nobody is asked";
  Open();
  EXPECT_EQ(table->property("stake").toInt(), 100) << "as before";
}

// The small games read the balance when they are closed.
TEST_F(AtBlackjack, AWinIsSeenOnceThoughTheBalanceIsReadMeanwhile) {
  Open();
  const auto win = [](const Dealt& round) { return round.IsOver() && round.Mine()[0].Ends == Result::Win; };
  Prepare("S", win);
  Do("BTN_START");
  stage.Click("BTN_STAND");
  stage.Run(1_s);
  stage.Get<portal::Purse>().Read();
  Wait();
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  Prepare("S", win);  // now while the call is under way
  Do("BTN_START");
  stage.Portal().Switches().Delay(rpc::BlackJack::Stand::Path, 1);
  stage.Click("BTN_STAND");
  stage.Get<portal::Purse>().Read();
  Wait();
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtBlackjack, AHandThatThePortalHasEndedIsPaidOnce) {
  Open();
  Prepare("S", [](const Dealt& round) { return round.IsOver() && round.Mine()[0].Ends == Result::Win; });
  Do("BTN_START");
  stage.Run({localportal::Blackjack::SecondsToComeBack + 1});
  stage.Get<portal::Purse>().Read();
  stage.Run(1_s);
  Do("BTN_STAND");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtBlackjack, DealsTheRareHands) {
  Open("de");
  Give(100'000);
  Prepare("PPP", [](const Dealt& round) {
    return round.Mine().size() == 4 && round.InPlay() == 0 && round.Mine()[0].Cards[0].Rank == 8 &&
           round.May(rules::blackjack::Move::Double);
  });
  Do("BTN_START");
  EXPECT_EQ(Actions().size(), 5);
  stage.Shot("a pair");
  for (int split = 0; split < 3; ++split) {
    Do("BTN_SPLIT");
    stage.Shot("split");
  }
  EXPECT_FALSE(Actions().contains("SPLIT"));
  Do("BTN_DOUBLE");
  while (!Actions().contains("START")) Do("BTN_STAND");
  stage.Shot("four hands end");
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  Prepare("", [](const Dealt& round) {
    return round.May(rules::blackjack::Move::Insure) && IsDealersBlackjack(round) && Mine(round) == 19;
  });
  const int64_t before = Shown();
  Do("BTN_START");
  stage.Shot("insurance");
  stage.Click("BTN_Insure");
  stage.Run(1_s);
  stage.Shot("insured");
  Wait();
  stage.Shot("insurance pays");
  EXPECT_EQ(Shown(), before) << "the stake is back";

  Prepare("", [](const Dealt& round) {
    return round.May(rules::blackjack::Move::Insure) && !IsDealersBlackjack(round) && Mine(round) == 20;
  });
  Do("BTN_START");
  Do("BTN_Insure");
  EXPECT_EQ(table->property("insured").toInt(), 100) << "it lies there until the end";
  Do("BTN_STAND");
  EXPECT_EQ(table->property("insured").toInt(), 0);
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  const int64_t last = Shown();
  Prepare("", [](const Dealt& round) { return IsDealersBlackjack(round) && Mine(round) == 21 && round.IsOver(); });
  stage.Click("BTN_START");
  stage.Run(4_s);
  stage.Shot("blackjack on both sides");
  Wait();
  stage.Shot("blackjack is a push");
  EXPECT_EQ(Shown(), last);
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

// The player never loses a chip, nor wins one twice, whatever the line does.
TEST_F(AtBlackjack, ShowsHowThingsStandAfterAFailedCall) {
  Open();
  auto& line = stage.Portal().Switches();
  Prepare("", [](const Dealt& round) { return !round.IsOver() && Mine(round) == 12 && round.House()[0].Rank == 5; });
  line.LoseAnswer(rpc::BlackJack::Start::Path, 100);  // dealt, but nobody knows
  stage.Click("BTN_START");
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); });
  stage.Run(1_s);
  stage.Shot("no answer");
  line.Clear();
  stage.Click("BTN_Success");
  Wait();
  stage.Shot("the hand is there");
  EXPECT_TRUE(Actions().contains("HIT"));
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  line.LoseAnswer(rpc::BlackJack::Stand::Path, 100);
  stage.Click("BTN_STAND");
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); });
  line.Clear();
  stage.Run(1_s);
  stage.Click("BTN_Success");
  Wait();
  EXPECT_TRUE(Actions().contains("START"));
  EXPECT_EQ(Shown(), AtThePortal().Chips) << "what was read is not paid once more";
}

TEST_F(AtBlackjack, AWishWaitsForChipsAndIsDoneOnce) {
  Open();
  Prepare("", [](const Dealt& round) { return !round.IsOver() && Mine(round) == 11 && round.House()[0].Rank == 6; });
  Do("BTN_START");
  Give(-Shown());
  stage.Click("BTN_DOUBLE");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("OutOfChipsPopupScene"); }));
  stage.Run(1_s);
  stage.Shot("too few chips");
  Give(5000);
  Send(portal::OnIAPRewardCollected{});
  Send(portal::OnIAPRewardCollected{});
  stage.Click("BTN_Close");
  Wait();
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::BlackJack::Double>().size(), 1u);
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

// Another device has spent them.
TEST_F(AtBlackjack, ShowsTheTrueChipsWhenTheyDoNotSuffice) {
  Open("de");
  stage.Portal().Get<localportal::Accounts>().Pay(AtThePortal().Id, 150 - Shown());
  stage.Click("BTN_START");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }));
  stage.Run(1_s);
  stage.Shot("refused");
  EXPECT_EQ(Shown(), 150);
  stage.Click("BTN_Decline");
  Wait();
  stage.Click("BTN_Less");
  Do("BTN_START");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

// Another device may look in as well.
TEST_F(AtBlackjack, AHandGoesOnAfterTheAppHasDied) {
  Open();
  Prepare("PS", [](const Dealt& round) {
    return !round.IsOver() && round.Mine().size() == 2 && round.Mine()[0].Cards[0].Rank == 8;
  });
  Do("BTN_START");
  Do("BTN_SPLIT");
  Do("BTN_STAND");
  const int64_t staked = Shown();
  Open("de");
  Wait();
  stage.Shot("the hand is still there");
  EXPECT_TRUE(Actions().contains("HIT"));
  EXPECT_EQ(Shown(), staked);
  while (!Actions().contains("START")) Do("BTN_STAND");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  Do("BTN_START");
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::BlackJack::Start>().size(), 2u);
}

// It would look as if no hand lay there, and the next one would be staked beside it.
TEST_F(AtBlackjack, StaysShutWhileNobodyKnowsWhetherAHandIsOpen) {
  Open();
  Prepare("", [](const Dealt& round) { return !round.IsOver(); });
  Do("BTN_START");
  auto& line = stage.Portal().Switches();
  line.Fail(rpc::BlackJack::Snapshot::Path, engine::Status::Unavailable, 5);
  Enter(portal::LinkToGame("blackjack"), "de");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 20_s));
  stage.Run(1_s);
  stage.Shot("not now");
  EXPECT_FALSE(stage.Find("BTN_START"));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BlackJack"); }, 10_s));
  Open();
  Wait();
  EXPECT_TRUE(Actions().contains("HIT"));
}

TEST_F(AtBlackjack, WhoeverThoughtTooLongSeesHowTheHandEnded) {
  Open();
  Prepare("",
          [](const Dealt& round) { return round.May(rules::blackjack::Move::Double) && round.House()[0].Rank == 6; });
  Do("BTN_START");
  stage.Portal().Get<localportal::Blackjack>().EndLeftBehind(AtThePortal());
  Do("BTN_DOUBLE");
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_TRUE(Actions().contains("START"));
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtBlackjack, WhoeverStayedAwayHearsHowTheHandEnded) {
  Open();
  Prepare("S", [](const Dealt& round) { return round.IsOver() && round.Mine()[0].Ends == Result::Lose; });
  Do("BTN_START");
  stage.Run(2_s);  // until that is remembered
  stage.Portal().Get<localportal::Blackjack>().EndLeftBehind(AtThePortal());
  const std::string missed = "Esta vez tu mano ha perdido";
  Open();
  EXPECT_TRUE(stage.Shows(missed));
  Do("BTN_START");
  while (!Actions().contains("START")) Do("BTN_STAND");
  Open();
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows(missed)) << "that one was seen";
}

TEST_F(AtBlackjack, TestersReadTheStatesOfTheHand) {
  Open();
  const auto asked = [&] {
    stage.Get<diagnostics::GameConsole>().CheckCommand("blackjack");
    stage.Run(0.5_s);
    return stage.Get<diagnostics::LogCapturer>().Lines().back().Text;
  };
  EXPECT_NE(asked().find("no hand"), std::string::npos);
  Prepare("P", [](const Dealt& round) { return !round.IsOver() && round.Mine().size() == 2 && !round.IsInsured(); });
  Do("BTN_START");
  Do("BTN_SPLIT");
  const int64_t chips = Shown();
  EXPECT_EQ(asked(),
            R"(blackjack: game: "player" player_hands: "playing" player_hands: "playing" dealer_hand: "waiting")");
  EXPECT_EQ(Shown(), chips);
  EXPECT_FALSE(Actions().isEmpty()) << "the hand goes on";

  const auto& statistics = static_cast<engine::PlayEngineAnalytics&>(stage.Get<engine::EngineAnalytics>());
  const std::string device = " device_id=" + stage.Get<engine::Device>().Id() + " ";
  for (const char* event : {"blackjack_started", "blackjack_split", "blackjack_snapshot"})
    EXPECT_TRUE(statistics.WasAsked("CustomEvent " + std::string(event) + device)) << event;
}

// Some tell only of hands that one can name.
TEST_F(AtBlackjack, OpensAtAPortalThatTellsNothingOfEarlierHands) {
  stage.Portal().Switches().Fail(rpc::BlackJack::Snapshot::Path, engine::Status::Unknown, 100);
  Open();
  EXPECT_TRUE(Actions().contains("START"));
}

TEST_F(AtBlackjack, AsksBeforeAHandIsLeftAndPaysItAtOnce) {
  Open();
  Prepare("HS", [](const Dealt& round) {
    const auto& cards = round.Mine()[0].Cards;
    return cards.size() == 3 && TotalsOf({cards[0], cards[1]}).Best < 9 && TotalsOf(cards).Best > 17 &&
           round.House()[0].Rank == 6 && round.Mine()[0].Ends == Result::Win;
  });
  stage.Portal().Switches().Delay(rpc::BlackJack::Start::Path, 4);
  stage.Click("BTN_START");
  stage.Run(1.5_s);
  stage.Shot("a slow line");
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("QuestionScene")) << "also before the cards are there";
  stage.Shot("question");
  stage.Click("BTN_Decline");
  Wait();
  stage.Click("BTN_Settings");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SettingsScene"); }));
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(1_s);
  stage.Press(Qt::Key_Escape);
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SettingsScene"); }));
  stage.Click("BTN_Sound");
  EXPECT_TRUE(stage.Shows("Halten"));
  stage.Shot("settings changed in mid-hand");
  const int64_t staked = Shown();
  stage.Click("BTN_Home");
  stage.Run(1_s);
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BlackJack"); }, 10_s));
  stage.Run(2_s);
  EXPECT_EQ(Shown(), staked + 400) << "it took the card that couldn't bust it, and won";
  EXPECT_TRUE(stage.Shows("Deine Hand hat 400 gewonnen"));
  stage.Shot("left");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}
