#pragma once
#include <QtCore/QVariantList>

#include "buraco/state.h"
#include "engine/latest.h"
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
  Q_PROPERTY(bool hasChosen MEMBER m_hasChosen NOTIFY changed)  // cards, though perhaps too many to throw
  Q_PROPERTY(bool hasToLay MEMBER m_hasToLay NOTIFY changed)    // what came from a closed pile
  Q_PROPERTY(bool sortsByRankNext MEMBER m_sortsByRankNext NOTIFY changed)
  Q_PROPERTY(bool showsOurs MEMBER m_showsOurs NOTIFY changed)
  Q_PROPERTY(bool hasNews MEMBER m_hasNews NOTIFY changed)          // on the board that is not seen
  Q_PROPERTY(QVariantList baskets MEMBER m_baskets NOTIFY changed)  // by meld: x, y, width, color, name, points
  Q_PROPERTY(QVariantMap gain MEMBER m_gain NOTIFY gained)          // x, y, points, ours
  Q_PROPERTY(QString mode MEMBER m_mode NOTIFY changed)             // text keys: its name,
  Q_PROPERTY(QString modeRules MEMBER m_modeRules NOTIFY changed)   // and what is special about it
  Q_PROPERTY(bool tellsMode MEMBER m_tellsMode NOTIFY changed)
  Q_PROPERTY(int goal MEMBER m_goal NOTIFY changed)  // in points; 0 in an express match

 public:
  explicit BuracoController(QObject* parent = nullptr) : MatchOf(parent) {}
  tables::Pieces* Cards() { return &m_cards; }
  Q_INVOKABLE void swipe(bool toRight) { LookAt(toRight); }
  Q_INVOKABLE void tapBoard(QPointF at);

 Q_SIGNALS:
  void gained();

 private:
  // Each dead hand and each meld is a pile of its own, ten further on.
  enum Pile { Deck = 9, HandOfFirstSeat = 10, Discards = 39, DeadHand = 49, OurMelds = 109, TheirMelds = 1009 };
  struct Held {
    rules::Card Is;
    bool IsRaised = false;
    bool IsGone = false;  // its place stays free
  };

  void Awake() override;
  void Shows() override;
  int64_t Scored(size_t side, int64_t points) const override;
  void Hold(const rules::Cards& cards);
  void Sort();
  rules::Cards Raised() const;
  void LowerAll();
  void LookAt(bool ours);
  void FollowMelds();
  void ShowCards();
  const std::vector<Meld>& MeldsOf(bool ours) const;
  size_t CardsLaid(bool ours) const;
  void PutMelds(bool ours, std::vector<tables::Spot>& spots);
  tables::Look LookOf(const tables::Spot& spot) const;
  std::string MeldAt(QPointF at) const;
  void ShowBaskets();
  void ShowGains();
  engine::Routine Count();
  std::array<int, 2> OnBoards() const;
  void Advise();
  const char* WhatIsMissing() const;  // to go out
  engine::Routine Hint(const char* line);

  void Touch(int item);
  void Drop(int item, QPointF at);
  void Draw();
  void TouchPile();
  void TakePile();
  void Throw();
  void Lay(const std::string& onto = {});  // the id of a meld
  bool IsTooEarly();

  tables::Pieces m_cards;
  std::vector<Held> m_hand;
  std::array<std::vector<tables::Row>, 2> m_melds;  // ours, theirs
  std::map<std::string, int> m_worth;               // of melds, as they were shown
  std::array<int, 2> m_counted{}, m_onBoards{};     // points of melds: in the score, and as they were shown
  engine::Latest m_counting;
  std::array<size_t, 2> m_seen{};      // cards on each board when it was last looked at
  std::optional<rules::Card> m_taken;  // from a closed pile, until something is laid
  std::string m_advice, m_inTurn;
  engine::Latest m_hint;
  QVariantList m_baskets;
  QVariantMap m_gain;
  QString m_mode, m_modeRules;
  double m_cardsCame = -1;  // into my hand
  int m_deck = 0, m_deadHands = 0, m_pile = 0, m_goal = 0;
  bool m_isClosed = false, m_hasTable = false, m_mayDraw = false, m_mayTakePile = false, m_mayLay = false,
       m_mayThrow = false, m_hasChosen = false, m_hasToLay = false, m_isBySuit = true, m_sortsByRankNext = true,
       m_showsOurs = true, m_hasNews = false, m_hasLooked = false, m_tellsMode = false,
       m_isTakenRaised = false;  // by itself, and I have chosen no card since
};

}  // namespace buraco
