// Runs the tests and stories of one room.
#include <gtest/gtest.h>

#include <QtGui/QGuiApplication>

#include "stage/complaints.h"
#include "stage/stage.h"

extern "C" {
// What the sanitizer overlooks. A room's tests may have options of their own: the linker takes those.
[[gnu::weak]] const char* SanitizerOptions() { return "detect_leaks=0:detect_odr_violation=0"; }
const char* __asan_default_options() { return SanitizerOptions(); }
}

int main(int argc, char** argv) {
  if (!stage::IsShown()) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
  }
  qputenv("QSG_RENDER_LOOP", "basic");
  testing::InitGoogleTest(&argc, argv);
  QGuiApplication application(argc, argv);
  stage::Complaints::Listen();
  return RUN_ALL_TESTS();
}
