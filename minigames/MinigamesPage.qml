import QtQuick
import shell
import tables
import minigames

// Two tabs and a game, with its pot above. It is 760 × 568; whoever has less room scales it.
Item {
    id: page

    required property MinigamesController panel
    readonly property MinigameController game: loader.item?.controller ?? null

    width: 760
    height: 568

    MouseArea {
        anchors.fill: parent
        onWheel: wheel => wheel.accepted = true
    }
    Shadow {
        drop: 18
        opacity: 0.85
    }
    Plate {
        anchors.fill: parent
        radius: Theme.panelRadius
        lip: Theme.panelLip
        line: 5
        surface: Surface {
            light: "#5B35B8"
            dark: "#2A1466"
            rim: Theme.gold
            edge: "#12062E"
        }
    }
    JackpotSign {
        pot: page.game?.pot ?? {}
        notice: loader.item?.notice ?? ""
        x: 18
        y: 16
    }
    Row {
        x: 18
        y: 102
        spacing: 12
        Repeater {
            model: ["MINIGAME_POKER", "MINIGAME_SPIN"]
            Tab {
                required property string modelData
                required property int index
                objectName: index ? "TAB_MiniSlot" : "TAB_MiniPoker"
                text: Texts.get(modelData)
                current: page.panel.game !== index
                width: 356
                height: 68
            }
        }
    }
    Loader {
        id: loader
        y: 178
        width: parent.width
        height: 372
        sourceComponent: page.panel.game === 1 ? poker : slot
        opacity: page.game?.stage === "open" ? 1 : 0.25
        enabled: opacity === 1
        Component {
            id: poker
            PanelPoker {}
        }
        Component {
            id: slot
            PanelSlot {}
        }
    }
    Item {  // while it opens, when the line is lost, and if nothing helps
        id: wait
        readonly property string stage: page.game?.stage ?? "opening"
        visible: stage !== "open"
        y: 178
        width: parent.width
        height: 372
        Spinner {
            visible: wait.stage === "opening"
            size: 110
            anchors.centerIn: parent
        }
        Column {
            visible: wait.stage === "lost" || wait.stage === "failed"
            spacing: 22
            anchors.centerIn: parent
            Picture {
                name: wait.stage === "lost" ? "bulb" : "jester"
                size: 170
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: Texts.get(wait.stage === "lost" ? "MINIGAME_LOST" : "MINIGAME_FAILED")
                anchors.horizontalCenter: parent.horizontalCenter
            }
            SecondaryButton {
                objectName: "BTN_MiniRetry"
                visible: wait.stage === "failed"
                text: Texts.get("MINIGAME_RETRY")
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
