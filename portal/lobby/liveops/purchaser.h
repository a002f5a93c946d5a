#pragma once
#include <string>
#include <utility>

#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/payment/payment.pb.h"

namespace portal {

// What the player is about to buy, and what led to it.
struct ItemPricePoint {
  using Product = quillongames::api::payment::PricePoint;

  explicit ItemPricePoint(Product pricePoint, std::string trigger = {})
      : PricePoint(std::move(pricePoint)), TriggerAnalytics(std::move(trigger)) {}

  Product PricePoint;
  std::string TriggerAnalytics;  // for the statistics; may be empty
};

// Buys chips in the store. The shop provides it; how a purchase ended comes as OnIAPResult on the UI bus.
class IMobilePurchaser : public engine::Service {
 public:
  virtual void BuyProductID(const ItemPricePoint& item) = 0;
  // "3,99 €", as the store writes it.
  virtual void FetchProductPriceLocalized(const std::string& productId, engine::Reply<std::string> price) = 0;
  // Whether the purchase of which was told last has come to the till. If not, nothing can have been paid.
  virtual bool WasAtTill() const { return true; }
};

}  // namespace portal
