#pragma once
#include <optional>
#include <string>
#include <vector>

#include "localportal/klavion/klavion.h"

namespace localportal {

// News that the slots' platform shows as pictures. There are none, unless a story lists one.
class SlotsNotices {
 public:
  explicit SlotsNotices(Portal&) {}

  struct Notice {
    std::string Name, Picture;                     // its path
    Klavion::Json More = Klavion::Json::object();  // of an offer: its layout, its packs and its minutes
  };
  std::vector<Notice> Listed;

  // A player's own jackpot, until they buy its pack.
  struct Chest {
    int64_t Chips = 0, Most = 0;
    std::string Pack;
  };
  std::optional<Chest> PersonalJackpot;
};

}  // namespace localportal
