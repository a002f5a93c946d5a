// What only the testers' panel shows.
#include "diagnostics/tools/facts.h"
#include "diagnostics/tools/game_console.h"
#include "slots/slots_on_stage.h"
#include "slots/wins/slots_wheel_controller.h"

using namespace slots;

namespace {

struct SlotsTools : OnStage {
  void Touch(const char* name) {
    for (auto* one : stage.Find("BTN_Popup")->parentItem()->childItems())
      if (one->property("text").toString() == QLatin1String(name)) QMetaObject::invokeMethod(one, "clicked");
  }
  bool Comes(const char* scene) {
    return stage.RunUntil([&] { return stage.IsOpen(scene); }, 10_s);
  }
};

}  // namespace

TEST_F(SlotsTools, AWheelMayBeAStripAndReelsSpinWithoutAPortal) {
  Enter({}, "de");
  stage.Get<diagnostics::GameConsole>().CheckCommand("popups");
  if (!stage.IsOpen("SlotsPopupsScene")) stage.Scenes().Load("SlotsPopupsScene");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  stage.Shot("popups");
  for (const int slice : {5, 6}) {
    Touch("Wheel as a strip");
    ASSERT_TRUE(Comes("SlotsWheelScene"));
    const auto* wheel = engine::Scenes::FindIn<SlotsWheelController>(stage.Scenes().Named("SlotsWheelScene"));
    stage.Run(1_s);
    stage.Shot("a strip");
    stage.Click("BTN_Spin");
    stage.Run(2_s);
    stage.Shot("it runs");
    EXPECT_TRUE(stage.RunUntil([&] { return wheel->property("won").toInt() == slice; }, 15_s));
    stage.Run(0.5_s);
    stage.Shot("it stands");
    stage.RunUntil([&] { return !stage.IsOpen("SlotsWheelScene"); });
  }

  Touch("Generic reels");
  ASSERT_TRUE(Comes("SlotsReelsScene"));
  stage.Run(1_s);
  const int64_t before = AtThePortal();
  auto turning = [&] {
    const auto* reels = stage.Scenes().Named("SlotsReelsScene")->findChild<shell::ModuleController*>();
    return reels->property("turning").value<QList<bool>>().count(true);
  };
  stage.Click("BTN_MiniSpin");
  stage.Run(1.5_s);
  EXPECT_EQ(turning(), 3);
  stage.Shot("reels");
  stage.Run(2_s);
  EXPECT_EQ(turning(), 0);
  stage.Shot("reels stand");
  EXPECT_EQ(AtThePortal(), before);
}

TEST_F(SlotsTools, SayWhenAMachineHasToBeOpen) {
  Enter();
  stage.Scenes().Load("SlotsPopupsScene");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  for (const char* name : {"Machine Information", "Game Unlocked"}) {
    Touch(name);
    EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Open a machine first"); }, 3_s)) << name;
    stage.Run(0.7_s);
    stage.Shot("open one first");
    EXPECT_TRUE(stage.IsOpen("SlotsPopupsScene")) << name;
    stage.RunUntil([&] { return !stage.Shows("Open a machine first"); }, 20_s);
  }
}

TEST_F(SlotsTools, TheSpyPanelKnowsThePlatform) {
  Open();
  const auto facts = stage.Get<diagnostics::ISlotsFacts>().Read();
  ASSERT_EQ(facts.size(), 5u);
  for (const auto& [name, value] : facts) EXPECT_FALSE(value.empty()) << name;
  stage.Scenes().Load("GruskSpyScene");
  stage.Run(1.5_s);
  stage.Shot("spy");
  EXPECT_TRUE(stage.Shows("KlvServer"));
  stage.Get<core::PlayerPrefService>().SetInt(core::PlayerPrefUtils::EnvChangedKey, 3);
  stage.Scenes().Unload("GruskSpyScene");
  stage.Run(1_s);
  stage.Scenes().Load("GruskSpyScene");
  stage.Run(1.5_s);
  EXPECT_FALSE(stage.Shows("KlvServer")) << "on production";
}
