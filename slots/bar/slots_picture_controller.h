#pragma once
#include <string>

#include "shell/module_controller.h"
#include "shell/toolkit/picture/remote_picture.h"

namespace slots {

// Each picture is a path on the platform, or a whole address.
struct SlotsPicture {
  std::string Picture, Close, CloseOver;  // the news, and their own closing button, also below the pointer
  bool InvitesToApp = false;              // a button leads to where the app can be had
};

// News of the platform, which are a picture. It opens when that is there; if it doesn't come, nobody has seen anything.
class SlotsPictureController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QImage picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(QString close MEMBER m_close NOTIFY changed)  // addresses
  Q_PROPERTY(QString closeOver MEMBER m_closeOver NOTIFY changed)
  Q_PROPERTY(bool invitesToApp MEMBER m_invitesToApp NOTIFY changed)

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
  QString m_close, m_closeOver;
  bool m_invitesToApp = false;
};

}  // namespace slots
