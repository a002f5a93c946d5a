#include "net/grpc_web_carrier.h"

#include <gmock/gmock.h>

#include "engine/device.h"
#include "localportal/http.h"
#include "net/network.h"
#include "quillongames/api/login/login.rpc.h"
#include "stage/stage.h"

using engine::Status;
using engine::WebAnswer;
using net::GrpcWebCarrier;
using namespace std::string_literals;

TEST(GrpcWebFrame, DecidesHowTheCallEnded) {
  struct Case {
    const char* What;
    WebAnswer Given;
    Status Code;
    std::string Text;  // the message, or why there is none
  };
  const std::string refusal = "grpc-status: 3\r\ngrpc-message: ERROR_CODE_INVALID_PASSWORD\r\n";
  const Case cases[] = {
      {"a message, then trailers", {200, "\0\0\0\0\2\xAA\xBB\x80\0\0\0\1x"s}, Status::Ok, "\xAA\xBB"},
      {"an empty message", {200, "\0\0\0\0\0"s}, Status::Ok, ""},
      {"trailers alone", {200, "\x80\0\0\0"s + char(refusal.size()) + refusal}, Status::InvalidArgument, refusal},
      {"a refusal in the headers",
       {200, "\0\0\0\0\1x"s, {{"Grpc-Message", "no"}, {"grpc-status", "5"}}},
       Status::NotFound,
       "NO_DATA"},
      {"an empty text in the headers", {200, "\0\0\0\0\1x"s, {{"grpc-message", ""}}}, Status::Ok, "x"},
      {"nothing", {200, ""}, Status::Internal, "NO_DATA"},
      {"less than it says", {200, "\0\0\0\0\x64too short"s}, Status::Unavailable, "NO_CONNECTION"},
      {"nobody there", {}, Status::Unavailable, "NO_CONNECTION"},
  };
  for (const auto& [what, given, code, text] : cases) {
    const auto read = GrpcWebCarrier::Read(given);
    EXPECT_EQ(read.Code, code) << what;
    EXPECT_EQ(read.Ok ? read.Data : read.Error, text) << what;
  }
}

STORY(GrpcWeb, CarriesTheCallsOfABrowser) {
  using rpc::Login::Login;
  auto& http = stage.Portal().Get<localportal::Http>();
  http.On(Login::Path, [](const localportal::HttpRequest& request) {
    quillongames::api::login::LoginRequest asked;
    EXPECT_EQ(request.Header("content-type"), "application/grpc-web+proto");
    EXPECT_TRUE(asked.ParseFromString(request.Body.substr(5)));
    quillongames::api::login::LoginResponse answer;
    answer.set_id("for " + asked.login_device().id());
    return localportal::HttpAnswer{.Body = GrpcWebCarrier::Frame(answer.SerializeAsString())};
  });
  stage.Device().Settings["chat"] = http.Address().substr(std::string_view("http://").size());
  stage.Restart();
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Platform = "WebGL"; });
  auto& network = stage.Get<net::Network>();
  struct : engine::Owner {
    std::vector<std::string> Heard;
  } me;
  const auto signIn = [&] {
    quillongames::api::login::LoginRequest request;
    request.mutable_login_device()->set_id("this device");
    network.Call<Login>(request, net::Metadata::None(),
                        {&me,
                         [&](const engine::Result<Login::Response>& answer) {
                           me.Heard.push_back(answer ? answer.Data.id() : answer.Error);
                         }},
                        {.To = net::Backend::Chat});
  };
  signIn();
  stage.Settle();
  http.Delay("", 3);
  signIn();
  signIn();
  network.Shutdown();
  EXPECT_THAT(me.Heard, testing::ElementsAre("for this device", "Cancelled", "Cancelled"));
}
