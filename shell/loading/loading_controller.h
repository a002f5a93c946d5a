#pragma once
#include "content/assets_content.h"
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace shell {

class LoadingController;

struct LoadingModel {
  // The screen stands: start what it is to wait for, and let that tell OnProgressChanged.
  Callback<LoadingController&> OnStart;
};

// The screen between the lobby and a game whose content is on its way. It goes when all has come.
class LoadingController : public ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)  // 0 to 1

 public:
  using ModuleController::ModuleController;
  using Arguments = LoadingModel;
  void Given(const LoadingModel& model) { m_model = model; }

  void OnProgressChanged(const content::AssetsContentManagerHandler& handler);

 private:
  void Start() override { m_model.OnStart(*this); }

  LoadingModel m_model;
  double m_progress = 0;
};

}  // namespace shell
