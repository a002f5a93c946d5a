import QtQuick
import engine
import shell
import social

// A letter in the list: face, name, date, how it begins. Unread ones have a bright frame, the open one is lighter.
Item {
    id: card

    required property int row
    required property var cell
    property Flickable list

    // Wholly in view, and short enough to have been read there.
    readonly property bool isSeen: cell.isUnread && !words.truncated && list && list.contentY <= y + 1
        && list.contentY + list.height >= y + height - 1

    // What the frame says. It darkens while that changes.
    property string shownKey
    property bool isBright: false

    onIsSeenChanged: if (isSeen) seen.edit(cell.key)
    onCellChanged: show()
    Component.onCompleted: {
        show();
        if (isSeen)
            seen.edit(cell.key);
    }

    function show() {
        if (cell.key !== shownKey) {
            change.stop();
            dark.opacity = 0;
            shownKey = cell.key;
            isBright = cell.isUnread;
        } else if (cell.isUnread !== isBright && !change.running) {
            change.start();
        }
    }

    SequentialAnimation {
        id: change
        NumberAnimation {
            target: dark
            property: "opacity"
            to: 1
            duration: 500
        }
        ScriptAction { script: card.isBright = card.cell.isUnread }
        PauseAnimation { duration: 250 }
        NumberAnimation {
            target: dark
            property: "opacity"
            to: 0
            duration: 500
        }
    }

    Control {
        id: seen
        objectName: "CARD_Seen"
    }
    Touchable {
        id: face

        objectName: "BTN_Letter"
        anchors.fill: parent
        onClicked: select(card.row)
        scale: card.cell.isLeaving ? 0 : 1
        Behavior on scale {
            enabled: targetValue === 0
            NumberAnimation {
                duration: 300
                easing.type: Easing.InCubic
            }
        }

        Plate {
            anchors.fill: parent
            radius: 32
            lip: 6
            line: card.isBright ? 5 : 3
            surface: card.cell.isOpen ? People.open : card.isBright ? People.bright : People.plain
        }
        Flat {
            id: dark
            opacity: 0
            visible: opacity > 0
            anchors.fill: parent
            anchors.bottomMargin: 6
            radius: 32
            color: "transparent"
            line: 5
            borderColor: Theme.dark
        }
        LetterFace {
            userId: card.cell.id
            name: card.cell.name
            avatarUrl: card.cell.avatar
            x: 18
            y: 17
        }
        Label {
            text: card.cell.name
            size: 36
            x: 138
            y: 12
            width: parent.width - x - date.width - 44
        }
        Label {
            id: date
            text: card.cell.when
            size: 28
            color: card.cell.isUnread ? Theme.chips : card.cell.isOpen ? Theme.cream : Theme.mist
            x: parent.width - width - 26
            y: 18
        }
        Label {
            id: words
            text: card.cell.text
            size: 29
            strong: false
            color: card.cell.isOpen ? Theme.cream : Theme.mist
            x: 138
            y: 57
            width: parent.width - x - 26
            height: 72
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            lineHeight: 0.95
        }
        FocusRing {
            control: face
            radius: 32
            anchors.margins: 0  // a list cuts off what lies beside its rows
        }
    }
}
