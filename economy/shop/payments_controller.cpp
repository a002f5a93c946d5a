#include "economy/shop/payments_controller.h"

#include <QtCore/QPointer>
#include <cmath>
#include <limits>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "economy/shop/shown_pack.h"
#include "economy/store/store_purchaser.h"
#include "engine/doors/analytics.h"
#include "liveops/live_ops_service.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/rewards/reward_controller.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/numbers.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace economy {

using core::SceneUtils;
using shell::operator""_text;
using telemetry::TrackingEvents;
using telemetry::TriggerType;

namespace {

constexpr int Heaps = 6;  // drawings, each larger than the one before
constexpr double SecondsOfPatience = 10;

// 01:02:03, after a day 1.02:03:04.
QString TimeSpan(int64_t seconds) {
  const auto two = [](int64_t number) { return QStringLiteral("%1").arg(number, 2, 10, QLatin1Char('0')); };
  const int64_t days = seconds / 86400;
  return (days ? QString::number(days) + QLatin1Char('.') : QString()) + two(seconds / 3600 % 24) + QLatin1Char(':') +
         two(seconds / 60 % 60) + QLatin1Char(':') + two(seconds % 60);
}

double SecondsFromNow(double seconds) { return engine::Loop::Current().RealTime() + seconds; }

QString AmountOf(int64_t chips) { return QString::fromStdString(shell::ToQuantityFormatString(chips)); }

struct Highlight {
  const char *Ribbon = "", *Hue = "";
};
Highlight HighlightOf(payment::PricePointTag tag) {
  if (tag == payment::PRICE_POINT_TAG_MOST_POPULAR) return {"PRICE_POINT_TAG_MOST_POPULAR"_text, "violet"};
  if (tag == payment::PRICE_POINT_TAG_BEST_OFFER) return {"PRICE_POINT_TAG_BEST_OFFER"_text, "amber"};
  return {};
}

}  // namespace

void PaymentsController::Awake() {
  m_claim = Get<portal::PurchaseRewards>().MakeClaim();
  On("BTN_BackKey", [this] { GoBack(); });
  On("BTN_ClosePopup", [this] { Close(); });
  On("BTN_Background", [this] { Close(); });
  On("BTN_CollectHourlyBonus", [this] { CollectHourlyBonus(); });
  On("BTN_CollectPaid", [this] { BuyPack(0); });  // while something is paid for, that is all that comes

  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const auto& result) { OnPurchase(result.success, result.chips); });
  bus.On<portal::OnIAPProcessCancelled>(this, [this](const auto&) {
    Set(m_isBuying, false);
    SetData();
  });
  // Time at the store's till is the player's own.
  bus.On<shell::PaymentStarted>(this, [this](const auto&) { m_leaveAt = std::numeric_limits<double>::infinity(); });
  bus.On<shell::PaymentCompleted>(this, [this](const auto&) { m_leaveAt = SecondsFromNow(SecondsOfPatience); });
  bus.On<portal::OnHourlyBonusUpdated>(
      this, [this](const portal::OnHourlyBonusUpdated& event) { m_giftAt = SecondsFromNow(double(event.remaining)); });
  Get<engine::EngineAnalytics>().CustomEvent("corvane_access_coin_store",
                                             {{"userID", Get<net::SessionService>().UserId()}});
  Get<telemetry::TrackingService>().TrackEvent(TrackingEvents::corvane_access_coin_store, {{"buy", "buy"}});
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("feature.payments.price_points.open",
                                                                     TriggerType::User);
  SetData();
}

void PaymentsController::Destroyed() {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      "feature.payments.price_points.close", m_wasFailedPayment ? TriggerType::Automatic : TriggerType::User);
}

void PaymentsController::SetData() {
  const auto info = Get<liveops::LiveOpsService>().GetIAPPopUpInfo();
  const std::string title = info && !info->title().empty() ? info->title() : "SHOP_TITLE"_text;
  m_title = QString::fromStdString(shell::MobileLocalization::GetOrText(title));
  AddPackages();
  m_isPending = Get<StorePurchaser>().IsPendingPurchase();
  m_canClose = !m_isPending || m_packs.isEmpty();
  m_hasGift = false;
  if (!m_isPending) UpdateHourlyBonus();
  Q_EMIT packsChanged();
  Q_EMIT changed();
}

void PaymentsController::AddPackages() {
  m_packs.clear();
  m_productIds.clear();
  const auto& purchaser = Get<StorePurchaser>();
  const auto info = Get<liveops::LiveOpsService>().GetIAPPopUpInfo();
  auto& tracking = Get<telemetry::TrackingService>();
  if (!purchaser.IsInitialized()) return tracking.TrackEvent(TrackingEvents::corvane_no_purchaser);
  for (int i = info ? info->price_points_size() - 1 : -1; i >= 0; --i) {
    const auto& pack = info->price_points(i);
    const auto* product = purchaser.GetPack(pack.product_id());
    if (!product || !product->IsAvailable) continue;
    const int64_t base = pack.goods_base_amount(), bonus = pack.goods_extra_amount();
    const auto highlight = HighlightOf(pack.tag());
    m_productIds.push_back(pack.product_id());
    const bool hasMore = bonus > 0 && base > 0;
    m_packs.append(
        shell::ForQml(ShownPack{.heap = std::min(i + 1, Heaps),
                                .chips = AmountOf(bonus > 0 ? base + bonus : pack.goods_amount()),
                                .before = bonus > 0 ? AmountOf(base) : QString(),
                                .more = hasMore ? AmountOf((base + bonus) * 100 / base) + QLatin1Char('%') : QString(),
                                .price = QString::fromStdString(product->PriceText),
                                .ribbon = QString::fromStdString(shell::MobileLocalization::Get(highlight.Ribbon)),
                                .hue = QString::fromLatin1(highlight.Hue)}));
  }
  for (; m_heardPacks < m_productIds.size(); ++m_heardPacks)
    On("BTN_Pack" + std::to_string(m_heardPacks), [this, index = m_heardPacks] { BuyPack(index); });
  if (m_packs.isEmpty()) tracking.TrackEvent(TrackingEvents::corvane_retrieve_products_error);
}

void PaymentsController::BuyPack(size_t index) {
  if (m_isBuying || m_isCollecting || IsClosing() || index >= m_productIds.size()) return;
  const std::string id = m_productIds[index];
  auto& tracking = Get<telemetry::TrackingService>();
  tracking.TrackEvent(TrackingEvents::BUY_BUTTON_CLICKED, {{"packageId", id}});
  tracking.TrackEvent(TrackingEvents::corvane_click_buy_button, {{"package_id", id}});
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  // The catalogue's record goes back as it came.
  for (const auto& pack : Get<PaymentsService>().PricePoints()) {
    if (pack.product_id() != id) continue;
    m_canClose = false;
    m_leaveAt = SecondsFromNow(SecondsOfPatience);
    Set(m_isBuying, true);
    return Get<StorePurchaser>().BuyProductID(portal::ItemPricePoint(pack));
  }
  qWarning("PaymentsController: cannot find product id %s in PaymentsService.", id.c_str());
  ShowError("PURCHASE_REJECTED_TITLE"_text, "PURCHASE_NOT_PAID"_text);
}

void PaymentsController::OnPurchase(bool success, int64_t chips) {
  if (IsClosing()) return;
  if (success) {
    Get<portal::PurchaseRewards>().Show(chips, portal::RewardOrigin::InAppPurchase);
    return Leave();
  }
  m_wasFailedPayment = true;
  const auto& purchaser = Get<StorePurchaser>();
  if (!purchaser.IsPendingPurchase()) ShowError("PURCHASE_REJECTED_TITLE"_text, purchaser.WhyNot());
  LeaveWithoutChips();
}

void PaymentsController::UpdateHourlyBonus() {
  const auto& liveOps = Get<liveops::LiveOpsService>();
  const auto info = liveOps.GetIAPPopUpInfo();
  if (!info || info->buttons().empty()) return;
  const auto& button = info->buttons(0);
  quillongames::api::liveops::GiveEconomicResources grant;
  if (button.callback_request().actions().empty() || !button.callback_request().actions(0).UnpackTo(&grant) ||
      !grant.has_resource() || !button.behaviour().has_recurrent_timer())
    return;
  m_hasGift = true;
  m_giftButton = QString::fromStdString(shell::MobileLocalization::GetOrText(button.text()));
  m_hourlyRequest = button.callback_request();
  m_hourlyReward = grant.resource().amount();
  if (m_giftAt < 0)
    m_giftAt = SecondsFromNow(double(liveOps.CountdownOf(button.behaviour().recurrent_timer()).SecondsLeft()));
  Update(0);
}

void PaymentsController::Update(double) {
  if (m_isBuying && SecondsFromNow(0) >= m_leaveAt) Set(m_canClose, true);
  if (!m_hasGift || m_isCollecting) return;
  const auto left = int64_t(std::ceil(m_giftAt - engine::Loop::Current().RealTime() - 1e-6));
  Set(m_giftTime, left > 0 ? TimeSpan(left) : QString());
}

void PaymentsController::CollectHourlyBonus() {
  if (!m_hasGift || m_isCollecting || m_isBuying || !m_giftTime.isEmpty() || IsClosing()) return;
  Set(m_isCollecting, true);
  // The player may leave meanwhile, and gets the chips all the same.
  auto& liveOps = Get<liveops::LiveOpsService>();
  liveOps.SendCallbackRequest(
      m_hourlyRequest,
      {&liveOps, [shop = QPointer(this), chips = m_hourlyReward,
                  visit = Get<net::SessionService>().Token()](const liveops::OnSendCallbackResponse& answer) {
         const bool isThere = shop && !shop->IsClosing();
         auto& app = engine::App::Current();
         // The balance of a later sign-in may hold them, or is somebody else's.
         if (!isThere && visit != app.Get<net::SessionService>().Token())
           return app.Get<portal::TrueBalance>().CheckAnywhere();
         OnCollectHourlyBonus(answer, chips, isThere);
         if (isThere) answer ? shop->Leave() : shop->LeaveWithoutChips();
       }});
}

// Whoever has left the shop may be in a game by now: the bar counts the chips, and nothing opens.
void PaymentsController::OnCollectHourlyBonus(const liveops::OnSendCallbackResponse& answer, int64_t chips,
                                              bool isInShop) {
  auto& app = engine::App::Current();
  auto& bus = app.Get<core::UiBus>();
  auto& balance = app.Get<portal::TrueBalance>();
  auto& liveOps = app.Get<liveops::LiveOpsService>();
  if (const auto info = liveOps.GetIAPPopUpInfo(); answer && info && !info->buttons().empty())
    liveOps.CountdownOf(info->buttons(0).behaviour().recurrent_timer()).Restart();
  bus.Send(portal::OnHourlyBonusCollected{.Success = answer.Ok, .Reward = chips});
  if (!answer) {
    balance.CheckAnywhere();                                                     // only the answer may have got lost
    const bool isCollected = answer.Code == engine::Status::FailedPrecondition;  // before, or on another device
    if (isInShop)
      ShowError("INFO", isCollected ? "HOURLY_BONUS_COLLECTED"_text : shell::WhyNot(answer, "HOURLY_BONUS_ERROR"_text));
    return;
  }
  app.Get<telemetry::TrackingService>().TrackEvent(TrackingEvents::COLLECT_HOURLY_BONUS);
  if (!isInShop) {
    bus.Send(portal::OnBalanceUpdated{.Balance = -chips, .IsDelta = true});
    balance.CheckAnywhere();  // somebody may have read it meanwhile
    return bus.Send(portal::OnHourlyBonusCollectedFinished());
  }
  app.Get<core::INavigationService>().Open<portal::RewardController>(
      SceneUtils::RewardScene, {.TitleFirstWordKey = "REWARD_HOURLY_BONUS_FIRST",
                                .TitleSecondWordKey = "REWARD_HOURLY_BONUS_SECOND",
                                .RewardAmount = chips,
                                .CollectAction = {&balance, [&balance] { balance.CheckAnywhere(); }},
                                .RewardOrigin = portal::RewardOrigin::HourlyBonus});
}

void PaymentsController::ShowError(const char* title, const char* description) {
  shell::Ask({.title = title, .description = description, .success = "ACCEPT"});
}

// What else is paid for comes without the shop, and somebody else shows it then.
void PaymentsController::Leave() {
  m_claim.reset();
  Unload();
}

void PaymentsController::LeaveWithoutChips() {
  Get<core::UiBus>().Send(portal::OnPaymentsPopupClosed{});
  Leave();
}

// The back key leads out whatever is going on.
void PaymentsController::GoBack() {
  m_canClose = true;
  Close();
}

void PaymentsController::Close() {
  if (!m_canClose || IsClosing()) return;
  if (m_isBuying) Get<StorePurchaser>().TurnBack();
  LeaveWithoutChips();
}

}  // namespace economy
