#include "shell/loading/loading_controller.h"

namespace shell {

void LoadingController::OnProgressChanged(const content::AssetsContentManagerHandler& handler) {
  if (handler.Notification == content::HandlerNotification::Progress) Set(m_progress, handler.P / 100);
  if (handler.Notification == content::HandlerNotification::Completed) Unload();
}

}  // namespace shell
