#include "diagnostics/tools/reconnect_debug_panel.h"

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "diagnostics/tools/debug_keys.h"
#include "diagnostics/tools/game_console.h"
#include "diagnostics/tools/remote_config_text.h"
#include "tables/service/group_service.h"

namespace diagnostics {
namespace {

void Told(const char* what) { qInfo("<color=magenta><b>[ReconnectDebugPanel]</b></color> %s triggered!", what); }

template <class Bus, class Event>
void Send() {
  engine::App::Current().Get<Bus>().Send(Event());
}

}  // namespace

void ReconnectDebugPanel::Awake() {
  auto& keys = Get<DebugKeys>();
  keys.OnPress(this, [this, &keys](const QKeyEvent& key) {
    const auto others = {Qt::Key_S, Qt::Key_D, Qt::Key_J, Qt::Key_K, Qt::Key_L};
    if (key.key() == Qt::Key_A && std::all_of(others.begin(), others.end(), [&](auto one) { return keys.IsHeld(one); }))
      Show();
  });
  Get<GameConsole>().AddCommand(this, {.Command = "reconnect",
                                       .HelpText = "Loses the line at a table",
                                       .ExecuteCommand =
                                           [this](const auto&) {
                                             Show();
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});

  const auto triggers = [this](const char* button, void (*send)(), const char* name) {
    On(button, [send, name] {
      send();
      Told(name);
    });
  };
  triggers("BTN_AutoRefresh", Send<core::UiBus, core::OnWebAutoRefresh>, "AutoRefresh");
  triggers("BTN_ConnectionLost", Send<core::F7nBus, tables::OnConnectionLostEvent>, "LostConnection");
  triggers("BTN_Reconnecting", Send<core::F7nBus, tables::OnReconnectingEvent>, "ReconnectingConnection");
  triggers("BTN_Reconnected", Send<core::F7nBus, tables::OnReconnectedEvent>, "ReconnectedConnection");
  On("BTN_FullReconnection", [this] { TriggerFullReconnectionProcess(); });
  On("BTN_ReconnectRemote", [this] { Set(m_remoteConfig, m_remoteConfig.isEmpty() ? RemoteConfigText() : QString()); });
  OnText("FLD_SyncWaits", [this](const std::string& text) { m_waits = QString::fromStdString(text); });
  On("FLD_SyncWaits", [this] { UpdateSyncTimeoutIntervals(); });
  On("BTN_SyncWaits", [this] { UpdateSyncTimeoutIntervals(); });
  On("BTN_ReconnectClose", [this] { Set(m_isShown, false); });
}

void ReconnectDebugPanel::Show() {
  QStringList waits;
  for (const double seconds : Get<tables::GroupService>().GetTimeoutIntervals()) waits += QString::number(seconds);
  Set(m_waits, waits.join(u','));
  Set(m_isShown, !m_isShown);
}

void ReconnectDebugPanel::UpdateSyncTimeoutIntervals() {
  std::vector<double> waits;
  for (const auto& piece : m_waits.split(u',')) {
    bool isNumber = false;
    const double seconds = piece.toDouble(&isNumber);
    if (isNumber) waits.push_back(seconds);
  }
  Get<tables::GroupService>().SetTimeoutIntervals(std::move(waits));
}

engine::Routine ReconnectDebugPanel::TriggerFullReconnectionProcess() {
  Told("Full Reconnection Process");
  Send<core::F7nBus, tables::OnConnectionLostEvent>();
  co_await engine::RealSeconds(FullProcessTimeInterval);
  Send<core::F7nBus, tables::OnReconnectingEvent>();
  co_await engine::RealSeconds(FullProcessTimeInterval);
  Send<core::F7nBus, tables::OnReconnectedEvent>();
}

}  // namespace diagnostics
