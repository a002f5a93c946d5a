#pragma once
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace shell {

enum class QuestionSize { Medium = 0, Small = 1 };

// What a short question or notice says; shell::Ask shows it. Texts are keys; what is no key is shown as it is. A button
// is there if it has a text, and its action runs when the popup has gone.
struct QuestionModel {
  QuestionSize size = QuestionSize::Medium;
  std::string title;
  std::string description;
  bool loading = false;
  std::string hint, text;  // with a hint it asks for a line of text, which may have begun already
  std::string decline, success;
  bool prefersDecline = false;  // gold is what changes nothing
  bool staysOpen = false;       // whatever is answered: nothing can go on
  bool isBack = false;          // with other words: the first press may have been meant for those before
  Callback<> DeclineAction, SuccessAction;
  Callback<std::string> TextAction;  // instead of SuccessAction, once there is a text
  Callback<> CloseAction;            // a cross at the corner
  Callback<> BackgroundCloseAction;  // a tap beside it, or the back key
};

// One question is seen at a time: the last. The one before waits beneath it, unless it says the same, or nobody is left
// to hear the answer.
class QuestionController : public ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isCovered MEMBER m_isCovered NOTIFY changed)
  Q_PROPERTY(bool isBack MEMBER m_isBack NOTIFY changed)  // from below another, or with other words
  Q_PROPERTY(bool isDeaf MEMBER m_isDeaf)                 // see Aiming
  Q_PROPERTY(bool isSmall MEMBER m_isSmall NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
  Q_PROPERTY(bool isLoading MEMBER m_isLoading NOTIFY changed)
  Q_PROPERTY(QString hint MEMBER m_hint NOTIFY changed)
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(QString decline MEMBER m_decline NOTIFY changed)
  Q_PROPERTY(QString success MEMBER m_success NOTIFY changed)
  Q_PROPERTY(bool prefersDecline MEMBER m_prefersDecline NOTIFY changed)
  Q_PROPERTY(bool hasCross MEMBER m_hasCross NOTIFY changed)
  Q_PROPERTY(bool isClosedBeside MEMBER m_isClosedBeside NOTIFY changed)

 public:
  static constexpr const char* SceneName = "QuestionScene";
  using Arguments = QuestionModel;
  using ModuleController::ModuleController;

  void Given(const QuestionModel& model);

 private:
  void Awake() override;
  void ShowTexts();
  void LookAround();
  bool IsHeard() const;
  void Accept();
  void Answer(Callback<> action);

  QuestionModel m_model;
  bool m_isCovered = false, m_isBack = false, m_isDeaf = false, m_wasHeard = false;
  bool m_isSmall = false, m_isLoading = false, m_hasCross = false, m_isClosedBeside = false, m_prefersDecline = false;
  QString m_title, m_description, m_hint, m_text, m_decline, m_success;
};

}  // namespace shell
