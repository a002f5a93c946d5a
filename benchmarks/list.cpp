#include <QtCore/QCoreApplication>
#include <QtQml/QQmlComponent>

#include "engine/scenes.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "table.h"

namespace {

constexpr int Frames = 50;

// The house's list, with the rows of a tournament's ranking.
constexpr const char* Ranking = R"(
import QtQuick
import shell
import portal
ScrollList {
    width: 960
    height: 800
    cellSize: 84
    spacing: 8
    delegate: RankingRow {
        required property int row
        required property var cell
        player: cell
    }
})";

struct Player {
  int position;
  std::string id, name, hue, chips;
  bool isMe;
  FIELDS(position, id, name, hue, chips, isMe)
};

// All cost the same to draw, wherever they stand.
QVariant PlayerAt(int row) {
  const int number = 10 + row % 20;
  return shell::ForQml(Player{number, {}, "Player " + std::to_string(number), "coral", "1.000.000", false});
}

// Draws a frame at once, as the window's render loop would.
void Draw(QQuickWindow& window) {
  QEvent request(QEvent::UpdateRequest);
  QCoreApplication::sendEvent(&window, &request);
}

void Scroll(benchmark::State& state, int count) {
  auto& scenes = engine::App::Current().Get<engine::Scenes>();
  auto& window = scenes.Window();
  if (!window.isVisible()) window.show();
  QCoreApplication::processEvents();

  shell::ScrollRows rows;
  rows.SetRows(count, PlayerAt);
  QQmlComponent component(&scenes.Qml());
  component.setData(Ranking, QUrl());
  const std::unique_ptr<QObject> made(component.createWithInitialProperties({{"rows", QVariant::fromValue(&rows)}}));
  auto* list = qobject_cast<QQuickItem*>(made.get());
  if (!list) return state.SkipWithError(component.errorString().toUtf8().constData());
  list->setParentItem(window.contentItem());

  // Down and up again as far as the short list goes, in the midst of the long one.
  constexpr int RowHeight = 92, Way = 20 * RowHeight - 800;
  const int top = (count - 20) / 2 * RowHeight;
  list->setProperty("contentY", top);
  Draw(window);
  int at = 0, step = 13;
  for (auto _ : state) {
    if (at + step < 0 || at + step > Way) step = -step;
    list->setProperty("contentY", top + (at += step));
    Draw(window);
  }
}

}  // namespace

std::vector<Row> ListRows() {
  return {{.What = "a frame while a list of 10,000 rows scrolls",
           .With = "the same list with 20 rows",
           .Limit = 1.1,
           .Ours = [](benchmark::State& state) { Scroll(state, 10000); },
           .Theirs = [](benchmark::State& state) { Scroll(state, 20); },
           .Runs = 41,
           .Times = Frames}};
}
