#include "login/screens/new_player.h"

#include "login/registration_tracking.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"

namespace login {

RememberedAccount::Account NewPlayer(const std::string& username, const std::string& password) {
  return {.Type = profile::UserSessionData::LOGINTYPE_VJ,
          .Username = username,
          .Password = password,
          .UserId = {},
          .Email = {}};
}

void WelcomeNewPlayer(const std::string& username, const std::string& password, const std::string& email) {
  auto& app = engine::App::Current();
  auto& account = app.Get<RememberedAccount>();
  account.Store(NewPlayer(username, password));
  account.BeginAnew();
  TrackRegistration(username, email, "Email", "Veltrajuegos");
  app.Get<net::SessionService>().UpdateProfile(net::ProfileDataType::Gender, "undefined", {});
  app.Get<profile::UserSessionData>().Gender = profile::UserGender::Invalid;
}

}  // namespace login
