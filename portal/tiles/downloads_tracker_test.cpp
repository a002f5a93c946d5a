#include "portal/tiles/downloads_tracker.h"

#include <gtest/gtest.h>

using portal::DownloadsTracker;

// Each letter is a step: a download begins (+) or ends (-), the lobby is shown anew (0), a window opens (w) or a popup
// closes (p). The last end may open its game, or not.
TEST(DownloadsTracker, LetsOnlyALoneDownloadOpenItsGame) {
  const std::pair<const char*, bool> cases[] = {
      {"+-", true},     {"++-", false}, {"++--", false}, {"++--+-", true},
      {"+w-", false},   {"+wp-", true}, {"+0-+-", true},  // what ends after a reset isn't counted below none
      {"++0-", false},                                    // a reset leaves the mode on …
      {"++0-+-", true},                                   // … which ends with the next end
  };
  for (const auto& [steps, expected] : cases) {
    DownloadsTracker tracker;
    bool canPlay = false;
    for (const char* step = steps; *step; ++step) {
      if (*step == '+' || *step == '-') tracker.UpdateDownloads(*step == '+');
      if (*step == '-') canPlay = tracker.CanPlay();
      if (*step == '0') tracker.ResetTracker();
      if (*step == 'w') tracker.OpenedNewWindow = true;
      if (*step == 'p') tracker.PopUpReset();
    }
    EXPECT_EQ(canPlay, expected) << steps;
  }
}
