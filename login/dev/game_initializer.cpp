#include "login/dev/game_initializer.h"

#include <QtCore/QDebug>

#include "engine/ask.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "engine/secrets.h"
#include "login/klavion/klavion_login.h"
#include "net/login_service.h"

namespace login {

void VeltraAppGameInitializer::Start() {
  if (engine::App::Current().Setting("development").empty())
    SetActive(false);
  else
    LoginVeltrajuegos();
}

engine::Routine VeltraAppGameInitializer::LoginVeltrajuegos() {
  co_await Get<engine::Secrets>().Ready();
  const bool isGuest = m_userName.isEmpty() || m_password.isEmpty();
  const std::string name = m_userName.toLower().toStdString(), password = m_password.toStdString();
  const net::OnLogin login = co_await engine::Answer<net::OnLoginEvent>([&](const auto& reply) {
    auto& service = Get<net::LoginService>();
    isGuest ? service.LoginGuest(Get<engine::Device>().Id(), reply) : service.LoginVeltrajuegos(name, password, reply);
  });
  if (!login) {
    qWarning("[VeltraAppGameInitializer] The portal refuses: %s", login.Error.c_str());
    co_return;
  }
  if (m_config == F7N_StartupElement::F7N_AND_KLAVION) {
    const auto klavion = co_await engine::Ask(&MobileDirectorLoginKlavionController::LoginKlavion);
    if (!klavion) {
      qWarning("[VeltraAppGameInitializer] The slots' platform refuses: %s", klavion.Error.c_str());
      co_return;
    }
  }
  qInfo("[VeltraAppGameInitializer] Initialization completed!");
  co_await engine::Seconds(0.8);
  Get<engine::Scenes>().Load(m_nextSceneToLoad.toStdString(), engine::Scenes::Mode::Alone);
}

}  // namespace login
