#pragma once
#include <string>

#include "core/described.h"

namespace core {

// The numbers are stored by the debug tools.
enum class F7NEnvironment { Develop = 1, Staging = 2, Production = 3 };

// Where one environment's backends are.
struct F7NEnvironmentObject {
  bool enabled = false;
  std::string url;  // the portal's own backend
  int port = 0;
  bool secure = false;    // of the portal's own backend and of the chat platform
  std::string urlPushes;  // with its port; always secure
  int portPushes = 0;
  std::string urlMbass;  // the chat platform
  int portMbass = 0;
  FIELDS(enabled, url, port, secure, urlPushes, portPushes, urlMbass, portMbass)
};

// The settings that the app is built with, packed as Configs/F7NConfig.json.
struct F7NConfigObject {
  F7NEnvironment envirnoment = F7NEnvironment::Production;
  F7NEnvironmentObject devEnv, stagingEnv, prodEnv;
  std::string packageName, bundleId;
  std::string versionAndroid, versionIOS, versionHuawei;
  std::string attributionAndroidKey, attributionIOSKey;
  int androidAppId = 0, iosAppId = 0, huaweiAppId = 0;
  std::string partnerAlias;
  int gameId = 0;
  std::string androidStoreUrl, iosStoreUrl, huaweiStoreUrl;
  FIELDS(envirnoment, devEnv, stagingEnv, prodEnv, packageName, bundleId, versionAndroid, versionIOS, versionHuawei,
         attributionAndroidKey, attributionIOSKey, androidAppId, iosAppId, huaweiAppId, partnerAlias, gameId,
         androidStoreUrl, iosStoreUrl, huaweiStoreUrl)

  // Names what is still to be set; empty if nothing is.
  std::string Missing() const;
};

}  // namespace core
