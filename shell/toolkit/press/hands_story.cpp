// Whoever touches one place several times in a moment means what lay there at first.
#include <gmock/gmock.h>

#include <QtGui/qtestsupport_gui.h>

#include "engine/control.h"
#include "stage/stage.h"

using namespace stage::literals;
using testing::ElementsAre;

namespace {

// Buttons in the upper left corner, and which of them were pressed.
class Buttons : public engine::Owner {
 public:
  Buttons(stage::Stage& stage, const char* buttons) : m_stage(stage) {
    const auto opening = stage.Scenes().Load("ProbeScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData("import QtQuick\nimport engine\nimport shell\nItem { id: all; property int count: 0\n" +
                          QByteArray(buttons) + "}",
                      QUrl(QStringLiteral("qrc:/rooms/shell/Buttons.qml")));
    auto* item = qobject_cast<QQuickItem*>(component.create());
    if (!item) throw std::runtime_error(component.errorString().toStdString());
    item->setParent(opening.Loaded());
    item->setParentItem(opening.Loaded());
    stage.Scenes().Window().show();
    stage.Run(1_s);
    stage.Scenes().OnGesture(this, [this](engine::Control& control, const engine::Gesture&) {
      Pressed.push_back(control.objectName().toStdString());
    });
  }
  void Press(QPointF at, bool isFinger) {
    auto& window = m_stage.Scenes().Window();
    at = window.contentItem()->childItems().at(0)->mapToScene(at);
    for (const bool isDown : {true, false}) {
      if (isFinger) {
        const auto state = isDown ? QEventPoint::Pressed : QEventPoint::Released;
        qt_handleTouchEventv2(&window, m_screen, {QEventPoint(0, state, at, window.mapToGlobal(at))});
      } else {
        QMouseEvent event(isDown ? QEvent::MouseButtonPress : QEvent::MouseButtonRelease, at, window.mapToGlobal(at),
                          Qt::LeftButton, isDown ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
        QCoreApplication::sendEvent(&window, &event);
      }
      m_stage.Run(0.05_s);
    }
  }
  std::vector<std::string> Pressed;

 private:
  stage::Stage& m_stage;
  QPointingDevice* m_screen = QTest::createTouchDevice();
};

}  // namespace

STORY(QuickTouches, MeanWhatLayThereAtFirst) {
  const struct {
    const char* What;
    const char* Buttons;
    std::vector<std::string> Pressed;
  } cases[] = {
      {"another button comes",
       R"(PrimaryButton { objectName: "Done"; visible: !all.count; width: 300; onClicked: ++all.count }
          PrimaryButton { objectName: "Play"; visible: all.count; width: 300 })",
       {"Done"}},
      {"a button becomes another one",
       R"(PrimaryButton { objectName: "Basket"; text: all.count ? "Buy" : "Basket"; width: 300; onClicked: ++all.count })",
       {"Basket"}},
      {"it tells how often it was pressed",
       R"(PrimaryButton { objectName: "Stake"; text: ["999", "1.2K", "+3,000", ""][all.count]; width: 300
                          onClicked: ++all.count })",
       {"Stake", "Stake", "Stake"}},
      {"a list makes its rows anew",
       R"(Repeater {
            model: [all.count]
            PrimaryButton { objectName: "More"; text: "+"; width: 300; onClicked: ++all.count }
          })",
       {"More", "More", "More"}},
      {"it is a switch", R"(Toggle { objectName: "Terms"; width: 300; height: 80 })", {"Terms"}},
      {"it rests for a moment",
       R"(PrimaryButton { objectName: "More"; enabled: !rest.running; width: 300; onClicked: rest.start() }
          Timer { id: rest; interval: 250 })",
       {"More", "More"}},
  };
  for (const bool isFinger : {false, true})
    for (const auto& one : cases) {
      SCOPED_TRACE(one.What);
      SCOPED_TRACE(isFinger);
      stage.Restart();
      Buttons buttons(stage, one.Buttons);
      for (int i = 0; i < 3; ++i) {
        buttons.Press({150, 40}, isFinger);
        stage.Run(0.1_s);
      }
      EXPECT_EQ(buttons.Pressed, one.Pressed);
    }
}

// Whoever waits for an answer presses again, too late for a double touch.
STORY(ImpatientTouches, MeanWhatLayThereAtFirst) {
  Buttons buttons(stage, R"(
    PrimaryButton { objectName: "Check"; visible: !all.count; width: 300; onClicked: ++all.count }
    PrimaryButton { objectName: "CallAny"; visible: all.count; width: 300 }
    PrimaryButton { objectName: "More"; width: 300; y: 300 }
  )");
  for (const double y : {40, 40, 340, 340, 40}) {
    buttons.Press({150, y}, false);
    stage.Run(0.45_s);
  }
  EXPECT_THAT(buttons.Pressed, ElementsAre("Check", "More", "More", "CallAny"));
}

// They may go on after it has come, until they have seen it.
STORY(ImpatientTouches, MeanWhatHasComeOnceItWasSeen) {
  Buttons buttons(stage, R"(
    PrimaryButton { objectName: "Play"; visible: !all.count; width: 300; onClicked: ++all.count }
    PrimaryButton { objectName: "Animal"; visible: all.count; width: 300 }
  )");
  for (int i = 0; i < 3; ++i) {
    buttons.Press({150, 40}, false);
    stage.Run(0.5_s);
  }
  EXPECT_THAT(buttons.Pressed, ElementsAre("Play"));
  buttons.Press({150, 40}, false);
  EXPECT_THAT(buttons.Pressed, ElementsAre("Play", "Animal")) << "whoever presses on means it";
}

// It rises from under the finger, where the card before it comes to light.
STORY(ImpatientTouches, ChooseOneCardAfterTheOther) {
  Buttons buttons(stage, R"(
    Repeater {
      model: 4
      Pressable {
        objectName: "Card" + index
        x: 50 * index
        y: all.count === index + 1 ? 100 : 146
        width: 168
        height: 238
        onClicked: all.count = index + 1
      }
    }
  )");
  for (const double x : {75, 125}) {
    buttons.Press({x, 370}, false);
    stage.Run(0.45_s);
  }
  EXPECT_THAT(buttons.Pressed, ElementsAre("Card1", "Card2"));
}

// The next screen asks for the same button: nobody has to wait for it.
STORY(ImpatientTouches, GoOnFromScreenToScreen) {
  Buttons buttons(stage, R"(
    PrimaryButton { objectName: "Next"; text: "Continue"; width: 300; onClicked: ++all.count }
    KeyFence {
      visible: all.count
      PrimaryButton { objectName: "Next"; text: "Continue"; width: 300 }
    }
  )");
  for (const auto wait : {0.1_s, 0.45_s, 0.1_s}) {
    buttons.Press({150, 40}, false);
    stage.Run(wait);
  }
  EXPECT_THAT(buttons.Pressed, ElementsAre("Next", "Next"));
}

// The finger that scrolled a list has pressed none of its rows.
STORY(ImpatientTouches, MeanWhatTheyHaveScrolledThere) {
  Buttons buttons(stage, R"(
    Flickable {
      width: 300; height: 600; contentHeight: 1200; maximumFlickVelocity: 0.01
      Column { Repeater { model: 12; PrimaryButton { objectName: "Row" + index; width: 300; height: 100 } } }
    }
  )");
  stage.Drag("Row4", stage.Find("Row1")->mapToScene({150, 50}));
  stage.Run(0.2_s);
  buttons.Press({150, 450}, false);
  EXPECT_EQ(buttons.Pressed.size(), 1u);
}

STORY(QuickTouches, MayMeanNeighbours) {
  Buttons buttons(stage, R"(
    PrimaryButton { objectName: "Less"; width: 60; text: -all.count; onClicked: ++all.count }
    PrimaryButton { objectName: "More"; width: 60; x: 60; onClicked: ++all.count }
  )");
  for (const double x : {50, 70, 50}) buttons.Press({x, 40}, false);
  EXPECT_THAT(buttons.Pressed, ElementsAre("Less", "More", "Less"));
}
