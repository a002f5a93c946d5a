#pragma once
#include <string>
#include <vector>

#include "engine/app.h"
#include "telemetry/triggers/auto_play.h"

namespace telemetry {

// A slot machine as the slots lobby lists it.
struct SlotsGamesEntry {
  int GameId = 0;
  std::string Name;
  bool IsOpen = false;
  int OpenOnLevel = 0;
};

// Knows the slot machines by the names under which they are tracked, and takes down each bet on one: the machines
// tell it of spins, and it tells who made them. Free spins are no bets.
class SlotsActionTriggerer : public engine::Service {
 public:
  SlotsActionTriggerer();

  void SetLobby(std::vector<SlotsGamesEntry> games) { m_games = std::move(games); }
  const std::vector<SlotsGamesEntry>& Games() const { return m_games; }
  // "Golden Pharaoh" is "goldenpharaoh"; "undefined" if the lobby doesn't list the machine.
  std::string GetSlotsMachineName(const std::string& internalId) const;
  // The player's level from which it is open; -1 if the lobby doesn't list it.
  int GetSlotLevelUnlocked(const std::string& internalId) const;
  void UnLockMachine(int id);

  // The machine that is being played; empty once it is closed.
  void SetSlotOpened(const std::string& internalId) { m_currentSlotInternalId = internalId; }
  void SpinStart();
  void AutoSpinToggle();
  void SetFreeSpins(bool isFreeSpins) { m_isFreeSpins = isFreeSpins; }

 private:
  const SlotsGamesEntry* Find(const std::string& internalId) const;
  void Reset();

  std::vector<SlotsGamesEntry> m_games;
  std::string m_currentSlotInternalId;
  AutoPlay m_autoSpin;
  bool m_isFreeSpins = false;
};

}  // namespace telemetry
