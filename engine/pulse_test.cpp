#include "engine/pulse.h"

#include <gtest/gtest.h>

namespace {

// Questions in a row, once a second: '.' was answered, '-' was not, and '~' is one without an answer before which this
// side stood still for a while.
bool Lives(const char* questions) {
  engine::Pulse pulse(1);
  bool lives = true;
  for (; *questions; ++questions) {
    if (*questions == '.') pulse.Hear();
    lives = pulse.Beats(*questions == '~' ? 5 : 1) && lives;
  }
  return lives;
}

}  // namespace

TEST(Pulse, EndsWithTwoQuestionsInARowThatNobodyAnswers) {
  EXPECT_TRUE(Lives("......"));
  EXPECT_TRUE(Lives("..-.-.-."));
  EXPECT_FALSE(Lives("..--"));
}

TEST(Pulse, ForgivesItsOwnStalls) {
  EXPECT_TRUE(Lives("..~.~-.~~."));
  EXPECT_FALSE(Lives("..~--")) << "but not what follows";
  EXPECT_FALSE(Lives("..~~~~")) << "nor for ever";
}
