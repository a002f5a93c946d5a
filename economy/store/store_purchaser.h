#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "economy/store/payments_service.h"
#include "engine/doors/store.h"
#include "engine/latest.h"
#include "portal/lobby/liveops/purchaser.h"

namespace economy {

// Sells packs of chips through the device's store: the backend notes the attempt, the player pays, the backend credits
// the chips, and only then the store may forget the purchase. Until it does, it delivers the purchase at each start, so
// whatever breaks on the way, the chips come.
class StorePurchaser : public portal::IMobilePurchaser {
 public:
  static constexpr const char* FEATURE_PAYMENTS_PURCHASE_STARTED_ACTION_NAME = "feature.payments.purchase.started";
  static constexpr const char* FEATURE_PAYMENTS_PURCHASE_COMPLETED_ACTION_NAME = "feature.payments.purchase.completed";
  static constexpr const char* FEATURE_PAYMENTS_PURCHASE_FAILED_ACTION_NAME = "feature.payments.purchase.failed";

  StorePurchaser();

  void SetPacks(std::vector<payment::PricePoint> pricePoints);
  // One more pack; answers when the store knows it.
  void SetNewPack(const payment::PricePoint& pricePoint, engine::Reply<engine::Nothing> reply = {});
  bool IsInitialized() const { return m_store.IsStarted(); }
  // What the store sells of these; null if it doesn't know the pack.
  const engine::StoreItem* GetPack(const std::string& id) const { return m_store.Find(id); }

  void FetchProductPriceLocalized(const std::string& productId, engine::Reply<std::string> price) override;
  void BuyProductID(const portal::ItemPricePoint& item) override;
  bool WasAtTill() const override { return m_wasAtTill; }
  // What to tell of the last purchase that failed, as a text.
  const char* WhyNot() const;
  // The player no longer waits. If the store has not been asked yet, it won't be.
  void TurnBack();
  // The player has paid for something that is not credited. The next purchase completes that instead.
  bool IsPendingPurchase() const;
  // From the tap until it is known how it ended.
  bool IsBuying(const std::string& id) const { return m_currentItem && m_currentItem->PricePoint.product_id() == id; }

 private:
  void StartStore();
  engine::Routine FetchPrice(std::string productId, engine::Reply<std::string> price);
  void FetchPacks();
  void ProcessPending();
  engine::Routine FetchPending();
  void ProcessPurchase(const engine::StorePurchase& purchase);
  void OnAnswer(const engine::StorePurchase& purchase, const OnPayment& answer);
  void Buy(const std::string& itemId, const std::string& payload);
  // As it was offered; null if nobody has told of it.
  const payment::PricePoint* PackOf(const std::string& itemId) const;
  void Ended(const std::string& itemId);
  // Nobody else on this device has paid for it.
  bool IsMine(const engine::StorePurchase& purchase) const;
  void OnPurchaseFailed(const std::string& itemId, engine::StoreFailure reason);
  void FailToStart(const std::string& itemId, const std::string& error);
  void VisitStore(bool isThere);

  std::string MarkStep() const;
  void Tell(const char* event, const engine::TextPairs& more = {}) const;
  void Track(const char* action, const std::string& itemId, const std::string& transactionId, bool isByPlayer) const;

  engine::Store& m_store;
  std::vector<payment::PricePoint> m_pricePoints;
  std::optional<portal::ItemPricePoint> m_currentItem;
  std::string m_payload;                         // of what is being bought
  std::vector<engine::StorePurchase> m_pending;  // whoever has paid for it
  std::set<std::string> m_atBackend;             // transactions that it has not answered yet
  std::set<std::string> m_unasked;               // … and that nobody waits for
  std::set<std::string> m_wanted;                // … and that the player has asked for again
  engine::Latest m_fetching;
  std::map<std::string, std::string> m_completed;  // each item's last transaction
  int m_attempt = 0;
  bool m_isNoting = false;  // the backend notes the attempt
  bool m_isAtStore = false, m_wasAtTill = true;
};

}  // namespace economy
