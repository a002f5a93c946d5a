#include "net/login_service.h"

#include <gmock/gmock.h>

#include "engine/device.h"
#include "net/session_service.h"
#include "quillongames/api/login/login.rpc.h"
#include "stage/stage.h"

using namespace stage::literals;
using net::OnLogin;
using net::OnLoginEvent;

namespace {

struct LoginTest : stage::Story, engine::Owner {
  net::LoginService& Login() { return stage.Get<net::LoginService>(); }
  net::SessionService& Session() { return stage.Get<net::SessionService>(); }
  // Waits for the answer of a call that takes a Reply last.
  OnLogin Outcome(const std::function<void(engine::Reply<OnLoginEvent>)>& call) {
    OnLogin outcome;
    int answers = 0;
    call({this, [&](const OnLogin& answer) {
            outcome = answer;
            ++answers;
          }});
    stage.RunUntil([&] { return answers > 0; });
    stage.Run(0.1_s);
    EXPECT_EQ(answers, 1);
    return outcome;
  }
  OnLogin PlayAsGuest() {
    return Outcome([&](auto reply) { Login().LoginGuest(stage.Get<engine::Device>().Id(), reply); });
  }
};

}  // namespace

TEST_F(LoginTest, AGuestIsKnownAgainOnTheSameDeviceOnly) {
  const OnLogin first = PlayAsGuest();
  ASSERT_TRUE(first.Ok) << first.Error;
  EXPECT_TRUE(first.Data.IsNewUser && first.Data.IsGuest);
  EXPECT_EQ(Session().UserId(), first.Data.UserId);
  EXPECT_FALSE(Session().SessionID().empty());

  stage.Restart();
  const OnLogin again = PlayAsGuest();
  EXPECT_EQ(again.Data.UserId, first.Data.UserId);
  EXPECT_FALSE(again.Data.IsNewUser);

  stage.ChangeDevice();
  EXPECT_NE(PlayAsGuest().Data.UserId, first.Data.UserId);
}
