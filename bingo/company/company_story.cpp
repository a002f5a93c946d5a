// What happens in a room besides bingo, as a player meets it.
#include "bingo/bingo_on_stage.h"
#include "bingo/company/bingo_company.h"
#include "localportal/bingo/albums.h"
#include "localportal/bingo/badges.h"
#include "localportal/bingo/gifts.h"
#include "localportal/bingo/talk.h"
#include "localportal/social/friendships.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "tables/chat/chat_place.h"
#include "tables/popups/in_game_popup_controller.h"

using namespace stage::literals;

namespace {

struct BingoCompanyStory : bingo::BingoStory {
  bingo::BingoCompany& Company() { return stage.Get<bingo::BingoCompany>(); }
  localportal::BingoTalk& Talk() { return Hall().With<localportal::BingoTalk>(); }
  localportal::Residents& People() { return stage.Portal().Get<localportal::Residents>(); }

  void Write(const std::string& text) {
    stage.Type("INP_Writer", text);
    stage.Press(::Qt::Key_Return);
    stage.Run(0.5_s);
  }
  // Somebody who lives here and is in the room.
  int64_t Neighbour() {
    for (const int64_t one : Hall().PeopleIn(Client().Place().In()))
      if (People().IsResident(one) && !Talk().IsModerator(one)) return one;
    return 0;
  }
  // The row of the players' page where they stand.
  int RowOf(int64_t who) {
    const auto rows = bingo::UsersListOf(Company().Users, Client().Account(), {}, bingo::UsersOrder::Name, false);
    const auto found = std::ranges::find(rows, std::to_string(who), &bingo::UsersListRow::id);
    return int(found - rows.begin());
  }
  std::string LastLine(const std::string& with = {}) {
    const auto& lines = Company().Feed()->With(with).Lines;
    return lines.empty() ? std::string() : lines.back().messageText;
  }
  // Somebody may have said something since.
  bool IsTold(const std::string& key) {
    return std::ranges::any_of(Company().Feed()->With({}).Lines,
                               [&](const auto& line) { return line.News.key == key; });
  }
  void OpenChat() {
    stage.Click("BTN_BingoChat");
    stage.Run(0.8_s);
  }
};

}  // namespace

TEST_F(BingoCompanyStory, TalksInTheRoomAndAlone) {
  ComeIn();
  GoTo("201");
  stage.Run(1_s);
  OpenChat();
  stage.Shot("greeted");
  Write("¡Hola! :D (f) mierda");
  stage.Run(0.5_s);
  EXPECT_NE(LastLine().find("dodo"), std::string::npos);
  const size_t said = Company().Feed()->With({}).Lines.size();
  EXPECT_TRUE(stage.RunUntil([&] { return Company().Feed()->With({}).Lines.size() > said; }, 30_s)) << "nobody answers";
  stage.Run(1_s);
  stage.Shot("answered");
  stage.Click("BTN_HideChat");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_HideChat"));
  OpenChat();

  // The players, and what can be done with one of them
  const int64_t neighbour = Neighbour();
  ASSERT_TRUE(neighbour);
  Choose("TAB_Chat", 2);
  stage.Shot("players");
  Choose("BTN_Player", RowOf(neighbour));
  stage.Shot("one of them");
  stage.Click("BTN_Like");
  stage.Run(0.5_s);
  stage.Click("BTN_PrivateChat");
  stage.Run(0.8_s);
  Write("¿Qué tal?");
  EXPECT_EQ(LastLine(std::to_string(neighbour)), "¿Qué tal?");
  stage.Shot("alone");
  stage.Click("BTN_ChatClose");
  stage.Run(0.5_s);
  EXPECT_TRUE(Company().Feed()->Partners().empty());

  // Seven quick lines are enough.
  Choose("TAB_Chat", 0);
  for (int i = 0; i < 8; ++i) {
    stage.Type("INP_Writer", "línea");
    stage.Press(::Qt::Key_Return);
    stage.Run(0.2_s);
  }
  stage.Shot("too many lines");
  EXPECT_TRUE(IsTold("CHAT_MESSAGES_EXCEEDED"));
}

TEST_F(BingoCompanyStory, AsksBeforeAStrangerIsHeard) {
  ComeIn("de");
  GoTo("201");
  auto preferences = Client().Account().User.preferences;
  preferences.privateChat = "ASK";
  Client().Prefer(preferences);
  const int64_t stranger = Neighbour();
  OpenChat();
  stage.Type("INP_Writer", "Ich schreibe ger");
  Talk().Say(stranger, "201", "Psst!", Me());
  stage.Run(0.5_s);
  stage.Shot("a line half written stays");
  Choose("TAB_Chat", 1);
  Choose("BTN_ChatPerson", 0);
  stage.Shot("the question");
  EXPECT_FALSE(stage.Shows("Psst!"));
  stage.Click("BTN_ChatAllow");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Psst!"));
  stage.Click("BTN_ChatClose");
  preferences.privateChat = "NEVER";
  Client().Prefer(preferences);
  Talk().Say(stranger, "201", "Hallo?", Me());
  stage.Run(0.5_s);
  EXPECT_TRUE(Company().Feed()->Partners().empty());
}

// … and take no place meanwhile from whom the player talks to.
TEST_F(BingoCompanyStory, KeepsWordsUntilTheyAreReadThoughTheirWriterHasLeft) {
  using namespace rules::bingo;
  ComeIn();
  GoTo("201");
  const auto hear = [this](const auto& told) {
    stage.Get<bingo::BingoBus>().Read(ToFrame(told));
    stage.Run(0.1_s);
  };
  const std::string me = Client().Account().User.ID;
  for (const char* who : {"1", "2", "3"}) {
    hear(ConnectedUser{{.userID = who, .nickname = std::string("Nora ") + who}});
    hear(EventMessage{.id = who, .message = "¡Adiós!", .topic = me, .from = who, .to = me});
    if (who != std::string("3")) hear(DisconnectedUser{who});
  }
  auto& feed = *Company().Feed();
  EXPECT_EQ(feed.Partners().size(), 3u);
  hear(ConnectedUser{{.userID = "4", .nickname = "Zoe"}});
  EXPECT_TRUE(feed.BeginTalk(*Company().Users.Find("4")));
  OpenChat();
  Choose("TAB_Chat", 1);
  const auto open = [&](const std::string& who) {
    const auto& partners = feed.Partners();
    Choose("BTN_ChatPerson", int(std::ranges::find(partners, who, &tables::GroupPlayerInfo::id) - partners.begin()));
  };
  open("1");
  EXPECT_TRUE(stage.Shows("¡Adiós!"));
  Write("¡Espera!");
  stage.Shot("they have left");
  EXPECT_TRUE(stage.Shows("Se ha ido Nora 1"));
  stage.Click("BTN_ChatClose");
  stage.Run(0.5_s);
  EXPECT_EQ(feed.Partners().size(), 3u);
  EXPECT_TRUE(feed.With("1").Lines.empty());
  open("2");
  stage.Click("BTN_ChatBack");
  hear(DisconnectedUser{"4"});
  EXPECT_EQ(feed.Partners().size(), 1u) << "they were read";
}

TEST_F(BingoCompanyStory, AsksBeforeAFriendIsLost) {
  using namespace rules::bingo;
  ComeIn("de");
  GoTo("201");
  const int64_t neighbour = Neighbour();
  const std::string id = std::to_string(neighbour);
  const Friend ana{id, Company().Users.Find(id)->nickname};
  const auto hear = [this](const Friends& told) {
    stage.Get<bingo::BingoBus>().Read(ToFrame(told));
    stage.Run(0.6_s);
  };
  hear({{ana}, {}});
  OpenChat();
  Choose("TAB_Chat", 2);
  Choose("BTN_Player", RowOf(neighbour));
  stage.Click("BTN_AddFriend");
  stage.Run(1_s);
  stage.Shot("before a friend is lost");
  EXPECT_TRUE(stage.IsOpen(tables::InGamePopupController::SceneName));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  // Nobody at all may talk to the player alone.
  auto preferences = Client().Account().User.preferences;
  preferences.privateChat = "NEVER";
  Client().Prefer(preferences);
  Talk().Say(neighbour, "201", "Hallo?", Me());
  stage.Run(0.5_s);
  EXPECT_TRUE(Company().Feed()->Partners().empty());

  hear({});
  stage.DoubleClick("BTN_BlackList");
  stage.Run(1_s);
  EXPECT_EQ(Client().Account().BlackList.size(), 1u);
  EXPECT_TRUE(IsTold("ADDED_TO_BLACKLIST"));
  stage.Shot("somebody unwanted");
  stage.Click("BTN_BlackList");
  stage.Run(1_s);
  EXPECT_TRUE(IsTold("REMOVED_FROM_BLACKLIST"));
}

TEST_F(BingoCompanyStory, AsksAnyOfTenThousandFriends) {
  ComeIn();
  GoTo("201");
  rules::bingo::Friends told;
  for (int i = 0; i < 10'000; ++i) told.friends.push_back({std::to_string(100'000 + i), "Amigo " + std::to_string(i)});
  struct : engine::Owner {
  } ear;
  int lines = 0;
  Company().Feed()->OnLine.Add(&ear, [&](const auto&, const auto&) { ++lines; });
  stage.Get<bingo::BingoBus>().Read(ToFrame(told));
  EXPECT_LE(lines, 50) << "each lays out the chat anew";
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_AskForCards");
  stage.Run(1_s);
  stage.Get<bingo::BingoBus>().Read(ToFrame(rules::bingo::ConnectedUser{{.userID = "9", .nickname = "Zoe"}}));
  Choose("BTN_Person", 9'999);
  stage.Shot("ten thousand friends");
  EXPECT_TRUE(stage.Shows("Amigo 0"));
}

// Servers differ in how they say who speaks to whom, and which room a prize was won in.
TEST_F(BingoCompanyStory, UnderstandsOtherServersLines) {
  using namespace rules::bingo;
  ComeIn();
  GoTo("201");
  const std::string neighbour = std::to_string(Neighbour()), me = Client().Account().User.ID;
  const std::string name = Company().Users.Find(neighbour)->nickname;
  const auto hear = [this](const auto& told) {
    stage.Get<bingo::BingoBus>().Read(ToFrame(told));
    stage.Run(0.1_s);
  };
  const auto tells = [&](const PrizeEventMessage& prize, const std::string& key) {
    hear(prize);
    EXPECT_FALSE(IsTold(key)) << "its ball rolls still";
    return stage.RunUntil([&] { return IsTold(key); }, 3_s);
  };
  hear(EventMessage{.id = "1", .message = "Psst!", .topic = me, .from = neighbour});
  EXPECT_EQ(LastLine(neighbour), "Psst!") << "everybody reads what was for one";
  hear(EventMessage{.id = "2", .message = "Hola", .topic = "201", .from = name});
  EXPECT_EQ(Company().Feed()->With({}).Lines.back().userId, neighbour);
  const std::vector<ChatUser> winners = {{.userID = neighbour, .nickname = name}};
  EXPECT_TRUE(tells({.winners = winners, .playersPrizeInfo = {{.reward = 300}}, .type = "LINE"}, "CHATPRIZE_LINE"));
  EXPECT_TRUE(tells({.winners = winners, .playersPrizeInfo = {{.reward = 300}}, .type = "FOUR_CORNERS"},
                    "CHAT_USERWONPRIZE_V2"));
  // It takes nobody in any more.
  hear(ServerShuttingDownStarted{});
  stage.Click("BTN_Pack1");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("El bingo hará pronto una pausa")) << "nothing says why there are no cards";
  EXPECT_EQ(Client().Match().Shop.Bought, 0);
}

TEST_F(BingoCompanyStory, KeepsOrderAndIsKeptIn) {
  Talk().MakeModerator(0);  // the hall stands
  ComeIn();
  Talk().MakeModerator(Me());
  Client().Exit();
  stage.Get<bingo::BingoService>().Enter();
  stage.RunUntil([&] { return Client().Place().IsThere(); });
  GoTo("201");
  const int64_t neighbour = Neighbour();
  const std::string name = Company().Users.Find(std::to_string(neighbour))->nickname;
  OpenChat();
  Write("/shout ¡Buenas noches a todos! :D");
  stage.Run(0.5_s);
  stage.Shot("a shout");
  Write("/undoshout");
  Write("/quiet nadie 60");
  EXPECT_TRUE(IsTold("CHAT_INFO_NO_USERID"));
  Write("/quiet " + name + " 60");
  EXPECT_TRUE(IsTold("COMMAND_QUIET_MODERATOR"));
  EXPECT_FALSE(Talk().Say(neighbour, "201", "mmm"));
  Write("/undoquiet " + name);
  EXPECT_TRUE(Talk().Say(neighbour, "201", "¡Gracias!"));
  Write("/kick " + name + " 60");
  EXPECT_FALSE(Hall().PeopleIn("201").contains(neighbour));
  stage.Shot("order is kept");

  // The other side
  Talk().Quiet(neighbour, Me(), 30);
  stage.Run(0.5_s);
  Write("¿Se me oye?");
  EXPECT_TRUE(IsTold("COMMAND_QUIET_REMAINING_USER"));
  stage.Shot("silenced");
  Talk().Kick(neighbour, Me(), 150);
  stage.Run(1_s);
  stage.Shot("thrown out");
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s));
}

TEST_F(BingoCompanyStory, ComesBackWhenTheServerRestarts) {
  ComeIn();
  GoTo("201");
  Talk().ShutDown(5);
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("BingoRestartScene"));
  stage.Shot("the server restarts");
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere(); }, 40_s));
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("BingoRestartScene"));
}

// Gifts and news, albums, gems and the hour's cards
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

TEST_F(BingoCompanyStory, BuysAThingOnceAtADoubleTouch) {
  ComeIn();
  GoTo("201");
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Albums");
  stage.Run(1.5_s);
  const int64_t before = Client().Account().Chips();
  stage.DoubleClick("BTN_BuyThing");
  stage.Run(2_s);
  EXPECT_EQ(Client().Account().Chips(), before - localportal::BingoAlbums::All()[0].collectablesList.back().price);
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
  stage.Run(4_s);
  EXPECT_TRUE(isRead());
  EXPECT_FALSE(stage.Find("BTN_Banner")) << "it is told twice";
}

TEST_F(BingoCompanyStory, BeginsWithWhatWasWonElsewhere) {
  ComeIn("de");
  for (const auto& [bingo, line] : {std::pair("5600", ""), {"60", "8"}})
    Hall().With<localportal::BingoNews>().Add(
        Me(),
        {.notificationType = "PRIZE_REPORT", .isRead = false, .bingoPrize = bingo, .linePrize = line, .roomID = "201"});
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
  stage.Click("BTN_News");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Rosengarten · Bingo 60 · Reihe 8"));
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
