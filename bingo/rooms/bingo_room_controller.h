#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "engine/component.h"
#include "engine/latest.h"

namespace bingo {

// The room around the match: what it is called, who is here, how long until the next match, and the bar below with the
// player's level, free cards and order.
class BingoRoomController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString kind MEMBER m_kind NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)  // a key, if there is a text for this room
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)  // its own, or none
  Q_PROPERTY(int players MEMBER m_players NOTIFY changed)
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)           // mine, in this match or for the next
  Q_PROPERTY(QVariantList faces MEMBER m_faces NOTIFY changed)  // id, name, url, isFriend; without an id: nobody
  Q_PROPERTY(int others MEMBER m_others NOTIFY changed)         // whose faces are not shown
  Q_PROPERTY(QVariantMap me MEMBER m_me NOTIFY changed)

  Q_PROPERTY(bool isCalling MEMBER m_isCalling NOTIFY changed)  // a match runs, with cards of mine or without
  Q_PROPERTY(int seconds MEMBER m_seconds NOTIFY changed)       // until the next match; -1: not known
  Q_PROPERTY(double share MEMBER m_share NOTIFY changed)        // of the break that is left

  Q_PROPERTY(int level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)
  Q_PROPERTY(bool slides MEMBER m_slides NOTIFY changed)  // not where a new level begins
  Q_PROPERTY(int gained MEMBER m_gained NOTIFY changed)   // points just now
  Q_PROPERTY(int gifts MEMBER m_gifts NOTIFY changed)     // that wait on the way to the next level
  Q_PROPERTY(int gems MEMBER m_gems NOTIFY changed)
  Q_PROPERTY(bool hasFirstGem MEMBER m_hasFirstGem NOTIFY changed)  // just now: what are they for?
  Q_PROPERTY(bool isTaught MEMBER m_isTaught NOTIFY changed)        // a newcomer: only packs can be bought
  Q_PROPERTY(bool isFreeReady MEMBER m_isFreeReady NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)
  Q_PROPERTY(QString freeIn MEMBER m_freeIn NOTIFY changed)
  Q_PROPERTY(qlonglong freePrice MEMBER m_freePrice NOTIFY changed)  // they are only for rooms up to this; 0: for mine
  Q_PROPERTY(int orderedCards MEMBER m_orderedCards NOTIFY changed)
  Q_PROPERTY(int orderedMatches MEMBER m_orderedMatches NOTIFY changed)
  Q_PROPERTY(bool isMenuOpen MEMBER m_isMenuOpen NOTIFY changed)
  Q_PROPERTY(bool isMenuPointed MEMBER m_isMenuPointed)  // the pointer rests on it
  Q_PROPERTY(bool isBarSeen MEMBER m_isBarSeen)          // nothing lies over its right half

 public:
  static constexpr int Faces = 6;
  using Component::Component;

 private:
  struct Face {
    std::string id, name, url;
    bool isFriend = false, hasProfile = false;
    FIELDS(id, name, url, isFriend, hasProfile)
  };
  void Awake() override;
  engine::Routine Tick();
  engine::Routine Fold();
  engine::Routine ShowGain(int points);
  engine::Routine TellOfGems();
  engine::Routine RiseALevel();
  void ShowLevel();
  void Show();
  void ShowTime();
  void ShowPeople();

  engine::Latest m_folding, m_showingGain, m_rising, m_tellingOfGems;
  qlonglong m_freePrice = 0;
  double m_break = 0;  // from one match to the next
  QString m_kind, m_title, m_name, m_picture, m_freeIn;
  QVariantList m_faces;
  QVariantMap m_me;
  int m_players = 0, m_cards = 0, m_others = 0, m_seconds = -1;
  double m_share = 1, m_progress = 0;
  int m_level = 0, m_gained = 0, m_gifts = 0, m_gems = 0, m_orderedCards = 0, m_orderedMatches = 0;
  bool m_isCalling = false, m_isFreeReady = false, m_isCollecting = false, m_isMenuOpen = false,
       m_isMenuPointed = false, m_isTaught = false, m_slides = true, m_hasFirstGem = false, m_isBarSeen = false;
};

}  // namespace bingo
