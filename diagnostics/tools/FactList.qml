import QtQuick
import shell

// Names and values, in columns.
Grid {
    id: list

    property alias facts: entries.model
    property int columnWidth: (width - (columns - 1) * columnSpacing) / columns

    columns: 2
    columnSpacing: Theme.edge
    rowSpacing: 6
    flow: Grid.TopToBottom
    rows: Math.ceil(entries.count / columns)
    Repeater {
        id: entries
        Row {
            spacing: Theme.inside
            Label {
                text: modelData.name
                size: Theme.least
                color: Theme.gold
                width: 0.4 * list.columnWidth
            }
            Label {
                text: modelData.value
                size: Theme.least
                strong: false
                width: 0.6 * list.columnWidth - parent.spacing
            }
        }
    }
}
