#include "core/event_bus.h"

#include <gmock/gmock.h>

#include "stage/stage.h"

using testing::ElementsAre;

namespace {

struct OnSpoken {
  std::string Text;
  std::string Token;
  FIELDS(Text, Token)
  SECRETS(Token)
};
struct OnShouted : OnSpoken {};
struct OnSilence {};
struct OnRiddle {  // names no fields
  int Answer = 0;
};

struct Listener : engine::Owner {};

}  // namespace

STORY(EventBus, TellsThoseWhoAskedForExactlyThisEventInOrder) {
  auto& bus = stage.Get<core::UiBus>();
  Listener you;
  std::vector<std::string> heard;
  auto late = std::make_unique<Listener>();
  bus.On<OnSpoken>(&you, [&](const OnSpoken& event) {
    heard.push_back("first " + event.Text);
    if (event.Text == "again") return;
    bus.Send(OnSpoken{"again"});
    bus.On<OnSpoken>(&you, [&](const OnSpoken&) { heard.push_back("new"); });
    late.reset();  // it must not be called any more, though it is on the list
  });
  bus.On<OnSpoken>(late.get(), [&](const OnSpoken& event) { heard.push_back("late " + event.Text); });
  bus.On<OnSpoken>(&you, [](const OnSpoken&) { throw std::runtime_error("I fail"); });
  bus.On<OnSpoken>(&you, [&](const OnSpoken& event) { heard.push_back("last " + event.Text); });
  bus.On<OnShouted>(&you, [&](const OnShouted&) { heard.push_back("shouted"); });

  stage.Expect("OnSpoken: I fail");
  stage.Expect("OnSpoken: I fail");
  bus.Send(OnSpoken{"hi"});
  EXPECT_THAT(heard, ElementsAre("first hi", "first again", "late again", "last again", "last hi"));

  heard.clear();
  bus.Send(OnShouted{{"hey"}});
  stage.Get<core::F7nBus>().Send(OnSpoken{"elsewhere"});
  EXPECT_THAT(heard, ElementsAre("shouted"));

  heard.clear();
  bus.Off<OnSpoken>(&you);
  bus.Send(OnSpoken{"bye"});
  EXPECT_THAT(heard, ElementsAre());
}

STORY(EventBus, LogsEachEventWithoutItsSecrets) {
  Listener viewer;
  std::vector<std::string> lines;
  stage.Get<core::LoggerService>().Init();
  stage.Get<core::LoggerService>().OnEvent.Add(
      &viewer, [&](const core::LogModel& entry) { lines.push_back(entry.Content + " " + entry.Protocol); });
  stage.Get<core::UiBus>().Send(OnShouted{{"hey", "token"}});
  stage.Get<core::F7nBus>().Send(OnSilence());
  stage.Get<core::UiBus>().Send(OnRiddle{1});
  EXPECT_THAT(lines,
              ElementsAre(R"(Ferronide [EVENT]: event 'OnShouted' sent through bus '' successfully. {"Text":"hey"})",
                          "Ferronide [EVENT]: event 'OnSilence' sent through bus 'f7n' successfully. {}",
                          "Ferronide [EVENT]: event 'OnRiddle' sent through bus '' successfully. [PARSE ERROR]"));
}
