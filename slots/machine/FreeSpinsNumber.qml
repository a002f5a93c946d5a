import QtQuick
import shell
import slots

// How many free spins there are, between two of the symbols that brought them. The number drops in.
Item {
    id: number

    required property MachineController machine
    property string text
    property string title

    readonly property string scatter: machine.look.scatter

    width: 1920
    height: 720

    Picture {
        name: "sunburst"
        size: 1400
        x: 260
        y: -190
    }
    Repeater {
        model: number.scatter ? [[560, -16], [1070, 16]] : []
        MachinePicture {
            required property var modelData
            machine: number.machine
            name: number.scatter
            x: modelData[0]
            y: 150
            width: 290
            height: 290
            rotation: modelData[1]
            antialiasing: true
        }
    }
    CandyText {
        id: count
        text: number.text
        size: 430
        x: 660
        y: 20
        width: 600
        height: 520
        NumberAnimation on y {
            from: -420
            to: 20
            duration: 500
            easing.type: Easing.OutBounce
        }
    }
    CandyText {
        text: number.title
        size: 150
        x: 210
        y: 477
        width: 1500
        height: 236
        light: "#FFFFFF"
        dark: "#E4CCFF"
        edge: "#3E1288"
    }
}
