import QtQuick
import engine
import shell
import login

Scene {
    RegisterForm { id: form }
    GuestToUserRegisterController { id: controller }

    SignInPanel {
        objectName: "panel"
        shown: controller.isShown
        touchable: controller.isTouchable
        isBeside: controller.isInSignIn
        title: Texts.get(form.page === 0 ? "POLICIES" : "REGISTER_BY_MAIL")
        leastHeight: 700
        isWritten: form.isWritten

        RegisterPages {
            form: form
            isSending: controller.isSending
            hasBack: controller.isInSignIn
        }
    }
}
