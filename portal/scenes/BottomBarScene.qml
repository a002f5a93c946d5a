import QtQuick
import engine
import shell
import telemetry
import portal

// The places below the home lobby.
Scene {
    id: scene

    level: Levels.bar

    BottomBarController { id: bar }

    component Place: BarButton {
        id: place

        required property string titleKey
        property alias isShown: element.isShown

        objectName: "BTN_" + titleKey
        text: Texts.get(titleKey)
        badge: element.badge > 0 ? element.badge : ""
        photo: remote.image
        visible: isShown
        divided: x > 0
        width: Math.min(620, row.room / row.count)

        BottomBarElementComponent {
            id: element
            titleKey: place.titleKey
        }
        RemotePicture {
            id: remote
            shownSize: 92
            address: element.imgUrl
        }
    }

    Item {
        width: parent.width
        height: ground.height
        y: scene.height - (bar.isShown ? height : 0)
        opacity: bar.isShown
        visible: opacity > 0
        Behavior on y {
            NumberAnimation {
                duration: Theme.bottomBarIn
                easing.type: Easing.OutCubic
            }
        }
        Behavior on opacity {
            NumberAnimation { duration: Theme.bottomBarIn }
        }

        BarGround {
            id: ground
            atBottom: true
            MouseArea { anchors.fill: parent }  // what lies below takes no touch through the bar
        }
        Row {
            id: row

            readonly property var places: [friends, tournaments, marketplace, leaderboards]
            readonly property int count: places.filter(place => place.isShown).length
            readonly property real room: parent.width - 2 * Theme.gap

            anchors.horizontalCenter: parent.horizontalCenter

            Place {
                id: friends
                titleKey: "BAR_FRIENDS"
                picture: "handshake"
            }
            Place {
                id: tournaments
                titleKey: "TournamentsScene"
                picture: "trophy"
            }
            Place {
                id: marketplace
                titleKey: "BAR_MARKETPLACE"
                picture: "dress"
                DeepLinkItem { deepLinkActionName: "bazar" }
            }
            Place {
                id: leaderboards
                titleKey: "RankingScene"
                picture: "medal"
            }
        }
    }
}
