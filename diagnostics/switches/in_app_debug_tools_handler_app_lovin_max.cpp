/*
 * Passes the state of the feature "AppLovinDebug" on to the rewarded ads; as AddListener is silent
 * about a closed feature, SetDebug is first called when it opens.
 */
#include "diagnostics/switches/in_app_debug_tools_handler_app_lovin_max.h"

#include "diagnostics/switches/in_app_debug_tools_configuration_handler.h"
#include "engine/doors/rewarded_ads.h"

namespace diagnostics {

void InAppDebugToolsHandler_AppLovinMax::Awake() {
  Get<InAppDebugToolsConfigurationHandler>().AddListener(this, "AppLovinDebug", [this](bool isOpen) {
    if (isOpen) qInfo("[InAppDebugToolsConfiguration] Enabling AppLovin debug mode.");
    Get<engine::RewardedAds>().SetDebug(isOpen);
  });
}

}  // namespace diagnostics
