import QtQuick
import shell

Item {
    width: 1920
    height: 1080
    Rectangle { anchors.fill: parent; color: Theme.deep }
    Panel {
        x: 60; y: 60; width: 800; height: 700; title: "¡A jugar!"; closable: true
        Column { x: 48; y: 40; spacing: 24
        PrimaryButton { text: "Crear cuenta"; width: 648 }
        SecondaryButton { text: "Ya tengo cuenta" ; width: 648}
        Row { spacing: 24; 
        QuietButton { text: "Google"; icon: "google-logo"; lineIcon: true; size: 36; width: 312 }
        PrimaryButton { text: "Crear cuenta"; enabled: false }}
        PrimaryButton { text: "Datenschutzeinstellungen anpassen und speichern"; width: 300 }
        }
    }
    Column { x: 960; y: 60; spacing: 24
        PrimaryButton { text: "Crear cuenta" }
        SecondaryButton { text: "Ya tengo cuenta" }
        QuietButton { text: "Google" }
        PrimaryButton { text: "Busy"; busy: true}
        PrimaryButton { text: "Benachrichtigungseinstellungen"; width: 300 }
        SecondaryButton { text: "Off"; enabled: false }
        Row { spacing: 18
        IconButton { icon: "gear" }
        IconButton { picture: "gift"; badge: "3" }
        IconButton { icon: "gear"; enabled: false }
        }
    }
}
