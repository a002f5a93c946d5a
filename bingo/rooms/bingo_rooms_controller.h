#pragma once
#include <QtCore/QVariant>

#include "bingo/rooms/entrance.h"
#include "engine/component.h"
#include "engine/latest.h"

namespace bingo {

// Where to play: the lobby's places, and all rooms side by side, one of them in the middle.
class BingoRoomsController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown)  // counts who plays where only while somebody looks

  Q_PROPERTY(int playing MEMBER m_playing NOTIFY changed)
  Q_PROPERTY(int friends MEMBER m_friends NOTIFY changed)  // who play somewhere
  Q_PROPERTY(QVariantMap best MEMBER m_best NOTIFY changed)
  Q_PROPERTY(QVariantMap vip MEMBER m_vip NOTIFY changed)
  Q_PROPERTY(QVariantMap superVip MEMBER m_superVip NOTIFY changed)

  Q_PROPERTY(QVariantList prices MEMBER m_prices NOTIFY changed)
  Q_PROPERTY(int price MEMBER m_price NOTIFY changed)  // 0: all; else the place in `prices` and one
  Q_PROPERTY(int order MEMBER m_order NOTIFY changed)  // by 0 price, 1 jackpot, 2 players, 3 name
  Q_PROPERTY(QVariantList rooms MEMBER m_rooms NOTIFY changed)
  Q_PROPERTY(int current MEMBER m_current NOTIFY changed)
  Q_PROPERTY(bool isInRoom MEMBER m_isInRoom NOTIFY changed)  // looks at the others from there
  Q_PROPERTY(QString going MEMBER m_going NOTIFY changed)     // the room that the player is on the way to

 public:
  using Component::Component;

  Q_INVOKABLE void draw();  // a finger draws the rooms along

 private:
  struct Face {
    std::string id, name, url;
    FIELDS(id, name, url)
  };
  struct Shown {
    std::string id, title, name, kind, picture;  // the title is a key, if there is a text for this room
    int64_t price = 0, jackpot = 0;
    int players = 0, free = 0;
    std::vector<Face> friends;
    bool isFull = false, isClosed = false, isLocked = false, isBest = false, isDear = false;
    FIELDS(id, title, name, kind, picture, price, jackpot, players, free, friends, isFull, isClosed, isLocked, isBest,
           isDear)
  };
  void Awake() override;
  engine::Routine Count();
  void Show();
  void ShowGoing();
  void Sort();
  void Centre(int index);
  void EnterCentred();
  Shown ShownOf(const rules::bingo::ListedRoom& room) const;
  // Of this kind: the same as before, as long as there is such a room.
  QVariantMap AnyOf(const std::string& scheme, std::string& chosen);

  Entrance m_entrance;
  rules::Chance m_chance;
  std::vector<std::string> m_sorted;  // since the last touch; counts that change later move no room
  std::string m_centred, m_vipRoom, m_superVipRoom;
  int64_t m_chips = -1;  // by which the rooms were looked at
  bool m_isShown = false, m_isInRoom = false;
  int m_playing = 0, m_friends = 0, m_price = 0, m_order = 0, m_current = 0;
  QVariantMap m_best, m_vip, m_superVip;
  QVariantList m_prices, m_rooms;
  QString m_going;
};

}  // namespace bingo
