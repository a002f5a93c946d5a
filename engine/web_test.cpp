#include "engine/web.h"

#include <gmock/gmock.h>

#include "engine/files.h"
#include "engine/websocket.h"
#include "localportal/http.h"
#include "localportal/websockets.h"
#include "stage/full_disk.h"
#include "stage/stage.h"

using engine::Reply;
using engine::Result;
using engine::Status;
using engine::Web;
using engine::WebAnswer;
using localportal::Http;
using localportal::HttpRequest;
using localportal::WebSockets;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using namespace stage::literals;

namespace {

struct WebTest : stage::Story {
  WebTest() { Server().Serve("/file", "0123456789"); }
  Web& Net() { return stage.Get<Web>(); }
  Http& Server() { return stage.Portal().Get<Http>(); }
  std::string Url(const std::string& path) { return Server().Address() + path; }
  engine::Files& Files() { return stage.Get<engine::Files>(); }

  // Asks and waits for the answer.
  Result<WebAnswer> Answer(const std::function<void(Reply<WebAnswer>)>& ask, double seconds = 0.1) {
    std::vector<Result<WebAnswer>> answers;
    struct : engine::Owner {
    } you;
    ask({&you, [&](const Result<WebAnswer>& answer) { answers.push_back(answer); }});
    stage.Run({seconds});
    EXPECT_EQ(answers.size(), 1U) << "an answer comes exactly once";
    return answers.empty() ? Result<WebAnswer>() : answers[0];
  }
  Result<WebAnswer> Get(const std::string& url, double seconds = 0.1, engine::WebOptions options = {}) {
    return Answer([&](auto reply) { Net().Get(url, reply, options); }, seconds);
  }
  Result<WebAnswer> Download(const std::string& path) {
    return Answer([&](auto reply) { Net().Download(Url(path), "files/it", reply); });
  }
};

}  // namespace

TEST_F(WebTest, EachMethodArrivesAsItWasSent) {
  Server().On("/echo", [](const HttpRequest& request) -> localportal::HttpAnswer {
    return {200, request.Method + " " + request.Header("content-type") + " " + request.Body, "text/plain", {}};
  });
  const auto url = Url("/echo");
  EXPECT_EQ(Get(url).Data.Body, "GET  ");
  EXPECT_EQ(Answer([&](auto reply) { Net().Put(url, "a\0b", reply); }).Data.Body, "PUT application/octet-stream a");
  EXPECT_EQ(Answer([&](auto reply) { Net().Delete(url, reply); }).Data.Body, "DELETE  ");
  EXPECT_EQ(Answer([&](auto reply) {
              Net().PostForm(url, {{"user", "a+b &=%41 ñ"}, {"again", ""}}, reply);
            }).Data.Body,
            "POST application/x-www-form-urlencoded user=a%2Bb%20%26%3D%2541%20%C3%B1&again=");
  EXPECT_THAT(Server().Requests().back().Form(), ElementsAre(Pair("user", "a+b &=%41 ñ"), Pair("again", "")));

  const auto head = Answer([&](auto reply) { Net().Head(Url("/file"), reply); });
  EXPECT_TRUE(head);
  EXPECT_EQ(head.Data.Header("content-length"), "10");
  EXPECT_EQ(head.Data.Body, "");
}

TEST_F(WebTest, ARefusalHasABodyAndASilentServerHasNone) {
  Server().Fail("/file", 500, 1, "{}");
  auto answer = Get(Url("/file"));
  EXPECT_EQ(answer.Code, Status::Internal);
  EXPECT_EQ(answer.Data.Status, 500);
  EXPECT_EQ(answer.Data.Body, "{}");
  EXPECT_EQ(Get(Url("/nothing")).Code, Status::NotFound);
  EXPECT_TRUE(Get(Url("/file")));

  Server().Cut("/file", 4);
  answer = Get(Url("/file"));
  EXPECT_EQ(answer.Code, Status::Unavailable);
  EXPECT_FALSE(answer.Data.WasReached());

  Server().Delay("/file", 20);
  answer = Get(Url("/file"), 6, {.Patience = 5});
  EXPECT_EQ(answer.Code, Status::DeadlineExceeded);
  EXPECT_TRUE(Get(Url("/file"), 21));
  Server().ClearSwitches();

  const auto url = Url("/file");
  Server().Stop();
  answer = Get(url);
  EXPECT_EQ(answer.Code, Status::Unavailable);
  EXPECT_FALSE(answer.Data.WasReached());
  EXPECT_EQ(answer.Error.find("127.0.0.1"), std::string::npos) << "an address may hold a token";
}

TEST_F(WebTest, OnlyWebAddressesAreAskedAlsoAfterARedirect) {
  for (const char* url : {"file:///etc/hostname", "qrc:/packed/x", "ftp://127.0.0.1/x", "http:", "/file", ""})
    EXPECT_EQ(Get(url).Code, Status::InvalidArgument) << url;
  Server().On("/moved", [](const HttpRequest& request) -> localportal::HttpAnswer {
    return {302, {}, "text/plain", {{"Location", request.Query[0].second}}};
  });
  EXPECT_EQ(Get(Url("/moved?to=/file")).Data.Body, "0123456789");
  const auto answer = Get(Url("/moved?to=file:///etc/hostname"));
  EXPECT_FALSE(answer);
  EXPECT_EQ(answer.Data.Body, "");
}

TEST_F(WebTest, ADownloadIsWholeOrLeavesTheOldFile) {
  std::vector<int64_t> progress;
  const auto good = Answer([&](auto reply) {
    Net().Download(Url("/file"), "files/it", reply,
                   {.OnProgress = [&](int64_t received, int64_t) { progress.push_back(received); }});
  });
  EXPECT_TRUE(good) << good.Error;
  EXPECT_EQ(progress.back(), 10);
  EXPECT_EQ(Files().Read("files/it").Data, "0123456789");

  Server().Serve("/file", std::string(3'000'000, 'x'));
  Server().Cut("/file", 2'000'000);
  EXPECT_FALSE(Download("/file"));
  Server().Fail("/file", 404, 1, "not here");
  EXPECT_EQ(Download("/file").Data.Body, "not here");
  EXPECT_EQ(Files().Read("files/it").Data, "0123456789");
  EXPECT_THAT(Files().List("files"), ElementsAre("it")) << "nothing half is left";
  {
    const stage::FullDisk full(2'999'999);
    EXPECT_EQ(Download("/file").Code, Status::ResourceExhausted);
  }
  EXPECT_EQ(Files().Read("files/it").Data, "0123456789");
  EXPECT_TRUE(Download("/file"));
  EXPECT_EQ(Files().SizeOf("files/it"), 3'000'000);
  EXPECT_EQ(Answer([&](auto reply) { Net().Download(Url("/file"), "../it", reply); }).Code, Status::PermissionDenied);
}

TEST_F(WebTest, AbortingAndQuittingAnswerAtOnce) {
  Server().Delay("/file", 1000);
  engine::WebCall call;
  EXPECT_EQ(Answer([&](auto reply) {
              call = Net().Get(Url("/file"), reply);
              stage.Run(1_s);
              EXPECT_TRUE(call.IsRunning());
              call.Abort();
            }).Code,
            Status::Cancelled);
  EXPECT_FALSE(call.IsRunning());
  EXPECT_EQ(Answer([&](auto reply) {
              Net().Get(Url("/file"), reply);
              stage.App().Quit();
            }).Code,
            Status::Cancelled);
}

namespace {

struct WebSocketTest : stage::Story {
  WebSocketTest() {
    Server().On("/game", {.OnOpen = [](auto line) { line.Send("hello " + line.Header("x-name")); },
                          .OnText =
                              [](auto line, const std::string& text) {
                                if (text == "bye") return line.Close(4001, "as you wish");
                                line.Send("you said " + text);
                              }});
  }
  WebSockets& Server() { return stage.Portal().Get<WebSockets>(); }
  engine::WebSocket Open(const std::string& url, engine::Owner* owner) {
    return engine::WebSocket::Open(
        url,
        {owner, [this] { Heard.push_back("open"); }, [this](const std::string& text) { Heard.push_back(text); },
         [this](int code, const std::string& reason) {
           Heard.push_back("closed " + std::to_string(code) + " " + reason);
         }},
        {{"x-name", "Ana"}});
  }
  struct Listener : engine::Owner {
  } You;
  std::vector<std::string> Heard;
};

}  // namespace

TEST_F(WebSocketTest, CarriesTextsBothWaysUntilSomebodyCloses) {
  const auto line = Open(Server().Address() + "/game", &You);
  EXPECT_FALSE(line.Send("too early"));
  stage.Settle();
  EXPECT_TRUE(line.Send("¿qué?"));
  stage.Settle();
  EXPECT_THAT(Heard, ElementsAre("open", "hello Ana", "you said ¿qué?"));
  line.Send("bye");
  stage.Settle();
  EXPECT_EQ(Heard.back(), "closed 4001 as you wish");
  EXPECT_FALSE(line.IsOpen());
}

TEST_F(WebSocketTest, ABrokenLineAndARefusedOneCloseOnce) {
  Open(Server().Address() + "/game", &You);
  stage.Settle();
  Heard.clear();
  Server().CutAll();
  stage.Run(1_s);
  ASSERT_EQ(Heard.size(), 1U);
  EXPECT_TRUE(Heard[0].starts_with("closed 1006")) << Heard[0];
  Heard.clear();
  Open("ws://127.0.0.1:1/game", &You);
  Open("http://127.0.0.1/game", &You);
  stage.Run(1_s);
  EXPECT_EQ(Heard.size(), 2U);
}

TEST_F(WebSocketTest, EndsWithItsOwner) {
  auto gone = std::make_unique<Listener>();
  Open(Server().Address() + "/game", gone.get());
  stage.Settle();
  EXPECT_EQ(Server().Lines().size(), 1U);
  Heard.clear();
  gone.reset();
  stage.Run(1_s);
  EXPECT_THAT(Heard, IsEmpty());
  EXPECT_THAT(Server().Lines(), IsEmpty());
}
