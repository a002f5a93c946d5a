import QtQuick
import shell

Item {
    Panel {
        x: Theme.edge
        y: Theme.edge
        width: 880
        height: 860
        title: "Entrar"
        closable: true
        Column {
            x: Theme.edge
            y: Theme.tileGap
            width: parent.width - 2 * x
            spacing: Theme.gap
            Field {
                objectName: "FLD_Name"
                width: parent.width
                hint: "Usuario"
            }
            Field {
                width: parent.width
                kind: "email"
                text: "lucia@"
                error: "A esta dirección le falta algo después de la arroba."
            }
            Field {
                objectName: "FLD_Secret"
                width: parent.width
                kind: "secret"
                text: "secreto"
            }
            Field {
                width: parent.width
                text: "No se puede cambiar"
                enabled: false
            }
            Row {
                spacing: Theme.gap
                Toggle {
                    objectName: "TGL_Terms"
                    on: true
                }
                Toggle {}
                Toggle {
                    on: true
                    enabled: false
                }
                Label {
                    text: "Condiciones"
                    strong: false
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
    Panel {
        x: 976
        y: Theme.edge
        width: 896
        height: 860
        paper: false
        Column {
            x: Theme.edge
            y: Theme.tileGap
            width: parent.width - 2 * x
            spacing: Theme.gap
            Title {
                text: "Benachrichtigungseinstellungen"
                width: parent.width
            }
            Label {
                text: "Wir sagen dir Bescheid, wenn deine Freundinnen und Freunde an einem Tisch sitzen "
                    + "oder ein Turnier beginnt."
                strong: false
                width: parent.width
                wrapMode: Text.WordWrap
            }
            Label {
                text: "Die Lautstärke gilt für alle Spiele."
                strong: false
                size: Theme.least
                color: Theme.mist
            }
            Field {
                objectName: "FLD_Year"
                width: parent.width
                hint: "Geburtsjahr"
                kind: "number"
            }
            Field {
                width: parent.width
                text: "12"
                kind: "number"
                error: "Das Geburtsjahr hat vier Ziffern."
            }
            Row {
                spacing: Theme.gap
                Toggle { on: true }
                Label {
                    text: "Freundschaftsanfragen"
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            Row {
                spacing: Theme.gap
                Badge {
                    text: "1"
                    anchors.verticalCenter: parent.verticalCenter
                }
                Badge {
                    text: "99+"
                    anchors.verticalCenter: parent.verticalCenter
                }
                Badge {
                    text: "Neu"
                    size: 30
                    anchors.verticalCenter: parent.verticalCenter
                }
                Meter {
                    value: 0.65
                    anchors.verticalCenter: parent.verticalCenter
                }
                Spinner {}
            }
        }
    }
}
