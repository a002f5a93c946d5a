#include "slots/machine/reel.h"

#include <gtest/gtest.h>

#include <cmath>

using slots::Reel;

// Whatever the strip and the moments: it never jumps, never runs back, and rests on its result.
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
          if (!isTold && now >= told) reel.Stop(now, {}, result), isTold = true;
          const double place = reel.PlaceAt(now);
          EXPECT_GE(place, last - 1e-9);
          EXPECT_LT(place, last + 18.0 / 60 + 1e-6) << "never faster than its speed";
          last = place;
        }
        EXPECT_EQ(reel.ShownAt(now), result);
        EXPECT_EQ(reel.PlaceAt(now), std::floor(reel.PlaceAt(now)));
        EXPECT_LT(now - told, 1.2) << "nobody waits long";
      }
    }
}
