#pragma once
#include <map>
#include <string>
#include <vector>

#include "localportal/portal.h"

namespace localportal {

// Slot games that another company plays on its own pages. There are none here, unless a story lists one.
class WebSlots {
 public:
  explicit WebSlots(Portal& portal) : m_portal(portal) {}

  // The company tells what a player has staked: that counts for their level, and a new one pays.
  void Stake(int64_t account, int64_t chips);

  struct Game {
    int Id = 0, GameId = 0;
    std::string Name;
    std::string Address;  // {0}: the player's token, {1}: "false", {2}: the language
  };
  std::vector<Game> Listed;
  std::map<std::string, int64_t> Tokens;  // the company's, and whose each is

 private:
  Portal& m_portal;
};

}  // namespace localportal
