#pragma once
#include <optional>
#include <string>

#include "engine/app.h"
#include "telemetry/deeplinks/deep_link.h"

namespace telemetry {

// On the UI bus.
namespace DeepLinkEvents {

struct OnProcessDeepLink {  // go there now
  DeepLink Link;
};
struct OnInternalDeepLink {  // a screen of the app leads to another
  std::string Uri;
};
struct OnConsume {};  // somebody went there

}  // namespace DeepLinkEvents

// Keeps the link that brought the player until the home lobby can follow it, also over a restart of the app.
// There is one at most: a newer link takes the place of an older.
class DeepLinkManager : public engine::Service {
 public:
  DeepLinkManager();

  // False, and nothing changes, if the link is no valid one.
  bool SaveDeepLink(const DeepLink& link);
  // Follows the link that waits, once. False if none does.
  bool LaunchCurrentDeepLink();
  void Consume() { m_currentDeepLink.reset(); }

  // Of the link that waits.
  const std::optional<DeepLink>& GetLastDeepLinkOpened() const { return m_currentDeepLink; }
  std::string GetLastDeepLinkToken() const { return m_currentDeepLink ? m_currentDeepLink->GetToken() : std::string(); }
  bool IsLastDeepLinkResetPassword() const { return m_currentDeepLink && m_currentDeepLink->IsResetPassword(); }
  bool QuickDeepLinkCheck(const DeepLink& link) const { return m_currentDeepLink == link; }

 private:
  std::optional<DeepLink> m_currentDeepLink;
};

}  // namespace telemetry
