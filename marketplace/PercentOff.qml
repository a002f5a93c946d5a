import shell

// How much less something costs.
Flat {
    property int percent
    property alias size: off.size

    visible: percent > 0
    width: off.implicitWidth + size
    height: size * 1.5
    color: Theme.danger
    line: 3
    borderColor: Theme.cream
    Label {
        id: off
        text: "-" + parent.percent + "%"
        size: 30
        color: Theme.cream
        anchors.centerIn: parent
    }
}
