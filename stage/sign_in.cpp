#include "stage/sign_in.h"

#include "engine/device.h"
#include "net/login_service.h"
#include "net/session_service.h"

namespace stage {

net::OnLoginEvent SignIn(Stage& stage) {
  struct Player : engine::Owner {
  } player;
  std::optional<net::OnLogin> answer;
  stage.Get<net::LoginService>().LoginGuest(stage.Get<engine::Device>().Id(),
                                            {&player, [&](const net::OnLogin& given) { answer = given; }});
  stage.RunUntil([&] { return answer && !stage.Get<net::SessionService>().SessionID().empty(); });
  if (!answer || !answer->Ok) throw std::runtime_error("The guest cannot sign in");
  return answer->Data;
}

}  // namespace stage
