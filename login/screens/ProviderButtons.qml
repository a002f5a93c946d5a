import QtQuick
import shell

// The ways in by an account at another company.
Row {
    property alias facebook: facebookButton.objectName
    property alias google: googleButton.objectName

    readonly property real half: (width - spacing) / 2

    width: parent.width
    spacing: Theme.gap

    QuietButton {
        id: facebookButton
        text: "Facebook"
        icon: "facebook-logo"
        size: 36
        width: parent.half
    }
    QuietButton {
        id: googleButton
        text: "Google"
        icon: "google-logo"
        lineIcon: true
        size: 36
        width: parent.half
    }
}
