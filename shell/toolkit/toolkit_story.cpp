// The toolkit's controls under real touches, on the gallery's pages.
#include <gmock/gmock.h>

#include "engine/control.h"
#include "engine/device.h"
#include "engine/key_fence.h"
#include "shell/toolkit/motion/countdown_component.h"
#include "shell/toolkit/picture/ui_particles.h"
#include "shell/toolkit/screen/extension_ui.h"
#include "shell/toolkit/screen/fit.h"
#include "stage/stage.h"

using engine::Gesture;
using namespace stage::literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Opens a page and notes what its controls tell: "name", "name 3".
class Page : public engine::Owner {
 public:
  Page(stage::Stage& stage, const std::string& name) : m_stage(stage) {
    const auto opening = stage.Scenes().Load("GalleryScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    stage.Click("TAB_" + name);
    stage.Scenes().OnGesture(this, [this](engine::Control& control, const Gesture& gesture) {
      Told.push_back((control.objectName() + " " + gesture.Value.toString()).trimmed().toStdString());
    });
  }
  // A finger that stays down for a while.
  void Hold(const std::string& control, double seconds) {
    auto& window = m_stage.Scenes().Window();
    auto* item = m_stage.Find(control);
    const QPointF at = item->mapToScene({item->width() / 2, item->height() / 2});
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
      QMouseEvent event(type, at, window.mapToGlobal(at), Qt::LeftButton,
                        type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
      QCoreApplication::sendEvent(&window, &event);
      if (type == QEvent::MouseButtonPress) m_stage.Run({seconds});
    }
  }
  std::vector<std::string> Told;

 private:
  stage::Stage& m_stage;
};

}  // namespace

STORY(Toolkit, EveryControl) {
  Page page(stage, "Lists");
  stage.Click("DRP_Country");
  stage.Run(0.2_s);
  stage.Click("DRP_Country_1");
  stage.Click("TAB_Toolkit");
  stage.Click("BTN_Chips");
  stage.Run(0.25_s);
  stage.Click("BTN_Confetti");
  stage.Run(2_s);
  stage.Click("BTN_Spotlight");
  stage.Run(0.3_s);
}

STORY(Toolkit, ADropDownTellsWhatWasChosen) {
  Page page(stage, "Lists");
  const auto isOpen = [&] { return stage.Find("DRP_Country_0") != nullptr; };
  stage.Click("DRP_Country");
  stage.Run(0.2_s);
  stage.Click("DRP_Country_1");
  EXPECT_TRUE(stage.Shows("Deutschland"));
  EXPECT_FALSE(isOpen());

  stage.Click("DRP_Country");
  stage.Run(0.1_s);
  EXPECT_TRUE(isOpen());
  EXPECT_TRUE(qobject_cast<engine::KeyFence*>(stage.Scenes().Window().activeFocusItem())) << "it takes the keys";
  stage.Click("TAB_Toolkit");  // a touch beside it only closes it
  EXPECT_FALSE(isOpen());
  stage.Click("DRP_Country");
  stage.Press(Qt::Key_Escape);
  EXPECT_FALSE(isOpen());
  EXPECT_THAT(page.Told, ElementsAre("DRP_Country", "DRP_Country 1", "DRP_Country", "DRP_Country"));

  stage.Find("DRP_Country")->setProperty("current", 3);  // the screen knows better
  EXPECT_TRUE(stage.Shows("Italia"));
}

STORY(Toolkit, AnArrowScrollsAStripByAPageOrWhileItIsHeld) {
  Page page(stage, "Lists");
  auto* strip = stage.Find("LST_Rooms");
  page.Hold("BTN_More", 0.25);
  const double gone = strip->property("contentX").toDouble();
  EXPECT_NEAR(gone, strip->width() / 4, 40);
  stage.Run(0.2_s);
  EXPECT_EQ(strip->property("contentX"), gone);
  strip->setProperty("contentX", 0);
  stage.Click("BTN_More");
  stage.Run(1_s);
  EXPECT_EQ(stage.Find("BTN_More"), nullptr) << "a touch goes on by a page";
  strip->setProperty("contentX", 0);
  page.Hold("BTN_More", 1);
  EXPECT_EQ(stage.Find("BTN_More"), nullptr) << "there is no more";
}

STORY(Toolkit, ALongPressIsNoClick) {
  Page page(stage, "Toolkit");
  page.Hold("BTN_Gift", 0.38);
  EXPECT_THAT(page.Told, ElementsAre("BTN_Gift"));
  page.Hold("BTN_Gift", 5);
  EXPECT_THAT(page.Told, ElementsAre("BTN_Gift", "BTN_GiftInfo"));
  page.Hold("BTN_Gift", 0.1);
  EXPECT_THAT(page.Told, ElementsAre("BTN_Gift", "BTN_GiftInfo", "BTN_Gift"));

  page.Told.clear();
  stage.Find("BTN_Gift")->setEnabled(false);
  page.Hold("BTN_Gift", 0.1);
  page.Hold("BTN_Gift", 1);
  EXPECT_THAT(page.Told, IsEmpty());
}

STORY(Toolkit, AButtonHasALookForEachState) {
  Page page(stage, "Toolkit");
  auto* gift = stage.Find("BTN_Gift");
  std::vector<std::string> looks;
  QObject::connect(gift, &QQuickItem::stateChanged, gift,
                   [&](const QString& state) { looks.push_back(state.toStdString()); });
  page.Hold("BTN_Gift", 0.1);
  gift->setEnabled(false);
  EXPECT_THAT(looks, ElementsAre("pressed", "normal", "disabled"));
}

STORY(Toolkit, WhatFadesOutTakesNoTouchesAndComesBack) {
  Page page(stage, "Toolkit");
  stage.Click("BTN_Fade");
  page.Hold("BTN_Inside", 0.02);
  stage.Run(0.3_s);
  EXPECT_EQ(stage.Find("BTN_Inside"), nullptr);
  stage.Click("BTN_Fade");
  stage.Run(0.1_s);
  stage.Click("BTN_Fade");  // turned back half way
  stage.Click("BTN_Fade");
  stage.Run(0.3_s);
  page.Told.clear();
  stage.Click("BTN_Inside");
  EXPECT_THAT(page.Told, ElementsAre("BTN_Inside"));
}

STORY(Toolkit, ASpotlightLeavesOneThingToTouch) {
  Page page(stage, "Toolkit");
  stage.Click("BTN_Spotlight");
  page.Told.clear();
  page.Hold("BTN_Gift", 0.02);
  EXPECT_THAT(page.Told, IsEmpty());
  stage.Find("BTN_Target")->setX(1200);  // the light follows it
  stage.Run(0.05_s);
  EXPECT_EQ(stage.Find("mask")->property("hole").toRectF().x(), 1200 - 12);
  stage.Click("BTN_Target");
  EXPECT_THAT(page.Told, ElementsAre("BTN_Target"));
  EXPECT_EQ(stage.Find("mask"), nullptr);
}

STORY(Toolkit, ParticlesFlyAndAreGone) {
  Page page(stage, "Toolkit");
  auto* chips = qobject_cast<shell::UiParticles*>(stage.Find("chips"));
  stage.Click("BTN_Chips");
  EXPECT_EQ(chips->Flying(), 24);
  stage.Run(2_s);
  EXPECT_EQ(chips->Flying(), 0);
  const QImage before = stage.Picture();
  chips->setProperty("rate", 60);
  stage.Run(0.5_s);
  EXPECT_NEAR(chips->Flying(), 30, 1);

  const QImage now = stage.Picture();
  const double scale = now.width() / 1920.0, reach = 700 * scale;
  const QPointF fountain = chips->mapToScene({}) * scale;
  int seen = 0, astray = 0;
  for (int y = 0; y < now.height(); y += 4)
    for (int x = 0; x < now.width(); x += 4)
      if (now.pixel(x, y) != before.pixel(x, y))
        ++(std::hypot(x - fountain.x(), y - fountain.y()) < reach ? seen : astray);
  EXPECT_GT(seen, 1000 * scale * scale) << "new ones fly from where the first did";
  EXPECT_EQ(astray, 0);
}

STORY(Toolkit, ACountdownShowsEachSecondOnce) {
  shell::CountdownComponent countdown;
  std::vector<std::string> shown;
  QObject::connect(&countdown, &shell::CountdownComponent::changed, &countdown, [&] {
    if (countdown.IsCounting() && (shown.empty() || shown.back() != countdown.Text().toStdString()))
      shown.push_back(countdown.Text().toStdString());
  });
  int ended = 0;
  countdown.ActivateCountdown(500, [&] { ++ended; });
  countdown.ActivateCountdown(61, [&] { ++ended; });  // in place of the first
  stage.Run(60.9_s);
  EXPECT_EQ(shown.size(), 1u + 61u);
  EXPECT_EQ(shown[1], "01:01");
  EXPECT_EQ(shown[3], "59");
  EXPECT_EQ(shown.back(), "01");
  EXPECT_EQ(ended, 0);
  stage.Run(0.2_s);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(countdown.IsCounting());

  countdown.ActivateCountdown(0, [&] { ++ended; });
  stage.Run(0.05_s);
  EXPECT_EQ(ended, 2);
  countdown.ActivateCountdown(1, [&] { ++ended; });
  countdown.DeactivateCountdown();
  stage.Run(2_s);
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(shell::CountdownComponent::Format(7200), "02:00:00");
  EXPECT_EQ(shell::CountdownComponent::Format(26 * 3600), "26:00:00");
}

STORY(Toolkit, LayoutsKnowTheShapeOfTheScreen) {
  Page page(stage, "Toolkit");
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Insets = {132, 0, 0, 20}; });
  shell::Fit fit;
  stage.Scenes().Window().resize(2048, 1536);
  stage.Run(0.05_s);
  EXPECT_NEAR(fit.Aspect(), 4.0 / 3, 1e-6);
  EXPECT_TRUE(fit.IsTablet());
  EXPECT_NEAR(fit.property("left").toDouble(), 132 * 1920.0 / 2048, 1e-6);
  stage.Scenes().Window().resize(1280, 800);
  stage.Run(0.05_s);
  EXPECT_TRUE(fit.IsTablet());
  stage.Scenes().Window().resize(2340, 1080);
  stage.Run(0.05_s);
  EXPECT_FALSE(fit.IsTablet());
  EXPECT_EQ(fit.property("left").toDouble(), 132);

  auto* gift = stage.Find("BTN_Gift");
  EXPECT_TRUE(shell::ExtensionUI::IsFullyVisibleFrom(*gift));
  gift->setX(-120);
  EXPECT_TRUE(shell::ExtensionUI::IsVisibleFrom(*gift));
  EXPECT_FALSE(shell::ExtensionUI::IsFullyVisibleFrom(*gift));
  gift->setVisible(false);
  EXPECT_FALSE(shell::ExtensionUI::IsVisibleFrom(*gift));
}
