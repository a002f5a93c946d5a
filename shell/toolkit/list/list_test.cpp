// Which rows a list holds, where they lie, and how much it does for a long one.
#include <gmock/gmock.h>

#include "shell/toolkit/list/row_places.h"
#include "shell/toolkit/list/scroll_cells.h"
#include "stage/stage.h"

using shell::RowPlaces;
using testing::ElementsAre;

TEST(RowPlaces, OfOneSizeAndOfTheirOwn) {
  RowPlaces places;
  places.Set(3, {.Size = 200, .Spacing = 20, .Before = 10, .After = 30});
  EXPECT_EQ(places.Length(), 10 + 200 + 20 + 200 + 20 + 200 + 30);
  EXPECT_EQ(places.Start(2), 450);

  places.Set(3, {.Size = 50, .Spacing = 10}, [](int row) { return row == 1 ? 0.0 : 100.0 * (row + 1); });
  EXPECT_EQ(places.Start(1), 110);
  EXPECT_EQ(places.Size(1), 50) << "a row without a size gets the usual one";
  EXPECT_EQ(places.Start(2), 170);
  EXPECT_EQ(places.Length(), 470);

  places.Set(0, {.Size = 0});
  EXPECT_EQ(places.Length(), 0);
  EXPECT_EQ(places.RowAt(5), 0);
}

TEST(RowPlaces, FindTheRowAtAPlace) {
  for (const bool ownSizes : {false, true}) {
    RowPlaces places;
    places.Set(4, {.Size = 100, .Spacing = 10, .Before = 5},
               ownSizes ? [](int) { return 100.0; } : RowPlaces::SizeOf());
    const std::vector<std::pair<double, int>> cases = {{-50, 0}, {0, 0},   {104, 0}, {105, 1}, {110, 1},
                                                       {114, 1}, {216, 2}, {434, 3}, {435, 4}, {9999, 4}};
    for (const auto& [place, row] : cases) EXPECT_EQ(places.RowAt(place), row) << place << " " << ownSizes;
  }
}
