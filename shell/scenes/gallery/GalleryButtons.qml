import QtQuick
import shell

Item {
    id: page

    readonly property var spanish: ["Jugar", "Ya tengo cuenta", "Seguir como invitado"]
    readonly property var german: ["Weiterspielen", "Zahlungsmethode auswählen", "Benachrichtigungen"]

    // The three ranks at rest, pressed, waiting, off and with signs, on night
    Column {
        x: Theme.edge
        y: Theme.tileGap
        spacing: Theme.gap
        Repeater {
            model: ["primary", "secondary", "quiet"]
            Row {
                readonly property string rank: modelData
                spacing: Theme.gap
                GameButton {
                    objectName: "BTN_" + parent.rank
                    text: page.spanish[index]
                    rank: parent.rank
                    width: 260
                }
                ButtonFace {
                    text: "Pulsado"
                    rank: parent.rank
                    sink: Theme.sink
                }
                GameButton {
                    text: "Enviar"
                    rank: parent.rank
                    busy: true
                }
                GameButton {
                    text: "Cerrado"
                    rank: parent.rank
                    enabled: false
                }
            }
        }
        Row {
            spacing: Theme.gap
            SecondaryButton {
                text: "Fichas gratis"
                picture: "gift"
            }
            QuietButton {
                text: "Facebook"
                icon: "facebook-logo"
            }
            QuietButton {
                text: "Salir"
                icon: "sign-out"
                lineIcon: true
                enabled: false
            }
        }
        Row {
            spacing: 18
            IconButton { icon: "house" }
            IconButton {
                icon: "chat-circle-dots"
                badge: "2"
            }
            IconButton {
                picture: "prizewheel"
                badge: "99+"
            }
            IconButton {
                icon: "gear"
                enabled: false
            }
            IconButton {
                icon: "gear"
                busy: true
            }
            ChoiceButton {
                text: "Español"
                picture: "flag-es"
            }
            ChoiceButton { text: "90 bolas" }
        }
        Row {
            spacing: Theme.gap
            Tab {
                text: "Hoy"
                current: true
            }
            Tab { text: "Semana" }
            Tab { text: "Freundschaftsanfragen" }
        }
        SecondaryButton {
            objectName: "BTN_Popup"
            text: "Cerrar sesión"
            onClicked: popup.open = true
        }
    }

    // The same on paper, in German, in the widths that Spanish needs
    Panel {
        x: 1166
        y: Theme.edge
        width: 706
        height: 860
        title: "Datenschutzeinstellungen"
        closable: true
        Column {
            x: Theme.edge
            y: Theme.tileGap
            spacing: Theme.gap
            Repeater {
                model: ["primary", "secondary", "quiet"]
                Row {
                    spacing: Theme.gap
                    GameButton {
                        text: page.german[index]
                        rank: modelData
                        width: 293
                    }
                    GameButton {
                        text: "Ausgeschaltet"
                        rank: modelData
                        width: 293
                        enabled: index > 0
                        busy: index === 1
                    }
                }
            }
            Row {
                spacing: 18
                IconButton { icon: "gear" }
                IconButton {
                    picture: "letter"
                    badge: "3"
                }
                IconButton {
                    icon: "trash-simple"
                    enabled: false
                }
                ChoiceButton {
                    text: "Deutsch"
                    picture: "flag-de"
                }
            }
            Row {
                spacing: Theme.gap
                Tab {
                    text: "Heute"
                    current: true
                }
                Tab { text: "Woche" }
                Tab { text: "Gesamt" }
            }
        }
    }

    Curtain {
        id: popup
        open: false
        Panel {
            objectName: "popup"
            width: 980
            height: 560
            anchors.centerIn: parent
            title: "¿Cerrar sesión?"
            Label {
                text: "Tus fichas y tus amigos\nte esperan aquí cuando vuelvas."
                size: 42
                strong: false
                lineHeight: 1.15
                y: 74
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
            }
            Row {
                spacing: Theme.tileGap
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: Theme.edge
                QuietButton {
                    text: "Cerrar sesión"
                    width: 380
                    height: 116
                }
                PrimaryButton {
                    objectName: "BTN_Stay"
                    text: "Seguir jugando"
                    width: 440
                    height: 116
                    onClicked: popup.open = false
                }
            }
        }
    }
}
