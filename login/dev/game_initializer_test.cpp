#include <QtQml/QQmlComponent>

#include "login/dev/game_initializer.h"
#include "net/session_service.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"

using namespace stage::literals;

STORY(GameInitializer, SignsInWhereGamesAreBuiltAndNowhereElse) {
  for (const char* development : {"", "yes"}) {
    stage.Device().Settings["development"] = development;
    stage.Restart();
    auto& qml = stage.Scenes().Qml();
    QQmlComponent scene(&qml);
    scene.setData("import login; VeltraAppGameInitializer { nextSceneToLoad: 'GalleryScene' }", {});
    const std::unique_ptr<QObject> initializer(scene.create());
    ASSERT_TRUE(initializer) << scene.errorString().toStdString();
    stage.Open<stage::ProbeController>();
    stage.Run(2_s);
    EXPECT_EQ(stage.IsOpen("GalleryScene"), *development != 0);
    EXPECT_EQ(stage.IsOpen("ProbeScene"), *development == 0);
    EXPECT_EQ(stage.Get<net::SessionService>().UserId().empty(), *development == 0);
  }
}
