import QtQuick
import shell

// What the shared screens are made of.
Item {
    Panel {
        x: Theme.edge
        y: Theme.edge
        width: 880
        height: 620
        paper: false
        title: "Buzón"
        PopupsContainer {
            objectName: "TABS_Inbox"
            anchors.fill: parent
            anchors.margins: Theme.gap
            titles: ["Recibidos", "Enviados", "Freundschaftsanfragen"]
            Repeater {
                model: ["Tus mensajes", "Lo que has escrito", "Deine Anfragen"]
                Label {
                    text: modelData
                    anchors.centerIn: parent
                }
            }
        }
    }
    Panel {
        x: 976
        y: Theme.edge
        width: 880
        height: 620
        Label {
            text: Texts.get("LOADING")
            anchors.centerIn: parent
        }
        Overlay { radius: Theme.panelRadius }
    }
    ErrorMessageManager {
        id: errors
        objectName: "errors"
    }
    Column {
        y: 720
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        ProgressBar { value: 0.62 }
        ErrorBanner { manager: errors }
    }
}
