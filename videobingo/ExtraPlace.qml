import QtQuick
import shell

// A place for an extra ball: "" nothing yet, "buy", "free", "ball", "missed" (not bought, shown at the end), "shut".
Pressable {
    id: place

    property var of: ({})
    readonly property string kind: of.look ?? ""

    width: 132
    height: 132
    enabled: kind === "buy" || kind === "free" || kind === "shut"

    Flat {
        anchors.fill: parent
        color: place.kind === "free" ? Theme.success : place.kind === "buy" ? "#6B3FD0" : Qt.alpha("#12062E", 0.62)
        line: 5
        borderColor: place.kind === "free" ? "#B8FFD2" : place.kind === "buy" ? "#E4D4FF" : Qt.alpha("#C9A8FF", 0.5)
    }
    MachineBall {
        visible: place.of.number > 0
        number: Math.max(1, place.of.number ?? 1)
        size: 122
        opacity: place.kind === "missed" ? 0.45 : 1
        anchors.centerIn: parent
    }
    Picture {
        visible: place.kind === "shut" || place.kind === ""
        name: place.kind === "shut" ? "lock" : "star"
        size: 58
        opacity: place.kind === "shut" ? 0.7 : 0.22
        anchors.centerIn: parent
    }
    Label {
        visible: place.kind === "buy" || place.kind === "free"
        text: place.kind === "free" ? Texts.get("VIDEOBINGO_FREE") : Texts.get("VIDEOBINGO_BUY")
        size: 32
        color: Theme.cream
        raised: true
        width: 112
        anchors.centerIn: parent
        horizontalAlignment: Text.AlignHCenter
    }
}
