#pragma once
#include <QtCore/QPointF>

#include "shell/module_controller.h"

namespace economy {

// Explains the top bar's offers with one picture. It grows out of their button and shrinks back into it; without the
// button, out of the middle.
class OfferDialogController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasSpawnPoint MEMBER m_hasSpawnPoint NOTIFY changed)
  Q_PROPERTY(QPointF spawnPoint MEMBER m_spawnPoint NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Destroyed() override;

  bool m_hasSpawnPoint = false;
  QPointF m_spawnPoint;
};

}  // namespace economy
