#pragma once
#include <string>
#include <utility>

#include "core/startup/startup_element.h"
#include "core/storage/cache_file_service.h"
#include "engine/routine.h"

namespace portal {

// Fetches one of the remote configuration files and hands it to content::RemoteService.
class RemoteConfigurationLoader_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(RemoteConfigType remoteConfigType MEMBER m_remoteConfigType NOTIFY changed)

 public:
  static constexpr int MAX_RETIES = 5;
  enum RemoteConfigType { General = 0, ABTest = 1, Tournament = 2 };
  Q_ENUM(RemoteConfigType)

  using StartupElement::StartupElement;
  void Prepare() override;
  void Initialize(core::StartupRun run) override { GetConfigFile(std::move(run)); }

 private:
  std::pair<std::string, core::CacheFileType> File() const;
  engine::Routine GetConfigFile(core::StartupRun run);
  RemoteConfigType m_remoteConfigType = General;
};

}  // namespace portal
