#pragma once
#include <string>

#include "engine/app.h"

namespace telemetry {

// Links from the operating system: the one that the app was started with, and those that come while it runs. The
// latter start the app anew, so that the lobby follows them after the sign-in.
class DeepLinkOS : public engine::Service {
 public:
  DeepLinkOS();

 private:
  // Whether the address holds a link that the app can follow.
  bool ProcessDeepLink(const std::string& url);
  void OnDeepLinkActivated(const std::string& url);
};

// The Facebook link that opened the app, or that waited for its installation.
class DeepLinkFB : public engine::Service {
 public:
  DeepLinkFB();

 private:
  void ProcessDeepLink(const std::string& url);
};

}  // namespace telemetry
