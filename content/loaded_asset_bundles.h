#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/app.h"
#include "engine/bundles.h"

namespace content {

struct LoadedAssetBundle {
  engine::Bundle m_AssetBundle;
  int m_ReferencedCount = 1;
};

// The bundles that are open for the game that is played, by name: AssetsContentManager and AssetBundleManager open and
// close them here. Without a record a bundle is closed, whoever used it.
class LoadedAssetBundles : public engine::Service {
 public:
  LoadedAssetBundle* Find(const std::string& name) {
    const auto found = m_bundles.find(name);
    return found == m_bundles.end() ? nullptr : &found->second;
  }
  // One that is there already stays.
  void Add(const std::string& name, engine::Bundle bundle) { m_bundles.try_emplace(name, std::move(bundle)); }
  void Remove(const std::string& name) { m_bundles.erase(name); }
  void Clear() { m_bundles.clear(); }

 private:
  std::map<std::string, LoadedAssetBundle> m_bundles;
};

}  // namespace content
