// What people in a room say to one another, and how order is kept there.
#include "bingo/company/company_on_stage.h"
#include "localportal/social/friendships.h"
#include "shell/popup/question.h"

using namespace stage::literals;
using bingo::BingoCompanyStory;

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

// … or by their own line.
TEST_F(BingoCompanyStory, KeepsWordsUntilTheyAreReadThoughTheLineBreaks) {
  ComeIn();
  GoTo("201");
  const int64_t neighbour = Neighbour();
  Talk().Say(neighbour, "201", "¡Mira esto!", Me());
  stage.Run(0.5_s);
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  stage.Run(1_s);
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere(); }, 20_s));
  GoTo("201");
  EXPECT_EQ(Company().Feed()->UnreadPrivate(), 1);
  OpenChat();
  Choose("TAB_Chat", 1);
  Choose("BTN_ChatPerson", 0);
  stage.Shot("what was said before the line broke");
  EXPECT_TRUE(stage.Shows("¡Mira esto!"));
}

// The cards are given and paid, and nobody hears of it.
TEST_F(BingoCompanyStory, SaysThatAGiftMayHaveArrivedThoughTheLineBroke) {
  ComeIn("de");
  GoTo("201");
  const int64_t before = Client().Account().Chips();
  Hall().CutBefore = 1;
  Client().Ask(rules::bingo::GiftCardsToPlayers{"201", 2, false, {std::to_string(Neighbour())}});
  stage.Run(1_s);
  stage.Shot("a gift in doubt");
  EXPECT_TRUE(stage.Shows(
      "Bingo antwortet nicht. Bitte verbinde dich neu. Was du zuletzt getan hast, hat vielleicht schon gezählt: Sieh "
      "nach, bevor du es wiederholst."));
  EXPECT_EQ(stage.Portal().Get<localportal::Accounts>().Find(Me())->Chips, before - 100);
}

TEST_F(BingoCompanyStory, MakesFriendsAndAsksBeforeOneIsLost) {
  ComeIn("de");
  GoTo("201");
  const int64_t neighbour = Neighbour();
  auto& friendships = stage.Portal().Get<localportal::Friendships>();
  OpenChat();
  Choose("TAB_Chat", 2);
  Choose("BTN_Player", RowOf(neighbour));
  const auto isFriend = [&] {
    return std::ranges::count(Client().Account().Friends, std::to_string(neighbour), &rules::bingo::Friend::UserID) > 0;
  };
  stage.Click("BTN_AddFriend");
  stage.Run(1_s);
  stage.Shot("a friend is asked");
  friendships.Accept(neighbour, Me());
  ASSERT_TRUE(stage.RunUntil(isFriend, 10_s)) << "the list doesn't hear of it";
  stage.Run(4_s);
  stage.Click("BTN_AddFriend");
  stage.Run(1_s);
  stage.Shot("before a friend is lost");
  EXPECT_TRUE(stage.IsOpen(shell::QuestionController::SceneName));
  EXPECT_TRUE(isFriend());
  stage.Click("BTN_Decline");
  EXPECT_TRUE(stage.RunUntil([&] { return !isFriend(); }, 10_s));
  EXPECT_FALSE(friendships.AreFriends(Me(), neighbour));
  stage.Run(0.5_s);
  stage.Shot("a friend is lost");
  // Nobody at all may talk to the player alone.
  auto preferences = Client().Account().User.preferences;
  preferences.privateChat = "NEVER";
  Client().Prefer(preferences);
  Talk().Say(neighbour, "201", "Hallo?", Me());
  stage.Run(0.5_s);
  EXPECT_TRUE(Company().Feed()->Partners().empty());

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
