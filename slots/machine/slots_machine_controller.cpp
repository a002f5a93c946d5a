#include "slots/machine/slots_machine_controller.h"

#include <algorithm>

#include "content/asset_bundle_manager.h"
#include "content/game_utils.h"
#include "core/event_bus.h"
#include "login/klavion/klavion_service.h"
#include "portal/events.h"
#include "portal/rewards/wheel/roulette_controller.h"
#include "shell/texts/text_table.h"

namespace slots {
namespace {

using engine::Answer, engine::Seconds;
using shell::operator""_text;

constexpr double SecondsOfWin = 1, SecondsOfLine = 1.2, SecondsOfNotice = 2, SecondsOfPrize = 3;

double Moment() { return engine::Loop::Current().PlayTime(); }

}  // namespace

void SlotsMachineController::Begin() {
  On("BTN_Spin", [this] { Touch(); });
  On("BTN_Less", [this] { m_play.Bet(-1), Show(); });
  On("BTN_More", [this] { m_play.Bet(+1), Show(); });
  Load();
}

// The platform's lobby knows the machine by another number, its look lies under its name.
engine::Routine SlotsMachineController::Load() {
  const auto broken = [this] { CloseGame("ERROR_LOAD_BUNDLE"_text, "POPUP_ERROR_TITLE"_text); };
  co_await Get<Platform>().Ready();
  ShowLoaded(0.2);
  const auto& lobby = Get<login::KlavionService>().LobbyResponse;
  const int wanted = Get<content::GameUtils>().AutoLoadMachineID;
  const auto games = lobby ? lobby->Games : std::vector<login::SlotsGame>();
  const auto game = std::ranges::find(games, wanted, &login::SlotsGame::GameId);
  if (game == games.end()) co_return broken();

  const auto told = co_await Answer<GetSlotMachineInfo::Answer>(
      [&](engine::Reply<GetSlotMachineInfo::Answer> reply) { m_play.Read(game->ID, std::move(reply)); });
  ShowLoaded(0.4);
  if (!told) co_return broken();
  const auto text = Get<content::AssetBundleManager>().LoadAssetAsync("config", game->Name + ".json");
  co_await text;
  const auto& strips = told.Data.ReelSymbols;
  const bool isRead = core::FromJson(text.GetAsset<std::string>(), m_look) && m_look.CanTurn();
  if (!isRead || int(strips.size()) != m_look.reelCount || std::ranges::any_of(strips, &std::vector<int32_t>::empty))
    co_return broken();
  ShowLoaded(0.6);
  const auto pictures = Get<content::AssetBundleManager>().LoadAssetBundle(m_look.assetBundle);
  co_await pictures;
  if (!pictures.Error().empty()) co_return broken();

  for (const auto& strip : strips) m_reels.emplace_back(strip, m_look.visibleSlots);
  m_shape = {{QStringLiteral("columns"), m_look.reelCount},
             {QStringLiteral("rows"), m_look.visibleSlots},
             {QStringLiteral("width"), m_look.slotWidth},
             {QStringLiteral("height"), m_look.slotHeight},
             {QStringLiteral("gap"), m_look.slotSeparation}};
  ShowReels();
  Show();
  TellReady(portal::GameIds::SlotsMachine);
  if (Now().FreeSpins) Touch();  // what was left behind goes on
}

const char* SlotsMachineController::ReasonToStay() const { return m_isPlaying ? "SLOTS_LEAVE"_text : nullptr; }

void SlotsMachineController::Touch() {
  if (m_isPlaying) return StopAtOnce();
  m_afterShop.Do(m_play.Stake(), [this] { m_round = Round(); });
}

// From the touch to the last of what there is to see. Free spins follow by themselves.
engine::Routine SlotsMachineController::Round() {
  m_isPlaying = true;
  do {
    m_lit.clear();
    m_won = 0;
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = m_play.Stake(), .IsDelta = true});
    m_turning = Turn();
    Show();
    const auto outcome = co_await Answer<SpinSlot::Answer>(
        [this](engine::Reply<SpinSlot::Answer> reply) { m_play.Spin(std::move(reply)); });
    if (!outcome || !Fits(outcome.Data)) {
      co_await Recover();
      co_return;
    }
    StopOn(outcome.Data);
    co_await *m_turning;
    co_await PresentWins(outcome.Data);
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = Now().Chips});
    m_lines = outcome.Data.LineWins;
  } while (Now().FreeSpins > 0);
  m_isPlaying = false;
  Show();
  // Line after line until the next touch, which ends this.
  while (m_lines.size() > 1)
    for (const auto& line : m_lines) {
      Light({line});
      co_await Seconds(SecondsOfLine);
    }
}

// One thing after another. What a machine adds to a round has its line here.
engine::Routine SlotsMachineController::PresentWins(SpinSlot::Answer told) {
  if (const auto& wheel = told.WheelOfFortuneResponse) {
    auto prizes = wheel->AvailableValues;
    for (auto& prize : prizes) prize *= wheel->BetMultiplier;
    co_await ShowOver<portal::RouletteController>(
        "RouletteScene", {.Title = "SLOTS_WHEEL", .Numbers = prizes, .WinnerIndex = wheel->SelectedIndex});
  }
  Set(m_won, told.TotalWinAmount);
  if (!told.LineWins.empty()) {
    Light(told.LineWins);
    co_await Seconds(SecondsOfWin);
  }
  if (told.IsMegaWin) co_await Notice("MEGA", told.TotalWinAmount, SecondsOfPrize);
  if (told.IsBigWin) co_await Notice("BIG", told.TotalWinAmount, SecondsOfPrize);
  if (told.FreeSpinsWon) co_await Notice("FREE", told.FreeSpinsWon, SecondsOfNotice);
}

engine::Routine SlotsMachineController::Notice(const char* what, int64_t number, double seconds) {
  m_noticed = number;
  Set(m_notice, what);
  co_await Seconds(seconds);
  Set(m_notice, "");
}

// No outcome, or one that doesn't fit: the reels stop on what they showed.
engine::Routine SlotsMachineController::Recover() {
  for (auto& reel : m_reels) reel.Stop(Moment(), m_look.speedConfiguration, reel.Before());
  co_await *m_turning;
  // While a spin is in doubt, its stake stays away.
  if (!m_play.IsInDoubt()) Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = Now().Chips});
  m_isPlaying = false;
  Show();
  if (m_play.IsInDoubt()) co_await Notice("LOST", 0, SecondsOfNotice);
}

// Until they have been stopped and rest. Who waits for the next frame keeps the screen awake, also in a long series
// that nobody touches.
engine::Routine SlotsMachineController::Turn() {
  m_started = Moment();
  m_results.clear();
  for (auto& reel : m_reels) reel.Start(m_started, m_look.speedConfiguration);
  while (IsTurning()) {
    ShowReels();
    co_await engine::NextFrame();
  }
  ShowReels();
}

bool SlotsMachineController::Fits(const SpinSlot::Answer& told) const {
  return told.ResultMatrix.size() == m_reels.size() * size_t(m_look.visibleSlots);
}

// From left to right; a reel that may complete something takes longer.
void SlotsMachineController::StopOn(const SpinSlot::Answer& told) {
  const auto& speed = m_look.speedConfiguration;
  double at = std::max(Moment(), m_started + speed.waitUntilStop), delay = speed.stopDelayBetweenReels;
  ReelSpeed here = speed;
  for (size_t reel = 0; reel < m_reels.size(); ++reel) {
    auto& result = m_results.emplace_back();
    for (int row = 0; row < m_look.visibleSlots; ++row)
      result.push_back(told.ResultMatrix[size_t(row) * m_reels.size() + reel]);
    if (reel < told.ReelsBuildupData.size() && told.ReelsBuildupData[reel].DoWinChanceAnimation)
      at += speed.buildUpDuration;
    here.spinStopDuration = speed.spinStopDuration * (1 + (speed.stopDurationIncrement - 1) * double(reel));
    m_reels[reel].Stop(at, here, result);
    at += std::exchange(delay, delay * speed.delayBetweenReelsIncrement);
  }
}

void SlotsMachineController::StopAtOnce() {
  ReelSpeed speed = m_look.speedConfiguration;
  speed.spinStopDuration = 0.1;
  for (size_t reel = 0; reel < m_results.size(); ++reel) m_reels[reel].Stop(Moment(), speed, m_results[reel]);
}

bool SlotsMachineController::IsTurning() const {
  return std::ranges::any_of(m_reels, [](const Reel& reel) { return reel.RestsAt() > Moment(); });
}

void SlotsMachineController::ShowReels() {
  m_shownReels.clear();
  for (const auto& reel : m_reels) {
    const double place = reel.PlaceAt(Moment());
    const auto lowest = int64_t(std::floor(place));
    QVariantList cells;
    for (int row = m_look.visibleSlots; row >= 0; --row) cells.append(PictureOf(reel.SymbolOn(lowest + row)));
    m_shownReels.append(
        QVariantMap{{QStringLiteral("cells"), cells}, {QStringLiteral("sunk"), place - double(lowest)}});
  }
  Q_EMIT turned();
}

QString SlotsMachineController::PictureOf(int symbol) const {
  const auto picture = m_look.symbols.find(std::to_string(symbol));
  const auto bundle = Get<engine::Bundles>().Find(m_look.assetBundle);
  if (picture == m_look.symbols.end() || !bundle.IsOpen()) return {};
  return QString::fromStdString(bundle.Url(picture->second));
}

void SlotsMachineController::Light(const std::vector<SpinSlot::Answer::Line>& lines) {
  m_lit.clear();
  for (const auto& line : lines)
    for (const auto& cell : line.WinningSymbolsIndices) m_lit.append(cell.Row * m_look.reelCount + cell.Reel);
  Q_EMIT changed();
}

void SlotsMachineController::Show() {
  m_freeSpins = Now().FreeSpins;
  const SpinSlot next = m_play.Next();
  m_stake = next.amount * next.lines;
  Q_EMIT changed();
}

}  // namespace slots
