#pragma once
#include <QtQml/qqmlregistration.h>

#include "quillongames/api/game/tute/tute.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/tricks/trick_cards.h"
#include "tute/state.h"

namespace tute {

// The table of tute: tricks, what can be declared after one, and the trump card that can be had for a seven.
class TuteController : public tables::MatchOf<State, rpc::Tute::SubmitRematchVote, rpc::Tute::ReadyForNextRound> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::TrickCards* trick READ Trick CONSTANT)
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(bool twoPlay MEMBER m_twoPlay NOTIFY changed)  // there is a stock
  Q_PROPERTY(int stock MEMBER m_stock NOTIFY changed)
  Q_PROPERTY(QString trump MEMBER m_trump NOTIFY changed)           // the upturned card
  Q_PROPERTY(bool isTrumpGone MEMBER m_isTrumpGone NOTIFY changed)  // only a reminder is left
  Q_PROPERTY(bool mayChangeTrump MEMBER m_mayChangeTrump NOTIFY changed)
  Q_PROPERTY(int points MEMBER m_points NOTIFY changed)  // mine, of this round; -1: the team's board tells them
  Q_PROPERTY(bool mayDeclare MEMBER m_mayDeclare NOTIFY changed)
  Q_PROPERTY(QVariantList offers MEMBER m_offers NOTIFY changed)  // by suit from 1: 0, 20 or 40
  Q_PROPERTY(int trumpSuit MEMBER m_trumpSuit NOTIFY changed)
  Q_PROPERTY(bool mayTute MEMBER m_mayTute NOTIFY changed)
  Q_PROPERTY(bool isDeclaring MEMBER m_isDeclaring NOTIFY changed)  // the choice is open
  Q_PROPERTY(int tutes MEMBER m_tutes NOTIFY changed)               // how many were declared here

 public:
  explicit TuteController(QObject* parent = nullptr);
  tables::TrickCards* Trick() { return &m_trick; }

 private:
  void Awake() override;
  void Shows() override;
  void ShowOffers();
  void ShowCall();
  void Advise();
  void Declare(AnnouncementKind kind, int suit);

  tables::TrickCards m_trick;
  bool m_hasTable = false, m_twoPlay = false, m_isTrumpGone = false, m_mayChangeTrump = false, m_mayDeclare = false,
       m_mayTute = false, m_isDeclaring = false;
  int m_points = -1, m_stock = 0, m_trumpSuit = 0, m_tutes = 0, m_calls = 0;
  QString m_trump;
  std::string m_advice;
  QVariantList m_offers;
};

}  // namespace tute
