import QtQuick
import shell

// Shows what an ErrorMessageManager says.
Pill {
    id: banner

    required property ErrorMessageManager manager

    icon: "warning-circle"
    text: manager.text
    opacity: manager.isShown ? 1 : 0
    anchors.horizontalCenter: parent.horizontalCenter

    Behavior on opacity {
        NumberAnimation { duration: banner.manager.fadeDuration }
    }
}
