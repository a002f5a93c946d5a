import QtQuick
import engine
import shell
import social

// Stars for the app, then thanks.
Scene {
    RateAppController { id: rating }
    PopupFrame {
        controller: rating
        title: Texts.get(rating.isThanking ? "RATE_THANKS_TITLE" : "RATE_TITLE")
        closable: rating.isThanking

        Words { text: Texts.get(rating.isThanking ? "RATE_THANKS" : "RATE_QUESTION") }
        Row {
            visible: !rating.isThanking
            spacing: 18
            anchors.horizontalCenter: parent.horizontalCenter
            Repeater {
                model: 5
                Touchable {
                    id: star
                    required property int index
                    readonly property bool isOn: index < rating.stars
                    objectName: "BTN_Star"
                    width: 140
                    height: 140
                    onClicked: select(index)
                    Picture {
                        name: "star"
                        size: 140
                        opacity: star.isOn ? 1 : 0.18
                        scale: star.isOn ? 1 : 0.86
                        Behavior on scale {
                            NumberAnimation {
                                duration: Theme.panelIn
                                easing.type: Easing.OutBack
                            }
                        }
                    }
                    FocusRing {
                        control: star
                        radius: 30
                    }
                }
            }
        }
        Picture {
            visible: rating.isThanking
            name: "party"
            size: 190
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Row {
            visible: !rating.isThanking
            spacing: Theme.tileGap
            anchors.horizontalCenter: parent.horizontalCenter
            QuietButton {
                objectName: "BTN_not_now"
                text: Texts.get("RATE_LATER")
                width: 420
                height: 116
            }
            PrimaryButton {
                objectName: "BTN_rate"
                text: Texts.get("RATE_SEND")
                enabled: rating.stars > 0
                width: 420
                height: 116
            }
        }
        PrimaryButton {
            objectName: rating.isThanking ? "BTN_Close" : ""
            visible: rating.isThanking
            text: Texts.get("CLOSE")
            width: 480
            height: 116
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
