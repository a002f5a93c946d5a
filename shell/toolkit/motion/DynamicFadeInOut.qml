import QtQuick
import shell

// What is put into it comes in when `shown` turns true and goes out when it turns false: it fades, slides from `offset`,
// grows, or all at once. Then it says `gone`. On its way out it takes no touches.
Item {
    id: group

    property bool shown: true
    property bool fades: true
    property bool scales: false
    property point offset
    property int duration: Theme.panelIn
    property int easing: Easing.OutCubic
    default property alias content: inside.data
    signal gone

    implicitWidth: inside.childrenRect.width
    implicitHeight: inside.childrenRect.height
    state: shown ? "shown" : ""

    Item {
        id: inside
        anchors.fill: parent
        visible: false
        opacity: group.fades ? 0 : 1
        scale: group.scales ? 0 : 1
        transform: Translate {
            id: place
            x: group.offset.x
            y: group.offset.y
        }
    }
    MouseArea {
        anchors.fill: parent
        visible: !group.shown && inside.visible
    }

    states: State {
        name: "shown"
        PropertyChanges {
            inside.visible: true
            inside.opacity: 1
            inside.scale: 1
            place.x: 0
            place.y: 0
        }
    }
    transitions: [
        Transition {
            to: "shown"
            PropertyAction { property: "visible" }
            NumberAnimation {
                targets: [inside, place]
                properties: "opacity,scale,x,y"
                duration: group.duration
                easing.type: group.easing
            }
        },
        Transition {
            to: ""
            SequentialAnimation {
                NumberAnimation {
                    targets: [inside, place]
                    properties: "opacity,scale,x,y"
                    duration: group.duration
                    easing.type: group.easing
                }
                PropertyAction { property: "visible" }
                ScriptAction { script: group.gone() }
            }
        }
    ]
}
