import QtQuick
import shell
import social

// The face of whoever a screen is about.
PlayerPicture {
    required property PlayerController player

    userId: player.userId
    userName: player.name
    avatarUrl: player.avatar
    display: 1
    origin: "PROFILE"
    size: 208
}
