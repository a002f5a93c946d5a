import QtQuick
import shell
import login

// The ways to what a player agrees to.
Row {
    anchors.horizontalCenter: parent.horizontalCenter
    spacing: Theme.tileGap

    LegalTexts {}
    TextLink {
        objectName: "BTN_TermsOfUse"
        text: Texts.get("TERMS_OF_USE")
    }
    TextLink {
        objectName: "BTN_Policies"
        text: Texts.get("PRIVACY_POLICY")
    }
}
