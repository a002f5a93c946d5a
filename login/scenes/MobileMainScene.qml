import QtQuick
import engine
import shell
import login

Scene {
    id: scene

    MobileMainController { id: controller }

    Backdrop {}
    Lights { y: -6 }

    Item {
        id: fair
        width: 900
        height: 800
        anchors.centerIn: parent
        anchors.horizontalCenterOffset: -(panel.panelWidth + panel.edge) / 2 * (Fit.isTablet ? 1.15 : 1)
        anchors.verticalCenterOffset: 10

        Picture {
            name: "glow"
            size: 900
            y: 220
            opacity: 0.35
        }
        Picture {
            name: "wordmark"
            width: 640
            height: width * 324 / 1088
            y: 20
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: Texts.get("SIGN_IN_SLOGAN")
            size: 44
            raised: true
            width: Math.min(implicitWidth, parent.width)
            y: 236
            anchors.horizontalCenter: parent.horizontalCenter
        }
        FairPicture {
            name: "rummy"
            width: 430
            height: 360
            x: 20
            y: 330
            rotation: -8
        }
        FairPicture {
            name: "parcheesi"
            width: 430
            height: 360
            x: 470
            y: 320
            ahead: 0.3
        }
        FairPicture {
            name: "bingo"
            width: 440
            height: 350
            x: 250
            y: 470
            ahead: 0.6
        }
    }
    Label {
        text: controller.version
        size: 26
        strong: false
        color: Theme.mist
        x: 40 + Fit.left
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 20 + Fit.bottom
    }

    SignInPanel {
        id: panel
        shown: controller.isShown
        closable: false
        title: Texts.get("SIGN_IN_TITLE")
        leastHeight: 800

        PrimaryButton {
            objectName: "BTN_RegisterByEmail"
            text: Texts.get("SIGN_IN_CREATE_ACCOUNT")
            width: parent.width
            height: 116
            size: 44
        }
        SecondaryButton {
            objectName: "BTN_AlreadyRegistered"
            text: Texts.get("SIGN_IN_HAVE_ACCOUNT")
            width: parent.width
        }
        ProviderButtons {
            facebook: "BTN_RegisterWithFacebook"
            google: "BTN_RegisterWithGoogle"
        }
        QuietButton {
            objectName: "BTN_LoginAsGuest"
            text: Texts.get("SIGN_IN_AS_GUEST")
            width: parent.width
            size: 36
        }
        Item {
            width: parent.width
            height: 34
            LegalLinks { anchors.bottom: parent.bottom }
        }
    }
    Row {
        visible: opacity > 0
        opacity: controller.isShown
        anchors.right: parent.right
        anchors.rightMargin: panel.edge
        y: 28
        spacing: 20
        Behavior on opacity {
            NumberAnimation { duration: Theme.panelOut }
        }
        LanguageChoice { width: 300 }
        IconButton {
            objectName: "BTN_ContactSupport"
            icon: "headset"
            lineIcon: true
        }
    }
    ConnectingNote {
        shown: controller.isLoading
        x: parent.width - panel.edge - panel.panelWidth / 2 - width / 2
        anchors.verticalCenter: parent.verticalCenter
    }
}
