#include "rules/tute.h"

#include <algorithm>
#include <cstdlib>

#include "rules/noted.h"

namespace rules::tute {

namespace {
const Notes modes(
    "tute", "mode",
    {{"1_VS_1", "_1Vs1"}, {"1_VS_1_VS_1", "_1Vs1Vs1"}, {"1_VS_1_VS_1_VS_1", "_1Vs1Vs1Vs1"}, {"2_VS_2", "_2Vs2"}});
}  // namespace

const Offer& Offered() {
  static const Offer offer{
      {{"mode", {"1_VS_1", "1_VS_1_VS_1", "1_VS_1_VS_1_VS_1", "2_VS_2"}}, {"rounds", {"1", "2", "3"}}},
      UsualBets(),
      UsualRanges()};
  return offer;
}
const char* NameOf(Mode mode) {
  switch (mode) {
    case Mode::Three:
      return "1_VS_1_VS_1";
    case Mode::Four:
      return "1_VS_1_VS_1_VS_1";
    case Mode::Pairs:
      return "2_VS_2";
    default:
      return "1_VS_1";
  }
}
Mode ModeOf(const Choice& choice) {
  for (const Mode mode : {Mode::Three, Mode::Four, Mode::Pairs})
    if (choice["mode"] == NameOf(mode)) return mode;
  return Mode::OneVsOne;
}
int RoundsOf(const Choice& choice) { return std::atoi(choice["rounds"].c_str()); }
int SeatsOf(Mode mode) { return mode == Mode::OneVsOne ? 2 : mode == Mode::Three ? 3 : 4; }

Cards Deck(Mode mode) { return DeckOf(mode == Mode::Three ? Ranks(1, King, {2, 8, 9}) : Ranks(1, King, {8, 9})); }
int HandSize(Mode mode) { return mode == Mode::OneVsOne ? 8 : mode == Mode::Three ? 12 : 10; }

tricks::Ranking With(int trump) {
  const std::vector<int> ranks = {2, 4, 5, 6, 7, Jack, Horse, King, 3, 1};
  return {ranks, ranks, trump};
}

int Worth(const Card& card) {
  switch (card.Rank) {
    case 1:
      return 11;
    case 3:
      return 10;
    case King:
      return 4;
    case Horse:
      return 3;
    case Jack:
      return 2;
    default:
      return 0;
  }
}

Cards Playable(const Cards& hand, const Cards& trick, int trump, bool hasStock) {
  return hasStock ? hand : tricks::Playable(hand, trick, With(trump), {.Rises = true, .TrumpsBelow = false});
}

std::vector<int> SongsIn(const Cards& hand) {
  std::vector<int> suits;
  for (int suit = 1; suit <= 4; ++suit) {
    Cards rest = hand;
    if (TakeOut(rest, {{Horse, suit}, {King, suit}})) suits.push_back(suit);
  }
  return suits;
}

Cards TuteIn(const Cards& hand) {
  for (const int rank : {King, Horse}) {
    Cards four, rest = hand;
    for (int suit = 1; suit <= 4; ++suit) four.push_back({rank, suit});
    if (TakeOut(rest, four)) return four;
  }
  return {};
}

Card ChangeFor(const Card& upturned) {
  if (!upturned || upturned.Rank == 2) return {};
  const bool isHigh = upturned.Rank == 1 || upturned.Rank == 3 || upturned.Rank >= Jack;
  return {isHigh ? 7 : 2, upturned.Suit};
}

}  // namespace rules::tute
