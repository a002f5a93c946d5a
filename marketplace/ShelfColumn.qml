import QtQuick
import marketplace

// Two tiles, one above the other, or a costume.
Item {
    id: column

    required property BazaarController shop
    property Item bounds
    required property int row
    required property var cell
    signal chosen(int index)
    signal removed(int index)

    component Place: Loader {
        property var told

        active: told !== undefined
        sourceComponent: !told ? null : "isOpen" in told ? category : column.shop.hasCostumes ? costume : thing

        Component {
            id: category
            CategoryTile {
                cell: told
                onClicked: column.chosen(cell.index)
            }
        }
        Component {
            id: thing
            ThingTile {
                cell: told
                violet: column.shop.isWardrobe
                bounds: column.bounds
                onClicked: column.chosen(cell.index)
                onRemoved: column.removed(cell.index)
            }
        }
        Component {
            id: costume
            CostumeTile {
                cell: told
                onClicked: column.chosen(cell.index)
            }
        }
    }
    Place {
        y: 28
        told: column.cell.upper
    }
    Place {
        y: 394
        told: column.cell.lower
    }
}
