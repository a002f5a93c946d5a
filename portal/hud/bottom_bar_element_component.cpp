#include "portal/hud/bottom_bar_element_component.h"

#include "friends/events.h"
#include "friends/friends_service.h"
#include "liveops/content.h"
#include "portal/hud/neighbours.h"
#include "portal/hud/not_open_yet.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "shell/sound/sound_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {
namespace {

constexpr const char* Friends = "BAR_FRIENDS";  // its badge counts who wants to be a friend

}  // namespace

void BottomBarElementComponent::Awake() {
  const std::string control = "BTN_" + m_titleKey.toStdString();
  On(control, [this] { OnClick(); });
  if (m_titleKey != QLatin1String(Friends)) return;
  auto& bus = Get<core::UiBus>();
  bus.On<OnFriendRequestAction>(this, [this](const auto&) { Set(m_badge, std::max(0, m_badge - 1)); });
  bus.On<friends::OnFriendsChanged>(this, [this](const auto&) {
    if (m_data) CountFriendRequests();
  });
}

void BottomBarElementComponent::SetData(const Element& element) {
  m_data = element;
  const bool isEnabled = element->status() == liveops::api::STATUS_ENABLED;
  Show(isEnabled);
  Set(m_badge, isEnabled ? element->badge() : 0);
  Set(m_imgUrl, QString::fromStdString(element->img_url()));
  if (isEnabled && m_titleKey == QLatin1String(Friends)) CountFriendRequests();
}

void BottomBarElementComponent::CountFriendRequests() {
  Get<friends::FriendsService>().GetFriendRequestsCached({this, [this](const friends::OnGetFriendRequests& answer) {
                                                            if (answer) Set(m_badge, answer.Data.received_size());
                                                          }});
}

void BottomBarElementComponent::OnClick() {
  if (!m_canWork) return;
  Rest();
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  const std::string key = m_titleKey.toStdString();
  // Leaderboards come as an operation too, but that only tells their screen which there are.
  if (m_data && !m_data->operation().has_show_leaderboard())
    Get<OperationsConsumer>().ConsumeOperation(liveops::PartOf(m_data, m_data->operation()));
  else
    OpenScene(key);
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource("botbar.element.pressed." + key, "BTN_" + key,
                                                                       telemetry::TriggerType::User);
}

engine::Routine BottomBarElementComponent::Rest() {
  m_canWork = false;
  co_await engine::Seconds(CAN_WORK_DELAY);
  m_canWork = true;
}

}  // namespace portal
