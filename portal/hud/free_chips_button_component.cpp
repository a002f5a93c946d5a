#include "portal/hud/free_chips_button_component.h"

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/hud/not_open_yet.h"

namespace portal {
namespace {

constexpr const char* HourlyBonus = "HOURLY_BONUS";  // by this name live-ops lists them with the bottom bar's buttons

}  // namespace

void FreeChipsButtonComponent::Awake() {
  On("BTN_FREECHIPS", [] { OpenScene(core::SceneUtils::PaymentsScene); });
  Get<liveops::LiveOpsService>().OnNewLiveopsProcessed(this, [this](const auto&) { Initialize(); });
  Get<core::UiBus>().On<OnHourlyBonusCollected>(this, [this](const OnHourlyBonusCollected& event) {
    if (!event.Success) return void(m_reading = ReadAnew());
    m_reading.Stop();
    if (!m_countdown) return;
    m_countdown->Restart();
    Set(m_isReady, false);
  });
  Get<engine::System>().OnPause(this, [this](bool isPaused) {
    if (!isPaused) TellRemaining();
  });
  Get<engine::Scenes>().OnLoaded(this, [this](const engine::Scene& scene) {
    if (scene.Name() == core::SceneUtils::PaymentsScene) TellRemaining();
  });
  Initialize();
}

void FreeChipsButtonComponent::Initialize() {
  m_countdown.reset();
  Set(m_isReady, false);
  if (const auto lobby = Get<liveops::LiveOpsService>().GetMainLobby()) TakeTimer(*lobby);
}

void FreeChipsButtonComponent::TakeTimer(const liveops::api::MainLobby& lobby) {
  for (const auto& element : lobby.bottom_bar().bottom_bar_element())
    if (element.title_key() == HourlyBonus) {
      if (element.status() == liveops::api::STATUS_ENABLED && element.behaviour().has_recurrent_timer())
        m_countdown = std::make_shared<liveops::Countdown>(
            Get<liveops::LiveOpsService>().CountdownOf(element.behaviour().recurrent_timer()));
      return;
    }
}

// They may have been collected all the same, or on another device.
engine::Routine FreeChipsButtonComponent::ReadAnew() {
  const auto answer = co_await engine::Answer<liveops::api::RefreshResponse>(
      [](const auto& reply) { Get<liveops::LiveOpsService>().Refresh<liveops::api::OnLobby>(reply); });
  if (!answer) co_return;
  for (const auto& entry : answer.Data.liveops().ops())
    for (const auto& operation : Get<liveops::LiveOpsService>().Keep(entry.value()))
      if (operation->show_lobby().has_main_lobby()) TakeTimer(operation->show_lobby().main_lobby());
  if (m_countdown) Set(m_isReady, m_countdown->IsOver());
  TellRemaining();
}

void FreeChipsButtonComponent::Update(double) {
  if (!m_isReady && m_countdown && m_countdown->IsOver()) Set(m_isReady, true);
}

void FreeChipsButtonComponent::TellRemaining() const {
  if (m_countdown) Get<core::UiBus>().Send(OnHourlyBonusUpdated{m_countdown->SecondsLeft()});
}

}  // namespace portal
