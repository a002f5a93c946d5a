#pragma once
#include "rules/bingo_messages.h"
#include "shell/module_controller.h"

namespace bingo {

// How the player likes bingo. The server keeps it, and is told when the panel closes; the language changes at once, for
// the whole app.
class BingoSettingsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasSound MEMBER m_hasSound NOTIFY changed)
  Q_PROPERTY(bool hasVoices MEMBER m_hasVoices NOTIFY changed)
  Q_PROPERTY(bool hasRoomInfo MEMBER m_hasRoomInfo NOTIFY changed)
  Q_PROPERTY(int privateChat MEMBER m_privateChat NOTIFY changed)  // see PrivateChatOptions
  Q_PROPERTY(bool hasExtraBalls MEMBER m_hasExtraBalls NOTIFY changed)
  Q_PROPERTY(bool marksByHand MEMBER m_marksByHand NOTIFY changed)
  Q_PROPERTY(int language MEMBER m_language NOTIFY changed)

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  void Awake() override;
  void Destroyed() override;
  void Change(bool rules::bingo::UserPreferences::*what, bool isOn);
  void AskToLogOut();

  bool m_hasVoices = true, m_hasRoomInfo = true, m_hasSound = true, m_hasExtraBalls = true, m_marksByHand = false;
  int m_language = 0, m_privateChat = 0;
};

}  // namespace bingo
