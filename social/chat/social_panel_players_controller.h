#pragma once
#include "engine/component.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "social/chat/social_panel_chat_channel.h"

namespace social {

struct SocialPanelPlayer {
  std::string Id, Name, Avatar;
  bool IsFriend = false, IsMe = false;
  FIELDS(Id, Name, Avatar, IsFriend, IsMe)
};

// Who is in the room: friends first, then all others, by name. Whoever looks for somebody sees what was found, whoever
// comes or goes meanwhile.
class SocialPanelPlayersController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* players READ Players CONSTANT)
  Q_PROPERTY(QString wanted MEMBER m_wanted NOTIFY changed)  // in the field

 public:
  using Component::Component;

  static bool SortByFriends(const SocialPanelPlayer& one, const SocialPanelPlayer& other);

 private:
  shell::ScrollRows* Players() { return &m_players; }
  void Awake() override;
  void EnterRoom();
  void Show();

  std::shared_ptr<tables::ChatFeed> m_room;
  QString m_wanted, m_filter;
  shell::ReuseScroller::BaseController<SocialPanelPlayer> m_players{&SocialPanelPlayer::Id};
};

}  // namespace social
