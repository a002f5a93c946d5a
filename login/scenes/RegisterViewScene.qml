import QtQuick
import engine
import shell
import login

Scene {
    RegisterForm { id: form }
    MobileRegisterController { id: controller }

    SignInPanel {
        shown: controller.isShown
        isWritten: form.isWritten
        touchable: !controller.isSending
        title: Texts.get(form.page === 0 ? "POLICIES" : "REGISTER_BY_MAIL")
        leastHeight: 700

        RegisterPages {
            form: form
            isSending: controller.isSending
            hasBack: true
        }
    }
}
