#include "portal/lobby/liveops/operations_consumer.h"

#include <QtCore/QDebug>

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "engine/system.h"
#include "portal/events.h"
#include "portal/hud/not_open_yet.h"
#include "portal/lobby/liveops/liveops_popup_helper.h"
#include "portal/lobby/liveops/purchaser.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/rewards/purchase_rewards.h"
#include "portal/rewards/wheel/liveops_roulette_helper.h"
#include "shell/loading/loading_controller.h"
#include "shell/popup/news.h"
#include "shell/scene_management.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace portal {

using liveops_api::Operation;
using shell::Callback;

namespace {

constexpr double SecondsToAim = 1;

bool LeadsElsewhere(const Operation& operation) {
  switch (operation.operation_case()) {
    case Operation::kLoadIap:
    case Operation::kShowIapPopup:
    case Operation::kOpenGame:
    case Operation::kOpenUrlLink:
    case Operation::kShowFeature:
    case Operation::kRefresh:
    case Operation::kShowLobbyAction:
    case Operation::kShowVideoAdPopup:
      return true;
    default:
      return false;
  }
}

}  // namespace

// What is known of a popup by the time it closes.
struct OperationsConsumer::PopupContext {
  OperationPtr Popup;
  OperationsConsumer::Runner Runner;
  Callback<> ConsumedCallback;
  bool IsPurchaseReported = false;
  bool UserPaymentStarted = false;
  bool PurchaseCompleted = false;
  int64_t PopupChips = 0;
  PurchaseRewards::Claim Claim;  // of an offer: what is bought while it is open is shown here
};

OperationsConsumer::OperationsConsumer() {
  const auto goOn = [this](const auto&) {
    if (const auto next = std::exchange(m_afterPurchase, nullptr)) next();
  };
  Get<core::UiBus>().On<OnIAPResult>(this, goOn);
  Get<core::UiBus>().On<OnIAPProcessCancelled>(this, goOn);
}

void OperationsConsumer::ConsumeOperation(const OperationPtr& operation, const Runner& runner,
                                          const Callback<>& consumedCallback, const DownloadProgress& onProgress) {
  switch (operation->operation_case()) {
    case Operation::kPurchase:
      if (auto* purchaser = Find<IMobilePurchaser>()) {
        if (runner) m_afterPurchase = [=, this] { MoveToNextOperation(runner, consumedCallback); };
        return purchaser->BuyProductID(ItemPricePoint(operation->purchase().product().price_point()));
      }
      TellNotOpenYet();
      break;
    case Operation::kLoadIap:
    case Operation::kShowIapPopup:
      OpenShop();
      break;
    case Operation::kOpenGame:
      if (!onProgress && GameLoaderAndOpener::NeedsDownload(operation->open_game())) {
        OpenBehindLoadingScreen(operation);
        break;
      }
      Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime(
          Get<content::GameUtils>().GetGameNameByOpenGame(operation->open_game()));
      m_gameLoaderAndOpener.OpenGame(operation->open_game(), onProgress);
      break;
    case Operation::kShowPopup:
      return ShowPopupOperation(operation, runner, consumedCallback);
    case Operation::kShowRoulette:
      LiveopsRouletteHelper::ShowRoulette(operation->show_roulette());
      break;
    case Operation::kOpenUrlLink:
      if (operation->open_url_link().url().empty())
        qWarning("OperationsConsumer: there is no valid URL on this operation OpenUrlLink.");
      else
        Get<engine::System>().OpenUrl(operation->open_url_link().url());
      break;
    case Operation::kShowFeature:
      OpenScene(operation->show_feature().feature_id());
      break;
    default:
      break;
  }
  // Behind a button the queue ends there. What comes by itself goes on once the player is back.
  if (runner && (runner->ComesByItself() || !LeadsElsewhere(*operation))) MoveToNextOperation(runner, consumedCallback);
}

void OperationsConsumer::OpenBehindLoadingScreen(const OperationPtr& operation) {
  const auto start = [this, operation](shell::LoadingController& loading) {
    const auto onProgress = [&loading](const content::AssetsContentManagerHandler& handler) {
      // A game that cannot come leaves the player where they were, not here.
      if (handler.Notification == content::HandlerNotification::Error) return loading.Unload();
      loading.OnProgressChanged(handler);
    };
    ConsumeOperation(operation, {}, {}, {&loading, onProgress});
  };
  Get<core::INavigationService>().Open<shell::LoadingController>(core::SceneUtils::LoadingScene,
                                                                 {.OnStart = {this, start}});
}

void OperationsConsumer::ShowPopupOperation(const OperationPtr& operation, const Runner& runner,
                                            const Callback<>& consumedCallback) {
  const auto& buttons = operation->show_popup().buttons();
  const auto* lobby = TheLobbyController::Instance();
  if (!buttons.empty() && buttons[0].operation().has_show_videoads_and_collect() &&
      int(buttons[0].operation().show_videoads_and_collect().step()) > (lobby ? lobby->Lobby() : 0)) {
    if (runner) runner->SkipCurrent();
    return void(MoveToNextOperation(runner, consumedCallback));
  }

  const auto context = std::make_shared<PopupContext>(PopupContext{operation, runner, consumedCallback});
  LiveopsPopupHelper::Ending ending{{this, [this, context] { OnPopupClosed(*context); }}, {}};
  if (!buttons.empty() && buttons[buttons.size() - 1].operation().has_purchase()) {
    context->Claim = Get<PurchaseRewards>().MakeClaim();
    ending.OnPurchase = {this, [context](const OnIAPResult& result, bool isPaymentStarted) {
                           context->IsPurchaseReported = true;
                           context->UserPaymentStarted = isPaymentStarted;
                           context->PurchaseCompleted = result.success;
                           context->PopupChips = result.chips;
                         }};
  }
  Get<LiveopsPopupHelper>().ShowPopup(operation, ending);
}

void OperationsConsumer::OnPopupClosed(PopupContext& context) {
  context.Claim.reset();
  const auto goOn = [this, runner = context.Runner, consumed = context.ConsumedCallback] {
    MoveToNextOperation(runner, consumed);
  };
  // A payment that was not begun here leaves the offer standing.
  const auto showAgain = [this, context] {
    ShowPopupOperation(context.Popup, context.Runner, context.ConsumedCallback);
  };
  if (!context.IsPurchaseReported) return goOn();
  const auto next = context.UserPaymentStarted ? std::function<void()>(goOn) : std::function<void()>(showAgain);
  if (!context.PurchaseCompleted) return next();
  Get<PurchaseRewards>().Show(context.PopupChips,
                              context.UserPaymentStarted ? RewardOrigin::InAppPurchase : RewardOrigin::HourlyBonus,
                              {this, next});
}

engine::Routine OperationsConsumer::MoveToNextOperation(Runner runner, Callback<> consumedCallback) {
  for (int i = 0; i < 2; ++i) co_await engine::NextFrame();  // what was asked for arrives
  co_await engine::Until([this, &runner] { return runner && runner->ComesByItself() ? IsCalm() : IsClear(); });
  if (runner)
    runner->RunOperations(consumedCallback);
  else
    consumedCallback();
}

bool OperationsConsumer::IsClear() const {
  const auto* lobby = TheLobbyController::Instance();
  return Get<shell::SceneManagement>().OpenModulesCount() == 0 && !(lobby && lobby->IsLoading());
}

bool OperationsConsumer::IsCalm() const {
  return IsClear() && !Get<shell::News>().ArePaused() && engine::Loop::Current().SecondsUntouched() >= SecondsToAim;
}

void OperationsConsumer::OpenShop() {
  OpenScene(core::SceneUtils::PaymentsScene);
  if (auto* lobby = TheLobbyController::Instance()) lobby->SetDownloadTrackerOpenedNewWindow(true);
}

}  // namespace portal
