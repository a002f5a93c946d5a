// A screen that is left alone costs nothing.
#include <QtCore/QDirIterator>

#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

using Rest = portal::LobbyStory;

TEST_F(Rest, TheUntouchedLobbyStandsStill) {
  Enter();
  const auto moves = [&] {
    const QImage before = stage.Picture();
    stage.Run(0.5_s);
    return stage.Picture() != before;
  };
  EXPECT_TRUE(moves());
  stage.Run(14_s);
  EXPECT_FALSE(moves());
}

TEST(Motion, NothingButASpinnerIsEndless) {
  for (QDirIterator files(QStringLiteral(":/rooms"), {QStringLiteral("*.qml")}, QDir::Files,
                          QDirIterator::Subdirectories);
       files.hasNext();) {
    QFile file(files.next());
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    if (!file.fileName().endsWith(QStringLiteral("/Spinner.qml")))
      EXPECT_FALSE(file.readAll().contains("Animation.Infinite")) << file.fileName().toStdString() << ": use a Sway";
  }
}
