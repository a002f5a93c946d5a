#include "portal/startup/ferronide_installer.h"

#include <QtCore/QDebug>

#include "core/configuration/ferronide_core.h"
#include "engine/scenes.h"
#include "net/grpc_carrier.h"
#include "net/network.h"
#include "portal/lobby/start.h"
#include "shell/start.h"
#include "telemetry/start.h"

namespace portal {

void FerronideInstaller::Awake() {
  if (Get<engine::Scenes>().FindComponent<FerronideInstaller>() != this) return deleteLater();
  ConnectBackends();
  Get<net::Network>().To(net::Backend::Main).Connect();  // while the first scene opens
  telemetry::Start();
  shell::Start();
  portal::Start();
}

void FerronideInstaller::ConnectBackends() {
  const auto& core = Get<core::FerronideCore>();
  if (!engine::App::Current().Setting("portal").empty()) return;  // all of them are at that address
  const auto& environment = core.GetEnvironment();
  const auto at = [](const std::string& host, int port) { return host + ':' + std::to_string(port); };
  const auto connect = [this](net::Backend backend, const net::Line& line) {
    Get<net::Network>().Connect(backend, std::make_unique<net::GrpcCarrier>(line));
  };
  connect(net::Backend::Main, {at(environment.url, environment.port), environment.secure, core.Certificate()});
  connect(net::Backend::Chat,
          {at(environment.urlMbass, environment.portMbass), environment.secure, core.Certificate()});
  if (core.PushCertificate().empty()) qWarning("Push Certificate Empty");
  connect(net::Backend::Push, {environment.urlPushes, true, core.PushCertificate()});
}

}  // namespace portal
