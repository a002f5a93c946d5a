#include <gtest/gtest.h>

#include <QtQml/QQmlComponent>

#include "core/event_bus.h"
#include "engine/system.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "stage/stage.h"

using namespace stage::literals;
namespace api = quillongames::api::liveops;
using namespace portal;

namespace {

// One widget on an otherwise empty screen.
struct Widgets : stage::Story {
  QQuickItem& Make(const char* qml) {
    const auto opening = stage.Scenes().Load("ProbeScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData(QByteArray("import QtQuick\nimport shell\nimport portal\n") + qml, {});
    auto* item = qobject_cast<QQuickItem*>(component.create());
    if (!item) throw std::runtime_error(component.errorString().toStdString());
    item->setParent(opening.Loaded());
    item->setParentItem(opening.Loaded());
    return *item;
  }
  void GiveBingo(const char* scene) {
    for (const auto& game : stage.Get<content::ContentGameConfig>().games)
      if (game->gameType == api::GAME_TYPE_BINGO) game->scene_name = scene;
  }
  void OpenGame(api::GameType type) {
    portal::OnGameOpened event;
    event.Game.set_game_type(type);
    stage.Get<core::UiBus>().Send(event);
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(Widgets, AnItemOfTheLobbyComesInAfterItsNeighbours) {
  auto& item = Make(
      "Item { LobbyItemAnimation { playOnAwake: true; fadeOut: true; index: 3; baseDelay: 200; "
      "delayFactor: 100; duration: 300; ease: Easing.Linear } }");
  stage.Run(0.45_s);
  EXPECT_EQ(item.scale(), 0);
  stage.Run(0.2_s);
  EXPECT_NEAR(item.scale(), 0.5, 0.1);
  EXPECT_GT(item.opacity(), item.scale());
  stage.Run(0.2_s);
  EXPECT_EQ(item.scale(), 1);
  stage.Run(1_s);
  EXPECT_EQ(item.scale(), 0);
  EXPECT_EQ(item.opacity(), 0);
}

TEST_F(Widgets, AnItemMovesToItsPlaceAndBack) {
  auto& item = Make(
      "Item { x: 40; MoveElementAnimation { reversePlay: true; playOnAwake: true; reverseOnEnd: true; "
      "hideOnEnd: true; moveFinalPos: Qt.point(-200, 0); duration: 400 } }");
  EXPECT_EQ(item.x(), -200);
  stage.Run(0.4_s);
  EXPECT_NEAR(item.x(), 40, 1);
  EXPECT_EQ(item.opacity(), 1);
  stage.Run(0.5_s);
  EXPECT_EQ(item.x(), -200);
  EXPECT_EQ(item.opacity(), 0);
}

TEST_F(Widgets, ALongPressVibratesOnce) {
  auto& item = Make(
      "Item { id: root; property int held; property int released; property bool down: false; "
      "HoldActionComponent { pressed: root.down; onHoldAction: ++root.held; "
      "onUnholdAction: ++root.released } }");
  const auto press = [&](stage::Duration time) {
    item.setProperty("down", true);
    stage.Run(time);
    item.setProperty("down", false);
  };
  press(0.5_s);
  press(0.5_s);
  EXPECT_EQ(item.property("held"), 0);
  press(2_s);
  EXPECT_EQ(item.property("held"), 1);
  EXPECT_EQ(item.property("released"), 3);
  EXPECT_EQ(stage.Get<engine::System>().Vibrations(), 1);
}

TEST_F(Widgets, GrowOnSquarerScreens) {
  auto& item = Make("Item { id: root; AspectRatioHandler {} }");
  const std::pair<QSize, double> screens[] = {{{2340, 1080}, 1}, {{1920, 1080}, 1.107}, {{2048, 1536}, 1.25}};
  for (const auto& [size, scale] : screens) {
    stage.Scenes().Window().resize(size);
    stage.Run(0.1_s);
    EXPECT_NEAR(item.scale(), scale, 0.001) << size.width();
  }
}

TEST_F(Widgets, TheArrowLeadsANewcomerToBingoOnce) {
  GiveBingo("");
  auto* arrow = &Make("ArrowTutorial {}");
  stage.Run(1_s);
  EXPECT_FALSE(arrow->isVisible()) << "to closed doors";

  GiveBingo("ProbeScene");
  arrow = &Make("ArrowTutorial { x: 800; y: 300 }");
  stage.Run(1_s);
  EXPECT_TRUE(arrow->isVisible());
  stage.Shot("arrow");
  OpenGame(api::GAME_TYPE_SLOTS);
  EXPECT_TRUE(arrow->isVisible());
  OpenGame(api::GAME_TYPE_BINGO);
  EXPECT_FALSE(arrow->isVisible());

  stage.Restart();
  GiveBingo("ProbeScene");
  arrow = &Make("ArrowTutorial {}");
  stage.Run(1_s);
  EXPECT_FALSE(arrow->isVisible());
}

TEST_F(LobbyStory, WhatAGamePutsBesideTheBarsGoesWithIt) {
  Enter();
  Build("Ballomar");
  OpenBingo();
  QQmlComponent component(&stage.Scenes().Qml());
  component.setData("import QtQuick\nimport portal\nItem { LobbyDynamicDestroyer {} }", {});
  auto* scene = stage.Scenes().Named(core::SceneUtils::HUDScene);
  const QPointer<QQuickItem> popup = qobject_cast<QQuickItem*>(component.create());
  popup->setParent(scene);
  popup->setParentItem(scene);
  stage.Run(0.1_s);
  Send(OnGameClosed{});  // of another kind
  stage.Run(0.1_s);
  EXPECT_TRUE(popup);
  TheLobby().CloseCurrentGame();
  stage.Run(0.1_s);
  EXPECT_FALSE(popup);
}
