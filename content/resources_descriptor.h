#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"

namespace content {

// What the app calls itself where files are listed.
constexpr const char* PRODUCT_ID = "Ballomar";

// One file that the app can have, mostly a bundle.
struct ResourceData {
  std::string productId;
  std::string platform;          // "Android", in any letter case
  std::string minClientVersion;  // empty: from the first on
  std::string maxClientVersion;  // empty: for good
  std::string resourceId;        // a bundle's name
  std::string url;               // begins with one of the tags below, which tells where the file is now
  int32_t revision = 0;
  std::string language;         // empty: all
  bool pendingToStore = false;  // still to be fetched
  FIELDS(productId, platform, minClientVersion, maxClientVersion, resourceId, url, revision, language, pendingToStore)

  bool PendingToRemove = false;  // another entry takes its place as soon as that one's file is wanted

  bool HasTag(std::string_view tag) const { return url.starts_with(tag); }
};

constexpr std::string_view STREAMING_ASSETS_PATH_TAG = "${STREAMING_ASSETS_PATH}";  // packed with the app
constexpr std::string_view PERSISTENT_DATA_PATH_TAG = "${PERSISTENT_DATA_PATH}";    // fetched
constexpr std::string_view CDN_BASE_PATH_TAG = "${CDN_BASE_PATH}";                  // to be fetched
// The entry of this name is no file: its url is the address that CDN_BASE_PATH stands for from now on.
constexpr std::string_view CDN_BASE_URL_ID = "CDN_BASE_URL";

std::string WithTag(const std::string& url, std::string_view from, std::string_view to);

// Whom a check looks for files for.
struct ClientData {
  std::string CurrentVersionString;
  std::string CurrentPlatformString;
  std::string Language;  // empty takes only what suits every language
};

// "1.2.3" is 10203; a missing part is 0. Throws if it is anything else.
int64_t GetVersionValue(const std::string& version);

// A list of resources. Where an id stands in it twice, the order counts.
struct ResourcesDescriptor {
  std::vector<ResourceData> listResourceData;
  FIELDS(listResourceData)

  // None if the text is no such list, or if a version in it cannot be read.
  static std::optional<ResourcesDescriptor> Read(std::string_view json);

  // The one that stands for an id: the newest, but never one that is to be removed.
  const ResourceData* Find(const std::string& productId, const std::string& resourceId) const;

  // Leaves that one of each id, and hands over the others.
  void KeepOneOfEach(const std::function<void(const ResourceData&)>& drop);
};

bool CheckValidResourceOnCurrentClient(const ResourceData& resource, const ClientData& client);

// What there is and what is offered, together. Newer offers are marked to be fetched, the old ones to be removed.
ResourcesDescriptor CompareResourcesDescriptor(const ResourcesDescriptor& origin, const ResourcesDescriptor& external,
                                               const ClientData& client);

}  // namespace content
