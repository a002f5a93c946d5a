// How long the others wait for whoever lets a turn pass.
#include <gmock/gmock.h>

#include "localportal/tables/lone_match.h"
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

// To lay down many cards takes its time. That a sleeper is ready for the next round the app says by itself.
TEST(Turns, AreShorterOnlyForWhoeverDidNothingInTheLastOne) {
  const auto preset = std::ranges::find_if(GameKind::Named("rummy")->Presets(), [](const Preset& one) {
    return one.Seats == 2 && one.Chosen["points"] == "100";
  });
  LoneMatch match("rummy", *preset, 1);
  Mind mind(1);
  const auto& turn = match.Is->InTurn();
  int rounds = 0;
  const auto nextAfter = [&](int moves) {  // then the time runs out
    const auto number = turn.Number;
    for (int move = 0; turn.Number == number; ++move) {
      if (move == moves) match.Do([&](Effects& effects) { match.Is->LetTimeRunOut(0, effects); });
      match.Play(0, mind);
    }
    for (; match.Asked() != 0 || turn.IsAside; match.GoOn(mind)) rounds += turn.IsAside;
    return turn.Seconds;
  };
  while (match.Asked() != 0) match.GoOn(mind);
  EXPECT_EQ(nextAfter(1), 30);
  while (rounds == 0) EXPECT_EQ(nextAfter(0), 10);
  EXPECT_EQ(nextAfter(1), 30);
}

}  // namespace
}  // namespace localportal
