import QtQuick
import slots

// The base of all that a machine's file calls by name. It is put into its place, and taken away when its time is over.
Item {
    required property MachineController machine
    property real seconds: 0
}
