#include "diagnostics/switches/in_app_debug_tools_configuration_handler.h"
#include "fuzz/reader.h"

namespace {

const Reader debugTools("debug-tools", [](const std::string& bytes) {
  ReadRecord<diagnostics::InAppDebugToolsConfiguration>(bytes);
  Get<diagnostics::InAppDebugToolsConfigurationHandler>().ReadConfiguration(bytes);
});

}  // namespace
