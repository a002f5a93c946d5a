import QtQuick
import engine
import shell
import bingo

// The small games beside the room: they rise at the right, below the balls and prizes.
KeyFence {
    id: panel

    required property BingoCompanion companion
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0
    readonly property bool isOut: companion.hasSmallGames
    readonly property var game: games.item?.controller ?? null

    x: 1242 + beyond
    y: above + (isOut ? 290 : 1090)
    width: 678
    height: 790
    closed: isOut && enabled
    takesBackAlone: true
    onBack: away.press()
    visible: y < 1090 + above
    Behavior on y { NumberAnimation { duration: 500; easing.type: Easing.OutCubic } }

    Shadow {
        drop: 0
        opacity: 0.9
    }
    Plate {
        width: parent.width + 60
        height: parent.height + 60
        radius: 44
        line: 5
        surface: Surfaces.night
    }
    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
    }
    Row {
        x: 20
        y: 18
        spacing: 8
        Repeater {
            model: ["slots", "golden-card", "ball-red"]
            Pressable {
                id: tab
                required property int index
                required property string modelData
                objectName: "TAB_SmallGame"
                width: 92
                height: 88
                onClicked: select(index)
                Plate {
                    anchors.fill: parent
                    radius: 26
                    lip: 6
                    line: Theme.rim
                    sink: tab.sink
                    surface: tab.index === panel.companion.smallGame ? Surfaces.primary : Surfaces.tool
                }
                Picture {
                    name: tab.modelData
                    size: 66
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: tab.sink - 3
                }
            }
        }
    }
    Pressable {  // a touch shows what pays
        objectName: "BTN_SmallPays"
        x: 332
        y: 18
        width: 236
        height: 88
        Flat {
            anchors.fill: parent
            radius: 28
            color: panel.game?.isHot ? "#C7265F" : "#7A1838"
            line: 4
            borderColor: Theme.gold
        }
        Label {
            text: panel.game?.potTitle ? Texts.get(panel.game.potTitle) : ""
            size: 28
            color: Theme.cream
            x: 12
            width: parent.width - 24
            y: 6
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            property real shown: panel.game?.pot ?? 0
            text: Texts.amount(Math.round(shown))
            size: 38
            color: Theme.chips
            x: 12
            width: parent.width - 24
            y: 36
            horizontalAlignment: Text.AlignHCenter
            Behavior on shown { NumberAnimation { duration: 1000 } }
        }
    }
    CloseButton {
        id: away
        objectName: "BTN_CloseSmallGames"
        x: 580
        y: 18
        width: 80
        height: 88
    }
    Loader {
        id: games
        active: panel.visible
        x: 20
        y: 118
        sourceComponent: [slot, poker, bingo][panel.companion.smallGame]
    }
    Component { id: slot; SmallSlot {} }
    Component { id: poker; SmallPoker {} }
    Component { id: bingo; SmallBingo {} }
    SmallPays {
        game: panel.game
        open: visible && !panel.companion.isChatOut
        anchors.fill: parent
    }
    SmallPrize {
        prize: panel.game?.prize ?? {}
        anchors.horizontalCenter: parent.horizontalCenter
    }
}
