#pragma once
#include <QtQml/qqmlregistration.h>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/routine.h"
#include "tables/pieces/card_faces.h"
#include "tables/pieces/pieces.h"
#include "tables/tricks/trick_state.h"

namespace tables {

// The cards of a trick game on the screen: my fan, the trick in a cross and its way to whoever won it. A game says how
// it lays what it has beside them. TrickTable.qml shows all of it.
class TrickCards : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The controller of a trick game has them")
  Q_PROPERTY(tables::Pieces* pieces READ Shown CONSTANT)
  Q_PROPERTY(QVariantList worths MEMBER m_worths NOTIFY changed)  // of the cards in the trick: {x, y, worth}
  Q_PROPERTY(QStringList last MEMBER m_last NOTIFY changed)       // the trick before, as pictures
  Q_PROPERTY(bool isAsked MEMBER m_isAsked NOTIFY changed)        // a card of mine is waited for
  Q_PROPERTY(bool mayPlay MEMBER m_mayPlay NOTIFY changed)        // the chosen one

 public:
  struct Style {
    std::function<std::string(const rules::Card&)> PictureOf;  // "9-heart"
    Place Deck{.X = 960, .Y = 484, .Width = 150};
    double DealAfter = 0.3, Deal = 0.5;  // seconds until a dealt card sets out, and on its way
    double Play = 0.3;
    double Rest = 1.2, Sweep = 0.5;  // a won trick is looked at, then it flies
    bool PlaysAtOnce = false;        // a tap plays; else it chooses, and a tap on the cloth plays
    bool ShowsBacks = false;         // the others hold small fans; else their seats tell how many cards they have
    bool SpinsOff = false;           // a won trick leaves the table on its winner's side; else it flies to their face
  };
  // A card that the game lays itself: the proposed trump, the one under the stock.
  struct Beside {
    rules::Card Is;
    Look Looks;
    int Seat = 0;  // whose card it was before, if nobody knew it
  };

  explicit TrickCards(Style style);
  ~TrickCards() override { EndLife(); }

  // What the player wants; `MayPlay` is asked before.
  std::function<bool(const rules::Card&)> MayPlay;
  std::function<void(const rules::Card&)> Played, Refused, TouchedBeside;
  bool IsHandClosed = false;  // my cards lie face down until all are dealt, then they open from left to right

  void Show(const TrickState& state, rules::Cards hand, std::vector<Beside> beside, bool isFresh);
  // How long a trick is looked at, if the portal says so.
  void LieFor(double seconds) { m_style.Rest = seconds; }
  // For a tap on the cloth and for the button.
  void PlayChosen();
  bool MayPlayChosen() const { return m_mayPlay; }
  // The portal has refused the card: it returns to the hand.
  void TakeBack();
  // Cards of a hand come to the middle for all to see, and return.
  engine::Routine Present(rules::Cards cards, int seat);

  Pieces* Shown() { return &m_pieces; }
  QString PictureOf(const rules::Card& card) const { return QString::fromStdString(m_style.PictureOf(card)); }
  QStringList PicturesOf(const rules::Cards& cards) const;

 Q_SIGNALS:
  void changed();

 private:
  // Piles of one seat have the same last digit, so that a rival's card is one of their backs.
  enum Pile { Deck = 0, Hand = 10, Trick = 20, Won = 30, Aside = 40, Middle = 50 };

  void ShowAgain() { Show(TrickState(m_state), m_hand, m_beside, false); }
  bool IsLastCard() const { return !m_style.PlaysAtOnce && m_hand.size() == 1; }  // there is no choice
  void Touch(int item);
  void Drop(int item, QPointF at);
  void Play(const rules::Card& card);
  void Update();
  Look LookOf(const Spot& spot) const;
  engine::Routine Collect();

  Style m_style;
  Pieces m_pieces;
  TrickState m_state;  // as it was shown last
  rules::Cards m_hand;
  std::vector<Beside> m_beside;
  std::vector<std::pair<rules::Card, int>> m_won;  // in this round, and by which seat
  std::optional<rules::Card> m_chosen;
  std::optional<rules::Card> m_laid;  // played, but not yet confirmed
  rules::Cards m_presented;
  int m_presenter = 0, m_presentations = 0;
  double m_dealtAt = -1, m_openedAt = -1;
  engine::Latest m_resting;  // a won trick is looked at before it goes
  bool m_isResting = false;
  bool m_wasHandClosed = false;
  QVariantList m_worths;
  QStringList m_last;
  bool m_isAsked = false, m_mayPlay = false;
};

}  // namespace tables
