import QtQuick
import engine
import shell
import login

Scene {
    AccountForm { id: form }
    MobileLoginController { id: controller }

    SignInPanel {
        shown: controller.isShown
        isWritten: form.isWritten
        title: Texts.get("SIGN_IN_HAVE_ACCOUNT")

        Column {
            width: parent.width
            spacing: Theme.inside / 2
            FormField {
                form: form
                name: "Username"
                hint: Texts.get("USERNAME")
                next: password
            }
            FormField {
                id: password
                form: form
                name: "Password"
                hint: Texts.get("PASSWORD")
                kind: "secret"
                isLast: true
            }
            FormError { form: form }
        }
        PrimaryButton {
            objectName: "BTN_LoginVeltra"
            text: Texts.get("SIGN_IN_ENTER")
            enabled: controller.canLogin
            width: parent.width
        }
        Item {
            width: parent.width
            height: 84
            TextLink {
                objectName: "BTN_ForgotPassword"
                text: Texts.get("FORGOT_PASSWORD")
                anchors.centerIn: parent
            }
        }
        ProviderButtons {
            facebook: "BTN_LoginFacebook"
            google: "BTN_LoginGoogle"
        }
        QuietButton {
            objectName: "BTN_AppleRegister"
            visible: controller.hasApple
            text: "Apple"
            icon: "apple-logo"
            size: 36
            width: parent.width
        }
    }
}
