import QtQuick
import engine
import shell
import portal
import social

// The player's profile as others see it, to be changed: who they are at the left, what they like at the right.
Scene {
    id: scene

    EditProfileController { id: profile }
    AlbumController { id: album }

    WideFrame {
        controller: profile
        title: Texts.get("PROFILE_EDIT_TITLE")
        paper: true
        closeName: "BTN_ClosePopup"
        panelWidth: 1720
        panelHeight: 984

        UserAvatar {
            userId: profile.userId
            avatarUrl: profile.face
            origin: "PROFILE"
            size: 212
            display: 1
            enabled: false
            x: 44
            y: 32
        }
        IconButton {
            objectName: "BTN_ChangeFace"
            icon: "camera"
            busy: album.isUploading
            x: 176
            y: 154
        }
        Label {
            text: Texts.get("PROFILE_NAME")
            size: 28
            color: Theme.inkSoft
            x: 308
            y: 60
        }
        Field {
            objectName: "FLD_Name"
            text: profile.name
            maximumLength: 30
            x: 300
            y: 100
            width: 520
        }
        Label {
            visible: profile.isGuest
            text: Texts.get("PROFILE_NAME_GUEST")
            size: 24
            strong: false
            color: Theme.inkSoft
            x: 308
            y: 204
            width: 512
            wrapMode: Text.WordWrap
        }
        Row {
            x: 44
            y: 292
            spacing: 20
            Choice {
                name: "DRP_Day"
                title: Texts.get("PROFILE_DAY")
                hint: "–"
                options: profile.days
                current: profile.day
                missing: profile.isBirthdayWanted && !profile.day
                width: 208
            }
            Choice {
                name: "DRP_Month"
                title: Texts.get("PROFILE_MONTH")
                hint: "–"
                options: profile.months
                current: profile.month
                missing: profile.isBirthdayWanted && !profile.month
                width: 310
            }
            Choice {
                name: "DRP_Year"
                title: Texts.get("PROFILE_YEAR")
                hint: "–"
                options: profile.years
                current: profile.year
                missing: profile.isBirthdayWanted && !profile.year
                width: 218
            }
        }
        Choice {
            name: "DRP_Country"
            title: Texts.get("PROFILE_COUNTRY")
            options: profile.countries
            current: profile.country
            x: 44
            y: 452
            width: 776
        }
        Choice {
            name: "DRP_Province"
            title: Texts.get("PROFILE_PROVINCE")
            options: profile.provinces
            current: profile.province
            enabled: profile.country > 0
            opacity: enabled ? 1 : 0.5
            x: 44
            y: 612
            width: 378
        }
        Choice {
            name: "DRP_City"
            title: Texts.get("PROFILE_CITY")
            options: profile.cities
            current: profile.city
            enabled: profile.country > 0 && profile.province > 0
            opacity: enabled ? 1 : 0.5
            x: 442
            y: 612
            width: 378
        }
        Rectangle {
            x: 859
            y: 40
            width: 3
            height: 780
            color: Theme.paperEdge
            opacity: 0.6
        }
        Label {
            text: Texts.get("PROFILE_MY_FAVOURITE_GAMES")
            size: 28
            color: Theme.inkSoft
            x: 908
            y: 28
        }
        Row {
            x: 900
            y: 70
            spacing: 22
            Repeater {
                model: profile.favourites
                GameSlot {
                    required property var modelData
                    required property int index
                    objectName: "BTN_Favourite"
                    picture: modelData.picture ?? ""
                    hue: modelData.hue ?? ""
                    onClicked: select(index)
                }
            }
        }
        Label {
            text: Texts.get("PROFILE_SEARCHING_FOR")
            size: 28
            color: Theme.inkSoft
            x: 908
            y: 232
        }
        Grid {
            x: 900
            y: 272
            columns: 2
            columnSpacing: 28
            rowSpacing: 18
            Repeater {
                model: profile.interests
                Item {
                    id: interest
                    required property var modelData
                    required property int index
                    width: 374
                    height: 80
                    Toggle {
                        objectName: "TGL_Interest"
                        on: interest.modelData.isOn
                        y: 4
                        onClicked: select(interest.index)
                    }
                    Label {
                        text: Texts.get(interest.modelData.key)
                        size: 32
                        strong: false
                        x: 148
                        width: parent.width - x
                        height: parent.height
                        verticalAlignment: Text.AlignVCenter
                    }
                }
            }
        }
        Label {
            text: Texts.get("PROFILE_ABOUT_ME")
            size: 28
            color: Theme.inkSoft
            x: 908
            y: 470
        }
        Label {
            text: about.count + "/" + about.limit
            size: 28
            strong: false
            color: Theme.inkSoft
            x: 1676 - width
            y: 470
        }
        LongField {
            id: about
            objectName: "FLD_About"
            text: profile.about
            limit: profile.longestAbout
            x: 900
            y: 512
            width: 776
            height: 184
        }
        PrimaryButton {
            objectName: "BTN_SaveProfile"
            text: Texts.get("PROFILE_SAVE")
            size: 44
            busy: profile.isSaving
            x: 900
            y: 720
            width: 776
            height: 108
        }
    }

    Curtain {  // which game takes the place
        open: profile.place >= 0
        visible: open
        onBack: cancel.press()
        Panel {
            id: games
            title: Texts.get("PROFILE_CHOOSE_GAME")
            paper: false
            width: 1420
            height: 950
            anchors.centerIn: parent
            Grid {
                id: grid
                x: 48
                y: 34
                columns: profile.games.length > 15 ? 4 : 3
                spacing: 20
                Repeater {
                    model: profile.games
                    GameChoice {
                        required property var modelData
                        required property int index
                        objectName: "BTN_ChooseGame"
                        name: modelData.name
                        picture: modelData.picture ?? ""
                        hue: modelData.hue ?? ""
                        width: (1324 + grid.spacing) / grid.columns - grid.spacing
                        height: 118
                        onClicked: select(index)
                    }
                }
            }
            Row {
                spacing: Theme.tileGap
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 16
                QuietButton {
                    objectName: "BTN_ClearGame"
                    visible: profile.place < profile.favourites.length && profile.favourites[profile.place]?.picture !== undefined
                    text: Texts.get("PROFILE_NO_GAME")
                    size: 34
                    height: 92
                }
                QuietButton {
                    id: cancel
                    objectName: "BTN_CloseGames"
                    text: Texts.get("CANCEL")
                    size: 34
                    height: 92
                }
            }
        }
    }
}
