import QtQuick
import shell

// How the machine is played, and what pays: the dearest pattern first, all of as many lines on one card. The last page has
// those that bring a game.
Item {
    id: help

    property var shapes: []
    property var lacks: []
    property var colors: ({})
    property real bet: 0
    property int page: 0

    // Of patterns that are told apart only by which lines they are, the one that a card is nearest to.
    readonly property var patterns: {
        const shown = [];
        for (let i = 0; i < shapes.length; ++i) {
            const one = { shape: shapes[i], lack: lacks[i] ?? -1 };
            const same = shapes[i].lines ? shown.findIndex(other => other.shape.lines === shapes[i].lines) : -1;
            if (same < 0)
                shown.push(one);
            else if (shown[same].lack < 0 && one.lack >= 0)
                shown[same] = one;
        }
        return shown.sort((a, b) => b.shape.pays - a.shape.pays);
    }
    readonly property int patternPages: Math.ceil(patterns.length / 8)
    readonly property int pages: 2 + patternPages
    readonly property var listed: page === pages - 1 ? patterns.filter(one => one.shape.isBonus)
        : page > 0 ? patterns.slice(8 * (page - 1), 8 * page) : []

    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: Theme.popupShade
    }
    MouseArea { anchors.fill: parent }
    Panel {
        paper: false
        width: 1800
        height: 1000
        x: 60
        y: 40

        Column {
            visible: help.page === 0
            width: 1500
            spacing: 28
            x: 150
            y: 60
            Title {
                text: Texts.get("VIDEOBINGO_HELP")
                width: parent.width
            }
            Repeater {
                model: [Texts.get("VIDEOBINGO_HELP_1"), Texts.get("VIDEOBINGO_HELP_2"), Texts.get("VIDEOBINGO_HELP_3"),
                    Texts.get("VIDEOBINGO_HELP_4")]
                Label {
                    required property string modelData
                    text: modelData
                    size: 40
                    strong: false
                    width: parent.width
                    wrapMode: Text.WordWrap
                }
            }
        }
        Column {
            visible: help.page > 0
            y: 24
            width: parent.width
            spacing: 18
            Grid {
                anchors.horizontalCenter: parent.horizontalCenter
                columns: Math.max(1, Math.min(4, help.listed.length))
                columnSpacing: 26
                rowSpacing: 18
                Repeater {
                    model: help.listed
                    PatternPrize {
                        required property var modelData
                        shape: modelData.shape
                        lack: modelData.lack
                        color: help.colors[modelData.shape.name] ?? Theme.gold
                        bet: help.bet
                    }
                }
            }
            Label {
                visible: help.page === help.pages - 1
                text: Texts.get("VIDEOBINGO_HELP_BONUS")
                size: 40
                strong: false
                width: 1300
                anchors.horizontalCenter: parent.horizontalCenter
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
            }
        }
        IconButton {
            objectName: "BTN_HelpBack"
            icon: "caret-left"
            enabled: help.page > 0
            x: 61
            y: 826
            width: 130
            height: 80
            onClicked: --help.page
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 852
            spacing: 18
            Repeater {
                model: help.pages
                Flat {
                    required property int index
                    width: index === help.page ? 64 : 28
                    height: 28
                    color: index === help.page ? Theme.gold : Theme.line
                    line: 0
                }
            }
        }
        IconButton {
            objectName: "BTN_HelpNext"
            icon: "caret-right"
            enabled: help.page < help.pages - 1
            x: parent.width - width - 61
            y: 826
            width: 130
            height: 80
            onClicked: ++help.page
        }
    }
    CloseButton {
        objectName: "BTN_CloseHelp"
        x: 1790
        y: 14
    }
}
