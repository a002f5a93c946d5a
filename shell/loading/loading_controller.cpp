#include "shell/loading/loading_controller.h"

namespace shell {

void LoadingController::OnProgressChanged(const content::AssetsContentManagerHandler& handler) {
  const bool isCompleted = handler.Notification == content::HandlerNotification::Completed;
  if (isCompleted || handler.Notification == content::HandlerNotification::Progress)
    Set(m_progress, isCompleted ? 1 : handler.P / 100);
  if (isCompleted) Unload();
}

}  // namespace shell
