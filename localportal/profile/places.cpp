/*
 * Reads the countries with their provinces and cities from a packed JSON file once, in the
 * constructor, and answers look-ups from memory afterwards. Provinces and cities get their numbers
 * by hashing the path of names that leads to them. Whatever isn't found gives an empty map, and
 * results are copies, so callers can keep them.
 */
#include "localportal/profile/places.h"

#include <nlohmann/json.hpp>

#include "engine/packed.h"

namespace localportal {
namespace {

// Always the same for the same name, and never 0, which means none.
int32_t NumberOf(const std::string& name) {
  // FNV-1a: unsigned overflow wraps and is part of the hash. The mask drops the top bit, so that
  // the number is positive as an int32_t as well.
  uint32_t hash = 2166136261;
  for (const unsigned char byte : name) hash = (hash ^ byte) * 16777619;
  return std::max(1, int32_t(hash & 0x7fffffff));
}

}  // namespace

Places::Places(Portal&) {
  const auto file = engine::Packed::ReadJson("profile/places.json");
  if (!file) throw std::runtime_error("places.json: " + file.Error);
  for (const auto& [id, country] : file.Data.items()) {
    Land& land = m_lands[id];
    country.at("names").get_to(land.Names);
    for (const auto& [name, cities] : country.at("provinces").items()) {
      const std::string path = id + "/" + name;
      // With the country in the path, provinces of the same name in two countries get different
      // paths, and so do cities.
      Province& province = land.Provinces[uint32_t(NumberOf(path))];
      province.Name = name;
      for (const std::string city : cities) province.Cities[NumberOf(path + "/" + city)] = city;
    }
  }
}

std::map<std::string, std::string> Places::Country(const std::string& id) const {
  const auto land = m_lands.find(id);
  return land == m_lands.end() ? std::map<std::string, std::string>() : land->second.Names;
}

std::map<uint32_t, std::string> Places::Provinces(const std::string& country) const {
  std::map<uint32_t, std::string> names;
  if (const auto land = m_lands.find(country); land != m_lands.end())
    for (const auto& [id, province] : land->second.Provinces) names[id] = province.Name;
  return names;
}

std::map<int32_t, std::string> Places::Cities(const std::string& country, uint32_t province) const {
  const auto land = m_lands.find(country);
  if (land == m_lands.end()) return {};
  const auto found = land->second.Provinces.find(province);
  return found == land->second.Provinces.end() ? std::map<int32_t, std::string>() : found->second.Cities;
}

}  // namespace localportal
