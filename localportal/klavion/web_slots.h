#pragma once
#include <map>
#include <string>
#include <vector>

#include "localportal/portal.h"

namespace localportal {

// Slot games that another company plays on its own pages. There is one here, for testers; a story may list others.
class WebSlots {
 public:
  explicit WebSlots(Portal& portal);

  // The company tells what a player has staked: that counts for their level, and a new one pays.
  void Stake(int64_t account, int64_t chips);

  struct Game {
    int Id = 0, GameId = 0;
    std::string Name;
    std::string Address;    // {0}: the player's token, {1}: "false", {2}: the language
    std::string Only = {};  // the one player who sees it; empty: all
  };
  std::vector<Game> Listed;
  std::map<std::string, int64_t> Tokens;  // the company's, and whose each is

 private:
  Portal& m_portal;
};

}  // namespace localportal
