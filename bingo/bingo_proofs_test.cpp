// What must hold at bingo, whatever goes wrong. Players without screens, each with the client's own line and states, go
// from room to room and buy cards, while lines break and rooms are full:
//
//   mirror  what the messages have made of a match equals what somebody is told who comes now
//   money   chips neither appear nor vanish, and each player is told what they have: chips, cards, things, free plays
//   ends    every match ends, and nobody is left waiting
#include <filesystem>

#include "bingo/bingo_in_town.h"
#include "bingo/company/mingling.h"
#include "bingo/match/match_events.h"
#include "localportal/bingo/badges.h"
#include "localportal/bingo/hall.h"
#include "localportal/people/residents.h"
#include "stage/bad_line.h"
#include "stage/endurance.h"
#include "stage/town.h"

namespace bingo {
namespace {

using engine::RealSeconds;

class Visitor : public engine::Owner {
 public:
  Visitor(stage::Town& town, rules::Chance& chance) : m_town(town), m_chance(chance) {
    m_device = town.NewDevice();
    m_bus.On<OnBingoLost>(this, [this](const OnBingoLost& line) {
      ++Losses[line.Reason];
      m_due = m_ordered = 0;
      ComeBack();
    });
    // Whoever has ordered cards has them, or is told why not.
    m_bus.On<rules::bingo::PurchaseRejected>(this, [this](const auto& told) {
      if (told.id == "automatic") m_ordered = 0;
    });
    m_bus.On<rules::bingo::AutomaticPurchased>(this, [this](const auto& told) { m_ordered = told.maxCards; });
    m_bus.On<rules::bingo::Left>(this, [this](const auto&) { m_ordered = 0; });  // it was for that room
    m_bus.On<rules::bingo::Started>(this, [this](const rules::bingo::Started& match) {
      EXPECT_GE(int(match.cards.size()), m_ordered);
      m_ordered = Client.Match().Shop.Running.Cards;
    });
    m_bus.On<rules::bingo::Ended>(this, [this](const auto&) {
      if (Client.Match().Extra) PlayExtraBalls();
    });
    m_bus.On<rules::bingo::ExtraBallResponse>(this, [this](const rules::bingo::ExtraBallResponse& ball) {
      if (Company.HasAllChips()) m_due = Client.Account().Chips() - Client.Match().Extra->Price + ball.prize;
    });
    // Whoever is told of a prize has it.
    m_bus.On<rules::bingo::PrizeCalled>(this, [this](const rules::bingo::PrizeCalled& told) {
      for (size_t i = 0; i < told.winners.size(); ++i)
        if (told.winners[i].id == std::to_string(Id) && Company.HasAllChips())
          m_due = Client.Account().Chips() + told.playersPrizeInfo.at(i).reward;
    });
    m_bus.On<rules::bingo::MoneyUpdate>(this, [this](const rules::bingo::MoneyUpdate& told) {
      if (const int64_t due = std::exchange(m_due, 0)) {
        EXPECT_EQ(told.totalReward, due);
        ++Prizes;
      }
    });
    m_bus.On<OnBingoChanged>(this, [this](const auto&) { HasNews = true; });
    auto& accounts = town.Portal().Get<localportal::Accounts>();
    Id = accounts.Create({}, false).Id;
    m_token = accounts.NewToken(Id);
    Enter();
    Live();
  }
  ~Visitor() { EndLife(); }

  void Enter() {
    const std::string server = m_town.Portal().Get<localportal::WebSockets>().Address();
    m_way = std::make_unique<stage::BadLine>(std::stoi(server.substr(server.rfind(':') + 1)));
    Client.Enter(
        {"ws://" + m_way->Address() + localportal::BingoHall::Path, std::to_string(Id), m_token, m_device, 0.2});
  }
  // Nobody is told that nothing passes any more.
  void LoseSilently() {
    if (Client.IsReady()) m_way->Lose();
  }
  void Lose() {
    m_due = m_ordered = 0;
    Client.Exit();
    ComeBack();
  }

  int64_t Id = 0;
  bool HasNews = false;
  int Prizes = 0, Offers = 0;
  std::map<std::string, int> Losses;

 private:
  engine::Routine ComeBack() {
    co_await RealSeconds(m_chance.Between(0.1, 20));
    if (!Client.IsReady()) Enter();
  }
  engine::Routine Live() {
    while (true) {
      co_await RealSeconds(m_chance.Between(0.5, 15));
      if (!Client.Place().IsThere()) continue;
      const auto& rooms = m_town.Portal().Get<localportal::BingoHall>().Rooms();
      if (m_chance.Below(20) == 0)
        Client.GoToBest();
      else if (Client.Place().In() == Place::Lobby && m_chance.Below(4) == 0)
        Client.Probe();
      else if (Client.Place().In() == Place::Lobby || m_chance.Below(20) == 0)
        for (int wishes = 1 + m_chance.Below(3); wishes > 0; --wishes)
          Client.GoTo(m_chance.Below(10) ? rooms[size_t(m_chance.Below(2))]->Is().Id : Place::Lobby);
      else if (m_chance.Below(2))
        Buy();
      else
        Mingle();
    }
  }
  void Buy() {
    using namespace rules::bingo;
    const auto& shop = Client.Match().Shop;
    switch (m_chance.Below(10)) {
      case 0:
        return void(Client.Ask(SwapCards{}));
      case 1:
        if (!shop.Cards.empty()) Client.Ask(PurchaseCard{{m_chance.OneOf(shop.Cards).id}});
        return;
      case 2:
        return void(Client.Ask(CardHourlyBonusRequest{}));
      case 3:
      case 4:
        return void(Client.Ask(PurchaseFreeCard{Client.Place().In(), 1 + m_chance.Below(4)}));
      case 5:
        if (m_chance.Below(3)) return void(Client.Ask(AutomaticPurchase{1 + m_chance.Below(4), 1 + m_chance.Below(3)}));
        if (Client.EndOrder()) m_ordered = 0;
        return;
      default:
        Client.Ask(PurchasePack{m_chance.OneOf<std::string>({"1", "2", "4", "6"})});
    }
  }
  // The house keeps them in chips.
  void Mingle() {
    if (Client.Account().Chips() < 2'000 && m_town.Portal().Get<localportal::BingoBank>().FailNext == 0) {
      m_town.Portal().Get<localportal::BingoBank>().Pay({{Id, 10'000}});
      Client.Ask(rules::bingo::MoneyUpdateRequest{});
    } else {
      for (int deeds = 1 + m_chance.Below(6); deeds > 0; --deeds) Company.DoSomething();
    }
  }
  engine::Routine PlayExtraBalls() {
    ++Offers;
    for (int balls = m_chance.Below(4); balls > 0; --balls) {
      Client.Ask(rules::bingo::ExtraBallRequest{Client.Place().In()});
      co_await RealSeconds(m_chance.Between(0.1, 5));
    }
    Client.Ask(rules::bingo::ExtraBallRefusal{Client.Place().In()});
  }

  stage::Town& m_town;
  rules::Chance& m_chance;
  std::string m_device, m_token;
  std::unique_ptr<stage::BadLine> m_way;
  int64_t m_due = 0;
  int m_ordered = 0;
  BingoBus m_bus;

 public:
  BingoClient Client{m_bus};
  Mingling Company{m_bus, Client, m_chance};
};

// States are long: only where they differ.
testing::AssertionResult AreEqual(const std::string& held, const std::string& told) {
  const size_t at = size_t(std::ranges::mismatch(held, told).in1 - held.begin());
  if (at == held.size() && at == told.size()) return testing::AssertionSuccess();
  const size_t from = at - std::min<size_t>(at, 80);
  return testing::AssertionFailure() << "the player knows …" << held.substr(from, 160) << "…\na newcomer is told …"
                                     << told.substr(from, 160) << "…";
}

struct BingoTroubles {
  int Cut = 0, Full = 0, Disk = 0, Restart = 0;  // in a thousand steps
};

class BingoProofs : public BingoTown {
 protected:
  void Play(int people, const BingoTroubles& troubles) {
    const auto start = std::chrono::steady_clock::now();
    const int matches = stage::Endurance::Times(10);
    m_town.Restart(m_folder);
    auto* hall = &Hall();
    std::vector<std::unique_ptr<Visitor>> visitors;
    for (int i = 0; i < people; ++i) visitors.push_back(std::make_unique<Visitor>(m_town, m_chance));
    m_town.Settle();
    m_town.Portal().Get<localportal::Residents>().All();  // they bring their chips when they move in
    const int64_t chips = hall->Bank().AllChips();
    std::map<int64_t, double> waitingSince, answeredAt;
    int steps = 0, mirrors = 0, played = 0, before = 0, now = 0, cards = 0;
    double since = 0;

    while (played < matches && !HasFailure()) {
      const auto happens = [this](int often) { return m_chance.Below(1000) < often; };
      auto& somebody = *m_chance.OneOf(visitors);
      if (happens(troubles.Cut)) switch (m_chance.Below(4)) {
          case 0:
            somebody.Lose();
            break;
          case 1:
            hall->CutBefore = 1 + m_chance.Below(20);
            break;
          case 2:
            somebody.LoseSilently();
            break;
          default:
            m_town.Portal().Get<localportal::WebSockets>().CutAll();
        }
      if (happens(troubles.Full)) hall->FullRooms = 1 + m_chance.Below(3);
      if (happens(troubles.Disk)) hall->Bank().FailNext = 1 + m_chance.Below(3);
      if (happens(troubles.Restart)) {
        before += now;
        since = m_town.Loop().RealTime();  // running matches are paid, and stakes for the next ones given back
        m_town.Restart(m_folder);
        hall = &Hall();
        EXPECT_EQ(hall->Bank().AllChips(), chips);
        auto& kept = m_town.Portal().Get<localportal::Database>();
        EXPECT_TRUE(kept.Ask("SELECT * FROM bingo_stakes").empty()) << "Something lies apart for ever";
      }
      m_town.Jump();
      ++steps;

      const double time = m_town.Loop().RealTime();
      if (steps % 20 == 0) EXPECT_EQ(hall->Bank().AllChips(), chips);
      for (const auto& visitor : visitors) {
        const auto& client = visitor->Client;
        if (client.IsReady() && client.Place().IsThere()) waitingSince[visitor->Id] = time;
        EXPECT_LT(time - waitingSince[visitor->Id], 120) << "Somebody is left waiting";
        if (!client.IsReady() || !visitor->Company.IsWaiting()) answeredAt[visitor->Id] = time;
        EXPECT_LT(time - answeredAt[visitor->Id], 30) << "A wish has no answer";
        auto* room = hall->Find(client.Place().In());
        if (room) EXPECT_TRUE(room->Present().contains(visitor->Id)) << "The room has forgotten somebody";
        if (!visitor->HasNews || m_chance.Below(20) || !client.IsReady()) continue;
        visitor->HasNews = false;
        if (visitor->Company.HasAllChips())
          EXPECT_EQ(client.Account().Chips(), m_town.Portal().Get<localportal::Accounts>().Find(visitor->Id)->Chips);
        visitor->Company.Compare(*hall, visitor->Id);
        if (!room) continue;
        Match fresh;
        rules::bingo::Reader<> reader;
        reader.Feed(fresh);
        for (const auto& frame : room->Welcome(visitor->Id)) EXPECT_TRUE(reader.Read(frame));
        Match held = client.Match();
        for (auto* match : {&held, &fresh})  // chips and levels are as they were when somebody last came or went
          for (auto& one : match->People) one.chips = one.level = 0;
        EXPECT_TRUE(AreEqual(rules::ToJson(held), rules::ToJson(fresh)));
        cards += int(fresh.Cards.size());
        ++mirrors;
      }
      now = 0;
      for (const auto& room : hall->Rooms()) now += room->Played();
      if (std::exchange(played, before + now) != before + now) since = time;
      EXPECT_LT(time - since, 200) << "No match ends";
    }
    std::map<std::string, int> losses;
    int prizes = 0, offers = 0, deeds = 0;
    for (const auto& visitor : visitors) {
      prizes += visitor->Prizes;
      offers += visitor->Offers;
      deeds += visitor->Company.Deeds;
      for (const auto& [reason, times] : visitor->Losses) losses[reason] += times;
    }
    for (const auto& [reason, times] : losses) std::printf("lost %d times: %s\n", times, reason.c_str());
    std::printf("%d matches, %d steps, %d mirrors, %d cards, %d prizes, %d offers of extra balls, %d deeds, %.1f s\n",
                played, steps, mirrors, cards, prizes, offers, deeds,
                std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
};

// Two devices of one player would otherwise drive each other out for ever.
TEST_F(BingoProofs, WhoeverIsReplacedHearsWhy) {
  const auto pass = NewPass();
  BingoBus buses[2];
  BingoClient first(buses[0]), second(buses[1]);
  std::vector<OnBingoLost> ends;
  buses[0].On<OnBingoLost>(&first, [&](const OnBingoLost& end) { ends.push_back(end); });
  Enter(first, pass);
  Enter(second, pass);
  ASSERT_EQ(ends.size(), 1u);
  EXPECT_EQ(ends[0].Why, OnBingoLost::Replaced);
  EXPECT_TRUE(second.IsReady());
}

// Whoever comes back is led to what they have at stake, and a look at the best room takes none of it.
TEST_F(BingoProofs, WhatIsAtStakeOutlivesTheLine) {
  using namespace rules::bingo;
  struct Case {
    const char* Name;
    int Pack, Order;  // cards
    double Away;
    bool Waits;
  };
  for (const auto& [name, pack, order, away, waits] :
       {Case{"cards in play", 1, 0, 20, true}, Case{"an order", 0, 2, 0.5, true},
        Case{"an order that has missed a match", 0, 2, 150, true},
        Case{"an order that nobody came back for", 0, 2, 1500, false}, Case{"nothing", 0, 0, 1, false}}) {
    const auto pass = NewPass();
    BingoBus bus;
    BingoClient client(bus);
    Hall();
    Enter(client, pass);
    client.GoTo("202");
    m_town.Until([&] { return client.Place().In() == "202" && client.UntilMatch() > 5; }, 200);
    if (pack) client.Ask(PurchasePack{std::to_string(pack)});
    if (order) client.Ask(AutomaticPurchase{order, 9});
    if (pack || order) m_town.Until([&] { return client.Match().Shop.Bought == pack + order; });
    client.Exit();
    m_town.Run(away);
    Enter(client, pass);
    client.Probe();
    m_town.Until([&] { return client.Place().IsThere(); });
    EXPECT_EQ(client.Place().In(), waits ? "202" : Place::Lobby) << name;
    EXPECT_EQ(client.Match().Shop.Running.Cards, waits ? order : 0) << name;
    if (pack) EXPECT_EQ(client.Match().Cards.size(), size_t(pack)) << name;
  }
}

// An order ends when it is cancelled, played, or its player is in another room: never by what stands in its way.
TEST_F(BingoProofs, AnOrderFillsWhatIsLeftAndOutlivesAFullRoom) {
  using namespace rules::bingo;
  BingoBus bus;
  BingoClient client(bus);
  const auto pass = NewPass();
  m_town.Portal().Get<localportal::BingoBank>().Pay({{std::atoll(pass.Player.c_str()), 100'000}});
  Enter(client, pass);
  client.GoTo("201");
  m_town.Until([&] { return client.Place().In() == "201" && client.UntilMatch() > 5; }, 200);
  client.Ask(PurchasePack{"4"});
  m_town.Until([&] { return client.Match().Shop.Bought == 4; });
  client.Ask(AutomaticPurchase{24, 10});
  m_town.Until([&] { return client.Match().Shop.Running.Matches == 10; });
  EXPECT_EQ(client.Match().Shop.Bought, 24);

  auto& hall = Hall();
  hall.FullRooms = 1;
  client.GoTo("202");
  m_town.Until([&] { return hall.FullRooms == 0 && client.Place().IsThere(); });
  EXPECT_EQ(client.Place().In(), "201");
  EXPECT_EQ(client.Match().Shop.Running.Matches, 10);
  for (int match = 0; match < 2; ++match) {
    m_town.Until([&] { return client.Match().Cards.size() == 24; }, 200);
    m_town.Until([&] { return !client.Match().IsRunning(); }, 200);
  }
  EXPECT_EQ(client.Match().Shop.Running.Matches, 8);

  for (const char* room : {"202", "201"}) {
    client.GoTo(room);
    m_town.Until([&] { return client.Place().IsThere() && client.Place().In() == room; });
  }
  m_town.Run(1);
  EXPECT_EQ(client.Match().Shop.Running.Matches, 0);
}

// Wherever the player is when the bingo comes, and whatever they have seen of their cards.
TEST_F(BingoProofs, GemsAreCountedAsTheServerDoes) {
  using namespace rules::bingo;
  for (const std::string what : {"stays", "leaves", "loses the line"}) {
    BingoBus bus;
    BingoClient client(bus);
    const auto pass = NewPass();
    Enter(client, pass);
    client.GoTo("201");
    m_town.Until([&] { return client.Place().In() == "201" && client.UntilMatch() > 5; }, 200);
    client.Ask(PurchasePack{"12"});
    m_town.Until([&] { return client.Match().Balls.size() > 20; }, 200);
    bus.Send(OnGemsGained{"blue", 1});  // one has flown
    if (what == "leaves") client.GoTo(Place::Lobby);
    if (what == "loses the line") {
      Enter(client, pass);
      client.GoTo("201");
    }
    const auto& room = *Hall().Find("201");
    m_town.Until([&] { return !room.IsPlaying(); }, 200);
    m_town.Run(1);
    const Gems gems = Hall().Players().GemsOf(std::atoll(pass.Player.c_str()));
    EXPECT_GT(gems.blue + gems.green + gems.red, 0);
    EXPECT_EQ(rules::ToJson(client.Account().Profile.gems), rules::ToJson(gems)) << what;
  }
}

TEST_F(BingoProofs, GiftsAreNeitherLostNorCountedWhenRefused) {
  using namespace rules::bingo;
  BingoBus bus;
  BingoClient client(bus);
  const auto pass = NewPass();
  const int64_t player = std::atoll(pass.Player.c_str());
  Enter(client, pass);
  client.GoTo("201");
  m_town.Until([&] { return client.Place().In() == "201"; });
  client.Ask(GiftCardsToPlayers{"201", 1, false, {"4711"}});
  m_town.Until([&] { return !client.IsAsking<GiftCardsToPlayers>(); });
  auto& hall = Hall();
  using localportal::BingoBadges;
  EXPECT_FALSE(hall.With<BingoBadges>().Has(player, BingoBadges::MakingNowBetter));

  // Two levels at once bring six things, three after each match.
  hall.Players().Earn({{player, {.Points = 300, .Gems = {}}}});
  for (const int due : {3, 6, 6}) {
    hall.AtPlayed(player, {});
    int things = 0;
    for (const auto& album : localportal::BingoAlbums::All())
      for (const auto& thing : album.collectablesList)
        things += hall.With<localportal::BingoAlbums>().CountOf(player, thing.id);
    EXPECT_EQ(things, due);
  }
}

// The board before a match tells what is won at least.
TEST_F(BingoProofs, PrizesOnlyGrowUntilTheMatch) {
  BingoBus bus;
  BingoClient client(bus);
  Enter(client, NewPass());
  client.GoTo("201");
  m_town.Until([&] { return client.Place().In() == "201"; });
  int64_t least = 0;
  int boards = 0;
  bus.On<rules::bingo::PrizeBoardUpdated>(&client, [&](const rules::bingo::PrizeBoardUpdated& board) {
    EXPECT_GE(board.prizes.back().reward, least);
    least = board.prizes.back().reward;
    ++boards;
  });
  bus.On<rules::bingo::Ended>(&client, [&](const auto&) { least = boards = 0; });
  for (int match = 0; match < 3; ++match) {
    m_town.Until([&] { return boards > 3 && client.Match().IsRunning(); }, 200);
    m_town.Until([&] { return !client.Match().IsRunning(); }, 200);
  }
}

TEST_F(BingoProofs, OnGoodLines) { Play(3, {}); }
TEST_F(BingoProofs, OnBadLines) { Play(3, {.Cut = 10, .Full = 10, .Disk = 10, .Restart = 3}); }

}  // namespace
}  // namespace bingo
