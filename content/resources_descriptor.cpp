#include "content/resources_descriptor.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <map>
#include <stdexcept>

#include <QtCore/QString>

namespace content {
namespace {

// Whether it is rather this entry that stands for an id than the other.
bool IsBetter(const ResourceData& one, const ResourceData& other) {
  if (one.PendingToRemove != other.PendingToRemove) return other.PendingToRemove;
  return one.revision > other.revision;
}

bool IsNewer(const ResourceData& offered, const ResourceData& own) {
  return offered.revision > own.revision ||
         GetVersionValue(offered.minClientVersion) > GetVersionValue(own.minClientVersion);
}

bool FitsVersion(const ResourceData& resource, const std::string& version) {
  if (resource.HasTag(STREAMING_ASSETS_PATH_TAG)) return true;  // came with this very app
  const int64_t current = GetVersionValue(version);
  return GetVersionValue(resource.minClientVersion) <= current &&
         (resource.maxClientVersion.empty() || current <= GetVersionValue(resource.maxClientVersion));
}

}  // namespace

std::string WithTag(const std::string& url, std::string_view from, std::string_view to) {
  return url.starts_with(from) ? std::string(to) + url.substr(from.size()) : url;
}

int64_t GetVersionValue(const std::string& version) {
  const QString text = QString::fromStdString(version).trimmed();
  if (text.isEmpty()) return 0;
  int64_t value = 0, weight = 10'000;
  for (const auto& part : QString(text).replace(u',', u'.').split(u'.')) {
    bool isNumber = false;
    value += part.toInt(&isNumber) * weight;
    if (!isNumber || weight == 0)
      throw std::invalid_argument("[ResourceData] GetIntergerClientVersion: clientVersion=" + version +
                                  " with invalid format");
    weight /= 100;
  }
  return value;
}

std::optional<ResourcesDescriptor> ResourcesDescriptor::Read(std::string_view json) {
  ResourcesDescriptor descriptor;
  if (!core::FromJson(json, descriptor)) return std::nullopt;
  try {
    for (const auto& resource : descriptor.listResourceData) {
      GetVersionValue(resource.minClientVersion);
      GetVersionValue(resource.maxClientVersion);
    }
  } catch (const std::invalid_argument& error) {
    qWarning("%s", error.what());
    return std::nullopt;
  }
  return descriptor;
}

const ResourceData* ResourcesDescriptor::Find(const std::string& productId, const std::string& resourceId) const {
  const ResourceData* best = nullptr;
  for (const auto& resource : listResourceData)
    if (resource.productId == productId && resource.resourceId == resourceId && (!best || IsBetter(resource, *best)))
      best = &resource;
  return best;
}

void ResourcesDescriptor::KeepOneOfEach(const std::function<void(const ResourceData&)>& drop) {
  const auto all = std::exchange(listResourceData, {});
  std::map<std::string, const ResourceData*> best;
  for (const auto& resource : all) {
    auto& kept = best[resource.resourceId];
    if (!kept || IsBetter(resource, *kept)) kept = &resource;
  }
  for (const auto& resource : all) {
    if (best[resource.resourceId] == &resource)
      listResourceData.push_back(resource);
    else
      drop(resource);
  }
}

bool CheckValidResourceOnCurrentClient(const ResourceData& resource, const ClientData& client) {
  const bool fitsPlatform =
      QString::fromStdString(resource.platform)
          .compare(QString::fromStdString(client.CurrentPlatformString), Qt::CaseInsensitive) == 0;
  return fitsPlatform && FitsVersion(resource, client.CurrentVersionString) &&
         (resource.language.empty() || resource.language == client.Language);
}

ResourcesDescriptor CompareResourcesDescriptor(const ResourcesDescriptor& origin, const ResourcesDescriptor& external,
                                               const ClientData& client) {
  ResourcesDescriptor merged = origin;
  for (auto offered : external.listResourceData) {
    if (!CheckValidResourceOnCurrentClient(offered, client)) continue;
    if (const auto* known = merged.Find(offered.productId, offered.resourceId)) {
      if (!IsNewer(offered, *known)) continue;
      merged.listResourceData[size_t(known - merged.listResourceData.data())].PendingToRemove = true;
    }
    offered.pendingToStore = !offered.HasTag(STREAMING_ASSETS_PATH_TAG);
    merged.listResourceData.push_back(std::move(offered));
  }
  return merged;
}

}  // namespace content
