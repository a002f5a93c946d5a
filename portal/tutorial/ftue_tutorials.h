#pragma once
#include <QtCore/QPointF>
#include <string>
#include <vector>

#include "telemetry/tracking/tracking_events.h"

namespace portal {

// One step of a tutorial: what it says, and what the player sees of the screen.
struct FTUEElement {
  std::string Message;       // a text key
  std::string Focus;         // the item that the finger shows, by its name; the step waits for it
  QPointF Finger{0.5, 0.5};  // where on it: 0 is the left or the top, 1 the right or the bottom
  bool IsDimmed = true;      // all but the focus
  // What leads on, besides a game that opens: a scene, a button of the top bar, or one of the signs below.
  std::vector<std::string> Until;
  double Duration = 0;  // seconds; then it goes on by itself
  telemetry::TrackingEvents AnalyticsEvent = telemetry::TrackingEvents::none;
  std::string Action;  // for the statistics

  static constexpr const char *AnyTouch = "touch", *FriendsActivity = "friends activity",
                              *RecentlyPlayedWith = "recently played with";
};

struct FTUETutorial {
  std::string Scene;
  std::string Type;  // its A/B test's name; the device remembers under "FTUE_" and this that it is over
  std::vector<FTUEElement> Elements;
  telemetry::TrackingEvents SkipEvent = telemetry::TrackingEvents::none;
};

// All that there are. A new one is an entry here and a scene that holds nothing but FTUEView {}.
const FTUETutorial& TutorialOf(const std::string& scene);

}  // namespace portal
