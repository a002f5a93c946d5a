#pragma once
#include <QtCore/QVariantList>

#include "engine/latest.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.rpc.h"
#include "tables/frame/table_of.h"
#include "tables/pieces/draw_hand.h"
#include "tables/pieces/jackpot.h"
#include "telemetry/tracking/visit.h"

namespace jokerpoker {

// Draw poker with one to ten hands, at a table of the player's own.
class JokerPokerController : public tables::TableOf<tables::DrawPoker> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList hands MEMBER m_looks NOTIFY changed)  // a HandLook each, mine first
  Q_PROPERTY(bool isTurning READ IsTurning NOTIFY changed)      // cards turn one after the other
  Q_PROPERTY(bool isDealt MEMBER m_isDealt NOTIFY changed)      // the button exchanges; otherwise it deals
  Q_PROPERTY(bool mayAct MEMBER m_mayAct NOTIFY changed)        // it can be pressed, and cards or stake changed
  Q_PROPERTY(int toExchange READ ToExchange NOTIFY changed)     // so many cards
  Q_PROPERTY(QString held MEMBER m_heldPrize NOTIFY changed)    // what my cards are worth, as a text key
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)     // for all hands
  Q_PROPERTY(bool isTooDear MEMBER m_isTooDear NOTIFY changed)  // dealing leads to the shop
  Q_PROPERTY(int count MEMBER m_count NOTIFY changed)           // of hands
  Q_PROPERTY(QVariantMap steps MEMBER m_steps NOTIFY changed)   // lessStake, moreStake, lessHands, moreHands
  Q_PROPERTY(qlonglong win MEMBER m_win NOTIFY changed)         // of this round
  Q_PROPERTY(int praise MEMBER m_praise NOTIFY changed)         // for a win: 0 none, 1 a banner, 2 a grand one
  Q_PROPERTY(qlonglong golden MEMBER m_golden NOTIFY changed)   // what the golden card has brought, until collected
  Q_PROPERTY(qlonglong pot MEMBER m_pot NOTIFY changed)
  Q_PROPERTY(bool isHot MEMBER m_isHot NOTIFY changed)             // it can be won
  Q_PROPERTY(QString potWinner MEMBER m_potWinner NOTIFY changed)  // somebody else, just now
  Q_PROPERTY(bool hasPays MEMBER m_hasPays NOTIFY changed)
  Q_PROPERTY(QVariantList pays MEMBER m_pays NOTIFY changed)  // name, cards, times, sum, lit

 public:
  explicit JokerPokerController(QObject* parent = nullptr) : TableOf(parent) {}
  ~JokerPokerController() override { EndLife(); }

 private:
  bool IsTurning() const { return m_hand.IsTurning; }
  int ToExchange() const { return m_hand.ToExchange(); }

  void Awake() override;
  void Shows() override;
  void HearOfMatch(const tables::Any& event) override;
  void AskForTable(engine::Reply<tables::SyncData> reply) override;
  bool AsksToLeave() const override { return false; }  // the cards wait for me
  void TakeBack(engine::Reply<engine::Nothing> done) override;
  Teller TellsMatches() const override { return Teller::Game; }

  void ComeBack();
  void ShowPays();
  void ChangeStake(int by);
  void ChangeHands(int by);
  void Toggle(size_t card);
  void Deal();
  void DealNow();
  void Exchange();
  void Refused(const std::string& error);
  void Rest();
  engine::Routine HearOfPot(int64_t chips, bool isHot);
  engine::Routine ShowPrize();
  engine::Routine PlayFlips(tables::DrawHand::Flips flips);

  int64_t m_bet = 0;     // on one hand
  int64_t m_staked = 0;  // on this round
  tables::DrawHand m_hand;
  bool m_hasBegun = false;
  bool m_isBlocked = false;
  bool m_isPotTold = false;  // who has it, though it may not have fallen yet
  engine::Latest m_showing;
  std::optional<telemetry::Visit> m_visit;
  tables::Jackpot m_sign{[this] { Set(m_potWinner, QString::fromStdString(m_sign.Now().news)); }};

  QVariantList m_looks, m_pays;
  QVariantMap m_steps;
  QString m_heldPrize, m_potWinner;
  qlonglong m_stake = 0, m_win = 0, m_golden = 0, m_pot = 0;
  int m_count = 10, m_praise = 0;
  bool m_isDealt = false, m_mayAct = false, m_isHot = false, m_hasPays = false, m_isTooDear = false;
};

}  // namespace jokerpoker
