#include "portal/startup/remote_configuration_step.h"

#include "content/end_points_configuration.h"
#include "content/remote_service.h"
#include "core/storage/cache_file_service.h"

namespace portal {

using core::CacheFileType;

engine::Routine RemoteConfigurationLoader_StartupElement::GetConfigFile(core::StartupRun run) {
  const auto& endPoints = Get<content::EndPointsConfiguration>();
  const std::pair<const std::string&, CacheFileType> files[] = {
      {endPoints.remoteManifest, CacheFileType::RemoteConfig},
      {endPoints.remoteABManifes, CacheFileType::ABTestConfig},
      {endPoints.activeTournament, CacheFileType::TournamentsConfig},
  };
  const auto& [url, type] = files[m_remoteConfigType];
  for (int attempt = 0; attempt < MAX_RETIES && !url.empty(); ++attempt) {
    const auto file = co_await engine::Answer<std::string>(
        [&](engine::Reply<std::string> reply) { Get<core::CacheFileService>().GetFile(url, type, std::move(reply)); });
    if (!file) continue;
    const auto kind = content::RemoteService::RemoteConfigType(m_remoteConfigType);
    if (!Get<content::RemoteService>().SaveConfig(file.Data, kind)) Get<core::CacheFileService>().Forget(type);
    run.NotifyCompleted();
    co_return;
  }
  run.NotifyError("COULD_NOT_LOAD_CONFIGURATION");
}

}  // namespace portal
