import engine
import shell

Scene {
    ServerErrorController { id: error }
    Notice {
        controller: error
        closedBeside: error.isClosedBeside
        icon: "plugs"
        title: Texts.get("POPUP_ERROR_TITLE")
        text: Texts.get("SERVER_ERROR_DESC")
    }
}
