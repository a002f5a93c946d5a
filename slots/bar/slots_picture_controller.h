#pragma once
#include <string>

#include "shell/module_controller.h"
#include "shell/toolkit/picture/remote_picture.h"

namespace slots {

struct SlotsPicture {
  std::string Picture;  // its path on the platform, or a whole address
};

// News of the platform, which are a picture. It opens when that is there; if it doesn't come, nobody has seen anything.
class SlotsPictureController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QImage picture MEMBER m_picture NOTIFY changed)

 public:
  static constexpr double Patience = 20;
  static constexpr int LeastPixels = 10;

  using Arguments = SlotsPicture;
  using ModuleController::ModuleController;
  void Given(const SlotsPicture& notice) { m_given = notice; }

 private:
  void Awake() override;
  engine::Routine Load();

  SlotsPicture m_given;
  shell::RemotePicture m_remote;
  QImage m_picture;
};

}  // namespace slots
