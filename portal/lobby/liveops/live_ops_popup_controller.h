#pragma once
#include <QtCore/QString>
#include <memory>

#include "portal/lobby/liveops/popup_model.h"
#include "shell/module_controller.h"

namespace portal {

// What the operators have to say: it asks, tells or offers what its model says, and counts how offers come and go.
class LiveOpsPopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
  Q_PROPERTY(QString mainButton MEMBER m_mainButton NOTIFY changed)
  Q_PROPERTY(QString denyButton MEMBER m_denyButton NOTIFY changed)
  Q_PROPERTY(QString toggle MEMBER m_toggle NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  // A price is on its way to the button, or to the description.
  Q_PROPERTY(bool isButtonWaiting MEMBER m_isButtonWaiting NOTIFY changed)
  Q_PROPERTY(bool isDescriptionWaiting MEMBER m_isDescriptionWaiting NOTIFY changed)
  Q_PROPERTY(bool isClosedBeside MEMBER m_isClosedBeside NOTIFY changed)
  // Nothing on it says no, so it needs a cross.
  Q_PROPERTY(bool needsCross MEMBER m_needsCross NOTIFY changed)

 public:
  using Arguments = PopupModel;
  using ModuleController::ModuleController;

  // Also for a popup that is open already: it takes up the new content.
  void Given(const PopupModel& model);

 private:
  // Outlives the popup, to tell how it ended.
  struct Ending {
    PopupModel Model;
    bool ItsSuccessAction = false;
    void TriggerCallbacksClosed();
  };

  void Awake() override;
  void Start() override;
  void Destroyed() override;
  void ShowTexts();
  void ShowDescription();
  void ShowMainButton();
  engine::Routine CountDown();

  void OnMainButton();
  void OnDeniedAction();
  void SetPaying(bool isPaying);
  void Close(bool itsSuccessAction);
  void OnDeepLink();
  void OnPurchase(const shell::OnIAPResult& result);

  std::shared_ptr<Ending> m_ending;
  double m_initTime = 0;
  bool m_paymentStarted = false;
  bool m_isPaying = false;  // until the store answers
  bool m_canEnd = false;    // it has shown time left; else it has no end, or the device's clock is wrong

  QString m_title, m_description, m_mainButton, m_denyButton, m_toggle, m_picture;
  bool m_isButtonWaiting = false, m_isDescriptionWaiting = false, m_isClosedBeside = true, m_needsCross = false;
};

}  // namespace portal
