#include "shell/toolkit/web/contact_cs.h"

#include <QtCore/QUrl>
#include <algorithm>

#include "core/configuration/settings.h"
#include "core/storage/player_pref_service.h"
#include "core/storage/player_pref_utils.h"
#include "engine/app.h"
#include "engine/device.h"
#include "engine/files.h"
#include "engine/system.h"
#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"

namespace shell::ContactCS {
namespace {

constexpr const char* LogFolder = "DebugLogs/CompressedLogs";

template <class T>
T& Get() {
  return engine::App::Current().Get<T>();
}

std::string NameOf(ContactSupportOrigin origin) {
  switch (origin) {
    case ContactSupportOrigin::HomeLobby:
      return "HomeLobby";
    case ContactSupportOrigin::LoginScreen:
      return "LoginScreen";
    case ContactSupportOrigin::Slots:
      return "Slots";
  }
  return {};
}

std::string Encoded(const std::string& text) {
  return QUrl::toPercentEncoding(QString::fromStdString(text)).toStdString();
}

}  // namespace

std::string Username() {
  std::string name = Get<net::SessionService>().Username();
  if (name.empty()) name = Get<core::PlayerPrefService>().GetString(core::PlayerPrefUtils::LastUserNameKey);
  return name.empty() ? "Default" : name;
}

std::string GetUriWithQueryString(const std::string& requestUri,
                                  const std::vector<std::pair<std::string, std::string>>& parameters) {
  std::string uri = requestUri;
  char mark = '?';
  for (const auto& [key, value] : parameters) {
    uri += mark + Encoded(key) + "=" + Encoded(value);
    mark = '&';
  }
  return uri;
}

void ShowCustomerService(ContactSupportOrigin origin) {
  const auto& facts = Get<engine::Device>().Facts();
  std::vector<std::pair<std::string, std::string>> parameters = {
      {"platform", QString::fromStdString(facts.Platform).toLower().toStdString()},
      {"app_version", facts.AppVersion},
      {"is_webgl", "0"},
      {"referer", NameOf(origin)},
      {"username", Username()},
  };
  // Without a folder for logs the field is there and empty; with an empty folder it is left out.
  const auto& files = Get<engine::Files>();
  const auto logs = files.List(LogFolder);
  const auto log = std::find_if(logs.begin(), logs.end(), [](const auto& name) { return name.ends_with(".zip"); });
  if (log != logs.end())
    parameters.emplace_back("filename", *log);
  else if (!files.Exists(LogFolder))
    parameters.emplace_back("filename", "");

  std::string address = core::OwnAddress(MobileLocalization::Get("URL_HELP_SUPPORT"));
  while (address.ends_with('/')) address.pop_back();
  qInfo("[ContactCS] Contacting with CS: %s", address.c_str());  // not who asks
  Get<engine::System>().OpenUrl(GetUriWithQueryString(address, parameters));
}

}  // namespace shell::ContactCS
