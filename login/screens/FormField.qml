import QtQuick
import shell
import login

// A line of an AccountForm, by its name there. Below it stands what is wrong with it, or else the rule for it.
Item {
    id: line

    required property AccountForm form
    required property string name
    property string rule
    property alias hint: field.hint
    property alias kind: field.kind
    property FormField next  // where Enter leads

    property bool isLast  // a FormError follows: only one of the two speaks at a time

    readonly property int noteHeight: 46

    implicitHeight: isLast ? Theme.control + Theme.inside / 2 : Math.max(field.implicitHeight, Theme.control + noteHeight, note.y + note.height)
    width: parent.width

    Field {
        id: field
        objectName: "INP_" + line.name
        width: parent.width
        text: line.form.texts[line.name] ?? ""
        error: {
            const key = line.form.errors[line.name] ?? "";
            return key.trim() ? Texts.get(key) : key;
        }
        onErrorChanged: if (error) Qt.callLater(line.write)  // when the form can be written in again
        onAccepted: {
            if (line.next)
                line.next.write();
        }
    }
    Label {
        id: note
        visible: !field.error && !(line.isLast && line.form.errors["Whole"])
        text: line.rule
        size: Theme.least
        strong: false
        color: Theme.inkSoft
        x: Theme.gap
        y: Theme.control + Theme.inside / 2
        width: parent.width - 2 * x
        wrapMode: Text.WordWrap
    }

    function write() {
        field.forceActiveFocus();
    }
}
