#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "content/assets_content.h"
#include "content/resources_service.h"
#include "engine/app.h"
#include "engine/bundles.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace content {

// Who is told of a download. It begins with Started and ends with one Completed or one error:
//   {this, [this](const AssetsContentManagerHandler& handler) { … }, [this](AssetsContentError error) { … }}
struct DownloadHandler {
  engine::Owner* Owner = nullptr;
  std::function<void(const AssetsContentManagerHandler&)> OnHandler;
  std::function<void(AssetsContentError)> OnError;
};

// The bundles of the games: whether they are on the device and current, how to get, open and remove them. Downloads
// wait for one another.
class AssetsContentManager : public engine::Service {
 public:
  AssetsContentManager();

  // At each start of the app, before all else. Closes what is open.
  void Initialize(const std::string& productID);
  // Learns from the backend which bundles there are.
  void LoadDependencies(engine::Reply<engine::Nothing> onComplete);

  // Whether the bundle is here in its current revision.
  bool IsFileAvailable(const std::string& name) const;
  bool AreFilesAvailable(const std::vector<std::string>& names) const;
  bool IsFileUpdated(const std::string& name) const { return IsFileAvailable(name); }

  void GetAsync(std::vector<std::string> bundleNames, DownloadHandler handler);
  // Removes a bundle's file from the device. What was packed with the app stays.
  void Del(const std::string& bundleName);

  // Opens a bundle for whoever asks LoadedAssetBundles or AssetBundleManager; it stays open until UnregisterBundle.
  void RegisterBundleAsync(const std::string& assetBundleName, engine::Reply<engine::Nothing> onComplete = {});
  void UnregisterBundle(const std::string& assetBundleName);
  // Opens one that was packed with the app, for whoever holds it.
  void OpenPackaged(const std::string& bundleName, engine::Reply<engine::Bundle> reply);

  // What a download would fetch, in whole units.
  void GetFileSize(const std::string& name, AssetSizeFormat format, engine::Reply<int64_t> size);
  int64_t CacheSize() const;  // of all that was downloaded, in whole megabytes
  std::string GetRemoteAssetsURL() const;

 private:
  const ResourceData* GetResourceData(const std::string& name, const ResourcesDescriptor* descriptor) const;
  std::optional<std::string> PlaceOf(const ResourceData& resource) const;
  bool IsOfOlderRevision(const ResourceData& resource) const;
  void Open(const std::string& name, const ResourceData* resource, engine::Reply<engine::Bundle> reply);

  engine::Routine WaitAndCheck(engine::Reply<engine::Nothing> onComplete);
  engine::Routine WaitAndDownload(std::vector<std::string> names, DownloadHandler handler, engine::Owner::Life life);
  bool IsFree() const;
  void Tell(HandlerNotification notification, double percent);
  void FinishDownload();
  void Fail(const ErrorData& error);
  void RefreshCdnBase();

  struct Download {
    std::vector<std::string> Names;
    DownloadHandler Handler;
    engine::Owner::Life Life;
  };
  ResourcesService& m_resService;
  std::string m_productID = PRODUCT_ID;
  std::optional<Download> m_download;
  std::optional<engine::Reply<engine::Nothing>> m_check;
};

}  // namespace content
