#include "slots/bar/slots_sheets.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "portal/events.h"
#include "portal/hud/hud_slots_view.h"
#include "shell/for_qml.h"
#include "shell/toolkit/player/player_name.h"
#include "slots/bar/jackpots.h"
#include "slots/bar/slots_winner_controller.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/platform/account.h"

namespace slots {
namespace {

struct WinnerShown {
  std::string name;
  int64_t chips = 0;
  std::string picture;
  FIELDS(name, chips, picture)
};

// Who has none yet is shown the first.
int StarsNow() { return std::max(1, engine::App::Current().Get<Account>().Vip().CurrentLevelOrdinal); }

}  // namespace

void SlotsSheetController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  Get<Account>().OnChanged.Add(this, [this] { Read(); });
  Read();
}

void SlotsLevelSheetController::Read() {
  const auto& account = Get<Account>();
  const auto& user = Get<login::KlavionService>().AccountResponse;
  if (!user) return;
  m_level = account.Level();
  m_missing = qlonglong(std::max(0.0, user->NextXP - user->CurrentXP));
  m_nextBonus = qlonglong(user->NextLevelUpBonusAmount);
  m_timerBonus = account.TimerBonusAmount();
  m_mostOnLine = user->MaxLineBetAmount;
  const auto& levels = account.Configuration().VIPLevels;
  const size_t star = size_t(StarsNow()) - 1;
  m_multiplier = star < levels.size() ? std::max(1.0, levels[star].LevelMultiplier) : 1;
  Q_EMIT changed();
}

// The bar goes on to the next jackpot while the sheet is open, and takes it along. Both count the same number.
void SlotsJackpotSheetController::Awake() {
  SlotsSheetController::Awake();
  Get<core::UiBus>().On<portal::OnAnimationJackpotUpdated>(this, [this](const auto&) { Read(); });
  const auto* bar = Get<engine::Scenes>().FindComponent<portal::HUDSlotsView>();
  if (!bar) return;
  connect(bar, &engine::Component::changed, this, [this, bar] {
    const qlonglong chips = bar->property("jackpotAmount").toLongLong();
    if (std::exchange(m_chips, chips) != chips) Q_EMIT counted();
  });
}

void SlotsJackpotSheetController::Read() {
  const auto* bar = Get<engine::Scenes>().FindComponent<portal::HUDSlotsView>();
  const std::string shown = bar ? bar->property("jackpotName").toString().toStdString() : std::string();
  const auto& jackpots = Get<Jackpots>().Now();
  auto jackpot = std::ranges::find(jackpots, shown, TextKeyOf);
  if (jackpot == jackpots.end()) jackpot = jackpots.begin();
  if (jackpot == jackpots.end()) return;
  std::vector<WinnerShown> winners;
  for (const auto& one : jackpot->LastWinners)
    if (winners.size() < WinnersShown) winners.push_back({shell::PlayerName(one.Name), one.WinAmount, one.PictureUrl});
  m_title = QString::fromStdString(TextKeyOf(*jackpot));
  m_chips = bar ? bar->property("jackpotAmount").toLongLong() : jackpot->CurrentAmount;
  if (jackpot->IsJackpotHot && !m_isHot) Get<LobbySounds>().Play("6_Jackpot_Hot");
  m_isHot = jackpot->IsJackpotHot;
  m_winners = shell::ForQml(winners);
  Q_EMIT counted();
  Q_EMIT changed();
}

void SlotsStarsController::Awake() {
  SlotsSheetController::Awake();
  Get<Account>().RefreshStars();  // points come with each spin
}

void SlotsStarsController::Read() {
  const auto& account = Get<Account>();
  const auto& levels = account.Configuration().VIPLevels;
  m_stars = StarsNow();
  m_multipliers.clear();
  for (const auto& level : levels) m_multipliers.append(level.LevelMultiplier);
  m_points = qlonglong(account.Vip().CurrentLoyaltyPoints);
  m_needed = m_stars < int(levels.size()) ? qlonglong(account.Vip().NextLevelRequiredLP) : 0;
  Q_EMIT changed();
}

}  // namespace slots
