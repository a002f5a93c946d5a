#pragma once
#include <string>

#include "engine/app.h"

namespace telemetry {

// A player's stay in a game. The statistics hear of it when it begins and when it ends: whoever knows how long that is
// holds one.
class Visit : private engine::Piece {
 public:
  explicit Visit(std::string gameId);
  ~Visit();

 private:
  template <class Event>
  void Tell() const;

  const std::string m_gameId;
  bool m_hasQuit = false;
};

}  // namespace telemetry
