#include "net/network.h"

#include <gmock/gmock.h>
#include <google/protobuf/type.pb.h>
#include <google/protobuf/wrappers.pb.h>

#include <QtNetwork/QTcpServer>
#include <QtNetwork/QTcpSocket>

#include "core/event_bus.h"
#include "net/session_service.h"
#include "stage/stage.h"

using engine::Result;
using engine::Status;
using google::protobuf::StringValue;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;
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

// The second field of what comes is no message, though the app takes it for one.
struct HalfSent : Echo {
  using Response = google::protobuf::Any;
  static constexpr const char* Path = "/test.Echo/Half";
};
struct HalfRead : HalfSent {
  using Response = google::protobuf::Option;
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

// Answers each call with headers alone, and without a word on how it ended, as a gateway does that doesn't know gRPC.
class Gateway {
 public:
  Gateway() {
    QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] {
      auto* app = m_server.nextPendingConnection();
      m_read.clear();
      QObject::connect(app, &QTcpSocket::readyRead, app, [this, app] { Read(*app); });
    });
    m_server.listen(QHostAddress::LocalHost);
  }
  std::string Address() const { return "127.0.0.1:" + std::to_string(m_server.serverPort()); }

 private:
  enum Frame : char { Headers = 1, Settings = 4, Ping = 6 };
  static constexpr char Acknowledged = 1, EndsAll = 5;

  void Read(QTcpSocket& app) {
    static const QByteArray Preface = "PRI * HTTP/2.0\r\n\r\nSM\r\n\r\n";
    static const QByteArray Status200 = QByteArray("\x88\x0f\x10\x10", 4) + "application/grpc";
    m_read += app.readAll();
    if (m_read.startsWith(Preface)) {
      m_read.remove(0, Preface.size());
      Write(app, Settings, 0, QByteArray(4, 0), {});
    }
    while (m_read.size() >= 9) {
      const int length = uchar(m_read[0]) << 16 | uchar(m_read[1]) << 8 | uchar(m_read[2]);
      if (m_read.size() < 9 + length) return;
      const QByteArray stream = m_read.mid(5, 4), data = m_read.mid(9, length);
      const char type = m_read[3];
      const bool isNew = !(m_read[4] & Acknowledged);
      m_read.remove(0, 9 + length);
      if (type == Headers) Write(app, Headers, EndsAll, stream, Status200);
      if (type == Settings && isNew) Write(app, Settings, Acknowledged, stream, {});
      if (type == Ping && isNew) Write(app, Ping, Acknowledged, stream, data);
    }
  }
  static void Write(QTcpSocket& app, char type, char flags, const QByteArray& stream, const QByteArray& data) {
    app.write(QByteArray(2, 0) + char(data.size()) + type + flags + stream + data);
  }

  QTcpServer m_server;
  QByteArray m_read;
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

TEST_F(NetworkTest, AWishInDoubtIsTheSameCall) {
  const struct {
    const char *About, *Words;
    int Lost;
    double Pause;  // before it
    bool IsAgain;
  } wishes[] = {{"Pili", "mute", 5, 0, false}, {"Pili", "mute", 5, 0, true},  {"Marco", "mute", 5, 0, false},
                {"Pili", "mute", 0, 0, true},  {"Pili", "mute", 5, 0, false}, {"Pili", "unmute", 0, 0, false},
                {"Pili", "mute", 5, 0, false}, {"Marco", "mute", 0, 0, true}, {"Pili", "mute", 0, 301, false}};
  std::map<std::string, std::string> last;
  for (const auto& wish : wishes) {
    stage.Run({wish.Pause});
    stage.Portal().Switches().LoseAnswer(Echo::Path, wish.Lost);
    Listener you;
    Net().Call<Echo>(Text(wish.Words), net::Metadata::None(), you.Reply(), net::ByHand(wish.About));
    stage.Run(9_s);
    ASSERT_THAT(you.Heard, testing::SizeIs(1));
    const std::string id = stage.Portal().ArrivalsOf<Echo>().back().Who.CallId();
    EXPECT_EQ(id == std::exchange(last[wish.About], id), wish.IsAgain) << &wish - wishes;
  }
}

TEST_F(NetworkTest, ANewerWishIsTheLastThatArrives) {
  auto& switches = stage.Portal().Switches();
  const auto wish = [&](Listener& you, const char* about, const char* words) {
    Net().Call<Echo>(Text(words), net::Metadata::None(), you.Reply(), net::ByHand(about));
    stage.Run(0.1_s);
  };
  for (const bool isOnItsWay : {false, true}) {
    Listener older, other, newer;
    isOnItsWay ? switches.Delay(Echo::Path, 3) : switches.Fail(Echo::Path, Status::Unavailable, 99);
    wish(older, "Pili", "mute");
    wish(other, "Marco", "mute");
    wish(newer, "Pili", "unmute");
    EXPECT_THAT(older.Heard, ElementsAre(HasSubstr("Replaced"))) << "nothing holds it up";
    switches.Clear();
    stage.Run(9_s);
    EXPECT_THAT(older.Heard, testing::SizeIs(1));
    EXPECT_THAT(other.Heard, ElementsAre("you said mute"));
    EXPECT_THAT(newer.Heard, ElementsAre("you said unmute"));
  }
}

// Each try lasts until the line is known to be dead.
TEST_F(NetworkTest, AWishOnASilentLineIsTriedOnceMore) {
  auto& switches = stage.Portal().Switches();
  for (const int failures : {1, 99}) {
    Listener you;
    switches.Delay(Echo::Path, 13);
    switches.Fail(Echo::Path, Status::Unavailable, failures);
    Net().Call<Echo>(Text("mute"), net::Metadata::None(), you.Reply(), net::ByHand("Pili"));
    stage.Run(28_s);
    EXPECT_THAT(you.Heard, ElementsAre(failures == 1 ? "you said mute" : "Cancelled: MAXIMUM RETRIES REACHED"));
  }
}

TEST_F(NetworkTest, ARepetitionIsKnownFromASecondCall) {
  int served = 0;
  stage.Portal().On<Echo>([&](const localportal::Caller&, const StringValue&) -> localportal::Answer<StringValue> {
    stage.Portal().CallChangesSomething();
    return Text("served " + std::to_string(++served));
  });
  stage.Portal().Switches().LoseAnswer(Echo::Path, 2);
  for (int i = 0; i < 2; ++i) {
    Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply());
    stage.Run(1_s);
  }
  EXPECT_THAT(You.Heard, ElementsAre("served 1", "served 2"));
  std::map<std::string, int> calls;
  for (const auto& arrival : stage.Portal().ArrivalsOf<Echo>()) ++calls[arrival.Who.CallId()];
  EXPECT_THAT(calls, testing::UnorderedElementsAre(testing::Pair(testing::_, 3), testing::Pair(testing::_, 1)));
}

TEST_F(NetworkTest, AServiceThatRunsByTablesRetriesAnyFailureAndReportsTheLast) {
  stage.Portal().Switches().Fail(Echo::Path, Status::NotFound, 6, "gone");
  Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply(), {.Tries = net::Retry::Growing()});
  stage.Run(3.9_s);
  EXPECT_TRUE(You.Heard.empty());
  stage.Run(0.3_s);
  EXPECT_THAT(You.Heard, ElementsAre("NotFound: gone"));
  EXPECT_EQ(stage.Portal().Arrivals().size(), 6u);
}

TEST_F(NetworkTest, ACallTellsWhoMakesItAndWhereItBelongs) {
  const auto sent = [&](const net::Metadata& metadata) {
    Net().Call<Echo>(Text("hi"), metadata, {});
    stage.Settle();
    std::string entries;
    for (const auto& [key, value] : stage.Portal().Arrivals().back().Who.Metadata)
      if (key != "user-agent" && key != "x-call-id") entries += key + "=" + value + " ";
    return entries;
  };
  EXPECT_EQ(sent(net::Metadata::Session()), "");
  EXPECT_EQ(sent(net::Metadata::Sharded("")), "");
  EXPECT_EQ(sent(net::Metadata::Sharded("table")), "x-sharding-key=table ");
  auto& session = stage.Get<net::SessionService>();
  session.FillWithLoginData({.Token = "token"});
  EXPECT_EQ(sent(net::Metadata::Session()), "authorization=token ");
  EXPECT_EQ(sent(net::Metadata::None()), "");

  EXPECT_EQ(sent(net::Metadata::Sharded("mesa ñ\r\nx: y")), "authorization=token x-sharding-key=mesa x: y ");
  std::set<int> shards;
  for (int i = 0; i < 3000; ++i) shards.insert(std::stoi(net::Metadata::RandomlySharded().Read().back().second));
  EXPECT_EQ(shards.size(), 99u);
  EXPECT_TRUE(*shards.begin() == 1 && *shards.rbegin() == 99);
}

TEST_F(NetworkTest, AFailureIsToldOnTheBusWhenTheCallAsksForIt) {
  std::vector<std::string> told;
  stage.Get<core::F7nBus>().On<net::OnErrorIntercepted>(
      &You, [&](const net::OnErrorIntercepted& event) { told.push_back(event.Detail); });
  stage.Portal().Switches().Fail(Echo::Path, Status::NotFound, 2, "gone");
  for (const bool isIntercepted : {false, true, true}) {
    Net().Call<Echo>(Text("hi"), net::Metadata::None(), {}, {.IsIntercepted = isIntercepted});
    stage.Settle();
  }
  EXPECT_THAT(told, ElementsAre("NotFound: gone"));
}

TEST_F(NetworkTest, AnAnswerWithoutAStatusIsAFailure) {
  Gateway gateway;
  stage.Device().Settings["portal"] = gateway.Address();
  stage.Restart();
  Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply());
  stage.Run(1_s);
  EXPECT_THAT(You.Heard, ElementsAre("Cancelled: MAXIMUM RETRIES REACHED"));
}

TEST_F(NetworkTest, AnAnswerThatCannotBeReadBringsNothing) {
  stage.Portal().On<HalfSent>([](const auto&, const auto&) {
    google::protobuf::Any half;
    half.set_type_url("the first field");
    half.set_value("\x0a\x7f");
    return half;
  });
  std::optional<Result<google::protobuf::Option>> told;
  Net().Call<HalfRead>(Text("hi"), net::Metadata::None(), {&You, [&](const auto& answer) { told = answer; }});
  stage.Settle();
  ASSERT_TRUE(told);
  EXPECT_FALSE(told->Ok);
  EXPECT_EQ(told->Data.name(), "");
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

TEST_F(NetworkTest, QuittingEndsCallsWaitsAndStreamsAtOnce) {
  stage.Portal().Switches().Fail(Echo::Path, Status::Unavailable);
  Net().Call<Echo>(Text("waits for its next attempt"), net::Metadata::None(), You.Reply(),
                   {.Tries = net::Retry::WithPause()});
  stage.Settle();
  stage.Portal().Switches().Silence(Echo::Path);
  Net().Call<Echo>(Text("waits for its answer"), net::Metadata::None(), You.Reply());
  Net().Watch<Count>(Text("go"), net::Metadata::None(), You.Stream());
  stage.Settle();
  You.Heard.clear();
  const size_t arrived = stage.Portal().Arrivals().size();
  stage.App().Quit();
  Net().Call<Echo>(Text("too late"), net::Metadata::None(), You.Reply());
  const std::string quits = "Cancelled: the app quits";
  EXPECT_THAT(You.Heard, ElementsAre(quits, quits, quits));
  stage.Run(3_s);
  EXPECT_EQ(You.Heard.size(), 3u);
  EXPECT_EQ(stage.Portal().Arrivals().size(), arrived);
  stage.RunUntil([&] { return !Lines.at(0).IsOpen(); });
}

TEST_F(NetworkTest, ClosingTheLinesEndsWhatRunsAndTheNextCallOpensThemAnew) {
  stage.Portal().Switches().Silence(Echo::Path);
  Net().Call<Echo>(Text("hi"), net::Metadata::None(), You.Reply());
  Net().Watch<Count>(Text("go"), net::Metadata::None(), You.Stream());
  stage.Settle();
  You.Heard.clear();
  Net().Shutdown();
  stage.Settle();
  EXPECT_THAT(You.Heard, UnorderedElementsAre(HasSubstr("Cancelled"), "end Cancelled"));
  You.Heard.clear();
  stage.Portal().Switches().Silence(Echo::Path, false);
  Net().Call<Echo>(Text("again"), net::Metadata::None(), You.Reply());
  stage.Settle();
  EXPECT_THAT(You.Heard, ElementsAre("you said again"));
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
