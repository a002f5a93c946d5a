import engine
import shell

Scene {
    PopupController { id: controller }
    PopupView { popup: controller }
}
