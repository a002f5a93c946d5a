#include "core/startup/remote_configuration_step.h"

#include "core/configuration/end_points_configuration.h"
#include "core/storage/cache_file_service.h"

namespace core {

engine::Routine RemoteConfigurationLoader_StartupElement::GetConfigFile(StartupRun run) {
  const auto& endPoints = Get<EndPointsConfiguration>();
  const std::pair<const std::string&, CacheFileType> files[] = {
      {endPoints.remoteManifest, CacheFileType::RemoteConfig},
      {endPoints.remoteABManifes, CacheFileType::ABTestConfig},
      {endPoints.activeTournament, CacheFileType::TournamentsConfig},
  };
  const auto& [url, type] = files[m_remoteConfigType];
  for (int attempt = 0; attempt < MAX_RETIES && !url.empty(); ++attempt) {
    const auto file = co_await engine::Answer<std::string>(
        [&](engine::Reply<std::string> reply) { Get<CacheFileService>().GetFile(url, type, std::move(reply)); });
    if (!file) continue;
    if (auto* service = Find<IRemoteService>()) service->SaveConfig(file.Data, m_remoteConfigType);
    run.NotifyCompleted();
    co_return;
  }
  run.NotifyError("COULD_NOT_LOAD_CONFIGURATION");
}

}  // namespace core
