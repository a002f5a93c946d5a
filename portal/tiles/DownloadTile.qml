import QtQuick
import shell
import portal

// A game's tile with all that its component tells of the game's data. A long press brings up the bin.
Tile {
    id: tile

    required property AssetsContentManagerProgressComponent download

    status: download.isConfirming ? "" : download.status
    downloadSize: Math.round(download.size) + " MB"
    progress: download.progress
    removable: download.isRemovable
    badge: {
        if (download.lockedMessage)
            return download.lockedMessage;
        return download.hasUpdate ? Texts.get("TILE_UPDATE") : download.isNew ? Texts.get("LOBBY_BADGE_NEW") : "";
    }

    LongPressButtonController {
        objectName: tile.objectName + "_Hold"
        seconds: 0.75
    }
    Loader {
        anchors.fill: parent
        anchors.margins: Theme.inside
        anchors.bottomMargin: Theme.inside + Theme.tileLip
        active: tile.download.isConfirming
        sourceComponent: Flat {
            radius: Theme.buttonRadius
            color: Qt.alpha(Theme.night, Theme.plaqueShade)
            Label {
                text: Texts.get("CONFIRM_DOWNLOAD", Math.round(tile.download.size))
                color: Theme.cream
                width: parent.width - 2 * Theme.gap
                anchors.horizontalCenter: parent.horizontalCenter
                y: Theme.gap
                height: parent.height - answers.height - 3 * Theme.gap
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
            Row {
                id: answers
                spacing: Theme.gap
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: Theme.gap
                IconButton {
                    objectName: tile.objectName + "_Close"
                    icon: "x"
                    lineIcon: true
                }
                IconButton {
                    objectName: tile.objectName + "_Accept"
                    icon: "download-simple"
                }
            }
        }
    }
}
