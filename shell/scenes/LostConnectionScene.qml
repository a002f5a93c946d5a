import engine
import shell

Scene {
    LostConnectionController { id: lost }
    Notice {
        controller: lost
        closedBeside: lost.isClosedBeside
        icon: "wifi-slash"
        title: Texts.get("LOST_CONNECTION")
        text: Texts.get("LOST_CONNECTION_DESC")
    }
}
