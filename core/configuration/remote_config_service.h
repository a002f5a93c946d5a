#pragma once
#include <concepts>
#include <map>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "engine/reply.h"

namespace core {

// On the "f7n" bus: the operators' settings are there, or have changed.
struct OnRemoteConfigFetched {};

enum class RemoteConfigEnvironments { development = 0, production = 1 };

// Settings that the operators change without a new release: switches, times, small records. They are fetched at the
// start and after each sign-in; until then, and where there is none, each is what the caller says.
class RemoteConfigService : public engine::Service {
 public:
  RemoteConfigService();

  bool IsInitialized() const { return m_isInitialized; }
  RemoteConfigEnvironments Enviroment() const { return m_environment; }

  // The new settings stand when the answer comes; a failure leaves the old ones.
  void FetchRemoteConfigs(engine::Reply<engine::Nothing> onCompleted = {});
  void SignIn(const std::string& userId);

  // A text, a flag, a number or a record that lists its FIELDS.
  template <class Value>
  Value GetConfig(const std::string& key, Value defaultValue) const {
    const auto found = m_config.find(key);
    if (found == m_config.end()) return defaultValue;
    if constexpr (std::same_as<Value, bool>)
      return ReadFlag(found->second, defaultValue);
    else if constexpr (std::same_as<Value, std::string>)
      return found->second;
    else if (Value value = defaultValue; FromJson(found->second, value))
      return value;
    return defaultValue;
  }
  std::string GetConfig(const std::string& key, const char* defaultValue) const {
    return GetConfig(key, std::string(defaultValue));
  }
  // All of them, as rich text for the debug tools.
  std::string GetConfigListAsString() const;

 private:
  static bool ReadFlag(const std::string& text, bool otherwise);
  void Take(const Json& values);

  std::map<std::string, std::string> m_config;  // each as the text of its JSON
  RemoteConfigEnvironments m_environment = RemoteConfigEnvironments::development;
  bool m_isInitialized = false;
  int m_fetches = 0, m_taken = 0;
};

}  // namespace core
