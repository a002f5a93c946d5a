#pragma once
#include <map>
#include <string>
#include <vector>

#include "localportal/portal.h"

namespace localportal {

// What residents say, from packed/people/sayings.json: by occasion, in the language of whoever they speak to.
//   portal.Get<Sayings>().One("hello", player.Language)
class Sayings {
 public:
  explicit Sayings(Portal& portal);
  std::string One(const std::string& occasion, const std::string& language);

 private:
  Portal& m_portal;
  std::map<std::string, std::map<std::string, std::vector<std::string>>> m_sayings;
};

}  // namespace localportal
