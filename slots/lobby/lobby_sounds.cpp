#include "slots/lobby/lobby_sounds.h"

#include "content/asset_bundle_manager.h"
#include "engine/bundles.h"
#include "engine/sound.h"

namespace slots {
namespace {
constexpr const char* SoundsBundle = "lobbysounds";
}

LobbySounds::LobbySounds() { Get<content::AssetBundleManager>().LoadAssetBundle(SoundsBundle); }

void LobbySounds::Play(const std::string& clip) const {
  const std::string address = Get<engine::Bundles>().Find(SoundsBundle).Url(clip + ".wav");
  if (!address.empty()) Get<engine::Sound>().Play(address);
}

}  // namespace slots
