#include "economy/till/till_controller.h"

#include "economy/store/payments_service.h"
#include "engine/scenes.h"

namespace economy {

void TillController::Keep(engine::Store& store) {
  auto* play = dynamic_cast<engine::PlayStore*>(&store);
  if (!play) return;
  auto& scenes = engine::App::Current().Get<engine::Scenes>();
  play->AtTill(&scenes, [&scenes](const engine::StoreItem& item) { scenes.Open<TillController>(item); });
}

void TillController::Given(const engine::StoreItem& item) {
  m_price = QString::fromStdString(item.PriceText);
  for (const auto& pack : Get<PaymentsService>().PricePoints())
    if (pack.product_id() == item.Id) m_chips = pack.goods_amount();
}

void TillController::Awake() {
  On("BTN_Pay", [this] { Leave(true); });
  On("BTN_TillBack", [this] { Leave(false); });
}

void TillController::Destroyed() { Leave(false); }

void TillController::Leave(bool isPaid) {
  if (std::exchange(m_isDone, true)) return;
  Unload();
  auto& store = Get<engine::PlayStore>();
  isPaid ? store.Pay() : store.TurnBack();
}

}  // namespace economy
