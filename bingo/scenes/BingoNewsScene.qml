import QtQuick
import engine
import shell
import bingo

// A face or picture, two lines, one deed. Unread news have a gold frame.
Scene {
    BingoNewsController { id: controller }
    Showeable {
        controller: controller
        onBack: panel.close()

        Panel {
            id: panel
            paper: false
            title: Texts.get("BINGO_NEWS")
            closable: true
            width: 1400
            height: 984
            anchors.centerIn: parent

            Flickable {
                x: 34
                y: 14
                width: parent.width - 68
                height: parent.height - 24
                contentHeight: rows.height + 20
                clip: true
                boundsBehavior: Flickable.DragOverBounds
                Column {
                    id: rows
                    y: 8
                    spacing: 14
                    Repeater {
                        model: controller.news.length
                        NewsRow {
                            required property int index
                            news: controller.news[index] ?? ({})
                            number: index
                        }
                    }
                }
            }
            Label {
                visible: controller.news.length === 0
                text: Texts.get("BINGO_NO_NEWS")
                size: 40
                color: Theme.mist
                width: parent.width - 200
                wrapMode: Text.Wrap
                horizontalAlignment: Text.AlignHCenter
                anchors.centerIn: parent
            }
        }
    }
}
