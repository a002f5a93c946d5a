/*
 * Gives each screen part its own coroutine, which waits for the part's bundle before it spawns the
 * item. Load shares one counter among the replies of its parts, and the reply that brings it to
 * zero sends the event.
 */
#include "content/asset_bundles_instantiator.h"

#include "content/asset_bundle_manager.h"
#include "core/event_bus.h"
#include "engine/scenes.h"

namespace content {

void AssetBundlesInstantiator::Load(std::vector<BundleInfo> parts, std::string identifier) {
  // An empty list makes no replies, so no event follows.
  const auto left = std::make_shared<size_t>(parts.size());
  for (const auto& part : parts)
    LoadAndInstantiateBundle(part, {this, [left, identifier](const engine::Result<QQuickItem*>&) {
                                      // The result is ignored on purpose of the count: a failed
                                      // part lowers it like one that stands.
                                      if (--*left == 0) Get<core::UiBus>().Send(OnAssetBundlesLoaded{identifier});
                                    }});
}

void AssetBundlesInstantiator::LoadAndInstantiateBundle(const BundleInfo& part, engine::Reply<QQuickItem*> reply) {
  // "hall" becomes "hall.mobile", while "hall.mobile" stays as it is. An empty id stays empty,
  // which lets WaitAndMake skip the loading.
  const bool isWhole = part.BundleId.empty() || part.generic || part.BundleId.ends_with(BUNDLE_SUFIX);
  WaitAndMake(part, part.BundleId + (isWhole ? "" : BUNDLE_SUFIX), std::move(reply));
}

engine::Routine AssetBundlesInstantiator::WaitAndMake(BundleInfo part, std::string bundle,
                                                      engine::Reply<QQuickItem*> reply) {
  if (!bundle.empty()) {
    const auto loading = Get<AssetBundleManager>().LoadAssetBundle(bundle);
    co_await loading;
    if (!loading.Error().empty()) co_return reply.Fail(engine::Status::NotFound, loading.Error());
  }
  // The parent may have died during the wait; its QPointer is then null and the part fails as
  // NotFound.
  auto* item = part.ParentTr ? Get<engine::Scenes>().Spawn(part.AssetName, *part.ParentTr, part.Properties) : nullptr;
  if (!item) co_return reply.Fail(engine::Status::NotFound, "NotFound: " + part.AssetName);
  item->setZ(part.SiblingIndex);
  reply.Succeed(item);
}

}  // namespace content
