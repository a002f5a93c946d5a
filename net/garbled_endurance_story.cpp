#include <gmock/gmock.h>
#include <google/protobuf/wrappers.pb.h>

#include "net/network.h"
#include "stage/endurance.h"
#include "stage/garbler.h"

using engine::Result;
using engine::Status;
using google::protobuf::StringValue;

namespace {

struct Say {
  using Request = StringValue;
  using Response = StringValue;
  static constexpr const char* Path = "/test.Echo/Say";
  static constexpr bool ClientStreams = false, ServerStreams = false;
};
struct Listen : Say {
  static constexpr const char* Path = "/test.Echo/Listen";
  static constexpr bool ServerStreams = true;
};

StringValue Saying(const std::string& text) {
  StringValue value;
  value.set_value(text);
  return value;
}

}  // namespace

STORY(Endurance, GarbledAnswersEndAsErrorsAndTheNextCallWorks) {
  std::optional<localportal::PushTo<StringValue>> push;
  stage.Portal().On<Say>([](const localportal::Caller&, const StringValue& request) { return request; });
  stage.Portal().OnWatch<Listen>(
      [&](const localportal::Caller&, const StringValue&, auto line) { push.emplace(line); });
  struct : engine::Owner {
  } listener;
  std::vector<std::string> heard;
  auto& network = stage.Get<net::Network>();
  network.Watch<Listen>(Saying(""), net::Metadata::None(),
                        {&listener, [&](const StringValue& message) { heard.push_back(message.value()); },
                         [&](Status, const std::string& error) { heard.push_back("ended: " + error); }});
  stage.Settle();

  const auto ask = [&](const std::string& text) {
    std::vector<Result<StringValue>> answers;
    network.Call<Say>(Saying(text), net::Metadata::None(),
                      {&listener, [&](const Result<StringValue>& answer) { answers.push_back(answer); }});
    stage.Settle();
    EXPECT_EQ(answers.size(), 1u);
    return answers.empty() ? Result<StringValue>() : answers.front();
  };
  stage::Garbler garble(stage::Endurance::Seed());
  for (int i = 0; i < stage::Endurance::Times(300); ++i) {
    const std::string text = "message " + std::to_string(i);
    stage.Portal().Switches().Garble(std::ref(garble));
    const auto garbled = ask(text);
    EXPECT_EQ(garbled.Ok, garbled.Error.empty());
    (*push)(Saying(text));
    stage.Settle();

    stage.Portal().Switches().Clear();
    ASSERT_EQ(ask(text).Data.value(), text);
    heard.clear();
    (*push)(Saying(text));
    stage.Settle();
    ASSERT_THAT(heard, testing::ElementsAre(text));
  }
}
