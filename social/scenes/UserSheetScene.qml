import QtQuick
import engine
import shell
import social

// A card about a player, beside the face that was touched.
Scene {
    id: scene

    UserSheetController { id: player }

    Showeable {
        controller: player
        onBack: beside.press()

        Control {
            id: beside
            objectName: "BTN_ClosePopup"
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                onClicked: beside.press()
            }
        }
        Picture {
            visible: sheet.isRound
            name: "glow"
            size: 1.9 * sheet.face.width
            x: sheet.face.x + sheet.face.width / 2 - width / 2
            y: sheet.face.y + sheet.face.height / 2 - height / 2
            opacity: 0.5
        }
        UserAvatarPicture {  // stays lit
            visible: sheet.isRound && player.isRead
            player: scene.person
            display: 5
            size: Math.min(sheet.face.width, sheet.face.height)
            x: sheet.face.x + (sheet.face.width - width) / 2
            y: sheet.face.y + (sheet.face.height - height) / 2
        }
        PlayerCard {
            id: sheet

            readonly property rect face: player.face
            readonly property bool hasFace: face.width > 0
            readonly property bool isRound: hasFace && face.width < 1.5 * face.height  // not a row, nor a line of the chat
            readonly property real middle: face.y + face.height / 2
            readonly property int gap: 40

            player: scene.person
            tail: !hasFace ? "" : face.x + face.width / 2 > scene.width / 2 ? "right" : "left"
            tailY: Math.max(40, Math.min(height - 108, middle - y - 34))
            x: {
                if (!hasFace)
                    return (scene.width - width) / 2;
                const place = tail === "right" ? face.x - width - gap : face.x + face.width + gap;
                return Math.max(24, Math.min(scene.width - width - 24, place));
            }
            y: hasFace ? Math.max(24, Math.min(scene.height - height - 24, middle - 156)) : (scene.height - height) / 2
        }
    }
    readonly property PlayerController person: player
}
