// Gifts and news, albums, gems and the hour's cards, as a player meets them in a room.
#include "bingo/company/company_on_stage.h"
#include "localportal/bingo/albums.h"
#include "localportal/bingo/badges.h"
#include "localportal/bingo/gifts.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using bingo::BingoCompanyStory;

TEST_F(BingoCompanyStory, GivesAndIsGiven) {
  ComeIn();
  stage.Shot("lobby");
  GoTo("201");
  auto& gifts = Hall().With<localportal::BingoGifts>();
  auto& albums = Hall().With<localportal::BingoAlbums>();
  const int64_t neighbour = Neighbour();
  stage.RunUntil([&] { return Company().News.Unread() > 0; });
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Shot("what else there is");
  stage.Click("BTN_News");
  stage.Run(1_s);
  stage.Shot("news");
  Choose("BTN_News", 2);  // somebody asks for a card
  EXPECT_TRUE(Company().News.Listed().at(2).isThanked);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(Company().News.Unread(), 0);

  // Cards from somebody, and thanks
  const int free = Client().Match().Shop.FreeCards;
  gifts.Hand(neighbour, Me(), 50, 3, false);
  stage.Run(1_s);
  stage.Shot("a gift has come");
  const auto placeOf = [&](const char* control) {
    auto* item = dynamic_cast<QQuickItem*>(stage.Find(control));
    return item ? item->mapRectToScene(item->boundingRect()) : QRectF();
  };
  for (const char* forSale : {"BTN_Pack1", "BTN_Pack2", "BTN_Pack3", "BTN_Pack4", "BTN_FreeCards"})
    EXPECT_FALSE(placeOf("BTN_Banner").intersects(placeOf(forSale))) << forSale;
  EXPECT_EQ(Client().Match().Shop.FreeCards, free + 3);
  stage.Click("BTN_Banner");
  stage.RunUntil([&] { return stage.IsOpen("BingoGiftScene"); });
  stage.Run(1_s);
  stage.Shot("three cards");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("ToastsScene"); }));
  stage.Click("BTN_Thanks");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Tu agradecimiento ha llegado"));
  EXPECT_TRUE(Company().News.Listed().at(0).isThanked);

  // Cards for somebody
  const int64_t before = Client().Account().Chips();
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_GiveCards");
  stage.Run(1_s);
  Choose("BTN_Person", 0);
  Choose("SLD_Cards", 2);
  stage.Shot("whom to give cards");
  stage.Click("BTN_Gift");
  stage.RunUntil([&] { return Client().Account().Chips() < before; });
  EXPECT_EQ(Client().Account().Chips(), before - 100);
  stage.Run(5_s);
  // One of three has left while they were chosen.
  std::vector<std::string> chosen;
  for (const int64_t one : Hall().PeopleIn("201"))
    if (one != Me() && chosen.size() < 2) chosen.push_back(std::to_string(one));
  chosen.emplace_back("1");
  Client().Ask(rules::bingo::GiftCardsToPlayers{"201", 1, false, chosen});
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Tu regalo ha llegado a 2 de 3 jugadores."); }, 5_s));
  stage.Run(0.5_s);
  stage.Shot("two of three gifts");
  stage.Run(1_s);

  // An album: bought full, traded in, and a thing of the next one given away
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 20'000);
  Client().Ask(rules::bingo::MoneyUpdateRequest{});
  const auto& first = albums.All().front();
  for (const auto& thing : first.collectablesList)
    if (thing.id != 13 && albums.CountOf(Me(), thing.id) == 0) albums.Give(Me(), thing.id);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Albums");
  stage.Run(1.5_s);
  stage.Shot("album");
  if (albums.CountOf(Me(), 13) == 0) Choose("BTN_BuyThing", 2);
  EXPECT_TRUE(stage.RunUntil([&] { return Company().Albums.IsFull(Company().Albums.All.front()); }));
  stage.Run(0.5_s);
  stage.Shot("a full album");
  const int64_t chips = Client().Account().Chips();
  stage.Click("BTN_Trade");
  stage.RunUntil([&] { return Client().Account().Chips() == chips + first.reward; });
  stage.Run(1_s);
  stage.Shot("a box with chips");
  stage.Click("BTN_Open");
  stage.Run(1_s);
  stage.Shot("chips for the album");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  albums.Give(Me(), 21);
  Client().Ask(rules::bingo::GetCollectables{});
  Choose("BTN_AlbumPage", 1);
  Choose("BTN_GiveThing", 0);
  stage.Run(1_s);
  stage.Shot("whom to give the shell");
  Choose("BTN_Person", 0);
  stage.Click("BTN_Gift");
  stage.Run(1_s);
  EXPECT_EQ(albums.CountOf(Me(), 21), 0);
  stage.Click("BTN_Close");
  stage.Run(1_s);
}

TEST_F(BingoCompanyStory, SaysWhatAThingIsFor) {
  ComeIn("de");
  GoTo("201");
  for (const std::string& giver : {std::to_string(Neighbour()), std::string()}) {
    stage.Get<bingo::BingoBus>().Read(
        ToFrame(rules::bingo::ReceiveCollectable{.userFromID = giver, .collectableID = 13}));
    stage.Run(1_s);
    stage.Click("BTN_Banner");
    stage.Run(1_s);
    if (giver.empty()) stage.Click("BTN_Open");
    stage.Run(1_s);
    EXPECT_TRUE(stage.Shows("Jedes Ding hat seinen Platz in einem Album. Ist es voll, bekommst du Chips"));
    stage.Shot(giver.empty() ? "from the level" : "from somebody");
    stage.Click("BTN_Close");
    stage.Run(1_s);
  }
}

// It has come between two matches, and the settings have covered it since.
TEST_F(BingoCompanyStory, ShowsNoBannerOverCardsThatPlay) {
  ComeIn();
  GoTo("201");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().UntilMatch() > 6; }, 200_s));
  Client().Ask(rules::bingo::PurchasePack{"1"});
  ASSERT_TRUE(stage.RunUntil([&] { return Client().UntilMatch() < 5; }));
  Hall().With<localportal::BingoGifts>().Hand(Neighbour(), Me(), 50, 3, false);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Banner"); }, 2_s));
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_BingoSettings");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().Balls.size() > 1; }, 20_s));
  stage.Click("BTN_Close");
  stage.Run(0.3_s);
  stage.Shot("cards play");
  EXPECT_FALSE(stage.Find("BTN_Banner"));
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Banner"); }, 200_s)) << "it is lost";
  EXPECT_FALSE(Client().Match().IsRunning());
}

TEST_F(BingoCompanyStory, CutsNoNameOfAlbumOrBadge) {
  ComeIn();
  GoTo("201");
  const auto look = [this](const char* control, const std::string& what) {
    for (const char* language : shell::MobileLocalization::Languages) {
      stage.Get<shell::MobileLocalization>().SetLanguage(language);
      stage.Run(0.1_s);
      const std::function<void(const QQuickItem&)> read = [&](const QQuickItem& item) {
        if (item.isVisible() && item.property("truncated").toBool())
          ADD_FAILURE() << what << " in " << language << ": " << item.property("text").toString().toStdString();
        for (const auto* child : item.childItems()) read(*child);
      };
      read(*stage.Find(control));
    }
  };
  for (const QSize size : {QSize(1920, 1080), QSize(2532, 1170)}) {
    stage.Scenes().Window().resize(size);
    const std::string at = " at " + std::to_string(size.width());
    for (const int badge : {0, 4}) {
      stage.Get<bingo::BingoBus>().Read(ToFrame(rules::bingo::BadgeAchieved{.badgeID = badge}));
      ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Banner"); }));
      stage.Run(0.6_s);
      look("BTN_Banner", "badge " + std::to_string(badge) + at);
      stage.Shot("badge " + std::to_string(badge) + at);
      stage.Click("BTN_Banner");
      ASSERT_TRUE(stage.RunUntil([&] { return !stage.Find("BTN_Banner"); }));
    }
    stage.Click("BTN_More");
    stage.Run(0.5_s);
    stage.Click("BTN_Albums");
    stage.Run(1_s);
    look("LST_Albums", "albums" + at);
    stage.Shot("albums" + at);
    stage.Click("BTN_Close");
    stage.Run(1_s);
  }
}

TEST_F(BingoCompanyStory, BuysAThingOnceForWhoIsImpatient) {
  ComeIn();
  GoTo("201");
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Albums");
  stage.Run(1.5_s);
  const int64_t before = Client().Account().Chips();
  const int64_t price = localportal::BingoAlbums::All()[0].collectablesList.back().price;
  stage.DoubleClick("BTN_BuyThing");
  stage.Run(2_s);
  EXPECT_EQ(Client().Account().Chips(), before - price);
  for (int touch = 0; touch < 2; ++touch) {
    stage.Click("BTN_BuyThing");
    stage.Run(0.45_s);  // no double touch any more
  }
  stage.Run(2_s);
  EXPECT_EQ(Client().Account().Chips(), before - 2 * price);
}

// Bingo's server may have told of them before the player has collected them.
TEST_F(BingoCompanyStory, CountsBoughtChipsOnce) {
  ComeIn();
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 5'000);
  Client().Ask(rules::bingo::MoneyUpdateRequest{});
  stage.Run(1_s);
  Send(portal::OnBalanceUpdated{.Balance = 5'000, .IsDelta = true});
  Send(portal::OnIAPRewardCollected{});
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, Client().Account().Chips());
}

// Its banner comes before all that wait, and until it has been seen nothing is read.
TEST_F(BingoCompanyStory, TellsAPrizeBeforeAllElse) {
  ComeIn("de");
  const auto hear = [this](const auto& told) { stage.Get<bingo::BingoBus>().Read(ToFrame(told)); };
  const auto prize = [this] {
    return stage.RunUntil([&] { return stage.Shows("Du hast 5.600 Chips gewonnen"); }, 5_s);
  };
  const auto isRead = [this] { return Hall().With<localportal::BingoNews>().All(Me()).front().isRead; };
  for (int times = 0; times < 3; ++times) hear(rules::bingo::CardsGifted{1, "9", false});  // wait for a room
  Hall().With<localportal::BingoNews>().Add(
      Me(), {.notificationType = "PRIZE_REPORT", .isRead = false, .bingoPrize = "5600", .roomID = "201"});
  EXPECT_TRUE(prize());
  EXPECT_FALSE(isRead());
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  stage.Run(1_s);
  stage.Click("BTN_Success");
  EXPECT_TRUE(prize()) << "it was hardly seen";
  shell::Ask({.title = "INFO", .success = "ACCEPT"});
  stage.Run(4_s);
  EXPECT_FALSE(isRead()) << "a window covers it";
  stage.Click("BTN_Success");
  stage.Run(4_s);
  EXPECT_TRUE(isRead());
  EXPECT_FALSE(stage.Find("BTN_Banner")) << "it is told twice";
}

TEST_F(BingoCompanyStory, BeginsWithWhatWasWonElsewhere) {
  ComeIn("de");
  for (const auto& [bingo, line, room] : {std::tuple("5600", "", "299"), {"60", "8", "201"}})
    Hall().With<localportal::BingoNews>().Add(
        Me(),
        {.notificationType = "PRIZE_REPORT", .isRead = false, .bingoPrize = bingo, .linePrize = line, .roomID = room});
  Client().Exit();
  stage.Get<bingo::BingoService>().Enter();
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Du hast 5.668 Chips gewonnen"); }, 10_s));
  stage.Run(0.5_s);
  stage.Shot("won elsewhere");
  stage.Get<bingo::BingoBus>().Read(ToFrame(rules::bingo::CardsGifted{1, "9", false}));  // waits for a room
  stage.Click("BTN_Banner");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Banner"));
  const auto news = Hall().With<localportal::BingoNews>().All(Me());
  EXPECT_TRUE(news.front().isRead);
  stage.Get<bingo::BingoService>().Rooms.All.push_back({.id = "299", .name = "Night Flight"});
  stage.Click("BTN_News");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Rosengarten · Bingo 60 · Reihe 8"));
  EXPECT_TRUE(stage.Shows("Night Flight · Bingo 5.600")) << "the room is newer than the app";
  stage.Shot("the prizes in detail");
}

TEST_F(BingoCompanyStory, TurnsGemsAndHoursIntoCards) {
  ComeIn("de");
  GoTo("201");
  auto& players = stage.Portal().Get<localportal::BingoPlayers>();
  players.Earn({{Me(), {.Points = 0, .Gems = {26, 17, 9}}}});
  Client().Exit();
  stage.Get<bingo::BingoService>().Enter();
  stage.RunUntil([&] { return Client().Place().IsThere(); });
  GoTo("201");
  EXPECT_EQ(Company().CardsForGems(), 8);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Gems");
  stage.Run(1_s);
  Choose("SLD_Cards", 4);
  stage.Shot("gems");
  const int free = Client().Match().Shop.FreeCards;
  stage.Click("BTN_Exchange");
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.FreeCards == free + 4; }));
  stage.Run(1_s);
  EXPECT_EQ(Client().Account().Profile.gems.blue, 26 - 12);

  stage.Click("BTN_HourlyCards");
  stage.Run(1_s);
  stage.Shot("free cards");
  stage.DoubleClick("BTN_Collect");
  stage.Run(1_s);
  stage.Shot("collected");
  EXPECT_EQ(Client().Match().Shop.FreeCards, free + 8);
  stage.Click("BTN_Collect");
  stage.Run(1_s);
  stage.Click("BTN_HourlyCards");
  stage.Run(1_s);
  stage.Shot("an hour to wait");
  stage.Click("BTN_Close");
  stage.Run(1_s);

  Hall().With<localportal::BingoBadges>().Achieve(Me(), localportal::BingoBadges::HumanZebra);
  stage.Run(1_s);
  stage.Shot("a badge");
  stage.Run(3_s);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Offer");
  stage.Run(1.5_s);
  stage.Shot("an offer");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  Company().Albums.GiftUrl = "http://localhost:1/gift.png";
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Offer");
  stage.Run(2_s);
  stage.Shot("an offer whose picture can't be had");
  stage.Click("BTN_Close");
}
