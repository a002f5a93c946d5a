#include <set>

#include "bingo/bingo_on_stage.h"
#include "bingo/company/bingo_company.h"
#include "bingo/match/bingo_match_controller.h"
#include "bingo/match/match_events.h"
#include "diagnostics/tools/game_console.h"
#include "engine/files.h"
#include "localportal/bingo/small_games.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "profile/user_session_data.h"
#include "rules/bingo_company_messages.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"

using namespace stage::literals;

namespace {

using namespace rules::bingo;

// Another player in the room, with a line of their own.
class Neighbour : public engine::Owner {
 public:
  explicit Neighbour(stage::Stage& stage, const std::string& room = "201") {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    const auto who = accounts.Create("Carmen", false);
    Client.Enter({stage.Portal().Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path, who.IdText(),
                  accounts.NewToken(who.Id), "neighbour"});
    Client.GoTo(room);
  }
  ~Neighbour() { EndLife(); }

 private:
  bingo::BingoBus m_bus;

 public:
  bingo::BingoClient Client{m_bus};
};

std::vector<int> NumbersOf(const Card& card) {
  std::vector<int> numbers = card.numbers;
  std::erase(numbers, 0);
  return numbers;
}

// These balls first, then all others.
std::vector<int> Balls(const std::vector<int>& first) {
  std::vector<int> balls;
  const auto add = [&](int ball) {
    if (std::ranges::find(balls, ball) == balls.end()) balls.push_back(ball);
  };
  for (const int ball : first) add(ball);
  for (int ball = 1; ball <= 90; ++ball) add(ball);
  return balls;
}

struct BingoMatchStory : bingo::BingoStory {
  // Few others, and time enough until the next match.
  void Sit(const std::string& room = "201") {
    ComeIn();
    Hall().LeastRegulars = 2;
    GoTo(room);
    stage.RunUntil([&] { return !Now().IsRunning() && Client().UntilMatch() > (room == "203" ? 6 : 8); }, 200_s);
  }
  void Buy(const std::string& pack) {
    Client().Ask(PurchasePack{pack});
    ASSERT_TRUE(stage.RunUntil([&] { return Now().Shop.Bought > 0; }));
  }
  static std::vector<Card> Bought(const bingo::Match& match) {
    std::vector<Card> cards = match.Shop.Cards;
    std::erase_if(cards, [](const Card& card) { return !card.purchased; });
    return cards;
  }
  // Both buy a card, and at the end mine lacks one number: the third extra ball is the one. Tells which.
  int LackOne(Neighbour& carmen) {
    stage.RunUntil([&] { return carmen.Client.Place().In() == "203"; });
    Buy("1");
    carmen.Client.Ask(PurchasePack{"1"});
    stage.RunUntil([&] { return carmen.Client.Match().Shop.Bought == 1; });
    auto mine = NumbersOf(Bought(Now()).front());
    const std::vector<int> hers = NumbersOf(Bought(carmen.Client.Match()).front());
    const auto missing =
        std::ranges::find_if(mine, [&](int number) { return std::ranges::find(hers, number) == hers.end(); });
    if (missing == mine.end()) return 0;
    const int wanted = *missing;
    mine.erase(missing);
    std::vector<int> first = mine;
    for (const int number : hers) first.push_back(number);
    std::vector<int> balls = Balls(first);
    std::erase(balls, wanted);
    // After the bingo two balls miss, then mine comes.
    std::set<int> all(first.begin(), first.end());
    balls.insert(balls.begin() + long(all.size()) + 2, wanted);
    NextBalls() = balls;
    return wanted;
  }
  // The chips before that.
  int64_t LearnUntilTheLine() {
    ComeIn("es", true);
    const int64_t before = Client().Account().Chips();
    GoTo("201");
    stage.RunUntil([&] { return stage.Find("BTN_SkipTutorial") != nullptr; }, 10_s);
    stage.Run(1_s);
    stage.Shot("take some cards");
    for (const QSize size : {QSize(2340, 1080), QSize(1024, 768), QSize(1920, 1080)}) {
      stage.Scenes().Window().resize(size);
      stage.Run(0.3_s);
      stage.Shot("… at " + std::to_string(size.width()));
    }
    const auto bingo = [&] { return stage.Find("PRIZE_2")->property("amount").toString(); };
    const QString promised = bingo();
    stage.Click("BTN_Pack1");
    EXPECT_TRUE(stage.RunUntil([&] { return Now().Cards.size() == 5; }, 20_s));
    EXPECT_EQ(bingo(), promised);
    EXPECT_TRUE(stage.RunUntil([&] { return Now().Won.size() == 1; }, 60_s));
    stage.Run(2_s);
    EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, before + 500);
    return before;
  }
  const bingo::Match& Now() { return Client().Match(); }
  std::vector<int>& NextBalls() { return Hall().Find(Client().Place().In())->NextBalls; }
};

}  // namespace

// With 24 cards: a line that two share, then my own super bingo.
TEST_F(BingoMatchStory, SharesALineAndWinsTheSuperBingo) {
  Sit();
  Neighbour carmen(stage);
  stage.RunUntil([&] { return carmen.Client.Place().In() == "201"; });
  Buy("24");
  EXPECT_EQ(Bought(Now()).size(), 24u);
  carmen.Client.Ask(PurchasePack{"24"});
  stage.RunUntil([&] { return carmen.Client.Match().Shop.Bought == 24; });

  // A number that stands in the first row of a card of each of us completes both.
  const auto mine = Bought(Now());
  std::vector<int> first;
  const Card* winner = nullptr;
  for (const auto& card : mine)
    for (const auto& other : carmen.Client.Match().Shop.Cards) {
      const std::vector<int> row(card.numbers.begin(), card.numbers.begin() + 9);
      const std::vector<int> rival(other.numbers.begin(), other.numbers.begin() + 9);
      const auto shared = std::ranges::find_if(
          row, [&](int number) { return number > 0 && std::ranges::find(rival, number) != rival.end(); });
      if (winner || shared == row.end() || std::ranges::equal(row, rival)) continue;
      winner = &card;
      for (const auto& numbers : {row, rival})
        for (const int number : numbers)
          if (number > 0 && number != *shared) first.push_back(number);
      first.push_back(*shared);
    }
  ASSERT_TRUE(winner);
  for (const int number : NumbersOf(*winner)) first.push_back(number);
  NextBalls() = Balls(first);

  auto& client = Client();
  std::vector<bingo::OnWin> wins;
  struct : engine::Owner {
  } listener;
  stage.Get<bingo::BingoBus>().On<bingo::OnWin>(&listener, [&](const bingo::OnWin& win) { wins.push_back(win); });
  const int64_t before = client.Account().Chips();
  stage.RunUntil([&] { return client.Match().Cards.size() == 24; }, 60_s);
  stage.Run(0.5_s);
  stage.Shot("24 cards come in");
  stage.RunUntil([&] { return client.Match().Balls.size() == 6; }, 60_s);
  stage.Run(0.3_s);
  stage.Shot("the sixth ball rolls in");
  stage.RunUntil([&] { return !wins.empty(); }, 60_s);
  EXPECT_EQ(wins[0].prize, "LINE");
  EXPECT_TRUE(wins[0].isMine);
  const size_t sharers = client.Match().Won.at(0).ids.size();
  EXPECT_GE(sharers, 2u);
  EXPECT_GT(client.Account().Chips(), before);
  stage.Run(2_s);
  stage.Shot("a shared line");
  stage.RunUntil([&] { return wins.size() == 3; }, 90_s);
  EXPECT_EQ(stage.Find("PRIZE_0")->property("others").toInt(), int(sharers) - 1);
  EXPECT_EQ(stage.Find("PRIZE_0")->property("userId").toString().toStdString(), client.Account().User.ID);
  EXPECT_EQ(wins[2].prize, "SUPER_BINGO");
  EXPECT_TRUE(wins[2].isMine);
  const int64_t paid = client.Match().Won.at(2).reward;
  stage.Run(2.5_s);
  stage.Shot("my super bingo");
  stage.Run(3.2_s);
  stage.Shot("the cards fall");
  EXPECT_EQ(stage.Find("PRIZE_2")->property("amount").toString().toStdString(), shell::ToQuantityFormatString(paid));
  stage.RunUntil([&] { return !client.Match().IsRunning(); });
}

// As after a lesson, which ends while the others play.
TEST_F(BingoMatchStory, NamesNoWinnersOfAMatchThatIHaveHardlySeen) {
  Sit();
  int heard = 0;
  struct : engine::Owner {
  } listener;
  stage.Get<bingo::BingoBus>().On<bingo::OnWin>(&listener, [&](const bingo::OnWin&) { ++heard; });
  const auto winner = [&] { return stage.Find("PRIZE_0")->property("userId").toString(); };
  for (const bool isLate : {true, false}) {
    ASSERT_TRUE(stage.RunUntil([&] { return !Now().Won.empty(); }, 200_s));
    if (isLate) Client().Ask(UpdatedRequest{"201"});
    ASSERT_TRUE(stage.RunUntil([&] { return !Now().IsRunning(); }, 200_s));
    stage.Run(2_s);
    stage.Shot(isLate ? "no winners" : "the winners");
    EXPECT_EQ(winner().isEmpty(), isLate);
    EXPECT_NE(stage.Find("PRIZE_0")->property("hasProfile").toBool(),
              winner().isEmpty() || winner().startsWith(u"regular"))
        << "whoever has no account has no profile to look at";
  }
  EXPECT_GE(heard, 3) << "who only watches hears who wins, too";
}

// One number short at the end: the third extra ball is the one. Each is bought in the last second, where the breaks are
// short.
TEST_F(BingoMatchStory, AnExtraBallWins) {
  Sit("203");
  Neighbour carmen(stage, "203");
  const int wanted = LackOne(carmen);
  ASSERT_GT(wanted, 0);
  // An offer leads back to whoever looks at other rooms.
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Balls.size() > 2; }, 60_s));
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");

  auto& client = Client();
  stage.RunUntil([&] { return client.Match().Extra && client.Match().Extra->IsOpen; }, 200_s);
  const int64_t before = client.Account().Chips(), price = client.Match().Extra->Price,
                reward = client.Match().Extra->Reward;
  stage.RunUntil([&] { return stage.Find("BTN_Purchase") != nullptr; });
  stage.Run(9_s);
  stage.Shot("an extra ball is offered");
  for (size_t balls = 1; balls <= 3; ++balls) {
    stage.Click("BTN_Purchase");
    stage.RunUntil([&] { return !client.Match().Extra || client.Match().Extra->Drawn.size() == balls; });
    ASSERT_TRUE(client.Match().Extra) << "no time for ball " << balls;
    stage.Press(Qt::Key_Escape);  // the ball is paid for, and still shakes
    if (balls == 3) break;
    stage.Run(3_s);
    if (balls == 1) stage.Shot("it missed");
    stage.Run(2.5_s);
  }
  EXPECT_GT(client.Match().Extra->Won, 0);
  EXPECT_EQ(client.Match().Extra->Drawn.back(), wanted);
  stage.RunUntil([&] { return client.Account().Chips() == before - 3 * price + reward; });
  stage.Run(3.2_s);
  stage.Shot("it wins");
  EXPECT_TRUE(stage.RunUntil([&] { return !client.Match().Extra; }, 5_s));
  EXPECT_FALSE(client.Match().IsRunning()) << "the next match waits until it has been seen";
  EXPECT_GT(client.UntilMatch(), 8) << "there is no time for new cards";
  const std::string badge = shell::MobileLocalization::Get("BADGE_UNLOCKED");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows(badge); }, 3_s)) << "it was won with the match";
  stage.Run(0.5_s);
  stage.Shot("a badge after the extra balls");
}

// The shop is one touch away, and the offer isn't given up for that.
TEST_F(BingoMatchStory, AnExtraBallIsOfferedToWhoLacksChips) {
  Sit("203");
  Neighbour carmen(stage, "203");
  ASSERT_GT(LackOne(carmen), 0);
  stage.Click("BTN_BingoChat");
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Extra && Now().Extra->IsOpen; }, 200_s));
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 1 - Client().Account().Chips());
  Client().Ask(MoneyUpdateRequest{});
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Purchase"); }));
  EXPECT_FALSE(stage.Find("BTN_HideChat")) << "it covers the offer";
  stage.Run(0.3_s);
  stage.Click("BTN_Refuse");
  EXPECT_TRUE(Now().Extra) << "that touch was meant for the chat";
  for (const QSize size : {QSize(2340, 1080), QSize(1024, 768), QSize(1920, 1080)}) {
    stage.Scenes().Window().resize(size);
    stage.Run(0.4_s);
    stage.Shot("too few chips at " + std::to_string(size.width()));
  }
  stage.Click("BTN_Purchase");
  stage.Run(1_s);
  stage.Shot("the way to the shop");
  stage.Run(4_s);
  EXPECT_TRUE(Now().Extra) << "its seconds run only where they are seen";
  EXPECT_TRUE(stage.Shows("te espera una bola extra ("));
  stage.Shot("an offer above the way to the shop");
  stage.Click("BTN_Claim");
  stage.Run(1_s);
  EXPECT_TRUE(Now().Extra);
  EXPECT_TRUE(stage.RunUntil([&] { return !Now().Extra; }, 10_s));
}

TEST_F(BingoMatchStory, AnOwnBingoWaitsBelowAWindow) {
  Sit();
  Buy("1");
  NextBalls() = Balls(NumbersOf(Bought(Now()).front()));
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Balls.size() > 2; }, 60_s));
  for (const char* way : {"BTN_More", "BTN_Albums"}) {
    stage.Click(way);
    stage.Run(0.6_s);
  }
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Won.size() == 3; }, 200_s));
  stage.Run(7_s);  // longer than it is shown
  ASSERT_TRUE(stage.Shows("Has ganado "));
  stage.Shot("a prize below the albums");
  stage.Click("BTN_Claim");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("TXT_Win")) << "it was over unseen";
  stage.Shot("the prize");
}

// Nobody sees its reels then.
TEST_F(BingoMatchStory, TheSmallSlotStakesNothingBelowAPrize) {
  Sit();
  Buy("1");
  NextBalls() = Balls(NumbersOf(Bought(Now()).front()));
  stage.Get<bingo::BingoCompany>().Games.Slot.Free = 0;
  for (const char* control : {"BTN_More", "BTN_SmallGames", "TGL_SmallAuto", "BTN_SmallPlay"}) {
    stage.Click(control);
    stage.Run(0.6_s);
  }
  int spins = 0;
  struct : engine::Owner {
  } listener;
  stage.Get<bingo::BingoBus>().On<MiniGamesResponse>(&listener, [&](const auto&) { ++spins; });
  const auto isTold = [this] { return stage.Find("TXT_Win") != nullptr; };
  for (const char* prize : {"a line", "two lines", "a bingo"}) {
    ASSERT_TRUE(stage.RunUntil(
        [&] {
          return Hall().With<localportal::BingoSmallGames>().NextSpin = {1, 2, 3}, isTold();
        },
        200_s));
    stage.Run(0.2_s);
    const int before = spins;
    if (Now().Won.size() == 3) stage.Press(::Qt::Key_Escape);
    stage.RunUntil([&] { return !isTold(); });
    EXPECT_EQ(spins, before) << "below " << prize;
  }
  EXPECT_GT(spins, 3) << "it doesn't play at all";
  EXPECT_FALSE(stage.Find("BTN_CloseSmallGames"));
  EXPECT_FALSE(stage.Find("BTN_Success")) << "the back key asks whether to leave";
}

TEST_F(BingoMatchStory, MarksByHandAndComesBackToFindItMarked) {
  Sit();
  Buy("4");
  auto& client = Client();
  // One number of each row after the other: nobody has a line for a while. Then another card has one.
  const auto numbers = NumbersOf(Bought(Now()).front()), winner = NumbersOf(Bought(Now()).back());
  std::vector<int> mine;
  for (size_t i = 0; i < 12; ++i) mine.push_back(numbers[i % 3 * 5 + i / 3]);
  mine.insert(mine.end(), winner.begin(), winner.begin() + 5);
  NextBalls() = Balls(mine);
  int marked = 0;
  struct : engine::Owner {
  } listener;
  stage.Get<bingo::BingoBus>().On<bingo::OnNumberMarked>(&listener, [&](const auto&) { ++marked; });
  stage.RunUntil([&] { return client.Match().Balls.size() == 4; }, 60_s);
  stage.Run(1_s);
  stage.Shot("four balls");

  // A number that I don't mark stays open until the machine marks again.
  auto preferences = client.Account().User.preferences;
  preferences.manualMarking = true;
  client.Prefer(preferences);
  EXPECT_EQ(marked, 4);
  stage.RunUntil([&] { return Now().Balls.size() == 6; });
  stage.Run(1_s);
  EXPECT_EQ(marked, 4);
  stage.Shot("two wait for my hand");
  stage.Click("BTN_Mark");
  stage.Run(1_s);
  stage.Shot("one is marked");
  EXPECT_EQ(marked, 5);
  EXPECT_GT(client.Match().Balls.size(), 4u);

  stage.Portal().Get<localportal::WebSockets>().CutAll();
  stage.Run(5_s);
  EXPECT_TRUE(stage.Shows(
      "Tus cartones siguen jugando, y lo que ganen es tuyo. Si su partida no llega a empezar, recuperas tus fichas."));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return client.Place().In() == "201" && client.Place().IsThere(); }, 20_s));
  EXPECT_EQ(client.Match().Cards.size(), 4u);
  EXPECT_GT(client.Match().Balls.size(), 4u);
  stage.Run(0.1_s);
  stage.Shot("back again");

  // The ball that wins is called before my hand can mark it.
  client.Prefer(preferences);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("TXT_Win") != nullptr; }, 60_s));
  stage.Run(2_s);
  stage.Shot("my line");
  const auto win = stage.Scenes().FindComponent<bingo::BingoMatchController>()->property("win").toMap();
  EXPECT_EQ(NumbersOf(Now().Cards.at(win[QStringLiteral("card")].toUInt())), winner);
}

// A newcomer is led through a first match, and wins it.
TEST_F(BingoMatchStory, TeachesANewcomer) {
  const int64_t before = LearnUntilTheLine();
  stage.Shot("my first line");
  // Only the match is a script: all else reaches the server, or is refused.
  auto likes = Client().Account().User.preferences;
  likes.infoRoom = !likes.infoRoom;
  Client().Prefer(likes);
  EXPECT_TRUE(Client().TellPreferences());
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Portal().Get<localportal::BingoPlayers>().PreferencesOf(Me()).infoRoom, likes.infoRoom);
  EXPECT_FALSE(Client().Ask(AutomaticPurchase{1, 2}));
  EXPECT_FALSE(Client().IsAsking<AutomaticPurchase>());
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Won.size() == 3; }, 120_s));
  const auto& people = Now().People;
  EXPECT_FALSE(std::ranges::count(people, Now().Won[1].ids[0], &rules::bingo::Player::id)) << "they have won nothing";
  stage.Run(2_s);
  stage.Shot("my first bingo");
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_SmallGames");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_PlayBingo"); }, 20_s));
  stage.Run(0.6_s);
  EXPECT_FALSE(stage.Find("BTN_CloseSmallGames")) << "they lie over what she shows";
  EXPECT_TRUE(stage.Find("BTN_Pack1")) << "she shows cards that are not there";
  EXPECT_TRUE(Now().IsRunning() || Client().UntilMatch() > 12) << "there is no time for them";
  stage.Run(2_s);
  stage.Shot("now play for real");
  stage.Click("BTN_PlayBingo");
  stage.Run(1_s);
  EXPECT_EQ(Client().Account().Chips(), before + 3500);
  stage.RestOn("BTN_Order");
  stage.Shot("the order's tip");
  stage.RestOn("BTN_Pack2");
  stage.Shot("a pack's tip");
  EXPECT_FALSE(Client().Account().Profile.showTutorial);
  EXPECT_EQ(Now().Shop.Packs.at(0).price, 50);
}

// What a newcomer reads first stays true, however long the portal thinks about the lesson.
TEST_F(BingoMatchStory, ShowsANewcomerOnePrizeFromTheFirstFrameOn) {
  ComeIn("es", true);
  stage.Shot("what the rooms promise");
  stage.Portal().Switches().Delay("/quillongames.api.game.tutorial.GameTutorialService/Start", 0.8);
  Client().GoTo("201");
  std::set<QString> bingos, prices;
  const auto look = [&] {
    if (const auto* prize = stage.Find("PRIZE_2")) bingos.insert(prize->property("amount").toString());
    if (const auto* pack = stage.Find("BTN_Pack1")) prices.insert(pack->property("price").toString());
  };
  ASSERT_TRUE(stage.RunUntil([&] { return look(), !Now().Shop.Packs.empty(); }, 10_s));
  stage.Shot("before the lesson");
  const int64_t pot = Now().Board.jackpot.Pot;
  ASSERT_TRUE(stage.RunUntil([&] { return look(), stage.Find("BTN_SkipTutorial") && stage.Find("BTN_Pack1"); }, 10_s));
  EXPECT_EQ(bingos, std::set<QString>{QStringLiteral("3.000")});
  EXPECT_EQ(prices, std::set<QString>{QStringLiteral("0")});
  EXPECT_EQ(Now().Board.jackpot.Pot, pot);
  EXPECT_GE(pot, 3'000) << "as the room's card says";
}

// A room doesn't wait for a portal that doesn't answer.
TEST_F(BingoMatchStory, OpensARoomThoughNobodyKnowsOfALesson) {
  ComeIn("es", true);
  stage.Portal().Switches().Silence("/quillongames.api.game.tutorial.GameTutorialService/Start");
  GoTo("201");
  EXPECT_FALSE(stage.Find("PRIZE_2"));
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("PRIZE_2") && stage.Find("BTN_Pack1"); }, 4_s));
  EXPECT_FALSE(Client().IsScripted());
}

TEST_F(BingoMatchStory, KeepsWhatTheLessonHasWonThoughTheLineBreaks) {
  const int64_t won = LearnUntilTheLine() + 3500;
  const auto& shown = stage.Get<profile::UserSessionData>().Chips;
  const auto paid = [this] { return stage.Portal().Get<localportal::Accounts>().Find(Me())->Chips; };
  stage.Portal().Switches().Fail("/quillongames.api.game.tutorial.GameTutorialService/Finish",
                                 engine::Status::Unavailable, 6);
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Won.size() == 3; }, 120_s));
  ASSERT_TRUE(stage.RunUntil([&] { return !Client().IsScripted(); }, 20_s));
  stage.Run(0.1_s);
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  stage.Run(1_s);
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere(); }, 20_s));
  EXPECT_LT(paid(), won);
  EXPECT_EQ(shown, won) << "it goes without a word";
  stage.Run(40_s);
  EXPECT_EQ(paid(), won);
  EXPECT_EQ(shown, won);
}

TEST_F(BingoMatchStory, BeginsALessonAnewThatTheLineHasCutShort) {
  LearnUntilTheLine();
  Client().Ask(GiftCardsToPlayers{"201", 1, false, {std::to_string(*Hall().PeopleIn("201").begin())}});
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  for (const char* time : {"the first time", "the second"}) {  // then the way back is cut, too
    stage.Run(1_s);
    EXPECT_TRUE(stage.Shows("Esta partida empieza de nuevo. Puede que lo último que hiciste")) << time;
    Hall().CutBefore = 1;
    stage.Click("BTN_Success");
    ASSERT_TRUE(stage.RunUntil([&] { return !stage.Find("BTN_Success"); }, 5_s));
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Success"); }, 20_s));
  }
}

TEST_F(BingoMatchStory, TellsWhatASkippedLessonBrings) {
  ComeIn("es", true);
  const int64_t before = Client().Account().Chips();
  GoTo("201");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_SkipTutorial"); }, 10_s));
  stage.Run(1_s);
  stage.Click("BTN_SkipTutorial");
  stage.Run(1_s);
  stage.Shot("a skipped lesson");
  EXPECT_TRUE(stage.Shows("¡3.500 fichas para ti!"));
  EXPECT_EQ(Client().Account().Chips(), before + 3500);
}

// What the first match has shown is paid at its end: who leaves before has not won it.
TEST_F(BingoMatchStory, TakesBackWhatTheLessonHasShown) {
  const int64_t before = LearnUntilTheLine();
  // Whatever the server tells meanwhile lacks it.
  Client().Ask(GiftCardsToPlayers{"201", 1, false, {std::to_string(*Hall().PeopleIn("201").begin())}});
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, before + 500 - 50);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Shot("what else there is in a lesson");
  EXPECT_FALSE(stage.Find("BTN_Rooms")) << "a way out that doesn't ask";
  stage.Click("BTN_BesideMore");
  stage.Run(0.5_s);
  // Whoever signs up as a guest comes back, but the lesson doesn't go on then.
  struct : engine::Owner {
  } guest;
  std::optional<bool> leaves;
  Send(portal::OnGamePendingActionsExit{{&guest, [&](bool is) { leaves = is; }}, true});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Termina esta partida para quedarte con lo que ganes."));
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_EQ(leaves, false);
  Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  stage.Shot("what leaving would cost");
  EXPECT_TRUE(stage.Shows("Termina esta partida para quedarte con lo que ganes."));
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s));
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, before - 50);
}

// What gems are for is told once, with the first.
TEST_F(BingoMatchStory, TellsWhatGemsAreFor) {
  ComeIn("de");
  GoTo("201");
  const auto find = [this] {
    stage.Get<bingo::BingoBus>().Send(bingo::OnGemsGained{"blue", 1});
    stage.Run(0.3_s);
    return bool(stage.Shows("Sammle Edelsteine: hier werden Karten daraus"));
  };
  for (const char* button : {"BTN_More", "BTN_SmallGames"}) {
    stage.Click(button);
    stage.Run(0.6_s);
  }
  EXPECT_FALSE(find());
  stage.Run(11_s);
  stage.Click("BTN_CloseSmallGames");
  stage.Run(1_s);
  EXPECT_TRUE(find()) << "nobody has seen it yet";
  stage.Shot("the first gem");
  stage.Run(11_s);
  EXPECT_FALSE(stage.Find("TXT_Tip"));
  EXPECT_FALSE(find());
}

// Testers write a match, and see it again in another room as often as they like.
TEST_F(BingoMatchStory, IsWrittenAndPlayedAgain) {
  ComeIn();
  GoTo("201");
  auto& console = stage.Get<diagnostics::GameConsole>();
  ASSERT_TRUE(stage.RunUntil([&] { return Client().UntilMatch() > 5; }, {200}));
  console.CheckCommand("bingorecord");
  stage.Click("BTN_Pack1");
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Cards.size() == 1; }, {60}));
  console.CheckCommand("bingoplay Match_1.json");
  EXPECT_FALSE(Client().IsScripted()) << "it would hide a match that was paid for";
  std::vector<int> balls;
  ASSERT_TRUE(stage.RunUntil([&] { return balls = std::max(balls, Now().Balls), !Now().IsRunning(); }, {300}));
  const auto files = stage.Get<engine::Files>().List("");
  const auto file = std::ranges::find_if(files, [](const auto& name) { return name.starts_with("Match_"); });
  ASSERT_NE(file, files.end());

  GoTo("202");
  const int64_t chips = Client().Account().Chips();
  const auto level = rules::ToJson(Client().Account().User.experience);
  console.CheckCommand("bingoplay ../" + *file);
  EXPECT_FALSE(Client().IsScripted());
  console.CheckCommand("bingoplay " + *file);
  ASSERT_TRUE(Client().IsScripted());
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Balls.size() == 20; }, {200}));
  EXPECT_EQ(Now().Cards.size(), 1u);
  balls.resize(20);
  EXPECT_EQ(Now().Balls, balls);
  stage.Run(1_s);
  stage.Shot("a match played again");
  ASSERT_TRUE(stage.RunUntil([&] { return !Client().IsScripted(); }, {300}));
  stage.Run(2_s);
  EXPECT_EQ(Client().Account().Chips(), chips);
  EXPECT_EQ(rules::ToJson(Client().Account().User.experience), level);
  EXPECT_FALSE(Now().HasStake());
}
