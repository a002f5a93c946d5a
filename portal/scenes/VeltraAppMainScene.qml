import QtQuick
import engine
import core
import shell
import login
import portal

// The app's first scene, and the one that stays as long as the app does. It opens all others, behind a loading screen.
Scene {
    GameManagerView {}
    FerronideInstaller {}
    EventsListener {}
    StartupSequencer {
        id: startup
        waitTimeBeforeFadingOut: 0.2
        fadeOutDuration: 0.4
    }

    // The way to the lobby. A step's number stays its own wherever it stands.
    Language_StartupElement { number: 2 }
    EngineAppSettings_StartupElement { number: 1 }
    RemoteConfigurationLoader_StartupElement { number: 3 }
    RemoteConfigurationLoader_StartupElement {
        number: 4
        remoteConfigType: RemoteConfigurationLoader_StartupElement.ABTest
    }
    RemoteConfigurationLoader_StartupElement {
        number: 5
        remoteConfigType: RemoteConfigurationLoader_StartupElement.Tournament
    }
    LocalizationLoader_StartupElement {
        number: 6
        mobileLocalizationJson: "MobileLocalization.json"
    }
    ForceUpdate_StartupElement { number: 7 }
    CheckConnection_StartupElement { number: 8 }
    FacebookSDKInitialize_StartupElement { number: 9 }
    SignInStep { number: 10 }
    UpdateClientSessions_StartupElement { number: 11 }
    F7N_StartupElement {
        number: 12
        config: F7N_StartupElement.F7N_AND_KLAVION
    }
    PreloadBundles_StartupElement { number: 13 }
    AssetsContentManager_StartupElement { number: 14 }
    InAppDebugTools_StartupElement { number: 15 }
    AdsSdk_StartupElement { number: 16 }
    MainLobbyInitializator_StartupElement { number: 18 }

    Loader {
        anchors.fill: parent
        opacity: startup.isLoading
        visible: opacity > 0
        active: opacity > 0  // what it shows is gone with it
        layer.enabled: opacity > 0 && opacity < 1  // fades as one picture
        Behavior on opacity {
            NumberAnimation { duration: 1000 * startup.fadeOutDuration }
        }
        sourceComponent: loadingScreen
    }

    Component {
        id: loadingScreen
        Item {
            Backdrop {}
            Lights {}
            MouseArea { anchors.fill: parent }  // what opens below takes no touch yet
            Column {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 0.13 * parent.height
                spacing: Theme.inside
                Picture {
                    name: "wordmark"
                    cache: false
                    width: 840
                    height: 250
                    anchors.horizontalCenter: parent.horizontalCenter
                }
                Label {
                    text: Texts.get("VELTRA_SLOGAN")  // comes in once the language is known
                    opacity: 0
                    layer.enabled: opacity < 1  // drawn once, and not letter by letter in each frame
                    size: Theme.action
                    raised: true
                    anchors.horizontalCenter: parent.horizontalCenter
                    NumberAnimation on opacity {
                        to: 1
                        duration: Theme.topBarIn
                    }
                }
            }
            Item {  // the toys of the fair
                anchors.horizontalCenter: parent.horizontalCenter
                y: 0.43 * parent.height
                Picture {
                    name: "parcheesi"
                    cache: false
                    size: 380
                    x: 0
                    y: -10
                }
                Picture {
                    name: "rummy"
                    cache: false
                    size: 360
                    x: -400
                    y: -10
                }
                Picture {
                    name: "bingo"
                    cache: false
                    size: 380
                    x: -200
                    y: 50
                }
            }
            ProgressBar {
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 2 * Theme.edge
                value: startup.progress
            }
        }
    }
}
