// How long the others wait for whoever lets a turn pass.
#include <gmock/gmock.h>

#include "localportal/tables/tables_on_stage.h"
#include "stage/highest_card.h"

namespace localportal {
namespace {

TEST_F(TablesTest, WaitsLessForWhoSleepsWithTheAppOpen) {
  All().Seeds = All().Whims = rules::Chance(3);  // nobody wins the first two rounds
  Guest one(m_town), other(m_town);
  const auto table = Seated(one, other);
  const auto told = [&] {
    std::vector<uint32_t> seconds;
    for (const auto& turn : one.All<stage::rummy::TurnChangedEvent>()) seconds.push_back(turn.seconds());
    return seconds;
  };
  const auto waits = [&](double least, double most) {
    const size_t passed = one.All<stage::rummy::TurnTimedOutEvent>().size();
    m_town.Run(least);
    EXPECT_EQ(one.All<stage::rummy::TurnTimedOutEvent>().size(), passed);
    m_town.Run(most - least);
    EXPECT_EQ(one.All<stage::rummy::TurnTimedOutEvent>().size(), passed + 1);
  };
  m_town.Until([&] { return !told().empty(); });
  waits(20.5, 21.5);                                 // a move that is made in the last second is on its way
  m_town.Until([&] { return told().size() == 3; });  // the second round, in which both have let one turn pass
  EXPECT_THAT(told(), testing::ElementsAre(20, 20, 10));
  waits(10.5, 11.5);

  // The other one wakes up.
  Mind mind(1);
  stage::rummy::DiscardRequest move;
  ASSERT_TRUE(All().Find(table)->Choose(other.Id(), mind)->UnpackTo(&move));
  ASSERT_TRUE(other.Call<rpc::Rummy::Discard>(move).Ok);
  m_town.Until([&] { return told().size() == 6; }, 120);
  EXPECT_THAT(told(), testing::ElementsAre(20, 20, 10, 10, 10, 20));
}

}  // namespace
}  // namespace localportal
