#include "localportal/people/residents.h"

#include "localportal/accounts/accounts.h"
#include "localportal/profile/avatars.h"
#include "localportal/profile/profiles.h"
#include "stage/stage.h"

using namespace stage::literals;
using localportal::Accounts;
using localportal::Place;
using localportal::Portal;
using localportal::Residents;

STORY(Residents, AreThePlayersTheyWereBefore) {
  const std::filesystem::path folder = stage.Device().DataFolder / "portal";
  std::map<std::string, int64_t> before;
  {
    Portal portal({folder});
    portal.Get<Accounts>().Create("Marco_77", false);  // came before the residents did, and keeps the name
    for (const auto& one : portal.Get<Residents>().All()) before[one.Key] = one.Id;
  }
  Portal portal({folder});
  auto& residents = portal.Get<Residents>();
  EXPECT_EQ(before.size(), 30);
  for (const auto& one : residents.All()) {
    EXPECT_EQ(one.Id, before[one.Key]);
    const auto profile = portal.Get<localportal::Profiles>().Read(*portal.Get<Accounts>().Find(one.Id));
    EXPECT_FALSE(profile.city().empty() || profile.description().empty()) << one.Username;
    EXPECT_TRUE(profile.has_birth_date()) << one.Username;
    EXPECT_EQ(size_t(profile.games_id_size()), one.Games.size()) << one.Username;
    EXPECT_FALSE(QImage(QStringLiteral(":/people/%1.png").arg(QString::fromStdString(one.Key))).isNull()) << one.Key;
  }
  EXPECT_EQ(residents.Named("marco").Username, "Marco_77_2");
}

STORY(Residents, AreAtOnePlaceAtATime) {
  auto& residents = stage.Portal().Get<Residents>();
  EXPECT_EQ(residents.Next(), nullptr);  // they rest
  stage.Run(300_s);
  for (const auto& one : residents.All()) EXPECT_FALSE(residents.WhereIs(one.Id)) << one.Username;

  int moves = 0;
  residents.AtMove([&](const auto&) { ++moves; });
  residents.Wake();
  const auto pili = residents.Named("pili").Id;
  EXPECT_TRUE(residents.Go(pili, {"rummy", "table-1", "Lisboa"}));
  EXPECT_FALSE(residents.Go(pili, {"tute", "table-2", ""}));
  residents.Leave(pili, "table-2");
  moves = 0;
  stage.Run(600_s);
  EXPECT_GT(moves, 100);
  EXPECT_EQ(residents.WhereIs(pili), (Place{"rummy", "table-1", "Lisboa"}));

  std::set<int64_t> seated{pili};
  while (const auto* next = residents.Next()) {
    EXPECT_TRUE(seated.insert(next->Id).second);
    EXPECT_TRUE(residents.Go(next->Id, {"rummy", "table-" + next->Key, ""}));
  }
  EXPECT_EQ(seated.size(), residents.All().size());
  residents.Leave(pili, "table-1");
  EXPECT_EQ(residents.WhereIs(pili), Place());
  EXPECT_EQ(residents.Next()->Id, pili);
}

STORY(Residents, PayWithChipsThatAddUp) {
  auto& accounts = stage.Portal().Get<Accounts>();
  auto& residents = stage.Portal().Get<Residents>();
  const auto all = [&] {
    const auto sum = stage.Portal().Get<localportal::Database>().Ask("SELECT SUM(chips) FROM accounts");
    return sum.front().Int(0) - residents.FromTheHouse();
  };
  const auto lucia = accounts.Create("lucia", false);
  const int64_t before = all();
  for (int hand = 0; hand < 50; ++hand) {
    const auto& loser = residents.All()[size_t(hand) % 3];
    ASSERT_TRUE(accounts.Pay(loser.Id, -70'000)) << hand;
    ASSERT_TRUE(accounts.Pay(lucia.Id, 70'000));
  }
  EXPECT_EQ(all(), before);
  EXPECT_GT(residents.FromTheHouse(), 0);
  EXPECT_FALSE(accounts.Pay(lucia.Id, -100'000'000));  // only residents live on credit
}
