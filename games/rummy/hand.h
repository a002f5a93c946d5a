#pragma once
#include <set>
#include <vector>

#include "rules/rummy.h"

namespace rummy {

// My cards as I look at them: in what order, which would make a meld, and which are raised.
class Hand {
 public:
  struct Card {
    rules::Card Is;
    int Ribbon = -1;  // 0, 1 or 2: cards of one ribbon make a meld
    bool IsRaised = false;
    bool IsNew = false;  // just drawn
    bool operator==(const Card&) const = default;
  };

  // What lies there now. Cards that have gone take their marks along.
  void Hold(const rules::Cards& cards) { Hold(cards, rules::rummy::MeldsIn(cards)); }
  void Hold(const rules::Cards& cards, const std::vector<rules::Cards>& melds);  // that can be made of them
  const std::vector<Card>& Shown() const { return m_shown; }
  rules::Cards Raised() const;

  bool IsBySuit() const { return m_isBySuit; }
  void Sort(bool bySuit);

  // The first tap raises a card and all of its ribbon; the second leaves it alone raised; the third lowers it.
  void Tap(const rules::Card& card);
  // A dragged card comes along with those that are raised.
  void Raise(const rules::Card& card);
  void LowerAll();

 private:
  void Arrange();
  std::vector<rules::Cards> Suggested() const;

  rules::Cards m_cards;
  std::vector<rules::Cards> m_melds;
  rules::Card m_drawn;
  std::vector<Card> m_shown;
  std::set<rules::Card> m_raised, m_together;  // raised, and raised with their ribbon
  bool m_isBySuit = true;
};

}  // namespace rummy
