#include "localportal/people/sayings.h"

#include <nlohmann/json.hpp>

#include "engine/packed.h"
#include "localportal/people/residents.h"

namespace localportal {

Sayings::Sayings(Portal& portal) : m_portal(portal) {
  const auto file = engine::Packed::ReadJson("people/sayings.json");
  if (!file) throw std::runtime_error("sayings.json: " + file.Error);
  file.Data.get_to(m_sayings);
}

std::string Sayings::One(const std::string& occasion, const std::string& language) {
  const auto& known = m_sayings.at(occasion);
  const auto& sayings = known.contains(language) ? known.at(language) : known.at("en");
  return sayings.at(m_portal.Get<Residents>().Below(sayings.size()));
}

}  // namespace localportal
