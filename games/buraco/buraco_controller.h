#pragma once
#include <QtCore/QVariantList>

#include "buraco/state.h"
#include "quillongames/api/game/buraco/buraco.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"

namespace buraco {

// The table of buraco: what the player may do with the cards, and where each of them lies. Of the two boards one is
// seen at a time.
class BuracoController : public tables::MatchOf<State, rpc::Buraco::SubmitRematchVote, rpc::Buraco::ReadyForNextRound> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* cards READ Cards CONSTANT)
  Q_PROPERTY(int deck MEMBER m_deck NOTIFY changed)
  Q_PROPERTY(int deadHands MEMBER m_deadHands NOTIFY changed)
  Q_PROPERTY(int pile MEMBER m_pile NOTIFY changed)
  Q_PROPERTY(bool isClosed MEMBER m_isClosed NOTIFY changed)  // of the pile only the top is seen
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(bool mayDraw MEMBER m_mayDraw NOTIFY changed)
  Q_PROPERTY(bool mayTakePile MEMBER m_mayTakePile NOTIFY changed)
  Q_PROPERTY(bool mayLay MEMBER m_mayLay NOTIFY changed)  // the chosen cards
  Q_PROPERTY(bool mayThrow MEMBER m_mayThrow NOTIFY changed)
  Q_PROPERTY(bool isBySuit MEMBER m_isBySuit NOTIFY changed)
  Q_PROPERTY(bool showsOurs MEMBER m_showsOurs NOTIFY changed)
  Q_PROPERTY(bool hasNews MEMBER m_hasNews NOTIFY changed)          // on the board that is not seen
  Q_PROPERTY(QVariantList baskets MEMBER m_baskets NOTIFY changed)  // x, y, width, color, name, points
  Q_PROPERTY(QVariantMap gain MEMBER m_gain NOTIFY gained)          // x, y, points, ours

 public:
  explicit BuracoController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Cards() { return &m_cards; }
  Q_INVOKABLE void swipe(bool toRight) { ShowBoard(toRight); }

 Q_SIGNALS:
  void gained();

 private:
  enum Pile { Deck = 0, HandOfFirstSeat = 10, Discards = 30, OurMelds = 100, TheirMelds = 1000 };
  struct Held {
    rules::Card Is;
    bool IsRaised = false;
  };

  void Awake() override;
  void Shows() override;
  void Hold(const rules::Cards& cards);
  void Sort();
  rules::Cards Raised() const;
  void LowerAll();
  void ShowBoard(bool ours);
  void ShowCards();
  void ShowBaskets();
  void ShowGains();
  tables::Look LookOf(const tables::Spot& spot) const;
  void Advise();
  engine::Routine Hint(const char* line);

  void Touch(int item);
  void Drop(int item, QPointF at);
  void Draw();
  void TakePile();
  void Throw();
  void Lay(int onto = -1);
  bool IsTooEarly();

  tables::Pieces m_cards;
  std::vector<Held> m_hand;
  std::array<std::vector<tables::Row>, 2> m_melds;  // ours, theirs
  std::map<std::string, int> m_worth;               // of melds, as they were shown
  std::array<size_t, 2> m_seen{};                   // cards on each board when it was last looked at
  std::optional<rules::Card> m_taken;
  std::string m_advice;
  std::optional<engine::Routine> m_hint;
  QVariantList m_baskets;
  QVariantMap m_gain;
  int m_deck = 0, m_deadHands = 0, m_pile = 0;
  bool m_isClosed = false, m_hasTable = false, m_mayDraw = false, m_mayTakePile = false, m_mayLay = false,
       m_mayThrow = false, m_isBySuit = true, m_showsOurs = true, m_hasNews = false, m_wasMyTurn = false;
};

}  // namespace buraco
