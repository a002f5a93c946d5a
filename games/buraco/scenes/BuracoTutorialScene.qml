import QtQuick
import engine
import shell
import tables

// How buraco is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        readonly property var modes: [
            ["BURACO_MODE_OPEN", "BURACO_OPEN_RULES"],
            ["BURACO_MODE_OPENDIRTY", "BURACO_OPEN_DIRTY_RULES"],
            ["BURACO_MODE_CLOSED", "BURACO_CLOSE_RULES"],
            ["BURACO_MODE_DIRTYCLOSED", "BURACO_CLOSE_DIRTY_RULES"],
            ["BURACO_MODE_NTCR", "BURACO_STCL_RULES"]
        ]

        game: "buraco"
        titles: "BURACO_TUTO_TITLE"
        more: Texts.get("BURACO_TUTO_MORE") + "\n\n" + modes.map(mode => Texts.get(mode[0]) + " – " + Texts.get(mode[1])).join("\n\n")

        TutorialPage {
            text: Texts.get("BURACO_TUTO_1")
            Row {
                anchors.centerIn: parent
                spacing: 70
                TaughtCards {
                    cards: ["8-heart", "9-heart", "10-heart", "J-heart"]
                    cardWidth: 150
                }
                TaughtCards {
                    cards: ["K-club", "K-diamond", "K-spade"]
                    cardWidth: 150
                }
            }
        }
        TutorialPage {
            text: Texts.get("BURACO_TUTO_2")
            Row {
                anchors.centerIn: parent
                spacing: 70
                PlayingCard {
                    faceUp: false
                    width: 190
                }
                TaughtCards {
                    cards: ["3-club", "8-diamond", "J-spade"]
                    cardWidth: 190
                    spacing: -90
                }
            }
        }
        TutorialPage {
            text: Texts.get("BURACO_TUTO_3")
            Row {
                anchors.centerIn: parent
                spacing: 70
                TaughtCards {
                    cards: ["5-spade", "joker-joker", "7-spade"]
                    cardWidth: 160
                }
                TaughtCards {
                    cards: ["A-diamond", "2-diamond", "3-diamond"]
                    cardWidth: 160
                }
            }
        }
        TutorialPage {
            text: Texts.get("BURACO_TUTO_4")
            Item {
                anchors.centerIn: parent
                width: basket.width
                height: basket.height
                TaughtCards {
                    id: basket
                    cards: ["4-heart", "5-heart", "6-heart", "7-heart", "8-heart", "9-heart", "10-heart"]
                    cardWidth: 190
                    spacing: -70
                }
                Picture {
                    name: "sash-violet"
                    width: parent.width + 40
                    height: 84
                    fillMode: Image.Stretch
                    anchors.centerIn: parent
                    Label {
                        text: Texts.get("BURACO_CLEAN") + " " + Texts.amount(200)
                        size: 42
                        raised: true
                        color: Theme.cream
                        width: parent.width
                        height: 72
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("BURACO_TUTO_5")
            Row {
                anchors.centerIn: parent
                spacing: 110
                Repeater {
                    model: 2
                    PlayingCard {
                        faceUp: false
                        plain: true
                        width: 200
                        Label {
                            text: "11"
                            size: 84
                            raised: true
                            color: Theme.cream
                            anchors.centerIn: parent
                        }
                    }
                }
            }
        }
    }
}
