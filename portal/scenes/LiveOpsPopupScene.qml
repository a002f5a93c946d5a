import engine
import shell
import portal

Scene {
    LiveOpsPopupController { id: controller }
    PopupView { popup: controller }
}
