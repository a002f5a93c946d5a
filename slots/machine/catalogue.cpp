#include "slots/machine/catalogue.h"

#include <nlohmann/json.hpp>
#include "content/asset_bundle_manager.h"

#include "slots/machine/config.h"

namespace slots {
namespace {

constexpr const char* ConfigBundle = "config";

struct MachinesList {
  std::string date;
  std::vector<std::string> machines;
  config::Ordered<std::string> names;  // old ones, and what they have become
  FIELDS(date, machines, names)
};

}  // namespace

engine::Routine Catalogue::Read() {
  if (!m_texts.empty()) co_return;
  auto& bundles = Get<content::AssetBundleManager>();
  const auto master = bundles.LoadAssetAsync(ConfigBundle, "# Slot Machines.json");
  co_await master;
  const auto json = core::ReadJson(master.GetAsset<std::string>());
  if (!json.is_object()) {
    qWarning("[SlotsMachineConfiguration] Unable to load configuration file from config bundle");
    co_return;
  }
  MachinesList list;
  config::Read(json, list);
  std::map<std::string, std::string> texts;  // all or none: others may read meanwhile, or it may end here
  for (const auto& name : list.machines) {
    const auto text = bundles.LoadAssetAsync(ConfigBundle, name + ".json");
    co_await text;
    if (text.Error().empty())
      texts.emplace(name, text.GetAsset<std::string>());
    else
      qWarning("[SlotsMachineConfiguration] Unable to load machine configuration file %s", name.c_str());
  }
  m_texts = std::move(texts);
  m_renamed = std::move(list.names);
  m_date = std::move(list.date);
}

std::string Catalogue::TextOf(const std::string& name) const {
  const auto found = m_texts.find(NameOf(name));
  return found == m_texts.end() ? std::string() : found->second;
}

std::string Catalogue::NameOf(std::string name) const {
  for (const auto& [before, now] : m_renamed)
    if (name == before) name = now;
  return name;
}

}  // namespace slots
