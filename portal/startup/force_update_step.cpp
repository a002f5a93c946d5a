#include "portal/startup/force_update_step.h"

#include <QtCore/QDebug>
#include <QtCore/QVersionNumber>

#include "content/end_points_configuration.h"
#include "core/configuration/ferronide_core.h"
#include "core/storage/cache_file_service.h"
#include "engine/ask.h"
#include "engine/device.h"
#include "engine/system.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/tracking/tracking_service.h"

namespace portal {

using shell::MobileLocalization;

namespace {

// No server on the way answers from its memory when each request is another.
std::string Address() {
  const auto now = engine::Loop::Current().Utc().time_since_epoch().count();
  return engine::App::Current().Get<content::EndPointsConfiguration>().forceUpdate + "?updated=" + std::to_string(now);
}

}  // namespace

bool ForceUpdate::IsMetBy(const std::string& appVersion) const {
  const auto read = [](const std::string& text) { return QVersionNumber::fromString(QString::fromStdString(text)); };
  const auto required = read(Android->Version);
  return !Android->ForceUpdate || required.isNull() || read(appVersion) >= required;
}

void ForceUpdate_StartupElement::Prepare() {
  m_ahead = Address();
  Get<core::CacheFileService>().FetchAhead(m_ahead, core::CacheFileType::ForceUpdate);
}

engine::Routine ForceUpdate_StartupElement::LogicForceUpdate(core::StartupRun run) {
  const std::string url = m_ahead.empty() ? Address() : std::exchange(m_ahead, {});
  const auto file = co_await engine::Ask(&core::CacheFileService::GetFile, url, core::CacheFileType::ForceUpdate);
  ForceUpdate update;
  if (!file)
    qWarning("[ForceUpdate_StartupElement] ERROR: Couldn't download the foce-update configuration file at: %s",
             url.c_str());
  if (!file || !core::FromJson(file.Data, update) || !update.HaveCorrectData()) {
    if (file) Get<core::CacheFileService>().Forget(core::CacheFileType::ForceUpdate);
    run.NotifyError("ERROR_OTHER");
    co_return;
  }
  if (update.IsMetBy(Get<engine::Device>().Facts().AppVersion)) {
    run.NotifyCompleted();
  } else {
    SendToStore(update.Android->Description);
    co_await engine::Until([] { return false; });  // until the app has been updated
  }
}

void ForceUpdate_StartupElement::SendToStore(const std::string& description) {
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_force_update_popup,
                                               {{"force_update_code", Get<engine::Device>().Facts().AppVersion}});
  const auto text = MobileLocalization::Get("UPDATE_REQUIRED_TO_CONTINUE", MobileLocalization::Get("VELTRA_NAME")) +
                    " " + MobileLocalization::Get(description);
  const auto openStore = [] {
    Get<engine::System>().OpenUrl(Get<core::FerronideCore>().GetConfiguration().androidStoreUrl);
  };
  shell::Ask({.title = "POPUP_ERROR_TITLE",
              .description = text,
              .success = "OPEN_STORE",
              .staysOpen = true,
              .SuccessAction = {this, openStore}});
}

}  // namespace portal
