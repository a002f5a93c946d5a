#pragma once
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace shell {

// A notice with one button. It tells the player's choice at once, while its panel goes out.
class NoticeController : public ModuleController {
  Q_OBJECT
  QML_ANONYMOUS
  Q_PROPERTY(bool isClosedBeside MEMBER m_isClosedBeside NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 protected:
  void Take(bool bgClickable, const Callback<>& onClose, const Callback<>& onButton);

 private:
  void Awake() override;
  void Close(Callback<> tell);

  bool m_isClosedBeside = true;
  Callback<> m_onClose, m_onButton;
};

// The device has lost the network. The cross, or a tap beside, tells SuccessAction; the button DeniedAction.
struct LostConnectionModel {
  bool BgClickable = true;
  Callback<> SuccessAction;
  Callback<> DeniedAction;
};
class LostConnectionController : public NoticeController {
  Q_OBJECT
  QML_ELEMENT

 public:
  using NoticeController::NoticeController;
  using Arguments = LostConnectionModel;
  void Given(const LostConnectionModel& model) { Take(model.BgClickable, model.SuccessAction, model.DeniedAction); }
};

// The portal itself does not answer.
struct ServerErrorModel {
  bool BgClickable = true;
  Callback<> SuccessAction;
};
class ServerErrorController : public NoticeController {
  Q_OBJECT
  QML_ELEMENT

 public:
  using NoticeController::NoticeController;
  using Arguments = ServerErrorModel;
  void Given(const ServerErrorModel& model) { Take(model.BgClickable, model.SuccessAction, model.SuccessAction); }
};

}  // namespace shell
