import QtQuick
import shell

// A value between two arrows: bet, mode, points. The arrows tell `number`, which names the option.
Item {
    id: stepper

    property string title
    property string text
    property string picture
    property int number
    property string nextName: "BTN_Next"
    property string previousName: "BTN_Previous"
    property bool isFirst: false  // there is nothing before it
    property bool isLast: false

    width: 444
    height: title ? 142 : 100

    Label {
        text: stepper.title
        size: 28
        color: Theme.cream
        opacity: 0.9
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {
        x: 48
        width: parent.width - 96
        height: 84
        y: parent.height - 92
        radius: 0
        color: Qt.alpha(Theme.dark, 0.42)
        line: 0
        Row {
            anchors.centerIn: parent
            spacing: 8
            Picture {
                visible: name
                name: stepper.picture
                size: 50
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: stepper.text
                size: 40
                color: stepper.picture ? Theme.chips : Theme.cream
                width: Math.min(implicitWidth, stepper.width - (stepper.picture ? 270 : 216))
                height: 84
                fontSizeMode: Text.Fit
                minimumPixelSize: 24
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
        }
    }
    IconButton {
        objectName: stepper.previousName
        icon: "caret-left"
        enabled: !stepper.isFirst
        y: parent.height - height
        onClicked: select(stepper.number)
    }
    IconButton {
        objectName: stepper.nextName
        icon: "caret-right"
        enabled: !stepper.isLast
        x: parent.width - width
        y: parent.height - height
        onClicked: select(stepper.number)
    }
}
