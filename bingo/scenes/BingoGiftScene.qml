import QtQuick
import engine
import shell
import bingo

Scene {
    BingoGiftController { id: gift }

    readonly property bool isBox: gift.kind !== BingoGiftController.Gift
    readonly property bool isChips: gift.kind === BingoGiftController.AlbumPrize

    id: scene
    PopupFrame {
        controller: gift
        title: scene.isBox || !gift.name ? Texts.get("BINGO_A_GIFT") : Texts.get(gift.isThanks ? "X_THANKS_YOU_FOR_THE_GIFT" : "YOU_HAVE_A_GIFT_FROM_X", gift.name)
        closable: true
        closedBeside: gift.isOpen
        besideName: "BTN_Close"
        panelWidth: 1020

        Item {
            width: parent.width
            height: 380

            Picture {
                name: "glow"
                size: 620
                anchors.centerIn: parent
                opacity: 0.9
            }
            Picture {  // the closed box shakes until it is opened
                visible: scene.isBox && !gift.isOpen
                name: "gift"
                size: 300
                anchors.centerIn: parent
                rotation: 5 * shake.wave
                Sway {
                    id: shake
                    running: parent.visible
                    duration: 900
                }
            }
            UserAvatar {
                visible: !scene.isBox
                userId: gift.user
                userName: gift.name
                avatarUrl: gift.face
                display: 5
                origin: "BINGO_GIFT"
                size: 230
                x: 130
                y: 70
            }
            Repeater {
                model: scene.isBox ? 0 : Math.min(3, gift.cards)
                Picture {
                    required property int index
                    name: "cards-1"
                    width: 300
                    height: 225
                    x: 470 + 62 * index
                    y: 40 + 52 * index
                    rotation: -8 + 6 * index
                }
            }
            PaintedPicture {
                visible: gift.thing > 0 && gift.isOpen
                image: remote.image
                width: 270
                height: 270
                x: scene.isBox ? (parent.width - width) / 2 : 560
                y: 50
                RemotePicture {
                    id: remote
                    address: gift.picture
                }
            }
            Picture {
                visible: scene.isChips && gift.isOpen
                name: "pack-4"
                width: 400
                height: 320
                anchors.centerIn: parent
            }
            ChipBurst {
                id: chips
                anchors.centerIn: parent
            }
            Connections {
                target: gift
                function onChanged() {
                    if (gift.isOpen && scene.isChips && !scene.hasBurst) {
                        scene.hasBurst = true;
                        chips.burst(24);
                    }
                }
            }
        }
        Words {
            text: scene.isBox && !gift.isOpen ? gift.kind === BingoGiftController.LevelUp ? Texts.get("YOU_ARE_GOING_UP_TO_LEVEL", gift.level)
                                              : Texts.get(scene.isChips ? "YOU_COMPLETED_A_COLLECTION" : "LEVEL_GIFT")
                : scene.isChips ? Texts.get("YOU_WON_X_CHIPS", gift.price)
                : gift.thing > 0 ? Texts.get("COLLECTABLE_" + gift.thing)
                : gift.cards === 1 ? Texts.get("CARD_OF_X_CHIPS", gift.price) : Texts.get("X_CARDS_OF_X_CHIPS", gift.cards, gift.price)
            size: 44
        }
        Words {
            visible: gift.isOpen && gift.hasAlbum
            text: Texts.get("BINGO_WHAT_THINGS_ARE_FOR")
            size: 34
        }
        PrimaryButton {
            objectName: "BTN_Open"
            visible: !gift.isOpen
            text: Texts.get("OPEN_GIFT")
            icon: "gift"
            width: parent.width
        }
        PrimaryButton {
            objectName: "BTN_Thanks"
            visible: gift.canThank
            enabled: gift.isThankable
            text: Texts.get("THANK")
            icon: "heart"
            width: parent.width
        }
        PrimaryButton {
            objectName: "BTN_Album"
            visible: gift.isOpen && gift.hasAlbum
            text: Texts.get("OPEN_ALBUM")
            width: parent.width
        }
    }
    property bool hasBurst: false
}
