import QtQuick
import engine
import shell
import portal
import social

// Letters at the left, a page at a time; at the right the one that is open, with what was written before it.
Scene {
    InboxController { id: inbox }

    WideFrame {
        controller: inbox
        title: Texts.get("INBOX")
        closeName: "BTN_ClosePopup"
        panelWidth: 1820
        panelHeight: 984

        Row {
            x: 36
            y: 26
            spacing: 16
            Repeater {
                model: [Texts.get("INBOX_RECEIVED"), Texts.get("INBOX_SENT")]
                Tab {
                    required property string modelData
                    required property int index
                    objectName: "TAB_Box"
                    text: modelData
                    current: index === inbox.box
                    width: 312
                    onClicked: select(index)
                }
            }
        }
        ScrollList {
            id: letters
            x: 36
            y: 122
            width: 640
            height: 596
            rows: inbox.letters
            cellSize: 140
            spacing: 12
            delegate: LetterCard { list: letters }
        }
        Loader {
            active: inbox.isReading
            x: 36 + 320 - 28
            y: 380
            sourceComponent: Spinner {}
        }
        Column {
            visible: !inbox.isReading && !inbox.letters.count
            x: 76
            y: 250
            width: 560
            spacing: Theme.gap
            Picture {
                name: "letter"
                size: 170
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Words {
                text: Texts.get(inbox.page > 1 ? "INBOX_NO_MORE" : "INBOX_EMPTY")
                size: Theme.body
                color: Theme.mist
            }
        }
        IconButton {
            objectName: "BTN_PreviousPage"
            icon: "caret-left"
            enabled: inbox.page > 1
            x: 36
            y: 732
        }
        Label {
            text: Texts.get("INBOX_PAGE", inbox.page)
            color: Theme.mist
            x: 148
            y: 732
            width: 416
            height: 90
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
        IconButton {
            objectName: "BTN_NextPage"
            icon: "caret-right"
            enabled: inbox.hasNext
            x: 580
            y: 732
        }

        Flat {
            id: sheet

            readonly property var letter: inbox.open
            readonly property bool isOpen: letter.name !== undefined

            x: 706
            y: 26
            width: 1080
            height: 802
            radius: 36
            color: Qt.alpha(Theme.dark, 0.34)
            line: 3
            borderColor: Qt.alpha(Theme.line, 0.7)

            Words {
                visible: !sheet.isOpen
                text: Texts.get("INBOX_CHOOSE")
                size: Theme.body
                color: Theme.mist
                anchors.verticalCenter: parent.verticalCenter
            }
            Item {
                visible: sheet.isOpen
                anchors.fill: parent

                LetterFace {
                    userId: sheet.letter.id ?? ""
                    name: sheet.letter.name ?? ""
                    avatarUrl: sheet.letter.avatar ?? ""
                    framed: true
                    size: 104
                    x: 28
                    y: 16
                }
                Label {
                    text: sheet.letter.name ?? ""
                    size: 44
                    x: 152
                    y: 18
                    width: tools.x - x - 20
                }
                Label {
                    text: sheet.isOpen ? Texts.get(sheet.letter.role) + " · " + sheet.letter.when : ""
                    size: 29
                    strong: false
                    color: Theme.mist
                    x: 152
                    y: 74
                    width: tools.x - x - 20
                }
                Row {
                    id: tools
                    spacing: 18
                    x: parent.width - width - 28
                    y: 20
                    IconButton {
                        objectName: "BTN_ReadUnread"
                        visible: sheet.letter.isReceived ?? false
                        icon: sheet.letter.isUnread ? "envelope-simple" : "envelope-simple-open"
                    }
                    IconButton {
                        objectName: "BTN_Profile"
                        visible: sheet.letter.id ?? false
                        icon: "user-circle"
                    }
                    IconButton {
                        objectName: "BTN_Delete"
                        icon: "trash-simple"
                    }
                }
                Rectangle {
                    x: 28
                    y: 136
                    width: parent.width - 56
                    height: 3
                    color: Theme.line
                    opacity: 0.6
                }
                Scrollbar {
                    view: talk
                    visible: talk.contentHeight > talk.height
                    x: 1054
                    y: talk.y
                    height: talk.height
                }
                Flickable {
                    id: talk
                    x: 28
                    y: 152
                    width: 1024
                    height: (answer.active ? answer.y : reply.visible ? reply.y : parent.height) - y - 16
                    contentHeight: Math.max(height, words.height)
                    boundsBehavior: Flickable.StopAtBounds
                    clip: true
                    onContentHeightChanged: showNewest()
                    onHeightChanged: showNewest()

                    // From their beginning on.
                    function showNewest() {
                        const newest = said.itemAt(said.count - 1);
                        contentY = contentHeight - Math.max(height, newest ? newest.height : 0);
                    }

                    Column {
                        id: words
                        y: talk.contentHeight - height
                        spacing: 16
                        Repeater {
                            id: said
                            model: inbox.words
                            Said {
                                required property var modelData
                                text: modelData.text
                                when: modelData.when
                                mine: modelData.isMine
                                userId: sheet.letter.id ?? ""
                                name: sheet.letter.name ?? ""
                                avatarUrl: sheet.letter.avatar ?? ""
                            }
                        }
                    }
                }
                PrimaryButton {
                    id: reply
                    objectName: "BTN_Reply"
                    visible: (sheet.letter.canReply ?? false) && !inbox.isAnswering
                    text: Texts.get("INBOX_REPLY")
                    icon: "arrow-bend-up-left"
                    x: parent.width - width - 28
                    y: parent.height - height - 26
                    width: 420
                    height: 104
                }
                Loader {
                    id: answer
                    active: inbox.isAnswering
                    x: 28
                    y: parent.height - height - 26
                    sourceComponent: Column {
                        spacing: 16
                        LongField {
                            objectName: "FLD_Reply"
                            hint: Texts.get("MESSAGE_HINT")
                            text: inbox.answer
                            width: 1024
                            height: 210
                            Component.onCompleted: forceActiveFocus()
                        }
                        Row {
                            spacing: Theme.tileGap
                            anchors.right: parent.right
                            QuietButton {
                                objectName: "BTN_CancelReply"
                                text: Texts.get("CANCEL")
                                width: 320
                                height: 104
                            }
                            PrimaryButton {
                                objectName: "BTN_SendReply"
                                text: Texts.get("MESSAGE_SEND")
                                enabled: inbox.canSend
                                busy: inbox.isSending
                                width: 420
                                height: 104
                            }
                        }
                    }
                }
            }
        }
    }
}
