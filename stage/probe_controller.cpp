#include "stage/probe_controller.h"

namespace stage {

std::vector<std::string>& ProbeController::Diary() {
  static std::vector<std::string> diary;
  return diary;
}

engine::Routine ProbeController::WaitAndWrite(double seconds, std::string what) {
  Write(what + " begins");
  co_await engine::Seconds(seconds);
  Write(what + " ends");
}

void ProbeController::Awake() {
  Write("Awake");
  On("BTN_Probe", [this] { ++Pressed; });
}

void ProbeController::Write(const std::string& step) { Diary().push_back(Tag.toStdString() + "." + step); }

}  // namespace stage
