#pragma once
#include <memory>

#include "portal/lobby/liveops/popup_model.h"
#include "portal/lobby/neighbours.h"

namespace portal {

// Turns a live-ops popup into a screen: chips to collect, a gift for a video, or the popup with its two buttons. What
// a button asks for is done once the popup has gone by it.
class LiveopsPopupHelper : public engine::Service {
 public:
  using OperationPtr = std::shared_ptr<const liveops_api::Operation>;
  struct Ending {
    shell::Callback<> OnClosed;                                   // the last screen that it led to has closed
    shell::Callback<const shell::OnIAPResult&, bool> OnPurchase;  // each result, and whether it was bought here
  };

  void ShowPopup(const OperationPtr& operation, const Ending& ending);

 private:
  using Ends = std::shared_ptr<Ending>;
  void ShowRewardPopup(const liveops_api::ShowPopup& popup, const liveops_api::Button& button, int64_t amount,
                       const Ending& ending);
  void ShowMisteryGift(const liveops_api::ShowPopup& popup, const liveops_api::CallbackRequest& request,
                       const Ending& ending);
  void ShowGenericPopup(const OperationPtr& operation, const Ending& ending);
  PopupModel CreateGenericPopupModel(const OperationPtr& operation, const Ends& ends);

  void SetCallbackButton(shell::Callback<>& action, const liveops_api::Button& button);
  void SetOperationsButton(shell::Callback<>& action, const OperationPtr& popup, const liveops_api::Button& button,
                           const Ends& ends);
  void FetchPrice(const std::string& productId, const std::shared_ptr<LatePopupData>& late);
};

}  // namespace portal
