#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace localportal {

class Portal;

// Where players can live, from packed/profile/places.json. Countries go by their two letters; provinces and cities by
// numbers that follow from their names, so that the file can be edited freely.
class Places {
 public:
  explicit Places(Portal&);

  // The country's name by language.
  std::map<std::string, std::string> Country(const std::string& id) const;
  std::map<uint32_t, std::string> Provinces(const std::string& country) const;
  std::map<int32_t, std::string> Cities(const std::string& country, uint32_t province) const;

 private:
  struct Province {
    std::string Name;
    std::map<int32_t, std::string> Cities;
  };
  struct Land {
    std::map<std::string, std::string> Names;
    std::map<uint32_t, Province> Provinces;
  };
  std::map<std::string, Land> m_lands;
};

}  // namespace localportal
