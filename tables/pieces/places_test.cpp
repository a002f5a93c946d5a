#include "tables/pieces/places.h"

#include <gmock/gmock.h>

#include <numeric>

using namespace tables;

TEST(Places, AHandFitsItsRoomHoweverManyCardsItHolds) {
  const Fan fan;
  for (const int cards : {1, 7, 14, 30}) {
    EXPECT_GE(fan.At(0, cards).X - fan.Width / 2, fan.X - fan.Room / 2 - 1e-6) << cards;
    EXPECT_LE(fan.At(cards - 1, cards).X + fan.Width / 2, fan.X + fan.Room / 2 + 1e-6) << cards;
    for (int card = 0; card < cards; ++card) EXPECT_EQ(fan.IndexAt(fan.At(card, cards).X, cards), card);
  }
  EXPECT_EQ(fan.IndexAt(-500, 7), 0);
  EXPECT_EQ(fan.IndexAt(5000, 7), 6);
}

TEST(Places, MeldsNeverLeaveTheirRectangle) {
  for (const auto& sizes :
       std::vector<std::vector<int>>{{3}, {3, 4, 5}, {3, 3, 3, 3, 3, 3}, {7, 13, 4, 4, 9, 3, 3, 6}}) {
    const Melds melds{.X = 100, .Y = 200, .Room = 620, .Height = 460};
    const auto rows = melds.Lay(sizes);
    ASSERT_EQ(rows.size(), sizes.size());
    for (size_t i = 0; i < rows.size(); ++i) {
      const auto last = rows[i].At(sizes[i] - 1, sizes[i]);
      EXPECT_GE(rows[i].X - rows[i].Width / 2, 100 - 1e-6);
      EXPECT_LE(last.X + last.Width / 2, 720 + 1e-6);
      EXPECT_LE(last.Y + last.Width * CardShape / 2, 660 + 1e-6);
      if (i > 0 && rows[i].Y == rows[i - 1].Y) {
        const auto before = rows[i - 1].At(sizes[i - 1] - 1, sizes[i - 1]);
        EXPECT_GT(rows[i].X - rows[i].Width / 2, before.X + before.Width / 2);
      }
    }
  }
}

TEST(Places, AnOpenPileShowsTheCornerOfEachCard) {
  const OpenPile pile{.X = 100, .Y = 300, .Room = 350, .Height = 262};
  EXPECT_EQ(pile.At(6, 7).Y, 300);
  EXPECT_EQ(pile.At(4, 9).Y, 300);
  EXPECT_GT(pile.At(5, 9).Y, 300);
  EXPECT_EQ(pile.At(5, 9).X, pile.At(0, 9).X);
  for (const int cards : {7, 14, 15, 22, 40})
    for (int card = 0; card < cards; ++card) {
      const Place at = pile.At(card, cards), next = pile.At(std::min(card + 1, cards - 1), cards);
      EXPECT_LE(at.X + at.Width / 2, 100 - pile.Width / 2 + pile.Room + 1e-6) << cards;
      EXPECT_LE(at.Y + at.Width * CardShape / 2, 300 - pile.Width * CardShape / 2 + pile.Height + 1e-6) << cards;
      if (next.Y == at.Y && card + 1 < cards) EXPECT_GE(next.X - at.X, at.Width * 0.3) << cards;
      if (next.Y != at.Y) EXPECT_GE(next.Y - at.Y, at.Width * 0.4) << cards;
    }
}

TEST(Places, AHeapIsUntidyButAlwaysTheSameWay) {
  const Heap heap{.X = 500, .Y = 300};
  EXPECT_EQ(heap.At(0).Angle, 0);
  for (int card = 1; card < 40; ++card) {
    EXPECT_LE(std::abs(heap.At(card).Angle), heap.Askew);
    EXPECT_NE(heap.At(card).Angle, heap.At(card - 1).Angle);
    EXPECT_EQ(heap.At(card), heap.At(card));
  }
}
