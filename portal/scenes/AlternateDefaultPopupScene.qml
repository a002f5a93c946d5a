import QtQuick
import engine
import shell
import portal

// The popup that leads to the portal's main app.
Scene {
    LiveOpsPopupController { id: controller }
    PopupView { popup: controller }
}
