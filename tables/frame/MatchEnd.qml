import QtQuick
import engine
import shell
import tables

// The end of a match: who has won large (if nobody knows, my side), the rest small, the pot that I have won or what it has
// cost, the final score and why it was won, and the vote for another match.
KeyFence {
    id: end

    required property MatchController controller

    readonly property var facts: controller.end  // large, small, prize, cost, winner, partner, us, them, inRounds, rule
    readonly property bool won: controller.hasWon
    readonly property var large: facts.large ?? []
    readonly property var small: facts.small ?? []
    readonly property bool hasResult: facts.us !== undefined
    readonly property string rule: facts.rule?.key ? Texts.get(facts.rule.key, ...facts.rule.values) : ""
    readonly property int apart: hasResult ? Math.abs(facts.us - facts.them) : 0
    readonly property bool isClose: hasResult && apart * 10 <= Math.max(facts.us, facts.them)

    function say(stays: int): string {  // 1 stays, 0 leaves, -1 has not said
        return stays < 0 ? "" : Texts.get(stays ? "REMATCH_STAY" : "REMATCH_LEAVE");
    }

    anchors.fill: parent
    closed: visible
    visible: controller.isEnding
    onVisibleChanged: {
        if (!visible)
            return;
        banner.scale = 0.6;
        arrive.restart();
        if (won)
            confetti.burst(50);
    }
    onBack: {
        if (!leave.isDeaf)
            leave.clicked();
    }

    NumberAnimation {
        id: arrive
        target: banner
        property: "scale"
        to: 1
        duration: Theme.panelIn * 1.5
        easing.type: Easing.OutBack
    }
    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.88  // darker than a popup: the match is over
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
        }
    }
    Lights { visible: !end.won }
    Item {
        id: stage
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Picture {
            visible: end.won
            name: "sunburst"
            size: 1500
            x: (1920 - width) / 2
            y: -330
            opacity: 0.75
        }
        Picture {
            visible: !end.won
            name: "glow"
            width: 1500
            height: 760
            fillMode: Image.Stretch
            opacity: 0.45
            x: 210
            y: 90
        }
        Picture {
            id: banner
            name: end.won ? "banner-gold" : "banner-blue"
            width: 1060
            height: 240
            x: (1920 - width) / 2
            y: 22
            Label {
                objectName: "TXT_Verdict"
                text: {
                    if (end.won)
                        return Texts.get("YOU_WIN");
                    if (end.facts.partner)
                        return Texts.get("END_PAIR_WINS", end.facts.winner, end.facts.partner);
                    return end.facts.winner ? Texts.get("END_ONE_WINS", end.facts.winner) : Texts.get("WELL_PLAYED");
                }
                size: 104
                raised: true
                color: Theme.cream
                x: 136
                width: parent.width - 272
                height: 208
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 286
            spacing: 90
            Repeater {
                model: end.large.length
                Item {
                    id: main
                    required property int index
                    readonly property var face: end.large[index] ?? {}
                    width: 300
                    height: 372
                    Picture {
                        visible: end.won
                        name: "glow"
                        size: 520
                        anchors.centerIn: portrait
                    }
                    Pressable {
                        id: portrait
                        objectName: "FACE_" + main.face.position
                        width: 280
                        height: 280
                        x: 10
                        Face {
                            face: main.face
                            size: 280
                            framed: end.won || Boolean(end.facts.winner)
                        }
                    }
                    Plate {
                        y: 262
                        width: parent.width
                        height: 86
                        radius: 30
                        lip: 6
                        line: 4
                        surface: Surface {
                            light: "#2C52A8"
                            dark: "#17326F"
                            rim: end.won ? Theme.gold : Theme.line
                            edge: Theme.hollow
                        }
                        Label {
                            text: main.face.name ?? ""
                            size: 42
                            color: Theme.cream
                            x: 14
                            width: parent.width - 28
                            height: parent.height - 8
                            horizontalAlignment: Text.AlignHCenter
                            verticalAlignment: Text.AlignVCenter
                        }
                    }
                    Bubble {
                        text: end.say(main.face.stays ?? -1)
                        tail: main.index ? "left" : "right"
                        x: main.index ? 296 : 4 - width
                        y: 60
                    }
                }
            }
        }
        Repeater {
            model: end.small.length
            Item {
                id: other
                required property int index
                readonly property var face: end.small[index] ?? {}
                readonly property int row: Math.floor(index / 2)
                x: index % 2 ? 1570 : 150
                y: (end.small.length > 2 ? 330 : 440) + row * 300
                width: 200
                Pressable {
                    objectName: "FACE_" + other.face.position
                    width: 154
                    height: 154
                    x: 23
                    Face {
                        face: other.face
                        size: 154
                        framed: false
                    }
                }
                Label {
                    text: other.face.name ?? ""
                    size: 32
                    color: Theme.mist
                    width: parent.width
                    y: 162
                    horizontalAlignment: Text.AlignHCenter
                }
                Bubble {
                    text: end.say(other.face.stays ?? -1)
                    atRight: other.index % 2
                    x: atRight ? 176 - width : 24
                    y: -82
                }
            }
        }
        Flat {
            visible: end.won
            x: (1920 - width) / 2
            y: 690
            width: prize.width + 90
            height: 136
            color: Theme.hollow
            line: 6
            borderColor: Theme.gold
            Row {
                id: prize
                property real counted: end.visible ? end.facts.prize ?? 0 : 0
                anchors.centerIn: parent
                spacing: 22
                Behavior on counted {
                    enabled: targetValue > 0
                    NumberAnimation {
                        duration: 1000
                        easing.type: Easing.OutCubic
                    }
                }
                Picture {
                    name: "chips"
                    size: 128
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: "+ " + Texts.amount(Math.round(prize.counted))
                    size: 92
                    raised: true
                    color: Theme.chips
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
        Label {
            // Else all others have left.
            readonly property bool isByScore: end.hasResult && (end.rule !== "" || end.facts.us > end.facts.them)
            visible: end.won
            text: [end.facts.partner ? Texts.get("END_SHARED") : "", isByScore ? Texts.amount(end.facts.us) + " : " + Texts.amount(end.facts.them) : "", end.rule].filter(Boolean).join("  ·  ")
            size: 36
            color: Theme.cream
            y: 832
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Flat {
            visible: !end.won && (end.hasResult || Boolean(end.facts.winner))
            x: 560
            y: 654
            width: 800
            height: 212
            radius: 50
            color: Theme.hollow
            line: 4
            borderColor: Theme.line
            Column {
                anchors.centerIn: parent
                spacing: end.hasResult ? 0 : 12
                Row {
                    visible: end.hasResult
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 34
                    Label {
                        text: Texts.amount(end.facts.us ?? 0)
                        size: 76
                        raised: true
                        color: "#8DC1FF"
                    }
                    Label {
                        text: ":"
                        size: 66
                        color: Theme.mist
                    }
                    Label {
                        text: Texts.amount(end.facts.them ?? 0)
                        size: 76
                        raised: true
                        color: "#FF9DA8"
                    }
                }
                Label {
                    text: end.rule || (end.hasResult && !end.facts.inRounds ? Texts.get(end.isClose ? "END_CLOSE" : "END_APART", end.apart) : end.facts.partner ? Texts.get("END_WINNERS", end.facts.winner, end.facts.partner) : Texts.get("END_WINNER", end.facts.winner ?? ""))
                    size: end.hasResult ? 32 : 40
                    strong: !end.hasResult
                    color: Theme.chips
                    width: 740
                    wrapMode: Text.WordWrap
                    horizontalAlignment: Text.AlignHCenter
                }
                Row {
                    visible: (end.facts.cost ?? 0) > 0
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 12
                    Picture {
                        name: "chips"
                        size: 50
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Label {
                        text: "− " + Texts.amount(end.facts.cost ?? 0)
                        size: 42
                        color: Theme.cream
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 886
            spacing: 36
            CountRing {
                seconds: end.controller.endSeconds
                running: end.visible
                width: 108
                anchors.verticalCenter: parent.verticalCenter
            }
            GameButton {  // where the scores had the same button
                id: leave
                objectName: "BTN_Continue"
                rank: rematch.visible && !end.controller.isAlone && (end.controller.canRematch || end.controller.isStaying) ? "quiet" : "primary"
                text: Texts.get("CONTINUE")
                size: 46
                width: 420
                height: 124
                Aiming {}
            }
            GameButton {
                id: rematch
                objectName: "BTN_Rematch"
                rank: end.controller.isAlone ? "quiet" : "primary"
                visible: end.controller.hasVote && !end.controller.isWatching
                enabled: end.controller.canRematch && !end.controller.isStaying
                busy: end.controller.isSending
                text: end.controller.isAlone ? Texts.get("REMATCH_ALONE") : end.controller.bet > 0 ? Texts.get("REMATCH_FOR", Texts.amount(end.controller.bet)) : Texts.get("REMATCH")
                picture: end.controller.bet > 0 && !end.controller.isAlone ? "chip-gold" : ""
                size: 46
                width: 560
                height: 124
                Aiming {}
            }
        }
        Label {
            readonly property bool isPoor: end.controller.hasVote && !end.controller.canRematch && !end.controller.isWatching
            text: end.controller.isStaying && !end.controller.isAlone ? Texts.get("REMATCH_INFO2") : isPoor ? Texts.get("OUT_OF_CHIPS_TITLE") : ""
            strong: false
            color: Theme.mist
            y: 1020
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
    Confetti { id: confetti }
}
