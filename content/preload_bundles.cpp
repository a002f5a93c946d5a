#include "content/preload_bundles.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "content/assets_content_manager.h"
#include "engine/packed.h"

namespace content {

PreloadBundles::PreloadBundles() { core::FromJson(engine::Packed::Read("PreloadBundles.json").Data, *this); }

bool PreloadBundles::IsBundlePreloaded(const std::string& name) const {
  return std::find(bundleNames.begin(), bundleNames.end(), name) != bundleNames.end();
}

void PreloadBundles::Load(engine::Reply<engine::Nothing> reply) {
  const auto left = std::make_shared<size_t>(bundleNames.size());
  if (*left == 0) return reply.Succeed({});
  m_open.clear();
  for (const auto& name : bundleNames) {
    qInfo("[PreloadBundles] Preloading AssetBundle: '%s'", name.c_str());
    Get<AssetsContentManager>().OpenPackaged(name, {this, [this, name, left, reply](const auto& bundle) {
                                                      if (bundle)
                                                        m_open.push_back(bundle.Data);
                                                      else
                                                        qWarning("[PreloadBundles] Couldn't load '%s': %s",
                                                                 name.c_str(), bundle.Error.c_str());
                                                      if (--*left == 0) reply.Succeed({});
                                                    }});
  }
}

}  // namespace content
