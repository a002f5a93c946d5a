#pragma once
#include <string>
#include <vector>

#include "localportal/portal.h"

namespace localportal {

// News that the slots' platform shows as pictures. There are none, unless a story lists one.
class SlotsNotices {
 public:
  explicit SlotsNotices(Portal&) {}

  struct Notice {
    std::string Name, Picture;  // its path
  };
  std::vector<Notice> Listed;
};

}  // namespace localportal
