import QtQuick
import shell
import login

// What is wrong with a form as a whole. It keeps its place, so that nothing moves when it comes.
Words {
    required property AccountForm form

    readonly property string key: form.errors["Whole"] ?? ""

    text: key && Texts.get(key)
    height: 2 * Theme.least * 1.25
    size: Theme.least
    lineHeight: 1
    color: Theme.danger
    fontSizeMode: Text.Fit
    verticalAlignment: Text.AlignVCenter
}
