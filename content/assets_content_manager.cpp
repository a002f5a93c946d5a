/*
 * Runs at most one list check or download at a time against ResourcesService and turns the
 * service's events into answers for whoever waits. WaitAndCheck and WaitAndDownload wait for
 * IsFree and then fill m_check or m_download; the event handlers empty the slot again, which lets
 * the next one in. To open a bundle, its name is looked up in the stored or packaged list, PlaceOf
 * turns the entry into a path and Open loads it. Initialize has to come first, since it sets the
 * product id for these lookups and sets up the service.
 */
#include "content/assets_content_manager.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "content/end_points_configuration.h"
#include "content/loaded_asset_bundles.h"
#include "content/preload_bundles.h"
#include "core/storage/player_pref_utils.h"
#include "engine/device.h"
#include "engine/files.h"
#include "engine/guard.h"
#include "engine/preferences.h"
#include "engine/web.h"

namespace content {

using engine::Bundle;
using engine::Files;
using engine::Nothing;
using engine::Reply;
using engine::Result;
using engine::Status;

namespace {

constexpr const char* VersionKey = "RESAPI_APP_VERSION";
constexpr int64_t Megabyte = 1 << 20;

// Where earlier versions of the app kept their files.
void CleanOldAssets() {
  auto& files = engine::App::Current().Get<Files>();
  for (const char* old : {"acm_cache", "assets_cache", "resourcesDescriptor.json", "resourcesDescriptorV2.json"})
    files.Delete(old);
  auto& preferences = engine::App::Current().Get<engine::Preferences>();
  const std::string version = engine::App::Current().Get<engine::Device>().Facts().AppVersion;
  // The folder goes when the version differs from the one noted at the last start, say "1.4"
  // against "1.5". Noting the new version afterwards keeps the folder at the next start.
  if (preferences.GetString(VersionKey) != version) files.Delete("VeltraApp_cache");
  preferences.SetString(VersionKey, version);
}

AssetsContentError KindOf(const ErrorData& error) {
  switch (error.Cause) {
    case Status::ResourceExhausted:
      return AssetsContentError::NotEnoughSpace;
    case Status::Unavailable:
    case Status::DeadlineExceeded:
      return AssetsContentError::ConnectionRefused;
    default:
      return AssetsContentError::Error;
  }
}

// The enum's numbers 0, 1 and 2 give shifts of 10, 20 and 30 bits, and the rest is cut off:
// 5000000 bytes are 4882 Kb, 4 Mb or 0 Gb.
int64_t InUnits(int64_t bytes, AssetSizeFormat format) { return bytes >> (10 * (int(format) + 1)); }

// A listed name that ends with a slash is a folder and is summed by recursion. Its slash is cut
// off first, because the next level adds its own: "games/" in "cache" is read as "cache/games".
int64_t SizeOfFolder(const Files& files, const std::string& folder) {
  int64_t size = 0;
  for (const auto& name : files.List(folder))
    size += name.ends_with('/') ? SizeOfFolder(files, folder + "/" + name.substr(0, name.size() - 1))
                                : files.SizeOf(folder + "/" + name);
  return size;
}

}  // namespace

AssetsContentManager::AssetsContentManager() : m_resService(Get<ResourcesService>()) {
  m_resService.ResourcesUpdated.Add(this, [this](const std::string&) {
    RefreshCdnBase();
    // The slot is emptied before the reply runs, so a callback that asks for another check does
    // not find its own old one in the way. Without a waiting check, the event just renews the base
    // address.
    if (const auto check = std::exchange(m_check, {})) check->Succeed({});
  });
  m_resService.RemoteResourcesDownloaded.Add(this, [this](const auto&, const auto&) { FinishDownload(); });
  // The service reports a share of the whole, the handler gets percent: 0.25 becomes 25.
  m_resService.RemoteResourcesDownloadProgress.Add(
      this, [this](const auto&, const auto&, double, double all) { Tell(HandlerNotification::Progress, all * 100); });
  m_resService.ErrorCheckingResources.Add(this, [this](const auto&, const ErrorData& error) {
    // This error means that a check is still under way. Passing it to Fail would use up the reply
    // that the running check is yet to answer.
    if (error.ErrorType != ErrorTypes::ALREADY_CHECKING_RESOURCES) Fail(error);
  });
  m_resService.ErrorDownloadingRemoteResources.Add(
      this, [this](const auto&, const auto&, const ErrorData& error) { Fail(error); });
}

void AssetsContentManager::Initialize(const std::string& productID) {
  CleanOldAssets();
  m_productID = productID;
  m_resService.Setup(productID, GetRemoteAssetsURL(), false);
  // Needs the new product id and the service's setup, as it looks up an entry of this product in
  // the stored list.
  RefreshCdnBase();
  Get<LoadedAssetBundles>().Clear();
}

std::string AssetsContentManager::GetRemoteAssetsURL() const { return Get<EndPointsConfiguration>().resourcesCDNProd; }

void AssetsContentManager::RefreshCdnBase() {
  // The list itself carries the base address, as an entry of its own. Without that entry the
  // service keeps the address it has.
  const auto* base = GetResourceData(std::string(CDN_BASE_URL_ID), m_resService.GetStoredResourcesDescriptor());
  if (base) m_resService.UpdateCommonRemoteResourcesUrl(base->url);
}

const ResourceData* AssetsContentManager::GetResourceData(const std::string& name,
                                                          const ResourcesDescriptor* descriptor) const {
  // No list counts the same as a list without the entry, so callers have a single null to test.
  return descriptor ? descriptor->Find(m_productID, name) : nullptr;
}

// None if the file is not on the device.
std::optional<std::string> AssetsContentManager::PlaceOf(const ResourceData& resource) const {
  // A fetched file lies where its address says, also if the list was not written any more.
  const std::string place =
      m_resService.GetTranslatedURL(WithTag(resource.url, CDN_BASE_PATH_TAG, PERSISTENT_DATA_PATH_TAG));
  // An entry with the streaming tag counts as present without a look at the disk; for others the
  // file has to exist.
  if (resource.HasTag(STREAMING_ASSETS_PATH_TAG) || Get<Files>().Exists(place)) return place;
  return std::nullopt;
}

// Whether the file at this place is still the one that this entry is to replace.
bool AssetsContentManager::IsOfOlderRevision(const ResourceData& resource) const {
  // Needs a stored list. IsFileAvailable has already found the entry in it before it asks here.
  const auto& all = m_resService.GetStoredResourcesDescriptor()->listResourceData;
  return std::any_of(all.begin(), all.end(), [&](const ResourceData& other) {
    // The old entry's address points to the device, the new one's to the CDN, so the tag is
    // swapped before they are compared. If they match, the file that PlaceOf finds is still the
    // old one.
    return other.PendingToRemove && WithTag(other.url, PERSISTENT_DATA_PATH_TAG, CDN_BASE_PATH_TAG) == resource.url;
  });
}

bool AssetsContentManager::IsFileAvailable(const std::string& name) const {
  const auto* resource = GetResourceData(name, m_resService.GetStoredResourcesDescriptor());
  if (!resource) {
    qInfo("[ResourcesAPI] data is null");
    return false;
  }
  // A file at the right place is not enough: its entry must not be due for removal, and the file
  // must not be left from an entry that is.
  return !resource->PendingToRemove && PlaceOf(*resource) && !IsOfOlderRevision(*resource);
}

bool AssetsContentManager::AreFilesAvailable(const std::vector<std::string>& names) const {
  // True for an empty list, so a download of no names ends with Completed in FinishDownload.
  return std::all_of(names.begin(), names.end(), [this](const std::string& name) { return IsFileAvailable(name); });
}

void AssetsContentManager::Del(const std::string& bundleName) {
  const auto* resource = GetResourceData(bundleName, m_resService.GetStoredResourcesDescriptor());
  // PlaceOf would name a place for a packaged file too, so this has to be ruled out before the
  // deletion.
  if (!resource || resource->HasTag(STREAMING_ASSETS_PATH_TAG)) return;
  if (const auto place = PlaceOf(*resource)) Get<Files>().Delete(*place);
}

void AssetsContentManager::Open(const std::string& name, const ResourceData* resource, Reply<Bundle> reply) {
  // Callers may pass the result of a lookup unchecked; a null entry becomes a NotFound reply here.
  if (!resource) return reply.Fail(Status::NotFound, "[ResourcesAPI] ResourceData of " + name + " is null");
  const auto place = PlaceOf(*resource);
  if (!place)
    return reply.Fail(Status::NotFound,
                      "[ResourcesAPI] File not found: " + m_resService.GetTranslatedURL(resource->url));
  // The opened bundle goes to the reply and is not entered in LoadedAssetBundles;
  // RegisterBundleAsync does that itself.
  Get<engine::Bundles>().Load(name, *place, std::move(reply));
}

void AssetsContentManager::OpenPackaged(const std::string& bundleName, Reply<Bundle> reply) {
  Open(bundleName, GetResourceData(bundleName, m_resService.GetPackagedResourcesDescriptor()), std::move(reply));
}

void AssetsContentManager::RegisterBundleAsync(const std::string& assetBundleName, Reply<Nothing> onComplete) {
  if (Get<PreloadBundles>().IsBundlePreloaded(assetBundleName) || Get<LoadedAssetBundles>().Find(assetBundleName))
    return onComplete.Succeed({});
  const auto* resource = GetResourceData(assetBundleName, m_resService.GetStoredResourcesDescriptor());
  // The packaged list serves names that the stored list lacks. A stored entry whose file is gone
  // does not fall back to it and fails in Open.
  if (!resource) resource = GetResourceData(assetBundleName, m_resService.GetPackagedResourcesDescriptor());
  Open(assetBundleName, resource, {this, [this, assetBundleName, onComplete](const Result<Bundle>& bundle) {
                                     if (!bundle) {
                                       // DataLoss alone costs the file; after other failures it
                                       // stays for another try.
                                       qWarning("%s", bundle.Error.c_str());
                                       // Damaged, it would count as installed for good.
                                       if (bundle.Code == Status::DataLoss) Del(assetBundleName);
                                       return onComplete.Fail(bundle.Code, bundle.Error);
                                     }
                                     // Entered before the reply, so that the callback can already
                                     // find the bundle.
                                     Get<LoadedAssetBundles>().Add(assetBundleName, bundle.Data);
                                     onComplete.Succeed({});
                                   }});
}

void AssetsContentManager::UnregisterBundle(const std::string& assetBundleName) {
  Get<LoadedAssetBundles>().Remove(assetBundleName);
}

void AssetsContentManager::GetFileSize(const std::string& name, AssetSizeFormat format, Reply<int64_t> size) {
  // Asks the remote list, not the stored one, because the size is that of the file a download
  // would bring.
  const auto* resource = GetResourceData(name, m_resService.GetRemoteResourcesDescriptor());
  if (!resource) return size.Fail(Status::NotFound, "NotFound: the backend knows no " + name);
  Get<engine::Web>().Head(m_resService.GetTranslatedURL(resource->url),
                          {this, [format, size](const Result<engine::WebAnswer>& answer) {
                             if (!answer) return size.Fail(answer.Code, answer.Error);
                             // A Head request brings the length without the file. Text that is no
                             // number counts as 0, and 1500000 bytes in Mb give 1.
                             size.Succeed(InUnits(std::atoll(answer.Data.Header("content-length").c_str()), format));
                           }});
}

int64_t AssetsContentManager::CacheSize() const {
  return SizeOfFolder(Get<Files>(), ResourcesService::StoredResourcesPath) / Megabyte;
}

bool AssetsContentManager::IsFree() const { return !m_check && !m_download && m_resService.IsReady(); }

void AssetsContentManager::LoadDependencies(Reply<Nothing> onComplete) {
  // Whoever starts anew need not wait for a download: the device knows a list already.
  if (!IsFree() && Get<engine::Preferences>().GetInt(core::PlayerPrefUtils::ACMUpdatedKey) == 1) {
    onComplete.Succeed({});
    // The caller has its answer, and the emptied reply keeps it from getting a second one when the
    // check, which still takes place later, is done.
    onComplete = {};
  }
  WaitAndCheck(std::move(onComplete));
}

// The condition is tested again after each wait, since another waiter may have resumed first and
// taken the slot.
engine::Routine AssetsContentManager::WaitAndCheck(Reply<Nothing> onComplete) {
  while (!IsFree()) co_await engine::Until([this] { return IsFree(); });
  // Set before the check starts, so that an event during the call finds its reply. An emptied
  // reply fills the slot as well and keeps others waiting.
  m_check = std::move(onComplete);
  m_resService.CheckResources(m_productID);
}

void AssetsContentManager::GetAsync(std::vector<std::string> bundleNames, DownloadHandler handler) {
  // Taken before the wait, while the owner is surely there. Later the raw pointer may dangle, so
  // Tell, FinishDownload and Fail ask this life instead.
  const auto life = handler.Owner ? handler.Owner->LifeOf() : engine::Owner::Life();
  WaitAndDownload(std::move(bundleNames), std::move(handler), life);
}

engine::Routine AssetsContentManager::WaitAndDownload(std::vector<std::string> names, DownloadHandler handler,
                                                      engine::Owner::Life life) {
  while (!IsFree()) co_await engine::Until([this] { return IsFree(); });
  // The names are copied here and moved into the request below, because FinishDownload checks them
  // once more at the end.
  m_download = Download{names, std::move(handler), life};
  Tell(HandlerNotification::Started, 0);
  m_resService.DownloadRemoteResources(m_productID, std::move(names));
}

void AssetsContentManager::Tell(HandlerNotification notification, double percent) {
  // An owner that has ended gets no more reports, but its download goes on and holds the slot
  // until it finishes or fails.
  if (!m_download || m_download->Life.Ended() || !m_download->Handler.OnHandler) return;
  // A copy, since the callback may set off something that empties m_download while the function is
  // still running.
  const auto call = m_download->Handler.OnHandler;
  engine::Guarded("Download", [&] { call({percent, notification}); });
}

void AssetsContentManager::FinishDownload() {
  if (!m_download) return;
  // The backend may have no such bundle; then nothing has come.
  if (!AreFilesAvailable(m_download->Names)) return Fail({});
  // Taken out before the callback, which leaves the slot free for a download that the callback
  // asks for.
  auto done = std::exchange(m_download, {});
  if (done->Life.Ended() || !done->Handler.OnHandler) return;
  engine::Guarded("Download", [&] { done->Handler.OnHandler({100, HandlerNotification::Completed}); });
}

void AssetsContentManager::Fail(const ErrorData& error) {
  // Serves failed checks and failed downloads alike; IsFree sees to it that no more than one of
  // the two slots is filled.
  if (const auto check = std::exchange(m_check, {})) check->Fail(error.Cause, "the list of bundles has not come");
  const auto failed = std::exchange(m_download, {});
  if (!failed || failed->Life.Ended() || !failed->Handler.OnError) return;
  engine::Guarded("Download", [&] { failed->Handler.OnError(KindOf(error)); });
}

}  // namespace content
