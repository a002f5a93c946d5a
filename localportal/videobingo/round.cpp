/*
 * Works out a whole match from two seeds. The first fixes which number lies in which cell; the
 * second fixes the drum, the offer's luck, the wheel, the bar's cell and the picking prizes. The
 * same seeds, cards in play and chosen numbers therefore give the same match again. Drawing marks
 * cells, and offers, prices and near misses are read from those marks, so their answers depend on
 * how many balls came before.
 */
#include "localportal/videobingo/round.h"

#include <algorithm>
#include <numeric>

namespace localportal::videobingo {

namespace shapes = rules::videobingo;

// Forty is the mean of the picking game: its seven prizes add up to 70, so 10 apiece, and one to
// seven picks make four on average.
constexpr int RecordsBring = 40, BigChance = 20;  // in bets of one card

const std::vector<Pattern>& Patterns() {
  static const std::vector<Pattern> patterns = [] {
    const auto line = [](uint32_t row) { return std::pair(shapes::Place{row, 0}, shapes::Place{row, Columns - 1}); };
    const auto corner = [](uint32_t row, uint32_t column) {
      return std::pair(shapes::Place{row, column}, shapes::Place{row, column});
    };
    const auto run = [](shapes::Place from, shapes::Place to) { return std::pair(from, to); };
    std::vector<Pattern> all = {
        {"Corners", 2, {corner(0, 0), corner(0, 4), corner(2, 0), corner(2, 4)}},
        {"Line1", 3, {line(0)}},
        {"Line2", 3, {line(1)}},
        {"Line3", 3, {line(2)}},
        {"V", 5, {run({0, 0}, {2, 2}), run({2, 2}, {0, 4})}},
        {"Roof", 5, {run({2, 0}, {0, 2}), run({0, 2}, {2, 4})}},
        {"Bonus", 20, {run({0, 0}, {2, 2}), run({2, 2}, {0, 4}), run({2, 0}, {0, 2}), run({0, 2}, {2, 4})}, true},
        {"TwoLines12", 60, {line(0), line(1)}},
        {"TwoLines13", 60, {line(0), line(2)}},
        {"TwoLines23", 60, {line(1), line(2)}},
        {"Frame", 300, {line(0), run({0, 4}, {2, 4}), line(2), run({0, 0}, {2, 0})}},
        {"Bingo", 1500, {line(0), line(1), line(2)}},
    };
    for (auto& pattern : all)
      for (const auto& [from, to] : pattern.Segments) pattern.Cells |= shapes::Between(from, to, Rows, Columns);
    return all;
  }();
  return patterns;
}

Round::Round(uint64_t cards, uint64_t draw, unsigned selected) : m_draw(draw), m_selected(selected) {
  rules::Chance dealer(cards);
  // A column holds 12 numbers, 1 to 12 in the first and 49 to 60 in the last. Each of the four
  // cards takes three, so a number lies on exactly one card and m_places can be the inverse of
  // m_numbers.
  std::vector<uint8_t> column(Numbers / Columns);
  for (int at = 0; at < Columns; ++at) {
    std::iota(column.begin(), column.end(), uint8_t(1 + at * int(column.size())));
    dealer.Shuffle(column);
    for (int card = 0; card < Cards; ++card) {
      const auto mine = column.begin() + card * Rows;
      std::sort(mine, mine + Rows);
      for (int row = 0; row < Rows; ++row) {
        const int place = card * CellsOfCard + row * Columns + at;
        m_numbers[size_t(place)] = mine[row];
        m_places[mine[row]] = uint8_t(place);
      }
    }
  }
  // The order of the calls on this generator is part of what a seed means; changing it would
  // change matches that are already stored.
  rules::Chance chance(draw);
  m_drum.resize(Numbers);
  std::iota(m_drum.begin(), m_drum.end(), uint8_t(1));
  chance.Shuffle(m_drum);
  m_luck = chance.Below(40);
  m_wheel = size_t(chance.Below(int(BonusBar::Quarters.size())));
  // Drawn last, because the retries depend on the cards in play and must not shift the drum or the
  // wheel. Without the test of m_selected alone, a round with no card in play would loop forever.
  do {
    m_pivot = {size_t(chance.Below(Cards)), chance.Below(CellsOfCard)};
  } while (!(m_selected >> m_pivot.Card & 1) && m_selected);
}

std::span<const Filled> Round::Draw(int number) {
  // A ball chosen earlier still lies in the drum and is skipped here. m_next stays on the ball
  // taken now; the next call passes it because it is marked by then.
  if (!number) {
    while (IsDrawn(m_drum[m_next])) ++m_next;
    number = m_drum[m_next];
  }
  m_newest = number;
  ++m_drawn;
  const auto at = At(number);
  auto& marked = m_marked[at.Card];
  const auto before = marked;
  marked |= shapes::Cells(1) << at.Cell;
  // The span returned points into m_filled, so it holds only until the next call.
  m_filled.clear();
  if (m_selected >> at.Card & 1)
    for (size_t i = 0; i < Patterns().size(); ++i)
      if (const auto cells = Patterns()[i].Cells; !(cells & ~marked) && (cells & ~before))
        m_filled.push_back({int(at.Card), i});
  return m_filled;
}

std::vector<int> Round::Rest(int balls) const {
  std::vector<int> rest;
  for (size_t i = m_next; i < m_drum.size() && int(rest.size()) < balls; ++i)
    if (!IsDrawn(m_drum[i])) rest.push_back(m_drum[i]);
  return rest;
}

std::array<int, Numbers + 1> Round::Brings() const {
  std::array<int, Numbers + 1> brings = {};
  ForEachNear([&](int card, int cell, size_t pattern) {
    const auto& near = Patterns()[pattern];
    brings[size_t(NumberAt(card, cell))] += near.Pays + (near.IsBonus ? RecordsBring : 0);
  });
  return brings;
}

int Round::Best() const {
  const auto brings = Brings();
  const auto best = std::ranges::max_element(brings);
  return *best ? int(best - brings.begin()) : Rest(1)[0];
}

Round::Offer Round::Offers() const {
  // With a big chance, 0, 10, 20 and 30 of the forty values of m_luck make the first ball free;
  // without one, only 0 makes it lucky.
  if (std::ranges::max(Brings()) >= BigChance) return m_luck % 10 ? Offer::Paid : Offer::FirstFree;
  return m_luck ? Offer::None : Offer::FirstLucky;
}

int64_t Round::Price(int64_t bet) const {
  const auto brings = Brings();
  const int64_t left = Numbers - m_drawn, all = std::accumulate(brings.begin(), brings.end(), int64_t(0));
  // Adding half the divisor rounds to the nearest chip: 30 numbers left that bring 63 bets
  // together cost (63 * 5 * 11 + 150) / 300 = 12 at a bet of 5.
  return std::max<int64_t>(1, (all * bet * 11 + 5 * left) / (10 * left));
}

Records Round::RecordsOf(int card) const {
  // A generator of its own for each card, so that asking again gives the same prizes and disturbs
  // no other draw.
  rules::Chance chance(m_draw ^ uint64_t(card + 1));
  std::vector<int> prizes = {2, 4, 5, 8, 10, 16, 25};
  chance.Shuffle(prizes);
  Records records;
  std::ranges::copy(prizes, records.Prizes.begin());
  records.Picks = 1 + chance.Below(int(prizes.size()));
  return records;
}

}  // namespace localportal::videobingo
