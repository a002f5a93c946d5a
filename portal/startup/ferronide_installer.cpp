#include "portal/startup/ferronide_installer.h"

#include "core/configuration/ferronide_core.h"
#include "engine/scenes.h"
#include "net/network.h"
#include "portal/lobby/start.h"
#include "shell/start.h"
#include "telemetry/start.h"

namespace portal {

void FerronideInstaller::Awake() {
  if (Get<engine::Scenes>().FindComponent<FerronideInstaller>() != this) return deleteLater();
  Get<core::FerronideCore>();                            // checks the configuration
  Get<net::Network>().To(net::Backend::Main).Connect();  // while the first scene opens
  telemetry::Start();
  shell::Start();
  portal::Start();
}

}  // namespace portal
