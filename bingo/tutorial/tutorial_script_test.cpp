#include "bingo/tutorial/tutorial_script.h"

#include <gtest/gtest.h>

#include "rules/bingo.h"

namespace bingo {
namespace {

using namespace rules::bingo;

// What the player is told to have won, their cards have really won; and none of those that can be had is faster.
TEST(TutorialScript, TheBallsWinWhatTheScriptSays) {
  TutorialScript script("201", {}, {.id = "me"}, {.id = "rival"});
  script.Give();
  EXPECT_TRUE(script.Buy("cardPack24"));
  EXPECT_FALSE(script.Buy("cardPack1"));
  const Calls calls(TutorialScript::Balls);
  std::array<int, 4> first;
  first.fill(91);
  for (const auto& card : script.Start().cards)
    for (const Goal goal : {Goal::Line, Goal::DoubleLine, Goal::Bingo})
      first[size_t(goal)] = std::min(first[size_t(goal)], calls.Completes(card.numbers, goal));
  EXPECT_EQ(first[size_t(Goal::Line)], TutorialScript::LineBall);
  EXPECT_GT(first[size_t(Goal::DoubleLine)], TutorialScript::DoubleLinesBall);
  EXPECT_EQ(first[size_t(Goal::Bingo)], TutorialScript::BingoBall);
  TutorialScript few("201", {}, {}, {});
  few.Give();
  EXPECT_EQ(calls.Completes(few.Start().cards.front().numbers, Goal::Bingo), TutorialScript::BingoBall);
}

}  // namespace
}  // namespace bingo
