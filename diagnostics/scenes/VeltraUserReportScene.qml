import QtQuick
import engine
import shell
import social
import diagnostics

Scene {
    VeltraUserReport { id: report }

    Showeable {
        controller: report
        isWritten: report.hasText
        Panel {
            paper: false
            title: "Report a bug"
            closable: true
            width: 1500
            height: content.height + 2 * Theme.edge + chrome
            anchors.centerIn: parent

            Row {
                id: content
                spacing: Theme.edge
                x: Theme.edge
                y: Theme.edge
                width: parent.width - 2 * x
                PaintedPicture {
                    image: report.picture
                    width: 680
                    height: width * 9 / 16
                }
                Column {
                    width: parent.width - 680 - parent.spacing
                    spacing: Theme.gap
                    LongField {
                        objectName: "FLD_ReportDescription"
                        hint: "What went wrong?"
                        limit: 4000
                        width: parent.width
                    }
                    Label {
                        visible: text
                        text: report.error
                        size: Theme.least
                        color: Theme.dangerOnNight
                        width: parent.width
                        wrapMode: Text.Wrap
                    }
                    Field {
                        objectName: "FLD_ReportEmail"
                        visible: report.reachesService
                        hint: "Your e-mail"
                        kind: "email"
                        width: parent.width
                    }
                    PrimaryButton {
                        objectName: "BTN_ReportTeam"
                        visible: report.reachesTeam
                        enabled: report.hasText
                        busy: report.isSubmitting
                        text: "Send to the team"
                        width: parent.width
                    }
                    SecondaryButton {
                        objectName: "BTN_ReportService"
                        visible: report.reachesService
                        enabled: report.hasText
                        busy: report.isSubmitting
                        text: "Send to the service"
                        width: parent.width
                    }
                }
            }
        }
    }
}
