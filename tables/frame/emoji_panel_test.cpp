#include "tables/frame/emoji_panel.h"

#include <gtest/gtest.h>

TEST(Emoji, ComeNoFasterThanIsFun) {
  // When each is sent, and which one starts the long pause.
  for (const auto& times : std::vector<std::vector<int>>{{0, 2, 4}, {0, 13, 15, 17, 19}}) {
    tables::EmojiPace pace;
    int now = 0;
    for (const int time : times) {
      pace.Pass(time - now);
      now = time;
      EXPECT_FALSE(pace.IsBlocked()) << time;
      pace.Sent();
      pace.Pass(0);
    }
    pace.Pass(2);
    EXPECT_TRUE(pace.IsBlocked());
    pace.Pass(3);
    EXPECT_FALSE(pace.IsBlocked());
  }
}
