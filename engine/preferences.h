#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/app.h"
#include "engine/result.h"

namespace engine {

// What the app remembers on this device, by name. Values are at hand at once and reach the disk with Save,
// when the app is paused and when it ends. Nothing secret belongs here: that is for Secrets.
class Preferences : public Service {
 public:
  using Value = std::variant<bool, int64_t, double, std::string>;

  Preferences();
  ~Preferences() override;

  bool Has(const std::string& name) const { return m_values.contains(name); }
  // The value if there is one that can be read as this type; a number also reads from its text, and the other
  // way round, always in the form with a point.
  int64_t GetInt(const std::string& name, int64_t otherwise = 0) const;
  double GetFloat(const std::string& name, double otherwise = 0) const;
  std::string GetString(const std::string& name, std::string otherwise = {}) const;
  bool GetBool(const std::string& name, bool otherwise = false) const;

  void SetInt(const std::string& name, int64_t value) { Set(name, value); }
  void SetFloat(const std::string& name, double value) { Set(name, value); }
  void SetString(const std::string& name, std::string value) { Set(name, std::move(value)); }
  void SetBool(const std::string& name, bool value) { Set(name, value); }

  void Delete(const std::string& name);
  void DeleteAll();
  std::vector<std::string> Keys() const;

  // Writes what has changed. A failure, for example a full disk, leaves the old file whole, and the changes
  // in memory for the next time.
  Result<Nothing> Save();

 private:
  void Set(const std::string& name, Value value);
  void Read();

  std::map<std::string, Value> m_values;
  bool m_hasChanged = false;
  bool m_wasDamaged = false;
};

}  // namespace engine
