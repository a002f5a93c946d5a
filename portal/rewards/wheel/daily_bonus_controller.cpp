#include "portal/rewards/wheel/daily_bonus_controller.h"

#include "core/event_bus.h"
#include "liveops/live_ops_manager.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/rewards/daily_gifts.h"
#include "shell/texts/numbers.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using liveops::DailyBonus;
using telemetry::TriggerType;

namespace {

constexpr const char* WELCOME_BONUS_TITLE = "Welcome";
constexpr const char* WELCOME_BONUS_OPEN_ACTION_NAME = "bonus.welcome_bonus.open";
constexpr const char* WELCOME_BONUS_CLOSE_ACTION_NAME = "bonus.welcome_bonus.close";
constexpr const char* DAILY_BONUS_OPEN_ACTION_NAME = "bonus.daily_bonus.open";
constexpr const char* DAILY_BONUS_CLOSE_ACTION_NAME = "bonus.daily_bonus.close";

constexpr double SecondsToWelcome = 2;  // the player looks at the wheel first
constexpr double SecondsToCollect = 1;

std::optional<DailyBonus> FindBonus() {
  auto& app = engine::App::Current();
  auto bonus = app.Get<liveops::LiveOpsService>().GetBonusData();
  const auto login =
      app.Get<liveops::LiveOpsManager>().GetDecisionPoint(liveops::LiveOpsService::ON_LOGIN_DECISSION_POINT);
  if (bonus || !login) return bonus;
  for (const auto& entry : login->Operations())
    if (entry->Operation->has_show_roulette())
      bonus.emplace(liveops::PartOf(entry->Operation, entry->Operation->show_roulette()));
  return bonus;
}

}  // namespace

void DailyBonusController::Awake() {
  ShowLater();
  const auto bonus = FindBonus();
  if (!bonus || !bonus->WonPrize || bonus->WonPrize->Type != "chips") return Unload();
  std::vector<int64_t> numbers;
  for (const auto& prize : bonus->PossiblePrizes) {
    numbers.push_back(prize.Value);
    m_prizes.append(QString::fromStdString(shell::ToQuantityFormatString(prize.Value)));
  }
  SetWheel(numbers, int(bonus->ShowRoulette->winner_position()));
  m_title = TextOf(bonus->Title);
  m_subtitle = TextOf(bonus->Subtitle);
  m_isWelcome = bonus->Title == WELCOME_BONUS_TITLE;
  m_canSpin = !m_isWelcome;
  m_hasBonus = true;

  On("BTN_Spin", [this] {
    Spin();
    Set(m_canSkip, true);
  });
  On("BTN_Collect", [this] { OnCollect(); });
  On("BTN_Skip", [this] { OnSkip(); });
  Track(true);
  Show();
  if (m_isWelcome) Welcome();
}

void DailyBonusController::Destroyed() {
  if (m_hasBonus) Track(false);
}

void DailyBonusController::Track(bool isOpening) const {
  const char* opened = m_isWelcome ? WELCOME_BONUS_OPEN_ACTION_NAME : DAILY_BONUS_OPEN_ACTION_NAME;
  const char* closed = m_isWelcome ? WELCOME_BONUS_CLOSE_ACTION_NAME : DAILY_BONUS_CLOSE_ACTION_NAME;
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      isOpening ? opened : closed, isOpening ? TriggerType::Automatic : TriggerType::User);
}

engine::Routine DailyBonusController::Welcome() {
  co_await engine::Seconds(SecondsToWelcome);
  Spin();
  m_welcomeBonus = true;
  Set(m_canSkip, true);
}

void DailyBonusController::Stopped() {
  m_canSkip = false;
  m_canCollect = !m_isWelcome;
  Q_EMIT changed();
  if (m_isWelcome) CollectSoon();
}

engine::Routine DailyBonusController::CollectSoon() {
  co_await engine::Seconds(SecondsToCollect);
  OnCollect();
}

void DailyBonusController::OnCollect() {
  if (m_isCollecting || !HasWon()) return;
  m_canSkip = true;
  PourChips();
  CollectLater();
}

engine::Routine DailyBonusController::CollectLater() {
  co_await engine::Seconds(COLLECT_DELAY);
  Collect();
}

void DailyBonusController::OnSkip() {
  if (m_welcomeBonus) return Collect();
  if (m_isSpinning) return FinishSpin();
  if (m_isCollecting) Collect();
}

void DailyBonusController::Collect() {
  if (std::exchange(m_hasCollected, true)) return;
  StopSound();
  if (const auto bonus = FindBonus(); bonus && bonus->WonPrize) {
    auto& balance = Get<TrueBalance>();
    const int64_t chips = bonus->WonPrize->Type == "chips" ? bonus->WonPrize->Value : 0;
    bonus->CollectBonus({&balance, [&balance, chips](const liveops::OnSendCallbackResponse& answer) {
                           if (answer) return;
                           balance.TakeBack(chips, answer);
                           engine::App::Current().Get<DailyGifts>().SeeWhatIsLeft();
                         }});
    if (chips) Get<Purse>().Add(chips);
    Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::COLLECT_DAILY_BONUS);
    Get<core::UiBus>().Send(OnDailyBonusCollected{.WelcomeBonus = m_welcomeBonus});
  }
  Unload();
}

}  // namespace portal
