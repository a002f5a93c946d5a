import QtQuick
import shell

// A sign, a few words and one button.
PopupFrame {
    id: notice

    required property string icon
    required property string text
    property string button: Texts.get("ACCEPT")

    closable: closedBeside
    besideName: "BTN_Close"

    Icon {
        name: notice.icon
        size: 132
        color: Theme.danger
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Words { text: notice.text }
    Choices {
        accept: notice.button
        acceptName: "BTN_SuccessBlue"
    }
}
