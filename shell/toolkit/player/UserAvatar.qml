import QtQuick
import shell

// Any player's face: a figure until the picture is there, and an animal for those who have none. A touch opens the
// profile: nothing is left to do for the screen.
Pressable {
    id: user

    property alias userId: photo.userId
    property alias userName: photo.userName
    property alias avatarUrl: photo.avatarUrl
    property alias display: photo.display
    property alias origin: photo.origin
    property alias looksUp: photo.looksUp
    property alias tint: avatar.tint
    property alias framed: avatar.framed
    property alias turn: avatar.turn
    property int size: 96

    implicitWidth: size
    implicitHeight: size

    AvatarDisplayOnceComponent { id: photo }
    Avatar {
        id: avatar
        size: user.size
        photo: photo.photo
        picture: photo.standIn
        scale: user.down ? 0.95 : 1
        Behavior on scale {
            NumberAnimation { duration: Theme.press }
        }
    }
    FocusRing {
        control: user
        radius: height / 2
    }
}
