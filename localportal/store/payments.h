#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/payment/payment.pb.h"

namespace localportal {

// Chips that players buy. Which packs there are, live-ops content says: shop and offers.
class Payments {
 public:
  using Pack = quillongames::api::payment::PricePoint;

  explicit Payments(Portal& portal);

  std::vector<Pack> Packs() const;
  std::optional<Pack> Find(const std::string& productId) const;
  bool HasBoughtToday(int64_t player, const Pack& pack);

  // Credits what the store has sold, once for each of its transactions. A repetition answers like the first time; none
  // if another player has had it.
  std::optional<int64_t> Credit(int64_t player, const std::string& transactionId, const Pack& pack);

 private:
  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
