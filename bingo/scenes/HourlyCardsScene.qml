import QtQuick
import engine
import shell
import bingo

Scene {
    HourlyCardsController { id: free }
    PopupFrame {
        readonly property bool isWaiting: free.seconds > 0 && !free.isCollected
        readonly property int hours: Math.max(1, Math.floor(free.seconds / 3600))

        function two(number: int): string {
            return String(number).padStart(2, "0");
        }

        id: frame
        controller: free
        title: Texts.get("FREE_CARDS")
        closable: true
        closedBeside: true
        besideName: "BTN_Close"

        Item {
            width: parent.width
            height: 340
            Picture {
                name: "glow"
                size: 640
                opacity: frame.isWaiting ? 0.35 : 1
                anchors.centerIn: parent
            }
            Picture {
                name: free.isCollected ? "cards-many" : "cards-few"
                width: 440
                height: 330
                opacity: frame.isWaiting ? 0.45 : 1
                anchors.centerIn: parent
                scale: free.isCollected ? 1.15 : 1
                Behavior on scale { NumberAnimation { duration: 400; easing.type: Easing.OutBack } }
            }
            Flat {
                visible: frame.isWaiting
                width: 420
                height: 120
                color: Theme.night
                line: 5
                borderColor: Theme.gold
                anchors.centerIn: parent
                Label {
                    text: frame.two(Math.floor(free.seconds / 3600)) + ":" + frame.two(Math.floor(free.seconds / 60) % 60) + ":" + frame.two(free.seconds % 60)
                    size: 72
                    color: Theme.chips
                    anchors.centerIn: parent
                }
            }
        }
        Words {
            text: frame.isWaiting ? Texts.get("GET_MORE_CARDS_X_HOURS", frame.hours)
                : free.isCollected ? Texts.get("BINGO_CARDS_COLLECTED")
                : free.cards === 0 ? Texts.get("HOURLY_BONUS_EX")
                : free.cards === 1 ? Texts.get("CARD_OF_X_CHIPS", free.price) : Texts.get("X_CARDS_OF_X_CHIPS", free.cards, free.price)
        }
        PrimaryButton {
            objectName: "BTN_Collect"
            visible: !frame.isWaiting
            text: Texts.get(free.isCollected ? "ACCEPT" : "COLLECT")
            busy: free.isAsking
            width: parent.width
        }
    }
}
