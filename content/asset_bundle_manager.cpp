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
  auto json = core::Json::parse(m_state->Bytes, nullptr, false);
  return json.is_discarded() ? core::Json() : json;
}

void AssetBundleManager::LoadAssetBundle(const std::string& name) {
  m_errors.erase(name);
  auto& manager = Get<AssetsContentManager>();
  if (auto* open = Get<LoadedAssetBundles>().Find(name)) {
    ++open->m_ReferencedCount;
  } else if (manager.IsFileAvailable(name)) {
    Register(name);
  } else {
    manager.GetAsync({name}, {this,
                              [this, name](const AssetsContentManagerHandler& handler) {
                                if (handler.Notification == HandlerNotification::Completed) Register(name);
                              },
                              [this, name](AssetsContentError) { m_errors[name] = "Failed downloading bundle " + name; }});
  }
}

void AssetBundleManager::Register(const std::string& name) {
  Get<AssetsContentManager>().RegisterBundleAsync(
      name, {this, [this, name](const engine::Result<engine::Nothing>& opened) {
               if (!opened) m_errors[name] = opened.Error;
             }});
}

void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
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

engine::Until AssetBundleManager::Arrival(const std::string& bundle) const {
  return engine::Until([this, bundle] {
    std::string error;
    return GetLoadedAssetBundle(bundle, &error) || !error.empty();
  });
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
  co_await Arrival(bundle);
  auto& state = *operation.m_state;
  if (const auto* open = GetLoadedAssetBundle(bundle, &state.Error)) {
    const auto read = open->m_AssetBundle.Read(asset);
    state.Bytes = read.Data;
    state.Url = open->m_AssetBundle.Url(asset);
    state.Error = read.Error;
  }
  if (!state.Error.empty()) qWarning("[AssetBundleManager] %s", state.Error.c_str());
  state.IsDone = true;
}

AssetBundleLoadLevelOperation AssetBundleManager::LoadLevelAsync(const std::string& bundle, const std::string& level,
                                                                 bool isAdditive) {
  LoadAssetBundle(bundle);
  AssetBundleLoadLevelOperation operation;
  OpenLevel(operation, bundle, level, isAdditive);
  return operation;
}

engine::Routine AssetBundleManager::OpenLevel(AssetBundleLoadOperation operation, std::string bundle, std::string level,
                                              bool isAdditive) {
  co_await Arrival(bundle);
  auto& state = *operation.m_state;
  if (GetLoadedAssetBundle(bundle, &state.Error)) {
    const auto loading = isAdditive ? Get<core::INavigationService>().LoadScene(level)
                                    : Get<engine::Scenes>().Load(level, engine::Scenes::Mode::Alone);
    if (!co_await loading) state.Error = "There is no scene called " + level;
  }
  if (!state.Error.empty()) qWarning("[AssetBundleManager] %s", state.Error.c_str());
  state.IsDone = true;
}

}  // namespace content
