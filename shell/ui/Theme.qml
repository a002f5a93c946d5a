pragma Singleton
import QtQuick

// Every colour, size and duration of the app. Materials made of several colours are in Surfaces.
QtObject {
    // Ground
    readonly property color night: "#0E1F45"
    readonly property color deep: "#17306B"
    readonly property color raised: "#27499A"
    readonly property color line: "#4A6FC4"
    readonly property color choice: "#1D3B80"
    readonly property color hollow: "#0A1838"
    readonly property color paper: "#FFF7E8"
    readonly property color paperEdge: "#E2C79A"

    // Text on blue, then on paper
    readonly property color cream: "#FFF7E8"
    readonly property color mist: "#B7C9F2"
    readonly property color ink: "#22305A"
    readonly property color inkSoft: "#626D96"
    readonly property color hint: "#8D95B3"
    readonly property color chips: "#FFD878"

    // Meaning
    readonly property color gold: "#FFC23D"
    readonly property color goldRim: "#FFE7A6"
    readonly property color goldEdge: "#C9780F"
    readonly property color sky: "#3585EC"
    readonly property color skyEdge: "#1A4C9B"
    readonly property color success: "#27B872"
    readonly property color successEdge: "#178A54"
    readonly property color danger: "#E8445A"
    readonly property color dangerOnNight: "#FF9DA8"
    readonly property color off: "#B9C0D6"
    readonly property color offEdge: "#98A1BE"
    readonly property color turn: "#5BE39B"
    readonly property color track: "#2A4380"
    function timeLeft(share: real): color {
        return share > 0.6 ? turn : share > 0.3 ? gold : danger;
    }

    // Shade
    readonly property color calm: "#132A63"
    readonly property color dark: "#070F26"
    readonly property color shadow: "#0B1738"
    readonly property color dimmed: "#8E97B8"
    readonly property real popupShade: 0.74
    readonly property real plaqueShade: 0.9

    // Type. Choose a font by its family only: a weight would thicken it twice.
    readonly property string strongFont: "Fredoka SemiBold"
    readonly property string plainFont: "Fredoka Medium"
    readonly property int hero: 92
    readonly property int title: 56
    readonly property int action: 40
    readonly property int body: 34
    readonly property int least: 28
    readonly property int squeezed: 20  // a word too long for its place, rather than cut off

    // Space: inside, between, between tiles, at the screen's edge
    readonly property int inside: 12
    readonly property int gap: 24
    readonly property int tileGap: 32
    readonly property int edge: 48

    // Shape
    readonly property int buttonRadius: 28
    readonly property int tileRadius: 36
    readonly property int panelRadius: 44
    readonly property int buttonLip: 8
    readonly property int tileLip: 10
    readonly property int panelLip: 10
    readonly property int rim: 3
    readonly property int shadowDrop: 10
    readonly property real shadowStrength: 0.55

    // Touch: what is drawn may be smaller than what is touched
    readonly property int control: 96
    readonly property int chatWidth: 460  // the drawer at the right edge
    readonly property int touch: 114
    readonly property int sink: 5

    // Durations in milliseconds
    readonly property int press: 80
    readonly property int slide: 160
    readonly property int panelIn: 220
    readonly property int panelOut: 140
    readonly property int topBarIn: 400
    readonly property int bottomBarIn: 600
    readonly property int cardMove: 260
    readonly property int cardFlip: 180
    readonly property int photoIn: 300
    readonly property int floating: 2400
    readonly property int turnaround: 900
    readonly property int verdict: 1500  // how long the end of a wait is seen, before it fades
    readonly property int verdictOut: 500

    // How far large pictures float up and down
    readonly property int floatHeight: 8

    // Text and quiet buttons look different on paper: the nearest panel around them decides.
    function isOnPaper(item: Item): bool {
        for (let around = item.parent; around; around = around.parent) {
            if (around.paper !== undefined)
                return around.paper;
        }
        return false;
    }
}
