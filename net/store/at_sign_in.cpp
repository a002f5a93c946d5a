// What the core's services do when somebody has signed in. They lie below the sign-in and cannot hear of it.
#include "core/configuration/remote_config_service.h"
#include "core/storage/player_pref_service.h"
#include "net/login_event.h"

namespace net {
namespace {

const ReadsLogin reads([](const OnLoginEvent& event, const quillongames::api::login::LoginResponse&) {
  auto& app = engine::App::Current();
  app.Get<core::PlayerPrefService>().SignIn(event.UserId);
  app.Get<core::RemoteConfigService>().SignIn(event.UserId);
});

}  // namespace
}  // namespace net
