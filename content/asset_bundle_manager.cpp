#include "content/asset_bundle_manager.h"

#include <QtCore/QDebug>
#include <algorithm>
#include <nlohmann/json.hpp>

#include "content/assets_content_manager.h"
#include "core/navigation.h"

namespace content {

template <>
std::string AssetBundleLoadAssetOperation::GetAsset<std::string>() const {
  return m_state->Bytes;
}
template <>
QImage AssetBundleLoadAssetOperation::GetAsset<QImage>() const {
  return QImage::fromData(QByteArray::fromStdString(m_state->Bytes));
}
template <>
core::Json AssetBundleLoadAssetOperation::GetAsset<core::Json>() const {
  auto json = core::ReadJson(m_state->Bytes);
  return json.is_discarded() ? core::Json() : json;
}

AssetBundleLoadOperation AssetBundleManager::LoadAssetBundle(const std::string& name) {
  if (auto* open = Get<LoadedAssetBundles>().Find(name)) {
    ++open->m_ReferencedCount;
  } else {  // one that nobody needs any more is still on its way
    const auto [awaited, isNew] = m_awaited.try_emplace(name, 0);
    ++awaited->second;
    if (isNew) Fetch(name);
  }
  return Arrival(name);
}

void AssetBundleManager::Fetch(const std::string& name) {
  m_errors.erase(name);
  auto& manager = Get<AssetsContentManager>();
  if (manager.IsFileAvailable(name)) return Register(name);
  manager.GetAsync({name}, {this,
                            [this, name](const AssetsContentManagerHandler& handler) {
                              if (handler.Notification == HandlerNotification::Completed) Register(name);
                            },
                            [this, name](AssetsContentError) { Fail(name, "Failed downloading bundle " + name); }});
}

void AssetBundleManager::Fail(const std::string& name, const std::string& error) {
  m_errors[name] = error;
  m_awaited.erase(name);
}

AssetBundleLoadOperation AssetBundleManager::Arrival(const std::string& bundle) {
  AssetBundleLoadOperation operation;
  Await(operation, bundle);
  return operation;
}

engine::Routine AssetBundleManager::Await(AssetBundleLoadOperation operation, std::string bundle) {
  auto& state = *operation.m_state;
  const auto hasEnded = [this, &state, bundle] {
    return GetLoadedAssetBundle(bundle, &state.Error) || !state.Error.empty();
  };
  if (!hasEnded()) co_await engine::Until(hasEnded);
  if (!state.Error.empty()) qWarning("[AssetBundleManager] %s", state.Error.c_str());
  state.IsDone = true;
}

void AssetBundleManager::Register(const std::string& name) {
  Get<AssetsContentManager>().RegisterBundleAsync(name,
                                                  {this, [this, name](const engine::Result<engine::Nothing>& opened) {
                                                     opened ? Count(name) : Fail(name, opened.Error);
                                                   }});
}

// Of a bundle that is open now.
void AssetBundleManager::Count(const std::string& name) {
  auto& bundles = Get<LoadedAssetBundles>();
  if (!bundles.Find(name)) {  // one that is open since the start of the app, and has no record yet
    auto preloaded = Get<engine::Bundles>().Find(name);
    if (!preloaded.IsOpen()) return Fail(name, "Bundle not loaded: " + name);
    bundles.Add(name, std::move(preloaded));
  }
  const int needed = m_awaited.extract(name).mapped();
  bundles.Find(name)->m_ReferencedCount = needed;
  if (needed > 0) return;
  bundles.Remove(name);
  m_errors[name] = "Nobody needs bundle " + name + " any more";
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
  if (const auto awaited = m_awaited.find(name); awaited != m_awaited.end()) {
    awaited->second = std::max(0, awaited->second - 1);
    return;
  }
  auto* open = Get<LoadedAssetBundles>().Find(name);
  if (open && --open->m_ReferencedCount <= 0) Get<LoadedAssetBundles>().Remove(name);
}

const LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& name, std::string* error) const {
  if (const auto* open = Get<LoadedAssetBundles>().Find(name)) return open;
  const auto failed = m_errors.find(name);
  if (error) *error = failed == m_errors.end() ? std::string() : failed->second;
  return nullptr;
}

bool AssetBundleManager::IsAssetBundlesPackageLoadedInMemory(const std::vector<std::string>& names) const {
  return std::all_of(names.begin(), names.end(), [this](const auto& name) { return GetLoadedAssetBundle(name); });
}

AssetBundleLoadAssetOperation AssetBundleManager::LoadAssetAsync(const std::string& bundle, const std::string& asset) {
  LoadAssetBundle(bundle);
  return Load(bundle, asset);
}

AssetBundleLoadAssetOperation AssetBundleManager::LoadAssetOfOpen(const std::string& bundle, const std::string& asset) {
  if (!GetLoadedAssetBundle(bundle)) LoadAssetBundle(bundle);
  return Load(bundle, asset);
}

AssetBundleLoadAssetOperation AssetBundleManager::Load(const std::string& bundle, const std::string& asset) {
  AssetBundleLoadAssetOperation operation;
  ReadAsset(operation, bundle, asset);
  return operation;
}

engine::Routine AssetBundleManager::ReadAsset(AssetBundleLoadOperation operation, std::string bundle,
                                              std::string asset) {
  const auto arrival = Arrival(bundle);
  co_await arrival;
  auto& state = *operation.m_state;
  state.Error = arrival.Error();
  if (const auto* open = GetLoadedAssetBundle(bundle)) {
    const auto read = open->m_AssetBundle.Read(asset);
    if (!read) qWarning("[AssetBundleManager] %s", read.Error.c_str());
    state.Error = read.Error;
    state.Bytes = read.Data;
    state.Url = open->m_AssetBundle.Url(asset);
  }
  state.IsDone = true;
}

AssetBundleLoadOperation AssetBundleManager::LoadLevelAsync(const std::string& bundle, const std::string& level,
                                                            bool isAdditive) {
  LoadAssetBundle(bundle);
  AssetBundleLoadOperation operation;
  OpenLevel(operation, bundle, level, isAdditive);
  return operation;
}

engine::Routine AssetBundleManager::OpenLevel(AssetBundleLoadOperation operation, std::string bundle, std::string level,
                                              bool isAdditive) {
  const auto arrival = Arrival(bundle);
  co_await arrival;
  auto& state = *operation.m_state;
  state.Error = arrival.Error();
  if (state.Error.empty()) {
    const auto loading = isAdditive ? Get<core::INavigationService>().LoadScene(level)
                                    : Get<engine::Scenes>().Load(level, engine::Scenes::Mode::Alone);
    if (!co_await loading) state.Error = "There is no scene called " + level;
  }
  state.IsDone = true;
}

}  // namespace content
