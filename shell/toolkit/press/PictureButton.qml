import QtQuick
import shell

// A picture that is a button by itself, with up to three looks: `picture`, and where they differ `pressed` and
// `disabled`. What lies in it goes down with it.
Pressable {
    id: button

    property string picture
    property string pressed: picture
    property string disabled: picture
    property int size: 140
    default property alias content: face.data

    implicitWidth: size
    implicitHeight: size
    state: look

    Picture {
        id: face
        name: button.picture
        width: button.width
        height: button.height
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius
    }

    states: [
        State {
            name: "pressed"
            PropertyChanges {
                face.name: button.pressed
                face.scale: 0.92
            }
        },
        State {
            name: "disabled"
            PropertyChanges {
                face.name: button.disabled
                face.tint: Theme.dimmed
                face.opacity: 0.7
            }
        }
    ]
    transitions: Transition {
        NumberAnimation {
            property: "scale"
            duration: Theme.press
            easing.type: Easing.OutCubic
        }
    }
}
