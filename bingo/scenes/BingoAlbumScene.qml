import QtQuick
import engine
import shell
import bingo

// The albums as books at the left, the open one as a page of stickers: pale if missing, else with how many I have.
Scene {
    BingoAlbumController { id: page }
    Showeable {
        controller: page
        onBack: panel.close()

        component RemoteImage: PaintedPicture {
            property alias address: remote.address
            image: remote.image
            RemotePicture { id: remote }
        }

        Panel {
            id: panel
            paper: false
            title: Texts.get("BINGO_MY_ALBUMS")
            closable: true
            width: 1820
            height: 984
            anchors.centerIn: parent

            readonly property Surface open: Surface {
                light: "#FFFDF8"
                dark: Theme.paper
                rim: "#FFFDF8"
                edge: "#D9BD8C"
            }

            Flickable {
                objectName: "LST_Albums"
                x: 34
                y: 62
                width: 464
                height: 732
                contentHeight: shelf.height
                clip: contentHeight > height
                interactive: clip
                boundsBehavior: Flickable.DragOverBounds
                Column {
                    id: shelf
                    spacing: 15
                    Repeater {
                        model: page.albums.length
                        Pressable {
                            id: album
                            required property int index
                            readonly property var of: page.albums[index] ?? ({})
                            readonly property bool isOpen: index === page.current
                            objectName: "BTN_AlbumPage"
                            width: 420
                            height: 232
                            onClicked: select(index)
                            Plate {
                                anchors.fill: parent
                                anchors.rightMargin: album.isOpen ? -40 : 0
                                radius: 40
                                lip: 8
                                line: album.isOpen ? 6 : Theme.rim
                                surface: album.isOpen ? panel.open : Surfaces.tool
                            }
                            Picture {
                                name: "album-" + ["red", "blue", "violet", "green", "gold"][album.index % 5]
                                size: 204
                                x: 8
                                y: 8
                                RemoteImage {
                                    address: album.of.picture ?? ""
                                    width: 72
                                    height: 72
                                    x: 76
                                    y: 53
                                }
                            }
                            Label {
                                text: album.of.id ? Texts.get("COLLECTION_TITLE_" + album.of.id) : ""
                                size: 36
                                color: album.isOpen ? Theme.ink : Theme.cream
                                x: 222
                                y: 42
                                width: 184
                                height: 90
                                wrapMode: Text.WordWrap
                                lineHeight: 0.9
                                fontSizeMode: Text.Fit
                                verticalAlignment: Text.AlignBottom
                            }
                            Row {
                                x: 222
                                y: 142
                                spacing: 8
                                Flat {
                                    visible: album.of.isFull ?? false
                                    width: 44
                                    height: 44
                                    color: Theme.success
                                    line: 0
                                    Icon {
                                        name: "check"
                                        line: true
                                        size: 30
                                        anchors.centerIn: parent
                                    }
                                }
                                Label {
                                    text: (album.of.count ?? 0) + " / " + (album.of.of ?? 0)
                                    size: 36
                                    color: album.isOpen ? "#C9540F" : Theme.chips
                                }
                            }
                        }
                    }
                }
            }
            Plate {
                x: 472
                y: 26
                width: 1316
                height: 798
                radius: 40
                lip: 8
                surface: Surfaces.paper
            }
            Flickable {
                x: 500
                y: 50
                width: 1264
                height: 630
                contentHeight: stickers.height
                clip: contentHeight > height
                interactive: clip
                boundsBehavior: Flickable.DragOverBounds
                Grid {
                    readonly property bool paper: true
                    id: stickers
                    columns: 3
                    columnSpacing: 20
                    rowSpacing: 18
                    Repeater {
                        model: page.things.length
                        Item {
                            id: thing
                            required property int index
                            readonly property var of: page.things[index] ?? ({})
                            readonly property bool isMissing: !of.count
                            width: 408
                            height: 302
                            Flat {
                                anchors.fill: parent
                                radius: 32
                                color: thing.isMissing ? "#F1E4CB" : "#FFE3A6"
                                line: 4
                                borderColor: thing.isMissing ? "#DCC7A0" : "#F2B53C"
                            }
                            Picture {
                                visible: !thing.isMissing
                                name: "glow"
                                size: 250
                                x: -10
                                y: -12
                                opacity: 0.9
                            }
                            RemoteImage {
                                address: thing.of.picture ?? ""
                                width: 176
                                height: 176
                                x: 24
                                y: 14
                                opacity: thing.isMissing ? 0.26 : 1
                            }
                            Flat {
                                visible: !thing.isMissing
                                width: 86
                                height: 60
                                x: 24
                                y: 138
                                color: Theme.danger
                                line: 4
                                borderColor: Theme.cream
                                Label {
                                    text: "× " + (thing.of.count ?? 0)
                                    size: 30
                                    color: Theme.cream
                                    anchors.centerIn: parent
                                }
                            }
                            Label {
                                text: thing.of.id ? Texts.get("COLLECTABLE_" + thing.of.id) : ""
                                size: 34
                                x: 208
                                y: 36
                                width: 186
                                height: 84
                                wrapMode: Text.WordWrap
                                maximumLineCount: 2
                                lineHeight: 0.9
                                fontSizeMode: Text.Fit
                                verticalAlignment: Text.AlignVCenter
                            }
                            Row {
                                x: 206
                                y: 128
                                spacing: 8
                                Picture {
                                    name: "chip-gold"
                                    size: 44
                                }
                                Label {
                                    text: Texts.amount(thing.of.price ?? 0)
                                    size: 36
                                    anchors.verticalCenter: parent.verticalCenter
                                }
                            }
                            GameButton {
                                objectName: "BTN_BuyThing"
                                isOnce: true
                                rank: "secondary"
                                text: Texts.get("BUY")
                                enabled: thing.of.canBuy ?? false
                                busy: page.buying !== 0 && page.buying === thing.of.id
                                size: 36
                                x: 18
                                y: 200
                                width: thing.isMissing ? 372 : 224
                                height: 86
                                onClicked: select(thing.index)
                            }
                            GameButton {
                                objectName: "BTN_GiveThing"
                                visible: !thing.isMissing
                                rank: "quiet"
                                icon: "gift"
                                size: 32
                                x: 252
                                y: 200
                                width: 138
                                height: 86
                                onClicked: select(thing.index)
                            }
                        }
                    }
                }
            }
            Picture {
                visible: page.isFull
                name: "glow"
                width: 900
                height: 172
                fillMode: Image.Stretch
                x: 880
                y: 652
            }
            Picture {
                name: "pack-4"
                width: 170
                height: 136
                x: 506
                y: 686
            }
            Item {
                readonly property bool paper: true
                x: 690
                y: 692
                width: 1080
                height: 116
                Label {
                    text: Texts.get("BINGO_FOR_FULL_ALBUM")
                    size: 36
                    color: Theme.inkSoft
                    width: 460
                }
                Label {
                    text: Texts.get("X_CHIPS", page.reward)
                    size: 62
                    color: "#C9540F"
                    y: 40
                    width: 460
                }
                PrimaryButton {
                    objectName: "BTN_Trade"
                    text: Texts.get("BINGO_TRADE_ALBUM")
                    size: 44
                    enabled: page.isFull
                    busy: page.isTrading
                    x: 490
                    y: 2
                    width: 580
                    height: 114
                }
            }
            Repeater {
                model: page.isFull ? [[1160, 668, 74], [1730, 776, 90], [1700, 660, 54], [1196, 792, 48]] : []
                Picture {
                    required property var modelData
                    name: "sparkle"
                    size: modelData[2]
                    x: modelData[0]
                    y: modelData[1]
                }
            }
        }
    }
}
