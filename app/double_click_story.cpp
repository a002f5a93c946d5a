// Many people click twice on everything, or once more if nothing seems to happen.
#include <QtGui/QMouseEvent>

#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

namespace {

struct DoubleClick : portal::LobbyStory {
  // At the same place, whatever lies there by then.
  void ClickTwice(const std::string& control, double apart) {
    auto& window = stage.Scenes().Window();
    const auto* item = stage.Find(control);
    const QPointF at = item->mapToScene(item->boundingRect().center());
    for (int click = 0; click < 2; ++click) {
      for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
        const Qt::MouseButtons down = type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton;
        QMouseEvent event(type, at, window.mapToGlobal(at), Qt::LeftButton, down, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
        stage.Run(0.05_s);
      }
      stage.Run({apart});
    }
  }
};

}  // namespace

TEST_F(DoubleClick, OpensAndClosesEachPanelOnce) {
  Enter();
  stage.Scenes().Window().show();
  struct Panel {
    const char *Scene, *Opens, *Closes;
  };
  for (const auto& [scene, opens, closes] : {Panel{"SettingsScene", "BTN_SETTINGS", "BTN_Close"},
                                             {"RewardedVideoScene", "BTN_VIDEOADS", "BTN_Close"},
                                             {"RewardAdScene", "BTN_LOGIN", "BTN_ClosePopup"},
                                             {"TournamentsScene", "BTN_TournamentsScene", "BTN_BackButton"}}) {
    for (const double apart : {0.1, 0.6}) {
      SCOPED_TRACE(scene + (" " + std::to_string(apart)));
      ClickTwice(opens, apart);
      stage.Run(1_s);
      EXPECT_TRUE(stage.IsOpen(scene));
      stage.Shot(scene);
      const size_t before = stage.Scenes().Loaded().size();
      ClickTwice(closes, apart);
      stage.Run(1_s);
      EXPECT_FALSE(stage.IsOpen(scene));
      EXPECT_EQ(stage.Scenes().Loaded().size(), before - 1) << "the second click has opened something";
    }
  }
}

TEST_F(DoubleClick, OpensNoGameBelowAPopup) {
  Enter();
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.DoubleClick("BTN_Success");  // stay; the tile of the other games lies below
  stage.Run(1_s);
  EXPECT_FALSE(TheLobby().CurrentLobby());
}
