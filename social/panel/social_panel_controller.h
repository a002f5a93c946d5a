#pragma once
#include <QtCore/QRectF>

#include "engine/component.h"
#include "engine/signal.h"
#include "shell/toolkit/player/open_user_profile.h"

namespace social {

// The small games above the panel, which a room above may provide.
class IPanelMinigames : public engine::Service {
 public:
  virtual QString Page() const = 0;  // the address of their QML, with the button that opens and closes them
  virtual void Show(bool isShown) = 0;

  engine::Signal<> OnOpenCloseMinigames;
};

// What stands in the strip beside the game. In a game's lobby that is the player's friends; in its rooms and at its
// tables, they and whoever is in the room, and below them the chat. While small games are open, the chat has their
// place.
class SocialPanelController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasChat MEMBER m_hasChat NOTIFY changed)
  Q_PROPERTY(bool hasLists READ HasLists NOTIFY changed)
  Q_PROPERTY(bool hasPlayers MEMBER m_hasPlayers NOTIFY changed)              // there is a room
  Q_PROPERTY(bool isListingPlayers MEMBER m_isListingPlayers NOTIFY changed)  // of the room; else friends
  Q_PROPERTY(QString minigames MEMBER m_minigames NOTIFY changed)
  Q_PROPERTY(bool areMinigamesOpen MEMBER m_areMinigamesOpen NOTIFY changed)

 public:
  using Component::Component;

 private:
  void Awake() override;
  void Follow();
  void ShowMinigames(bool areShown);
  bool HasLists() const { return !m_hasChat || !m_areMinigamesOpen; }
  // Friends go on counting their news while nobody sees them.
  void TellFriends(bool hadLists);
  void ShowPlayer(const shell::OnOpenUserProfileRequest& request);

  bool m_hasChat = false, m_hasPlayers = false, m_isListingPlayers = false, m_areMinigamesOpen = false;
  QString m_minigames;
};

}  // namespace social
