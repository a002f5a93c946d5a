#pragma once
#include <array>
#include <span>
#include <vector>

#include "rules/chance.h"
#include "rules/videobingo.h"

// What the portal's machine deals, draws and pays, without messages and accounts.
namespace localportal::videobingo {

constexpr int Cards = 4, Rows = 3, Columns = 5, CellsOfCard = Rows * Columns;
constexpr int Numbers = Cards * CellsOfCard, Balls = 30, ExtraBalls = 10;
constexpr unsigned AllCards = (1u << Cards) - 1;

struct Pattern {
  const char* Name;
  int Pays;  // in bets of one card
  std::vector<std::pair<rules::videobingo::Place, rules::videobingo::Place>> Segments;
  bool IsBonus = false;
  rules::videobingo::Cells Cells = 0;
};
const std::vector<Pattern>& Patterns();

struct Filled {
  int Card;
  size_t Pattern;
};

// The picking game: what its sleeves hold, in bets of one card, in the order in which they are taken out, and how many
// are taken before the end.
struct Records {
  std::array<int, 7> Prizes;
  int Picks;
};

// One match. Its seeds, the cards in play and the numbers that the player chose are all of it.
class Round {
 public:
  enum class Offer { None, Paid, FirstFree, FirstLucky };

  Round(uint64_t cards, uint64_t draw, unsigned selected = AllCards);

  int NumberAt(int card, int cell) const { return m_numbers[size_t(card * CellsOfCard + cell)]; }
  bool IsDrawn(int number) const { return m_marked[At(number).Card] >> At(number).Cell & 1; }

  // The next ball: what falls from the drum, or a number that is still in it. Tells what it fills.
  std::span<const Filled> Draw(int number = 0);
  int Newest() const { return m_newest; }
  // What the drum would give from now on.
  std::vector<int> Rest(int balls) const;

  // Asked after the last of the thirty balls.
  Offer Offers() const;
  // What the next extra ball costs for a bet of so many chips on each card: what the numbers left bring on average, and
  // a tenth.
  int64_t Price(int64_t bet) const;
  // In bets, by number; a bonus counts what its game brings on average.
  std::array<int, Numbers + 1> Brings() const;
  int Best() const;

  // One cell of a card in play moves the bonus bar when its number comes.
  struct Place {
    size_t Card;
    int Cell;
  };
  Place Marked() const { return m_pivot; }
  bool HitsBar() const { return m_newest == NumberAt(int(m_pivot.Card), m_pivot.Cell); }
  size_t WheelStop() const { return m_wheel; }
  Records RecordsOf(int card) const;

  template <class Tell>  // card, cell, pattern
  void ForEachNear(Tell tell) const {
    for (int card = 0; card < Cards; ++card) {
      if (!(m_selected >> card & 1)) continue;
      for (size_t i = 0; i < Patterns().size(); ++i)
        if (const int cell = rules::videobingo::LastOf(Patterns()[i].Cells, m_marked[size_t(card)]); cell >= 0)
          tell(card, cell, i);
    }
  }

 private:
  Place At(int number) const {
    const int place = m_places[size_t(number)];
    return {size_t(place / CellsOfCard), place % CellsOfCard};
  }

  uint64_t m_draw;
  unsigned m_selected;
  std::array<uint8_t, Numbers> m_numbers;  // by card and cell
  std::array<uint8_t, Numbers + 1> m_places;
  std::array<rules::videobingo::Cells, Cards> m_marked = {};
  std::vector<uint8_t> m_drum;
  size_t m_next = 0;
  int m_newest = 0, m_drawn = 0;
  int m_luck;
  size_t m_wheel;
  Place m_pivot;
  std::vector<Filled> m_filled;
};

// Part of each stake goes into the bar; ten marked numbers bring the wheel.
class BonusBar {
 public:
  static constexpr int Size = 10;
  static constexpr std::array<int, 8> Quarters = {1, 4, 2, 6, 1, 4, 2, 12};  // of what lies in it

  int Filled = 0;
  int64_t Hundredths = 0;  // of a chip

  int64_t Chips() const { return Hundredths / 100; }
  void Take(int64_t stake) { Hundredths += 7 * stake; }
  // Whether it is full now.
  bool Hit() { return ++Filled >= Size; }
  int64_t Wins(size_t stop) const { return Hundredths * Quarters[stop] / 400; }
};

}  // namespace localportal::videobingo
