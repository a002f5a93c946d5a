import QtQuick
import engine
import shell
import login

Scene {
    MobileGuestController { id: controller }

    SignInPanel {
        shown: controller.isShown
        title: Texts.get("SIGN_IN_AS_GUEST")

        PanelText { text: Texts.get("GUEST_TERMS") }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Flat {
                width: 72
                height: 72
                radius: Theme.gap
                color: controller.isAccepted ? Theme.success : "white"
                line: 4
                borderColor: controller.isAccepted ? Theme.successEdge : Theme.paperEdge
                Icon {
                    name: "check"
                    line: true
                    visible: controller.isAccepted
                    anchors.centerIn: parent
                }
            }
            Label {
                text: Texts.get(controller.isAccepted ? "ACCEPTED" : "ACCEPT_GUEST_TERMS")
                size: Theme.action
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
