#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/bundles.h"
#include "engine/reply.h"

namespace content {

// The bundles packed with the app that are open for as long as it runs, listed in PreloadBundles.json.
class PreloadBundles : public engine::Service {
 public:
  PreloadBundles();

  const std::vector<std::string>& BundleNames() const { return bundleNames; }
  bool IsBundlePreloaded(const std::string& name) const;

  // Opens them all. One that cannot be opened is left out with a warning: the app starts without it.
  void Load(engine::Reply<engine::Nothing> reply);

  std::vector<std::string> bundleNames;
  FIELDS(bundleNames)

 private:
  std::vector<engine::Bundle> m_open;
};

}  // namespace content
