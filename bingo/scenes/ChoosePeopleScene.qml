import QtQuick
import engine
import shell
import bingo

Scene {
    ChoosePeopleController { id: choice }
    Showeable {
        controller: choice
        onBack: panel.close()

        readonly property bool givesCards: choice.purpose === ChoosePeopleController.GiveCards
        readonly property bool givesThing: choice.purpose === ChoosePeopleController.GiveThing

        id: view
        Panel {
            id: panel
            paper: false
            title: Texts.get(["BINGO_GIVE_CARDS", "BINGO_ASK_FOR_CARDS", "BINGO_GIVE_AWAY"][choice.purpose])
            closable: true
            width: 1240
            height: 960
            anchors.centerIn: parent

            Row {
                id: groups
                visible: !view.givesThing
                x: 40
                y: 24
                spacing: 50
                component Group: Row {
                    property alias name: toggle.objectName
                    property alias on: toggle.on
                    property alias enabled: toggle.enabled
                    property string text
                    spacing: 20
                    Toggle { id: toggle }
                    Label {
                        text: parent.text
                        size: 36
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
                Group {
                    name: "TGL_All"
                    text: Texts.get("BINGO_EVERYBODY")
                    on: choice.hasAll
                }
                Group {
                    name: "TGL_Friends"
                    text: Texts.get("BINGO_MY_FRIENDS", choice.friends)
                    on: choice.hasFriends
                    enabled: choice.friends > 0
                }
            }
            Loader {
                active: view.givesThing
                x: parent.width - 190
                y: 12
                sourceComponent: PaintedPicture {
                    image: remote.image
                    width: 130
                    height: 130
                    RemotePicture {
                        id: remote
                        address: choice.picture
                    }
                }
            }
            Label {
                visible: view.givesThing
                text: Texts.get("BINGO_GIVE_TO_WHOM")
                size: 38
                x: 40
                y: 48
                width: parent.width - 260
            }
            ScrollList {
                x: 34
                y: view.givesThing ? 150 : 128
                width: parent.width - 68
                height: (view.givesCards ? 432 : 568) - (view.givesThing ? 24 : 0)
                rows: choice.people
                cellSize: 108
                spacing: 14
                delegate: Item {
                    id: pair
                    required property int row
                    required property var cell
                    Repeater {
                        model: 2
                        Pressable {
                            id: person
                            required property int index
                            readonly property var of: pair.cell[index] ?? {}
                            objectName: "BTN_Person"
                            isOnce: true
                            visible: Boolean(of.id)
                            width: (pair.width - 14) / 2
                            height: 108
                            x: index * (width + 14)
                            onClicked: select(2 * pair.row + index)
                            Plate {
                                anchors.fill: parent
                                radius: 30
                                lip: 6
                                line: person.of.isTicked ? 5 : Theme.rim
                                sink: person.sink
                                surface: Surface {
                                    light: person.of.isTicked ? "#3F73DC" : "#2C52A8"
                                    dark: person.of.isTicked ? "#2650AC" : "#1B3A7C"
                                    rim: person.of.isTicked ? Theme.gold : Theme.line
                                    edge: Theme.hollow
                                }
                            }
                            Item {
                                width: parent.width
                                height: parent.height
                                y: person.sink
                                PlayerPicture {
                                    userId: person.of.id ?? ""
                                    userName: person.of.name ?? ""
                                    avatarUrl: person.of.url ?? ""
                                    size: 84
                                    framed: false
                                    x: 14
                                    y: 8
                                }
                                Label {
                                    text: person.of.name ?? ""
                                    size: 36
                                    x: 116
                                    y: 30
                                    width: parent.width - x - 90
                                }
                                Flat {
                                    width: 56
                                    height: 56
                                    x: parent.width - width - 20
                                    y: 22
                                    radius: 18
                                    color: person.of.isTicked ? Theme.success : Theme.hollow
                                    line: 4
                                    borderColor: person.of.isTicked ? Theme.cream : Theme.line
                                    Icon {
                                        visible: person.of.isTicked ?? false
                                        name: "check"
                                        line: true
                                        size: 38
                                        anchors.centerIn: parent
                                    }
                                }
                            }
                        }
                    }
                }
            }
            Label {
                visible: choice.people.count === 0
                text: Texts.get("BINGO_NOBODY_HERE")
                size: 38
                color: Theme.mist
                width: parent.width
                y: 330
                horizontalAlignment: Text.AlignHCenter
            }
            Picture {
                visible: view.givesCards
                name: "cards-few"
                width: 160
                height: 120
                x: 36
                y: 572
            }
            CountSlider {
                objectName: "SLD_Cards"
                visible: view.givesCards
                count: choice.cards
                most: choice.most
                x: 216
                y: 570
                width: 960
            }
            Picture {
                visible: view.givesCards
                name: "chip-gold"
                size: 76
                x: 56
                y: 728
            }
            Label {
                visible: view.givesCards
                text: Texts.amount(choice.total)
                size: 60
                raised: true
                color: Theme.chips
                x: 148
                y: 732
                width: 420
            }
            PrimaryButton {
                objectName: "BTN_Gift"
                text: view.givesCards ? Texts.get("BINGO_GIVE_N_CARDS", choice.cards * Math.max(1, choice.ticked))
                                      : Texts.get(view.givesThing ? "BINGO_GIVE" : "BINGO_ASK")
                icon: view.givesCards || view.givesThing ? "gift" : ""
                enabled: choice.ticked > 0
                size: 44
                x: view.givesCards ? 590 : (parent.width - width) / 2
                y: 712
                width: 610
                height: 108
            }
        }
    }
}
