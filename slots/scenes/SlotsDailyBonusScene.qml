import QtQuick
import engine
import shell
import portal
import slots

// What each day in a row brings, with today's in the light.
Scene {
    SlotsDailyBonusController { id: bonus }
    WideFrame {
        controller: bonus
        title: Texts.get("SLOTS_DAILY")
        besideName: "BTN_Close"
        panelWidth: 1500
        panelHeight: 860

        Item {
            anchors.fill: parent
            clip: true  // today's light stays inside

            Label {
                text: Texts.get("SLOTS_DAILY_NOTE")
                size: Theme.action
                strong: false
                color: Theme.mist
                y: Theme.tileGap
                z: 1  // above today's light
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
            }
            CalendarDays {
                days: bonus.days
                isShown: bonus.isShown
                y: 126
            }
            PrimaryButton {
                objectName: "BTN_Collect"
                text: Texts.get("SLOTS_COLLECT")
                busy: bonus.isCollecting && !bonus.isPaid
                enabled: !bonus.isPaid
                size: 48
                width: 560
                height: 124
                y: 554
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    FlyingChips {
        flying: bonus.isPaid
        from: Qt.point(parent.width / 2, parent.height / 2)
        duration: 1500
        count: 12
    }
}
