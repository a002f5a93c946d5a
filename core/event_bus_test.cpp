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

struct Listener : engine::Owner {};

// Takes the place of the app's log.
struct Logger : core::ILoggerService {
  bool TakesEvents() const override { return true; }
  void LogEvent(const std::string& type, const std::string& busId, const std::string& event) override {
    Lines.push_back(type + " " + busId + " " + event);
  }
  void Log(const std::string&) override {}
  std::vector<std::string> Lines;
};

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
  const auto& logger = stage.App().Put<core::ILoggerService>(std::make_unique<Logger>());
  stage.Get<core::UiBus>().Send(OnShouted{{"hey", "token"}});
  stage.Get<core::F7nBus>().Send(OnSilence());
  EXPECT_THAT(static_cast<const Logger&>(logger).Lines, ElementsAre(R"(OnShouted  {"Text":"hey"})", "OnSilence f7n "));
}
