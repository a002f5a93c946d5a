#pragma once
#include "bingo/company/room_users.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "shell/toolkit/list/listed.h"
#include "shell/toolkit/list/scroll_rows.h"

namespace bingo {

// Who is in the room, as a page of the chat's drawer. A touched row opens, and shows what can be done with them.
class ChatUsersListController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int silent MEMBER m_silent NOTIFY changed)   // so many more play, and nobody can talk to them
  Q_PROPERTY(shell::ScrollRows* rows READ Rows CONSTANT)  // see UsersListRow
  Q_PROPERTY(int order MEMBER m_order NOTIFY changed)     // see UsersOrder
  Q_PROPERTY(bool isReversed MEMBER m_isReversed NOTIFY changed)
  Q_PROPERTY(QString open MEMBER m_open NOTIFY changed)  // whose row
  Q_PROPERTY(bool isFriend MEMBER m_isFriend NOTIFY changed)
  Q_PROPERTY(bool isUnwanted MEMBER m_isUnwanted NOTIFY changed)

 public:
  using Component::Component;

 private:
  static constexpr double CHAT_UPDATE_TIMER = 6;                         // seconds
  static constexpr double Heading = 46, Person = 104, OpenPerson = 400;  // how high the rows are

  shell::ScrollRows* Rows() { return &m_rows; }
  void Awake() override;
  void Show();
  void ShowSoon();
  engine::Routine ShowLater();
  void Choose(const UsersListRow& one);
  void Befriend();
  void LearnFriends();
  void Dislike();
  void Vote(bool isLiked);

  engine::Latest m_waiting;
  int m_silent = 0;
  shell::ScrollRows m_rows;
  shell::Listed<UsersListRow> m_shown{&UsersListRow::id};
  QString m_open;
  int m_order = 0;
  bool m_isReversed = false, m_isFriend = false, m_isUnwanted = false;
};

}  // namespace bingo
