#include "economy/store/store_purchaser.h"

#include <QtCore/QDebug>
#include <QtCore/QLocale>
#include <algorithm>

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "economy/store/pending_iap_listener.h"
#include "economy/store/purchase_owners.h"
#include "economy/till/till_controller.h"
#include "engine/ask.h"
#include "engine/doors/analytics.h"
#include "engine/packed.h"
#include "login/patience.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace economy {

using engine::Nothing;
using engine::Result;
using engine::Status;
using engine::StorePurchase;
using portal::OnIAPProcessCancelled;
using portal::OnIAPResult;
using shell::operator""_text;
using telemetry::TrackingEvents;

namespace {

const engine::Provides<portal::IMobilePurchaser, StorePurchaser> purchaser;

const net::ReadsLogin packsOfSignIn([](const net::OnLoginEvent& event, const auto&) {
  auto& app = engine::App::Current();
  app.Get<PaymentsService>().SetPricePoints(event.PricePoints);
  app.Get<StorePurchaser>().SetPacks(event.PricePoints);
});

constexpr const char* PurchaseStepKey = "TEMP_ID";
constexpr double SecondsToFetchAgain = 15;

// What the app may always sell, before a sign-in tells more.
struct PurchaserProducts {
  static constexpr const char* File = "ScriptObjects/PurchaserProductsBingo.json";
  std::vector<std::string> androidProducts, iosProducts, huaweiProducts;
  FIELDS(androidProducts, iosProducts, huaweiProducts)
};

struct PurchasedProductInfo {
  std::string productId, transactionId, pricePoint, currency, chips;
  FIELDS(productId, transactionId, pricePoint, currency, chips)
};

// After any other failure the payment may still be credited, so it must be told again.
bool IsRefusal(Status code) {
  return code == Status::InvalidArgument || code == Status::NotFound || code == Status::AlreadyExists ||
         code == Status::PermissionDenied || code == Status::FailedPrecondition || code == Status::OutOfRange;
}

// 4.99, 5: as the device writes it.
std::string PriceOf(const engine::StoreItem* product) {
  auto locale = QLocale::system();
  locale.setNumberOptions(QLocale::OmitGroupSeparator);
  return product ? locale.toString(product->Price, 'f', QLocale::FloatingPointShortest).toStdString() : std::string();
}

const char* NameOfState(StorePurchase::State state) {
  return state == StorePurchase::State::Purchased   ? "Purchased"
         : state == StorePurchase::State::Cancelled ? "Cancelled"
                                                    : "Refunded";
}

}  // namespace

StorePurchaser::StorePurchaser() : m_store(Get<engine::Store>()) {
  Get<PendingIAPListener>();
  TillController::Keep(m_store);
  m_store.OnPurchase(this, [this](const StorePurchase& purchase) { ProcessPurchase(purchase); });
  m_store.OnFailure(this, [this](const std::string& item, engine::StoreFailure why) { OnPurchaseFailed(item, why); });
  Get<core::UiBus>().On<portal::OnLobbyInitialized>(this, [this](const auto&) { ProcessPending(); });
  StartStore();
}

void StorePurchaser::StartStore() {
  PurchaserProducts products;
  core::FromJson(engine::Packed::Read(PurchaserProducts::File).Data, products);
  m_store.Start(products.androidProducts, {this, [this](const Result<Nothing>& answer) {
                                             if (answer) return FetchPacks();
                                             qWarning("[StorePurchaser] OnInitializeFailed: %s", answer.Error.c_str());
                                           }});
}

void StorePurchaser::SetPacks(std::vector<payment::PricePoint> pricePoints) {
  m_pricePoints = std::move(pricePoints);
  IsInitialized() ? FetchPacks() : StartStore();
}

void StorePurchaser::FetchPacks() {
  std::vector<std::string> ids;
  for (const auto& pack : m_pricePoints) ids.push_back(pack.product_id());
  if (!ids.empty()) m_store.Fetch(ids, {});
}

void StorePurchaser::SetNewPack(const payment::PricePoint& pricePoint, engine::Reply<Nothing> reply) {
  m_pricePoints.push_back(pricePoint);
  m_store.Fetch({pricePoint.product_id()}, std::move(reply));
}

void StorePurchaser::FetchProductPriceLocalized(const std::string& productId, engine::Reply<std::string> price) {
  FetchPrice(productId, std::move(price));
}

engine::Routine StorePurchaser::FetchPrice(std::string productId, engine::Reply<std::string> price) {
  co_await engine::When([this] { return IsInitialized(); });
  const auto fetched = co_await engine::Ask(m_store, &engine::Store::Fetch, std::vector{productId});
  const auto* item = m_store.Find(productId);
  if (!fetched)
    price.Fail(fetched);
  else if (!item)
    price.Fail(Status::NotFound, "the store doesn't sell it");
  else
    price.Succeed(item->PriceText);
}

const char* StorePurchaser::WhyNot() const {
  return m_wasAtTill ? "PURCHASE_REJECTED_DESCRIPTION"_text : "PURCHASE_NOT_PAID"_text;
}

void StorePurchaser::BuyProductID(const portal::ItemPricePoint& item) {
  const std::string id = item.PricePoint.product_id();
  qInfo("[StorePurchaser] BuyProductID: pricePoint.ProductId=%s", id.c_str());
  MarkStep();
  if (!IsInitialized()) return FailToStart({}, "BuyProductID FAIL. Not initialized.");
  if (IsPendingPurchase()) {
    for (const auto& purchase : m_pending) m_wanted.insert(purchase.TransactionId);
    return ProcessPending();
  }
  m_currentItem.emplace(item);
  const auto* product = m_store.Find(id);
  if (!product || !product->IsAvailable) return FailToStart(id, "BuyProductID FAIL. Not available to purchase: " + id);
  m_completed.erase(id);
  Track(FEATURE_PAYMENTS_PURCHASE_STARTED_ACTION_NAME, id, {}, true);
  m_isNoting = true;
  const engine::Reply<std::string> noted(this, [this, id, attempt = ++m_attempt](const OnPaymentTryRecorded& answer) {
    if (attempt != m_attempt) return;
    m_isNoting = false;
    answer ? Buy(id, answer.Data) : FailToStart(id, answer.Error);
  });
  Get<PaymentsService>().RecordPaymentTry(item.PricePoint, Get<login::Patience>().Limit(noted));
}

void StorePurchaser::TurnBack() {
  if (!std::exchange(m_isNoting, false)) return;
  ++m_attempt;
  m_currentItem.reset();
}

void StorePurchaser::Buy(const std::string& itemId, const std::string& payload) {
  m_payload = payload;
  Get<PurchaseOwners>().Remember(itemId, payload, Get<net::SessionService>().UserId());
  VisitStore(true);
  m_wasAtTill = true;
  m_store.Buy(itemId, payload);
}

const payment::PricePoint* StorePurchaser::PackOf(const std::string& itemId) const {
  if (IsBuying(itemId)) return &m_currentItem->PricePoint;
  const auto pack = std::ranges::find(m_pricePoints, itemId, &payment::PricePoint::product_id);
  return pack == m_pricePoints.end() ? nullptr : &*pack;
}

// Another purchase may be under way by then.
void StorePurchaser::Ended(const std::string& itemId) {
  if (IsBuying(itemId)) m_currentItem.reset();
}

bool StorePurchaser::IsMine(const StorePurchase& purchase) const {
  const auto owner = Get<PurchaseOwners>().OwnerOf(purchase);
  return owner.empty() || owner == Get<net::SessionService>().UserId();
}

bool StorePurchaser::IsPendingPurchase() const {
  return std::any_of(m_pending.begin(), m_pending.end(), [this](const auto& purchase) { return IsMine(purchase); });
}

// Time that the player spends in the store's dialog is not time away.
void StorePurchaser::VisitStore(bool isThere) {
  if (std::exchange(m_isAtStore, isThere) == isThere) return;
  auto& bus = Get<core::UiBus>();
  isThere ? bus.Send(shell::PaymentStarted{}) : bus.Send(shell::PaymentCompleted{});
}

void StorePurchaser::ProcessPending() {
  for (const auto& purchase : std::exchange(m_pending, {})) {
    if (!IsMine(purchase)) {
      m_pending.push_back(purchase);
      continue;
    }
    Get<telemetry::TrackingService>().TrackEvent(
        TrackingEvents::corvane_restore_purchase,
        {{"product_id", purchase.ItemId}, {"transaction_id", purchase.TransactionId}, {"has_receipt", "True"}});
    m_unasked.erase(purchase.TransactionId);
    ProcessPurchase(purchase);
  }
}

// What is paid for comes as soon as the line is back. Until it does, the player hears no more of it.
engine::Routine StorePurchaser::FetchPending() {
  while (IsPendingPurchase()) {
    co_await engine::RealSeconds(SecondsToFetchAgain);
    if (m_isAtStore || Get<net::SessionService>().UserId().empty()) continue;
    const auto pending = m_pending;
    for (const auto& purchase : pending) {
      if (!IsMine(purchase) || m_atBackend.contains(purchase.TransactionId)) continue;
      m_unasked.insert(purchase.TransactionId);
      ProcessPurchase(purchase);
    }
  }
}

void StorePurchaser::ProcessPurchase(const StorePurchase& purchase) {
  VisitStore(false);
  m_wasAtTill = true;
  const std::string& id = purchase.TransactionId;
  if (id.empty() || purchase.Token.empty()) {
    Track(FEATURE_PAYMENTS_PURCHASE_FAILED_ACTION_NAME, purchase.ItemId, id, false);
    Tell("buy_error_1", {{"transaction_id", id}, {"user_name", Get<net::SessionService>().Username()}});
    Ended(purchase.ItemId);
    m_store.Confirm(id);
    return Get<core::UiBus>().Send(OnIAPResult{
        .productId = purchase.ItemId, .transactionId = id, .error = "Transaction Rejected: invalid receipt."});
  }
  if (Get<net::SessionService>().UserId().empty() || !IsMine(purchase)) {
    qInfo("[StorePurchaser] ProcessPurchase: its player is not here. It will be resolved later.");
    m_pending.push_back(purchase);
    return;
  }
  if (!m_atBackend.insert(id).second) return;
  MarkStep();
  Tell("buy_steps_2_3");

  GoogleTransaction transaction;
  transaction.ProductId = purchase.ItemId;
  transaction.TransactionId = id;
  transaction.PurchaseDate = purchase.Date;
  transaction.PurchaseState = NameOfState(purchase.How);
  transaction.PurchaseToken = purchase.Token;
  if (const auto* product = m_store.Find(purchase.ItemId)) {
    transaction.CurrencyCode = product->Currency;
    transaction.LocalizedDescription = product->Description;
    transaction.LocalizedPriceString = product->PriceText;
    transaction.LocalizedTitle = product->Title;
    transaction.LocalizedPrice = float(product->Price);
  }
  transaction.PricePoint = PackOf(purchase.ItemId);
  const engine::Reply<Payment> notified(this,
                                        [this, purchase](const OnPayment& answer) { OnAnswer(purchase, answer); });
  Get<PaymentsService>().NotifyMobilePaymentAndroid(transaction, Get<login::Patience>().Limit(notified));
}

void StorePurchaser::OnAnswer(const StorePurchase& purchase, const OnPayment& answer) {
  const std::string& id = purchase.TransactionId;
  const bool isMine = IsMine(purchase);
  m_atBackend.erase(id);
  const bool isWanted = m_wanted.erase(id) > 0;
  if (m_unasked.erase(id) && !answer && !IsRefusal(answer.Code)) return;
  std::erase_if(m_pending, [&id](const auto& one) { return one.TransactionId == id; });
  MarkStep();
  auto& tracking = Get<telemetry::TrackingService>();
  if (answer) {
    const std::string chips = std::to_string(answer.Data.DeltaChips), price = PriceOf(m_store.Find(purchase.ItemId));
    m_completed[purchase.ItemId] = id;
    Tell("buy_steps_3_3");
    Get<engine::EngineAnalytics>().CustomEvent(
        "corvane_purchase_coins",
        {{"UserId", Get<net::SessionService>().UserId()}, {"Price", price}, {"Chips", chips}});
    tracking.TrackEvent(TrackingEvents::corvane_purchase_coins, {{"price", price}, {"chips", chips}});
    Track(FEATURE_PAYMENTS_PURCHASE_COMPLETED_ACTION_NAME, purchase.ItemId, id, true);
  } else {
    qWarning("[StorePurchaser] ProcessPurchase: PAYMENT ERROR: %s", answer.Error.c_str());
    Tell("buy_steps_3_3_error", {{"error", answer.Error}});
    Get<engine::EngineAnalytics>().CustomEvent(
        "corvane_purchase_error", {{"UserId", Get<net::SessionService>().UserId()}, {"Error", answer.Error}});
    tracking.TrackEvent(TrackingEvents::corvane_purchase_error, {{"error", answer.Error}});
    Track(FEATURE_PAYMENTS_PURCHASE_FAILED_ACTION_NAME, purchase.ItemId, id, false);
  }
  if (answer || IsRefusal(answer.Code)) {
    m_store.Confirm(id);
    Get<PurchaseOwners>().Forget(purchase.ItemId, purchase.Payload);
  } else {
    m_pending.push_back(purchase);
    if (!m_fetching.IsRunning()) m_fetching = FetchPending();
  }
  Ended(purchase.ItemId);
  if (!isMine) return;  // another player has signed in meanwhile
  Get<core::UiBus>().Send(OnIAPResult{.success = answer.Ok,
                                      .productId = purchase.ItemId,
                                      .transactionId = id,
                                      .chips = answer.Data.DeltaChips,
                                      .error = answer ? "" : "Transaction Rejected: " + answer.Error,
                                      .isPaid = !answer && !IsRefusal(answer.Code),
                                      .isWanted = isWanted});
}

void StorePurchaser::OnPurchaseFailed(const std::string& itemId, engine::StoreFailure reason) {
  VisitStore(false);
  m_wasAtTill = true;
  auto& bus = Get<core::UiBus>();
  if (m_completed.contains(itemId)) return bus.Send(OnIAPProcessCancelled{});  // late, for what is credited already
  Get<PurchaseOwners>().Forget(itemId, m_payload);
  const std::string name(NameOf(reason));
  qInfo("[StorePurchaser] OnPurchaseFailed: %s, %s", itemId.c_str(), name.c_str());
  MarkStep();
  Tell("buy_steps_2_3_error", {{"reason", name}});
  Track(FEATURE_PAYMENTS_PURCHASE_FAILED_ACTION_NAME, itemId, {}, false);
  Ended(itemId);
  auto& tracking = Get<telemetry::TrackingService>();
  if (reason == engine::StoreFailure::UserCancelled) {
    tracking.TrackEvent(TrackingEvents::PURCHASE_CANCELLED);
    return bus.Send(OnIAPProcessCancelled{});
  }
  tracking.TrackEvent(TrackingEvents::PURCHASE_ERROR, {{"reason", name}});
  bus.Send(OnIAPResult{.error = "Transaction Rejected: " + name});
}

void StorePurchaser::FailToStart(const std::string& itemId, const std::string& error) {
  qWarning("[StorePurchaser] FailRecordingProductPurchase: FAIL. Product: %s, error=%s", itemId.c_str(), error.c_str());
  Tell("buy_steps_record_payment_try_error", {{"reason", "Purchaser failed"}});
  Track(FEATURE_PAYMENTS_PURCHASE_FAILED_ACTION_NAME, itemId, {}, true);
  Ended(itemId);
  m_wasAtTill = false;
  Get<core::UiBus>().Send(OnIAPResult{.productId = itemId, .error = error});
}

std::string StorePurchaser::MarkStep() const {
  auto& preferences = Get<core::PlayerPrefService>();
  const std::string mark = std::to_string(engine::Loop::Current().RealTime());
  preferences.SetString(PurchaseStepKey, mark);
  preferences.Save();
  return mark;
}

void StorePurchaser::Tell(const char* event, const engine::TextPairs& more) const {
  engine::TextPairs parameters = {{"uniqueID", Get<core::PlayerPrefService>().GetString(PurchaseStepKey)},
                                  {"userID", Get<net::SessionService>().UserId()}};
  parameters.insert(parameters.end(), more.begin(), more.end());
  Get<engine::EngineAnalytics>().CustomEvent(event, parameters);
}

void StorePurchaser::Track(const char* action, const std::string& itemId, const std::string& transactionId,
                           bool isByPlayer) const {
  std::string meta;
  if (const auto* product = m_store.Find(itemId)) {
    PurchasedProductInfo info{product->StoreId, transactionId, {}, product->Currency, {}};
    if (product->Price > 0) info.pricePoint = PriceOf(product);
    if (const auto* pack = PackOf(itemId)) info.chips = std::to_string(pack->goods_amount());
    meta = core::ToJson(info);
  }
  Get<telemetry::ActionTriggersTracker>().TrackTrigger(
      action, IsBuying(itemId) ? m_currentItem->TriggerAnalytics : std::string(),
      isByPlayer ? telemetry::TriggerType::User : telemetry::TriggerType::Automatic, meta);
}

}  // namespace economy
