#include "economy/store/payments_service.h"

#include <algorithm>

#include "core/configuration/ferronide_core.h"
#include "core/described.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/payment/payment.rpc.h"

namespace economy {
namespace {

// Some receipts are wrapped in an object of JSON, with backslashes between.
struct IosPayload {
  std::string Payload;
  FIELDS(Payload)
};
std::string PayloadOf(const std::string& receipt) {
  IosPayload wrapped;
  std::string text = receipt;
  std::replace(text.begin(), text.end(), '\\', ' ');
  return core::FromJson(text, wrapped) ? wrapped.Payload : receipt;
}

}  // namespace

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
  payment::PaymentNotificationRequest request;
  auto& receipt = *request.mutable_google_play_store();
  receipt.set_transaction_id(transaction.TransactionId);
  receipt.set_purchase_state(transaction.PurchaseState);
  receipt.set_purchase_token(transaction.PurchaseToken);
  receipt.set_package_name(Get<core::FerronideCore>().GetConfiguration().packageName);
  NotifyMobilePayment(transaction, std::move(request), std::move(reply));
}

void PaymentsService::NotifyMobilePaymentIOS(const AppleTransaction& transaction, engine::Reply<Payment> reply) {
  payment::PaymentNotificationRequest request;
  auto& receipt = *request.mutable_apple_app_store();
  receipt.set_original_transaction_identifier(transaction.TransactionId);
  receipt.set_subscription_expiration_date(transaction.SubscriptionExpirationDate);
  receipt.set_cancellation_date(transaction.CancellationDate);
  receipt.set_quantity(transaction.Quantity);
  receipt.set_purchase_token(PayloadOf(transaction.PurchaseToken));
  NotifyMobilePayment(transaction, std::move(request), std::move(reply));
}

void PaymentsService::NotifyMobilePaymentHuawei(const HuaweiTransaction& transaction, engine::Reply<Payment> reply) {
  payment::PaymentNotificationRequest request;
  request.mutable_huawei_store()->set_token(transaction.PurchaseToken);
  NotifyMobilePayment(transaction, std::move(request), std::move(reply));
}

void PaymentsService::NotifyMobilePayment(const Transaction& transaction, payment::PaymentNotificationRequest request,
                                          engine::Reply<Payment> reply) {
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_game_id(Get<core::FerronideCore>().GetConfiguration().gameId);
  request.set_product_id(transaction.ProductId);
  request.set_purchase_date(transaction.PurchaseDate);
  request.set_transaction_id(transaction.TransactionId);
  request.set_currency_code(transaction.CurrencyCode);
  request.set_localized_description(transaction.LocalizedDescription);
  request.set_localized_price(transaction.LocalizedPrice);
  request.set_localized_price_string(transaction.LocalizedPriceString);
  request.set_localized_title(transaction.LocalizedTitle);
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
