import QtQuick
import shell
import portal
import tables

// What every game without a table shares: the town, the corner buttons, and a cover with a bar until it stands. It fills
// the scene; the game's own things lie in an area of 1920 × 1080.
Item {
    id: frame

    required property GameController controller
    property string town: "backdrop"  // the picture around the game
    property string icon              // on the cover
    property string title
    property string tip               // below the bar
    property alias hasLights: lights.visible  // at the upper edge
    property Component cover: null    // in the place of all that, until the game stands
    property bool isCovered: !controller.isOpen
    property alias hasSoundButton: corner.hasSound
    property alias soundBelow: corner.soundBelow
    property alias cornerMargin: corner.margin  // where settings and sound lie, if not in the corner
    property alias cornerY: corner.y
    default property alias content: stage.data

    anchors.fill: parent

    Binding {  // below the portal's bar, which shows the chips
        target: frame.parent
        property: "level"
        value: Levels.place
    }
    Backdrop {
        calm: 0.3
        picture: frame.town
    }
    Lights {
        id: lights
        y: frame.controller.hasWholeBar ? 126 : 0
    }
    Item {
        id: stage
        width: 1920
        height: 1080
        anchors.centerIn: parent
    }
    Item {
        anchors.fill: parent
        visible: opacity > 0
        opacity: frame.isCovered ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 300 } }

        Backdrop { calm: 0.55 }
        MouseArea { anchors.fill: parent }
        Loader {
            anchors.fill: parent
            active: parent.visible && frame.cover
            sourceComponent: frame.cover
        }
        Column {
            visible: !frame.cover
            anchors.centerIn: parent
            spacing: 36
            Picture {
                name: frame.icon
                size: 320
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Title {
                text: frame.title
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Meter {
                value: frame.controller.loaded
                width: 640
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Words {
                visible: text
                text: frame.tip
                width: 1100
                horizontalAlignment: Text.AlignHCenter
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    HomeButton { visible: !frame.controller.hasWholeBar }
    CornerButtons {
        id: corner
        controller: frame.controller
    }
}
