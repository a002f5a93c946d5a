#pragma once
#include "shell/module_controller.h"

namespace social {

// The portal's settings, over the lobby or a game: sound and language, the player's account and its links, help, and
// the way out.
class SettingsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString username MEMBER m_username NOTIFY changed)
  Q_PROPERTY(QString version MEMBER m_version NOTIFY changed)
  Q_PROPERTY(bool hasSound MEMBER m_hasSound NOTIFY changed)
  Q_PROPERTY(bool isGuest MEMBER m_isGuest NOTIFY changed)
  Q_PROPERTY(bool hasFacebook MEMBER m_hasFacebook NOTIFY changed)  // linked already
  Q_PROPERTY(bool hasGoogle MEMBER m_hasGoogle NOTIFY changed)
  Q_PROPERTY(bool isChoosingLanguage MEMBER m_isChoosingLanguage NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Start() override;
  void SetData();

  void ListenToAccount();
  void ListenToHelp();

  void SetSound(bool isOn);
  void ChangeLanguage(const std::string& language);
  void Connect(const char* company, bool isLinked);
  void AskToUnlink(const std::string& company);
  void TellHowToUnlink(const std::string& company);
  engine::Routine Unlink(std::string company);
  engine::Routine Link(std::string company);
  engine::Routine Convert(std::string company);

  bool m_isConnecting = false;
  QString m_username, m_version;
  bool m_hasSound = true, m_isGuest = false, m_hasFacebook = false, m_hasGoogle = false, m_isChoosingLanguage = false;
};

}  // namespace social
