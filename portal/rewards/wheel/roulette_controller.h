#pragma once
#include <string>
#include <vector>

#include "portal/rewards/wheel/wheel_controller.h"
#include "shell/callback.h"

namespace portal {

// A prize wheel that live-ops offers among its popups.
struct RouletteModel {
  std::string Title, Subtitle;   // text keys
  std::vector<int64_t> Numbers;  // chips, clockwise
  int WinnerIndex = -1;
  shell::Callback<> CallbackAction;  // claims the prize
};

class RouletteController : public WheelController {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Arguments = RouletteModel;
  using WheelController::WheelController;
  void Given(const RouletteModel& model) { m_model = model; }

 private:
  void Awake() override;
  void Stopped() override { Set(m_canCollect, true); }
  engine::Routine Collect();

  RouletteModel m_model;
};

}  // namespace portal
