import QtQuick
import shell
import videobingo

// One number is missing for a bingo: the stage goes dark, and the shutter opens in steps. First the ball's colour shows,
// then a digit, then the number.
Item {
    id: reveal

    property int ball: 0
    property int step: 0
    property int steps: 3
    property bool canShow: false  // the next step
    property var chance: null
    property var card: ({})
    property var colors: ({})
    property real bet: 0

    anchors.fill: parent

    Rectangle {  // over the whole window, which may be wider or higher
        anchors.fill: parent
        anchors.margins: -960
        color: "#0B0526"
        opacity: 0.93
        MouseArea { anchors.fill: parent }
    }
    CustomSoundFX { fx: "shutter" }
    Picture {
        name: "sunburst"
        size: 1200
        x: -80
        y: 10
        opacity: 0.7
    }
    MachineDrum {
        objectName: "BTN_Drum"
        enabled: reveal.canShow
        width: 860
        x: 90
        y: 190
        ball: reveal.ball
        shutter: reveal.step >= reveal.steps ? 0 : Math.min(3, 1 + reveal.step)
        lamps: reveal.steps
        lit: reveal.step
    }
    Title {
        text: Texts.get("VIDEOBINGO_ONE_FOR_BINGO")
        size: Theme.hero
        x: 360
        y: 64
        width: 1200
    }
    MachineCard {
        of: Object.assign({}, reveal.card, { lines: [], prize: null, won: 0, shines: true })  // the bingo alone
        bet: reveal.bet
        colors: reveal.colors
        transformOrigin: Item.TopLeft
        scale: 1.42
        x: 1040
        y: 270
    }
    Label {
        text: Texts.get("VIDEOBINGO_NUMBER_BRINGS", reveal.chance?.number ?? 0)
        size: 42
        strong: false
        raised: true
        x: 1040
        y: 772
        width: 784
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Texts.amount(reveal.chance?.brings ?? 0)
        size: 110
        color: Theme.chips
        raised: true
        x: 1040
        y: 812
        width: 784
        horizontalAlignment: Text.AlignHCenter
    }
    PrimaryButton {
        objectName: "BTN_Show"
        text: Texts.get("VIDEOBINGO_SHOW")
        enabled: reveal.canShow
        size: 48
        width: 400
        height: 112
        x: 1232
        y: 946
    }
}
