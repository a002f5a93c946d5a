import QtQuick
import engine
import shell
import social

// What somebody wrote: others on paper at the left, the player on blue at the right.
Item {
    id: said

    property string text  // styled
    property string when
    property string userId
    property string name
    property string avatarUrl
    property bool mine: false
    property int room: 640  // how wide the words may be

    implicitWidth: 1024
    implicitHeight: bubble.height + 44

    LetterFace {
        visible: !said.mine
        userId: said.userId
        name: said.name
        avatarUrl: said.avatarUrl
        size: 84
        y: bubble.height - 76
    }
    Plate {
        id: bubble
        x: said.mine ? parent.width - width : 102
        width: words.width + 64
        height: words.height + 44
        radius: 34
        lip: 5
        surface: Surface {
            light: said.mine ? "#4C96F6" : "#FFFDF8"
            dark: said.mine ? "#3579E2" : "#FFF3DC"
            edge: said.mine ? Theme.skyEdge : "#D9BD8C"
        }
        Control {
            id: link
            objectName: "LNK_Letter"
        }
        Label {
            id: words
            text: said.text
            textFormat: Text.StyledText
            linkColor: Theme.skyEdge
            size: 33
            strong: false
            color: said.mine ? Theme.cream : Theme.ink
            x: 32
            y: 18
            width: Math.min(Math.ceil(natural.implicitWidth) + 2, said.room)
            wrapMode: Text.Wrap
            elide: Text.ElideNone
            lineHeight: 1.05
            onLinkActivated: address => link.edit(address)
            Text {
                id: natural
                visible: false
                text: said.text
                textFormat: Text.StyledText
                font: words.font
            }
        }
    }
    Label {
        text: said.when
        size: 28
        strong: false
        color: Theme.mist
        x: said.mine ? parent.width - width - 14 : 116
        y: bubble.height + 4
    }
}
