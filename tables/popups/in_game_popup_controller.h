#pragma once
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace tables {

enum class InGamePopupSize { Medium = 0, Small = 1 };

// What the tables' short question or notice says. Texts are keys; what is no key is shown as it is. An answer is there
// if it has an action, which runs when the popup has gone.
//   Get<core::INavigationService>().Open<InGamePopupController>({.title = "EXIT", .decline = "NO", .success = "YES",
//                                                                .SuccessAction = {this, [this] { Leave(); }}});
struct InGamePopupModel {
  InGamePopupSize size = InGamePopupSize::Medium;
  std::string title;
  std::string description;
  bool loading = false;
  std::string decline, success;
  bool prefersDecline = false;  // gold is what changes nothing
  shell::Callback<> DeclineAction, SuccessAction;
  shell::Callback<> CloseAction;            // a cross at the corner
  shell::Callback<> BackgroundCloseAction;  // a tap beside it, or the back key
};

class InGamePopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isSmall MEMBER m_isSmall NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
  Q_PROPERTY(bool isLoading MEMBER m_isLoading NOTIFY changed)
  Q_PROPERTY(QString decline MEMBER m_decline NOTIFY changed)
  Q_PROPERTY(QString success MEMBER m_success NOTIFY changed)
  Q_PROPERTY(bool prefersDecline MEMBER m_prefersDecline NOTIFY changed)
  Q_PROPERTY(bool hasCross MEMBER m_hasCross NOTIFY changed)
  Q_PROPERTY(bool isClosedBeside MEMBER m_isClosedBeside NOTIFY changed)

 public:
  static constexpr const char* SceneName = "InGamePopupScene";
  using Arguments = InGamePopupModel;
  using ModuleController::ModuleController;

  // Also for a popup that is open already: it takes up the new content.
  void Given(const InGamePopupModel& model);

 private:
  void Awake() override;
  void ShowTexts();
  void Answer(shell::Callback<> action);

  InGamePopupModel m_model;
  bool m_isSmall = false, m_isLoading = false, m_hasCross = false, m_isClosedBeside = false, m_prefersDecline = false;
  QString m_title, m_description, m_decline, m_success;
};

}  // namespace tables
