import QtQuick
import shell
import portal

// The steps of the ladder on their slider. A ladder that is longer than the panel moves along with the player.
Flickable {
    id: ladder

    required property RewardedVideoController videos

    readonly property int space: 235
    readonly property int shownAtOnce: 7
    readonly property int last: videos.steps.length - 1
    readonly property real margin: Math.max(0, (width - contentWidth) / 2)

    function middleOf(step: int): real { return (step + 0.5) * space; }

    contentWidth: Math.max(1, videos.steps.length) * space
    contentHeight: height
    leftMargin: margin
    rightMargin: margin
    interactive: videos.steps.length > shownAtOnce
    boundsBehavior: Flickable.StopAtBounds
    clip: interactive

    // Walks along as the steps come up, as far as the next one.
    readonly property int inView: Math.min(videos.shownSteps - 1, videos.next)
    onInViewChanged: {
        if (interactive)
            walk.to = Math.max(0, Math.min(middleOf(inView) - width / 2, contentWidth - width));
        walk.restart();
    }
    NumberAnimation {
        id: walk
        target: ladder
        property: "contentX"
        to: -ladder.margin
        duration: 500
        easing.type: Easing.OutCubic
    }

    Flat {  // the slider
        id: track
        x: ladder.middleOf(0)
        y: 292
        width: ladder.last * ladder.space
        height: 22
        color: Theme.hollow
        line: 3
        Flat {
            x: 4
            y: 4
            height: parent.height - 8
            width: Math.max(height, (parent.width - 8) * Math.min(1, ladder.videos.next / Math.max(1, ladder.last)))
            visible: ladder.videos.next > 0
            color: Theme.gold
            Behavior on width {
                NumberAnimation {
                    duration: 1000
                    easing.type: Easing.InOutQuad
                }
            }
        }
    }
    Repeater {
        model: ladder.videos.steps
        VideoStep {
            required property int index
            required property var modelData
            amount: modelData.amount
            state: ["", "next", "today", "collected"][modelData.state]
            number: index + 1
            rank: index / Math.max(1, ladder.last)
            isUp: index < ladder.videos.shownSteps
            x: ladder.middleOf(index) - width / 2
        }
    }
}
