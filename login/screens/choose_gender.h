#pragma once
#include "login/screens/account_form.h"
#include "login/screens/mobile_controller.h"
#include "shell/popup/news.h"

namespace login {

// Asks for the player's gender: after the first sign-in with another company's account, together with the terms, or
// wherever the app needs it, for example before an avatar is dressed.
class MobileChooseGenderController : public MobileScreen<IMobileChooseGenderController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int gender MEMBER m_gender NOTIFY changed)  // -1 before the choice, 0 boy, 1 girl
  Q_PROPERTY(bool showsLegals MEMBER m_showLegals NOTIFY changed)
  Q_PROPERTY(bool isInSignIn MEMBER m_isInSignIn NOTIFY changed)
  Q_PROPERTY(bool isSaving MEMBER m_isSaving NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void ShowLegals(bool show) override;
  // Whether the sign-in's director decides what follows.
  bool IsInSignIn() const { return m_isInSignIn; }

 private:
  void Init() override;
  void Destroyed() override;
  void Choose(int gender, bool isOn);
  void SaveGender();
  void OnGenderSaved(bool isSaved, const std::string& error);

  AccountForm* m_form = nullptr;
  int m_gender = -1;
  bool m_hasTerms = false;
  bool m_showLegals = false;
  bool m_isInSignIn = false;
  bool m_isSaving = false;
};

// Shows the question and takes it away, where the sign-in does not. Whoever opened it hears OnGenderPopUpClosed and
// finds the gender in the session's data.
class ChooseGenderDirector : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

  engine::Signal<> OnGenderFinishedCallback;  // after a choice only

 private:
  void Start() override;
  void OnGenderFinished(bool pResult);
  engine::Routine Close(bool hasResult);

  MobileChooseGenderController* m_controller = nullptr;
  std::optional<shell::News::Pause> m_calm;  // nothing lies over the question
  bool m_isClosing = false;
};

}  // namespace login
