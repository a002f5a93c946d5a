#include "slots/bar/slots_offer.h"

#include <algorithm>

#include "economy/store/store_purchaser.h"

namespace slots {

SlotsOffer SlotsOffer::Of(std::string name, std::vector<PaymentOption> packs, int minutes) {
  auto& app = engine::App::Current();
  const auto& sold = app.Get<economy::PaymentsService>().PricePoints();
  SlotsOffer offer{.Name = std::move(name)};
  std::ranges::stable_sort(packs, {}, &PaymentOption::FinalPrice);
  for (const auto& pack : packs) {
    const auto known = std::ranges::find(sold, pack.PaymentCode, &economy::payment::PricePoint::product_id);
    const auto* product = app.Get<economy::StorePurchaser>().GetPack(pack.PaymentCode);
    if (known != sold.end() && product && product->IsAvailable && offer.Packs.size() < MostPacks)
      offer.Packs.push_back(*known);
  }
  if (minutes >= 0) offer.EndsAt = engine::Loop::Current().RealTime() + minutes * 60;
  return offer;
}

SlotsOffer SlotsOffer::OfChest(const GetLobby::Answer::Personal& jackpot) {
  auto offer = Of("Personal_Jackpot_Limit", {jackpot.JackpotPaymentItemData});
  offer.IsChest = true;
  return offer;
}

double SlotsOffer::SecondsLeft() const { return EndsAt - engine::Loop::Current().RealTime(); }

}  // namespace slots
