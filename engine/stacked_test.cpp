/*
 * Checks trimming, tinting and placing on small pictures whose pixels can be worked out by hand.
 */
#include "engine/stacked.h"

#include <gtest/gtest.h>

#include <QtGui/QPainter>

namespace engine {
namespace {

// 40 × 40 pixels with a square in the middle.
PictureLayer SquareOf(const QColor& colour, int side = 20) {
  QImage picture(40, 40, QImage::Format_ARGB32);
  picture.fill(Qt::transparent);
  // The painter is a temporary, so it has finished before the picture is read. A side of 20 covers
  // pixels 10 to 29, one of 8 covers 16 to 23.
  QPainter(&picture).fillRect(20 - side / 2, 20 - side / 2, side, side, colour);
  return PictureLayer(picture);
}

TEST(Stacked, LaysPicturesOverOneAnother) {
  Stacked stacked;
  // A layer without a size must be passed over and not fix the canvas.
  stacked.Add(PictureLayer(QImage()));
  stacked.Add(SquareOf(Qt::white), QColor(255, 0, 0));
  stacked.Add(SquareOf(Qt::blue, 8));
  stacked.Add(SquareOf(Qt::transparent));
  EXPECT_EQ(stacked.Picture().pixelColor(12, 20), QColor(Qt::red)) << "white takes the colour";
  EXPECT_EQ(stacked.Picture().pixelColor(20, 20), QColor(Qt::blue));
  EXPECT_EQ(stacked.Picture().pixelColor(2, 2).alpha(), 0) << "the colour stays within the shape";
}

TEST(Stacked, KeepsAPartAndWhatLiesBeyond) {
  // The part begins half a width to the left, so the square moves from 10 to 30 and is cut off at
  // 40.
  Stacked stacked({-0.5, 0, 1, 1});
  stacked.Add(SquareOf(Qt::white));
  EXPECT_EQ(stacked.Picture().size(), QSize(40, 40));
  EXPECT_EQ(stacked.Picture().pixelColor(35, 20), QColor(Qt::white));
  EXPECT_EQ(stacked.Picture().pixelColor(20, 20).alpha(), 0);
}

TEST(Stacked, LeavesOutTheEmptySpace) {
  const PictureLayer square = SquareOf(Qt::white);
  EXPECT_EQ(square.Picture.size(), QSize(20, 20));
  EXPECT_EQ(square.Extent(), QRectF(0.25, 0.25, 0.5, 0.5));
  EXPECT_TRUE(SquareOf(Qt::transparent).Extent().isEmpty());
}

}  // namespace
}  // namespace engine
