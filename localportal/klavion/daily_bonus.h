#pragma once
#include "localportal/klavion/klavion.h"

namespace localportal {

// The slots' own bonus for each day in a row. Players have the portal's calendar, so only a story offers this one.
class SlotsDailyBonus {
 public:
  explicit SlotsDailyBonus(Portal& portal);

  void Offer(int64_t account, int64_t day, int64_t chips);
  Klavion::Json Tell(int64_t account);
  // Its chips; 0 if there is none.
  int64_t Take(int64_t account);

 private:
  Database& m_database;
};

}  // namespace localportal
