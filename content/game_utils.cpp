#include "content/game_utils.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "engine/packed.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace content {

using namespace quillongames::api::liveops;

namespace {

struct MachineBundleInformation {
  std::vector<MachineBundleInformationItem> Machines;
  FIELDS(Machines)
};

}  // namespace

GameUtils::GameUtils() {
  MachineBundleInformation list;
  if (!core::FromJson(engine::Packed::Read("machines.json").Data, list)) qWarning("machines file cannot be read");
  m_machineInfo = std::move(list.Machines);
}

std::string GameUtils::MachineBundle(const std::string& machineName) const {
  for (const auto& machine : m_machineInfo)
    if (machine.name.ends_with(machineName)) return machine.bundle;
  qWarning("Error loading machine: %s", machineName.c_str());
  return {};
}

bool GameUtils::IsMachineEnabled(const std::string& machineName) const {
  return std::any_of(m_machineInfo.begin(), m_machineInfo.end(), [&](const MachineBundleInformationItem& machine) {
    return machine.enabled && machine.name.ends_with(machineName);
  });
}

std::string GameUtils::GetGameNameByOpenGame(const OpenGame& openGame) const {
  const std::string& id = openGame.game().internal_id();
  const auto name = [&]() -> std::string {
    switch (openGame.game().game_type()) {
      case GAME_TYPE_BINGO:
        return "bingo";
      case GAME_TYPE_SLOTS:
      case GameType(4):  // video slots, which the protocol gives up
        return "slots." + Get<telemetry::SlotsActionTriggerer>().GetSlotsMachineName(id);
      case GAME_TYPE_VIDEO_BINGO:
        return "videobingo." + id;
      case GAME_TYPE_POKER_TEXAS_HOLDEM:
        return "poker";
      case GAME_TYPE_ROULETTE:
        return "roulette";
      default:
        return id;
    }
  }();
  return QString::fromStdString(name).toLower().replace(u' ', u'_').toStdString();
}

}  // namespace content
