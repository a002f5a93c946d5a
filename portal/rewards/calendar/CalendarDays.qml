import QtQuick
import shell
import portal

// A calendar's days in a row.
Row {
    id: week

    required property var days   // each with what a CalendarDay shows
    required property bool isShown
    readonly property real each: Math.min(230, (parent.width - 2 * Theme.gap) / days.length - spacing)

    anchors.horizontalCenter: parent.horizontalCenter
    spacing: 20

    Repeater {
        model: week.days
        CalendarDay {
            required property int index
            required property var modelData
            label: modelData.label
            picture: modelData.picture
            text: modelData.text
            state: modelData.state
            number: index
            isLast: index === week.days.length - 1
            isShown: week.isShown
            width: week.each
        }
    }
}
