// Runs the tests and stories of one room.
#include <gtest/gtest.h>

#include <QtGui/QGuiApplication>

#include "stage/complaints.h"
#include "stage/stage.h"

extern "C" const char* __asan_default_options() {
  // The browser of engine/doors/web_page.h gives back memory under another size than it took.
  return "detect_leaks=0:detect_odr_violation=0:new_delete_type_mismatch=0";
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
