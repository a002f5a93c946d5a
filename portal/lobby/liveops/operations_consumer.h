#pragma once
#include <memory>
#include <optional>

#include "portal/lobby/game_loader_and_opener.h"
#include "portal/lobby/liveops/client_liveops_controller.h"

namespace portal {

// Carries out what live-ops asks for, whoever was asked: a tile, a bar's button, a popup's, or the queue of a decision
// point. Then the queue goes on by itself:
//   Get<OperationsConsumer>().ConsumeOperation(liveops::PartOf(element, element->operation()));
class OperationsConsumer : public engine::Service {
 public:
  using OperationPtr = std::shared_ptr<const liveops_api::Operation>;
  using Runner = std::optional<ClientLiveopsController>;

  OperationsConsumer();

  // The callback is the queue's, for when it is empty; the progress is that of a game's download.
  void ConsumeOperation(const OperationPtr& operation, const Runner& runner = {},
                        const shell::Callback<>& consumedCallback = {}, const DownloadProgress& onProgress = {});
  // Opens a game while a loading screen shows how far its download has come.
  void OpenBehindLoadingScreen(const OperationPtr& operation);
  // The same for a popup, also again after a purchase that came to nothing.
  void ShowPopupOperation(const OperationPtr& operation, const Runner& runner,
                          const shell::Callback<>& consumedCallback);
  // Nothing lies over the lobby, and no game is coming.
  bool IsClear() const;
  // … nor is a finger on its way: what comes by itself may open.
  bool IsCalm() const;

 private:
  struct PopupContext;
  void OnPopupClosed(PopupContext& context);
  // As soon as all is clear: what the last one opened, or a popup's button led to, comes first.
  engine::Routine MoveToNextOperation(Runner runner, shell::Callback<> consumedCallback);
  void OpenShop();

  GameLoaderAndOpener m_gameLoaderAndOpener;
  std::function<void()> m_afterPurchase;  // once the store has answered
};

}  // namespace portal
