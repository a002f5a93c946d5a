import QtQuick
import login

// The start-up's sign-in for the main scene: its step, and the ways in that need no screen. A link to a new password
// counts before any account; of the others at most one has an answer.
Item {
    property alias number: step.number

    VeltraJuegosLogin_StartupElement { id: step }
    ResetPassword_StartupElement {}
    AutoLoginVJ_StartupElement {}
    AutoLoginFacebook_StartupElement {}
    AutoLoginGoogle_StartupElement {}
    AutoLoginApple_StartupElement {}
}
