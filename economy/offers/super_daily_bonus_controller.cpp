#include "economy/offers/super_daily_bonus_controller.h"

#include <algorithm>
#include <random>

#include "core/event_bus.h"
#include "economy/store/store_purchaser.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "shell/notices/toast.h"
#include "shell/texts/numbers.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace economy {

using shell::ClipType;
using shell::operator""_text;
using telemetry::TriggerType;

namespace {

constexpr const char *TRIGGER_ANALYTICS = "BTN_buy_super_daily_bonus",
                     *SDB_ACTION_OPEN = "bonus.super_daily_bonus.open",
                     *SDB_ACTION_CLOSE = "bonus.super_daily_bonus.close";
constexpr const char* Music = "qrc:/sounds/carousel.wav";
constexpr double FIRST_SOUND_VOLUME = 70, VOLUME_MUSIC_BG = 0.3, SecondsToFade = 0.5;
constexpr double ROULETTE_DURATION = 6, AUDIO_SDB_SPINNING_DELAY = 0.75;
constexpr int ROULETTE_MIN_SPIN = 4, ROULETTE_MAX_SPIN = 6;  // the upper one is not reached

void TrackWheel(const char* action, TriggerType type) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(action, type);
}

// SKIN_SAINT_PATRICK: saint_patrick.
QString NameOfSkin(liveops::api::ShowSuperDailyBonus::Skin skin) {
  const auto name = QString::fromStdString(liveops::api::ShowSuperDailyBonus::Skin_Name(skin));
  return name.section(QLatin1Char('_'), 1).toLower();
}

}  // namespace

void SuperDailyBonusController::Awake() {
  ShowLater();
  m_canSpin = false;
  if (m_isForSale) TrackWheel(SDB_ACTION_OPEN, TriggerType::Automatic);
  if (!m_data || !m_data->WonPrize || (m_isForSale && m_data->PricePoint.product_id().empty())) return Unload();
  for (const auto& prize : m_data->PossiblePrizes) {
    m_numbers.push_back(prize.Value);
    m_prizes.append(QString::fromStdString(shell::ToQuantityFormatString(prize.Value)));
  }
  SetWheel(m_numbers, int(m_data->ShowRoulette->winner_position()));
  m_mostChips = *std::max_element(m_numbers.begin(), m_numbers.end());
  m_itsLastChance = m_data->ItsLastChance;
  if (m_data->EndsAt) EndLastChance(*m_data->EndsAt);
  m_skin = NameOfSkin(m_data->Skin);
  m_title = QString::fromStdString(shell::MobileLocalization::Get("SUPERDAILYBONUS_READY"));

  On("BTN_CloseOffer", [this] { Close(); });
  if (!m_isForSale) return Show();
  On("BTN_PaySpin", [this] { PayProcess(); });
  On("BTN_Spin", [this] { SpinRoulette(); });
  On("BTN_Collect", [this] { CollectReward(); });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const auto& result) { OnResult(result); });
  bus.On<portal::OnIAPProcessCancelled>(this, [this](const auto&) {
    if (m_isPaying) UnlockRoulette(false);
  });
  Get<StorePurchaser>().SetNewPack(m_data->PricePoint, {this, [this](const engine::Result<engine::Nothing>& answer) {
                                                          answer ? Appear() : Unload();
                                                        }});
}

void SuperDailyBonusController::Destroyed() {
  m_music.Stop();
  if (!m_isForSale) return;
  TrackWheel(SDB_ACTION_CLOSE, m_isByPlayer ? TriggerType::User : TriggerType::Automatic);
}

// It may stand open over midnight.
engine::Routine SuperDailyBonusController::EndLastChance(std::chrono::sys_seconds end) {
  co_await engine::RealSeconds(std::chrono::duration<double>(end - engine::Loop::Current().Utc()).count());
  Set(m_itsLastChance, false);
}

void SuperDailyBonusController::Appear() {
  auto& purchaser = Get<StorePurchaser>();
  const std::string& id = m_data->PricePoint.product_id();
  const auto* product = purchaser.GetPack(id);
  if (!product || !product->IsAvailable) return Unload();
  SetPrice(product->PriceText);
  purchaser.FetchProductPriceLocalized(id, {this, [this](const engine::Result<std::string>& price) {
                                              if (price) SetPrice(price.Data);
                                            }});
  Show();
  Get<shell::SoundService>().Play(ClipType::SDB_OPEN, false, FIRST_SOUND_VOLUME);
  if (Get<shell::SoundService>().Enabled()) m_music = Get<engine::Sound>().Play(Music, {.Volume = 0, .Loop = true});
  FadeMusic(VOLUME_MUSIC_BG);
}

void SuperDailyBonusController::FadeMusic(double to) {
  m_fading.Stop();
  m_fading = engine::Tween(SecondsToFade, m_musicVolume, to, [this](double volume) {
               m_musicVolume = volume;
               m_music.SetVolume(volume);
             }).Start(this);
}

void SuperDailyBonusController::PayProcess() {
  if (m_isPaying || m_credited || IsClosing()) return;
  m_canClose = false;
  Set(m_isPaying, true);
  m_claim = Get<portal::PurchaseRewards>().MakeClaim(m_data->PricePoint.product_id());
  Get<StorePurchaser>().BuyProductID(portal::ItemPricePoint(m_data->PricePoint, TRIGGER_ANALYTICS));
}

void SuperDailyBonusController::OnResult(const portal::OnIAPResult& result) {
  if (!m_isPaying) return;
  const std::string& id = m_data->PricePoint.product_id();
  const bool isThis = result.productId == id;
  if (!isThis && Get<StorePurchaser>().IsBuying(id)) return;  // of an earlier purchase
  if (!result.success || !isThis) return UnlockRoulette(result.success);
  m_credited = result.chips;
  // It stops on what was credited, even if another device has had the first prize meanwhile.
  const auto slice = std::find(m_numbers.begin(), m_numbers.end(), m_credited);
  if (slice != m_numbers.end() && m_credited != WonNumber()) SetWheel(m_numbers, int(slice - m_numbers.begin()));
  m_isPaying = false;
  Set(m_canSpin, true);
  Get<shell::SoundService>().Play(ClipType::SDB_PAY_DONE);
}

// The payment may have completed an earlier purchase instead, whose chips are shown by then.
void SuperDailyBonusController::UnlockRoulette(bool hasCredited) {
  m_claim.reset();
  m_canClose = true;
  Set(m_isPaying, false);
  const auto& purchaser = Get<StorePurchaser>();
  if (!hasCredited && !purchaser.IsPendingPurchase()) shell::Toast(purchaser.WhyNot(), false);
}

void SuperDailyBonusController::SpinRoulette() {
  if (!m_canSpin) return;
  std::random_device dice;
  SetManner({.Seconds = ROULETTE_DURATION,
             .Spins = std::uniform_int_distribution<int>(ROULETTE_MIN_SPIN, ROULETTE_MAX_SPIN - 1)(dice),
             .SpinClip = ClipType::SDB_SPIN,
             .WonClip = ClipType::SDB_CONGRATULATIONS});
  Spin();
  SoundSpinning();
}

engine::Routine SuperDailyBonusController::SoundSpinning() {
  co_await engine::Seconds(AUDIO_SDB_SPINNING_DELAY);
  Get<shell::SoundService>().Play(ClipType::SDB_SPINNING);
}

void SuperDailyBonusController::Stopped() {
  FadeMusic(0);
  Set(m_canCollect, true);
}

engine::Routine SuperDailyBonusController::CollectReward() {
  if (!m_canCollect) co_return;
  PourChips();
  Get<shell::SoundService>().Play(ClipType::SDB_COLLECT);
  Get<core::UiBus>().Send(
      portal::OnBalanceUpdated{.Balance = -m_credited, .IsDelta = true, .AnimDuration = float(COLLECT_DELAY)});
  co_await engine::Seconds(COLLECT_DELAY);
  Get<portal::TrueBalance>().Check();
  Unload();
}

void SuperDailyBonusController::Close() {
  if (!m_canClose || IsClosing()) return;
  m_isByPlayer = true;
  if (m_isForSale) TrackWheel(SDB_ACTION_CLOSE, TriggerType::User);
  FadeMusic(0);
  Unload();
}

}  // namespace economy
