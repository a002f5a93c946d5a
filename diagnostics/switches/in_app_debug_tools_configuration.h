#pragma once
#include <string>
#include <vector>

#include "core/described.h"

namespace diagnostics {

// What is known of the app and whoever plays. The numbers may stand in the file, too.
enum class VariableToTest { IsProductionBuild, UserID, UserName, AdID, AppVersion, Platform, IsEditor };

struct InAppDebugToolsConfigurationCondition {
  std::string Variable;  // a name of VariableToTest, in any letter case
  std::string Value;     // likewise
  FIELDS(Variable, Value)

  // None if there is no such variable.
  std::optional<VariableToTest> Tests() const;
};

struct InAppDebugToolsConfigurationItem {
  std::string DebugFeatureID;
  std::vector<InAppDebugToolsConfigurationCondition> Conditions;  // all must hold
  FIELDS(DebugFeatureID, Conditions)
};

// The operators' file: which debug tools are open, and for whom.
struct InAppDebugToolsConfiguration {
  std::vector<InAppDebugToolsConfigurationItem> Items;
  FIELDS(Items)
};

}  // namespace diagnostics
