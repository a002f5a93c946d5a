#include "telemetry/deeplinks/deep_link_item.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"

namespace telemetry {
namespace {

constexpr double LongestWait = 2;

}  // namespace

void DeepLinkItem::Awake() {
  Get<core::UiBus>().On<DeepLinkEvents::OnProcessDeepLink>(
      this, [this](const DeepLinkEvents::OnProcessDeepLink& event) { OpenItem(event.Link); });
}

void DeepLinkItem::Start() {
  if (const auto link = Get<DeepLinkManager>().GetLastDeepLinkOpened()) OpenItem(*link);
}

void DeepLinkItem::OpenItem(const DeepLink& link) {
  const DeepLink own(DeepLink::DeepLinkType::Open, m_deepLinkActionName.toStdString(),
                     m_deepLinkSubLevelName.toStdString());
  if (m_isOpening || !IsActive() || !Holder() || link != own) return;
  qInfo("[DeepLinkItem]: Opening Deep Link ... -> %s", link.ToString().c_str());
  PressButton();
}

// What starts the app is followed while the bar with the button is still on its way in.
engine::Routine DeepLinkItem::PressButton() {
  m_isOpening = true;
  co_await engine::Seconds(0.1);
  const auto isThere = [this] { return Holder()->isVisible(); };
  co_await engine::When(isThere, LongestWait);
  m_isOpening = false;
  if (!isThere()) co_return;
  if (auto* button = qobject_cast<engine::Control*>(Holder())) button->press();
  Get<core::UiBus>().Send(DeepLinkEvents::OnConsume{});
}

}  // namespace telemetry
