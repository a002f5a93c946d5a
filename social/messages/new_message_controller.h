#pragma once
#include "shell/module_controller.h"

namespace social {

// The way to write to somebody, for every screen.
class NewMessage : public engine::Service {
 public:
  // Afterwards the scene opens again from which the player came; or `closed` is called, which leads elsewhere.
  void WriteTo(const std::string& userId, const std::string& userName, const std::string& backTo = {},
               std::function<void()> closed = {});
};

// A letter to one player.
class NewMessageController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString addressee MEMBER m_addressee NOTIFY changed)
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(bool canSend READ CanSend NOTIFY changed)
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Destroyed() override;
  bool CanSend() const { return !m_text.trimmed().isEmpty(); }
  void Send();

  std::string m_to;
  QString m_addressee, m_text;
  bool m_isSending = false;
};

}  // namespace social
