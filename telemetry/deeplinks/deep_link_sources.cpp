#include "telemetry/deeplinks/deep_link_sources.h"

#include <QtCore/QDebug>
#include <QtCore/QUrl>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "core/lobby_events.h"
#include "engine/doors/sign_in.h"
#include "engine/system.h"
#include "telemetry/deeplinks/deep_link_manager.h"

namespace telemetry {
namespace {

std::string Decoded(const std::string& url) {
  return QUrl::fromPercentEncoding(QByteArray::fromStdString(url)).toStdString();
}

// All that follows the key and its "=", up to the address's end.
std::string AppLinkIn(const std::string& address) {
  for (const std::string key : {DeepLink::DEEP_LINK_VALUE, DeepLink::TARGET_URL})
    if (const size_t found = address.find(key); found != address.npos)
      return address.substr(std::min(found + key.size() + 1, address.size()));
  return {};
}

}  // namespace

DeepLinkOS::DeepLinkOS() {
  Get<engine::System>().OnLink(this, [this](const std::string& url) { OnDeepLinkActivated(url); });
  const auto& arguments = engine::App::Current().Options().Arguments;
  if (!arguments.empty()) ProcessDeepLink(arguments.front());
}

bool DeepLinkOS::ProcessDeepLink(const std::string& url) {
  const std::string address = Decoded(url);
  qInfo("[DeepLinkOS]: Trying to save deep link: %s", WithoutToken(address).c_str());
  return Get<DeepLinkManager>().SaveDeepLink(DeepLink(address, AppLinkIn(address)));
}

void DeepLinkOS::OnDeepLinkActivated(const std::string& url) {
  if (!ProcessDeepLink(url)) return;
  Get<core::UiBus>().Send(core::OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
}

DeepLinkFB::DeepLinkFB() {
  auto& facebook = Get<engine::FacebookDoor>();
  const auto process = [this](const engine::Result<std::string>& link) { ProcessDeepLink(link.Data); };
  facebook.FetchAppLink({this, process});
  facebook.FetchDeferredLink({this, process});
}

void DeepLinkFB::ProcessDeepLink(const std::string& url) {
  if (url.empty()) return;
  qInfo("[DeepLinkFB]: Trying to save deep link: %s", WithoutToken(url).c_str());
  Get<DeepLinkManager>().SaveDeepLink(DeepLink(url, Decoded(url)));
}

}  // namespace telemetry
