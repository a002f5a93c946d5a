#pragma once
#include <QtCore/QVariant>
#include <optional>

#include "friends/presence_session.h"
#include "shell/module_controller.h"

namespace social {

// A friend keeps a seat free: at which table, and on whose side. Also tells why the player could not sit down there.
class InGameInvitePopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantMap person MEMBER m_person NOTIFY changed)  // id, name, avatar
  Q_PROPERTY(QString game MEMBER m_game NOTIFY changed)
  Q_PROPERTY(bool isAlly MEMBER m_isAlly NOTIFY changed)
  Q_PROPERTY(QVariantList rules MEMBER m_rules NOTIFY changed)
  Q_PROPERTY(QString error MEMBER m_error NOTIFY changed)     // a text key; empty: the invitation itself
  Q_PROPERTY(bool canRetry MEMBER m_canRetry NOTIFY changed)  // another seat is free

 public:
  struct Arguments {
    std::string FriendId;
    std::optional<friends::FriendsActivityInvitationModel> Seat;
    std::string Error;
  };
  using ModuleController::ModuleController;
  static void Open(Arguments arguments);
  void Given(const Arguments& arguments) { m_given = arguments; }

  // The text for a refusal, by the code in it.
  static const char* ErrorIn(const std::string& refusal);

 private:
  void Awake() override;
  void Press(bool isYes);

  Arguments m_given;
  QVariantMap m_person;
  QString m_game, m_error;
  QVariantList m_rules;
  bool m_isAlly = false, m_canRetry = false;
};

}  // namespace social
