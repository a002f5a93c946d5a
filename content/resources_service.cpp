#include "content/resources_service.h"

#include <QtCore/QDebug>
#include <algorithm>
#include <nlohmann/json.hpp>

#include "content/assets_repository_service.h"
#include "content/end_points_configuration.h"
#include "engine/ask.h"
#include "engine/device.h"
#include "engine/files.h"
#include "engine/packed.h"
#include "engine/web.h"

namespace content {

using engine::Files;
using engine::Loop;
using engine::Result;
using engine::Status;
namespace assets = quillongames::api::assets;

namespace {

const std::string StreamingAssets = "StreamingAssets";
const std::string StoredList =
    std::string(ResourcesService::StoredResourcesPath) + "/" + ResourcesService::JSON_FILE_NAME;

ResourceData ConvertToResourceData(const assets::AssetsDescriptor& found) {
  static const std::map<assets::Platform, std::string> Platforms = {
      {assets::PLATFORM_ANDROID, "Android"}, {assets::PLATFORM_IOS, "Ios"},           {assets::PLATFORM_WEBGL, "Webgl"},
      {assets::PLATFORM_HUAWEI, "Huawei"},   {assets::PLATFORM_FACEBOOK, "Facebook"},
  };
  const auto platform = Platforms.find(found.platform());
  return {.productId = found.application_id(),
          .platform = platform == Platforms.end() ? std::string() : platform->second,
          .minClientVersion = found.min_client_version(),
          .maxClientVersion = found.max_client_version(),
          .resourceId = found.resource_id(),
          .url = found.url(),
          .revision = int32_t(found.revision()),
          .language = found.language(),
          .pendingToStore = true};
}

// A version that cannot be read ends the check, not the app.
std::optional<ErrorTypes> Tried(const std::function<std::optional<ErrorTypes>()>& step) {
  try {
    return step();
  } catch (const std::invalid_argument& error) {
    qWarning("%s", error.what());
    return ErrorTypes::UNKNOWN;
  }
}

}  // namespace

ResourcesService::ResourcesService() {
  const auto packed = engine::Packed::Read(StreamingAssets + "/" + JSON_FILE_NAME);
  if (!packed) return;  // nothing is packed
  m_packaged = ResourcesDescriptor::Read(packed.Data);
  m_isPackageDamaged = !m_packaged;
  if (m_packaged) SanitizeDescriptor(*m_packaged);
}

void ResourcesService::Setup(const std::string& productId, const std::string& commonRemoteResourceUrl,
                             bool downloadRemoteResourcesAfterComparing) {
  m_productId = productId;
  m_commonRemoteResourceUrl = commonRemoteResourceUrl;
  m_downloadRemoteResourcesAfterComparing = downloadRemoteResourcesAfterComparing;
}

std::string ResourcesService::GetTranslatedURL(const std::string& url) const {
  for (const auto& [tag, place] : {std::pair{STREAMING_ASSETS_PATH_TAG, engine::Packed::Url(StreamingAssets)},
                                   {PERSISTENT_DATA_PATH_TAG, std::string(StoredResourcesPath)},
                                   {CDN_BASE_PATH_TAG, m_commonRemoteResourceUrl}})
    if (url.starts_with(tag)) return WithTag(url, tag, place);
  return url;
}

bool ResourcesService::Begin(const std::string& productId) {
  if (m_isRunning) {
    ErrorCheckingResources(m_productId, {ErrorTypes::ALREADY_CHECKING_RESOURCES, m_productId});
    return false;
  }
  m_isRunning = true;
  m_productId = productId;
  return true;
}

std::string ResourcesService::End() {
  m_isRunning = false;
  return std::exchange(m_productId, {});
}

void ResourcesService::CompleteWithError(ErrorData error) {
  error.ProductId = End();
  qWarning("[ResourcesService] Error %d, product %s, resource %s", int(error.ErrorType), error.ProductId.c_str(),
           error.ResourceId.c_str());
  ErrorCheckingResources(error.ProductId, error);
}

void ResourcesService::CheckResources(const std::string& productId, const std::string& language) {
  if (Begin(productId)) Check(language);
}

void ResourcesService::DownloadRemoteResources(const std::string& productId, std::vector<std::string> resourceIds) {
  if (!m_isRunning && !m_stored)
    return ErrorDownloadingRemoteResources(productId, resourceIds,
                                           {ErrorTypes::DESCRIPTOR_STORED_UNAVAILABLE, productId});
  if (Begin(productId)) Fetch(std::move(resourceIds));
}

engine::Routine ResourcesService::Check(std::string language) {
  const ClientData client{Get<engine::Device>().Facts().AppVersion, "Android", language};
  if (const auto error = Tried([&] { return ReadOwnLists(client); })) co_return CompleteWithError({*error});

  assets::FindRequest request;
  request.set_application_id(m_productId);
  request.set_client_version(client.CurrentVersionString);
  request.set_platform(assets::PLATFORM_ANDROID);
  request.set_language(language);
  const auto found = co_await engine::Ask(&AssetsRepositoryService::GetResources, request);
  if (!found)
    co_return CompleteWithError({.ErrorType = ErrorTypes::DESCRIPTOR_REMOTE_UNAVAILABLE, .Cause = found.Code});
  if (const auto error = Tried([&] { return TakeRemote(found.Data, client); })) co_return CompleteWithError({*error});

  if (m_downloadRemoteResourcesAfterComparing)
    Fetch(std::nullopt);
  else if (const auto stored = StoreList(); !stored)
    CompleteWithError({.ErrorType = ErrorTypes::ERROR_STORING_REMOTE_RESOURCE, .Cause = stored.Code});
  else
    ResourcesUpdated(End());
}

// The packed list only matters once: what it offers is in the stored one from then on.
std::optional<ErrorTypes> ResourcesService::ReadOwnLists(const ClientData& client) {
  if (m_stored) return std::nullopt;
  if (m_isPackageDamaged) return ErrorTypes::DESCRIPTOR_PACKAGED_CORRUPTED;
  Copy stored;
  if (const auto kept = Get<Files>().Read(StoredList)) {
    stored = ResourcesDescriptor::Read(kept.Data);
    if (!stored) {
      Get<Files>().Delete(StoredList);
      return ErrorTypes::DESCRIPTOR_STORED_CORRUPTED;
    }
    SanitizeDescriptor(*stored);
  }
  if (!m_packaged && !stored) return std::nullopt;
  m_stored = CompareResourcesDescriptor(stored.value_or(ResourcesDescriptor()),
                                        m_packaged.value_or(ResourcesDescriptor()), client);
  SanitizeDescriptor(*m_stored);
  return std::nullopt;
}

std::optional<ErrorTypes> ResourcesService::TakeRemote(const assets::FindResponse& found, const ClientData& client) {
  ResourcesDescriptor remote;
  for (const auto& descriptor : found.descriptors()) {
    auto& resource = remote.listResourceData.emplace_back(ConvertToResourceData(descriptor));
    // Only we know what is on the device.
    if (resource.HasTag(PERSISTENT_DATA_PATH_TAG)) resource.url.clear();
  }
  SanitizeDescriptor(remote);
  m_stored = CompareResourcesDescriptor(m_stored.value_or(ResourcesDescriptor()), remote, client);
  m_remote = std::move(remote);
  return std::nullopt;
}

bool ResourcesService::IsSafe(const ResourceData& resource) const {
  if (resource.resourceId == CDN_BASE_URL_ID) return engine::Web::IsAddress(resource.url);
  for (const auto tag : {STREAMING_ASSETS_PATH_TAG, PERSISTENT_DATA_PATH_TAG, CDN_BASE_PATH_TAG}) {
    if (!resource.HasTag(tag)) continue;
    const std::string place = WithTag(resource.url, tag, StoredResourcesPath);
    return resource.url.substr(tag.size()).starts_with('/') && place != StoredList && Get<Files>().Locate(place);
  }
  return false;
}

void ResourcesService::SanitizeDescriptor(ResourcesDescriptor& descriptor) const {
  if (const auto& old = Get<EndPointsConfiguration>().resourcesOldService; !old.empty())
    for (auto& resource : descriptor.listResourceData) resource.url = WithTag(resource.url, old, CDN_BASE_PATH_TAG);
  std::erase_if(descriptor.listResourceData, [this](const ResourceData& resource) {
    if (resource.productId != PRODUCT_ID)
      qInfo("[ResourcesService] Sanitize. Resource: %s with wrong ApplicationID. Removing ...",
            resource.resourceId.c_str());
    else if (!IsSafe(resource))
      qWarning("[ResourcesService] Sanitize. Resource: %s lies in no place of ours. Removing ...",
               resource.resourceId.c_str());
    else
      return false;
    return true;
  });
  descriptor.KeepOneOfEach([](const ResourceData& superseded) {
    if (superseded.HasTag(PERSISTENT_DATA_PATH_TAG))
      Get<Files>().Delete(WithTag(superseded.url, PERSISTENT_DATA_PATH_TAG, StoredResourcesPath));
  });
  for (auto& resource : descriptor.listResourceData) {
    if (!resource.HasTag(PERSISTENT_DATA_PATH_TAG) || Get<Files>().Exists(GetTranslatedURL(resource.url))) continue;
    resource.url = WithTag(resource.url, PERSISTENT_DATA_PATH_TAG, CDN_BASE_PATH_TAG);
    resource.pendingToStore = true;
    resource.PendingToRemove = false;
  }
}

engine::Routine ResourcesService::Fetch(std::optional<std::vector<std::string>> resourceIds) {
  SanitizeDescriptor(*m_stored);
  std::vector<ResourceData*> missing;
  for (auto& resource : m_stored->listResourceData) {
    const bool isWanted = !resourceIds || std::count(resourceIds->begin(), resourceIds->end(), resource.resourceId) > 0;
    if (resource.pendingToStore && isWanted && resource.HasTag(CDN_BASE_PATH_TAG)) missing.push_back(&resource);
  }
  for (size_t index = 0; index < missing.size(); ++index) {
    ResourceData& resource = *missing[index];
    const std::string url = WithTag(resource.url, CDN_BASE_PATH_TAG, PERSISTENT_DATA_PATH_TAG);
    const auto tell = [this, &resource, index, count = missing.size(), frame = uint64_t(0)](int64_t received,
                                                                                            int64_t total) mutable {
      if (std::exchange(frame, Loop::Current().Frame()) == Loop::Current().Frame()) return;
      const double part = total > 0 ? std::min(double(received) / double(total), 1.0) : 0;
      RemoteResourcesDownloadProgress(m_productId, resource.resourceId, part, (part + double(index)) / double(count));
    };
    const auto answer = co_await engine::Answer<engine::WebAnswer>([&](engine::Reply<engine::WebAnswer> reply) {
      Get<engine::Web>().Download(GetTranslatedURL(resource.url), GetTranslatedURL(url), std::move(reply),
                                  {.OnProgress = tell});
    });
    const bool isEmpty = answer && Get<Files>().SizeOf(GetTranslatedURL(url)) <= 0;
    if (!answer || isEmpty)
      co_return CompleteWithError({.ErrorType = ErrorTypes::ERROR_STORING_REMOTE_RESOURCE,
                                   .ResourceId = resource.resourceId,
                                   .Cause = isEmpty ? Status::DataLoss : answer.Code});
    resource.url = url;
    resource.pendingToStore = false;
  }
  if (const auto stored = StoreList(); !stored)
    co_return CompleteWithError({.ErrorType = ErrorTypes::ERROR_STORING_REMOTE_RESOURCE, .Cause = stored.Code});
  if (resourceIds)
    RemoteResourcesDownloaded(End(), *resourceIds);
  else
    ResourcesUpdated(End());
}

Result<engine::Nothing> ResourcesService::StoreList() const {
  return Get<Files>().Write(StoredList, core::Json::parse(core::ToJson(*m_stored)).dump(4));
}

}  // namespace content
