#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"

namespace content {

enum class CacheServiceType { PaymentAndroid = 0, PaymentIOS = 1 };

struct CacheMetadataEntry {
  std::string Id;  // the transaction's
  CacheServiceType Type = CacheServiceType::PaymentAndroid;
  std::string Content;  // the transaction as JSON
  FIELDS(Id, Type, Content)
};

// Keeps store transactions until the backend has taken them. They hold purchase tokens, so they lie in the keyring.
// Wait for Secrets::Ready before the first look.
class CacheMetadataService : public engine::Service {
 public:
  void Add(CacheServiceType type, const std::string& transactionId, const std::string& json);
  std::vector<CacheMetadataEntry> Get(CacheServiceType type) const;  // in the order in which they came
  void Clear(CacheServiceType type);
};

}  // namespace content
