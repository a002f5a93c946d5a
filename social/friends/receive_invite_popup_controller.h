#pragma once
#include <QtCore/QVariant>

#include "engine/component.h"
#include "social/friends/arrivals.h"

namespace social {

// The bubble below the friends button: somebody wants to be a friend, or to play. It follows what becomes of that. A
// touch beside it sends it away, and so does time; then the list keeps what it asked.
class ReceiveInvitePopupController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(bool isRequest MEMBER m_isRequest NOTIFY changed)
  Q_PROPERTY(QVariantMap person MEMBER m_person NOTIFY changed)  // id, name, avatar
  Q_PROPERTY(QString game MEMBER m_game NOTIFY changed)
  Q_PROPERTY(QString room MEMBER m_room NOTIFY changed)
  // Of an invitation to a seat.
  Q_PROPERTY(bool isSeat MEMBER m_isSeat NOTIFY changed)
  Q_PROPERTY(bool isAlly MEMBER m_isAlly NOTIFY changed)
  Q_PROPERTY(QVariantList rules MEMBER m_rules NOTIFY changed)
  // The game has to be fetched.
  Q_PROPERTY(int megabytes MEMBER m_megabytes NOTIFY changed)  // 0: it is here
  Q_PROPERTY(int percent MEMBER m_percent NOTIFY changed)      // below 0: that is still a question
  Q_PROPERTY(qreal top MEMBER m_top NOTIFY changed)
  Q_PROPERTY(bool isBesideChat MEMBER m_isBesideChat NOTIFY changed)  // whose drawer is open
  Q_PROPERTY(qreal tail MEMBER m_tail NOTIFY changed)  // the middle of the friends button; below 0: it is not there

 public:
  using Component::Component;
  using Arguments = FriendArrivals::Arrival;
  void Given(const Arguments& arrival) { m_arrival = arrival; }

 private:
  void Awake() override;
  void Start() override;
  void Update(double) override { Hang(); }
  void Destroyed() override { Get<FriendArrivals>().BubbleClosed(); }
  void Refresh();
  engine::Routine Rest();
  void StandBack();
  void ShowDownload();
  void Hang();
  engine::Routine HangAgain();
  void Answer(bool isYes);
  engine::Routine Close();

  Arguments m_arrival;
  bool m_isShown = false, m_isRequest = false, m_isSeat = false, m_isAlly = false, m_isClosing = false,
       m_isBesideChat = false;
  bool m_isRead = false;  // it has been there long enough
  QVariantMap m_person;
  QString m_game, m_room;
  QVariantList m_rules;
  std::string m_table;  // where they hold
  int m_megabytes = 0, m_percent = -1;
  qreal m_top = 24, m_tail = -1;
};

}  // namespace social
