#pragma once
#include <functional>
#include <set>
#include <string>

#include "core/startup/debug_tools.h"
#include "diagnostics/switches/in_app_debug_tools_configuration.h"
#include "engine/signal.h"

namespace diagnostics {

// Knows which debug tools the operators have opened for whoever plays. It asks anew after each sign-in: what was open
// for one player closes for the next.
class InAppDebugToolsConfigurationHandler : public core::IDebugTools {
 public:
  static constexpr const char* ToolsScene = "DebugToolsScene";

  InAppDebugToolsConfigurationHandler();

  void Begin() override;
  void Fetch() override;
  bool AreReady() const override { return m_isReady; }

  bool IsOpen(const std::string& featureId) const { return m_open.contains(featureId); }
  // Tells at once if the feature is open, and from then on whenever it opens or closes.
  void AddListener(engine::Owner* owner, const std::string& featureId, std::function<void(bool isOpen)> callback);

  // What cannot be read opens nothing.
  void ReadConfiguration(const std::string& text);

 private:
  void ProcessConfiguration();
  bool TestConditions(const std::vector<InAppDebugToolsConfigurationCondition>& conditions) const;
  std::string ValueOf(VariableToTest variable) const;

  InAppDebugToolsConfiguration m_config;
  std::set<std::string> m_open;
  engine::Signal<const std::string&, bool> m_onChange;
  bool m_isReady = false;
  bool m_isSignedOut = false;
};

}  // namespace diagnostics
