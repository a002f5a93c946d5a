import QtQuick
import shell

// A player's face by what the controller tells of them: id, name, avatar, tint.
Item {
    id: view

    property var face: ({})
    property int size: 120
    property bool framed: true

    width: size
    height: size

    AvatarDisplayOnceComponent {
        id: photo
        userId: view.face.id ?? ""
        userName: view.face.name ?? ""
        avatarUrl: view.face.avatar ?? ""
        display: 5
        origin: "INGAME"
    }
    Avatar {
        picture: photo.standIn
        photo: photo.photo
        tint: view.face.tint ?? Theme.sky
        size: view.size
        framed: view.framed
    }
}
