#include "net/network.h"

#include <gmock/gmock.h>
#include <google/protobuf/wrappers.pb.h>

#include "stage/stage.h"

using engine::Result;
using engine::Status;
using google::protobuf::StringValue;
using testing::ElementsAre;
using testing::HasSubstr;
using namespace stage::literals;

namespace {

struct Echo {
  using Request = StringValue;
  using Response = StringValue;
  static constexpr const char* Path = "/test.Echo/Say";
  static constexpr bool ClientStreams = false, ServerStreams = false;
};
struct Count {
  using Request = StringValue;
  using Response = StringValue;
  static constexpr const char* Path = "/test.Echo/Count";
  static constexpr bool ClientStreams = false, ServerStreams = true;
};

StringValue Text(const std::string& text) {
  StringValue value;
  value.set_value(text);
  return value;
}

struct Listener : engine::Owner {
  std::vector<std::string> Heard;
  engine::Reply<StringValue> Reply() {
    return {this, [this](const Result<StringValue>& answer) {
              Heard.push_back(answer.Ok ? answer.Data.value() : answer.Error);
            }};
  }
  net::StreamHandler<StringValue> Stream() {
    return {this, [this](const StringValue& message) { Heard.push_back(message.value()); },
            [this](Status status, const std::string&) { Heard.push_back("end " + std::string(NameOf(status))); }};
  }
};

struct NetworkTest : stage::Story {
  NetworkTest() {
    stage.Portal().On<Echo>(
        [](const localportal::Caller&, const StringValue& request) -> localportal::Answer<StringValue> {
          return Text("you said " + request.value());
        });
    stage.Portal().OnWatch<Count>([this](const localportal::Caller&, const StringValue&, auto push) {
      push(Text("one"));
      push(Text("two"));
      Lines.push_back(push);
    });
  }
  net::Network& Net() { return stage.Get<net::Network>(); }
  std::vector<localportal::PushTo<StringValue>> Lines;
  Listener You;
};

}  // namespace

TEST_F(NetworkTest, AnAnswerComesOnTheMainThread) {
  Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply());
  EXPECT_TRUE(You.Heard.empty());
  stage.Settle();
  EXPECT_THAT(You.Heard, ElementsAre("you said hi"));
}

TEST_F(NetworkTest, RetriesWhatMayRecoverAndNothingElse) {
  struct Case {
    Status Code;
    int Times;
    const char* Expected;
    int Attempts;
  };
  for (const auto& [code, times, expected, attempts] :
       {Case{Status::Unavailable, 3, "you said hi", 4}, Case{Status::NotFound, 1, "NotFound: gone", 1},
        Case{Status::Unavailable, 5, "Cancelled: MAXIMUM RETRIES REACHED", 5}}) {
    Listener you;
    const size_t before = stage.Portal().Arrivals().size();
    stage.Portal().Switches().Fail(Echo::Path, code, times, "gone");
    Net().Call<Echo>(Text("hi"), net::Metadata::None(), you.Reply());
    stage.Run(1_s);
    EXPECT_THAT(you.Heard, ElementsAre(expected));
    EXPECT_EQ(stage.Portal().Arrivals().size() - before, size_t(attempts));
  }
}

TEST_F(NetworkTest, NoAnswerReachesAnOwnerThatIsGone) {
  std::vector<std::string> heard;
  {
    Listener gone;
    Net().Call<Echo>(Text("hi"), net::Metadata::None(),
                     {&gone, [&](const Result<StringValue>&) { heard.push_back("late"); }});
  }
  stage.Run(0.1_s);
  EXPECT_TRUE(heard.empty());
}

TEST_F(NetworkTest, QuittingAnswersEveryCall) {
  stage.Portal().Switches().Silence(Echo::Path);
  Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply());
  stage.Settle();
  stage.App().Quit();
  EXPECT_THAT(You.Heard, ElementsAre("Cancelled: the app quits"));
}

TEST_F(NetworkTest, AStreamDeliversInOrderUntilItEnds) {
  const auto stream = Net().Watch<Count>(Text("go"), net::Metadata::None(), You.Stream());
  stage.Settle();
  Lines.at(0)(Text("three"));
  stage.Settle();
  EXPECT_TRUE(stream.IsOpen());
  Lines.at(0).End();
  stage.Settle();
  EXPECT_THAT(You.Heard, ElementsAre("one", "two", "three", "end OK"));
  EXPECT_FALSE(stream.IsOpen());
}

TEST_F(NetworkTest, APortalThatRestartsIsReachedAgain) {
  Net().Watch<Count>(Text("go"), net::Metadata::None(), You.Stream());
  stage.Settle();
  stage.Portal().Stop();
  stage.Settle();
  EXPECT_THAT(You.Heard, ElementsAre("one", "two", "end Unavailable"));
  stage.Portal().Start();
  You.Heard.clear();
  Net().Call<Echo>(Text("again"), net::Metadata::None(), You.Reply(), {.Tries = net::Retry::WithPause()});
  stage.Run(3_s);
  EXPECT_THAT(You.Heard, ElementsAre("you said again"));
}
