/*
 * Says which tiles a hand may lay and how each one lies in the chain. The chain is read from left
 * to right, so its open ends are the first tile's First and the last tile's Second. MovesOf
 * compares a hand with these ends and has LaidTo turn what fits. That holds only while tiles join
 * the chain as LaidTo turned them.
 */
#include "rules/dominoes.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "rules/noted.h"

namespace rules::dominoes {

namespace {
const Notes modes("dominoes", "mode",
                  {{"1_VS_1", "OneVsOne"}, {"2_VS_2", "TwoVsTwo"}, {"1_VS_1_VS_1_VS_1", "ThreeOrMore"}});
}  // namespace

const Offer& Offered() {
  static const Offer offer{
      {{"mode", {"1_VS_1", "2_VS_2", "1_VS_1_VS_1_VS_1"}}, {"points", {"50", "100", "150", "200"}}},
      UsualBets(),
      UsualRanges()};
  return offer;
}
Mode ModeOf(const Choice& choice) {
  const std::string& name = choice["mode"];
  // A name that is neither of the first two counts as ThreeOrMore.
  return name == "1_VS_1" ? Mode::OneVsOne : name == "2_VS_2" ? Mode::TwoVsTwo : Mode::ThreeOrMore;
}
int PointsOf(const Choice& choice) { return std::atoi(choice["points"].c_str()); }

std::vector<int> TurnOrder(Mode mode) {
  if (mode == Mode::OneVsOne) return {0, 1};
  // SideOf pairs positions 0 with 1 and 2 with 3, so this order lets the sides alternate.
  return mode == Mode::TwoVsTwo ? std::vector{0, 2, 1, 3} : std::vector{0, 1, 2, 3};
}

Tiles All() {
  Tiles all;
  // Starting at first gives each tile once: 7 + 6 + … + 1 = 28.
  for (int first = 0; first <= 6; ++first)
    for (int second = first; second <= 6; ++second) all.push_back({first, second});
  return all;
}

int Pips(const Tiles& tiles) {
  return std::accumulate(tiles.begin(), tiles.end(), 0, [](int sum, const Tile& tile) { return sum + tile.Pips(); });
}

const Tile& Opening(const Tiles& hand) {
  // False sorts before true, so 1-1 beats 5-6. The hand must not be empty, and the reference
  // points into it.
  return *std::max_element(hand.begin(), hand.end(), [](const Tile& one, const Tile& other) {
    return std::pair(one.IsDouble(), one.Pips()) < std::pair(other.IsDouble(), other.Pips());
  });
}

Tile LaidTo(const Tiles& chain, const Tile& tile, bool isRight) {
  if (chain.empty()) return tile;
  // A tile that fits neither way is turned as well, so callers check first.
  const bool fits = isRight ? tile.First == chain.back().Second : tile.Second == chain.front().First;
  return fits ? tile : tile.Turned();
}

std::vector<Laying> MovesOf(const Tiles& hand, const Tiles& chain, bool opens) {
  std::vector<Laying> moves;
  if (hand.empty()) return moves;
  if (chain.empty()) {
    if (opens) return {{Opening(hand)}};
    for (const auto& tile : hand) moves.push_back({tile});
    return moves;
  }
  const int left = chain.front().First, right = chain.back().Second;
  for (const auto& tile : hand) {
    // One tile can give two moves, one for each end.
    if (tile.First == left || tile.Second == left) moves.push_back({LaidTo(chain, tile, false), false});
    if (tile.First == right || tile.Second == right) moves.push_back({LaidTo(chain, tile, true), true});
  }
  return moves;
}

}  // namespace rules::dominoes
