// What is drawn by hand comes to the screen as it was drawn, though only its edges are kept.
#include <gtest/gtest.h>

#include <QtGui/QPainter>

#include "shell/ui/plate.h"
#include "stage/stage.h"

namespace {

struct PaintedItems : stage::Story {
  PaintedItems() {
    Look.Light = Qt::red;
    Look.Dark = Qt::darkBlue;
    Plate.SetLook(&Look);
    Plate.setProperty("radius", 30);
    Plate.setProperty("lip", 8);
    Plate.setProperty("line", 4);
    Plate.setPosition({10, 20});
    Plate.setParentItem(stage.Scenes().Window().contentItem());
  }
  ~PaintedItems() override { Plate.setParentItem(nullptr); }

  // The largest difference of any colour between the screen and the plate drawn in one piece.
  int Difference() {
    const QRect place(Plate.position().toPoint(), Plate.size().toSize());
    const QImage shown = stage.Picture().copy(place).convertToFormat(QImage::Format_RGB32);
    QImage whole(place.size(), QImage::Format_RGB32);
    whole.fill(stage.Scenes().Window().color());
    QImage drawn(place.size(), QImage::Format_ARGB32_Premultiplied);
    drawn.fill(Qt::transparent);
    QPainter painter(&drawn);
    painter.setRenderHint(QPainter::Antialiasing);
    Plate.paint(&painter);
    QPainter(&whole).drawImage(0, 0, drawn);
    int difference = 0;
    for (int y = 0; y < whole.height(); ++y)
      for (int x = 0; x < whole.width(); ++x) {
        const QRgb one = shown.pixel(x, y), other = whole.pixel(x, y);
        difference = std::max({difference, std::abs(qRed(one) - qRed(other)), std::abs(qGreen(one) - qGreen(other)),
                               std::abs(qBlue(one) - qBlue(other))});
      }
    return difference;
  }

  shell::Surface Look;
  shell::Plate Plate;
};

}  // namespace

TEST_F(PaintedItems, LookTheSameWideNarrowAndShownAgain) {
  for (const QSizeF size : {QSizeF(400, 100), QSizeF(61, 100), QSizeF(62, 90), QSizeF(70, 40), QSizeF(500, 100)}) {
    Plate.setSize(size);
    EXPECT_LE(Difference(), 2) << size.width() << " wide";
  }
  Plate.setVisible(false);
  EXPECT_GT(Difference(), 100);
  Plate.setVisible(true);
  EXPECT_LE(Difference(), 2);
}
