#pragma once
#include <map>
#include <string>

#include "localportal/klavion/klavion.h"

namespace localportal {

// Codes that bring chips, once for each account.
class Coupons {
 public:
  explicit Coupons(Portal& portal);

  std::map<std::string, int64_t> Chips = {{"FAIR-500", 500}};

  enum Result { Paid, Unknown, HadBefore };
  Result Redeem(int64_t account, const std::string& code);

 private:
  Database& m_database;
};

}  // namespace localportal
