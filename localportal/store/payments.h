#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/liveops/operation.pb.h"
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
  bool HasEverBought(int64_t player);
  bool HasBoughtDearest(int64_t player);  // of all packs

  // A pack can be bought by whom it was offered to, as it was offered.
  void Sign(Pack& pack, int64_t player) const;
  bool IsSigned(const Pack& pack, int64_t player) const;

  // Where the next spin stops that the player buys.
  using PaidWheel = quillongames::api::liveops::ShowSuperDailyBonus;
  int SliceOf(int64_t player, const PaidWheel& wheel);

  // Whoever goes to the till gets what was offered then, whatever becomes of the offer until the payment is heard of.
  void Promise(int64_t player, const Pack& pack);
  // Credits what the store has sold, once for each of its transactions: the pack's chips, or the prize of a paid wheel.
  // Answers the pack with what it was worth; a repetition, like the first time.
  Answer<Pack> Credit(int64_t player, const std::string& transactionId, const std::string& productId);

 private:
  std::optional<Pack> TakePromised(int64_t player, const std::string& productId);
  int64_t ChipsFor(int64_t player, const Pack& pack);

  Portal& m_portal;
  Database& m_database;
  const std::string m_secret;
};

}  // namespace localportal
