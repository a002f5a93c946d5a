#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace content {

struct MachineBundleInformationItem {
  std::string name;
  std::string bundle;
  bool enabled = false;
  FIELDS(name, bundle, enabled)
};

// Knows the slot machines, packed as machines.json, and what the games are called in reports.
class GameUtils : public engine::Service {
 public:
  GameUtils();

  // The bundle of the first machine whose name ends so; empty if there is none.
  std::string MachineBundle(const std::string& machineName) const;
  bool IsMachineEnabled(const std::string& machineName) const;
  const std::vector<MachineBundleInformationItem>& MachinesInfo() const { return m_machineInfo; }

  // "poker", "slots.goldenpharaoh", "videobingo.yum_yum"
  std::string GetGameNameByOpenGame(const quillongames::api::liveops::OpenGame& openGame) const;

  int AutoLoadMachineID = -1;  // the machine that the slots open by themselves; -1 shows their lobby

 private:
  std::vector<MachineBundleInformationItem> m_machineInfo;
};

}  // namespace content
