// The controls under real mouse and key events, and the gallery that shows them all.
#include <gmock/gmock.h>

#include "engine/sway.h"
#include "shell/popup/question.h"
#include "stage/stage.h"

using engine::Gesture;
using namespace stage::literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Opens the gallery and notes what its controls tell: "name", "name on", "name text".
class Gallery : public engine::Owner {
 public:
  Gallery(stage::Stage& stage, const std::string& page) : m_stage(stage) {
    const auto opening = stage.Scenes().Load("GalleryScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    stage.Click("TAB_" + page);
    stage.Scenes().OnGesture(this, [this](engine::Control& control, const Gesture& gesture) {
      std::string told = control.objectName().toStdString();
      if (gesture.What == Gesture::Kind::Toggle) told += gesture.Value.toBool() ? " on" : " off";
      if (gesture.What == Gesture::Kind::Text) told.append(" ").append(gesture.Value.toString().toStdString());
      Told.push_back(told);
    });
  }
  template <class Value>
  void Set(const std::string& control, const char* property, Value value) {
    m_stage.Find(control)->setProperty(property, value);
  }
  std::vector<std::string> Told;

 private:
  stage::Stage& m_stage;
};

}  // namespace

STORY(Controls, EveryOneInEveryState) {
  Gallery gallery(stage, "Buttons");
  for (const char* page : {"Forms", "Tiles", "Table"}) stage.Click(std::string("TAB_") + page);
}

STORY(Controls, AButtonIsPressedByMouseAndByKey) {
  Gallery gallery(stage, "Buttons");
  stage.Click("BTN_primary");
  stage.Find("BTN_secondary")->forceActiveFocus();
  stage.Press(Qt::Key_Return);
  stage.Press(Qt::Key_Tab);
  stage.Press(Qt::Key_Space);
  EXPECT_THAT(gallery.Told, ElementsAre("BTN_primary", "BTN_secondary", "BTN_quiet"));
}

STORY(Controls, AButtonThatIsBusyOrOffIsNotPressed) {
  Gallery gallery(stage, "Buttons");
  gallery.Set("BTN_primary", "busy", true);
  stage.Find("BTN_primary")->forceActiveFocus();
  stage.Press(Qt::Key_Return);
  stage.Click("BTN_primary");
  gallery.Set("BTN_secondary", "enabled", false);
  stage.Click("BTN_secondary");
  EXPECT_THAT(gallery.Told, IsEmpty());
}

STORY(Controls, APopupKeepsTouchesFromWhatLiesBelow) {
  Gallery gallery(stage, "Buttons");
  stage.Click("BTN_Popup");
  stage.Run(0.3_s);
  stage.Click("BTN_primary");
  stage.Click("BTN_Stay");
  stage.Run(0.3_s);
  EXPECT_EQ(stage.Find("popup"), nullptr);
  stage.Click("BTN_primary");
  EXPECT_THAT(gallery.Told, ElementsAre("BTN_Popup", "BTN_Stay", "BTN_primary"));
}

STORY(Controls, AToggleTellsWhatItShows) {
  Gallery gallery(stage, "Forms");
  stage.DoubleClick("TGL_Terms");
  stage.Run(0.5_s);
  stage.Click("TGL_Terms");
  EXPECT_THAT(gallery.Told, ElementsAre("TGL_Terms off", "TGL_Terms on")) << "a double touch is one";

  gallery.Set("TGL_Terms", "on", false);  // the screen changes its mind
  EXPECT_FALSE(stage.Find("TGL_Terms")->property("shown").toBool());
}

STORY(Controls, AFieldTellsEachLetterAndEnter) {
  Gallery gallery(stage, "Forms");
  stage.Type("FLD_Name", "Ana");
  stage.Press(Qt::Key_Return);
  EXPECT_THAT(gallery.Told, ElementsAre("FLD_Name A", "FLD_Name An", "FLD_Name Ana", "FLD_Name"));

  stage.Type("FLD_Year", "1x9");
  EXPECT_EQ(stage.Find("FLD_Year")->property("text"), "19");
}

STORY(Controls, AFieldHasNoRoomForHalfAnEmoji) {
  Gallery gallery(stage, "Forms");
  gallery.Set("FLD_Name", "maximumLength", 4);
  stage.Type("FLD_Name", "Ana");
  QMetaObject::invokeMethod(stage.Find("FLD_Name"), "insert", Q_ARG(QString, QStringLiteral("🎲")));
  EXPECT_EQ(gallery.Told.back(), "FLD_Name Ana");
}

STORY(Controls, ATileAndItsBinArePressedApart) {
  Gallery gallery(stage, "Tiles");
  stage.Click("BTN_Tile1");
  stage.Click("BTN_Tile1_Remove");
  EXPECT_THAT(gallery.Told, ElementsAre("BTN_Tile1", "BTN_Tile1_Remove"));
}

STORY(Controls, WhatMovesForBeautyRestsUntilSomebodyTouchesTheScreen) {
  Gallery gallery(stage, "Tiles");
  const auto places = [&] {
    std::vector<double> phases;
    for (auto* sway : engine::Scenes::AllIn<engine::Sway>(stage.Scenes().Named("GalleryScene")))
      if (sway->isVisible()) phases.push_back(sway->property("phase").toDouble());
    return phases;
  };
  const auto isStill = [&] {
    const auto before = places();
    stage.Run(0.3_s);
    return places() == before;
  };
  ASSERT_THAT(places(), testing::Not(IsEmpty()));
  EXPECT_FALSE(isStill());
  stage.Run(14_s);
  EXPECT_TRUE(isStill());
  stage.Press(Qt::Key_Shift);
  EXPECT_FALSE(isStill());

  shell::Ask({.title = "Hello", .success = "Hello"});
  stage.Run(0.5_s);
  EXPECT_TRUE(isStill()) << "below a popup";
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_FALSE(isStill());
}

STORY(Controls, TheArrowKeysLeadToTheNearestControl) {
  Gallery gallery(stage, "Forms");
  stage.Find("FLD_Name")->forceActiveFocus();
  const auto* before = stage.Scenes().Window().activeFocusItem();
  stage.Press(Qt::Key_Down);
  const auto* below = stage.Scenes().Window().activeFocusItem();
  EXPECT_GT(below->mapToScene({}).y(), before->mapToScene({}).y());
  stage.Press(Qt::Key_Up);
  EXPECT_EQ(stage.Scenes().Window().activeFocusItem(), before);
}

STORY(Controls, ACardShowsItsFaceHalfWayThroughItsTurn) {
  Gallery gallery(stage, "Table");
  auto* card = stage.Find("CRD_Turned");
  card->setProperty("faceUp", true);
  stage.Run(0.05_s);
  EXPECT_FALSE(card->property("shownFace").toBool());
  stage.Run(0.1_s);
  EXPECT_TRUE(card->property("shownFace").toBool());
}
