#include <set>

#include "bingo/bingo_on_stage.h"
#include "engine/doors/crash_reports.h"
#include "engine/system.h"
#include "engine/web.h"
#include "localportal/store/payments.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "rules/bingo_company_messages.h"
#include "shell/texts/mobile_localization.h"
#include "social/people/among_people.h"
#include "social/people/names.h"

using namespace stage::literals;

namespace {

struct BingoRoomsStory : bingo::BingoStory {
  // The portal's bar hears nothing before there is something to tell.
  void AtRestart() override {
    stage.Get<core::UiBus>().On<portal::OnExperienceUpdated>(
        &m_ear, [](const portal::OnExperienceUpdated& told) { EXPECT_GT(told.Level, 0); });
  }
  // As the shop does at its end.
  void BuyChips(bool isDearest) {
    Offer({"1-lobby", "2-popups", "3-bonuses"});  // among them, chips
    auto& payments = stage.Portal().Get<localportal::Payments>();
    auto packs = payments.Packs();
    std::ranges::sort(packs, {}, [](const auto& pack) { return pack.goods_base_amount(); });
    const auto& bought = isDearest ? packs.back() : packs.front();
    ASSERT_FALSE(payments.Credit(Me(), isDearest ? "dearest" : "first", bought.product_id()).Refused());
    Send(portal::OnIAPRewardCollected{});
    stage.Run(1_s);
  }

 private:
  struct : engine::Owner {
  } m_ear;
};

// A friend plays bingo, and the player at home follows them into their room.
struct BingoFriendStory : social::AmongPeople {};

}  // namespace

TEST_F(BingoRoomsStory, LeadAPlayerToTheirRoom) {
  ComeIn();
  stage.Shot("rooms, the best in the middle");
  EXPECT_TRUE(stage.Shows("La mejor para ti"));
  stage.Click("BTN_Back");
  stage.Run(1_s);
  stage.Shot("lobby");
  stage.Click("BTN_Vip");
  stage.Run(1_s);
  stage.Shot("not for me");
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Click("BTN_AllRooms");
  stage.Run(1_s);
  stage.Click("BTN_Play");
  stage.Run(1_s);
  stage.Shot("entering");
  ASSERT_TRUE(
      stage.RunUntil([&] { return Client().Place().In() != bingo::Place::Lobby && Client().Place().IsThere(); }, 20_s));
  const std::string room = Client().Place().In();
  stage.Run(1_s);
  stage.Shot("a room");
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Shot("what else there is");
  stage.Click("BTN_BingoSettings");
  stage.Run(1_s);
  stage.Shot("settings");
  struct : engine::Owner {
  } reader;
  for (const char* link : {"BTN_Rules", "BTN_Account"}) {
    stage.Click(link);
    const auto address = stage.Get<engine::System>().Opened().back();
    std::optional<engine::WebAnswer> page;
    stage.Get<engine::Web>().Get(address, {&reader, [&](const auto& told) { page = told.Data; }});
    stage.RunUntil([&] { return page.has_value(); });
    EXPECT_EQ(page->Status, 200) << address;
    EXPECT_NE(page->Body.find("lang=\"es\""), std::string::npos) << address;
  }
  stage.Click("TGL_ByHand");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_TRUE(Client().Account().User.preferences.manualMarking);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  EXPECT_EQ(Client().Place().In(), room) << "looking around leads nowhere yet";
  stage.Click("BTN_Play");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Play")) << "whoever chooses their own room goes on there";
  EXPECT_EQ(Client().Place().In(), room);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_Play"));
  Client().GoTo(room == "201" ? "202" : "201");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().In() != room && Client().Place().IsThere(); }, 20_s));
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Play")) << "the rooms close behind whoever changes to another";
  GoTo(room);
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Click("BTN_Back");
  stage.Run(1_s);

  // Out, after a question
  Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  stage.Shot("the question");
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s));
  EXPECT_TRUE(Hall().Find(room)->Present().empty());
}

TEST_F(BingoRoomsStory, SellCardsInEveryWay) {
  ComeIn("de");
  GoTo("201");
  stage.Shot("shop in German");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().UntilMatch() > 12; }, {200}));
  const int64_t before = Client().Account().Chips();
  stage.Click("BTN_OwnCards");
  stage.Run(1_s);
  stage.Shot("one's own choice");
  dynamic_cast<engine::Control&>(*stage.Find("BTN_Card")).select(0);  // the last one lies out of sight
  stage.Run(0.5_s);
  stage.Shot("chosen");
  stage.Click("BTN_Buy");
  stage.RunUntil([&] { return Client().Match().Shop.Bought > 0; }, 5_s);
  EXPECT_EQ(Client().Match().Shop.Bought, 1);
  stage.Run(0.5_s);
  stage.Shot("bought");
  const auto* cards = dynamic_cast<QQuickItem*>(stage.Find("BTN_Card"))->parentItem();
  EXPECT_FALSE(cards->childItems().front()->isEnabled()) << "a card that was just bought is out of sight";
  stage.Click("BTN_Close");
  stage.Run(1_s);

  stage.Click("BTN_Pack1");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("IMG_BoughtCard"); }, 5_s)) << "no card flies";
  stage.Run(0.6_s);
  stage.Shot("a card on its way");
  EXPECT_EQ(Client().Match().Shop.Bought, 2);
  EXPECT_EQ(Client().Account().Chips(), before - 100);
  stage.Run(1_s);

  stage.Click("BTN_Order");
  stage.Run(1_s);
  stage.Shot("order");
  stage.Click("BTN_Order");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("CardOrderScene"); }, 5_s));
  EXPECT_EQ(Client().Match().Shop.Running.Matches, 1);
  stage.Run(1_s);
  stage.Shot("ordered");

  stage.Click("BTN_Order");
  stage.Run(1_s);
  stage.Click("BTN_Cancel");
  EXPECT_EQ(Client().Match().Shop.Running.Matches, 0);
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("CardOrderScene"); }, 5_s));

  stage.RestOn("BTN_HourlyCards");
  stage.Shot("the free cards' tip");
  stage.RunUntil([&] { return !stage.Shows("Deine Bestellung ist beendet."); }, 5_s);
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 40 - Client().Account().Chips());
  stage.Click("BTN_Order");
  stage.Run(1_s);
  dynamic_cast<engine::Control&>(*stage.Find("SLD_Cards")).select(2);  // one is bought already
  stage.Click("BTN_Order");
  stage.Run(2_s);
  EXPECT_TRUE(stage.IsOpen("CardOrderScene")) << "nothing is ordered";
  EXPECT_FALSE(stage.Shows("Deine Bestellung ist beendet.")) << "it never began";
  stage.Shot("an order that can't be paid");
}

TEST_F(BingoRoomsStory, TellWhenAnOrderEndsForLackOfChips) {
  ComeIn("de");
  GoTo("201");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().UntilMatch() > 12; }, {200}));
  stage.Click("BTN_Order");
  stage.Run(1_s);
  dynamic_cast<engine::Control&>(*stage.Find("SLD_Matches")).select(2);
  stage.Click("BTN_Order");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("CardOrderScene"); }, 5_s));
  ASSERT_GT(Client().Match().Shop.Running.Matches, 1);
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 10 - Client().Account().Chips());
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Deine Bestellung ist beendet."); }, 400_s));
  stage.Run(1_s);
  stage.Shot("the order has ended");
  EXPECT_LT(stage.Get<profile::UserSessionData>().Chips, 1'000) << "the bar shows what has gone meanwhile";
}

TEST_F(BingoRoomsStory, TellNothingOfAPackThatWasJustBought) {
  ComeIn();
  GoTo("201");
  const auto hasTip = [this](const char* control) {
    stage.RestOn(control);
    return stage.Find("TXT_Tip") != nullptr;
  };
  EXPECT_TRUE(hasTip("BTN_Pack3"));
  stage.Click("BTN_Pack3");
  EXPECT_FALSE(hasTip("BTN_Pack3")) << "it reads like a receipt";
  EXPECT_TRUE(hasTip("BTN_Order"));
  EXPECT_TRUE(hasTip("BTN_Pack3"));
}

// It would stake as soon as they come back, by whatever door they have left.
TEST_F(BingoRoomsStory, EndAnOrderThatIsLeftBehind) {
  const std::vector<std::pair<const char*, std::function<void()>>> doors{
      {"home",
       [&] {
         Send(portal::OnHomeClicked{});
         stage.Run(2_s);  // the cards change the question
         stage.Click("BTN_Success");
       }},
      {"a lost line",
       [&] {
         stage.Run(0.5_s);
         stage.Portal().Get<localportal::WebSockets>().CutAll();
         stage.Run(1_s);
         stage.Click("BTN_Decline");
       }},
      {"a guest's registration", [&] { TheLobby().CloseCurrentGame(); }}};
  for (const auto& [door, leave] : doors) {
    ComeIn();
    GoTo("201");
    Client().Ask(rules::bingo::AutomaticPurchase{2, 9});
    leave();
    ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s)) << door;
    stage.Run(1_s);
    stage.Get<bingo::BingoService>().Enter();
    ASSERT_TRUE(stage.RunUntil([&] { return Client().IsReady(); }, 10_s));
    GoTo("201");
    EXPECT_TRUE(Client().Match().HasStake()) << "nothing was ordered: " << door;
    EXPECT_EQ(Client().Match().Shop.Running.Matches, 0) << door;
  }
}

// The list of rooms is for whoever has cards nowhere.
TEST_F(BingoRoomsStory, OpenWhereOnesCardsPlay) {
  ComeIn();
  GoTo("202");
  Client().Ask(rules::bingo::PurchasePack{"1"});
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.Bought > 0; }, 5_s));
  Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s));
  stage.Run(1_s);
  stage.Click(BingoTile());
  std::set<std::string> seen;
  EXPECT_TRUE(stage.RunUntil([&] { return seen.insert(PlaceOnScreen()), seen.contains("room"); }, 20_s));
  EXPECT_FALSE(seen.contains("rooms"));
  EXPECT_EQ(Client().Place().In(), "202");
}

TEST_F(BingoRoomsStory, EndAnOrderWithTheApp) {
  ComeIn();
  GoTo("201");
  Client().Ask(rules::bingo::AutomaticPurchase{2, 9});
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.Running.Matches > 0; }, 5_s));
  ComeIn();
  GoTo("201");
  EXPECT_EQ(Client().Match().Shop.Running.Matches, 0);
}

// Whoever comes too late has cards for the game after this one, and can read so.
TEST_F(BingoRoomsStory, SellCardsForTheNextGameWhileOneRuns) {
  ComeIn("de");
  GoTo("201");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().IsRunning(); }, 200_s));
  stage.Run(1_s);
  stage.Click("BTN_Pack3");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.Bought == 12; }, 5_s));
  stage.Run(1_s);
  stage.Shot("half of all cards");

  // Those that can be chosen lie on top.
  stage.Click("BTN_OwnCards");
  stage.Run(1_s);
  stage.Shot("the others to choose from");
  dynamic_cast<engine::Control&>(*stage.Find("BTN_Card")).select(0);
  stage.Click("BTN_Buy");
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.Bought == 13; }, 5_s));
  stage.Click("BTN_Close");
  stage.Run(1_s);

  stage.Click("BTN_Pack4");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Match().Shop.Bought == 24; }, 5_s));
  stage.Run(1_s);
  stage.Shot("all cards");
  EXPECT_TRUE(stage.Shows("24 für die nächste Runde"));
  EXPECT_TRUE(stage.Shows("Deine Karten spielen in der nächsten Runde mit."));
  stage.Click("BTN_OwnCards");
  stage.Run(1_s);
  stage.Drag("LST_Cards", {960, 200});
  EXPECT_GT(stage.Find("LST_Cards")->property("contentY").toDouble(), 100) << "cards that are mine can't be dragged";
}

// Four rooms, each beside the next and the last beside the first.
TEST_F(BingoRoomsStory, GoRoundInACircle) {
  ComeIn();
  auto& carousel = dynamic_cast<engine::Control&>(*stage.Find("CRS_Rooms"));
  const auto inFront = [&] {
    stage.Run(1_s);
    const auto* play = stage.Find("BTN_Play");
    EXPECT_NEAR(play->mapToScene({}).x(), 890, 100);
    return play->parentItem()->property("room").toMap()["id"].toString().toStdString();
  };
  for (const auto& [index, room] : {std::pair{0, "201"}, {3, "204"}, {0, "201"}, {2, "203"}}) {
    carousel.select(index);
    EXPECT_EQ(inFront(), room);
    stage.Shot(room);
  }
  const auto place = stage.Find("BTN_Play")->mapToScene({}).toPoint();
  for (const char* room : {"204", "201", "202"}) {
    stage.Drag("BTN_Play", place - QPointF(500, 0));
    EXPECT_EQ(inFront(), room);
  }
  dynamic_cast<engine::Control&>(*stage.Find("TAB_Price")).select(2);
  inFront();
  stage.Shot("two rooms");
}

TEST_F(BingoRoomsStory, TellWhatIsInTheirPots) {
  ComeIn();
  const auto told = [this] { return stage.Get<bingo::BingoService>().Rooms.Find("201")->jackPotReward; };
  const auto& room = *Hall().Find("201");
  EXPECT_TRUE(stage.RunUntil([&, before = told()] { return told() != before; }, 200_s));
  EXPECT_EQ(told(), room.Jackpot().Pot);
}

// They are sorted by a touch, and stay so while the players in them come and go.
TEST_F(BingoRoomsStory, AreSortedOnlyByATouch) {
  ComeIn();
  const auto shown = [this] {
    std::vector<std::string> ids;
    for (const auto& room :
         stage.Find("CRS_Rooms")->property("controller").value<QObject*>()->property("rooms").toList())
      ids.push_back(room.toMap()["id"].toString().toStdString());
    return ids;
  };
  const auto count = [this](const std::map<std::string, int>& players) {
    stage.Get<bingo::BingoBus>().Read(ToFrame(rules::bingo::AllConnectedUsers{players, 9}));
    stage.Run(0.1_s);
  };
  using Ids = std::vector<std::string>;
  const Ids byPrice = shown();
  count({{"201", 3}, {"202", 9}, {"203", 5}, {"204", 7}});
  stage.Click("BTN_Sort");
  stage.Run(0.5_s);
  stage.Click("BTN_Sort");
  stage.Run(1_s);
  stage.Shot("by players");
  EXPECT_EQ(shown(), (Ids{"202", "204", "203", "201"}));
  EXPECT_EQ(stage.Find("BTN_Play")->parentItem()->property("room").toMap()["id"].toString(), "202");
  count({{"201", 30}, {"202", 1}});
  EXPECT_EQ(shown(), (Ids{"202", "204", "203", "201"})) << "a room has moved under a finger";
  stage.Click("BTN_Sort");
  stage.Run(1_s);
  stage.Shot("by name");
  EXPECT_EQ(shown(), (Ids{"202", "201", "204", "203"}));  // El Faro, La Rosaleda, Looping Trueno, Tren Nocturno
  stage.Click("BTN_Sort");
  stage.Run(1_s);
  EXPECT_EQ(shown(), byPrice);
}

// Backgrounds reach the window's edges, and what belongs there stands there.
TEST_F(BingoRoomsStory, FitEveryWindow) {
  ComeIn("de");
  const auto look = [this](const std::string& what) {
    for (const QSize size : {QSize(2340, 1080), QSize(1024, 768), QSize(1280, 720)}) {
      stage.Scenes().Window().resize(size);
      stage.Run(0.5_s);
      stage.Shot(what + " at " + std::to_string(size.width()));
    }
  };
  look("rooms");
  GoTo("201");
  look("a room");
  stage.Click("BTN_More");
  stage.Run(7_s);
  look("the menu stays");
  EXPECT_TRUE(stage.Find("BTN_BingoSettings")) << "it folds under the pointer";
  stage.RestOn("BTN_Order");
  EXPECT_FALSE(stage.Find("TXT_Tip")) << "a tip for what lies below";
  stage.Press(::Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_BingoSettings"));
  EXPECT_FALSE(stage.Find("BTN_Success")) << "the back key has meant the menu";
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_SmallGames");
  stage.Run(1_s);
  look("a small game");
  stage.Click("BTN_CloseSmallGames");
  stage.Run(1_s);
  Client().Ask(rules::bingo::PurchasePack{"24"});
  ASSERT_TRUE(
      stage.RunUntil([&] { return Client().Match().Cards.size() == 24 && Client().Match().Balls.size() > 5; }, 200_s));
  look("a match");
  stage.Click("BTN_More");
  stage.Run(7_s);
  EXPECT_FALSE(stage.Find("BTN_BingoSettings")) << "it stays over cards that play";
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("TXT_Win"); }, 60_s));
  look("a win");
  stage.RunUntil([&] { return !stage.Find("TXT_Win"); });

  // From a room back to the lobby
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  look("other rooms");
  stage.Click("BTN_Lobby");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_QuickMatch"); }, 5_s));
  EXPECT_EQ(Client().Place().In(), bingo::Place::Lobby);
  look("lobby");
}

TEST_F(BingoRoomsStory, TellWhyTheLineIsGone) {
  ComeIn();
  std::vector<std::string> rooms, names;  // as friends see it
  struct : engine::Owner {
  } listener;
  stage.Get<core::F7nBus>().On<portal::OnPresenceGameOpened>(&listener, [&](const auto& told) {
    rooms.push_back(told.GroupId);
    names.push_back(social::NameOfRoom(told.GroupId, told.RoomName));
  });
  GoTo("202");
  GoTo(bingo::Place::Lobby);
  GoTo("201");
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  stage.Run(1_s);
  EXPECT_EQ(rooms, (std::vector<std::string>{"202", "", "201", ""}));
  EXPECT_EQ(names.front(), shell::MobileLocalization::Get("ROOM_202")) << "in their own language";
  stage.Shot("a lost line");
  const auto& told = stage.Get<engine::PlayCrashReports>().Calls();
  EXPECT_TRUE(std::ranges::any_of(told, [](const auto& call) {
    return call.find("bingo.network.error=") != std::string::npos && !call.ends_with('=');
  }));
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere(); }, 20_s));
  stage.Run(1_s);
  stage.Shot("back again");

  // The best room, which is looked at once more, may be the very one.
  stage.RunUntil([&] { return !Client().Place().Suggested().empty() && Client().Place().IsThere(); }, 20_s);
  Hall().FullRooms = 1;
  Client().GoTo("202");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("FullRoomScene"); }, 5_s));
  stage.Run(1_s);
  stage.Shot("a full room");
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Place().In() == "202"; }, 20_s)) << "it is tried again";
}

// The first look at the best room may fail; a friend can be followed all the same.
TEST_F(BingoRoomsStory, OpenThoughTheBestIsFull) {
  Hall().FullRooms = 1;
  ComeIn();
  EXPECT_EQ(Client().Place().In(), bingo::Place::Lobby);
  EXPECT_FALSE(stage.IsOpen("FullRoomScene")) << "nobody wanted that room";
  Send(portal::OnChangeTableRequested{.groupId = "202"});
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere() && Client().Place().In() == "202"; }, 5_s));
}

// Chips may come from elsewhere, and bingo's server hasn't told of them yet.
TEST_F(BingoRoomsStory, LetInWhoHasFoundChips) {
  ComeIn();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(Me(), 40 - Client().Account().Chips());
  Client().Ask(rules::bingo::MoneyUpdateRequest{});
  stage.RunUntil([&] { return Client().Account().Chips() == 40; });
  const auto warns = [this] { return stage.Find("BTN_Play")->property("icon").toString() == "warning"; };
  dynamic_cast<engine::Control&>(*stage.Find("CRS_Rooms")).select(1);  // there are no free cards for this one
  stage.Run(0.5_s);
  EXPECT_TRUE(warns());
  stage.Click("BTN_Play");
  stage.Run(1_s);
  stage.Shot("too few chips");
  EXPECT_EQ(Client().Place().In(), bingo::Place::Lobby);
  accounts.Pay(Me(), 1000);
  Send(portal::OnBalanceUpdated{.Balance = -1000, .IsDelta = true});
  Send(portal::OnHourlyBonusCollectedFinished{});
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere() && Client().Place().In() == "202"; }, 5_s));
  EXPECT_EQ(Client().Account().Chips(), 1040);
}

// Who has no cards yet hears of it at once, and is sold none.
TEST_F(BingoRoomsStory, CloseWhenTheServerEndsSoon) {
  ComeIn("de");
  GoTo("201");
  stage.RunUntil([&] { return !Client().Match().IsRunning() && Client().UntilMatch() > 12; }, 200_s);
  const std::string notice = shell::MobileLocalization::Get("SERVER_DOWN_SOON");
  Hall().Tell(Me(), rules::bingo::ServerShuttingDownStarted{});
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows(notice); }, 3_s));
  stage.Run(0.5_s);
  stage.Shot("the server ends soon");
  stage.RunUntil([&] { return !stage.Shows(notice); }, 10_s);
  stage.Click("BTN_Pack1");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows(notice); }, 1_s));
  EXPECT_EQ(Client().Match().Shop.Bought, 0);
}

// Whatever the player is doing, they hear that the line is gone, and come back with one touch.
TEST_F(BingoRoomsStory, ComeBackFromALostLineAnywhere) {
  ComeIn("de");
  const auto open = [this](std::initializer_list<const char*> buttons) {
    if (Client().Place().In() != "201" || !Client().Place().IsThere()) GoTo("201");
    for (const char* button : buttons) {
      stage.Click(button);
      stage.Run(1_s);
    }
  };
  const std::vector<std::pair<const char*, std::function<void()>>> places{
      {"the rooms", [this] { dynamic_cast<engine::Control&>(*stage.Find("CRS_Rooms")).select(2); }},
      {"the lobby", [this] { stage.Click("BTN_Back"); }},
      {"a room", [&] { open({}); }},
      {"one's own choice", [&] { open({"BTN_OwnCards"}); }},
      {"an order", [&] { open({"BTN_Order"}); }},
      {"settings",
       [&] {
         open({"BTN_More", "BTN_BingoSettings"});
       }},
      {"other rooms", [&] {
         open({"BTN_Close", "BTN_More", "BTN_Rooms"});
       }}};
  for (const auto& [name, go] : places) {
    go();
    stage.Run(1_s);
    stage.Portal().Get<localportal::WebSockets>().CutAll();
    stage.Run(1_s);
    stage.Shot(std::string("lost in ") + name);
    EXPECT_TRUE(stage.Shows("Verbindung verloren")) << name;
    stage.Click("BTN_Success");
    ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere() && !PlaceOnScreen().empty(); }, 20_s)) << name;
    stage.Run(1_s);
    if (const auto* play = stage.Find("BTN_Play")) EXPECT_NEAR(play->mapToScene({}).x(), 960, 200) << name;
  }
}

// Whoever has ever bought chips is a VIP; who has bought the dearest pack may go everywhere.
TEST_F(BingoRoomsStory, HaveDoorsForVips) {
  Hall().ClosedRoom = "203";
  ComeIn("de");
  BuyChips(false);
  stage.Shot("rooms of a VIP");
  dynamic_cast<engine::Control&>(*stage.Find("CRS_Rooms")).select(2);
  stage.Run(1_s);
  stage.Shot("a closed room");
  stage.Click("BTN_Back");
  stage.Run(1_s);
  stage.Shot("lobby of a VIP");
  stage.Click("BTN_SuperVip");
  stage.Run(1_s);
  stage.Shot("not for this VIP");
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Click("BTN_Vip");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().In() == "205"; }, 20_s));
  stage.Run(2_s);
  stage.Shot("a VIP room");

  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Click("BTN_Lobby");
  stage.Run(2_s);
  BuyChips(true);
  stage.Click("BTN_SuperVip");
  ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().In() == "206"; }, 20_s));
  stage.Run(2_s);
  stage.Shot("a super VIP room");
}

TEST_F(BingoRoomsStory, EndWhereAnotherDeviceBegins) {
  ComeIn("de");
  GoTo("202");
  bingo::BingoBus bus;
  bingo::BingoClient other(bus);
  other.Enter({stage.Portal().Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path,
               std::to_string(Me()), stage.Portal().Get<localportal::Accounts>().NewToken(Me()), "other"});
  ASSERT_TRUE(stage.RunUntil([&] { return other.IsReady(); }, 20_s));
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("Du spielst woanders"));
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BingoMobile"); }, 10_s));
  EXPECT_TRUE(other.IsReady()) << "nobody drives the other out again";
}

TEST_F(BingoFriendStory, IsFollowedIntoTheirRoom) {
  stage.Portal().Get<localportal::BingoPlayers>().TeachesNewcomers = false;
  Arrive();
  Befriend("amelie");
  ASSERT_TRUE(People().Go(Id("amelie"), {.Game = "bingo", .Table = "202", .Room = "202"}));
  stage.Run(1_s);
  GoTo("BTN_FRIENDS");
  stage.Shot("a friend at bingo");
  GoTo("BTN_JoinFriend");
  const auto& client = stage.Get<bingo::BingoService>().Client;
  EXPECT_TRUE(stage.RunUntil([&] { return client.Place().IsThere() && client.Place().In() == "202"; }, 30_s));
  stage.Run(1_s);
  stage.Shot("in their room");
}
