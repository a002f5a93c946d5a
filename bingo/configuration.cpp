#include "bingo/configuration.h"

#include "core/storage/player_pref_service.h"
#include "core/storage/player_pref_utils.h"
#include "engine/guard.h"
#include "engine/packed.h"

namespace bingo {

bool Configuration::Read(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const size_t comment = text.find("/*");
    const size_t end = comment == text.npos ? text.npos : text.find("*/", comment + 2);
    if (end == text.npos) break;
    plain += text.substr(0, comment);
    text.remove_prefix(end + 2);
  }
  plain += text;
  return core::FromJson(plain, *this);
}

std::string Configuration::Url() const {
  const auto& [server, engine, flavour] = std::tie(zentrel_sdk.gsconfig, zentrel_sdk.engine, zentrel_sdk.flavour);
  if (engine != "gameserver") return {};
  return flavour == "prod" ? server.prod_url : flavour == "dev" ? server.devel_url : server.pre_url;
}

Configuration Configuration::OfThisDevice() {
  auto& app = engine::App::Current();
  const bool isStaging = app.Get<core::PlayerPrefService>().GetInt(core::PlayerPrefUtils::EnvBingoChangedKey) != 0;
  const std::string name = isStaging ? "Configs/ZentrelConfigStaging.json" : "Configs/ZentrelConfig.json";
  Configuration configuration;
  if (!configuration.Read(engine::Packed::Read(name).Data))
    engine::ReportFault("Bingo", "The packed configuration is unreadable");
  return configuration;
}

}  // namespace bingo
