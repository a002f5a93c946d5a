#include "bingo/shop/purchase_tracking.h"

#include "bingo/bingo_service.h"
#include "portal/events.h"
#include "telemetry/tracking/tracking_service.h"

namespace bingo {

void TrackPurchase(const std::string& way, int cards, int64_t price, const engine::TextPairs& more) {
  auto& app = engine::App::Current();
  engine::TextPairs what = {{"userID", app.Get<BingoService>().Client.Account().User.ID}};
  what.insert(what.end(), more.begin(), more.end());
  app.Get<engine::EngineAnalytics>().CustomEvent("purchase-pack-" + way, what);
  auto& tracking = app.Get<telemetry::TrackingService>();
  tracking.TrackEvent(
      telemetry::TrackingEvents::corvane_buy_cartons,
      {{std::to_string(cards), std::to_string(price) + "; " + std::to_string(engine::Loop::Current().RealTime())}});
  tracking.TrackEvent(telemetry::TrackingEvents::spend_virtual_currency,
                      {{"description", "cards"},
                       {"number_items", std::to_string(cards)},
                       {"total_value", std::to_string(cards * price)},
                       {"game_id", portal::GameIds::Bingo}});
}

}  // namespace bingo
