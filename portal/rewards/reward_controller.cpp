#include "portal/rewards/reward_controller.h"

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/rewards/slots_bonus.h"
#include "shell/sound/sound_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using core::UiBus;
using shell::ClipType;
using shell::MobileLocalization;
using shell::operator""_text;

namespace {

constexpr const char* HOURLY_BONUS_COLLECT_OPEN_ACTION_NAME = "bonus.hourly_bonus.open";
constexpr const char* HOURLY_BONUS_COLLECT_CLOSE_ACTION_NAME = "bonus.hourly_bonus.close";
constexpr float PARTICLES_ANIM_DURATION = 4;  // the top bar counts as long
constexpr double DO_OVER_FINAL_DELAY = 1;
constexpr const char* ChipsPour = "qrc:/sounds/pour.wav";  // for as long

struct Look {
  const char *Title, *Picture;
};
Look LookOf(const RewardModel& model) {
  const bool isPaidFor = model.TitleFirstWordKey == "REWARD_PURCHASE_SUCCESS_FIRST";  // wherever it comes from
  switch (isPaidFor ? RewardOrigin::InAppPurchase : model.RewardOrigin) {
    case RewardOrigin::HourlyBonus:
    case RewardOrigin::SlotsHourlyBonus:
      return {"REWARD_TITLE_HOURLY_BONUS"_text, "gift"};
    case RewardOrigin::InAppPurchase:
      return {"REWARD_TITLE_PURCHASE"_text, "chips"};
    case RewardOrigin::ConnectAccount:
      return {"REWARD_TITLE_CONNECT"_text, "handshake"};
    case RewardOrigin::Undefined:
      break;
  }
  return {"REWARD_TITLE"_text, "chips"};
}

}  // namespace

void RewardController::Given(const RewardModel& model) { m_data = model; }

void RewardController::Awake() {
  On("BTN_Collect", [this] { CollectWithAnimation(); });
  On("BTN_Close", [this] { Close(); });
  On("BTN_Background", [this] { Close(); });
  Get<UiBus>().On<OnSlotsHourlyBonusSettled>(this, [this](const OnSlotsHourlyBonusSettled& event) {
    if (std::exchange(m_isAsking, false)) event.IsPaid ? Pour() : EndCollect();
  });

  const auto look = LookOf(m_data.value_or(RewardModel()));
  m_title = QString::fromStdString(MobileLocalization::Get(look.Title));
  m_picture = QString::fromLatin1(look.Picture);
  if (!m_data) return;
  qInfo("[RewardController] SetData: m_data=%s", core::ToLog(*m_data).c_str());
  m_description = QString::fromStdString(MobileLocalization::GetOrText(m_data->Description));
  m_amount = m_data->RewardAmount;
  m_backgroundAlpha = m_data->BackgroundAlpha;
}

void RewardController::Start() {
  Track(HOURLY_BONUS_COLLECT_OPEN_ACTION_NAME);
  Get<shell::SoundService>().Play(ClipType::PRIZE_READY);
}

void RewardController::Destroyed() { Track(HOURLY_BONUS_COLLECT_CLOSE_ACTION_NAME); }

void RewardController::Track(const char* action) const {
  if (m_data && m_data->RewardOrigin == RewardOrigin::HourlyBonus)
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(action, telemetry::TriggerType::User);
}

void RewardController::Collect() {
  if (!m_data) return qCritical("[RewardController] Collect: trying to collect reward with null data");
  if (m_data->RewardOrigin == RewardOrigin::SlotsHourlyBonus)
    Get<UiBus>().Send(OnSlotsHourlyBonusCollected());
  else
    Get<UiBus>().Send(
        OnBalanceUpdated{.Balance = -m_data->RewardAmount, .IsDelta = true, .AnimDuration = PARTICLES_ANIM_DURATION});
}

// The slots' platform pays before anything is seen of it.
void RewardController::CollectWithAnimation() {
  if (m_isCollected || m_isAsking) return;
  const bool isOfSlots = m_data && m_data->RewardOrigin == RewardOrigin::SlotsHourlyBonus;
  m_isAsking = isOfSlots;
  Collect();
  if (!isOfSlots) Pour();
}

void RewardController::Pour() {
  Set(m_isCollected, true);
  Set(m_isPouring, true);
  m_sound = Get<engine::Sound>().Play(ChipsPour);
  m_pouring = engine::Sequence()
                  .Append(engine::Tween(PARTICLES_ANIM_DURATION, int64_t(m_amount), 0,
                                        [this](int64_t left) { Set(m_amount, left); }))
                  .Wait(DO_OVER_FINAL_DELAY)
                  .OnComplete([this] { EndCollect(); })
                  .Start(this);
}

void RewardController::Close() {
  if (!m_hasEnded && !m_isCollected && !m_isAsking) Collect();
  EndCollect();
}

void RewardController::EndCollect() {
  if (std::exchange(m_hasEnded, true)) return;
  m_pouring.Stop();
  m_sound.Stop();
  Set(m_isPouring, false);
  Unload();
  if (!m_data) return;
  m_data->CollectAction();
  if (m_data->RewardOrigin == RewardOrigin::HourlyBonus) Get<UiBus>().Send(OnHourlyBonusCollectedFinished());
  if (m_data->RewardOrigin == RewardOrigin::InAppPurchase) Get<UiBus>().Send(OnIAPRewardCollected());
}

}  // namespace portal
