#include "engine/secrets.h"

#include "engine/device.h"
#include "stage/stage.h"

using engine::Device;
using engine::Secrets;
using namespace stage::literals;

STORY(Secrets, StayOnTheDevice) {
  stage.Get<Secrets>().Set("password", "s3cret");
  stage.Get<Secrets>().Set("token", "t");
  stage.Get<Secrets>().Delete("token");
  const std::string id = stage.Get<Device>().Id();
  EXPECT_GE(id.size(), 30U);
  stage.Restart();
  EXPECT_TRUE(stage.Get<Secrets>().IsReady());
  EXPECT_EQ(stage.Get<Secrets>().Get("password"), "s3cret");
  EXPECT_FALSE(stage.Get<Secrets>().Has("token"));
  EXPECT_EQ(stage.Get<Device>().Id(), id);
  stage.ChangeDevice();
  EXPECT_FALSE(stage.Get<Secrets>().Has("password"));
  EXPECT_NE(stage.Get<Device>().Id(), id);
}
