#include "portal/hud/hud_slots_view.h"

#include "core/event_bus.h"

namespace portal {
namespace {

constexpr double JackpotFade = 0.5;

// The slots' platform names a jackpot's type somewhere in its name.
QString TextKeyOfJackpot(const std::string& name) {
  for (const char* type : {"GRAND", "SUPER", "MEGA"})
    if (name.find(type) != name.npos) return QStringLiteral("JACKPOT_INFO_POPUP_%1_JACKPOT").arg(QLatin1String(type));
  return {};
}

}  // namespace

void HUDSlotsView::SetJackpots(std::vector<JackpotData> jackpots) {
  m_jackpots = std::move(jackpots);
  Set(m_hasJackpot, !m_jackpots.empty());
  // New amounts come all the time: each shows when its jackpot's turn comes.
  if (m_hasJackpot && !m_rotation.IsRunning()) m_rotation = RotateJackpots();
  if (m_hasJackpot || !m_rotation.IsRunning()) return;
  m_rotation.Stop();
  m_count.Stop();
}

engine::Routine HUDSlotsView::RotateJackpots() {
  for (size_t i = 0;; ++i) {
    const JackpotData jackpot = m_jackpots[i % m_jackpots.size()];
    Set(m_jackpotName, TextKeyOfJackpot(jackpot.Name));
    m_count = engine::Tween(
                  UPDATE_JACKPOT_INFO, std::max<int64_t>(0, jackpot.Amount - JACKPOT_ANIM_OFFSET), jackpot.Amount,
                  [this](int64_t amount) { Set(m_jackpotAmount, amount); }, engine::Ease::Linear)
                  .Start(this);
    Get<core::UiBus>().Send(OnAnimationJackpotUpdated{});
    Set(m_isJackpotShown, true);
    co_await engine::Seconds(UPDATE_JACKPOT_INFO - JackpotFade);
    Set(m_isJackpotShown, false);
    co_await engine::Seconds(JackpotFade);
  }
}

void HUDSlotsView::SetHourlyBonus(std::optional<int32_t> seconds) {
  if (std::exchange(m_isBonusJustCollected, false)) return;
  if (seconds && *seconds >= 0)
    CountDown(*seconds);
  else if (!m_isBonusReady && !m_bonusCountdown.IsCounting())
    CountDown(SLOTS_BONUS_TIME_DEFAULT);
}

void HUDSlotsView::HourlyBonusCollected() {
  m_isBonusJustCollected = true;
  CountDown(SLOTS_BONUS_TIME_DEFAULT);
}

void HUDSlotsView::SetOffer(const OnSlotsOfferTold& offer) {
  Set(m_hasOffer, offer.IsThere);
  if (!offer.IsThere || offer.Seconds <= 0) return m_offer.DeactivateCountdown();
  m_offer.ActivateCountdown(offer.Seconds, [this] { Set(m_hasOffer, false); });
}

void HUDSlotsView::SetChest(const OnSlotsChestTold& chest) {
  Set(m_hasChest, chest.IsThere);
  Set(m_chestAmount, chest.Chips);
  Set(m_isChestFull, chest.IsFull);
}

void HUDSlotsView::CountDown(int32_t seconds) {
  Set(m_isBonusReady, seconds == 0);
  if (m_isBonusReady) return m_bonusCountdown.DeactivateCountdown();
  m_bonusCountdown.ActivateCountdown(seconds, [this] { Set(m_isBonusReady, true); });
}

}  // namespace portal
