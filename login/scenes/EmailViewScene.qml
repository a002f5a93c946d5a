import QtQuick
import engine
import shell
import login

Scene {
    AccountForm { id: form }
    MobileEmailController { id: controller }

    SignInPanel {
        shown: controller.isShown
        isWritten: form.isWritten
        touchable: !controller.isSending
        title: Texts.get("NEW_PASSWORD")

        PanelText { text: Texts.get("FORGOT_PASSWORD_INFO") }
        Column {
            width: parent.width
            FormField {
                form: form
                name: "Email"
                hint: Texts.get("EMAIL")
                kind: "email"
                isLast: true
            }
            FormError { form: form }
        }
        PrimaryButton {
            objectName: "BTN_Reset"
            text: Texts.get("FORGOT_PASSWORD_SEND")
            busy: controller.isSending
            width: parent.width
        }
    }
}
