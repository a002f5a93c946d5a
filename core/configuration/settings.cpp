#include "core/configuration/settings.h"

#include "core/configuration/f7n_config_object.h"
#include "engine/app.h"
#include "engine/packed.h"

namespace core {

bool AddSettings(Settings& known, std::string_view json) {
  std::map<std::string, std::string> values;
  if (!FromJson(json, values)) return false;
  std::erase_if(values, [](const auto& setting) { return setting.second.empty(); });
  known.insert(values.begin(), values.end());
  return true;
}

void AddPackedSettings(Settings& known) {
  AddSettings(known, engine::Packed::Read("Configs/Settings.json").Data);
  F7NConfigObject config;
  FromJson(engine::Packed::Read("Configs/F7NConfig.json").Data, config);
  known.insert({{"app-id", config.packageName}, {"app-version", config.versionAndroid}});
}

std::string OwnAddress(std::string address) {
  const std::string server = engine::App::Current().Setting("web");
  const size_t scheme = address.find("://");
  if (!server.empty() && scheme != address.npos)
    address.replace(0, std::min(address.find('/', scheme + 3), address.size()), server);
  return address;
}

}  // namespace core
