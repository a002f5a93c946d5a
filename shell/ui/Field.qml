import QtQuick
import engine
import shell

// A line to write in. The screen's code hears each change, and a press when Enter ends it.
Control {
    id: field

    property alias text: input.text
    property string hint
    property string error            // what is wrong with the text, in words
    property string kind: "text"     // "text", "email", "number" or "secret"
    property alias maximumLength: input.maximumLength
    signal accepted

    readonly property bool isSecret: kind === "secret"
    readonly property bool isWriting: input.activeFocus

    // Where the cursor stands.
    function insert(text: string) {
        input.insert(input.cursorPosition, text);
        field.edit(input.text);
    }

    // The cursor is there at once; on a phone only after a touch, since its keyboard would cover what one looks at.
    function offer() {
        if (!["android", "ios"].includes(Qt.platform.os))
            input.forceActiveFocus();
    }

    implicitWidth: 560
    implicitHeight: Theme.control + (problem.visible ? problem.height + Theme.inside : 0)
    onActiveFocusChanged: if (activeFocus) input.forceActiveFocus()
    onVisibleChanged: if (!visible) eye.open = false
    onEnabledChanged: if (!enabled) eye.open = false

    Flat {
        id: frame
        width: parent.width
        height: Theme.control
        radius: Theme.gap
        color: field.enabled ? "white" : Theme.paper
        line: 4
        borderColor: {
            if (field.error)
                return Theme.danger;
            return input.activeFocus ? Theme.sky : Theme.paperEdge;
        }

        MouseArea {
            anchors.fill: parent
            cursorShape: Qt.IBeamCursor
            onPressed: input.forceActiveFocus()
        }
        Label {
            visible: !input.text && !input.preeditText
            text: field.hint
            strong: false
            color: Theme.hint
            anchors.fill: input
            verticalAlignment: Text.AlignVCenter
        }
        TextInput {
            id: input
            anchors.fill: parent
            anchors.leftMargin: Theme.tileGap
            anchors.rightMargin: eye.visible ? Theme.control : Theme.tileGap
            verticalAlignment: TextInput.AlignVCenter
            clip: true
            color: field.enabled ? Theme.ink : Theme.hint
            selectionColor: Theme.sky
            selectedTextColor: Theme.cream
            selectByMouse: true
            activeFocusOnTab: true
            font.family: Theme.plainFont
            font.pixelSize: Theme.body
            echoMode: field.isSecret && !eye.open ? TextInput.Password : TextInput.Normal
            passwordCharacter: "●"
            inputMethodHints: {
                switch (field.kind) {
                case "email":
                    return Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText;
                case "number":
                    return Qt.ImhDigitsOnly;
                case "secret":
                    return Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText;
                }
                return Qt.ImhNone;
            }
            validator: field.kind === "number" ? digits : null
            onTextChanged: {
                // Whole characters only: an emoji is two of these, and there may be room for one.
                const half = text.search(/[\uD800-\uDBFF](?![\uDC00-\uDFFF])/);
                if (length === maximumLength && half >= 0)
                    remove(half, half + 1);
            }
            onTextEdited: field.edit(text)
            onAccepted: {
                field.accepted();
                field.press();
            }
            RegularExpressionValidator {
                id: digits
                regularExpression: /\d*/
            }
        }
        Icon {
            id: eye
            property bool open: false
            visible: field.isSecret
            name: open ? "eye-slash" : "eye"
            color: Theme.inkSoft
            anchors.right: parent.right
            anchors.rightMargin: 28
            anchors.verticalCenter: parent.verticalCenter
            MouseArea {
                objectName: "BTN_ShowSecret"
                anchors.fill: parent
                anchors.margins: -Theme.gap
                cursorShape: Qt.PointingHandCursor
                onClicked: eye.open = !eye.open
            }
        }
    }
    Label {
        id: problem
        visible: text
        text: field.error
        size: Theme.least
        strong: false
        color: Theme.isOnPaper(field) ? Theme.danger : Theme.dangerOnNight
        x: Theme.gap
        width: parent.width - 2 * x
        anchors.top: frame.bottom
        anchors.topMargin: Theme.inside / 2
        wrapMode: Text.WordWrap
    }
}
