#include "diagnostics/tools/in_app_debug_tools_handler_show_device_info.h"

#include "diagnostics/tools/facts.h"
#include "diagnostics/tools/game_console.h"

namespace diagnostics {

void InAppDebugToolsHandler_ShowDeviceInfo::Awake() {
  On("BTN_DeviceSave", [this] { SaveToDisk(); });
  On("BTN_DeviceClose", [this] { Set(m_isShown, false); });
  Get<GameConsole>().AddCommand(this, {.Command = "device",
                                       .HelpText = "What is known of the player and the device",
                                       .ExecuteCommand =
                                           [this](const auto&) {
                                             Open();
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
  Open();
}

void InAppDebugToolsHandler_ShowDeviceInfo::Open() {
  if (m_isShown) return;
  Set(m_isShown, true);
  UpdateInfo();
}

engine::Routine InAppDebugToolsHandler_ShowDeviceInfo::UpdateInfo() {
  while (m_isShown) {
    Set(m_facts, ForQml(Facts()));
    co_await engine::RealSeconds(1);
  }
}

void InAppDebugToolsHandler_ShowDeviceInfo::SaveToDisk() {
  const std::string file = m_folder.CreateNewLogFile();
  m_folder.WriteLine(ToLines(Facts()));
  m_folder.CloseLogFile();
  Set(m_outputFile, file);
}

}  // namespace diagnostics
