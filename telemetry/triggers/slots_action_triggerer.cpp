/*
 * Sends a bet action for each spin that isn't free, naming the machine by its lobby entry and
 * letting AutoPlay say which button or cause it had. Loading or unloading a slots scene switches
 * auto spin and free spins off, so neither carries over to the next machine; the lobby's list and
 * the opened id stay.
 */
#include "telemetry/triggers/slots_action_triggerer.h"

#include <QtCore/QString>

#include "engine/scenes.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace telemetry {
namespace {

constexpr const char* SPIN_BUTTON_NAME = "BTN_Spin";
constexpr const char* AUTO_SPIN_BUTTON_NAME = "BTN_AutoSpin";

bool IsSlots(const std::string& scene) { return scene == "SlotsMobile" || scene == "SlotsWebView"; }

}  // namespace

SlotsActionTriggerer::SlotsActionTriggerer() {
  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](engine::Scene& scene) {
    if (IsSlots(scene.Name())) Reset();
  });
  scenes.OnUnloaded(this, [this](const std::string& scene) {
    if (IsSlots(scene)) Reset();
  });
}

void SlotsActionTriggerer::Reset() {
  m_autoSpin.SwitchOff();
  m_isFreeSpins = false;
}

const SlotsGamesEntry* SlotsActionTriggerer::Find(const std::string& internalId) const {
  // The ids are compared as text: "7" finds GameId 7, "07" doesn't.
  for (const auto& game : m_games)
    if (std::to_string(game.GameId) == internalId) return &game;
  return nullptr;
}

std::string SlotsActionTriggerer::GetSlotsMachineName(const std::string& internalId) const {
  const auto* game = Find(internalId);
  if (!game) return "undefined";
  // White space of any kind goes from the ends, but inside the name only plain spaces do.
  return QString::fromStdString(game->Name).trimmed().toLower().remove(u' ').toStdString();
}

int SlotsActionTriggerer::GetSlotLevelUnlocked(const std::string& internalId) const {
  const auto* game = Find(internalId);
  return game ? game->OpenOnLevel : -1;
}

void SlotsActionTriggerer::UnLockMachine(int id) {
  for (auto& game : m_games)
    if (game.GameId == id) game.IsOpen = true;
}

void SlotsActionTriggerer::SpinStart() {
  // Leaving before NextBet keeps a free spin from using up the first auto bet, which counts as the
  // player's.
  if (m_isFreeSpins) return;
  const auto bet = m_autoSpin.NextBet(SPIN_BUTTON_NAME, AUTO_SPIN_BUTTON_NAME);
  Get<ActionTriggersTracker>().TrackTriggerWithManualSource(
      "game.slots." + GetSlotsMachineName(m_currentSlotInternalId) + ".bet", bet.Source, bet.Type);
}

void SlotsActionTriggerer::AutoSpinToggle() {
  if (m_autoSpin.IsOn())
    m_autoSpin.SwitchOff();
  else
    m_autoSpin.SwitchOn();
}

}  // namespace telemetry
