#pragma once
#include "shell/module_controller.h"

namespace portal {

// Tells how much the downloaded games take, and takes them all off the device. What is chosen here of when to download
// and when to remove counts for nothing yet.
class DownloadSettingsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qint64 fullSize MEMBER m_fullSize NOTIFY changed)  // megabytes

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void ShowDeleteConfirmationPopup();
  void DeleteContent();

  qint64 m_fullSize = 0;
};

}  // namespace portal
