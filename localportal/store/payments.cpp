#include "localportal/store/payments.h"

#include <algorithm>

#include "localportal/accounts/passwords.h"
#include "localportal/liveops/content.h"
#include "localportal/liveops/wheels.h"
#include "quillongames/api/payment/payment.rpc.h"

namespace localportal {

using engine::Status;

Payments::Payments(Portal& portal)
    : m_portal(portal),
      m_database(portal.Get<Database>()),
      m_secret(m_database.Remembered("payments", Passwords::Random(16))) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS payments (transaction_id TEXT PRIMARY KEY, account INTEGER NOT NULL, "
      "product TEXT NOT NULL, chips INTEGER NOT NULL, paid_at INTEGER NOT NULL)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS promised_packs (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, "
      "product TEXT NOT NULL, pack BLOB NOT NULL, PRIMARY KEY (account, product))");
}

std::vector<Payments::Pack> Payments::Packs() const {
  std::vector<Pack> packs;
  m_portal.Get<LiveOpsContent>().Each<Pack>([&](const Pack& pack) { packs.push_back(pack); });
  return packs;
}

std::optional<Payments::Pack> Payments::Find(const std::string& productId) const {
  for (const auto& pack : Packs())
    if (pack.product_id() == productId) return pack;
  return std::nullopt;
}

bool Payments::HasBoughtToday(int64_t player, const Pack& pack) {
  return !m_database
              .Ask("SELECT 1 FROM payments WHERE account = ? AND product = ? AND paid_at BETWEEN ? AND ? LIMIT 1",
                   {player, pack.product_id(), Bonuses::Midnight() - 24 * 3600, Bonuses::Midnight()})
              .empty();
}

bool Payments::HasEverBought(int64_t player) {
  return !m_database.Ask("SELECT 1 FROM payments WHERE account = ? LIMIT 1", {player}).empty();
}

bool Payments::HasBoughtDearest(int64_t player) {
  const auto packs = Packs();
  const auto dearest = std::ranges::max_element(packs, {}, &Pack::goods_base_amount);
  return dearest != packs.end() &&
         !m_database
              .Ask("SELECT 1 FROM payments WHERE account = ? AND product = ? LIMIT 1", {player, dearest->product_id()})
              .empty();
}

void Payments::Sign(Pack& pack, int64_t player) const {
  pack.clear_signature();
  pack.set_signature(Passwords::Digest(m_secret + "/" + std::to_string(player) + "/" + pack.SerializeAsString()));
}

bool Payments::IsSigned(const Pack& pack, int64_t player) const {
  Pack ours = pack;
  Sign(ours, player);
  return ours.signature() == pack.signature();
}

int Payments::SliceOf(int64_t player, const PaidWheel& wheel) {
  constexpr int Paid = 1;
  const auto bought = m_database.Ask("SELECT COUNT(*) FROM payments WHERE account = ? AND product = ?",
                                     {player, wheel.price_point().product_id()});
  return localportal::SliceOf(wheel.show_roulette(), bought.at(0).Int(0), player, Paid);
}

int64_t Payments::ChipsFor(int64_t player, const Pack& pack) {
  int64_t chips = pack.goods_amount();
  m_portal.Get<LiveOpsContent>().Each<PaidWheel>([&](const PaidWheel& wheel) {
    if (wheel.price_point().product_id() == pack.product_id() && !wheel.show_roulette().values().empty())
      chips = wheel.show_roulette().values(SliceOf(player, wheel)).economic_resource().amount();
  });
  return chips;
}

void Payments::Promise(int64_t player, const Pack& pack) {
  Pack promised = pack;
  promised.set_goods_amount(ChipsFor(player, pack));
  m_database.Run("INSERT OR REPLACE INTO promised_packs VALUES (?, ?, ?)",
                 {player, pack.product_id(), promised.SerializeAsString()});
}

std::optional<Payments::Pack> Payments::TakePromised(int64_t player, const std::string& productId) {
  const auto kept =
      m_database.Ask("SELECT pack FROM promised_packs WHERE account = ? AND product = ?", {player, productId});
  Pack pack;
  if (!kept.empty() && pack.ParseFromString(kept.front().Text(0))) {
    m_database.Run("DELETE FROM promised_packs WHERE account = ? AND product = ?", {player, productId});
    return pack;
  }
  auto offered = Find(productId);
  if (offered) offered->set_goods_amount(ChipsFor(player, *offered));
  return offered;
}

Answer<Payments::Pack> Payments::Credit(int64_t player, const std::string& transactionId,
                                        const std::string& productId) {
  std::optional<Pack> sold;
  bool isAnothers = false;
  m_database.Together([&] {
    const auto known =
        m_database.Ask("SELECT account, product, chips FROM payments WHERE transaction_id = ?", {transactionId});
    if (!known.empty()) {
      isAnothers = known.front().Int(0) != player;
      sold.emplace().set_product_id(known.front().Text(1));
      sold->set_goods_amount(known.front().Int(2));
      return;
    }
    sold = TakePromised(player, productId);
    if (!sold) return;
    m_database.Run("INSERT INTO payments VALUES (?, ?, ?, ?, ?)",
                   {transactionId, player, productId, int64_t(sold->goods_amount()), Database::Now()});
    m_portal.Get<Accounts>().Pay(player, sold->goods_amount());
  });
  if (!sold) return Refusal{Status::NotFound, "no such pack"};
  if (isAnothers) return Refusal{Status::PermissionDenied, "another player's payment"};
  return *sold;
}

namespace {

using quillongames::api::payment::PaymentNotificationRequest;
using quillongames::api::payment::PaymentNotificationResponse;
using quillongames::api::payment::RecordPaymentTryRequest;
using quillongames::api::payment::RecordPaymentTryResponse;

// Whether the store on this machine says that it was paid.
bool IsPaid(const PaymentNotificationRequest& request) {
  const auto& receipt = request.google_play_store();
  return !request.transaction_id().empty() && receipt.transaction_id() == request.transaction_id() &&
         receipt.purchase_state() == "Purchased" && receipt.purchase_token() == "token-of-" + request.transaction_id();
}

Answer<PaymentNotificationResponse> NotifyPayment(Portal& portal, const Account& who,
                                                  const PaymentNotificationRequest& request) {
  if (!IsPaid(request)) return Refusal{Status::InvalidArgument, "the store knows nothing of it"};
  const auto sold = portal.Get<Payments>().Credit(who.Id, request.transaction_id(), request.product_id());
  if (const auto refusal = sold.Refused()) return *refusal;
  PaymentNotificationResponse response;
  auto& credited = *response.add_resources();
  credited.set_name("chips");
  credited.set_balance(portal.Get<Accounts>().Find(who.Id)->Chips);
  *credited.mutable_price_point() = sold.Given();
  return response;
}

const Serves payments([](Portal& portal) {
  portal.Get<Accounts>().AtSignIn([&portal](const Account& who, Accounts::SignInData& data) {
    quillongames::api::payment::PricePoints packs;
    for (auto& pack : portal.Get<Payments>().Packs()) {
      portal.Get<Payments>().Sign(pack, who.Id);
      *packs.add_price_points() = pack;
    }
    data.Add(packs);
  });
  OnOwn<rpc::PaymentService::RecordPaymentTry>(
      portal,
      [&portal](const Account& who, const RecordPaymentTryRequest& request) -> Answer<RecordPaymentTryResponse> {
        auto& payments = portal.Get<Payments>();
        if (!payments.IsSigned(request.price_point(), who.Id) || !payments.Find(request.price_point().product_id()))
          return Refusal{Status::NotFound, "no such pack"};
        payments.Promise(who.Id, request.price_point());
        RecordPaymentTryResponse response;
        response.set_payload(Passwords::Random(8));
        return response;
      });
  OnOwn<rpc::PaymentService::NotifyPayment>(
      portal, [&portal](const Account& who, const auto& request) { return NotifyPayment(portal, who, request); });
});

}  // namespace
}  // namespace localportal
