import QtQuick
import shell

// Less, how much, more; its name above. The controller hears BTN_Less and BTN_More; where a screen has two of them,
// `what: "Hands"` makes BTN_LessHands and BTN_MoreHands.
Item {
    id: stepper

    property string what
    property string title
    property string text
    property string picture: "chip-gold"
    property bool locked: false  // a round is in play
    property bool hasLess: true  // false: it is the lowest
    property bool hasMore: true
    property int valueWidth: 250
    property int titleY: -42
    property int leaps: 0  // another number: from the lowest to the dearest, or back

    width: 2 * Theme.control + valueWidth + 2 * 14
    height: Theme.control

    Label {
        text: stepper.title
        size: Theme.least
        color: Theme.mist
        width: parent.width
        y: stepper.titleY
        horizontalAlignment: Text.AlignHCenter
    }
    IconButton {
        objectName: "BTN_Less" + stepper.what
        icon: "minus"
        lineIcon: true
        enabled: !stepper.locked && stepper.hasLess
    }
    Flat {
        x: Theme.control + 14
        y: 4
        width: stepper.valueWidth
        height: 88
        line: Theme.rim
        BetLeap { leaps: stepper.leaps }
        Picture {
            visible: name
            name: stepper.picture
            size: 64
            x: 12
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            id: value
            text: stepper.text
            size: 42
            color: Theme.chips
            x: stepper.picture ? 82 : 16
            width: parent.width - x - 14
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            onTextChanged: grows.restart()
            SequentialAnimation {
                id: grows
                NumberAnimation {
                    target: value
                    property: "scale"
                    to: 1.15
                    duration: 75
                }
                NumberAnimation {
                    target: value
                    property: "scale"
                    to: 1
                    duration: 75
                }
            }
        }
    }
    IconButton {
        objectName: "BTN_More" + stepper.what
        icon: "plus"
        lineIcon: true
        enabled: !stepper.locked && stepper.hasMore
        x: parent.width - width
    }
}
