import QtQuick
import shell
import social

// In the place of a friend's row: their game is not on the device. First the question, then how far it has come.
Item {
    id: offer

    property string game
    property int megabytes: 0
    property int percent: -1
    property int row: -1
    property string acceptName: "BTN_AcceptFriend"
    property string declineName: "BTN_DeclineFriend"

    implicitWidth: 800
    implicitHeight: 112

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 6
        line: 5
        surface: People.bright
    }
    Icon {
        name: "download-simple"
        size: 56
        color: Theme.chips
        x: 34
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
    }
    Label {
        text: offer.game
        size: 36
        x: 126
        y: 12
        width: parent.width - x - (answers.visible ? answers.width + 40 : 130)
    }
    Label {
        visible: offer.percent < 0
        text: Texts.get("FRIEND_GAME_FETCH", offer.megabytes)
        size: 29
        strong: false
        color: Theme.mist
        x: 126
        y: 60
        width: parent.width - x - answers.width - 40
    }
    Meter {
        visible: offer.percent >= 0
        value: offer.percent / 100
        x: 126
        y: 66
        width: parent.width - x - 150
        height: 24
    }
    Label {
        visible: offer.percent >= 0
        text: offer.percent + "%"
        size: 34
        color: Theme.chips
        anchors.right: parent.right
        anchors.rightMargin: 30
        anchors.verticalCenter: parent.verticalCenter
    }
    Row {
        id: answers
        visible: offer.percent < 0
        spacing: Theme.inside
        x: parent.width - width - 16
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
        RoundDeed {
            objectName: offer.declineName
            icon: "x"
            kind: "no"
            size: 84
            onClicked: select(offer.row)
        }
        RoundDeed {
            objectName: offer.acceptName
            icon: "check"
            kind: "yes"
            size: 84
            onClicked: select(offer.row)
        }
    }
}
