import QtQuick
import shell

// Whoever wrote a letter, or gets it. The portal itself has a star for a face.
Item {
    id: face

    property string userId
    property string name
    property string avatarUrl
    property int size: 100
    property bool framed: false

    width: size
    height: size

    UserAvatar {
        visible: face.userId
        userId: face.userId
        userName: face.name
        avatarUrl: face.avatarUrl
        display: 5
        origin: "INBOX"
        enabled: false
        size: face.size
        framed: face.framed
    }
    Avatar {
        visible: !face.userId
        picture: "star"
        size: face.size
        framed: face.framed
    }
}
