#include "economy/store/payments_service.h"

#include "core/configuration/ferronide_core.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/payment/payment.rpc.h"

namespace economy {

void PaymentsService::RecordPaymentTry(const payment::PricePoint& pricePoint, engine::Reply<std::string> reply) {
  payment::RecordPaymentTryRequest request;
  *request.mutable_price_point() = pricePoint;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_provider(payment::PROVIDER_GOOGLE_PLAY);
  Get<net::Network>().Call<rpc::PaymentService::RecordPaymentTry>(
      request, net::Metadata::Session(),
      {this,
       [reply](const engine::Result<payment::RecordPaymentTryResponse>& answer) {
         answer ? reply.Succeed(answer.Data.payload()) : reply.Fail(answer);
       }},
      {.Tries = net::Retry::WithPause()});
}

void PaymentsService::NotifyMobilePaymentAndroid(const GoogleTransaction& transaction, engine::Reply<Payment> reply) {
  const auto& configuration = Get<core::FerronideCore>().GetConfiguration();
  payment::PaymentNotificationRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_game_id(configuration.gameId);
  request.set_product_id(transaction.ProductId);
  request.set_purchase_date(transaction.PurchaseDate);
  request.set_transaction_id(transaction.TransactionId);
  request.set_currency_code(transaction.CurrencyCode);
  request.set_localized_description(transaction.LocalizedDescription);
  request.set_localized_price(transaction.LocalizedPrice);
  request.set_localized_price_string(transaction.LocalizedPriceString);
  request.set_localized_title(transaction.LocalizedTitle);
  auto& receipt = *request.mutable_google_play_store();
  receipt.set_transaction_id(transaction.TransactionId);
  receipt.set_purchase_state(transaction.PurchaseState);
  receipt.set_purchase_token(transaction.PurchaseToken);
  receipt.set_package_name(configuration.packageName);
  if (transaction.PricePoint) *request.mutable_price_point() = *transaction.PricePoint;

  const auto answered = [reply](const engine::Result<payment::PaymentNotificationResponse>& answer) {
    if (!answer) return reply.Fail(answer);
    Payment credited;
    for (const auto& resource : answer.Data.resources()) {
      credited.Resources.push_back(resource);
      if (resource.name() == "chips") credited.DeltaChips += resource.price_point().goods_amount();
    }
    reply.Succeed(std::move(credited));
  };
  Get<net::Network>().Call<rpc::PaymentService::NotifyPayment>(request, net::Metadata::Session(), {this, answered});
}

}  // namespace economy
