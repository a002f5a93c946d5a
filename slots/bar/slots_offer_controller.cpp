#include "slots/bar/slots_offer_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "economy/shop/shown_pack.h"
#include "economy/store/store_purchaser.h"
#include "portal/events.h"
#include "portal/hud/not_open_yet.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/scene_management.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"
#include "slots/platform/lobby_calls.h"

namespace slots {
namespace {

using shell::operator""_text;

// Null if the portal doesn't sell it.
const economy::payment::PricePoint* SoldHere(const std::string& code) {
  const auto& packs = engine::App::Current().Get<economy::PaymentsService>().PricePoints();
  const auto pack = std::ranges::find(packs, code, &economy::payment::PricePoint::product_id);
  return pack == packs.end() ? nullptr : &*pack;
}

QString Number(int64_t chips) { return QString::fromStdString(shell::ToQuantityFormatString(chips)); }

// As the store writes it, if it knows the pack.
std::string PriceOf(const PaymentOption& pack) {
  const auto* sold = engine::App::Current().Get<economy::StorePurchaser>().GetPack(pack.PaymentCode);
  return sold ? sold->PriceText
              : CurrencySymbol(pack.ISOCurrencyCode) + shell::ToQuantityFormatStringNonZero(pack.FinalPrice, 2);
}

}  // namespace

SlotsOffer SlotsOffer::Of(const UserNotification& notice) {
  SlotsOffer offer{.Packs = notice.PaymentDataList};
  std::ranges::stable_sort(offer.Packs, {}, &PaymentOption::FinalPrice);
  if (offer.Packs.size() > MostPacks) offer.Packs.resize(MostPacks);
  if (notice.MinutesToShow >= 0) offer.EndsAt = engine::Loop::Current().RealTime() + notice.MinutesToShow * 60;
  return offer;
}

void SlotsOfferController::Awake() {
  std::vector<economy::ShownPack> packs;
  for (const auto& pack : m_offer.Packs) {
    const int number = int(packs.size());
    const auto* sold = SoldHere(pack.PaymentCode);  // then the portal credits the chips, and its number counts
    const int64_t base = sold ? sold->goods_base_amount() : pack.CoinsValue;
    const int64_t more = sold ? sold->goods_extra_amount() : pack.FreeCoins;
    const int64_t all = sold ? sold->goods_amount() : pack.TotalCoins;
    const bool hasMore = more > 0 && base > 0;
    const bool isLast = packs.size() + 1 == m_offer.Packs.size();
    packs.push_back({.heap = 2 * number + 2,
                     .chips = Number(std::max(all, base + more)),
                     .before = hasMore ? Number(base) : QString(),
                     .more = hasMore ? QStringLiteral("+%1%").arg(more * 100 / base) : QString(),
                     .price = QString::fromStdString(PriceOf(pack)),
                     .hue = isLast ? QStringLiteral("violet") : QString()});
    On("BTN_Pack" + std::to_string(number), [this, number] { Buy(number); });
  }
  m_packs = shell::ForQml(packs);
  On("BTN_Close", [this] { Close(); });
  const double left = m_offer.EndsAt - engine::Loop::Current().RealTime();
  if (m_offer.EndsAt >= 0)
    m_time.ActivateCountdown(left, [this] {
      if (m_buying < 0) Unload();
    });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const portal::OnIAPResult& result) {
    if (m_buying < 0) return;
    const std::string& wanted = m_offer.Packs[size_t(m_buying)].PaymentCode;
    if (result.productId != wanted && Get<economy::StorePurchaser>().IsBuying(wanted)) return;  // an earlier one
    if (result.success) return Unload();  // the shop shows the chips
    Set(m_buying, -1);
    shell::Toast("PURCHASE_REJECTED_DESCRIPTION"_text, false);
  });
  bus.On<portal::OnIAPProcessCancelled>(this, [this](const auto&) { Set(m_buying, -1); });
}

void SlotsOfferController::Buy(int number) {
  if (m_buying >= 0 || IsClosing()) return;
  if (const auto* pack = SoldHere(m_offer.Packs[size_t(number)].PaymentCode)) {
    Set(m_buying, number);
    return Get<economy::StorePurchaser>().BuyProductID(portal::ItemPricePoint(*pack, "slots_offer"));
  }
  OnModuleClosed(&Get<shell::SceneManagement>(), [] { portal::OpenScene(core::SceneUtils::PaymentsScene); });
  Unload();
}

void SlotsOfferController::Close() {
  if (m_buying >= 0) Get<economy::StorePurchaser>().TurnBack();  // what is paid for comes all the same
  Unload();
}

}  // namespace slots
