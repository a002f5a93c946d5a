import QtQuick
import shell

// Somebody: face, name, one line about them, and at the right what can be done. Used by every list of players. All of
// the row opens the profile, as the face does.
Item {
    id: row

    property string userId
    property string name
    property string avatarUrl
    property alias looksUp: face.looksUp
    property string line
    property string presence       // "on", "playing" or "" (away)
    property bool bright: false    // asks for an answer
    property string origin: "FRIENDS"
    default property alias content: deeds.data

    readonly property real room: width - 130 - (deeds.width ? deeds.width + 34 : 24)

    implicitWidth: 800
    implicitHeight: 112

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 6
        line: row.bright ? 5 : 3
        surface: row.bright ? People.bright : People.plain
    }
    Touchable {
        objectName: "AREA_Person"
        width: deeds.width ? deeds.x : parent.width
        height: parent.height
        activeFocusOnTab: false  // keys have the face
        onClicked: face.clicked()
    }
    UserAvatar {
        id: face
        userId: row.userId
        userName: row.name
        avatarUrl: row.avatarUrl
        display: 5
        origin: row.origin
        size: 92
        framed: false
        x: 16
        y: 7
    }
    Flat {
        visible: row.presence
        width: 30
        height: width
        x: 82
        y: 70
        color: row.presence === "playing" ? Theme.gold : Theme.turn
        line: 4
        borderColor: Theme.night
    }
    Label {
        text: row.name
        size: 38
        x: 126
        y: row.line ? 12 : 28
        width: row.room
    }
    Label {
        text: row.line
        size: 29
        strong: false
        color: Theme.mist
        x: 126
        y: 60
        width: row.room
    }
    Row {
        id: deeds
        spacing: Theme.inside
        x: parent.width - width - 16
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
    }
}
