#pragma once
#include "engine/latest.h"

namespace social {

// Brings the friends' activity beside the home lobby while live-ops says that there is one, and looks every five
// minutes whether it still does.
class PresenceOpener : public engine::Service {
 public:
  static constexpr double LIVEOPS_CHECK_TIME = 300;

  PresenceOpener();

 private:
  engine::Routine Check();
  void Apply(bool isWanted);

  engine::Latest m_checking;
};

}  // namespace social
