import QtQuick
import shell

// The dearest pattern that lacks one number, in the place of the bonus bar.
Item {
    id: best

    property var chance: null

    width: 412
    height: 236

    Plate {
        anchors.fill: parent
        radius: 34
        lip: 8
        line: 5
        surface: Surface {
            light: "#2FA36F"
            dark: "#0F6B49"
            rim: "#B8FFD2"
            edge: "#063A26"
        }
    }
    Label {
        text: Texts.get("VIDEOBINGO_BEST_CHANCE")
        size: 32
        raised: true
        x: 20
        y: 14
        width: parent.width - 40
        horizontalAlignment: Text.AlignHCenter
    }
    PatternShape {
        of: best.chance?.shape ?? null
        lacks: best.chance ? [best.chance.lack] : []
        cell: 36
        x: 26
        y: 84
    }
    ShortAmount {
        chips: best.chance?.brings ?? 0
        size: 56
        color: Theme.chips
        raised: true
        x: 242
        y: 66
        width: 150
        height: 130
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
