// What the bingo server owes its players, and what it must not give away.
#include "bingo/bingo_in_town.h"
#include "bingo/company/news_list.h"
#include "localportal/bingo/albums.h"
#include "localportal/bingo/badges.h"
#include "localportal/bingo/gifts.h"
#include "localportal/bingo/small_games.h"
#include "localportal/bingo/talk.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "rules/refusals.h"
#include "stage/bad_line.h"
#include "tables/chat/emoji_conversor.h"

namespace bingo {
namespace {

using namespace rules::bingo;

class BingoHouse : public BingoTown {
 protected:
  struct Someone {
    BingoBus Bus;
    BingoClient Client{Bus};
    BingoClient::Pass Pass;
    int64_t Id = 0;
  };
  std::unique_ptr<Someone> ComeTo(const std::string& room) {
    auto someone = std::make_unique<Someone>();
    someone->Pass = NewPass();
    someone->Id = std::atoll(someone->Pass.Player.c_str());
    Bank().Pay({{someone->Id, 1'000'000}});
    Enter(someone->Client, someone->Pass);
    Go(*someone, room);
    return someone;
  }
  void Go(Someone& who, const std::string& room) {
    who.Client.GoTo(room);
    m_town.Until([&] { return who.Client.Place().IsThere() && who.Client.Place().In() == room; });
  }
  // With time enough before the next match.
  void AwaitBreak(Someone& who) {
    m_town.Until([&] { return !who.Client.Match().IsRunning() && who.Client.UntilMatch() > 8; }, 300);
  }
  localportal::BingoBank& Bank() { return m_town.Portal().Get<localportal::BingoBank>(); }
  int64_t ChipsOf(const Someone& who) { return m_town.Portal().Get<localportal::Accounts>().Find(who.Id)->Chips; }
  // By price
  std::map<int64_t, int> FreeCardsOf(const Someone& who) {
    std::map<int64_t, int> cards;
    for (const int64_t price : {50, 100, 200, 1000, 5000})
      if (const int count = Bank().FreeCards(who.Id, price)) cards[price] = count;
    return cards;
  }
};

using Cards = std::map<int64_t, int>;

}  // namespace

TEST_F(BingoHouse, TellsWhoComesLater) {
  Hall();
  const auto ana = ComeTo("201");
  std::set<std::string> known;
  ana->Bus.On<ConnectedUser>(&ana->Client, [&](const ConnectedUser& told) { known.insert(told.user.userID); });
  const auto bo = ComeTo("201");
  m_town.Run(1);
  EXPECT_TRUE(known.contains(bo->Pass.Player));
}

// Whoever closes the program loses nothing that is won, and gets back nothing that was staked.
TEST_F(BingoHouse, AMatchStandsFromItsFirstBallOn) {
  m_town.Restart(m_folder);
  auto& room = *Hall().Find("201");
  const auto ana = ComeTo("201");
  m_town.Until([&] { return room.Played() == 1; }, 300);  // fewer others come to the next one
  ana->Client.Ask(PurchasePack{"1"});
  m_town.Until([&] { return ana->Client.Match().Shop.Bought == 1; });
  room.NextBalls = std::ranges::find(ana->Client.Match().Shop.Cards, true, &Card::purchased)->numbers;
  std::erase(room.NextBalls, 0);
  for (int ball = 1; ball <= 90; ++ball)
    if (!std::ranges::count(room.NextBalls, ball)) room.NextBalls.push_back(ball);
  const int64_t before = ChipsOf(*ana);
  m_town.Until([&] { return ana->Client.Match().Won.size() == 1; }, 100);
  const int64_t winners = int64_t(ana->Client.Match().Won[0].ids.size());  // somebody may have the same card
  auto board = ana->Client.Match().Board;
  board.prizes.back().reward += board.jackpot.Pot;
  int64_t won = 0;
  for (const auto& prize : board.prizes) won += prize.reward / winners;
  using localportal::BingoBadges, localportal::BingoSmallGames;
  for (int start = 0; start < 2; ++start) {
    m_town.Restart(m_folder);
    EXPECT_EQ(ChipsOf(*ana), before + won);
    EXPECT_EQ(Hall().Find("201")->Jackpot().Pot, 0);
    int64_t told = 0;
    for (const auto& news : Hall().With<localportal::BingoNews>().All(ana->Id))
      if (news.notificationType == "PRIZE_REPORT" && !news.isRead) told += NewsList::ChipsOf(news);
    EXPECT_EQ(told, won);
    EXPECT_TRUE(Hall().With<BingoBadges>().Has(ana->Id, BingoBadges::TakeTheJackpot));
    EXPECT_EQ(Hall().With<BingoSmallGames>().FreeDeals(ana->Id), BingoSmallGames::FirstDeals + 1);
  }
}

// The old room stays on the screen until the next one is there, which has other prices.
TEST_F(BingoHouse, SellsNoCardsOnTheWay) {
  Hall();
  const auto ana = ComeTo("201");
  const int64_t before = ChipsOf(*ana);
  ana->Bus.On<OnBingoChanged>(&ana->Client, [&](const auto&) {
    if (ana->Client.Place().In().empty()) ana->Client.Ask(PurchasePack{"4"});
  });
  Go(*ana, "204");
  m_town.Run(1);
  EXPECT_EQ(ChipsOf(*ana), before);
}

// Chips that were put into things are mostly gone, whoever trades them in. Things from before are worth what they were.
TEST_F(BingoHouse, AlbumsAreNoPurse) {
  m_town.Restart(m_folder);
  Hall();
  const auto ana = ComeTo("201");
  const int64_t before = ChipsOf(*ana);
  const auto& album = localportal::BingoAlbums::All().front();
  int64_t price = 0;
  for (const auto& thing : album.collectablesList) {
    ana->Client.Ask(BuyCollectable{ana->Pass.Player, thing.id});
    m_town.Until([&] { return !ana->Client.IsAsking<BuyCollectable>(); });
    price += thing.price;
  }
  ana->Client.Ask(AlbumPrize{album.id});
  m_town.Until([&] { return !ana->Client.IsAsking<AlbumPrize>(); });
  const int64_t after = ChipsOf(*ana);
  EXPECT_EQ(after, before - price + price / 10);

  constexpr int Teddy = 13;  // 1,200 chips
  Hall().With<localportal::BingoAlbums>().Give(ana->Id, Teddy);
  m_town.Portal().Get<localportal::Database>().Run("DELETE FROM remembered WHERE name = 'album prizes'");
  for (int start = 0; start < 2; ++start) {
    m_town.Restart(m_folder);
    Hall();
    EXPECT_EQ(ChipsOf(*ana), after + 1080);
  }
}

TEST_F(BingoHouse, SellsADearCardForMoreGems) {
  Hall();
  const auto ana = ComeTo("201");
  Hall().Players().Earn({{ana->Id, {.Points = 0, .Gems = {12, 8, 4}}}});
  Hall().TellProfile(ana->Id);
  Go(*ana, "204");
  for (int times = 0; times < 2; ++times) {
    ana->Client.Ask(ExchangeCardByGems{"204", 1});
    m_town.Until([&] { return !ana->Client.IsAsking<ExchangeCardByGems>(); });
  }
  EXPECT_EQ(FreeCardsOf(*ana), Cards({{200, 1}}));
  EXPECT_EQ(ana->Client.Account().Profile.gems.blue, 0);
}

// Who asks or is thanked gets a card of the price that was meant, wherever they are by then, and never a dear one.
TEST_F(BingoHouse, PaysOnlyForCheapCards) {
  Hall();
  struct Case {
    const char *Asked, *Answered;
    int64_t Price;
  };
  for (const auto& [asked, answered, price] :
       {Case{"201", "204", 50}, Case{"202", "201", 100}, Case{"204", "204", 100}}) {
    const auto ana = ComeTo(asked), bo = ComeTo("201");
    ana->Client.Ask(AskCards{{bo->Pass.Player, bo->Pass.Player}});
    m_town.Run(1);
    Go(*ana, answered);
    for (int times = 0; times < 2; ++times) {
      bo->Client.Ask(ReplyAskCards{ana->Pass.Player});
      m_town.Run(1);
    }
    EXPECT_EQ(FreeCardsOf(*ana), Cards({{price, 1}})) << asked << " to " << answered;
    EXPECT_EQ(ana->Client.Account().FreeCards(price), 1) << "the doors don't know of it";
  }
  const auto ana = ComeTo("204"), bo = ComeTo("204");
  ana->Client.Ask(GiftCardsToPlayers{"204", 1, false, {bo->Pass.Player}});
  m_town.Run(1);
  for (int times = 0; times < 3; ++times) {  // nobody says thanks for thanks
    bo->Client.Ask(GiftCardsToPlayers{"204", 1, true, {ana->Pass.Player}});
    m_town.Run(1);
    ana->Client.Ask(GiftCardsToPlayers{"204", 1, true, {bo->Pass.Player}});
    m_town.Run(1);
  }
  EXPECT_EQ(FreeCardsOf(*bo), Cards({{200, 1}}));
  EXPECT_EQ(FreeCardsOf(*ana), Cards({{100, 1}}));
}

TEST_F(BingoHouse, AnswersARequestOnceAnHour) {
  Hall();
  auto& residents = m_town.Portal().Get<localportal::Residents>();
  residents.Wake();
  const auto ana = ComeTo("201");
  const std::string amelie = std::to_string(residents.Named("amelie").Id);
  ana->Client.Ask(AskCards{std::vector(50, amelie)});
  for (int times = 0; times < 50; ++times) ana->Client.Ask(AskCards{{amelie}});
  m_town.Run(20);
  EXPECT_EQ(FreeCardsOf(*ana), Cards({{50, 1}}));
}

TEST_F(BingoHouse, AnswersThoughItsClockHasBeenAhead) {
  Hall();
  const auto ana = ComeTo("201"), bo = ComeTo("201");
  auto& loop = m_town.Loop();
  const auto ask = [&] {
    ana->Client.Ask(AskCards{{bo->Pass.Player}});
    m_town.Run(1);
    bo->Client.Ask(ReplyAskCards{ana->Pass.Player});
    m_town.Run(1);
    return FreeCardsOf(*ana);
  };
  loop.SetUtc(loop.Utc() + std::chrono::days(9));
  EXPECT_EQ(ask(), Cards({{50, 1}}));
  loop.SetUtc(loop.Utc() - std::chrono::days(9));
  EXPECT_EQ(ask(), Cards({{50, 2}}));
  EXPECT_EQ(ask(), Cards({{50, 2}})) << "once an hour";
}

// What a pack or an order says is what is bought.
TEST_F(BingoHouse, SellsAsManyCardsAsItSays) {
  Hall();
  const auto ana = ComeTo("201");
  AwaitBreak(*ana);
  const auto buy = [&](const std::string& pack) {
    ana->Client.Ask(PurchasePack{pack});
    m_town.Until([&] { return !ana->Client.IsAsking<PurchasePack>(); });
    return ana->Client.Match().Shop.Bought;
  };
  EXPECT_EQ(buy("12"), 12);
  EXPECT_EQ(buy("4"), 16);
  const std::string rest = ana->Client.Match().Shop.Packs.back().id;
  EXPECT_EQ(ana->Client.Match().Shop.Packs.back().amount, 8);
  m_town.Until([&] { return ana->Client.Match().IsRunning(); }, 60);
  EXPECT_EQ(buy(rest), 8) << "the next match has begun between";
  EXPECT_EQ(buy("-1"), 8);

  Go(*ana, "202");
  AwaitBreak(*ana);
  for (const int cards : {4, 0, 6, 0, 2}) {
    cards ? ana->Client.Ask(AutomaticPurchase{cards, 3}) : ana->Client.EndOrder();
    m_town.Run(0.5);
  }
  EXPECT_EQ(ana->Client.Match().Shop.Bought, 6);
}

// The lesson's own call may be lost; its end reaches the bingo server all the same.
TEST_F(BingoHouse, PaysForTheLessonOnceAndWaitsForThePupil) {
  Hall();
  const auto ana = ComeTo("201");
  const int64_t before = ChipsOf(*ana);
  m_town.Until([&] { return ana->Client.Match().Balls.size() > 5; }, 300);
  for (int times = 0; times < 2; ++times) {
    ana->Client.Ask(SetShowTutorial{false});
    m_town.Run(1);
  }
  EXPECT_EQ(ChipsOf(*ana), before + 3'500);
  EXPECT_FALSE(ana->Client.Match().IsRunning()) << "a game that nobody plays";
  EXPECT_GT(ana->Client.UntilMatch(), 15);
  m_town.Until([&] { return ana->Client.Match().IsRunning(); }, 30);
}

TEST_F(BingoHouse, WaitsOnceForEachPupil) {
  Hall();
  const auto ana = ComeTo("201"), bo = ComeTo("201");
  AwaitBreak(*ana);
  ana->Client.Ask(PurchasePack{"1"});
  for (int times = 0; times < 6 && !ana->Client.Match().IsRunning(); ++times) {
    bo->Client.Ask(SetShowTutorial{false});
    m_town.Run(10);
  }
  EXPECT_TRUE(ana->Client.Match().IsRunning()) << "one player stops the room";
}

TEST_F(BingoHouse, DoesNotWaitForOnePupilAfterTheOther) {
  Hall();
  const auto ana = ComeTo("201");
  AwaitBreak(*ana);
  ana->Client.Ask(PurchasePack{"1"});
  for (int newcomer = 0; newcomer < 5 && !ana->Client.Match().IsRunning(); ++newcomer) {
    ComeTo("201")->Client.Ask(SetShowTutorial{false});
    m_town.Run(8);
  }
  EXPECT_TRUE(ana->Client.Match().IsRunning()) << "newcomers stop the room";
}

// Some may have been sold since the player saw them. Only who really has all is told so.
TEST_F(BingoHouse, SaysWhyChosenCardsAreNotSold) {
  Hall();
  const auto ana = ComeTo("201");
  AwaitBreak(*ana);
  std::vector<std::string> reasons;
  ana->Bus.On<PurchaseRejected>(&ana->Client, [&](const auto& told) { reasons.push_back(told.reason); });
  ana->Client.Ask(PurchaseCard{{-1}});
  ana->Client.Ask(PurchaseFreeCard{"201", 1});
  m_town.Run(1);
  ASSERT_EQ(reasons.size(), 2u);
  for (const auto& reason : reasons) EXPECT_FALSE(rules::refusals::Says(reason, rules::refusals::TooManyCards));
}

// Else one line could keep a place in a room for each account that has used it.
TEST_F(BingoHouse, TakesOnePlayerALine) {
  Hall();
  const auto ana = ComeTo("201");
  const auto other = NewPass();
  ana->Client.Ask(TakeSessionRequest{other.Player, other.Token});
  m_town.Run(1);
  EXPECT_FALSE(ana->Client.IsReady());
  EXPECT_TRUE(Hall().Find("201")->Present().empty());
}

TEST_F(BingoHouse, LearnsWhatWasChangedWithoutALine) {
  Hall();
  const auto ana = ComeTo("201");
  EXPECT_GT(ana->Client.Account().Chips(), 0);
  auto likes = ana->Client.Account().User.preferences;
  likes.sounds = false;
  ana->Client.Prefer(likes);
  ana->Client.Exit();
  EXPECT_FALSE(ana->Client.TellPreferences());
  ana->Client.Enter(ana->Pass);
  EXPECT_LT(ana->Client.Account().Chips(), 0) << "these are of the last visit";
  m_town.Settle();
  m_town.Until([&] { return ana->Client.Place().IsThere(); });
  m_town.Run(1);
  EXPECT_FALSE(ana->Client.Account().User.preferences.sounds);
  EXPECT_FALSE(Hall().Players().PreferencesOf(ana->Id).sounds);

  // The line may be dead already, and nobody knows.
  likes.voices = false;
  ana->Client.Prefer(likes);
  EXPECT_TRUE(ana->Client.TellPreferences());
  m_town.Portal().Get<localportal::WebSockets>().CutAll();
  m_town.Until([&] { return !ana->Client.IsReady(); });
  EXPECT_TRUE(Hall().Players().PreferencesOf(ana->Id).voices);
  Enter(ana->Client, ana->Pass);
  m_town.Run(1);
  EXPECT_FALSE(Hall().Players().PreferencesOf(ana->Id).voices);

  const auto other = NewPass();
  Enter(ana->Client, other);
  EXPECT_TRUE(ana->Client.Account().User.preferences.sounds) << "somebody else likes it otherwise";
}

// Nobody knows that the line is dead. Matches go by, and the order would buy cards for the next one.
TEST_F(BingoHouse, EndsAnOrderThatWasEndedOnADeadLine) {
  Hall();
  const auto ana = ComeTo("201");
  const std::string server = m_town.Portal().Get<localportal::WebSockets>().Address();
  for (const bool goesHome : {false, true}) {
    stage::BadLine way(std::stoi(server.substr(server.rfind(':') + 1)));
    auto pass = ana->Pass;
    pass.Address = "ws://" + way.Address() + localportal::BingoHall::Path;
    Enter(ana->Client, pass);
    Go(*ana, "201");
    ana->Client.Ask(AutomaticPurchase{2, 9});
    m_town.Until([&] { return ana->Client.Match().Shop.Running.Cards == 2; });
    way.Lose();
    EXPECT_TRUE(ana->Client.EndOrder());
    goesHome ? ana->Client.Exit() : way.Cut();
    m_town.Portal().Get<localportal::WebSockets>().CutAll();
    m_town.Until([&] { return !ana->Client.IsReady(); });
    m_town.Run(150);
    if (goesHome) Enter(ana->Client, NewPass());  // somebody else plays on this device
    Enter(ana->Client, ana->Pass);
    for (const char* room : {"202", "201"}) {  // to a friend first
      Go(*ana, room);
      m_town.Run(1);
    }
    EXPECT_EQ(ana->Client.Match().Shop.Running.Matches, 0);
    AwaitBreak(*ana);
    EXPECT_EQ(ana->Client.Match().Shop.Bought, 0);

    // A new one holds.
    ana->Client.Ask(AutomaticPurchase{1, 9});
    m_town.Until([&] { return ana->Client.Match().Shop.Running.Matches > 0; });
    m_town.Portal().Get<localportal::WebSockets>().CutAll();
    m_town.Until([&] { return !ana->Client.IsReady(); });
    Enter(ana->Client, ana->Pass);
    Go(*ana, "201");
    m_town.Run(1);
    EXPECT_GT(ana->Client.Match().Shop.Running.Matches, 0);
  }
}

// Else they would buy some again.
TEST_F(BingoHouse, ShowsWhoComesBackTheCardsOfTheirOrder) {
  Hall();
  const auto ana = ComeTo("201");
  AwaitBreak(*ana);
  ana->Client.Ask(AutomaticPurchase{2, 9});
  m_town.Until([&] { return ana->Client.Match().Shop.Running.Matches > 0; });
  ana->Client.Exit();
  const auto& room = *Hall().Find("201");
  m_town.Until([&, played = room.Played()] { return room.Played() > played; }, 300);
  Enter(ana->Client, ana->Pass);
  Go(*ana, "201");
  m_town.Run(1);
  EXPECT_FALSE(ana->Client.Match().IsRunning());
  EXPECT_EQ(ana->Client.Match().Shop.Bought, 2);
}

TEST_F(BingoHouse, HidesWhoWantsToBeInvisible) {
  using localportal::Presence;
  Hall();
  const auto ana = ComeTo("201"), bo = ComeTo("202");
  auto& friendships = m_town.Portal().Get<localportal::Friendships>();
  friendships.Ask(ana->Id, bo->Id);
  friendships.Ask(bo->Id, ana->Id);
  size_t faces = 0;
  int listed = 0;
  ana->Bus.On<FriendsByRoom>(&ana->Client, [&](const auto& told) { faces = told.friendsByRoom.size(); });
  ana->Bus.On<Rooms>(&ana->Client, [&](const Rooms& told) { listed = told.rooms.roomsList.at(1).friends; });
  for (const bool isSeen : {true, false}) {
    Presence::Availability is;
    is.set_status(isSeen ? Presence::Availability::STATUS_ONLINE : Presence::Availability::STATUS_OFFLINE);
    m_town.Portal().Get<Presence>().Update(bo->Id, is);
    ana->Client.Ask(GetFriendsByRoom{});
    ana->Client.Ask(GetRooms{});
    m_town.Run(1);
    EXPECT_EQ(faces, isSeen ? 1u : 0u);
    EXPECT_EQ(listed, isSeen ? 1 : 0);
  }
}

TEST_F(BingoHouse, DeliversThanksForACardThatWasAskedFor) {
  Hall();
  const auto ana = ComeTo("201"), bo = ComeTo("201");
  ana->Client.Ask(AskCards{{bo->Pass.Player}});
  m_town.Run(1);
  bo->Client.Ask(ReplyAskCards{ana->Pass.Player});
  m_town.Run(1);
  int delivered = 0;
  ana->Bus.On<GiftCardsSuccess>(&ana->Client, [&](const GiftCardsSuccess& told) { delivered += told.deliveredUsers; });
  ana->Client.Ask(GiftCardsToPlayers{"201", 1, true, {bo->Pass.Player}});
  m_town.Run(1);
  EXPECT_EQ(delivered, 1);
  EXPECT_EQ(FreeCardsOf(*bo), Cards({{50, 1}}));
}

TEST_F(BingoHouse, ReturnsNothingDearerThanWhatWasGiven) {
  Hall();
  m_town.Portal().Get<localportal::Residents>().Wake();
  const auto ana = ComeTo("201");
  auto& albums = Hall().With<localportal::BingoAlbums>();
  constexpr int Balloon = 14;
  for (const auto& one : m_town.Portal().Get<localportal::Residents>().All()) {
    albums.Give(ana->Id, Balloon);
    ana->Client.Ask(ExchangeCollectable{ana->Pass.Player, std::to_string(one.Id), Balloon});
    m_town.Until([&] { return !ana->Client.IsAsking<ExchangeCollectable>(); });
  }
  m_town.Run(25);
  int returned = 0;
  for (const auto& album : albums.All())
    for (const auto& thing : album.collectablesList) {
      const int count = albums.CountOf(ana->Id, thing.id);
      returned += count;
      if (count) EXPECT_LE(thing.price, albums.PriceOf(Balloon)) << thing.name;
    }
  EXPECT_GT(returned, 0);
}

TEST_F(BingoHouse, LetsOnlyWhoIsSpokenToAnswer) {
  Hall();
  auto& residents = m_town.Portal().Get<localportal::Residents>();
  residents.Wake();
  const auto ana = ComeTo("201");
  m_town.Run(10);
  std::string neighbour;
  for (const int64_t one : Hall().PeopleIn("201"))
    if (residents.IsResident(one)) neighbour = std::to_string(one);
  std::vector<std::string> heard;
  ana->Bus.On<EventMessage>(&ana->Client, [&](const EventMessage& line) {
    if (line.privated && line.from != ana->Pass.Player) heard.push_back(line.from);
  });
  for (int times = 0; times < 6; ++times) {
    ana->Client.Ask(SendPrivateMessage{"", neighbour, "Psst!"});
    m_town.Run(6);
  }
  EXPECT_FALSE(heard.empty());
  for (const auto& from : heard) EXPECT_EQ(from, neighbour);

  // They don't see whom a moderator has hidden.
  heard.clear();
  Hall().With<localportal::BingoTalk>().Hide(0, ana->Id, 3600);
  AskCards wish;
  for (const auto& one : residents.All()) wish.players.push_back(std::to_string(one.Id));
  ana->Client.Ask(wish);
  for (int times = 0; times < 6; ++times) {
    ana->Client.Ask(SendPrivateMessage{"", neighbour, "Psst!"});
    m_town.Run(6);
  }
  EXPECT_TRUE(heard.empty());
  EXPECT_EQ(FreeCardsOf(*ana), Cards());
}

TEST_F(BingoHouse, PassesOnWhateverFitsTheField) {
  Hall();
  const auto ana = ComeTo("201");
  std::string line, heard;
  for (int i = 0; i < 150; ++i) line += tables::EmojiConversor::Instance().ToMessage(":O");
  ana->Bus.On<EventMessage>(&ana->Client, [&](const EventMessage& told) { heard = told.message; });
  ana->Client.Ask(Publish{"", "201", ana->Pass.Player, line});
  m_town.Run(1);
  EXPECT_EQ(heard, line);
}

// It may have been lifted or shortened since.
TEST_F(BingoHouse, TellsTheEndOfSilenceOnce) {
  Hall();
  const auto ana = ComeTo("201");
  auto& talk = Hall().With<localportal::BingoTalk>();
  int told = 0;
  ana->Bus.On<EventMessage>(&ana->Client,
                            [&](const EventMessage& line) { told += line.message == "COMMAND_QUIET_FINISHED_USER"; });
  talk.Quiet(0, ana->Id, 10);
  talk.Undo(0, ana->Id, "quiet", "201");
  m_town.Run(15);
  EXPECT_EQ(told, 0);
  talk.Quiet(0, ana->Id, 30);
  talk.Quiet(0, ana->Id, 10);
  m_town.Run(40);
  EXPECT_EQ(told, 1);
}

}  // namespace bingo
