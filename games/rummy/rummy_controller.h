#pragma once
#include <optional>

#include "quillongames/api/game/rummy/rummy.rpc.h"
#include "rummy/hand.h"
#include "rummy/state.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"

namespace rummy {

// The rummy table: what the player may do with the cards, and where each of them lies.
class RummyController
    : public tables::MatchOf<State, rpc::Rummy::SubmitRematchVote, rpc::Rummy::ReadyForNextRound, rpc::Rummy::Return> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* cards READ Cards CONSTANT)
  Q_PROPERTY(int deck MEMBER m_deck NOTIFY changed)  // how many cards are left there
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(bool mayDraw MEMBER m_mayDraw NOTIFY changed)
  Q_PROPERTY(bool mayDiscard MEMBER m_mayDiscard NOTIFY changed)
  Q_PROPERTY(bool mayLay MEMBER m_mayLay NOTIFY changed)
  Q_PROPERTY(bool isBySuit MEMBER m_isBySuit NOTIFY changed)
  Q_PROPERTY(bool isRummy MEMBER m_isRummy NOTIFY changed)  // somebody has won the round with a rummy

 public:
  explicit RummyController(QObject* parent = nullptr) : MatchOf(parent) {}

  tables::Pieces* Cards() { return &m_cards; }

 private:
  // Where a card can lie. Each seat's hand has a number of its own, each meld as well.
  enum Pile { Deck = 0, Discards = 1, HandOfFirstSeat = 10, FirstMeld = 20 };

  void Awake() override;
  void HearOfMatch(const tables::Any& event) override;
  void Shows() override;
  void ShowCards();
  tables::Look LookOf(const tables::Spot& spot) const;
  void Advise();
  void AskToDraw();             // the popup that says so
  void Tell(const char* text);  // for a moment in place of the advice
  engine::Routine AdviseLater();

  void Touch(int item);
  bool Pick(int item);
  void Drop(int item, QPointF at);
  void Draw(bool fromPile);
  void Discard();
  void Lay(const State::Meld* onto = nullptr);

  std::optional<engine::Routine> m_telling;
  tables::Pieces m_cards;
  Hand m_hand;
  int m_deck = 0;
  bool m_hasTable = false, m_mayDraw = false, m_mayDiscard = false, m_mayLay = false, m_isBySuit = true,
       m_isRummy = false;
  std::vector<tables::Row> m_melds;
};

}  // namespace rummy
