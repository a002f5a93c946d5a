#include <gmock/gmock.h>

#include "engine/doors/push_messages.h"
#include "quillongames/api/push/push.rpc.h"
#include "stage/sign_in.h"
#include "telemetry/start.h"

namespace telemetry {
namespace {

using namespace stage::literals;

STORY(Push, RegistersTheDeviceForWhoeverSignsIn) {
  stage.Device().Settings["push-access-token"] = "01ARZ3NDEKTSV4RRFFQ69G5FAV";
  stage.Restart();
  Start();
  stage.Get<engine::PlayPushMessages>().Token = engine::Result<std::string>::Success("");
  SignIn(stage);
  stage.Run(0.1_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Push::RegisterEndpoint>().size(), 0u);

  stage.Get<engine::PlayPushMessages>().Token = engine::Result<std::string>::Success("device-token");
  const auto player = SignIn(stage);
  stage.Run(0.1_s);
  const auto arrivals = stage.Portal().ArrivalsOf<rpc::Push::RegisterEndpoint>();
  ASSERT_EQ(arrivals.size(), 1u);
  const auto request = arrivals[0].As<quillongames::api::push::RegisterEndpointRequest>();
  EXPECT_EQ(request.bearer_id(), player.UserId);
  EXPECT_EQ(request.device_token(), "device-token");
  EXPECT_EQ(request.platform_application_id(), "gcm#pro-ferronide-veltrajuegos");
  EXPECT_EQ(arrivals[0].Who.Token(), "Bearer 01ARZ3NDEKTSV4RRFFQ69G5FAV");
  EXPECT_EQ(arrivals[0].Who.Entry("x-session-id") + arrivals[0].Who.Entry("x-sharding-key"), "");
}

}  // namespace
}  // namespace telemetry
