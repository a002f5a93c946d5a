#include "engine/system.h"

#include <gmock/gmock.h>

#include "engine/device.h"
#include "stage/stage.h"

using engine::Device;
using engine::Reach;
using engine::System;
using testing::ElementsAre;
using namespace stage::literals;

namespace {
struct Listener : engine::Owner {
  std::vector<std::string> Heard;
  std::function<void()> Note(const char* what) {
    return [this, what] { Heard.push_back(what); };
  }
};
}  // namespace

STORY(System, TellsOfTheBackKeyOnceEach) {
  Listener you;
  stage.Get<System>().OnBackPressed(&you, you.Note("pressed"));
  stage.Get<System>().OnBackReleased(&you, you.Note("released"));
  stage.Press(Qt::Key_Back);
  stage.Press(Qt::Key_Escape);
  stage.Press(Qt::Key_A);
  EXPECT_THAT(you.Heard, ElementsAre("pressed", "released", "pressed", "released"));
}

STORY(System, OpensNothingButWebPages) {
  auto& system = stage.Get<System>();
  for (const char* url : {"file:///etc/passwd", "tel:123", "javascript:alert(1)", "http", "//x", "x http://a"})
    EXPECT_FALSE(system.OpenUrl(url)) << url;
  EXPECT_TRUE(system.OpenUrl("https://example.com/help?a=b"));
  EXPECT_THAT(system.Opened(), ElementsAre("https://example.com/help?a=b"));
}

STORY(System, TellsOfChangesOnly) {
  Listener you;
  stage.Get<System>().OnPause(&you, [&](bool paused) { you.Heard.push_back(paused ? "paused" : "back"); });
  stage.Get<System>().TellPause(true);
  stage.Get<System>().TellPause(true);
  stage.Get<System>().TellPause(false);
  stage.Get<Device>().OnReach(&you, [&](Reach) { you.Heard.push_back(stage.Get<Device>().ReachName()); });
  stage.Get<Device>().SetReach(Reach::None);
  stage.Get<Device>().SetReach(Reach::None);
  EXPECT_THAT(you.Heard, ElementsAre("paused", "back", "NotReachable"));
}

STORY(System, TellsWhenNobodySeesTheApp) {
  Listener you;
  stage.Get<System>().OnUnseen(&you, you.Note("unseen"));
  stage.Get<System>().OnPause(&you, [&](bool) { you.Heard.push_back("paused"); });
  stage.Run(20_s);
  EXPECT_THAT(you.Heard, ElementsAre());
  stage.Loop().Step(20);  // the lid was closed
  EXPECT_THAT(you.Heard, ElementsAre("unseen"));
  stage.Scenes().Window().showMinimized();
  stage.Run(1_s);
  EXPECT_THAT(you.Heard, ElementsAre("unseen", "unseen")) << "a pause would begin the app anew";
  stage.Get<System>().Quit();
  EXPECT_EQ(you.Heard.size(), 3u);
}

STORY(Device, KnowsItself) {
  const auto& facts = stage.Get<Device>().Facts();
  EXPECT_EQ(facts.RegionCode3, "USA");
  EXPECT_EQ(facts.LanguageCode3, "eng");
  EXPECT_EQ(facts.LanguageName, "English");
  EXPECT_GT(facts.MemoryMegabytes, 100);
  EXPECT_FALSE(facts.Processor.empty());
  EXPECT_FALSE(facts.System.empty());
}
