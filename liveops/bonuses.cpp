#include "liveops/bonuses.h"

#include <algorithm>

#include "liveops/live_ops_service.h"

namespace liveops {

void Bonus::CollectBonus(engine::Reply<api::CallbackResponse> reply) const {
  if (!CollectButton || !CollectButton->has_callback_request())
    return reply.Fail(engine::Status::FailedPrecondition, "this bonus cannot be claimed");
  engine::App::Current().Get<LiveOpsService>().SendCallbackRequest(CollectButton->callback_request(), std::move(reply));
}

DailyBonus::DailyBonus(std::shared_ptr<const api::ShowRoulette> roulette) : ShowRoulette(std::move(roulette)) {
  Title = ShowRoulette->title();
  Subtitle = ShowRoulette->subtitle();
  for (const auto& value : ShowRoulette->values())
    PossiblePrizes.push_back({value.economic_resource().type(), value.economic_resource().amount()});
  if (ShowRoulette->winner_position() < PossiblePrizes.size())
    WonPrize = PossiblePrizes[ShowRoulette->winner_position()];
  const auto& buttons = ShowRoulette->buttons();
  const auto first = std::min_element(buttons.begin(), buttons.end(),
                                      [](const auto& one, const auto& other) { return one.order() < other.order(); });
  if (first != buttons.end()) CollectButton = PartOf(ShowRoulette, *first);
}

ProgressiveDailyBonus::ProgressiveDailyBonus(const std::shared_ptr<const api::ShowProgressiveBonus>& calendar) {
  Title = calendar->title();
  Subtitle = calendar->subtitle();
  if (calendar->has_button()) CollectButton = PartOf(calendar, calendar->button());
  for (const auto& step : calendar->steps()) Steps.push_back(PartOf(calendar, step));
}

int ProgressiveDailyBonus::GetCurrentStep() const {
  const auto current = std::find_if(Steps.begin(), Steps.end(), [](const auto& step) { return step->current(); });
  return current == Steps.end() ? -1 : int(current - Steps.begin());
}

SuperDailyBonus::SuperDailyBonus(const std::shared_ptr<const api::ShowSuperDailyBonus>& offer)
    : DailyBonus(PartOf(offer, offer->show_roulette())),
      PricePoint(offer->price_point()),
      ItsLastChance(offer->last_chance()),
      Skin(offer->skin()) {
  if (offer->has_ends_at()) EndsAt = std::chrono::sys_seconds(std::chrono::seconds(offer->ends_at().seconds()));
}

}  // namespace liveops
