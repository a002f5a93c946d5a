import QtQuick
import shell

// A player's face that leads nowhere: a touch goes to what it lies on.
Item {
    id: face

    property alias userId: photo.userId
    property alias userName: photo.userName
    property alias avatarUrl: photo.avatarUrl
    property alias display: photo.display
    property alias origin: photo.origin
    property alias tint: avatar.tint
    property alias framed: avatar.framed
    property int size: 96

    width: size
    height: size

    Item {  // keeps the touch from the face's own way to the profile
        AvatarDisplayOnceComponent { id: photo }
    }
    Avatar {
        id: avatar
        size: face.size
        photo: photo.photo
        picture: photo.standIn
    }
}
