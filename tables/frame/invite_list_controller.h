#pragma once
#include "engine/component.h"
#include "engine/latest.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "tables/frame/table_friends.h"

namespace tables {

// Friends who could take a free seat. It opens at a press on such a seat; the seat tells how the invitation went.
class InGameInviteListController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(int position MEMBER m_position NOTIFY changed)  // of the seat
  Q_PROPERTY(shell::ScrollRows* friends READ Friends CONSTANT)
  Q_PROPERTY(bool isEmpty MEMBER m_isEmpty NOTIFY changed)  // nobody is online
  // What a seat says of the last invitation, for a moment: a key.
  Q_PROPERTY(QString told MEMBER m_told NOTIFY changed)
  Q_PROPERTY(int toldPosition MEMBER m_toldPosition NOTIFY changed)

 public:
  explicit InGameInviteListController(QObject* parent = nullptr) : Component(parent) {}

  void Show(int position, bool isAlly);

 private:
  void CloseInviteList();
  shell::ScrollRows* Friends() { return &m_friends; }
  void Awake() override;
  void FilterList(const std::string& filter);
  void InvitePlayer(const OnlineFriend& one);
  engine::Routine Tell(engine::Result<engine::Nothing> answer, int position);

  std::vector<OnlineFriend> m_all;  // as they were when it opened
  shell::ReuseScroller::BaseController<OnlineFriend> m_friends{&OnlineFriend::UserId};
  bool m_isOpen = false, m_isAlly = false, m_onInvitation = false, m_isEmpty = false;
  int m_position = -1, m_toldPosition = -1;
  QString m_told;
  engine::Latest m_telling;
};

}  // namespace tables
