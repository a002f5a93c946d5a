#pragma once
#include <map>
#include <string>
#include <vector>

#include "rules/slots.h"

namespace localportal {

// A slot machine of packed/machines/: what it is called, and how it plays.
struct SlotMachine {
  int Id = 0;      // the lobby's, by which it is opened and played
  int GameId = 0;  // the portal's
  std::string Name;
  int OpenOnLevel = 0;
  std::string World, Host, Sign;  // pictures that make its tile
  rules::slots::Machine Rules;

  // Throws if the text tells no machine that could be played.
  static SlotMachine Read(const std::string& text);
  static const std::map<int, SlotMachine>& All();  // by their Id

  // For a mission a machine is listed a second time, under another Id. Null if there is none.
  static const SlotMachine* Listed(int id);
  int IdInMissions() const { return Id + ForMissions; }

 private:
  static constexpr int ForMissions = 10'000;
};

}  // namespace localportal
