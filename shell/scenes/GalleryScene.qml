import QtQuick
import engine
import shell

// Every control in every state, to look at: short Spanish and long German words side by side.
Scene {
    id: gallery

    readonly property var pages: ["Buttons", "Forms", "Tiles", "Table", "Shared", "Lists", "Toolkit"]
    property int page: 0

    Backdrop { calm: 0.55 }
    Loader {
        width: parent.width
        height: parent.height - bar.height
        source: "gallery/Gallery" + gallery.pages[gallery.page] + ".qml"
    }
    Item {
        id: bar
        width: parent.width
        height: 124
        anchors.bottom: parent.bottom
        BarGround { atBottom: true }
        Row {
            anchors.centerIn: parent
            spacing: Theme.gap
            Repeater {
                model: gallery.pages
                Tab {
                    objectName: "TAB_" + modelData
                    text: modelData
                    current: index === gallery.page
                    onClicked: gallery.page = index
                }
            }
        }
    }
}
