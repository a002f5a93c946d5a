import QtQuick
import shell

// The heading of a section that folds: name, count, and an arrow that turns.
Touchable {
    id: head

    property string title
    property int count: 0
    property bool folded: false

    implicitWidth: 800
    implicitHeight: 56

    Label {
        id: name
        text: head.title
        size: 32
        color: Theme.chips
        x: 8
        width: Math.min(Math.ceil(implicitWidth), head.width - 160)
        anchors.verticalCenter: parent.verticalCenter
    }
    Flat {
        width: Math.max(height, number.implicitWidth + 24)
        height: 40
        color: Qt.alpha(Theme.dark, 0.45)
        x: name.x + name.width + 16
        anchors.verticalCenter: parent.verticalCenter
        Label {
            id: number
            text: head.count
            size: 28
            anchors.centerIn: parent
        }
    }
    Icon {
        name: "caret-down"
        line: true
        size: 36
        color: Theme.mist
        rotation: head.folded ? -90 : 0
        x: parent.width - width - 12
        anchors.verticalCenter: parent.verticalCenter
        Behavior on rotation {
            NumberAnimation { duration: Theme.slide }
        }
    }
    FocusRing {
        control: head
        radius: 20
        anchors.margins: 0  // a list cuts off what lies beside its rows
    }
}
