import QtQuick
import engine
import shell
import tables
import jogodobicho

// Shelves with 25 animals, and my bets beside them. When betting ends, whoever has bet goes to the drum.
Scene {
    BichoController { id: controller }
    CasinoFrame {
        id: frame
        controller: controller
        cloth: "green"

        Item {  // what slides in and out does so within it
            x: controller.isWatching ? 602 : 346  // in the middle, if there are no bets beside it
            y: 168
            width: 1030
            height: 912
            clip: true
            AnimalShelves {
                id: shelves
                controller: controller
                enabled: !controller.isAtDrum && !controller.isWatching
                visible: x > -1100
                x: 22
                y: 8
            }
            DrumArea {
                id: drum
                controller: controller
                visible: x < 1100
                x: 1100
                y: 8
            }
        }
        BichoHead { controller: controller }
        BichoBets {
            controller: controller
            visible: !controller.isWatching
            x: 1382
            y: 196
        }
        IconButton {
            objectName: "BTN_InviteFriends"
            visible: !controller.isWatching
            icon: "user-plus"
            x: 4
            y: 840
            width: 84
            height: 84
        }
        overlays: [
            ModeMenu { controller: controller },
            AnimalTold { controller: controller },
            PaytableCard { controller: controller },
            PrizeCard {
                controller: controller
                isBelowChat: frame.isChatOut
            }
        ]
        states: State {
            name: "drum"
            when: controller.isAtDrum
            PropertyChanges {
                shelves.x: -1100
                drum.x: 22
            }
        }
        transitions: [
            Transition {
                to: "drum"
                SequentialAnimation {
                    NumberAnimation {
                        target: shelves
                        property: "x"
                        duration: 1500
                        easing.type: Easing.InQuad
                    }
                    NumberAnimation {
                        target: drum
                        property: "x"
                        duration: 1500
                        easing.type: Easing.OutQuad
                    }
                }
            },
            Transition {
                to: ""
                SequentialAnimation {
                    NumberAnimation {
                        target: drum
                        property: "x"
                        duration: 1500
                        easing.type: Easing.InQuad
                    }
                    NumberAnimation {
                        target: shelves
                        property: "x"
                        duration: 1500
                        easing.type: Easing.OutQuad
                    }
                }
            }
        ]
    }
}
