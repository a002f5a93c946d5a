#include "tables/pieces/draw_poker.h"

#include <QtCore/QLoggingCategory>
#include <algorithm>

#include "shell/texts/text_table.h"
#include "tables/pieces/card_faces.h"

namespace tables {

using namespace quillongames::api::jokerpoker;
using rules::drawpoker::Pays, rules::drawpoker::Prize;
using shell::operator""_text;

namespace {

constexpr size_t HandSize = 5;
constexpr int64_t MostBet = 1'000'000'000'000;  // more would be no stake, but a fault

Q_LOGGING_CATEGORY(jokerPoker, "JokerPoker")

Prize PrizeOf(PlayType type) {
  switch (type) {
    case PLAY_TYPE_HIGH_PAIR:
      return Prize::Pair;
    case PLAY_TYPE_TWO_PAIRS:
      return Prize::TwoPairs;
    case PLAY_TYPE_THREE_OF_A_KIND:
      return Prize::Three;
    case PLAY_TYPE_STRAIGHT:
      return Prize::Straight;
    case PLAY_TYPE_FLUSH:
      return Prize::Flush;
    case PLAY_TYPE_FULL_HOUSE:
      return Prize::FullHouse;
    case PLAY_TYPE_POKER:
      return Prize::Four;
    case PLAY_TYPE_STRAIGHT_FLUSH:
      return Prize::StraightFlush;
    case PLAY_TYPE_ROYAL_FLUSH_JOKER:
      return Prize::JokerRoyal;
    case PLAY_TYPE_REPOKER:
      return Prize::Five;
    case PLAY_TYPE_ROYAL_STRAIGHT_FLUSH:
      return Prize::RoyalFlush;
    default:
      return Prize::None;
  }
}

std::string FaceOf(const quillongames::api::jokerpoker::Card& card) {
  if (card.is_gold()) return "golden";
  if (card.rank() == 1) return "joker";
  static const std::vector<std::string> suits = {"♥", "♦", "♣", "♠"};
  const int suit = 1 + int(std::ranges::find(suits, card.suit()) - suits.begin());
  if (suit > 4 || card.rank() < 2 || card.rank() > 14) {
    qCWarning(jokerPoker, "Unkown card received (rank: %u, suit: %s, pos: %u)", card.rank(), card.suit().c_str(),
              card.position_on_hand());
    return {};  // it stays face down
  }
  return FrenchPicture({int(card.rank()), suit}, {"heart", "diamond", "club", "spade"});
}

// In the order of their places, whatever order they are told in.
std::vector<quillongames::api::jokerpoker::Card> InOrder(const quillongames::api::jokerpoker::Hand& told) {
  std::vector cards(told.cards().begin(), told.cards().end());
  std::ranges::stable_sort(cards, {}, [](const auto& card) { return card.position_on_hand(); });
  if (!cards.empty() && cards.size() != HandSize)
    qCWarning(jokerPoker, "Wrong hand: invalid positions or number of cards (%zu)", cards.size());
  if (cards.size() > HandSize) cards.resize(HandSize);
  return cards;
}

DrawPoker::Hand HandFrom(const quillongames::api::jokerpoker::Hand& told) {
  DrawPoker::Hand hand{.Is = PrizeOf(told.play_type())};
  const auto cards = InOrder(told);
  if (cards.empty()) return hand;
  hand.Faces.resize(HandSize);
  for (size_t i = 0; i < cards.size(); ++i) {
    hand.Faces[i] = FaceOf(cards[i]);
    hand.Held[i] = cards[i].is_held();
    hand.Prized[i] = cards[i].is_win_card();
  }
  return hand;
}

template <class Told>
std::vector<DrawPoker::Hand> HandsFrom(const Told& told) {
  std::vector hands = {HandFrom(told.primary_hand())};
  for (const auto& hand : told.secondary_hands()) hands.push_back(HandFrom(hand));
  return hands;
}

}  // namespace

bool DrawPoker::Hand::IsGolden() const { return std::ranges::count(Faces, "golden") > 0; }

int64_t DrawPoker::Result::PartOf(size_t hand) const {
  int64_t all = 0;
  for (const auto& one : Hands) all += Pays(one.Is);
  return all ? Won / all * Pays(Hands.at(hand).Is) : 0;
}

DrawPoker::DrawPoker(std::string me, const Snapshot& match) : Me(std::move(me)) { Read(match); }

void DrawPoker::Read(const Snapshot& match) {
  const auto& options = match.match_options();
  if (match.has_match_options()) {
    Bets.assign(options.possible_bets().begin(), options.possible_bets().end());
    Counts.assign(options.possible_hands().begin(), options.possible_hands().end());
    std::erase_if(Bets, [](int64_t bet) { return bet <= 0 || bet > MostBet; });
    std::ranges::sort(Bets);
    std::ranges::sort(Counts);
  }
  Dealt = {};
  Count.Is = int(match.number_of_hands());
  if (match.primary_hand().cards().empty()) return;
  const bool isOver = match.last_action() == PLAYER_ACTION_END_PLAY || !match.secondary_hands().empty();
  if (isOver) {
    Last = {HandsFrom(match), int64_t(match.total_won())};
  } else if (match.last_action() != PLAYER_ACTION_PENDING_TO_PLAY) {
    Dealt = HandFrom(match.primary_hand());
    Told.Is = InOrder(match.primary_hand());
    Last = {};
  }
}

void DrawPoker::Take(const StartedEvent& event) { Read(event.match()); }

void DrawPoker::Take(const DealtEvent& event) {
  Last = {};
  Dealt = HandFrom(event.primary_hand());
  Told.Is = InOrder(event.primary_hand());
  if (!Dealt.IsGolden()) return;
  // The golden card ends the round.
  Last = {{std::exchange(Dealt, {})}, std::exchange(Paid.Is, 0)};
}

void DrawPoker::Take(const DrawnEvent& event) {
  Dealt = {};
  Last = {HandsFrom(event), std::exchange(Paid.Is, 0)};
}

void DrawPoker::Take(const PaidEvent& event) {
  if (IsMine(event.player_id())) Paid.Is = int64_t(event.amount());
}

void DrawPoker::Take(const PotEvent& event) {
  Pot.Is = int64_t(event.amount());
  IsHot.Is = event.is_active();
}

std::vector<DrawPoker::Card> DrawPoker::Holding(Marks held) const {
  std::vector<Card> cards;
  for (size_t i = 0; i < Told.Is.size(); ++i)
    if (held[i]) {
      cards.push_back(Told.Is[i]);
      cards.back().set_is_held(true);
    }
  return cards;
}

// ---- What is seen

const char* NameOf(Prize prize) {
  static constexpr std::array names = {"",
                                       "MINI_POKER_PAIR"_text,
                                       "MINI_POKER_TWO_PAIR"_text,
                                       "MINI_POKER_THREE_OF_A_KIND"_text,
                                       "MINI_POKER_STRAIGHT"_text,
                                       "MINI_POKER_FLUSH"_text,
                                       "MINI_POKER_FULL_HOUSE"_text,
                                       "MINI_POKER_FOUR_OF_A_KIND"_text,
                                       "MINI_POKER_STRAIGHT_FLUSH"_text,
                                       "MINI_POKER_WILD_ROYAL_FLUSH"_text,
                                       "MINI_POKER_FIVE_OF_A_KIND"_text,
                                       "MINI_POKER_ROYAL_FLUSH"_text};
  return names[size_t(prize)];
}

std::vector<HandLook> LooksOf(const DrawPoker& seen, DrawPoker::Marks held, size_t count, bool isExchanged) {
  const auto placesOf = [](DrawPoker::Marks marks) {
    std::vector<int> places;
    for (size_t i = 0; i < marks.size(); ++i)
      if (marks[i]) places.push_back(int(i));
    return places;
  };
  std::vector<HandLook> looks;
  if (!seen.Last.Hands.empty()) {
    for (size_t i = 0; i < seen.Last.Hands.size(); ++i) {
      const auto& hand = seen.Last.Hands[i];
      auto& look = looks.emplace_back(HandLook{.cards = hand.Faces});
      if (hand.IsGolden()) continue;
      look.prized = placesOf(hand.Prized);
      look.prize = NameOf(hand.Is);
      look.hue = hand.Is >= Prize::Four ? "red" : hand.Is >= Prize::Straight ? "gold" : "blue";
      look.sum = seen.Last.PartOf(i);
    }
    return looks;
  }
  for (size_t i = 0; i < count; ++i) {
    auto& look = looks.emplace_back();
    look.cards.resize(HandSize);
    if (!seen.Dealt) continue;
    look.held = placesOf(held);
    for (size_t card = 0; card < HandSize; ++card)
      if (held[card] || (i == 0 && !isExchanged)) look.cards[card] = seen.Dealt.Faces[card];
  }
  return looks;
}

}  // namespace tables
