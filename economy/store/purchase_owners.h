#pragma once
#include <map>
#include <string>

#include "core/described.h"
#include "engine/app.h"
#include "engine/doors/store.h"

namespace economy {

// Whose each purchase is. The store delivers one again at every start until it is confirmed, whoever plays on the
// device by then; but the chips belong to the account that has paid.
class PurchaseOwners : public engine::Service {
 public:
  PurchaseOwners();

  // Before the store is asked: the app may be gone when the player has paid.
  void Remember(const std::string& itemId, const std::string& payload, const std::string& userId);
  // Empty if nobody knows.
  std::string OwnerOf(const engine::StorePurchase& purchase) const;
  void Forget(const std::string& itemId, const std::string& payload);

 private:
  struct Record {
    std::map<std::string, std::string> Owners;  // by item and payload
    FIELDS(Owners)
  };
  void Keep() const;
  Record m_record;
};

}  // namespace economy
