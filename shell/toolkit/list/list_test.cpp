// Which rows a list holds, where they lie, and how much it does for a long one.
#include <gmock/gmock.h>

#include "shell/toolkit/list/row_places.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "stage/stage.h"

using shell::RowPlaces;
using namespace stage::literals;

namespace {

struct Player {
  std::string name;
  int chips = 0;
  FIELDS(name, chips)
};

// The gallery's list of players, with rows of the test's own.
class List {
 public:
  explicit List(stage::Stage& stage) : m_stage(stage) {
    const auto opening = stage.Scenes().Load("GalleryScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    stage.Click("TAB_Lists");
    Item = stage.Find("LST_Players");
  }
  void Show(shell::ScrollRows& rows) { Item->setProperty("rows", QVariant::fromValue(&rows)); }
  // The rows that a player sees, from the upper end.
  std::string Seen() {
    std::map<double, std::string> found;
    for (auto* cell : Cells())
      if (cell->isVisible()) found[cell->y()] = cell->property("row").toString().toStdString();
    std::string all;
    for (const auto& [at, row] : found) all += (all.empty() ? "" : " ") + row;
    return all;
  }
  std::vector<QQuickItem*> Cells() {
    std::vector<QQuickItem*> cells;
    for (auto* child : Item->findChildren<QQuickItem*>())
      if (child->property("row").isValid()) cells.push_back(child);
    return cells;
  }
  double Top() { return Item->property("contentY").toDouble(); }
  void Scroll(double to) {
    Item->setProperty("contentY", to);
    m_stage.Run(0.02_s);
  }
  QQuickItem* Item;

 private:
  stage::Stage& m_stage;
};

QVariant Berta(int) { return shell::ForQml(Player{"Berta", 1}); }

}  // namespace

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

STORY(List, TenThousandRowsGoThroughAFewCells) {
  List list(stage);
  int asked = 0;
  shell::ScrollRows rows;
  const auto workFor = [&](int count) {
    rows.SetRows(count, [&](int row) {
      ++asked;
      return shell::ForQml(Player{"Ana", row});
    });
    list.Show(rows);
    list.Scroll(300);
    const auto cells = list.Cells();
    asked = 0;
    for (double at = 300; at < 1300; at += 25) list.Scroll(at);
    EXPECT_EQ(list.Cells(), cells) << "cells were made or destroyed while it scrolled";
    return std::pair(cells.size(), asked);
  };
  const auto few = workFor(20);
  EXPECT_EQ(workFor(10'000), few);
  EXPECT_LT(few.first, 12u);

  rows.SetScrollPosition(9'990);
  stage.Run(0.02_s);
  EXPECT_EQ(list.Seen(), "9990 9991 9992 9993");
  rows.ScrollToNormalizedPosition({0, 0});
  EXPECT_EQ(list.Seen(), "9996 9997 9998 9999");
  rows.SetScrollPosition(10'000);
  EXPECT_EQ(list.Seen(), "9996 9997 9998 9999") << "there is no such row";
}

STORY(List, StaysWhereThePlayerIsWhenRowsChange) {
  List list(stage);
  shell::ReuseScroller::BaseController<Player> players(&Player::name);
  players.SetCellData(std::vector<Player>(500, {"Ana", 1}));
  list.Show(players);
  players.SetScrollPosition(200);
  stage.Run(0.02_s);
  const auto seen = list.Seen();

  players.CellData().resize(600);
  players.CellData()[201].name = "Berta";
  players.ReloadData(false);
  EXPECT_EQ(list.Seen(), seen);
  EXPECT_EQ(list.Item->property("contentHeight"), 600 * 116 - 12);
  const auto cells = list.Cells();
  EXPECT_TRUE(std::any_of(cells.begin(), cells.end(), [](auto* cell) {
    return cell->property("row") == 201 && cell->property("cell").toMap()["name"] == "Berta";
  }));

  players.CellData().resize(3);
  players.ReloadData(false);
  EXPECT_EQ(list.Seen(), "0 1 2");
  EXPECT_EQ(list.Top(), 0);
  players.ClearData();
  EXPECT_EQ(list.Seen(), "");
}

STORY(List, TheNewestMessageStaysAtTheBottom) {
  List list(stage);
  list.Item->setProperty("reversed", true);
  shell::ScrollRows rows;
  rows.SetRows(2, Berta, [](int row) { return row == 0 ? 300.0 : 0.0; });
  list.Show(rows);
  EXPECT_EQ(list.Seen(), "1 0");
  for (auto* cell : list.Cells()) {
    if (!cell->isVisible() || cell->property("row") != 0) continue;
    EXPECT_EQ(cell->y() + cell->height(), std::max(list.Item->height(), 416.0));
  }

  rows.UpdateRows(100, Berta);
  EXPECT_EQ(list.Seen(), "3 2 1 0");
  rows.SetScrollPosition(50);
  EXPECT_EQ(list.Seen(), "53 52 51 50");
}

STORY(List, ARowTellsWhichOneItIs) {
  List list(stage);
  int invited = -1;
  struct : engine::Owner {
  } listener;
  stage.Scenes().OnGesture(&listener, [&](engine::Control&, const engine::Gesture& gesture) {
    if (gesture.What == engine::Gesture::Kind::Select) invited = gesture.Value.toInt();
  });
  list.Scroll(116 * 700);
  const double hidden = list.Top();
  stage.Click("BTN_Invite");
  EXPECT_GE(invited, 700);
  EXPECT_LE(invited, 705);
  EXPECT_EQ(list.Top(), hidden);
}

STORY(List, ATouchMeansWhoeverStoodThereBefore) {
  List list(stage);
  shell::ReuseScroller::BaseController<Player> players(&Player::name);
  players.SetCellData({{"Ana"}});
  list.Show(players);
  struct : engine::Owner {
    engine::Routine Do(std::function<void()> change) {
      co_await engine::Seconds(0.2);
      change();
    }
  } soon;
  std::string invited;
  stage.Scenes().OnGesture(&soon, [&](engine::Control&, const engine::Gesture& gesture) {
    const auto* meant = players.Meant(gesture.Value.toInt(), gesture.Held);
    invited = meant ? meant->name : "nobody";
  });
  const auto comes = [&](const char* name) {
    soon.Do([&players, name] {
      players.CellData().insert(players.CellData().begin(), {name});
      players.ReloadData(false);
    });
  };
  stage.Run(0.5_s);
  stage.Click("BTN_Invite");
  EXPECT_EQ(invited, "Ana");
  comes("Berta");
  stage.Run(0.3_s);
  stage.Click("BTN_Invite");
  EXPECT_EQ(invited, "nobody") << "the finger was on its way to Ana";
  comes("Carla");
  stage.Click("BTN_Invite", 1_s);
  EXPECT_EQ(invited, "nobody") << "it lay on Berta";
  stage.Click("BTN_Invite");
  EXPECT_NE(invited, "nobody");
}

TEST(Listed, WhoMovesToWhereSomebodyWasTouchedIsNotMeantByASecondTouch) {
  stage::Stage stage;
  shell::Listed<Player> asking(&Player::name);
  asking.Show({{"Ana"}, {"Berta"}, {"Carla"}});
  stage.Run(1_s);
  EXPECT_EQ(asking.Meant(0)->name, "Ana");
  asking.Show({{"Berta"}, {"Carla"}});
  stage.Run(0.5_s);
  EXPECT_FALSE(asking.Meant(0));
  EXPECT_EQ(asking.Meant(1)->name, "Carla") << "nobody was touched there";
  stage.Run(0.4_s);
  EXPECT_EQ(asking.Meant(0)->name, "Berta");
}

STORY(List, AFingerScrollsItAndPressesNothing) {
  List list(stage);
  struct : engine::Owner {
  } listener;
  int pressed = 0;
  stage.Scenes().OnGesture(&listener, [&](engine::Control&, const engine::Gesture&) { ++pressed; });
  auto& window = stage.Scenes().Window();
  auto* button = stage.Find("BTN_Invite");
  const QPointF from = button->mapToScene({button->width() / 2, button->height() / 2});
  const auto touch = [&](QEvent::Type type, double up, Qt::MouseButtons buttons) {
    const QPointF at = from - QPointF(0, up);
    QMouseEvent event(type, at, window.mapToGlobal(at), type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                      buttons, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &event);
    stage.Run(0.02_s);
  };
  touch(QEvent::MouseButtonPress, 0, Qt::LeftButton);
  for (int up = 10; up <= 200; up += 10) touch(QEvent::MouseMove, up, Qt::LeftButton);
  EXPECT_GT(list.Top(), 100);
  touch(QEvent::MouseButtonRelease, 200, Qt::NoButton);
  EXPECT_EQ(pressed, 0);
}
