import QtQuick
import engine
import shell

// Goes on to the next of the machines that can stand here.
Control {
    id: choice

    property int place: 0
    property int count: 0
    property int current: -1

    objectName: "MiniList" + place
    width: 64
    height: 64
    visible: count > 1

    Touchable {
        objectName: "BTN_MiniNext" + choice.place
        anchors.fill: parent
        onClicked: choice.select((choice.current + 1) % choice.count)
        Flat {
            anchors.fill: parent
            line: 3
            color: Qt.alpha(Theme.night, 0.85)
        }
        Icon {
            name: "caret-right"
            line: true
            size: 36
            anchors.centerIn: parent
        }
    }
}
