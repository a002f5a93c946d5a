import QtQuick
import shell
import jogodobicho

// The 25 animals, or ten digits.
Item {
    id: shelves

    required property BichoController controller
    readonly property bool hasDigits: controller.mode >= 5

    width: 1000
    height: 868

    Grid {
        visible: !shelves.hasDigits
        columns: 5
        columnSpacing: 10
        rowSpacing: 12
        Repeater {
            model: 25
            AnimalCard {
                required property int index
                animal: index + 1
                isChosen: shelves.controller.chosen.includes(animal)
                stake: shelves.controller.stakes[index] ?? 0
            }
        }
    }
    Title {
        visible: shelves.hasDigits
        text: Texts.get(["VAV_CHOOSE_2_NUMBERS", "VAV_CHOOSE_3_NUMBERS", "VAV_CHOOSE_4_NUMBERS"][Math.max(0, shelves.controller.mode - 5)])
        width: 980
        y: 110
    }
    Grid {
        visible: shelves.hasDigits
        columns: 5
        spacing: 14
        x: 13
        y: 230
        Repeater {
            model: 10
            Pressable {
                id: digit
                required property int index
                objectName: "DIGIT_" + index
                width: 180
                height: 200
                scale: down ? 0.95 : 1
                Plate {
                    anchors.fill: parent
                    radius: 32
                    lip: 9
                    line: 3
                    surface: Surface {
                        light: "#FFFDF8"
                        dark: "#F8E9CC"
                        rim: "#FFFFFF"
                        edge: "#B99663"
                    }
                }
                Label {
                    text: digit.index
                    size: 110
                    color: "#B4203A"
                    anchors.centerIn: parent
                }
                FocusRing {
                    control: digit
                    radius: 38
                }
            }
        }
    }
}
