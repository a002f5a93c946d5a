#include "shell/notices/notice_controllers.h"

namespace shell {

void NoticeController::Take(bool bgClickable, const Callback<>& onClose, const Callback<>& onButton) {
  m_onClose = onClose;
  m_onButton = onButton;
  Set(m_isClosedBeside, bgClickable);
}

void NoticeController::Awake() {
  On("BTN_Close", [this] { Close(m_onClose); });
  On("BTN_SuccessBlue", [this] { Close(m_onButton); });
}

void NoticeController::Close(Callback<> tell) {
  if (IsClosing()) return;
  Unload();
  tell();
}

}  // namespace shell
