#include "engine/doors/store.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/files.h"
#include "engine/loop.h"
#include "engine/packed.h"

namespace engine {
namespace {

const Provides<Store, PlayStore> store;

constexpr const char* UnconfirmedFile = "play_store.txt";  // a purchase each line
constexpr double UsualPrice = 4.99;

std::string PlayTokenOf(const std::string& transactionId) { return "token-of-" + transactionId; }

double PlayPriceOf(const std::string& itemId) {
  const auto prices = Packed::ReadJson("PlayStorePrices.json");
  if (!prices || !prices.Data.is_object()) return UsualPrice;
  const auto price = prices.Data.find(itemId);
  return price != prices.Data.end() && price->is_number() ? price->get<double>() : UsualPrice;
}

}  // namespace

PlayStore::PlayStore() {
  std::istringstream lines(Get<Files>().Read(UnconfirmedFile).Data);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream parts(line);
    StorePurchase purchase;
    for (auto* part : {&purchase.ItemId, &purchase.TransactionId, &purchase.Payload, &purchase.Date})
      std::getline(parts, *part, '\t');
    if (purchase.TransactionId.empty()) continue;
    purchase.Token = PlayTokenOf(purchase.TransactionId);  // it stands in no file
    m_unconfirmed.push_back(std::move(purchase));
  }
}

void PlayStore::Keep() const {
  std::string lines;
  for (const auto& one : m_unconfirmed)
    lines += one.ItemId + '\t' + one.TransactionId + '\t' + one.Payload + '\t' + one.Date + '\n';
  Get<Files>().Write(UnconfirmedFile, lines);
}

std::string_view NameOf(StoreFailure failure) {
  static constexpr std::array<std::string_view, 8> Names = {
      "PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",   "SignatureInvalid",
      "UserCancelled",         "PaymentDeclined",         "DuplicateTransaction", "Unknown"};
  return Names[std::min(size_t(failure), Names.size() - 1)];
}

void PlayStore::Start(const std::vector<std::string>& itemIds, Reply<Nothing> reply) {
  Record("Start");
  if (!m_refusal.empty()) return reply.Fail(Status::Unavailable, m_refusal);
  m_isStarted = true;
  Fetch(itemIds, std::move(reply));
  // What was never confirmed comes back with each start.
  for (const auto& purchase : std::vector(m_unconfirmed)) m_onPurchase(purchase);
}

void PlayStore::Fetch(const std::vector<std::string>& itemIds, Reply<Nothing> reply) {
  if (!m_isStarted) return reply.Fail(Status::FailedPrecondition, "PurchasingUnavailable");
  for (const auto& id : itemIds) {
    Record("Fetch " + id);
    const auto offered = m_offered.find(id);
    if (offered != m_offered.end())
      m_known[id] = offered->second;
    else if (!m_known.contains(id)) {
      const double price = PlayPriceOf(id);
      m_known[id] = {.Id = id,
                     .StoreId = id,
                     .Title = id,
                     .PriceText = "$" + QString::number(price, 'f', 2).toStdString(),
                     .Currency = "USD",
                     .Price = price};
    }
  }
  reply.Succeed({});
}

const StoreItem* PlayStore::Find(const std::string& itemId) const {
  const auto found = m_known.find(itemId);
  return found == m_known.end() ? nullptr : &found->second;
}

void PlayStore::Buy(const std::string& itemId, const std::string& payload) {
  Record("Buy " + itemId);
  const auto* item = Find(itemId);
  if (!item || !item->IsAvailable) return m_onFailure(itemId, StoreFailure::ProductUnavailable);
  if (m_bought) return m_onFailure(itemId, StoreFailure::ExistingPurchasePending);
  m_bought.emplace();
  m_bought->ItemId = itemId;
  m_bought->Payload = payload;
  m_atTill.HasListeners() ? m_atTill(*item) : Pay();
}

void PlayStore::Pay() {
  auto purchase = std::exchange(m_bought, std::nullopt);
  if (!purchase) return;
  if (const auto failure = std::exchange(m_nextFailure, std::nullopt)) return m_onFailure(purchase->ItemId, *failure);
  if (m_isHolding)
    m_held.push_back(std::move(*purchase));
  else
    Deliver(std::move(*purchase));
}

void PlayStore::TurnBack() {
  if (const auto purchase = std::exchange(m_bought, std::nullopt))
    m_onFailure(purchase->ItemId, StoreFailure::UserCancelled);
}

void PlayStore::Deliver(StorePurchase purchase) {
  if (purchase.ItemId.empty()) {
    if (m_held.empty()) return;
    purchase = m_held.front();
    m_held.erase(m_held.begin());
  }
  if (purchase.TransactionId.empty()) {
    // Another number in each run, as the backend takes a payment only once.
    const auto now = std::chrono::duration_cast<std::chrono::milliseconds>(Loop::Current().Utc().time_since_epoch());
    purchase.TransactionId = "PLAY." + std::to_string(now.count()) + "-" + std::to_string(++m_lastTransaction);
  }
  if (purchase.Token.empty()) purchase.Token = PlayTokenOf(purchase.TransactionId);
  if (purchase.Date.empty())
    purchase.Date = QDateTime::fromSecsSinceEpoch(std::chrono::system_clock::to_time_t(Loop::Current().Utc()), Qt::UTC)
                        .toString(Qt::ISODate)
                        .toStdString();
  m_unconfirmed.push_back(purchase);
  Keep();
  m_onPurchase(purchase);
}

void PlayStore::Confirm(const std::string& transactionId) {
  Record("Confirm " + transactionId);
  std::erase_if(m_unconfirmed, [&](const auto& purchase) { return purchase.TransactionId == transactionId; });
  Keep();
}

void PlayStore::Offer(StoreItem item) { m_offered[item.Id] = std::move(item); }
void PlayStore::RefuseStart(std::string reason) { m_refusal = std::move(reason); }
void PlayStore::FailNext(StoreFailure failure) { m_nextFailure = failure; }
void PlayStore::HoldPurchases(bool hold) { m_isHolding = hold; }

}  // namespace engine
