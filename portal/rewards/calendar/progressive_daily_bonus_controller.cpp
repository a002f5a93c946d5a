#include "portal/rewards/calendar/progressive_daily_bonus_controller.h"

#include <algorithm>
#include <set>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/rewards/countdown_texts.h"
#include "portal/rewards/daily_gifts.h"
#include "profile/user_session_data.h"
#include "shell/screen_events.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/numbers.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using liveops::LiveOpsService;
using shell::ClipType;
using shell::MobileLocalization;
using ResourceType = RewardsInfo::ResourceType;
using Step = liveops::api::ProgressiveBonusStep;

namespace {

constexpr const char* ITEM_PREFIX = "CATALOG_ITEM_";
constexpr const char* PDB_ACTION_OPEN = "bonus.progressive_daily_bonus.open";
constexpr const char* PDB_ACTION_CLOSE = "bonus.progressive_daily_bonus.close";
constexpr const char* PDB_COLLECTED = "PDB_COLLECTED";
constexpr double SecondsOfPatience = 10;

struct PDBTrackingMeta {
  uint32_t day = 0;
  FIELDS(day)
};

QString Upper(const std::string& text) { return QString::fromStdString(text).toUpper(); }

bool HasGender() {
  return engine::App::Current().Get<profile::UserSessionData>().Gender != profile::UserGender::Invalid;
}

QString DayText(size_t index) {
  return QString::fromStdString(MobileLocalization::Get("DAY") + " " + TwoDigits(int64_t(index) + 1));
}

// The shop's heaps, from the smallest prize to the largest.
QString HeapOf(const RewardsInfo& reward, const std::vector<RewardsInfo>& all) {
  constexpr size_t Heaps = 6;
  std::set<int64_t> sums;
  for (const auto& one : all)
    if (one.type == ResourceType::ECONOMIC) sums.insert(one.value);
  const size_t smaller = size_t(std::distance(sums.begin(), sums.find(reward.value)));
  return QStringLiteral("pack-%1").arg(1 + smaller * (Heaps - 1) / std::max<size_t>(1, sums.size() - 1));
}

// As the screen shows it: a picture, and below it an amount or a name.
QVariantMap Shown(const RewardsInfo& reward, const std::vector<RewardsInfo>& all) {
  const auto shown = [](const QString& picture, const std::string& text) {
    return QVariantMap{{QStringLiteral("picture"), picture}, {QStringLiteral("text"), QString::fromStdString(text)}};
  };
  switch (reward.type) {
    case ResourceType::BAZAR:
      return shown(QStringLiteral("dress"), reward.bazarItemName);
    case ResourceType::BINGO:
      return shown(QStringLiteral("bingo"), TwoDigits(reward.value));
    case ResourceType::NEWER:
      return shown(QStringLiteral("gift"), {});
    case ResourceType::ECONOMIC:
      break;
  }
  return shown(HeapOf(reward, all), shell::ToQuantityFormatString(reward.value));
}

}  // namespace

void ProgressiveDailyBonusController::Awake() {
  ShowLater();
  On("BTN_Collect", [this] { BeginCollect(); });
  On("BTN_Continue", [this] { Continue(); });
  On("BTN_Close", [this] { KillMe(); });
  Initialize();
}

void ProgressiveDailyBonusController::Destroyed() {
  if (m_isOpen) Track(PDB_ACTION_CLOSE);
}

void ProgressiveDailyBonusController::Track(const char* action) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      action, telemetry::TriggerType::Automatic, core::ToJson(PDBTrackingMeta{m_currentRewardIndex + 1}));
}

const RewardsInfo* ProgressiveDailyBonusController::Today() const {
  return m_currentRewardIndex < m_rewards.size() ? &m_rewards[m_currentRewardIndex] : nullptr;
}

engine::Routine ProgressiveDailyBonusController::Initialize() {
  co_await engine::Seconds(m_arguments.delay);
  ReadRewards();
  if (m_rewards.empty()) {
    Unload();
    co_return;
  }
  if (m_arguments.isFromButton && Get<core::PlayerPrefService>().HasKey(PDB_COLLECTED)) ++m_currentRewardIndex;
  ShowDays();
  SetUpCollect();
  m_isOpen = true;
  Get<shell::SoundService>().Play(ClipType::PDB_OPEN);
  Show();
  Track(PDB_ACTION_OPEN);
}

void ProgressiveDailyBonusController::ReadRewards() {
  const auto bonus = Get<LiveOpsService>().GetProgressiveBonusData();
  if (!bonus) return;
  m_title = QString::fromStdString(MobileLocalization::GetOrText(bonus->Title));
  m_subtitle = QString::fromStdString(MobileLocalization::GetOrText(bonus->Subtitle));
  for (const auto& step : bonus->Steps) {
    if (step->current()) m_currentRewardIndex = step->step() - 1;
    switch (step->resource_case()) {
      case Step::kEconomicResource: {
        const auto& money = step->economic_resource();
        const bool isChips = money.type().empty() || money.type() == "chips";
        m_rewards.push_back(isChips ? RewardsInfo{.value = money.amount()} : RewardsInfo{.type = ResourceType::NEWER});
        break;
      }
      case Step::kBazaarResource: {
        const auto id = step->bazaar_resource().item_id();
        auto name = MobileLocalization::GetOr(ITEM_PREFIX + std::to_string(id), MobileLocalization::Get("PDB_ITEM"));
        m_rewards.push_back({.type = ResourceType::BAZAR, .value = int64_t(id), .bazarItemName = std::move(name)});
        break;
      }
      case Step::kBingoResource:
        m_rewards.push_back({.type = ResourceType::BINGO,
                             .value = int64_t(step->bingo_resource().amount()),
                             .extraValue = step->bingo_resource().prize()});
        break;
      case Step::RESOURCE_NOT_SET:
        if (!step->GetReflection()->GetUnknownFields(*step).empty()) m_rewards.push_back({.type = ResourceType::NEWER});
        break;
    }
  }
}

void ProgressiveDailyBonusController::ShowDays() {
  for (size_t i = 0; i < m_rewards.size(); ++i) {
    const bool isClaimed = i < m_currentRewardIndex, isToday = i == m_currentRewardIndex;
    auto day = Shown(m_rewards[i], m_rewards);
    day[QStringLiteral("label")] = isClaimed ? Upper(MobileLocalization::Get("CLAIMED")) : DayText(i);
    day[QStringLiteral("state")] = QString::fromLatin1(isClaimed ? "claimed" : isToday ? "today" : "next");
    m_days.append(day);
  }
}

void ProgressiveDailyBonusController::SetUpCollect() {
  const auto bonus = Get<LiveOpsService>().GetProgressiveBonusData();
  const auto& timer = bonus->CollectButton ? bonus->CollectButton->behaviour().recurrent_timer()
                                           : liveops::api::RecurrentTimer::default_instance();
  m_canCollect = Today() && Get<LiveOpsService>().CountdownOf(timer).IsOver();
  m_canClose = !m_canCollect;
  if (m_canCollect)
    m_button = Upper(MobileLocalization::Get("COLLECT"));
  else
    CountDown();
}

engine::Routine ProgressiveDailyBonusController::CountDown() {
  const auto bonus = Get<LiveOpsService>().GetProgressiveBonusData();
  if (!bonus->CollectButton) co_return;
  const auto countdown = Get<LiveOpsService>().CountdownOf(bonus->CollectButton->behaviour().recurrent_timer());
  for (;;) {
    Set(m_button,
        QString::fromStdString(IntoTemplate(MobileLocalization::Get("NEXT_IN_TIME"), countdown.SecondsLeft())));
    co_await engine::Seconds(1);
  }
}

void ProgressiveDailyBonusController::BeginCollect() {
  if (!m_canCollect || m_isCollecting) return;
  Set(m_isCollecting, true);
  if (Today()->type == ResourceType::BAZAR && !HasGender())
    AskForGender();
  else
    Collect();
}

// Items are made for one or the other.
void ProgressiveDailyBonusController::AskForGender() {
  Get<core::UiBus>().On<shell::OnGenderPopUpClosed>(this, [this](const auto&) {
    Get<core::UiBus>().Off<shell::OnGenderPopUpClosed>(this);
    Set(m_isCollecting, HasGender());
    if (HasGender()) Collect();
  });
  Get<core::INavigationService>().LoadScene(core::SceneUtils::ChooseGenderScene);
}

void ProgressiveDailyBonusController::Collect() {
  qInfo("#### PDB: Collecting Progressive Daily Bonus");
  const auto bonus = Get<LiveOpsService>().GetProgressiveBonusData();
  if (!bonus) return BonusCollected({});
  if (Today()->type == ResourceType::ECONOMIC) {
    qInfo("#### PDB: Adding Chips To Balance");
    m_shownChips = Today()->value;
    Get<Purse>().Add(m_shownChips);
    Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::COLLECT_DAILY_BONUS);
  } else if (Today()->type != ResourceType::NEWER) {
    qInfo("#### PDB: Adding %s", Today()->type == ResourceType::BAZAR ? "Item To Bazar" : "Cards to Bingo");
  }
  Get<shell::SoundService>().Play(ClipType::BUTTON_CLICK);
  bonus->CollectBonus({this, [this](const liveops::OnSendCallbackResponse& answer) { BonusCollected(answer); }});
  LetGo();
}

// Nobody is held by a backend that doesn't answer.
engine::Routine ProgressiveDailyBonusController::LetGo() {
  co_await engine::RealSeconds(SecondsOfPatience);
  Set(m_canClose, true);
}

void ProgressiveDailyBonusController::BonusCollected(const liveops::OnSendCallbackResponse& answer) {
  if (answer) return ShowSecondStep();
  qWarning("#### PDB: OPSSS!! ALGO FUE MAL RECOLECTANDO EL BONUS");
  Get<TrueBalance>().TakeBack(m_shownChips, answer);
  KillMe();
}

void ProgressiveDailyBonusController::ShowSecondStep() {
  Get<shell::SoundService>().Play(ClipType::PRIZE_COLLECT);
  const auto& reward = *Today();
  m_today = Shown(reward, m_rewards);
  m_today[QStringLiteral("label")] = DayText(m_currentRewardIndex);
  m_today[QStringLiteral("isChips")] = reward.type == ResourceType::ECONOMIC;
  std::string text;
  switch (reward.type) {
    case ResourceType::ECONOMIC:
    case ResourceType::NEWER:
      text = MobileLocalization::Get("REMEMBER24");
      m_button = QString::fromStdString(MobileLocalization::Get("CONTINUE"));
      break;
    case ResourceType::BAZAR:
      text = MobileLocalization::Get("PDB_BAZAR_INFO");
      Replace(text, "[X]", reward.bazarItemName);
      m_button = QString::fromStdString(MobileLocalization::Get("PDB_EQUIP_IT"));
      break;
    case ResourceType::BINGO:
      text = MobileLocalization::Get("PDB_BINGO_INFO");
      Replace(text, "<X>", TwoDigits(reward.value));
      Replace(text, "<N>", TwoDigits(int64_t(reward.extraValue)));
      m_button = QString::fromStdString(MobileLocalization::Get("PDB_USE_IT"));
      break;
  }
  m_finalText = QString::fromStdString(text);
  m_canClose = true;
  m_canCollect = m_isCollecting = false;
  Set(m_isSecondStep, true);
}

// Reports the collect, then goes where the prize is used.
void ProgressiveDailyBonusController::Continue() {
  auto& bus = Get<core::UiBus>();
  bus.Send(OnProgressiveDailyBonusCollected());
  if (Today()->type == ResourceType::BAZAR)
    bus.Send(telemetry::DeepLinkEvents::OnInternalDeepLink{"veltrajuegos://link?open=bazar"});
  if (Today()->type == ResourceType::BINGO)
    bus.Send(telemetry::DeepLinkEvents::OnInternalDeepLink{"veltrajuegos://link?play=Bingo&subGame=Ballomar"});
  KillMe();
}

void ProgressiveDailyBonusController::KillMe() {
  if (m_isCollecting) {  // the prize is shown, and nobody has said that it is paid
    Get<TrueBalance>().Check();
    Get<DailyGifts>().SeeWhatIsLeft();
  }
  Get<shell::SoundService>().Play(ClipType::BUTTON_CLICK);
  Unload();
}

}  // namespace portal
