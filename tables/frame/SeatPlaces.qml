pragma Singleton
import QtQuick

// Where seats stand, in reference units: the upper left corner of each, me first, then clockwise.
QtObject {
    readonly property point me: Qt.point(36, 828)
    readonly property point left: Qt.point(30, 330)
    readonly property point top: Qt.point(835, 14)
    readonly property point right: Qt.point(1640, 330)
    readonly property point topLeft: Qt.point(440, 14)
    readonly property point topRight: Qt.point(1230, 14)

    function around(players: int): var {
        return ({
            1: [me],
            2: [me, top],
            3: [me, left, right],
            4: [me, left, top, right],
            5: [me, left, Qt.point(500, 14), Qt.point(1170, 14), right],
            6: [me, left, topLeft, top, topRight, right]
        })[players] ?? [];
    }
}
