#pragma once
#include <QtCore/QVariant>

#include "engine/latest.h"
#include "profile/user_profile.h"
#include "shell/module_controller.h"

namespace social {

// A screen about one player: who they are, how they stand to the signed-in one, and what can be done with them. Its
// controls go by the same names wherever they lie.
class PlayerController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of the screens about a player")
  Q_PROPERTY(QString userId MEMBER m_id NOTIFY changed)
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QString avatar MEMBER m_avatar NOTIFY changed)
  Q_PROPERTY(bool isOwn MEMBER m_isOwn NOTIFY changed)
  Q_PROPERTY(bool isRead MEMBER m_isRead NOTIFY changed)  // what follows is known
  Q_PROPERTY(bool hasWallet MEMBER m_hasWallet NOTIFY changed)
  Q_PROPERTY(qint64 chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(qint64 likes MEMBER m_likes NOTIFY changed)
  Q_PROPERTY(QString reputation MEMBER m_reputation NOTIFY changed)  // a text key
  Q_PROPERTY(bool isFriend MEMBER m_isFriend NOTIFY changed)
  Q_PROPERTY(bool isAsked MEMBER m_isAsked NOTIFY changed)  // for friendship
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)
  Q_PROPERTY(bool isMuted MEMBER m_isMuted NOTIFY changed)
  Q_PROPERTY(bool canVote MEMBER m_canVote NOTIFY changed)
  Q_PROPERTY(bool hasVoted MEMBER m_hasVoted NOTIFY changed)  // a like, which can be taken back

 public:
  struct Arguments {
    std::string UserId, UserName;
    std::string BackTo;  // the scene from which the player came; without one it was somebody's sheet
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& player) { m_player = player; }
  const std::string& UserId() const { return m_player.UserId; }

 Q_SIGNALS:
  void liked();

 protected:
  void Awake() override;
  // The profile has come.
  virtual void Took(const profile::UserProfile&) {}

  Arguments m_player;

 private:
  engine::Routine Read();
  void ShowFriendship();
  void Befriend();
  void AskToMute();
  void Mute(bool isMuted);
  void Vote();

  engine::Latest m_reading;
  QString m_id, m_name, m_avatar, m_reputation;
  bool m_isOwn = false, m_isRead = false, m_hasWallet = false, m_isFriend = false, m_isAsked = false,
       m_isAsking = false;
  bool m_isMuted = false, m_canVote = false, m_hasVoted = false, m_isVoting = false, m_isMuting = false;
  qint64 m_chips = 0, m_likes = 0;
};

}  // namespace social
