import QtQuick
import engine
import shell
import portal
import slots

// How many stars the player has, what each one multiplies, and how far the next one is.
Scene {
    SlotsStarsController { id: vip }
    WideFrame {
        controller: vip
        title: Texts.get("SLOTS_STARS")
        besideName: "BTN_Close"
        panelWidth: 1300
        panelHeight: 760

        Row {
            spacing: 24
            y: 56
            anchors.horizontalCenter: parent.horizontalCenter
            Repeater {
                model: vip.multipliers.length
                Column {
                    id: star
                    required property int index
                    readonly property bool isMine: index < vip.stars
                    width: 210
                    spacing: 8
                    Item {
                        width: parent.width
                        height: 200
                        Picture {
                            name: "star"
                            size: star.index === vip.stars - 1 ? 200 : 140
                            opacity: star.isMine ? 1 : 0.3
                            anchors.centerIn: parent
                        }
                    }
                    Label {
                        text: "× " + Texts.amount(vip.multipliers[star.index], vip.multipliers[star.index] % 1 ? 1 : 0)
                        size: 48
                        color: star.isMine ? Theme.chips : Theme.mist
                        width: parent.width
                        horizontalAlignment: Text.AlignHCenter
                    }
                }
            }
        }
        Meter {
            visible: vip.needed > 0
            value: vip.needed ? vip.points / vip.needed : 1
            width: 1000
            x: 150
            y: 406
        }
        Label {
            text: vip.needed > 0 ? Texts.get("SLOTS_STARS_POINTS", Texts.amount(vip.points), Texts.amount(vip.needed)) : Texts.get("SLOTS_STARS_ALL")
            size: 40
            color: Theme.cream
            y: 460
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            text: Texts.get("SLOTS_STARS_NOTE")
            size: 32
            strong: false
            color: Theme.mist
            x: 100
            y: 528
            width: parent.width - 200
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
