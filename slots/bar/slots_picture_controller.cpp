#include "slots/bar/slots_picture_controller.h"

#include "core/configuration/ferronide_core.h"
#include "engine/system.h"

namespace slots {

void SlotsPictureController::Given(const SlotsPicture& notice) {
  m_picture = notice.Picture;
  m_close = QString::fromStdString(notice.Close);
  m_closeOver = QString::fromStdString(notice.CloseOver);
  m_invitesToApp = notice.InvitesToApp;
}

void SlotsPictureController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  On("BTN_Download", [this] {
    Get<engine::System>().OpenUrl(Get<core::FerronideCore>().GetConfiguration().androidStoreUrl);
    Unload();
  });
}

}  // namespace slots
