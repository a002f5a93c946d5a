#pragma once
#include "core/startup/startup_element.h"
#include "engine/routine.h"

namespace core {

// Fetches one of the remote configuration files.
class RemoteConfigurationLoader_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(RemoteConfigType remoteConfigType MEMBER m_remoteConfigType NOTIFY changed)

 public:
  static constexpr int MAX_RETIES = 5;
  enum RemoteConfigType { General = 0, ABTest = 1, Tournament = 2 };
  Q_ENUM(RemoteConfigType)

  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { GetConfigFile(std::move(run)); }

 private:
  engine::Routine GetConfigFile(StartupRun run);
  RemoteConfigType m_remoteConfigType = General;
};
using RemoteConfigType = RemoteConfigurationLoader_StartupElement::RemoteConfigType;

// Keeps these files for the screens that read them. The shell provides it.
class IRemoteService : public engine::Service {
 public:
  virtual void SaveConfig(const std::string& data, RemoteConfigType type) = 0;
};

}  // namespace core
