import QtQuick
import engine
import shell
import portal
import slots

// A big win, a jackpot, the missions' chest: the amount counts up between two chests, chips fly, the host cheers.
Scene {
    SlotsWinController { id: win }
    Showeable {
        controller: win
        darkness: win.isLight ? 0.125 : 0.66

        Control {
            id: beside
            objectName: "BTN_Background"
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                onClicked: beside.press()
            }
        }
        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Picture {
                name: "sunburst"
                size: 1500
                x: 210
                y: -210
            }
            Repeater {
                model: 2
                Picture {
                    required property int index
                    name: "pack-5"
                    width: 460
                    height: 380
                    x: index ? 1234 : 226
                    y: 640
                    mirror: index === 1
                }
            }
            Image {
                visible: win.host
                source: win.host
                sourceSize: Qt.size(0, 0)
                fillMode: Image.PreserveAspectFit
                width: 346
                height: 438
                x: 787
                y: 16
            }
            Picture {
                visible: !win.host
                name: win.kind === 4 ? "gift" : "crown"
                size: 320
                x: 800
                y: 70
            }
            CandyText {
                text: {
                    switch (win.kind) {
                    case 0: return Texts.get("SLOTS_BIG");
                    case 1: return Texts.get("SLOTS_MEGA");
                    case 2: return Texts.get("SLOTS_JACKPOT", win.name);
                    case 3: return Texts.get(win.name);
                    }
                    return Texts.get("SLOTS_CHEST_OPEN");
                }
                size: 210
                width: 1680
                height: 320
                x: 120
                y: 355
                light: "#FFFFFF"
                dark: "#FFD0E0"
                edge: "#8E0F4A"
            }
            Plate {
                x: 500
                y: 664
                width: 920
                height: 216
                radius: 108
                lip: 14
                line: 8
                surface: Surface {
                    light: "#7A1E6A"
                    dark: "#3A0A44"
                    rim: Theme.gold
                    edge: "#8A4A06"
                }
            }
            CandyText {
                text: Texts.amount(amount.shown)
                size: 170
                x: 540
                y: 650
                width: 840
                height: 220
                edge: "#5A0A2E"
                Counter {
                    id: amount
                    value: win.isShown ? win.chips : 0
                    seconds: 1
                }
            }
            Repeater {  // from both chests
                model: 2
                ChipBurst {
                    required property int index
                    x: index ? 1464 : 456
                    y: 720
                    speed: 1500
                    direction: -18
                    spread: 26
                    transform: Scale { xScale: index ? -1 : 1 }  // outwards
                    rate: win.isPouring ? 18 : 0
                }
            }
            Label {
                visible: win.times > 1
                text: Texts.get("SLOTS_TIMES", win.times)
                size: 42
                raised: true
                color: Theme.cream
                x: 460
                width: 1000
                y: 902
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
