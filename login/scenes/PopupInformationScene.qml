import QtQuick
import engine
import shell
import login

Scene {
    MobilePopupInformationController { id: controller }

    SignInPanel {
        shown: controller.isShown
        closable: !controller.isForceUpdate
        isBeside: false
        title: Texts.get("INFORMATION")

        PanelText { text: controller.description && Texts.get(controller.description, Texts.get("DOMAIN_NAME")) }
        PrimaryButton {
            objectName: "BTN_Accept"
            text: controller.isForceUpdate ? Texts.get("UPDATE") : Texts.get("POK_OK")
            width: parent.width
        }
    }
}
