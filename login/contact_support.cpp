#include "login/contact_support.h"

#include "core/event_bus.h"
#include "core/log_uploader.h"
#include "shell/screen_events.h"

namespace login {

void ContactSupport(shell::ContactCS::ContactSupportOrigin origin, const std::string& userReport) {
  using shell::BlockingScreenEvents::OnShowBlockScreen;
  auto& app = engine::App::Current();
  auto* log = app.Find<core::ILogUploader>();
  if (!log) return shell::ContactCS::ShowCustomerService(origin);
  auto& bus = app.Get<core::UiBus>();
  bus.Send(OnShowBlockScreen{.screenStatus = true, .spinnerStatus = true});
  log->SendLog(userReport, {&bus, [&bus, origin](const auto&) {
                              bus.Send(OnShowBlockScreen{});
                              shell::ContactCS::ShowCustomerService(origin);
                            }});
}

}  // namespace login
