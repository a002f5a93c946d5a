import QtQuick
import engine
import shell
import portal

// The calendar of gifts: first all days with today's in the light, then what today has brought.
Scene {
    ProgressiveDailyBonusController { id: calendar }

    WideFrame {
        controller: calendar
        title: calendar.title
        closable: calendar.canClose
        panelWidth: 1800
        panelHeight: 860

        Item {
            anchors.fill: parent
            clip: true  // today's light stays inside
            visible: !calendar.isSecondStep

            Label {
                text: calendar.subtitle
                size: Theme.action
                strong: false
                color: Theme.mist
                y: Theme.tileGap
                z: 1  // above today's light
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
            }
            CalendarDays {
                days: calendar.days
                isShown: calendar.isShown
                y: 126
            }
            PrimaryButton {
                objectName: "BTN_Collect"
                text: calendar.button
                enabled: calendar.canCollect
                busy: calendar.isCollecting
                size: 48
                width: Math.min(parent.width - 2 * Theme.edge, Math.max(560, implicitWidth))
                height: 124
                y: 554
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
        KeyFence {  // a screen of its own: whoever pressed twice to collect doesn't go on at once
            anchors.fill: parent
            visible: calendar.isSecondStep

            Sunburst {
                size: 900
                lit: calendar.isSecondStep
                anchors.centerIn: gift
            }
            Title {
                text: calendar.today.label ?? ""
                y: Theme.tileGap
                width: parent.width
            }
            PrizePicture {
                id: gift
                name: calendar.today.picture ?? ""
                size: 230
                width: 420
                height: 260
                y: 110
                anchors.horizontalCenter: parent.horizontalCenter
            }
            PrizeAmount {
                visible: calendar.today.isChips ?? false
                text: calendar.today.text ?? ""
                size: Theme.title
                y: 372
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: calendar.finalText
                size: Theme.action
                strong: false
                y: 476
                width: parent.width - 4 * Theme.edge
                anchors.horizontalCenter: parent.horizontalCenter
                horizontalAlignment: Text.AlignHCenter
            }
            PrimaryButton {
                objectName: "BTN_Continue"
                text: calendar.button
                size: 48
                width: Math.max(460, implicitWidth)
                height: 124
                y: 554
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    PrizeConfetti {
        thrown: calendar.isSecondStep
        x: parent.width / 2
        y: 470
    }
    FlyingChips {
        flying: calendar.isSecondStep && calendar.today.isChips
        from: Qt.point(parent.width / 2, 470)
        duration: 2600
    }
}
