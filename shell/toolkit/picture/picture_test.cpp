// What is drawn by hand.
#include <gmock/gmock.h>

#include <QtGui/QPainter>

#include "shell/toolkit/picture/line_mesh.h"
#include "shell/toolkit/picture/painted_picture.h"

using shell::LineMesh;

TEST(LineMesh, OnePartOneCornerAndNone) {
  EXPECT_TRUE(LineMesh({{0, 0}}, 5).empty());
  EXPECT_TRUE(LineMesh({{3, 3}, {3, 3}}, 5).empty()) << "a point twice is no line";
  EXPECT_EQ(LineMesh({{0, 0}, {10, 0}}, 5).size(), 2u);
  EXPECT_EQ(LineMesh({{0, 0}, {10, 0}, {20, 0}}, 5).size(), 4u) << "a straight line has no gap to fill";

  for (const double side : {1.0, -1.0}) {
    const auto mesh = LineMesh({{0, 0}, {100, 0}, {100, side * 100}}, 10);
    ASSERT_EQ(mesh.size(), 5u);
    std::vector<QPointF> gap;
    for (const auto& corner : mesh[2]) gap.push_back(corner.At);
    EXPECT_THAT(gap, testing::UnorderedElementsAre(QPointF(90, side * 10), QPointF(100, side * -10), QPointF(110, 0)));
  }
}

TEST(PaintedPicture, ShowsASliceAndABlend) {
  shell::PaintedPicture picture;
  picture.setSize({100, 100});
  picture.SetPixels({100, 100});
  QImage photo(200, 100, QImage::Format_RGB32);
  photo.fill(Qt::red);
  const auto drawn = [&](std::vector<std::pair<const char*, QVariant>> properties) {
    picture.setProperty("image", photo);
    for (const auto& [name, value] : properties) picture.setProperty(name, value);
    QImage canvas(100, 100, QImage::Format_ARGB32_Premultiplied);
    canvas.fill(Qt::transparent);
    QPainter painter(&canvas);
    picture.paint(&painter);
    return canvas;
  };
  const auto whole = drawn({});
  EXPECT_EQ(whole.pixelColor(50, 10).alpha(), 0) << "all of a wide photo is seen";
  EXPECT_EQ(whole.pixelColor(50, 50), QColor(Qt::red));
  EXPECT_EQ(drawn({{"crop", true}}).pixelColor(50, 10), QColor(Qt::red));
  EXPECT_EQ(drawn({{"radius", 50}}).pixelColor(2, 2).alpha(), 0);

  const auto slice = drawn({{"radius", 0}, {"value", 0.25}});
  EXPECT_EQ(slice.pixelColor(75, 25), QColor(Qt::red));
  EXPECT_EQ(slice.pixelColor(75, 75).alpha(), 0);
  EXPECT_EQ(slice.pixelColor(25, 25).alpha(), 0);
}
