import QtQuick
import shell

// The answers below a question: the quiet one left, the golden one right. One without a text is not there.
Row {
    id: choices

    property string deny
    property string accept
    property bool isWaiting: false  // for the text of the golden one
    property bool isHarmless: false  // the golden one changes nothing
    property string denyName: "BTN_Decline"
    property string acceptName: "BTN_Success"

    readonly property int size: 44
    readonly property real half: (parent.width - spacing) / 2

    // The back key says what there is to say, or that all stays as it is, but it doesn't choose.
    function takeOnly() {
        if (enabled && (!deny || isHarmless) && golden.visible && !isWaiting)
            golden.clicked();
    }

    spacing: Theme.tileGap
    anchors.horizontalCenter: parent.horizontalCenter

    QuietButton {
        objectName: choices.denyName
        visible: choices.deny
        text: choices.deny
        size: choices.size
        width: Math.min(choices.half, Math.max(380, implicitWidth))
        height: 116
    }
    PrimaryButton {
        id: golden
        objectName: choices.acceptName
        visible: choices.accept || choices.isWaiting
        text: choices.accept
        busy: choices.isWaiting
        size: choices.size
        width: Math.min(choices.deny ? choices.half : choices.parent.width, Math.max(choices.half, implicitWidth))
        height: 116
    }
}
