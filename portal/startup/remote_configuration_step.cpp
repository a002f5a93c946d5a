#include "portal/startup/remote_configuration_step.h"

#include "content/end_points_configuration.h"
#include "content/remote_service.h"
#include "engine/ask.h"

namespace portal {

using core::CacheFileType;

namespace {

// The server has answered: somebody has emptied the file, or taken it away. Some call forbidden what isn't there.
bool IsGone(engine::Status code) {
  return code == engine::Status::DataLoss || code == engine::Status::NotFound ||
         code == engine::Status::PermissionDenied;
}

}  // namespace

std::pair<std::string, CacheFileType> RemoteConfigurationLoader_StartupElement::File() const {
  const auto& endPoints = Get<content::EndPointsConfiguration>();
  if (m_remoteConfigType == General) return {endPoints.remoteManifest, CacheFileType::RemoteConfig};
  if (m_remoteConfigType == ABTest) return {endPoints.remoteABManifes, CacheFileType::ABTestConfig};
  return {endPoints.activeTournament, CacheFileType::TournamentsConfig};
}

void RemoteConfigurationLoader_StartupElement::Prepare() {
  const auto [url, type] = File();
  if (!url.empty()) Get<core::CacheFileService>().FetchAhead(url, type);
}

engine::Routine RemoteConfigurationLoader_StartupElement::GetConfigFile(core::StartupRun run) {
  const auto [url, type] = File();
  for (int attempt = 0; attempt < MAX_RETIES && !url.empty(); ++attempt) {
    const auto file = co_await engine::Ask(&core::CacheFileService::GetFile, url, type);
    if (!file && !IsGone(file.Code)) continue;
    const auto kind = content::RemoteService::RemoteConfigType(m_remoteConfigType);
    if (file && !Get<content::RemoteService>().SaveConfig(file.Data, kind)) Get<core::CacheFileService>().Forget(type);
    run.NotifyCompleted();
    co_return;
  }
  run.NotifyError("COULD_NOT_LOAD_CONFIGURATION");
}

}  // namespace portal
