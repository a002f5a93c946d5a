import QtQuick
import shell
import login
import social

// What a player can set, see to and ask for, from the everyday down to the way out.
Column {
    id: page

    required property SettingsController settings

    readonly property real half: (width - Theme.gap) / 2
    readonly property real third: (width - 2 * Theme.gap) / 3

    width: parent.width
    spacing: Theme.tileGap

    Item {
        width: parent.width
        height: 130
        PlayerPicture {
            id: face
            size: parent.height
            tint: Surfaces.coral.light
        }
        Column {
            anchors.left: face.right
            anchors.leftMargin: Theme.gap
            anchors.right: ways.left
            anchors.rightMargin: Theme.gap
            anchors.verticalCenter: parent.verticalCenter
            Label {
                text: page.settings.username
                size: 48
                width: parent.width
            }
            Label {
                objectName: "TXT_Version"  // testers know it
                text: page.settings.version
                size: Theme.least
                strong: false
                color: Theme.inkSoft
            }
        }
        Row {
            id: ways
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.gap
            QuietButton {
                objectName: "BTN_Profile"
                text: Texts.get("SETTINGS_PROFILE")
                icon: "user"
                size: 34
                width: Math.min(implicitWidth, page.third)
            }
            QuietButton {
                objectName: "BTN_Avatar"
                text: Texts.get("SETTINGS_AVATAR")
                picture: "dress"
                size: 34
                width: Math.min(implicitWidth, page.third)
            }
        }
    }
    Row {
        spacing: Theme.gap
        Flat {
            width: page.half
            height: 104
            radius: Theme.buttonRadius
            color: "white"
            line: Theme.rim
            borderColor: Theme.paperEdge
            Icon {
                id: speaker
                name: page.settings.hasSound ? "speaker-high" : "speaker-slash"
                color: Theme.ink
                x: Theme.tileGap
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: Texts.get("SETTINGS_SOUND")
                anchors.left: speaker.right
                anchors.leftMargin: Theme.gap
                anchors.right: sound.left
                anchors.rightMargin: Theme.gap
                anchors.verticalCenter: parent.verticalCenter
            }
            Toggle {
                id: sound
                objectName: "TGL_Sound"
                on: page.settings.hasSound
                anchors.right: parent.right
                anchors.rightMargin: Theme.gap
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        ChoiceButton {
            readonly property var language: languages.known.find(one => one.code === Texts.language)
            objectName: "BTN_Languages"
            text: language?.name ?? ""
            picture: "flag-" + (language?.code ?? "es")
            trailingIcon: "caret-right"
            width: page.half
            height: 104
            Languages { id: languages }
        }
    }
    Column {
        width: parent.width
        spacing: Theme.inside
        Label {
            text: Texts.get(page.settings.isGuest ? "SIGN_IN_WITH" : "CONNECT_THIRD_PARTY")
            strong: false
            color: Theme.inkSoft
            width: parent.width
        }
        Row {
            readonly property real share: page.settings.isGuest ? page.third : page.half
            spacing: Theme.gap
            PrimaryButton {
                objectName: "BTN_GuestToUser"
                visible: page.settings.isGuest
                text: Texts.get("SIGN_IN_CREATE_ACCOUNT")
                size: 36
                width: parent.share
            }
            LinkButton {
                objectName: "BTN_LinkFB"
                text: "Facebook"
                icon: "facebook-logo"
                isLinked: page.settings.hasFacebook
                width: parent.share
            }
            LinkButton {
                objectName: "BTN_LinkGO"
                text: "Google"
                icon: "google-logo"
                lineIcon: true
                isLinked: page.settings.hasGoogle
                width: parent.share
            }
        }
    }
    Row {
        spacing: Theme.gap
        QuietButton {
            objectName: "BTN_Support"
            text: Texts.get("SETTINGS_SUPPORT")
            icon: "headset"
            lineIcon: true
            size: 34
            width: page.half
        }
        QuietButton {
            objectName: "BTN_Help"
            text: Texts.get("SETTINGS_REPORT")
            icon: "bug-beetle"
            size: 34
            width: page.half
        }
    }
    Item {
        width: parent.width
        height: 104
        Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.tileGap
            TextLink {
                objectName: "BTN_TermsOfUse"
                text: Texts.get("TERMS_OF_USE")
            }
            TextLink {
                objectName: "BTN_Policy"
                text: Texts.get("PRIVACY_POLICY")
            }
            TextLink {
                objectName: "BTN_Account"
                visible: !page.settings.isGuest
                text: Texts.get("SETTINGS_ACCOUNT")
            }
        }
        QuietButton {
            objectName: "BTN_Logout"
            text: Texts.get("LOGOUT")
            icon: "sign-out"
            lineIcon: true
            size: 34
            width: Math.min(implicitWidth, page.third)
            anchors.right: parent.right
        }
    }
}
