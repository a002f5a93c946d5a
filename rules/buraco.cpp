#include "rules/buraco.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <cstdlib>
#include <numeric>
#include <set>

namespace rules::buraco {

const char* const SuitNames[6] = {"red", "♥", "♣", "♦", "♠", "black"};

namespace {

constexpr int LongestRun = 14;  // from ace to ace

// The run that these cards make if the one at `wild` stands for another; -1: none does.
std::optional<Meld> RunOf(const Cards& cards, int wild) {
  uint32_t taken = 0;  // a bit for each place: 1 is the low ace, 14 the high one
  int suit = 0, aces = 0;
  for (int i = 0; i < int(cards.size()); ++i) {
    const Card& card = cards[size_t(i)];
    if (i == wild) continue;
    if (card.Rank == Joker || (suit && card.Suit != suit)) return std::nullopt;
    suit = card.Suit;
    const uint32_t place = card.Rank == Ace ? 0 : 1u << card.Rank;
    if (taken & place) return std::nullopt;
    taken |= place;
    aces += card.Rank == Ace;
  }
  if (aces > 2) return std::nullopt;
  constexpr uint32_t low = 1u << 1, high = 1u << Ace;
  const std::array<uint32_t, 2> ends = {aces == 0 ? 0 : aces == 1 ? high : low | high, aces == 1 ? low : 0};
  for (size_t way = 0; way < (aces == 1 ? 2u : 1u); ++way) {
    const uint32_t places = taken | ends[way];
    int first = std::countr_zero(places), last = int(std::bit_width(places)) - 1;
    const int gaps = last - first + 1 - std::popcount(places);
    if (gaps > (wild >= 0 ? 1 : 0)) continue;
    if (wild >= 0 && gaps == 0) {
      if (last < Ace)
        ++last;
      else if (first > 1)
        --first;
      else
        continue;
    }
    Meld meld{.IsRun = true, .IsDirty = wild >= 0};
    meld.Lies.reserve(cards.size());
    for (int place = first; place <= last; ++place)
      meld.Lies.push_back(places >> place & 1 ? Card{place == 1 ? Ace : place, suit} : cards[size_t(wild)]);
    return meld;
  }
  return std::nullopt;
}

std::optional<Meld> SetOf(Cards cards) {
  std::sort(cards.begin(), cards.end(), [](const Card& one, const Card& other) {
    return std::pair(IsWild(one), one) < std::pair(IsWild(other), other);
  });
  const auto wild = std::count_if(cards.begin(), cards.end(), IsWild);
  for (size_t i = 0; i + size_t(wild) < cards.size(); ++i)
    if (cards[i].Rank != cards[0].Rank) return std::nullopt;
  if (wild > 1) return std::nullopt;
  return Meld{.Lies = cards, .IsRun = false, .IsDirty = wild == 1};
}

// Each collects what may be worth laying; Board::Lay judges it.
void AddRuns(const Cards& hand, int suit, std::set<Cards>& found) {
  const auto has = [&](int rank) { return std::count(hand.begin(), hand.end(), Card{rank, suit}); };
  for (int first = 1; first <= Ace - 2; ++first) {
    Cards run;
    int missing = 0;
    for (int place = first; place <= Ace && missing < 2; ++place) {
      const int rank = place == 1 ? Ace : place;
      if (has(rank) > (place == Ace && first == 1 ? 1 : 0))
        run.push_back({rank, suit});
      else
        ++missing;
      if (missing == 0 && run.size() >= 3) found.insert(run);
      if (missing == 1 && run.size() >= 2)
        for (const auto& card : hand)
          if (IsWild(card) && std::count(run.begin(), run.end(), card) < std::count(hand.begin(), hand.end(), card)) {
            Cards filled = run;
            filled.push_back(card);
            found.insert(filled);
            break;
          }
    }
  }
}
void AddSets(const Cards& hand, int rank, std::set<Cards>& found) {
  Cards set;
  std::copy_if(hand.begin(), hand.end(), std::back_inserter(set), [&](const Card& card) { return card.Rank == rank; });
  if (set.size() >= 3) found.insert(set);
  const auto wild = std::find_if(hand.begin(), hand.end(), IsWild);
  if (set.size() < 2 || wild == hand.end()) return;
  set.push_back(*wild);
  found.insert(set);
}

// `with`, and all of `like` that can then be laid onto a meld one after the other.
Cards Following(const Meld& meld, Cards like, const Cards& with, bool hasSets) {
  Cards lies = meld.Lies, many = with;
  lies.insert(lies.end(), with.begin(), with.end());
  for (size_t i = 0; i < like.size();) {
    lies.push_back(like[i]);
    if (!MeldOf(lies, hasSets)) {
      lies.pop_back();
      ++i;
      continue;
    }
    many.push_back(like[i]);
    like.erase(like.begin() + std::ptrdiff_t(i));
    i = 0;
  }
  return many;
}

}  // namespace

const Offer& Offered() {
  static const Offer offer{{{"players", {"1_VS_1", "2_VS_2"}},
                            {"mode",
                             {"BURACO_MODE_OPEN", "BURACO_MODE_OPENDIRTY", "BURACO_MODE_CLOSED", "BURACO_MODE_NTCR",
                              "BURACO_MODE_DIRTYCLOSED"}},
                            {"points", {"EXPRESS", "2000", "3000"}}},
                           UsualBets(),
                           UsualRanges()};
  return offer;
}
const char* NameOf(Mode mode) {
  switch (mode) {
    case Mode::OpenDirty:
      return "BURACO_MODE_OPENDIRTY";
    case Mode::Closed:
      return "BURACO_MODE_CLOSED";
    case Mode::Ntcr:
      return "BURACO_MODE_NTCR";
    case Mode::DirtyClosed:
      return "BURACO_MODE_DIRTYCLOSED";
    default:
      return "BURACO_MODE_OPEN";
  }
}
Mode ModeOf(const Choice& choice) {
  for (const Mode mode : {Mode::OpenDirty, Mode::Closed, Mode::Ntcr, Mode::DirtyClosed})
    if (choice["mode"] == NameOf(mode)) return mode;
  return Mode::Open;
}
int SeatsOf(const Choice& choice) { return choice["players"] == "1_VS_1" ? 2 : 4; }
int PointsOf(const Choice& choice) { return std::atoi(choice["points"].c_str()); }

bool IsClosed(Mode mode) { return mode == Mode::Closed || mode == Mode::Ntcr || mode == Mode::DirtyClosed; }
bool HasSets(Mode mode) { return mode != Mode::Open && mode != Mode::Ntcr; }
bool NeedsCleanBasket(Mode mode) { return mode != Mode::OpenDirty && mode != Mode::DirtyClosed; }

int SideOf(int seat, int seats) { return seats == 2 ? seat : seat / 2; }
std::vector<int> TurnOrder(int seats) { return seats == 2 ? std::vector{0, 1} : std::vector{0, 2, 1, 3}; }

Cards Deck() {
  Cards deck = DeckOf(Ranks(2, Ace));
  deck.push_back({Joker, 0});
  deck.push_back({Joker, 5});
  const Cards other = deck;
  deck.insert(deck.end(), other.begin(), other.end());
  return deck;
}

int Worth(const Card& card) {
  if (card.Rank == Joker) return 20;
  if (card.Rank == Ace) return 15;
  return card.Rank >= 3 && card.Rank <= 7 ? 5 : 10;
}
int Worth(const Cards& cards) {
  return std::accumulate(cards.begin(), cards.end(), 0, [](int sum, const Card& card) { return sum + Worth(card); });
}

Basket Meld::Is() const {
  if (Lies.size() < BasketSize) return Basket::None;
  if (IsDirty) return Basket::Dirty;
  if (IsRun && Lies.size() == LongestRun) return Basket::AceToAce;
  return IsRun && Lies.size() == LongestRun - 1 ? Basket::Royal : Basket::Clean;
}
int Meld::ForBasket() const {
  static constexpr int points[] = {0, 100, 200, 500, 1000};
  return points[int(Is())];
}

std::optional<Meld> MeldOf(const Cards& cards, bool hasSets) {
  if (cards.size() < 3) return std::nullopt;
  // A two in its own place is not wild, so the clean run is tried first.
  if (const auto run = RunOf(cards, -1)) return run;
  for (int i = 0; i < int(cards.size()); ++i)
    if (IsWild(cards[size_t(i)]))
      if (const auto run = RunOf(cards, i)) return run;
  return hasSets ? SetOf(cards) : std::nullopt;
}

bool Board::MayGoOut() const {
  return std::any_of(Melds.begin(), Melds.end(), [this](const Meld& meld) { return LetsGoOut(meld); });
}
bool Board::LetsGoOut(const Meld& meld) const {
  return meld.Is() > (NeedsCleanBasket(Plays) ? Basket::Dirty : Basket::None);
}

std::optional<Meld> Board::Lay(const Cards& cards, int onto, size_t held) const {
  if (cards.empty() || cards.size() > held || onto >= int(Melds.size())) return std::nullopt;
  Cards all = cards;
  if (onto >= 0) all.insert(all.end(), Melds[size_t(onto)].Lies.begin(), Melds[size_t(onto)].Lies.end());
  auto made = MeldOf(all, HasSets(Plays));
  if (!made) return std::nullopt;
  if (onto >= 0) made->Id = Melds[size_t(onto)].Id;
  if (held - cards.size() >= 2 || MayTakeDeadHand || LetsGoOut(*made)) return made;
  for (int other = 0; other < int(Melds.size()); ++other)
    if (other != onto && LetsGoOut(Melds[size_t(other)])) return made;
  return std::nullopt;
}

std::vector<Laying> LayingsOf(const Cards& hand, const Board& board) {
  std::vector<Laying> all;
  const auto add = [&](const Cards& cards, int onto) {
    const auto made = board.Lay(cards, onto, hand.size());
    if (made) all.push_back({cards, onto, *made});
    return made.has_value();
  };
  std::set<Cards> found;
  for (int suit = 1; suit <= 4; ++suit) AddRuns(hand, suit, found);
  for (int rank = 3; rank <= Ace && HasSets(board.Plays); ++rank) AddSets(hand, rank, found);
  for (const auto& cards : found) add(cards, -1);

  const std::set<Card> faces(hand.begin(), hand.end());
  const auto wild = std::find_if(faces.begin(), faces.end(), IsWild);
  for (int onto = 0; onto < int(board.Melds.size()); ++onto) {
    const Meld& meld = board.Melds[size_t(onto)];
    const auto one = std::find_if_not(meld.Lies.begin(), meld.Lies.end(), IsWild);  // none: any card may go there
    const auto isLike = [&](const Card& card) {
      return one == meld.Lies.end() || (meld.IsRun ? card.Suit == one->Suit : card.Rank == one->Rank);
    };
    for (const auto& card : faces)
      if (IsWild(card) || isLike(card)) add({card}, onto);
    // All that follow one another, and those beyond a gap that a wild card fills.
    Cards like;
    std::copy_if(hand.begin(), hand.end(), std::back_inserter(like),
                 [&](const Card& card) { return !IsWild(card) && isLike(card); });
    const Cards many = Following(meld, like, {}, HasSets(board.Plays));
    if (many.size() > 1) add(many, onto);
    if (wild == faces.end() || meld.IsDirty || many.size() == like.size()) continue;
    const Cards beyond = Following(meld, like, {*wild}, HasSets(board.Plays));
    if (beyond.size() > many.size() + 1) add(beyond, onto);
  }
  return all;
}

bool Fits(const Card& top, Cards hand, Board board) {
  hand.push_back(top);
  board.MayTakeDeadHand = true;  // whether it may be laid is asked later
  const auto all = LayingsOf(hand, board);
  return std::any_of(all.begin(), all.end(), [&](const Laying& one) {
    return std::find(one.Takes.begin(), one.Takes.end(), top) != one.Takes.end();
  });
}

}  // namespace rules::buraco
