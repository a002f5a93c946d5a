// Draws the turning roulette wheel, at its table or alone on one colour, and prints the seconds that its frames took.
#include <QtGui/QGuiApplication>
#include <cstring>

#include "frames.h"
#include "roulette/roulette_table_controller.h"
#include "tables/frame/game_on_stage.h"

namespace {

constexpr int Frames = 60;

class Table : public tables::GameOnStage<roulette::RouletteTableController> {
 public:
  void WaitForWheel() {
    ShowWindow(stage);
    SignIn();
    Enter(Tables().Search("roulette", {}).front()->Id(), "RouletteTableScene");
    stage.RunUntil([&] { return Now().Is == roulette::State::Stage::Wheeling; });
    stage.Run({1.5});  // it has come in by then
  }
  void LeaveOnlyWheel() {
    QQuickItem* wheel = nullptr;
    for (auto* item : engine::Scenes::AllIn<QQuickItem>(stage.Scenes().Named("RouletteTableScene")))
      if (std::strncmp(item->metaObject()->className(), "BallWheel", 9) == 0) wheel = item;
    if (!wheel) throw std::runtime_error("There is no wheel");
    auto* all = stage.Scenes().Window().contentItem()->childItems().value(0);
    const QPointF at = wheel->mapToItem(all, QPointF());
    for (auto* scene : all->childItems()) scene->setVisible(false);
    wheel->setParentItem(all);
    wheel->setPosition(at);
  }
  double SecondsToDraw() { return ::SecondsToDraw(stage, Frames); }

 private:
  void TestBody() override {}
};

}  // namespace

int main(int argc, char** argv) {
  QGuiApplication application(argc, argv);
  Table table;
  table.WaitForWheel();
  if (argc > 1 && std::strcmp(argv[1], "alone") == 0) table.LeaveOnlyWheel();
  Tell(table.SecondsToDraw());
}
