import QtQuick
import engine
import shell
import login

Scene {
    AccountForm { id: form }
    MobileChooseGenderController { id: controller }
    ChooseGenderDirector {}

    SignInPanel {
        shown: controller.isShown
        isBeside: controller.isInSignIn
        title: Texts.get("CHOOSE_GENDER_TITLE")

        PanelText { text: Texts.get("CHOICE_STAYS") }
        Row {
            id: choices
            width: parent.width
            spacing: Theme.gap
            GenderToggle {
                id: boy
                objectName: "TGL_Male"
                face: "newcomer-boy"
                text: Texts.get("GENDER_BOY")
                on: controller.gender === 0
            }
            GenderToggle {
                id: girl
                objectName: "TGL_Female"
                face: "newcomer-girl"
                text: Texts.get("GENDER_GIRL")
                on: controller.gender === 1
            }
        }
        Consent {
            name: "TGL_Terms"
            visible: controller.showsLegals
            text: Texts.get("ACCEPT_TERMS")
        }
        LegalLinks { visible: controller.showsLegals }
        FormError { form: form }
        PrimaryButton {
            objectName: "BTN_Continue"
            text: Texts.get("CHOOSE_GENDER_DONE")
            enabled: controller.showsLegals || controller.gender >= 0
            busy: controller.isSaving
            width: parent.width
        }
        GenderPointer {
            choices: [boy, girl]
            active: controller.isShown && !controller.showsLegals && controller.gender < 0
        }
    }
}
