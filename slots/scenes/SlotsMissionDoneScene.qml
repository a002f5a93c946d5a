import QtQuick
import engine
import shell
import portal
import slots

Scene {
    SlotsMissionDoneController { id: mission }
    Showeable {
        controller: mission
        onBack: go.clicked()

        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Sunburst {
                size: 1400
                x: 260
                y: -300
            }
            MissionStop {
                step: ({ kind: 1, status: 3, title: mission.machine, picture: mission.picture, chips: 0 })
                scale: 1.5
                x: 845
                y: 190
            }
            CandyText {
                text: Texts.get("SLOTS_GOALS_REACHED")
                size: 130
                x: 160
                y: 590
                width: 1600
                height: 200
            }
            PrimaryButton {
                id: go
                objectName: "BTN_Close"
                text: Texts.get("SLOTS_TO_MAP")
                size: 52
                width: 620
                height: 132
                x: 650
                y: 830
            }
            PrizeConfetti {
                thrown: mission.isShown
                x: 960
                y: 400
            }
        }
    }
}
