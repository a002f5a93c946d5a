#pragma once
#include <QtGui/QImage>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "content/loaded_asset_bundles.h"
#include "core/described.h"
#include "engine/app.h"
#include "engine/routine.h"
#include "engine/scenes.h"

namespace content {

// What is being loaded out of a bundle. Wait for it: `co_await operation;`. A copy is the same one.
class AssetBundleLoadOperation {
 public:
  bool IsDone() const { return m_state->IsDone; }
  // Why it came to nothing; empty while it runs and after a success.
  const std::string& Error() const { return m_state->Error; }
  engine::Until operator co_await() const {
    return engine::Until([state = m_state] { return state->IsDone; });
  }

 protected:
  friend class AssetBundleManager;
  struct State {
    bool IsDone = false;
    std::string Error, Bytes, Url;
  };
  std::shared_ptr<State> m_state = std::make_shared<State>();
};

class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
 public:
  // The file as a QImage, as text or bytes (std::string), or as JSON (core::Json). Empty if it is nothing of the kind.
  template <class T>
  T GetAsset() const;
  // For QML and Sound, while the bundle is open.
  const std::string& Url() const { return m_state->Url; }
};

// Loads pictures, sounds, tables and scenes out of bundles that are open, and counts who needs a bundle. One that is
// on the device is opened, any other is downloaded first; the operation waits for it.
class AssetBundleManager : public engine::Service {
 public:
  // One more needs the bundle; done when it is open. Unload it as often.
  AssetBundleLoadOperation LoadAssetBundle(const std::string& assetBundleName);
  void UnloadAssetBundle(const std::string& assetBundleName);

  // Null while it is not open. The error tells if it will not come.
  const LoadedAssetBundle* GetLoadedAssetBundle(const std::string& assetBundleName, std::string* error = nullptr) const;
  bool IsAssetBundlesPackageLoadedInMemory(const std::vector<std::string>& assetBundles) const;

  // A file of the bundle by its path. It is one more that needs the bundle.
  AssetBundleLoadAssetOperation LoadAssetAsync(const std::string& assetBundleName, const std::string& assetName);
  // The same, without a count of its own if the bundle is open.
  AssetBundleLoadAssetOperation LoadAssetOfOpen(const std::string& assetBundleName, const std::string& assetName);
  // A scene of the app whose pictures lie in the bundle: beside the open ones, or in their place.
  AssetBundleLoadOperation LoadLevelAsync(const std::string& assetBundleName, const std::string& levelName,
                                          bool isAdditive);

 private:
  AssetBundleLoadOperation Arrival(const std::string& bundle);
  AssetBundleLoadAssetOperation Load(const std::string& assetBundleName, const std::string& assetName);
  engine::Routine Await(AssetBundleLoadOperation operation, std::string bundle);
  engine::Routine ReadAsset(AssetBundleLoadOperation operation, std::string bundle, std::string asset);
  engine::Routine OpenLevel(AssetBundleLoadOperation operation, std::string bundle, std::string level, bool isAdditive);
  void Fetch(const std::string& name);
  void Register(const std::string& name);
  void Count(const std::string& name);
  void Fail(const std::string& name, const std::string& error);

  std::map<std::string, int> m_awaited;         // how many need a bundle that is on its way
  std::map<std::string, std::string> m_errors;  // of bundles that did not come
};

template <>
std::string AssetBundleLoadAssetOperation::GetAsset<std::string>() const;
template <>
QImage AssetBundleLoadAssetOperation::GetAsset<QImage>() const;
template <>
core::Json AssetBundleLoadAssetOperation::GetAsset<core::Json>() const;

}  // namespace content
