import QtQuick
import shell

// Green means paying with money.
Pressable {
    id: button

    property string price
    property int size: 46

    implicitWidth: label.implicitWidth + 96
    implicitHeight: 108

    Plate {
        anchors.fill: parent
        surface: Surfaces.buy
        radius: Theme.buttonRadius
        lip: Theme.buttonLip
        line: Theme.rim
        sink: button.sink
    }
    Label {
        id: label
        visible: !button.busy
        text: button.price
        size: button.size
        raised: true
        color: Theme.cream
        x: 20
        y: button.sink
        width: parent.width - 2 * x
        height: parent.height - Theme.buttonLip
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Loader {
        active: button.busy
        anchors.centerIn: parent
        sourceComponent: Spinner { color: Theme.cream }
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
