import QtQuick
import shell
import social

// The round buttons about another player.
Row {
    id: deeds

    required property PlayerController player
    property bool hasProfile: false

    RoundDeed {
        objectName: deeds.hasProfile ? "BTN_ShowProfile" : ""
        visible: deeds.hasProfile
        icon: "user-circle"
        text: Texts.get("PROFILE")
    }
    RoundDeed {
        objectName: "BTN_SendMessage"
        icon: "envelope-simple"
        text: Texts.get("PLAYER_WRITE")
    }
    RoundDeed {
        objectName: deeds.player.isMuted ? "BTN_Unmute" : "BTN_Mute"
        icon: deeds.player.isMuted ? "speaker-high" : "speaker-slash"
        text: Texts.get(deeds.player.isMuted ? "PLAYER_UNMUTE" : "PLAYER_MUTE")
        kind: deeds.player.isMuted ? "on" : ""
    }
    RoundDeed {
        objectName: "BTN_Report"
        icon: "flag"
        text: Texts.get("PLAYER_REPORT")
    }
}
