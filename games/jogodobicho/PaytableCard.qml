import QtQuick
import shell
import jogodobicho

// What each kind of bet wins, as a multiple of its stake.
Curtain {
    id: curtain

    required property BichoController controller

    open: controller.hasPaytable
    onBack: panel.close()

    Panel {
        id: panel
        title: Texts.get("BICHO_PAYTABLE")
        closable: true
        width: 1500
        height: 944
        anchors.centerIn: parent
        onClosed: closing.press()

        Pressable {
            id: closing
            objectName: "BTN_ClosePaytable"
        }
        Grid {
            x: 50
            y: 30
            flow: Grid.TopToBottom
            rows: 10
            columnSpacing: 60
            rowSpacing: 4
            Repeater {
                model: curtain.controller.paytable
                Item {
                    required property var modelData
                    width: 670
                    height: 50
                    Label {
                        text: Texts.get(curtain.controller.modes[parent.modelData.animals - 1])
                        size: 30
                        width: 190
                    }
                    Label {
                        text: parent.modelData.animals === 1 ? Texts.get(parent.modelData.inOrder ? "BICHO_FIRST" : "BICHO_LATER")
                            : Texts.get("BICHO_HITS", parent.modelData.hits) + (parent.modelData.inOrder ? ", " + Texts.get("BICHO_IN_ORDER") : "")
                        size: 30
                        strong: false
                        x: 200
                        width: 310
                    }
                    Label {
                        text: "× " + Texts.amount(parent.modelData.times, parent.modelData.times % 1 ? 2 : 0)
                        size: 34
                        color: "#B4203A"
                        anchors.right: parent.right
                    }
                }
            }
        }
        Row {
            x: 50
            y: 590
            spacing: 40
            Repeater {
                model: [["VAV_TENS", 50, 7, 1], ["VAV_HUNDREDS", 500, 60, 1], ["VAV_THOUSANDS", 5000, 600, 1]]
                Flat {
                    id: number
                    required property var modelData
                    width: 440
                    height: 190
                    radius: 30
                    color: "white"
                    line: 4
                    borderColor: Theme.paperEdge
                    Label {
                        text: Texts.get(number.modelData[0])
                        size: 34
                        x: 24
                        y: 14
                    }
                    Repeater {
                        model: ["BICHO_FIRST", "BICHO_LATER", "BICHO_ANIMAL_ALONE"]
                        Item {
                            required property string modelData
                            required property int index
                            x: 24
                            y: 58 + index * 40
                            width: 392
                            height: 40
                            Label {
                                text: Texts.get(parent.modelData)
                                size: 28
                                strong: false
                                width: 240
                            }
                            Label {
                                text: "× " + Texts.amount(number.modelData[1 + parent.index])
                                size: 32
                                color: "#B4203A"
                                anchors.right: parent.right
                            }
                        }
                    }
                }
            }
        }
    }
}
