import QtQuick
import engine
import portal
import diagnostics

// The tools that the operators can open for a player, each under its feature's name. It is there only for those who have
// one.
Scene {
    persistent: true
    level: Levels.tool

    InAppDebugToolsHandler_AppLovinMax {}
    InAppDebugToolsHandler_InstanceTemplateByFeatureID {
        featureID: "DeviceInfo"
        template: DevicePanel {}
    }
    InAppDebugToolsHandler_InstanceTemplateByFeatureID {
        featureID: "Spy"
        template: GruskSpyComponent {}
    }
    InAppDebugToolsHandler_InstanceTemplateByFeatureID {
        featureID: "Reconnect"
        template: ReconnectPanel {}
    }
    InAppDebugToolsHandler_InstanceTemplateByFeatureID {
        featureID: "Report"
        template: ReportOpener {}
    }
    InAppDebugToolsHandler_InstanceTemplateByFeatureID {
        featureID: "Console"
        template: ConsolePanel {}
    }
}
