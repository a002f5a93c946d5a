import QtQuick
import shell

// A field with a magnifying glass.
Field {
    id: field

    Icon {
        visible: !field.text
        name: "magnifying-glass"
        line: true
        size: 42
        color: Theme.hint
        x: field.width - width - 28
        y: (Theme.control - height) / 2
    }
}
