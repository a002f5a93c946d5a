import QtQuick
import shell

// The way to an account at another company, and back: one that is linked wears a check mark.
QuietButton {
    id: button

    property bool isLinked

    size: 36

    Flat {
        visible: button.isLinked
        width: 52
        height: 52
        color: Theme.success
        line: 4
        borderColor: "white"
        anchors.horizontalCenter: parent.right
        anchors.horizontalCenterOffset: -14
        anchors.verticalCenter: parent.top
        anchors.verticalCenterOffset: 12
        Icon {
            name: "check"
            line: true
            size: 30
            anchors.centerIn: parent
        }
    }
}
