import QtQuick
import engine
import core
import shell
import portal

// The app's first scene, and the one that stays as long as the app does. It opens all others, behind a loading screen.
Scene {
    GameManagerView {}
    FerronideInstaller {}
    StartupSequencer {
        id: startup
        waitTimeBeforeFadingOut: 0.2
        fadeOutDuration: 0.4
    }

    // The way to the lobby. A step's number stays its own wherever it stands.
    EngineAppSettings_StartupElement { number: 1 }
    Language_StartupElement { number: 2 }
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
    UpdateClientSessions_StartupElement { number: 11 }
    F7N_StartupElement { number: 12 }
    AdsSdk_StartupElement { number: 16 }

    Item {
        id: loader
        anchors.fill: parent
        opacity: startup.isLoading
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: 1000 * startup.fadeOutDuration }
        }

        Backdrop {}
        Lights {}
        MouseArea { anchors.fill: parent }  // what opens below takes no touch yet
        Column {
            anchors.centerIn: parent
            spacing: 2 * Theme.edge
            Picture {
                name: "wordmark"
                width: 1088
                height: 324
                anchors.horizontalCenter: parent.horizontalCenter
            }
            ProgressBar {
                value: startup.progress
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
