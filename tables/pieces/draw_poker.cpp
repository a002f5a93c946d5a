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
constexpr int64_t MostHands = 10;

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
  if (IsGolden()) return Won;
  int64_t all = 0;
  for (const auto& one : Hands) all += Pays(one.Is);
  return all ? Won / all * Pays(Hands.at(hand).Is) : 0;
}

bool DrawPoker::Result::IsPaid() const {
  return Won > 0 || std::ranges::none_of(Hands, [](const Hand& one) { return one.IsGolden() || Pays(one.Is) > 0; });
}

DrawPoker::DrawPoker(std::string me, const Snapshot& match) : Me(std::move(me)) { Read(match); }

void DrawPoker::Read(const Snapshot& match) {
  Take(match.match_options());
  Dealt = {};
  Count.Is = int(match.number_of_hands());
  if (match.primary_hand().cards().empty()) return;
  const bool isOver = match.last_action() == PLAYER_ACTION_END_PLAY || !match.secondary_hands().empty() ||
                      HandFrom(match.primary_hand()).IsGolden();
  if (isOver) {
    Last = {HandsFrom(match), int64_t(match.total_won())};
  } else if (match.last_action() != PLAYER_ACTION_PENDING_TO_PLAY) {
    Dealt = HandFrom(match.primary_hand());
    Told.Is = InOrder(match.primary_hand());
    Last = {};
  }
}

// Without a word about them, the usual ones hold.
void DrawPoker::Take(const MatchOptions& options) {
  const auto take = [](auto& values, const auto& told, int64_t most) {
    std::decay_t<decltype(values)> sound;
    for (const uint64_t value : told)
      if (value > 0 && value <= uint64_t(most)) sound.push_back(value);
    std::ranges::sort(sound);
    if (!sound.empty()) values = std::move(sound);
  };
  take(Bets, options.possible_bets(), MostBet);
  take(Counts, options.possible_hands(), MostHands);
}

void DrawPoker::Take(const StartedEvent& event) { Read(event.match()); }

void DrawPoker::Take(const DealtEvent& event) {
  Last = {};
  Dealt = HandFrom(event.primary_hand());
  Told.Is = InOrder(event.primary_hand());
  const int64_t paid = std::exchange(Paid.Is, 0);
  if (Dealt.IsGolden()) Last = {{std::exchange(Dealt, {})}, paid};  // it ends the round
}

void DrawPoker::Take(const DrawnEvent& event) {
  Dealt = {};
  Last = {HandsFrom(event), std::exchange(Paid.Is, 0)};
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

std::vector<std::string> ExampleOf(Prize prize) {
  switch (prize) {
    case Prize::RoyalFlush:
      return {"A-spade", "K-spade", "Q-spade", "J-spade", "10-spade"};
    case Prize::Five:
      return {"9-spade", "9-heart", "9-diamond", "9-club", "joker"};
    case Prize::JokerRoyal:
      return {"A-heart", "K-heart", "joker", "J-heart", "10-heart"};
    case Prize::StraightFlush:
      return {"8-club", "7-club", "6-club", "5-club", "4-club"};
    case Prize::Four:
      return {"Q-spade", "Q-heart", "Q-diamond", "Q-club"};
    case Prize::FullHouse:
      return {"K-spade", "K-heart", "K-club", "9-diamond", "9-club"};
    case Prize::Flush:
      return {"A-diamond", "J-diamond", "8-diamond", "6-diamond", "2-diamond"};
    case Prize::Straight:
      return {"8-club", "7-diamond", "6-spade", "5-heart", "4-club"};
    case Prize::Three:
      return {"7-spade", "7-heart", "7-diamond"};
    case Prize::TwoPairs:
      return {"J-spade", "J-diamond", "4-heart", "4-club"};
    default:
      return {"K-heart", "K-club"};
  }
}

std::vector<HandLook> LooksOf(const DrawPoker& seen, DrawPoker::Marks held, size_t count, bool isExchanged) {
  const auto placesOf = [](DrawPoker::Marks marks) {
    std::vector<int> places;
    for (size_t i = 0; i < marks.size(); ++i)
      if (marks[i]) places.push_back(int(i));
    return places;
  };
  const auto& last = seen.Last.Hands;
  std::vector<HandLook> looks(std::max(count, last.size()));
  for (size_t i = 0; i < looks.size(); ++i) {
    auto& look = looks[i];
    look.cards.resize(HandSize);
    if (i < last.size()) {
      look.cards = last[i].Faces;
      if (!last[i].IsGolden()) look.prized = placesOf(last[i].Prized);
      look.prize = last[i].IsGolden() ? "JOKPOK_GOLDEN"_text : NameOf(last[i].Is);
      look.hue = last[i].IsGolden() || last[i].Is >= Prize::Four ? "red"
                 : last[i].Is >= Prize::Straight                 ? "gold"
                                                                 : "blue";
      look.sum = seen.Last.PartOf(i);
    } else if (seen.Dealt) {
      look.held = placesOf(held);
      for (size_t card = 0; card < HandSize; ++card)
        if (held[card] || (i == 0 && !isExchanged)) look.cards[card] = seen.Dealt.Faces[card];
    }
  }
  return looks;
}

}  // namespace tables
