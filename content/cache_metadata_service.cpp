/*
 * Keeps the entries of all types together as one JSON record under a single key of the keyring.
 * Nothing is held in memory: each method reads the whole record, and Add and Clear write it back
 * whole.
 */
#include "content/cache_metadata_service.h"

#include "engine/secrets.h"

namespace content {
namespace {

constexpr const char* Key = "Cache";

struct CacheMetadata {
  std::vector<CacheMetadataEntry> Entries;
  FIELDS(Entries)
};

engine::Secrets& Ring() { return engine::App::Current().Get<engine::Secrets>(); }

CacheMetadata Read() {
  CacheMetadata metadata;
  core::FromJson(Ring().Get(Key), metadata);
  return metadata;
}

}  // namespace

void CacheMetadataService::Add(CacheServiceType type, const std::string& transactionId, const std::string& json) {
  if (json.empty()) return;
  auto metadata = Read();
  // Ids are not compared, so adding a transaction twice gives two entries.
  metadata.Entries.push_back({transactionId, type, json});
  Ring().Set(Key, core::ToJson(metadata));
}

std::vector<CacheMetadataEntry> CacheMetadataService::Get(CacheServiceType type) const {
  auto metadata = Read();
  // Filters the copy just read; the keyring keeps the other type's entries.
  std::erase_if(metadata.Entries, [type](const CacheMetadataEntry& entry) { return entry.Type != type; });
  return metadata.Entries;
}

void CacheMetadataService::Clear(CacheServiceType type) {
  auto metadata = Read();
  std::erase_if(metadata.Entries, [type](const CacheMetadataEntry& entry) { return entry.Type == type; });
  Ring().Set(Key, core::ToJson(metadata));
}

}  // namespace content
