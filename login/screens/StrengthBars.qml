import QtQuick
import shell

// How strong a new password is so far: as many bars as its strength, in one colour for all.
Row {
    id: bars

    property int strength: 1

    readonly property var colors: [Theme.danger, "#F08A4B", Theme.gold, "#8CCB5E", Theme.success]

    width: parent.width
    height: 14
    spacing: Theme.inside

    Repeater {
        model: bars.colors.length
        Flat {
            width: (bars.width - (bars.colors.length - 1) * bars.spacing) / bars.colors.length
            height: bars.height
            color: index < bars.strength ? bars.colors[bars.strength - 1] : Theme.paperEdge
            borderColor: color
            opacity: index < bars.strength ? 1 : 0.5
        }
    }
}
