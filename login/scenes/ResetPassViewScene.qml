import QtQuick
import engine
import shell
import login

Scene {
    AccountForm { id: form }
    MobileResetPasswordController { id: controller }

    SignInPanel {
        shown: controller.isShown
        isWritten: form.isWritten
        title: Texts.get("NEW_PASSWORD")

        Column {
            width: parent.width
            spacing: Theme.inside
            FormField {
                form: form
                name: "Password"
                hint: Texts.get("NEW_PASSWORD")
                rule: Texts.get("ERROR_CODE_INVALID_PASSWORD")
                kind: "secret"
                next: repeated
            }
            StrengthBars { strength: controller.strength }
            Item {
                width: 1
                height: Theme.inside
            }
            FormField {
                id: repeated
                form: form
                name: "RepeatPassword"
                hint: Texts.get("REPEAT_PASSWORD")
                kind: "secret"
                isLast: true
            }
            FormError { form: form }
        }
        PrimaryButton {
            objectName: "BTN_Reset"
            text: Texts.get("SAVE_PASSWORD")
            enabled: controller.canReset
            width: parent.width
        }
    }
}
