import QtQuick
import engine
import shell
import tables
import tute

// The trick in the middle, the stock and the trump card beside it, my hand below.
Scene {
    TuteController { id: controller }
    MatchFrame {
        controller: controller
        places: SeatPlaces.around(controller.seats.length === 3 ? 4 : controller.seats.length).slice(0, controller.seats.length)
        potX: controller.twoPlay ? 1440 : 1376
        potY: 470
        noticeY: 730

        TrickTable {
            visible: controller.hasTable
            cards: controller.trick
            twoPlay: controller.twoPlay
            showsLast: false

            DrawPile {
                readonly property int remaining: controller.stock
                visible: remaining > 0
                onRemainingChanged: {
                    building.stop();
                    building.to = remaining;
                    remaining > count ? building.start() : count = remaining;
                }
                NumberAnimation on count {  // a round begins
                    id: building
                    running: false
                    from: 1
                    duration: 650
                }
                cardWidth: 134
                x: 352 - width / 2
                y: 484 - height / 2
            }
            Tray {  // only a reminder: somebody holds the card
                visible: controller.isTrumpGone
                title: Texts.get("TUTE_TRUMP")
                width: 190
                height: 258
                x: controller.twoPlay ? 439 : 436
                y: 350
                onVisibleChanged: {
                    if (visible && !controller.twoPlay)
                        flying.restart();
                }
                PlayingCard {
                    id: reminder
                    readonly property var face: (controller.trump || "1-coin").split("-")
                    rank: face[0]
                    suit: face[1]
                    flips: false
                    width: 134
                    opacity: 0.72
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 6
                    NumberAnimation on y {  // where there is no stock, it comes from outside
                        id: flying
                        running: false
                        from: -620
                        to: 6
                        duration: 400
                        easing.type: Easing.OutCubic
                    }
                }
            }
        }

        Picture {  // my points, as those of the others lie beside their faces
            visible: controller.points >= 0
            name: "score-plate"
            width: 62
            height: 88
            rotation: -8
            antialiasing: true
            x: 30
            y: 866
            Label {
                text: controller.points
                size: 36
                raised: true
                color: Theme.cream
                width: 62
                height: 86
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
        }

        actions: PrimaryButton {
            objectName: "BTN_Declare"
            visible: controller.mayDeclare
            text: Texts.get("TUTE_DECLARE")
            width: 304
        }
        overlays: [
            DeclarePanel {
                controller: controller
                anchors.fill: parent
            },
            TuteBanner {
                tutes: controller.tutes
                anchors.fill: parent
            }
        ]
    }
}
