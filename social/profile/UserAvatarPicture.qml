import QtQuick
import shell
import social

// A player's face that leads nowhere: the screen is about them already.
Item {
    id: face

    required property PlayerController player
    property int size: 208
    property int display: 1

    width: size
    height: size

    Item {  // keeps the touch from the face's own way to the profile
        AvatarDisplayOnceComponent {
            id: photo
            userId: face.player.userId
            userName: face.player.name
            avatarUrl: face.player.avatar
            display: face.display
            origin: "PROFILE"
        }
    }
    Avatar {
        size: face.size
        photo: photo.photo
        picture: photo.standIn
    }
}
