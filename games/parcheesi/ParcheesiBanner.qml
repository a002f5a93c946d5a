import QtQuick
import shell
import tables

// What all shall read for a moment: who captured whom, or that somebody goes on with a partner's pawns.
Item {
    id: view

    property var banner: ({})
    property var shown: ({})  // also while it goes
    readonly property bool isOpen: Boolean(banner.key)
    readonly property bool isCapture: Boolean(shown.left && shown.right)

    width: plate.width
    height: 190
    visible: opacity > 0
    opacity: isOpen ? 1 : 0
    scale: isOpen ? 1 : 0.85
    onBannerChanged: {
        if (banner.key)
            shown = banner;
    }
    Behavior on opacity { NumberAnimation { duration: 200 } }
    Behavior on scale { NumberAnimation { duration: 260; easing.type: Easing.OutBack } }

    Plate {
        id: plate
        width: row.width + 72
        height: parent.height
        radius: 44
        lip: 10
        line: 5
        surface: Surface {
            light: "#2C52A8"
            dark: "#17326F"
            rim: Theme.gold
            edge: Theme.hollow
        }
        Row {
            id: row
            x: 36
            height: parent.height - 10
            spacing: 26
            Repeater {
                model: ["left", "text", "right"]
                Item {
                    id: part
                    required property string modelData
                    readonly property bool isText: modelData === "text"
                    readonly property var face: isText ? null : view.shown[modelData] ?? null
                    visible: isText || Boolean(face)
                    width: isText ? words.width : 150
                    height: row.height
                    Face {
                        visible: Boolean(part.face)
                        face: part.face ?? ({})
                        size: 112
                        x: 19
                        y: 14
                    }
                    Label {
                        visible: Boolean(part.face)
                        text: part.face?.name ?? ""
                        size: 28
                        color: Theme.cream
                        width: parent.width
                        y: 130
                        horizontalAlignment: Text.AlignHCenter
                    }
                    Label {
                        id: words
                        visible: part.isText
                        text: part.isText && view.shown.key ? Texts.get(view.shown.key, ...(view.shown.values ?? [])) : ""
                        size: view.isCapture ? 46 : 40
                        color: Theme.chips
                        width: Math.min(implicitWidth, 470)
                        wrapMode: Text.Wrap
                        horizontalAlignment: Text.AlignHCenter
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
        }
    }
}
