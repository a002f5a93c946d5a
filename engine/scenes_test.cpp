#include "engine/scenes.h"

#include <gmock/gmock.h>

#include "engine/console.h"
#include "engine/pointer.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"

using stage::ProbeController;
using testing::ElementsAre;
using namespace stage::literals;

STORY(Scenes, AwakeInTheOrderOfTheTextThenStart) {
  ProbeController::Diary().clear();
  auto& probe = stage.Open<ProbeController>({.Title = "Hello"});
  stage.Run(0.1_s);
  EXPECT_TRUE(stage.Shows("Hello"));
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("first.Awake", "inner.Awake", "first.Start", "inner.Start"));
  EXPECT_GT(probe.Updates, 3);

  ProbeController::Diary().clear();
  for (auto* one : engine::Scenes::AllIn<ProbeController>(stage.Scenes().Named("ProbeScene"))) one->SetActive(true);
  stage.Run(0.1_s);
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("asleep.Awake", "asleep.Start"));
}

STORY(Scenes, AClickReachesTheController) {
  auto& probe = stage.Open<ProbeController>();
  stage.Click("BTN_Probe");
  EXPECT_EQ(probe.Pressed, 1);
}

STORY(Scenes, ADoubleClickWithinOneSlowFrameOpensOneScreen) {
  stage.Open<ProbeController>();
  stage.Click("BTN_Probe");
  stage.Run(2_s);
  struct : engine::Owner {
  } listener;
  stage.Scenes().OnGesture(&listener, [&](const auto&, const auto&) { stage.Scenes().Load("ProbeScene"); });
  const auto* button = stage.Find("BTN_Probe");
  const QPointF at = button->mapToScene(button->boundingRect().center());
  for (const auto type :
       {QEvent::MouseButtonPress, QEvent::MouseButtonRelease, QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
    QMouseEvent event(type, at, at, Qt::LeftButton, type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton,
                      Qt::NoModifier);
    QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
  }
  stage.Run(0.2_s);
  EXPECT_EQ(stage.Scenes().Loaded().size(), 2u);
}

STORY(Scenes, QmlAnimationsGoByTheClock) {
  stage.Open<ProbeController>();
  stage.Picture();
  stage.Run(0.5_s);
  EXPECT_NEAR(stage.Find("mover")->x(), 550, 60);
  stage.Run(1_s);
  EXPECT_EQ(stage.Find("mover")->x(), 1000);
}

STORY(Scenes, UnloadingEndsRoutinesAndTellsComponents) {
  auto& probe = stage.Open<ProbeController>();
  ProbeController::Diary().clear();
  probe.WaitAndWrite(0.1, "short");
  probe.WaitAndWrite(10, "long");
  stage.Run(0.2_s);
  const auto operation = stage.Scenes().Unload("ProbeScene");
  ASSERT_TRUE(operation);
  stage.RunUntil([&] { return operation->IsDone(); });
  stage.Run(20_s);
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("first.short begins", "first.long begins", "first.short ends",
                                                    "first.Destroyed", "inner.Destroyed"));
  EXPECT_FALSE(stage.IsOpen("ProbeScene"));
  EXPECT_FALSE(stage.Scenes().Unload("ProbeScene"));
}

STORY(Scenes, EndBeforeTheServicesThatTheyUse) {
  struct Guest : engine::Service {
    ~Guest() override { ProbeController::Diary().push_back("the service ends"); }
  };
  stage.Open<ProbeController>();
  stage.Get<Guest>();
  ProbeController::Diary().clear();
  stage.Restart();
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("first.Destroyed", "inner.Destroyed", "the service ends"));
}

STORY(Scenes, AnUnknownSceneIsAFaultNotACrash) {
  stage.Expect("There is no scene called ../secret");
  const auto operation = stage.Scenes().Load("../secret");
  EXPECT_TRUE(operation.IsDone());
  EXPECT_EQ(operation.Loaded(), nullptr);
}

STORY(Scenes, ASpawnedItemLivesUntilItIsDeleted) {
  auto& probe = stage.Open<ProbeController>();
  ProbeController::Diary().clear();
  auto* card = stage.Scenes().Spawn("ProbeCard", *probe.Holder(), {{QStringLiteral("tag"), QStringLiteral("card")}});
  ASSERT_TRUE(card);
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("card.Awake"));
  engine::Scenes::FindIn<ProbeController>(card)->WaitAndWrite(1, "wait");
  stage.Run(0.1_s);
  card->deleteLater();
  stage.Run(2_s);
  EXPECT_THAT(ProbeController::Diary(), ElementsAre("card.Awake", "card.wait begins", "card.Start", "card.Destroyed"));
  stage.Expect("There is no QML type called Nobody");
  EXPECT_FALSE(stage.Scenes().Spawn("Nobody", *probe.Holder()));
}

STORY(Pointer, SeesEveryPressAndWhatLiesThere) {
  auto& probe = stage.Open<ProbeController>();
  struct : engine::Owner {
  } you;
  std::vector<QPointF> pressed, released;
  stage.Get<engine::Pointer>().OnPress(&you, [&](QPointF at) { pressed.push_back(at); });
  stage.Get<engine::Pointer>().OnRelease(&you, [&](QPointF at) { released.push_back(at); });
  stage.Click("BTN_Probe");
  EXPECT_THAT(pressed, ElementsAre(QPointF(960, 548)));
  EXPECT_EQ(pressed, released);
  EXPECT_EQ(engine::Pointer::ItemAt({960, 548})->parentItem(), probe.Item("BTN_Probe"));
  EXPECT_EQ(engine::Pointer::ItemAt({10, 1000}), nullptr);
}

STORY(Console, TellsWhatIsLogged) {
  struct : engine::Owner {
  } you;
  std::vector<std::string> lines;
  engine::Console::Listen(&you, [&](const engine::Console::Line& line) {
    if (line.How == engine::Console::Level::Warning) lines.push_back(line.Text);
  });
  qInfo("good");
  qWarning("so so");
  EXPECT_TRUE(lines.empty());
  stage.Settle();
  EXPECT_THAT(lines, ElementsAre("so so"));
}
