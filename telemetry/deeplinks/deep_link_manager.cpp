#include "telemetry/deeplinks/deep_link_manager.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"

namespace telemetry {

DeepLinkManager::DeepLinkManager() {
  auto& bus = Get<core::UiBus>();
  bus.On<DeepLinkEvents::OnInternalDeepLink>(this, [&bus](const DeepLinkEvents::OnInternalDeepLink& event) {
    bus.Send(DeepLinkEvents::OnProcessDeepLink{DeepLink(event.Uri, event.Uri)});
  });
  bus.On<DeepLinkEvents::OnConsume>(this, [this](const DeepLinkEvents::OnConsume&) { Consume(); });
}

bool DeepLinkManager::SaveDeepLink(const DeepLink& link) {
  if (!link.IsValid()) return false;
  qInfo("[DeepLinkManager] Saving Deep-Link -> %s", link.ToString().c_str());
  m_currentDeepLink = link;
  return true;
}

bool DeepLinkManager::LaunchCurrentDeepLink() {
  const auto link = std::exchange(m_currentDeepLink, std::nullopt);
  qInfo("[DeepLinkManager] LaunchDeepLink -> %s", link ? link->ToString().c_str() : "");
  if (link) Get<core::UiBus>().Send(DeepLinkEvents::OnProcessDeepLink{*link});
  return link.has_value();
}

}  // namespace telemetry
