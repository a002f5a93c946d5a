import QtQuick
import engine
import shell
import social

// What somebody has done wrong; then what becomes of the report.
Scene {
    UserReportController { id: report }
    PopupFrame {
        controller: report
        title: {
            if (!report.result)
                return Texts.get("REPORT_USERNAME", report.name);
            return report.isSent ? Texts.get("REPORTED_USERNAME", report.name) : Texts.get("USER_REPORT_ERROR_TITLE");
        }
        closable: true
        closedBeside: true

        Column {
            visible: !report.result
            width: parent.width
            spacing: 16
            Repeater {
                model: report.reasons
                Touchable {
                    id: reason

                    required property var modelData
                    required property int index

                    objectName: "BTN_Reason"
                    width: parent.width
                    height: 96
                    onClicked: select(index)

                    Flat {
                        anchors.fill: parent
                        radius: Theme.buttonRadius
                        color: reason.modelData.isOn ? "#FFE9B5" : "white"
                        line: 4
                        borderColor: reason.modelData.isOn ? Theme.gold : Theme.paperEdge
                    }
                    Flat {
                        x: 24
                        width: 52
                        height: 52
                        radius: 16
                        color: reason.modelData.isOn ? Theme.success : Theme.paper
                        line: 4
                        borderColor: reason.modelData.isOn ? Theme.successEdge : Theme.paperEdge
                        anchors.verticalCenter: parent.verticalCenter
                        Icon {
                            visible: reason.modelData.isOn
                            name: "check"
                            line: true
                            size: 36
                            anchors.centerIn: parent
                        }
                    }
                    Label {
                        text: Texts.get(reason.modelData.key)
                        x: 104
                        width: parent.width - x - 24
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    FocusRing {
                        control: reason
                        radius: Theme.buttonRadius + 8
                    }
                }
            }
        }
        Words {
            visible: report.result
            text: Texts.get(report.result)
        }
        PrimaryButton {
            objectName: report.result ? "BTN_Ok" : "BTN_SendReport"
            text: Texts.get(report.result ? "OK" : "REPORT_SEND")
            enabled: report.result || report.canSend
            busy: report.isSending
            width: 560
            height: 116
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
