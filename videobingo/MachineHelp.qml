import QtQuick
import engine
import shell

// How the machine is played, which patterns bring a game, and what pays: the dearest pattern first, all of as many lines on
// one card.
KeyFence {
    id: help

    property var shapes: []
    property var lacks: []
    property var colors: ({})
    property real bet: 0
    property bool beginsAtEnd: false  // with what pays
    property int page: 0

    // Patterns that are told apart only by which lines they are share a place, with what any of them lacks.
    readonly property var patterns: {
        const shown = [];
        for (let i = 0; i < shapes.length; ++i) {
            const one = { shape: shapes[i], lacks: lacks[i] ?? [] };
            const same = shapes[i].lines ? shown.findIndex(other => other.shape.lines === shapes[i].lines) : -1;
            if (same < 0)
                shown.push(one);
            else if (!shown[same].lacks.length)
                shown[same] = one.lacks.length ? one : shown[same];
            else
                shown[same].lacks = shown[same].lacks.concat(one.lacks.filter(cell => !shown[same].lacks.includes(cell)));
        }
        return shown.sort((a, b) => b.shape.pays - a.shape.pays);
    }
    readonly property int patternPages: Math.ceil(patterns.length / 8)
    readonly property var games: patterns.filter(one => one.shape.isBonus)
    readonly property int before: games.length ? 2 : 1  // pages, until the patterns come
    readonly property int pages: before + patternPages
    readonly property bool isLast: page === pages - 1
    readonly property bool tellsGames: page > 0 && page < before
    readonly property var listed: tellsGames ? games
        : page > 0 ? patterns.slice(8 * (page - before), 8 * (page - before + 1)) : []

    anchors.fill: parent
    isSheet: true
    closed: true
    onBack: panel.close()
    Component.onCompleted: if (beginsAtEnd) page = pages - 1

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: Theme.popupShade
    }
    MouseArea { anchors.fill: parent }
    Panel {
        id: panel
        paper: false
        closable: true
        title: Texts.get(help.page === 0 ? "VIDEOBINGO_HELP" : help.tellsGames ? "VIDEOBINGO_HELP_RECORDS" : "VIDEOBINGO_PATTERNS")
        width: 1800
        height: 1000
        anchors.centerIn: parent

        Picture {
            name: "deejay"
            width: 176
            height: 160
            x: 60
            y: -157
        }
        Column {
            visible: help.page === 0
            width: 1500
            spacing: 34
            x: 150
            y: 70
            Repeater {
                model: ["VIDEOBINGO_HELP_1", "VIDEOBINGO_HELP_2", "VIDEOBINGO_HELP_3", "VIDEOBINGO_HELP_4"]
                Label {
                    required property string modelData
                    text: Texts.get(modelData)
                    size: 44
                    strong: false
                    width: parent.width
                    wrapMode: Text.WordWrap
                }
            }
        }
        Grid {
            id: cards
            visible: help.page > 0
            y: 24
            anchors.horizontalCenter: parent.horizontalCenter
            columns: Math.max(1, Math.min(4, help.listed.length))
            columnSpacing: 26
            rowSpacing: 18
            Repeater {
                model: help.listed
                PatternPrize {
                    required property var modelData
                    shape: modelData.shape
                    lacks: modelData.lacks
                    color: help.colors[modelData.shape.name] ?? Theme.gold
                    bet: help.bet
                }
            }
        }
        Label {
            visible: help.tellsGames
            text: Texts.get("VIDEOBINGO_HELP_BONUS")
            size: 44
            strong: false
            width: 1300
            y: 480
            anchors.horizontalCenter: parent.horizontalCenter
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
        }
        IconButton {
            objectName: "BTN_HelpBack"
            icon: "caret-left"
            enabled: help.page > 0
            x: 61
            y: 786
            width: 130
            height: 80
            onClicked: --help.page
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 812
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
            enabled: !help.isLast
            x: parent.width - width - 61
            y: 786
            width: 130
            height: 80
            onClicked: ++help.page
        }
    }
}
