#include "rules/belote.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

namespace rules::belote {
namespace {

// Fours, from the best on: sevens and eights count nothing.
constexpr std::array<std::pair<int, Kind>, 6> Fours = {{{Jack, Kind::FourJacks},
                                                        {9, Kind::FourNines},
                                                        {Ace, Kind::FourAces},
                                                        {10, Kind::FourTens},
                                                        {King, Kind::FourKings},
                                                        {Queen, Kind::FourQueens}}};

// Higher is better, whatever the cards in a run.
int Class(Kind kind) {
  for (size_t i = 0; i < Fours.size(); ++i)
    if (Fours[i].second == kind) return 10 - int(i);
  return kind == Kind::RunOfFive ? 3 : kind == Kind::RunOfFour ? 2 : kind == Kind::RunOfThree ? 1 : 0;
}

}  // namespace

const Offer& Offered() {
  static const Offer offer{{{"players", {"1_VS_1", "1_VS_1_VS_1", "2_VS_2"}},
                            {"mode", {"BELOTE_CLASSICAL", "BELOTE_CLASSICAL_DECLARATIONS"}},
                            {"points", {"301", "501", "1001"}}},
                           UsualBets(),
                           UsualRanges()};
  return offer;
}
int SeatsOf(const Choice& choice) {
  const std::string& name = choice["players"];
  return name == "2_VS_2" ? 4 : name == "1_VS_1_VS_1" ? 3 : 2;
}
int PointsOf(const Choice& choice) { return std::atoi(choice["points"].c_str()); }
bool HasDeclarations(const Choice& choice) { return choice["mode"] == "BELOTE_CLASSICAL_DECLARATIONS"; }

Cards Deck() { return DeckOf(Ranks(7, Ace)); }

tricks::Ranking With(int trump) {
  return {{7, 8, 9, Jack, Queen, King, 10, Ace}, {7, 8, Queen, King, 10, Ace, 9, Jack}, trump};
}

int Worth(const Card& card, int trump) {
  switch (card.Rank) {
    case 9:
      return card.Suit == trump ? 14 : 0;
    case 10:
      return 10;
    case Jack:
      return card.Suit == trump ? 20 : 2;
    case Queen:
      return 3;
    case King:
      return 4;
    case Ace:
      return 11;
    default:
      return 0;
  }
}

Cards Playable(const Cards& hand, const Cards& trick, int trump, bool partnerHolds) {
  return tricks::Playable(hand, trick, With(trump), {.Rises = false, .TrumpsBelow = true}, partnerHolds);
}

int Worth(Kind kind) {
  switch (kind) {
    case Kind::None:
      return 0;
    case Kind::FourJacks:
      return 200;
    case Kind::FourNines:
      return 150;
    case Kind::RunOfFour:
      return 50;
    case Kind::RunOfThree:
      return 20;
    case Kind::Belote:  // the pair counts once, with its second card
      return 0;
    case Kind::Rebelote:
      return 20;
    default:
      return 100;
  }
}

std::vector<Declaration> DeclarationsIn(const Cards& hand) {
  std::vector<Declaration> all;
  Cards rest = hand;
  for (const auto& [rank, kind] : Fours) {
    Cards four;
    for (int suit = 1; suit <= 4; ++suit) four.push_back({rank, suit});
    if (TakeOut(rest, four)) all.push_back({kind, four});
  }
  for (int suit = 1; suit <= 4; ++suit) {
    Cards run;
    for (int rank = Ace; rank >= 6; --rank) {  // 6 ends the last one
      if (std::count(rest.begin(), rest.end(), Card{rank, suit})) {
        run.push_back({rank, suit});
        if (run.size() < 5) continue;
      }
      // A run of six or seven is one of five; all eight cards are two.
      if (run.size() >= 3)
        all.push_back({run.size() == 5 ? Kind::RunOfFive : run.size() == 4 ? Kind::RunOfFour : Kind::RunOfThree, run});
      run.clear();
    }
  }
  return all;
}

bool IsBetter(const Declaration& one, const Declaration& other, int trump) {
  const auto rank = [trump](const Declaration& declaration) {
    const Card top = declaration.Of.empty() ? Card() : declaration.Of.front();
    return std::tuple(Class(declaration.Kind), top.Rank, top.Suit == trump);
  };
  return rank(one) > rank(other);
}

Count CountRound(const std::vector<Made>& sides, int taker) {
  Count count;
  for (const auto& side : sides) count.Points.push_back(side.Points());
  const auto best = [&] {  // of the others
    int found = -1;
    for (int side = 0; side < int(sides.size()); ++side)
      if (side != taker && (found < 0 || count.Points[size_t(side)] > count.Points[size_t(found)])) found = side;
    return found;
  };
  int& own = count.Points[size_t(taker)];
  const int rival = best();
  count.Winner = own > count.Points[size_t(rival)] ? taker : rival;
  if (count.Winner == taker) return count;
  const int lost = std::exchange(own, 0);
  if (lost == count.Points[size_t(rival)]) {
    count.Held = lost;
    return count;
  }
  const int others = int(sides.size()) - 1;
  for (int side = 0; side < int(sides.size()); ++side)
    if (side != taker) count.Points[size_t(side)] += lost / others;
  count.Points[size_t(rival)] += lost % others;
  return count;
}

}  // namespace rules::belote
