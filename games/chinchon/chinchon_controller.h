#pragma once
#include <QtCore/QVariantList>

#include "chinchon/state.h"
#include "quillongames/api/game/chinchon/chinchon.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"

namespace chinchon {

// The table of chinchón: what the player may do with the cards, and where each of them lies.
class ChinchonController : public tables::MatchOf<State, rpc::Chinchon::SubmitRematchVote,
                                                  rpc::Chinchon::ReadyForNextRound, rpc::Chinchon::Return> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* cards READ Cards CONSTANT)
  Q_PROPERTY(int deck MEMBER m_deck NOTIFY changed)
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(bool hasPiles MEMBER m_hasPiles NOTIFY changed)  // after a close melds lie there
  Q_PROPERTY(bool mayDraw MEMBER m_mayDraw NOTIFY changed)
  Q_PROPERTY(bool mayThrow MEMBER m_mayThrow NOTIFY changed)
  Q_PROPERTY(bool mayClose MEMBER m_mayClose NOTIFY changed)    // with some card
  Q_PROPERTY(bool closesNow MEMBER m_closesNow NOTIFY changed)  // with the chosen one
  Q_PROPERTY(bool closesOut MEMBER m_closesOut NOTIFY changed)  // and so much is left that I would be out
  Q_PROPERTY(QString closing MEMBER m_closing NOTIFY changed)   // the card's picture
  Q_PROPERTY(QString drawn MEMBER m_drawn NOTIFY changed)       // and that of the one just drawn
  // The ends of melds that take one of my cards: x, y, meld.
  Q_PROPERTY(QVariantList ends MEMBER m_ends NOTIFY changed)
  Q_PROPERTY(bool isChinchon MEMBER m_isChinchon NOTIFY changed)  // the round was closed with one
  Q_PROPERTY(bool isBySuit MEMBER m_isBySuit NOTIFY changed)

 public:
  explicit ChinchonController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Cards() { return &m_cards; }

 private:
  // Where a card can lie. Tens tell the place, ones the seat that it came from.
  enum Pile { Deck = 0, Hands = 10, Discards = 20, ClosePile = 30, FirstMeld = 40 };
  static int MeldOf(int pile) { return (pile - FirstMeld) / 10; }
  struct Held {
    rules::Card Is;
    int Ribbon = -1;
  };

  void Awake() override;
  void Shows() override;
  void Arrange();
  void LayMelds();
  void Choose(const rules::Card& closing);
  void ShowCards();
  tables::Look LookOf(const tables::Spot& spot) const;
  void Advise();

  void Touch(int item);
  void Drop(int item, QPointF at);
  void Draw(bool fromPile);
  void Throw(const rules::Card& card);
  void Close(const rules::Card& card);
  void Add(const State::Meld& meld);
  void Add(const rules::Card& card, const State::Meld& meld);

  tables::Pieces m_cards;
  std::vector<Held> m_hand;
  tables::Line m_advice;
  std::vector<tables::Row> m_melds;
  std::optional<rules::Card> m_chosen;
  bool m_isMyChoice = false;  // else it was chosen by itself
  int m_deck = 0;
  QString m_closing, m_drawn;
  QVariantList m_ends;
  bool m_hasTable = false, m_hasPiles = false, m_mayDraw = false, m_mayThrow = false, m_mayClose = false,
       m_closesNow = false, m_closesOut = false, m_isChinchon = false, m_isBySuit = true;
};

}  // namespace chinchon
