#pragma once
#include <string>

#include "engine/latest.h"

namespace tables {

struct GameRecord;

// After a restart, a match that goes on without the player is offered at home, before anything else there. Its game's
// lobby would only say so once it is opened.
class WayBack : public engine::Service {
 public:
  WayBack();

  // Whether the player has said at home already that they want to return to this table.
  bool TakeWish(const std::string& table);

 private:
  void Wait();
  engine::Routine Offer();
  void Return(const GameRecord& game, const std::string& table);
  engine::Routine StayCalm(std::string scene);

  bool m_isDue = true;  // once for each sign-in
  engine::Latest m_offering, m_returning;
  std::string m_wish;
};

}  // namespace tables
