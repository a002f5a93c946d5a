#include "portal/lobby/liveops/liveops_popup_helper.h"

#include <google/protobuf/empty.pb.h>

#include <QtCore/QDebug>

#include "core/navigation.h"
#include "engine/web.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/true_balance.h"
#include "portal/lobby/liveops/live_ops_popup_controller.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/liveops/purchaser.h"
#include "portal/rewards/gift/mistery_gift_controller.h"
#include "portal/rewards/reward_controller.h"

namespace portal {

using core::SceneUtils;
using liveops_api::Button;
using liveops_api::CallbackRequest;
using shell::Callback;

namespace {

// The chips that a request asks for; the last action counts.
std::optional<quillongames::api::economy::Resource> GrantIn(const CallbackRequest& request) {
  std::optional<quillongames::api::economy::Resource> grant;
  liveops_api::GiveEconomicResources given;
  for (const auto& action : request.actions())
    if (action.UnpackTo(&given) && given.has_resource()) grant = given.resource();
  return grant;
}

bool AsksForNothing(const CallbackRequest& request) {
  return std::any_of(request.actions().begin(), request.actions().end(),
                     [](const auto& action) { return action.template Is<google::protobuf::Empty>(); });
}

void Send(const CallbackRequest& request) {
  engine::App::Current().Get<liveops::LiveOpsService>().SendCallbackRequest(request);
}

}  // namespace

void LiveopsPopupHelper::ShowPopup(const OperationPtr& operation, const Ending& ending) {
  const auto& popup = operation->show_popup();
  const bool isOffer =
      ending.OnPurchase && std::any_of(popup.buttons().begin(), popup.buttons().end(),
                                       [](const Button& one) { return one.operation().has_purchase(); });
  if (isOffer) return ShowGenericPopup(operation, ending);
  for (const auto& button : popup.buttons())
    if (const auto grant = GrantIn(button.callback_request()); grant && grant->type() == "chips")
      return ShowRewardPopup(popup, button, grant->amount(), ending);
  for (const auto& button : popup.buttons())
    if (button.operation().has_show_videoads_and_collect())
      return ShowMisteryGift(popup, button.operation().show_videoads_and_collect().callback_request(), ending);
  ShowGenericPopup(operation, {ending.OnClosed, {}});
}

void LiveopsPopupHelper::ShowRewardPopup(const liveops_api::ShowPopup& popup, const Button& button, int64_t amount,
                                         const Ending& ending) {
  RewardModel model{.Description = popup.title(), .RewardAmount = amount};
  model.CollectAction = {this,
                         [request = button.callback_request(), amount] { Get<TrueBalance>().Claim(request, amount); }};
  const auto opening = Get<core::INavigationService>().Open<RewardController>(SceneUtils::RewardScene, model);
  opening.Then(this, [this, opening, closed = ending.OnClosed] {
    if (auto* reward = engine::Scenes::FindIn<RewardController>(opening.Loaded()))
      reward->OnModuleClosed(this, [closed]() mutable { closed(); });
  });
}

void LiveopsPopupHelper::ShowMisteryGift(const liveops_api::ShowPopup& popup, const CallbackRequest& request,
                                         const Ending& ending) {
  const auto grant = GrantIn(request);
  MisteryGiftModel model{.Title = popup.title(), .chipsAmount = grant ? grant->amount() : 0};
  model.CollectAction = {this, [request, chips = model.chipsAmount] { Get<TrueBalance>().Claim(request, chips); }};
  const auto opening = Get<core::INavigationService>().Open<MisteryGiftController>(SceneUtils::MisteryGiftScene, model);
  opening.Then(this, [this, opening, closed = ending.OnClosed] {
    if (auto* gift = engine::Scenes::FindIn<MisteryGiftController>(opening.Loaded()))
      gift->OnModuleClosed(this, [closed]() mutable { closed(); });
  });
}

void LiveopsPopupHelper::ShowGenericPopup(const OperationPtr& operation, const Ending& ending) {
  const auto ends = std::make_shared<Ending>(ending);
  const bool isAlternate = operation->show_popup().background().url() == SceneUtils::AlternateLiveOpsPopupScene;
  const auto opening = Get<core::INavigationService>().Open<LiveOpsPopupController>(
      isAlternate ? SceneUtils::AlternateLiveOpsPopupScene : SceneUtils::LiveOpsPopupScene,
      CreateGenericPopupModel(operation, ends));
  opening.Then(this, [this, opening, ends] {
    if (auto* popup = engine::Scenes::FindIn<LiveOpsPopupController>(opening.Loaded()))
      popup->OnModuleClosed(this, [ends] { ends->OnClosed(); });
  });
}

PopupModel LiveopsPopupHelper::CreateGenericPopupModel(const OperationPtr& operation, const Ends& ends) {
  const auto& popup = operation->show_popup();
  PopupModel model{.title = popup.title(), .description = popup.content()};
  if (operation->has_meta_info()) {
    model.showRemainingTime = operation->meta_info().show_remaining_time();
    model.dueDate = engine::Loop::Wall(std::chrono::seconds(operation->meta_info().until().seconds()));
  }
  if (engine::Web::IsAddress(popup.background().url())) model.backgroundTexture = popup.background().url();
  if (popup.buttons().empty()) return model;

  const auto& main = popup.buttons(0);
  model.mainButtonText = main.text();
  if (main.operation().has_purchase()) {
    model.hasPayment = true;
    FetchPrice(main.operation().purchase().product().price_point().product_id(), model.Late);
  } else if (main.operation().has_show_deep_link()) {
    model.hasDeepLink = true;
    model.deepLinkURI = main.operation().show_deep_link().deep_link();
  } else if (main.operation().has_open_url_link()) {
    model.hasExternalLink = true;
    model.externalLinkURL = main.operation().open_url_link().url();
  }
  model.SpecialActionSucces = ends->OnPurchase;
  if (model.hasPayment) {
    SetOperationsButton(model.SpecialAction, operation, main, ends);
  } else {
    SetCallbackButton(model.SuccessAction, main);
    SetOperationsButton(model.SuccessAction, operation, main, ends);
  }
  if (popup.buttons_size() > 1) {
    const auto& deny = popup.buttons(1);
    model.denyButtonText = deny.text();
    SetCallbackButton(model.DeniedAction, deny);
    SetOperationsButton(model.DeniedAction, operation, deny, ends);
  }
  return model;
}

void LiveopsPopupHelper::SetCallbackButton(Callback<>& action, const Button& button) {
  if (button.has_callback_request() && !AsksForNothing(button.callback_request()))
    action.Add(this, [request = button.callback_request()] { Send(request); });
}

void LiveopsPopupHelper::SetOperationsButton(Callback<>& action, const OperationPtr& popup, const Button& button,
                                             const Ends& ends) {
  const auto operation = liveops::PartOf(popup, button.operation());
  switch (operation->operation_case()) {
    case liveops_api::Operation::kShowPopup:
      // Only the last popup of such a chain tells that it has closed.
      action.Add(this, [this, operation, ends] { ShowPopup(operation, {std::exchange(ends->OnClosed, {}), {}}); });
      break;
    case liveops_api::Operation::kOpenGame:
    case liveops_api::Operation::kPurchase:
      action.Add(this, [this, operation] { Get<OperationsConsumer>().ConsumeOperation(operation); });
      break;
    case liveops_api::Operation::kShowVideoadsAndCollect:
      action.Add(this, [operation] { Send(operation->show_videoads_and_collect().callback_request()); });
      break;
    default:
      break;
  }
}

void LiveopsPopupHelper::FetchPrice(const std::string& productId, const std::shared_ptr<LatePopupData>& late) {
  if (auto* purchaser = Find<IMobilePurchaser>())
    purchaser->FetchProductPriceLocalized(productId, {this, [late](const engine::Result<std::string>& price) {
                                                        if (price) late->SetPricePoint(price.Data);
                                                      }});
}

}  // namespace portal
