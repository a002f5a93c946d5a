#pragma once
#include <string>
#include <vector>

#include "slots/platform/lobby_calls.h"

namespace slots {

// A place among the best players, as it is shown.
struct Ranked {
  int32_t place = 0;
  std::string name, picture;
  int32_t level = 0;
  bool isMine = false, canGetGift = false;
  std::string id;
  FIELDS(place, name, picture, level, isMine, canGetGift, id)
};

// The highest level first; those alike stay in the platform's order.
std::vector<Ranked> Ranking(std::vector<Friend> players);

}  // namespace slots
