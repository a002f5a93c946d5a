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
  Q_PROPERTY(bool isClosing MEMBER m_isClosing NOTIFY changed)  // melds lie where deck and pile were
  Q_PROPERTY(bool mayDraw MEMBER m_mayDraw NOTIFY changed)
  Q_PROPERTY(bool mayThrow MEMBER m_mayThrow NOTIFY changed)
  Q_PROPERTY(bool mayClose MEMBER m_mayClose NOTIFY changed)    // with some card
  Q_PROPERTY(bool closesNow MEMBER m_closesNow NOTIFY changed)  // with the chosen one
  Q_PROPERTY(bool isBySuit MEMBER m_isBySuit NOTIFY changed)

 public:
  explicit ChinchonController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Cards() { return &m_cards; }

 private:
  enum Pile { Deck = 0, Discards = 1, ClosePile = 2, HandOfFirstSeat = 10, FirstMeld = 20 };
  struct Held {
    rules::Card Is;
    int Ribbon = -1;
  };

  void Awake() override;
  void Shows() override;
  void Arrange();
  void ShowCards();
  tables::Look LookOf(const tables::Spot& spot) const;
  void Advise();

  void Touch(int item);
  void Drop(int item, QPointF at);
  void Draw(bool fromPile);
  void Throw(const rules::Card& card);
  void Close(const rules::Card& card);
  void Add(const rules::Card& card, const State::Meld& meld);

  tables::Pieces m_cards;
  std::vector<Held> m_hand;
  std::vector<tables::Row> m_melds;
  std::optional<rules::Card> m_chosen;
  int m_deck = 0;
  bool m_hasTable = false, m_isClosing = false, m_mayDraw = false, m_mayThrow = false, m_mayClose = false,
       m_closesNow = false, m_isBySuit = true;
};

}  // namespace chinchon
