#pragma once
#include <string>

#include "core/described.h"

// The same settings as F7NConfigObject in a plain form, whose environment is the one that is enabled.
namespace core {

struct FerronideEnvironment {
  bool enabled = false;
  std::string url;
  int port = 0;
  bool secure = false;
  FIELDS(enabled, url, port, secure)
};

struct FerronideEnvironmentConfiguration {
  FerronideEnvironment devel, staging, prod;
  FIELDS(devel, staging, prod)
};

struct FerronideGameConfiguration {
  std::string packageName, bundleId, versionAndroid, versionIOS, attributionKey;
  int androidAppId = 0, iosAppId = 0;
  std::string partnerAlias;
  int gameId = 0;
  std::string androidStoreUrl, iosStoreUrl;
  FIELDS(packageName, bundleId, versionAndroid, versionIOS, attributionKey, androidAppId, iosAppId, partnerAlias,
         gameId, androidStoreUrl, iosStoreUrl)
};

struct FerronideConfig {
  FerronideEnvironmentConfiguration grpc;
  FerronideGameConfiguration game;
  FIELDS(grpc, game)

  // The first that is enabled.
  const FerronideEnvironment& GetEnvironment() const {
    for (const auto* environment : {&grpc.devel, &grpc.staging, &grpc.prod})
      if (environment->enabled) return *environment;
    return grpc.devel;
  }
};

}  // namespace core
