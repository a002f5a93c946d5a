#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/payment/payment.pb.h"

namespace economy {

namespace payment = quillongames::api::payment;

// A purchase in the store, as the backend is told of it: in the form of the store that sold it.
struct Transaction {
  std::string ProductId, TransactionId, PurchaseDate;
  std::string CurrencyCode, LocalizedDescription, LocalizedPriceString, LocalizedTitle;
  float LocalizedPrice = 0;
  const payment::PricePoint* PricePoint = nullptr;  // the pack, if it is known
  std::string PurchaseToken;                        // proves the payment; never logged
};
struct GoogleTransaction : Transaction {
  std::string PurchaseState;
};
struct AppleTransaction : Transaction {
  std::string SubscriptionExpirationDate, CancellationDate, Quantity;
};
struct HuaweiTransaction : Transaction {};

// What the backend has credited.
struct Payment {
  int64_t DeltaChips = 0;
  std::vector<payment::Resource> Resources;
};
using OnPayment = engine::Result<Payment>;
using OnPaymentTryRecorded = engine::Result<std::string>;  // what the store is given along, perhaps nothing

// Tells the backend of purchases, and knows the packs that it sells.
class PaymentsService : public engine::Service {
 public:
  // Of the last sign-in, in the backend's order.
  const std::vector<payment::PricePoint>& PricePoints() const { return m_pricePoints; }
  void SetPricePoints(std::vector<payment::PricePoint> packs) { m_pricePoints = std::move(packs); }

  // Before the store is asked.
  void RecordPaymentTry(const payment::PricePoint& pricePoint, engine::Reply<std::string> reply);
  // After the player has paid: this credits the chips.
  void NotifyMobilePaymentAndroid(const GoogleTransaction& transaction, engine::Reply<Payment> reply);
  void NotifyMobilePaymentIOS(const AppleTransaction& transaction, engine::Reply<Payment> reply);
  void NotifyMobilePaymentHuawei(const HuaweiTransaction& transaction, engine::Reply<Payment> reply);

 private:
  // The request already holds the store's receipt.
  void NotifyMobilePayment(const Transaction& transaction, payment::PaymentNotificationRequest request,
                           engine::Reply<Payment> reply);

  std::vector<payment::PricePoint> m_pricePoints;
};

}  // namespace economy
