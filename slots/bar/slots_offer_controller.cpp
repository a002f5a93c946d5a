#include "slots/bar/slots_offer_controller.h"

#include "core/event_bus.h"
#include "economy/shop/shown_pack.h"
#include "economy/store/store_purchaser.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr int Chest = 5;  // the heap that lies in one

QString Number(int64_t chips) { return QString::fromStdString(shell::ToQuantityFormatString(chips)); }

}  // namespace

void SlotsOfferController::Awake() {
  std::vector<economy::ShownPack> packs;
  for (const auto& pack : m_offer.Packs) {
    const int number = int(packs.size());
    const auto* product = Get<economy::StorePurchaser>().GetPack(pack.product_id());
    const int64_t base = pack.goods_base_amount(), more = pack.goods_extra_amount();
    const bool hasMore = more > 0 && base > 0;
    const bool isLast = packs.size() + 1 == m_offer.Packs.size();
    packs.push_back({.heap = m_offer.IsChest ? Chest : 2 * number + 2,
                     .chips = Number(std::max<int64_t>(pack.goods_amount(), base + more)),
                     .before = hasMore ? Number(base) : QString(),
                     .more = hasMore ? QStringLiteral("+%1%").arg(more * 100 / base) : QString(),
                     .price = product ? QString::fromStdString(product->PriceText) : QString(),
                     .hue = isLast ? QStringLiteral("violet") : QString()});
    On("BTN_Pack" + std::to_string(number), [this, number] { Buy(number); });
  }
  m_packs = shell::ForQml(packs);
  m_isChest = m_offer.IsChest;
  On("BTN_Close", [this] { Leave(); });
  if (m_offer.HasEnd())
    m_time.ActivateCountdown(m_offer.SecondsLeft(), [this] {
      if (m_buying < 0) Leave();
    });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const auto& result) { OnResult(result); });
  bus.On<portal::OnIAPProcessCancelled>(this, [this](const auto&) { GoOn(); });
}

void SlotsOfferController::Buy(int number) {
  if (m_buying >= 0 || IsClosing() || m_offer.IsOver()) return;
  Set(m_buying, number);
  m_claim = Get<portal::PurchaseRewards>().MakeClaim();
  Get<economy::StorePurchaser>().BuyProductID(portal::ItemPricePoint(m_offer.Packs[size_t(number)], "slots_offer"));
}

// The payment may have completed an earlier purchase instead. Of what is paid for and not credited yet, the shop tells.
void SlotsOfferController::OnResult(const portal::OnIAPResult& result) {
  if (!m_claim) return;
  if (result.success) Get<portal::PurchaseRewards>().Show(result.chips, portal::RewardOrigin::InAppPurchase);
  const std::string& wanted = m_offer.Packs[size_t(m_buying)].product_id();
  const auto& purchaser = Get<economy::StorePurchaser>();
  if (result.productId != wanted && purchaser.IsBuying(wanted)) return;
  if (result.success || purchaser.IsPendingPurchase()) return Leave();
  shell::Toast(purchaser.WhyNot(), false);
  GoOn();
}

// After a payment that brought nothing; the offer may have ended meanwhile.
void SlotsOfferController::GoOn() {
  m_claim.reset();
  Set(m_buying, -1);
  if (m_offer.IsOver()) Unload();
}

void SlotsOfferController::Leave() {
  if (m_buying >= 0) Get<economy::StorePurchaser>().TurnBack();  // what is paid for comes all the same
  m_claim.reset();                                               // … and somebody else shows it then
  Unload();
}

}  // namespace slots
