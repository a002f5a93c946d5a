#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"
#include "engine/signal.h"

namespace engine {

struct StoreItem {
  enum class Kind { Consumable, NonConsumable, Subscription };
  std::string Id;
  std::string StoreId;  // the store's own identifier, where it differs
  Kind Type = Kind::Consumable;
  std::string Title;
  std::string Description;
  std::string PriceText;  // as the store shows it, for example "4,99 €"
  std::string Currency;   // ISO 4217
  double Price = 0;
  bool IsAvailable = true;
};

// One purchase that the player paid for. The store delivers it again at each start until it is confirmed.
struct StorePurchase {
  enum class State { Purchased, Cancelled, Refunded };
  std::string ItemId;
  std::string TransactionId;
  std::string Token;    // proves it to the backend; never logged
  std::string Payload;  // what Buy was given
  std::string Date;
  State How = State::Purchased;
};

enum class StoreFailure {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown,
};
std::string_view NameOf(StoreFailure failure);

// The device's store, where chips are sold.
class Store : public Service {
 public:
  // Fails with the reason's name: "PurchasingUnavailable", "NoProductsAvailable" or "AppNotKnown".
  virtual void Start(const std::vector<std::string>& itemIds, Reply<Nothing> reply) = 0;
  virtual bool IsStarted() const = 0;
  virtual void Fetch(const std::vector<std::string>& itemIds, Reply<Nothing> reply) = 0;
  // What the store told so far; null for an item that it does not know.
  virtual const StoreItem* Find(const std::string& itemId) const = 0;
  // The outcome comes as a notice.
  virtual void Buy(const std::string& itemId, const std::string& payload) = 0;
  virtual void Confirm(const std::string& transactionId) = 0;

  void OnPurchase(Owner* owner, std::function<void(const StorePurchase&)> action) {
    m_onPurchase.Add(owner, std::move(action));
  }
  void OnFailure(Owner* owner, std::function<void(const std::string& itemId, StoreFailure)> action) {
    m_onFailure.Add(owner, std::move(action));
  }

 protected:
  Signal<const StorePurchase&> m_onPurchase;
  Signal<const std::string&, StoreFailure> m_onFailure;
};

// A store on this machine: sells any item for play money, unless told otherwise. Whoever keeps its till asks the
// player; without one, all is paid for at once. What nobody has confirmed outlasts the app.
class PlayStore : public Store, public Recorder {
 public:
  PlayStore();
  void Start(const std::vector<std::string>& itemIds, Reply<Nothing> reply) override;
  bool IsStarted() const override { return m_isStarted; }
  void Fetch(const std::vector<std::string>& itemIds, Reply<Nothing> reply) override;
  const StoreItem* Find(const std::string& itemId) const override;
  void Buy(const std::string& itemId, const std::string& payload) override;
  void Confirm(const std::string& transactionId) override;

  // Shows the till for an item. Its keeper says how that ended: with Pay or TurnBack.
  void AtTill(Owner* keeper, std::function<void(const StoreItem&)> ask) { m_atTill.Add(keeper, std::move(ask)); }
  void Pay();
  void TurnBack();

  void Offer(StoreItem item);                 // knows it from the next Fetch on
  void RefuseStart(std::string reason);       // empty: starts again
  void FailNext(StoreFailure failure);        // the next purchase
  void HoldPurchases(bool hold = true);       // none is delivered until Deliver
  void Deliver(StorePurchase purchase = {});  // the one that is held, or any
  const std::vector<StorePurchase>& Unconfirmed() const { return m_unconfirmed; }

 private:
  void Keep() const;  // what is unconfirmed

  std::map<std::string, StoreItem> m_offered, m_known;
  std::vector<StorePurchase> m_unconfirmed, m_held;
  std::optional<StorePurchase> m_bought;  // lies at the till
  Signal<const StoreItem&> m_atTill;
  std::string m_refusal;
  std::optional<StoreFailure> m_nextFailure;
  int m_lastTransaction = 0;
  bool m_isStarted = false, m_isHolding = false;
};

}  // namespace engine
