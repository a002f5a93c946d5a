#pragma once
#include <optional>
#include <string>

#include "core/described.h"
#include "core/startup/startup_element.h"
#include "engine/routine.h"

namespace portal {

struct ForceVersionInfo {
  std::string Version;
  bool ForceUpdate = false;  // whether the app must be at least this version
  std::string Description;   // a text's key
  FIELDS(Version, ForceUpdate, Description)
};

// The file that tells which versions of the app may still play.
struct ForceUpdate {
  std::optional<ForceVersionInfo> Android, iOS, Huawei;
  FIELDS(Android, iOS, Huawei)

  bool HaveCorrectData() const { return Android && iOS && Huawei; }
  // Also if the file names no version that can be read.
  bool IsMetBy(const std::string& appVersion) const;
};

// An app that is too old stays on the loading screen, under a popup that leads to the store.
class ForceUpdate_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Prepare() override;
  void Initialize(core::StartupRun run) override { LogicForceUpdate(std::move(run)); }

 private:
  engine::Routine LogicForceUpdate(core::StartupRun run);
  void SendToStore(const std::string& description);

  std::string m_ahead;  // the address of the file that is on its way already
};

}  // namespace portal
