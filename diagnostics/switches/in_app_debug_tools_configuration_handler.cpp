/*
 * Decides which debug features are open. Fetch downloads the file and ReadConfiguration parses it
 * into m_config; ProcessConfiguration then tests the conditions, stores the open features in
 * m_open and tells listeners of the differences. It runs again after each sign-in and at the end
 * of a session, because the same file can give another result for another player.
 */
#include "diagnostics/switches/in_app_debug_tools_configuration_handler.h"

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/storage/player_pref_service.h"
#include "diagnostics/logging/in_app_debug_tools_handler_save_logs.h"
#include "diagnostics/memory/low_memory_handler.h"
#include "diagnostics/switches/quiet_scene.h"
#include "engine/device.h"
#include "engine/web.h"
#include "login/remembered_account.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "telemetry/tracking/tracking_service.h"

namespace diagnostics {
namespace {

const engine::Provides<core::IDebugTools, InAppDebugToolsConfigurationHandler> providesTools;

#ifdef NDEBUG
constexpr const char* IsProductionBuild = "true";
#else
constexpr const char* IsProductionBuild = "false";
#endif

// Who signs in by themselves at this start. A guest has no name that anybody could have told the operators.
std::string NameOfWhoeverComes() {
  const auto& accounts = engine::App::Current().Get<login::RememberedAccount>();
  const auto account = accounts.Read();
  const bool isNamed = accounts.IsLogged() && account.Type == profile::UserSessionData::LOGINTYPE_VJ;
  return isNamed ? account.Username : std::string();
}

}  // namespace

InAppDebugToolsConfigurationHandler::InAppDebugToolsConfigurationHandler() {
  Get<core::F7nBus>().On<net::OnLoginEvent>(this, [this](const net::OnLoginEvent& event) {
    // The flag and the stored id are set before ProcessConfiguration, since ValueOf reads them.
    // The id is stored so that at the next start conditions on UserID can be met before the
    // sign-in.
    m_isSignedOut = false;
    Get<core::PlayerPrefService>().SetString(core::PlayerPrefUtils::DebugToolsUserIdKey, event.UserId);
    ProcessConfiguration();
  });
  // Whoever comes next may be somebody else.
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) {
    // From here to the next sign-in ValueOf names no player, whatever the session service holds.
    m_isSignedOut = true;
    Get<core::PlayerPrefService>().DeleteKey(core::PlayerPrefUtils::DebugToolsUserIdKey);
    ProcessConfiguration();
  });
}

void InAppDebugToolsConfigurationHandler::Begin() {
  Get<InAppDebugToolsHandler_SaveLogs>();
  Get<LowMemoryHandler>();
}

void InAppDebugToolsConfigurationHandler::Fetch() {
  m_isReady = false;
  using namespace std::chrono;
  const auto now = duration_cast<milliseconds>(engine::Loop::Current().Utc().time_since_epoch());
  // The milliseconds make each address a new one, so a cache that goes by the address has no older
  // file to offer.
  const std::string address =
      Get<content::EndPointsConfiguration>().debugTools + "?updated=" + std::to_string(now.count());
  Get<engine::Web>().Get(address, {this, [this, address](const engine::Result<engine::WebAnswer>& file) {
                                     if (file)
                                       ReadConfiguration(file.Data.Body);
                                     else
                                       qWarning(
                                           "[InAppDebugToolsConfiguration] Couldn't download the debug "
                                           "configuration file at: %s",
                                           address.c_str());
                                     // Set after a failure, too, so nobody waits for a file that
                                     // won't come, and after the reading, so that whoever sees it
                                     // finds the features already decided.
                                     m_isReady = true;
                                   }});
}

void InAppDebugToolsConfigurationHandler::ReadConfiguration(const std::string& text) {
  m_config = {};
  if (!core::FromJson(text, m_config)) {
    // Reading may have filled a part before it failed; once that is cleared, ProcessConfiguration
    // closes whatever was open.
    m_config = {};
    qWarning("[InAppDebugToolsConfiguration] Couldn't parse the debug configuration file");
  }
  ProcessConfiguration();
}

void InAppDebugToolsConfigurationHandler::AddListener(engine::Owner* owner, const std::string& featureId,
                                                      std::function<void(bool isOpen)> callback) {
  // A closed feature isn't told at first: the caller begins as closed and hears of the first
  // opening.
  if (IsOpen(featureId)) callback(true);
  // m_onChange serves all features, so each listener picks out its own.
  m_onChange.Add(owner, [featureId, callback = std::move(callback)](const std::string& feature, bool isOpen) {
    if (feature == featureId) callback(isOpen);
  });
}

void InAppDebugToolsConfigurationHandler::ProcessConfiguration() {
  std::set<std::string> open;
  for (const auto& item : m_config.Items)
    if (TestConditions(item.Conditions)) open.insert(item.DebugFeatureID);
  // m_open is replaced before the listeners are told, so one that calls IsOpen gets the new state.
  // From {a, b} to {b, c}, a closes first, then c opens, and b hears nothing.
  const auto before = std::exchange(m_open, open);
  for (const auto& feature : before)
    if (!open.contains(feature)) m_onChange(feature, false);
  for (const auto& feature : open) {
    if (before.contains(feature)) continue;
    qInfo("[InAppDebugToolsConfiguration] %s is open", feature.c_str());
    m_onChange(feature, true);
  }
  if (!m_open.empty()) OpenQuietly(this, ToolsScene);
}

bool InAppDebugToolsConfigurationHandler::TestConditions(
    const std::vector<InAppDebugToolsConfigurationCondition>& conditions) const {
  // all_of is true for an empty list, so an item without conditions is open for everybody; an
  // unknown variable fails its item.
  return std::all_of(conditions.begin(), conditions.end(), [this](const auto& condition) {
    const auto variable = condition.Tests();
    return variable && QString::fromStdString(condition.Value)
                               .compare(QString::fromStdString(ValueOf(*variable)), Qt::CaseInsensitive) == 0;
  });
}

std::string InAppDebugToolsConfigurationHandler::ValueOf(VariableToTest variable) const {
  const auto& session = Get<net::SessionService>();
  // Before the sign-in, UserID comes from the stored id and UserName from the remembered account,
  // so features can open for a returning player ahead of it.
  const bool isSignedIn = !session.UserId().empty();
  switch (variable) {
    case VariableToTest::IsProductionBuild:
      return IsProductionBuild;
    case VariableToTest::UserID:
      if (m_isSignedOut) return {};
      return isSignedIn ? session.UserId()
                        : Get<core::PlayerPrefService>().GetString(core::PlayerPrefUtils::DebugToolsUserIdKey);
    case VariableToTest::UserName:
      if (m_isSignedOut) return {};
      return isSignedIn ? session.Username() : NameOfWhoeverComes();
    case VariableToTest::AdID:
      return Get<telemetry::TrackingService>().AdId();
    case VariableToTest::AppVersion:
      return Get<engine::Device>().Facts().AppVersion;
    case VariableToTest::Platform:
      return Get<engine::Device>().Facts().Platform;
    case VariableToTest::IsEditor:
      return "False";
  }
  return {};
}

}  // namespace diagnostics
