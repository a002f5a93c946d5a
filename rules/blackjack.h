#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "rules/chance.h"

namespace rules::blackjack {

constexpr int Decks = 6;
constexpr size_t MostHands = 4;  // after splits

struct Card {
  int Rank = 0, Suit = 0;  // 1 (ace) to 13; 0 spades, 1 hearts, 2 diamonds, 3 clubs
};

// An ace counts 1, or 11 if that doesn't go over 21.
struct Totals {
  int Least = 0, Best = 0;
  bool IsSoft() const { return Best != Least; }
};
Totals TotalsOf(const std::vector<Card>& cards);
// Whether whoever isn't there takes another card, since it can do no harm: none busts the hand, and below 17 all totals
// are worth the same. Otherwise they stand.
constexpr bool IsCardHarmless(const Totals& totals) { return totals.Least <= 11 && totals.Best < 17; }

enum class Move : char {
  Hit = 'H',
  Stand = 'S',
  Double = 'D',
  Split = 'P',
  Surrender = 'R',
  Insure = 'I',
  Refuse = 'N',  // the insurance
};
constexpr Move Moves[] = {Move::Hit,       Move::Stand,  Move::Double, Move::Split,
                          Move::Surrender, Move::Insure, Move::Refuse};

enum class Result { Open, Win, Push, Lose, Surrendered };

struct Hand {
  std::vector<Card> Cards;
  bool IsDoubled = false, IsSplit = false;
  bool IsDone = false;  // takes no more cards
  Result Ends = Result::Open;

  bool IsBlackjack() const { return !IsSplit && Cards.size() == 2 && TotalsOf(Cards).Best == 21; }
};

// One player against the house: its seed and what the player did are all of it. The house stands on every 17.
class Round {
 public:
  explicit Round(uint64_t seed, std::string_view moves = {});

  bool May(Move move) const;
  void Do(Move move);  // one that may be done

  bool IsOver() const { return m_isOver; }
  bool IsInsured() const { return m_isInsured; }
  size_t InPlay() const { return m_inPlay; }
  const std::vector<Hand>& Mine() const { return m_mine; }
  // The second card lies face down until all is over.
  const std::vector<Card>& House() const { return m_house; }

  // In chips, for a first stake of so many. The insurance belongs to the first hand.
  static int64_t Insurance(int64_t bet) { return bet / 2; }
  int64_t Staked(int64_t bet) const;
  int64_t Pays(size_t hand, int64_t bet) const;  // all that comes back

 private:
  Card Next();
  Hand& Active() { return m_mine[m_inPlay]; }
  void LookAtHidden();
  void GoOn();
  void Settle();

  Chance m_chance;
  std::vector<uint16_t> m_shoe;
  std::vector<Hand> m_mine;
  std::vector<Card> m_house;
  size_t m_inPlay = 0;
  bool m_isOver = false, m_isInsured = false, m_offersInsurance = false;
};

}  // namespace rules::blackjack
