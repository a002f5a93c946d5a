import QtQuick
import shell
import login

// What is wrong with a form as a whole. It keeps its place, so that nothing moves when it comes.
Label {
    required property AccountForm form

    readonly property string key: form.errors["Whole"] ?? ""

    text: key && Texts.get(key)
    width: parent.width
    height: 2 * Theme.least * 1.25
    size: Theme.least
    strong: false
    color: Theme.danger
    wrapMode: Text.WordWrap
    fontSizeMode: Text.Fit
    horizontalAlignment: Text.AlignHCenter
    verticalAlignment: Text.AlignVCenter
}
