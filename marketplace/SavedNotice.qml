import QtQuick
import shell

// How a save went: my new face over a few words, or red words without one. It rises from below.
Item {
    id: notice

    property alias face: face.photo
    property bool failed: false

    width: 860
    height: 600

    NumberAnimation on scale {
        from: 0.8
        to: 1
        duration: Theme.panelIn
        easing.type: Easing.OutBack
    }
    Panel {
        y: notice.failed ? 0 : 100
        width: parent.width
        height: parent.height - 100

        Title {
            text: Texts.get(notice.failed ? "POPUP_ERROR_TITLE" : "POPUP_VALID_TITLE")
            x: 40
            width: parent.width - 80
            y: notice.failed ? 50 : 132
        }
        Words {
            text: Texts.get(notice.failed ? "BAZAAR_ERROR" : "VALID_DESC")
            size: 38
            color: notice.failed ? Theme.danger : Theme.inkSoft
            x: 30
            width: parent.width - 60
            horizontalAlignment: Text.AlignHCenter
            y: notice.failed ? 150 : 212
        }
        PrimaryButton {
            objectName: "BTN_CloseInfo"
            text: Texts.get("CONTINUE")
            width: 380
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height - height - 40
        }
    }
    Picture {
        visible: !notice.failed
        name: "glow"
        size: 440
        anchors.horizontalCenter: parent.horizontalCenter
        y: -110
    }
    Avatar {
        id: face
        visible: !notice.failed
        size: 224
        tint: "#FF8A7A"
        anchors.horizontalCenter: parent.horizontalCenter
    }
}
