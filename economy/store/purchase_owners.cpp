#include "economy/store/purchase_owners.h"

#include "engine/files.h"

namespace economy {
namespace {

constexpr const char* OwnersFile = "purchase_owners.json";

std::string KeyOf(const std::string& itemId, const std::string& payload) { return itemId + " " + payload; }

}  // namespace

PurchaseOwners::PurchaseOwners() { core::FromJson(Get<engine::Files>().Read(OwnersFile).Data, m_record); }

void PurchaseOwners::Remember(const std::string& itemId, const std::string& payload, const std::string& userId) {
  m_record.Owners[KeyOf(itemId, payload)] = userId;
  Keep();
}

std::string PurchaseOwners::OwnerOf(const engine::StorePurchase& purchase) const {
  const auto found = m_record.Owners.find(KeyOf(purchase.ItemId, purchase.Payload));
  return found == m_record.Owners.end() ? std::string() : found->second;
}

void PurchaseOwners::Forget(const std::string& itemId, const std::string& payload) {
  if (m_record.Owners.erase(KeyOf(itemId, payload))) Keep();
}

void PurchaseOwners::Keep() const { Get<engine::Files>().Write(OwnersFile, core::ToJson(m_record)); }

}  // namespace economy
