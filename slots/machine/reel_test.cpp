#include "slots/machine/reel.h"

#include <gtest/gtest.h>

#include <cmath>

#include "slots/machine/fall.h"

using slots::Fall;
using slots::Reel;

// Whatever the strip and the moments: it never jumps, runs back only the little that it went too far, and rests on its
// result.
TEST(SlotReel, ComesToRestOnItsResult) {
  for (const int length : {3, 4, 30})
    for (const double stop : {0.0, 0.1, 0.2, 1.0, 1.03, 2.5}) {
      std::vector<int> strip;
      for (int i = 0; i < length; ++i) strip.push_back(i);
      Reel reel(strip, 3);
      EXPECT_EQ(reel.ShownAt(0).size(), 3u);
      double now = 0;
      for (int spin = 0; spin < 3; ++spin) {
        const auto before = reel.ShownAt(now);
        reel.Start(now, {});
        EXPECT_EQ(reel.ShownAt(now), before);
        const std::vector<int> result{70 + spin, 80, 90};
        const double told = now + stop;
        double last = reel.PlaceAt(now);
        for (bool isTold = false; now < reel.RestsAt(); now += 1.0 / 60) {
          if (!isTold && now >= told) reel.Stop(now, 0.2, result), isTold = true;
          const double place = reel.PlaceAt(now);
          EXPECT_GE(place, last - (now > reel.LandsAt() ? 0.1 : 1e-9));
          EXPECT_LT(place, last + 18.0 / 60 + 1e-6) << "never faster than its speed";
          last = place;
        }
        EXPECT_EQ(reel.ShownAt(now), result);
        EXPECT_EQ(reel.PlaceAt(now), std::floor(reel.PlaceAt(now)));
        EXPECT_LT(now - told, 1.3) << "nobody waits long";
      }
    }
}

TEST(SlotReel, ShowsWhatItIsToldWithoutTurning) {
  Reel reel({1, 2, 3}, 3);
  reel.Start(1, {});
  reel.Stop(1, 0.2, {4, 5, 6});
  reel.Change(1, 9);
  EXPECT_EQ(reel.ShownAt(9), (std::vector<int>{4, 9, 6}));
  reel.Show({7, 7, 7, 7});
  EXPECT_EQ(reel.ShownAt(9), (std::vector<int>{7, 7, 7, 7}));
}

TEST(SlotReel, SymbolsFallOutBeforeOthersComeIn) {
  const slots::Look::Speed speed;
  Fall fall({3, 3, 3, 3, 3});
  EXPECT_EQ(fall.AboveAt(0, 0, 0), 0);
  fall.Out(10, speed, 1);
  EXPECT_FALSE(fall.IsEmptyAt(10.3));
  EXPECT_LT(fall.AboveAt(0, 2, 10.2), fall.AboveAt(0, 0, 10.2)) << "the lowest goes first";
  EXPECT_TRUE(fall.IsEmptyAt(10 + 14 * 0.02 + 0.35 + 0.001));
  fall.In(11, speed, 1);
  EXPECT_EQ(fall.AboveAt(4, 0, 11), Fall::Height);
  EXPECT_NEAR(fall.RestsAt(), 11 + 14 * 0.02 + 4 * 0.125 + 0.35, 1e-9);
  EXPECT_EQ(fall.AboveAt(4, 0, 20), 0);
  fall.In(11, speed, 2);
  EXPECT_NEAR(fall.RestsAt(), 11 + (14 * 0.02 + 4 * 0.125 + 0.35) / 2, 1e-9);
}
