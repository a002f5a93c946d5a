/*
 * Turns the text of a condition's variable into the enum.
 */
#include "diagnostics/switches/in_app_debug_tools_configuration.h"

namespace diagnostics {

std::optional<VariableToTest> InAppDebugToolsConfigurationCondition::Tests() const {
  // Stands in the order of VariableToTest, as the index is cast to it: " AdID " and "3" both give
  // AdID.
  static constexpr const char* names[] = {"isproductionbuild", "userid",   "username", "adid",
                                          "appversion",        "platform", "iseditor"};
  const QString wanted = QString::fromStdString(Variable).trimmed().toLower();
  for (int i = 0; i < int(std::size(names)); ++i)
    if (wanted == QLatin1String(names[i]) || wanted == QString::number(i)) return VariableToTest(i);
  return std::nullopt;
}

}  // namespace diagnostics
