#pragma once
#include <QtGui/QImage>
#include <string>

#include "shell/module_controller.h"

namespace slots {

struct SlotsPicture {
  QImage Picture;
  std::string Close, CloseOver;  // addresses of their own closing button, also below the pointer
  bool InvitesToApp = false;     // a button leads to where the app can be had
};

// News of the platform, which are a picture.
class SlotsPictureController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QImage picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(QString close MEMBER m_close NOTIFY changed)  // addresses
  Q_PROPERTY(QString closeOver MEMBER m_closeOver NOTIFY changed)
  Q_PROPERTY(bool invitesToApp MEMBER m_invitesToApp NOTIFY changed)

 public:
  using Arguments = SlotsPicture;
  using ModuleController::ModuleController;
  void Given(const SlotsPicture& notice);

 private:
  void Awake() override;

  QImage m_picture;
  QString m_close, m_closeOver;
  bool m_invitesToApp = false;
};

}  // namespace slots
