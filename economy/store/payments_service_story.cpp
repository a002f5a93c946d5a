// What the backend is told of a purchase, and what it refuses.
#include "economy/shop/payments_controller.h"
#include "economy/store/payments_service.h"
#include "localportal/store/payments.h"
#include "net/session_service.h"
#include "quillongames/api/payment/payment.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using economy::payment::PricePoint;

namespace {

struct PaymentsToBackend : stage::Story {
  PaymentsToBackend() { stage::SignIn(stage); }

  economy::PaymentsService& Service() { return stage.Get<economy::PaymentsService>(); }
  template <class Transaction>
  economy::payment::PaymentNotificationRequest Told(
      void (economy::PaymentsService::*notify)(const Transaction&, engine::Reply<economy::Payment>),
      Transaction transaction) {
    transaction.ProductId = "veltra.chips.1";
    transaction.TransactionId = "42";
    transaction.PricePoint = &Service().PricePoints().front();
    (Service().*notify)(transaction, {});
    stage.Run(0.1_s);
    return stage.Portal()
        .ArrivalsOf<rpc::PaymentService::NotifyPayment>()
        .back()
        .As<economy::payment::PaymentNotificationRequest>();
  }
};

}  // namespace

TEST_F(PaymentsToBackend, AnAppleReceiptIsUnwrapped) {
  const struct {
    const char *Receipt, *Sent;
  } cases[] = {
      {R"({"Store": "AppleAppStore", "Payload": "MIIT"})", "MIIT"},
      {R"({"Payload": "MI\IT"})", "MI IT"},
      {R"({"Store": "AppleAppStore"})", ""},
      {R"(MI\IT)", R"(MI\IT)"},
  };
  for (const auto& one : cases) {
    economy::AppleTransaction transaction;
    transaction.PurchaseToken = one.Receipt;
    transaction.Quantity = "1";
    const auto told = Told(&economy::PaymentsService::NotifyMobilePaymentIOS, transaction);
    EXPECT_EQ(told.apple_app_store().purchase_token(), one.Sent) << one.Receipt;
    EXPECT_EQ(told.apple_app_store().original_transaction_identifier(), "42");
    EXPECT_EQ(told.apple_app_store().quantity(), "1");
    EXPECT_EQ(told.user_id(), stage.Get<net::SessionService>().UserId());
    EXPECT_EQ(told.product_id(), "veltra.chips.1");
  }
}

TEST_F(PaymentsToBackend, AHuaweiReceiptIsItsToken) {
  economy::HuaweiTransaction transaction;
  transaction.PurchaseToken = "IAP";
  const auto told = Told(&economy::PaymentsService::NotifyMobilePaymentHuawei, transaction);
  EXPECT_EQ(told.receipt_case(), told.kHuaweiStore);
  EXPECT_EQ(told.huawei_store().token(), "IAP");
  EXPECT_EQ(told.price_point().SerializeAsString(), Service().PricePoints().front().SerializeAsString());
}

TEST_F(PaymentsToBackend, APackIsSoldOnlyAsItWasOffered) {
  const PricePoint offered = Service().PricePoints().front();
  const struct {
    const char* What;
    std::function<void(PricePoint&)> Change;
    bool IsSold = false;
  } cases[] = {
      {"as offered", [](auto&) {}, true},
      {"with more chips", [](auto& pack) { pack.set_goods_amount(1'000'000'000); }},
      {"another product", [](auto& pack) { pack.set_product_id("veltra.chips.6"); }},
      {"without a signature", [](auto& pack) { pack.clear_signature(); }},
      {"another player's", [&](auto& pack) { stage.Portal().Get<localportal::Payments>().Sign(pack, 2); }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.What);
    PricePoint pack = offered;
    one.Change(pack);
    std::optional<economy::OnPaymentTryRecorded> answer;
    struct : engine::Owner {
    } asking;
    Service().RecordPaymentTry(pack, {&asking, [&](const auto& given) { answer = given; }});
    stage.RunUntil([&] { return answer.has_value(); });
    EXPECT_EQ(answer->Ok, one.IsSold);
    EXPECT_EQ(answer->Data.empty(), !one.IsSold);
  }
}

TEST_F(PaymentsToBackend, TheShopSaysSoIfAPackIsRefused) {
  auto packs = Service().PricePoints();
  for (auto& pack : packs) pack.set_signature("forged");
  Service().SetPricePoints(packs);
  stage.Open<economy::PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_Pack0");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("TillScene"));
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::PaymentsScene));
}
