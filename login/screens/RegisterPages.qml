import QtQuick
import shell
import login

// The two pages of the form for a new account, one in the other's place.
Column {
    id: pages

    required property RegisterForm form
    property bool isSending
    property bool hasBack

    width: parent.width
    spacing: Theme.gap

    component Page: Column {
        property int number
        width: parent.width
        visible: pages.form.page === number
        opacity: visible
        Behavior on opacity {
            NumberAnimation { duration: 250 }
        }
    }

    Page {
        number: 0
        spacing: Theme.edge
        Picture {
            name: "handshake"
            size: 150
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Column {
            width: parent.width
            spacing: Theme.inside
            Consent {
                name: "TGL_Terms"
                text: Texts.get("ACCEPT_TERMS")
                on: pages.form.terms
            }
            LegalLinks {
                anchors.horizontalCenter: undefined
                x: 152  // below the words
            }
        }
        Consent {
            name: "TGL_GDPR"
            text: Texts.get("ACCEPT_GDPR")
            on: pages.form.gdpr
        }
    }
    Page {
        number: 1
        spacing: Theme.inside
        onVisibleChanged: if (visible) username.write()
        FormField {
            id: username
            form: pages.form
            name: "Username"
            hint: Texts.get("USERNAME")
            rule: Texts.get("ERROR_CODE_INVALID_USERNAME") + ". " + Texts.get("CHOICE_STAYS")
            next: password
        }
        FormField {
            id: password
            form: pages.form
            name: "Password"
            hint: Texts.get("PASSWORD")
            rule: Texts.get("ERROR_CODE_INVALID_PASSWORD")
            kind: "secret"
            next: email
        }
        FormField {
            id: email
            form: pages.form
            name: "Email"
            hint: Texts.get("EMAIL")
            rule: Texts.get("EMAIL_RULE")
            kind: "email"
            isLast: true
        }
    }
    FormError { form: pages.form }
    Item {
        width: parent.width
        height: next.height
        IconButton {
            id: back
            objectName: "BTN_Back"
            visible: pages.hasBack && pages.form.page === 1
            icon: "arrow-left"
            lineIcon: true
            width: height
            height: next.height
        }
        PrimaryButton {
            id: next
            objectName: "BTN_Register"
            text: Texts.get(pages.form.page === 0 ? "NEXT" : "LETS_PLAY")
            enabled: pages.form.terms
            busy: pages.isSending
            x: back.visible ? back.width + Theme.gap : 0
            width: parent.width - x
        }
    }
}
