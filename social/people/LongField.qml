import QtQuick
import engine
import shell

// Several lines to write in, up to a number of characters. The screen's code hears each change.
Control {
    id: field

    property alias text: input.text
    property string hint
    property int limit: 200
    readonly property alias count: input.length

    implicitWidth: 780
    implicitHeight: 184
    onActiveFocusChanged: if (activeFocus) input.forceActiveFocus()

    Flat {
        anchors.fill: parent
        radius: Theme.gap
        color: "white"
        line: 4
        borderColor: input.activeFocus ? Theme.sky : Theme.paperEdge
    }
    MouseArea {
        anchors.fill: parent
        cursorShape: Qt.IBeamCursor
        onPressed: input.forceActiveFocus()
    }
    Label {
        visible: !input.length && !input.preeditText
        text: field.hint
        strong: false
        color: Theme.hint
        x: view.x
        y: view.y
        width: view.width
    }
    Flickable {
        id: view
        x: Theme.tileGap
        y: 20
        width: parent.width - 2 * x
        height: parent.height - 2 * y
        contentHeight: input.height
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        function follow(place: rect) {
            if (place.y < contentY)
                contentY = place.y;
            else if (place.y + place.height > contentY + height)
                contentY = place.y + place.height - height;
        }

        TextEdit {
            id: input
            width: view.width
            height: Math.max(implicitHeight, view.height)  // a touch anywhere begins
            color: Theme.ink
            selectionColor: Theme.sky
            selectedTextColor: Theme.cream
            selectByMouse: true
            activeFocusOnTab: true
            font.family: Theme.plainFont
            font.pixelSize: Theme.body
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            onActiveFocusChanged: if (activeFocus && cursorPosition === 0) cursorPosition = length  // one writes on
            onCursorRectangleChanged: view.follow(cursorRectangle)
            onTextChanged: {
                if (length <= field.limit) {
                    field.edit(text);
                    return;
                }
                // Whole characters only: an emoji is two of these.
                const isHalf = /[\uD800-\uDBFF]/.test(text[field.limit - 1]);
                remove(field.limit - (isHalf ? 1 : 0), length);
            }
        }
    }
}
