/*
 * Checks how a hand sorts its cards into melds and raises them by taps, and what the match state
 * answers after a snapshot or a chain of events. Cards are written as short text, which CardsFrom
 * turns into cards and Told into message text that From parses. The state tests feed events
 * through Take, or a Match through the constructor, then ask what the player may do.
 */
#include <gmock/gmock.h>

#include "rules/cards_told.h"
#include "rummy/hand.h"
#include "rummy/state.h"
#include "stage/text_form.h"

namespace {

using rummy::Hand;
using testing::ElementsAre;

// A card's numbers are the places of its letters in the two strings, so "KH" becomes rank 13 and
// suit 4. The leading blanks make a two rank 2 and clubs suit 1. Empty text gives no cards.
rules::Cards CardsFrom(const std::string& text) {
  static const std::string ranks = "  23456789TJQKA", suits = " CDSH";
  rules::Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

// A digit behind a card is the number of its meld: "7C1" lies in the second one, and a plain "KH",
// whose Ribbon is negative, in none.
std::string Order(const Hand& hand) {
  std::string text;
  for (const auto& card : hand.Shown())
    text += std::string(text.empty() ? "" : " ") + "  23456789TJQKA"[card.Is.Rank] + " CDSH"[card.Is.Suit] +
            (card.Ribbon < 0 ? "" : std::to_string(card.Ribbon));
  return text;
}

TEST(RummyHand, PutsMeldsFirstAndTheRestInOrder) {
  Hand hand;
  hand.Hold(CardsFrom("KH 3S 7C 2S 7D 7H AS"));
  EXPECT_EQ(Order(hand), "AS0 2S0 3S0 7C1 7D1 7H1 KH");
  // Seven of hearts is wanted by a run and a set.
  hand.Hold(CardsFrom("7C 7D 7H 8H 9H KS 2C"));
  EXPECT_EQ(Order(hand), "7H0 8H0 9H0 2C 7C 7D KS");
  // With false the set gets the seven of hearts, and 8H 9H are left loose.
  hand.Sort(false);
  EXPECT_EQ(Order(hand), "7C0 7D0 7H0 2C 8H 9H KS");
}

TEST(RummyHand, RaisesAMeldThenACardThenNone) {
  Hand hand;
  hand.Hold(CardsFrom("AS 2S 3S KH"));
  const auto two = CardsFrom("2S")[0];
  hand.Tap(two);
  EXPECT_EQ(hand.Raised(), CardsFrom("AS 2S 3S"));
  hand.Tap(two);
  EXPECT_EQ(hand.Raised(), CardsFrom("2S"));
  hand.Tap(two);
  EXPECT_THAT(hand.Raised(), ElementsAre());
  // A card that has gone and comes back is an ordinary one.
  hand.Tap(two);
  // The tap before this raised the whole meld again. 2S loses that by leaving, while AS and 3S
  // stay up through both calls.
  hand.Hold(CardsFrom("AS 3S KH"));
  hand.Hold(CardsFrom("AS 2S 3S KH"));
  EXPECT_EQ(hand.Raised(), CardsFrom("AS 3S"));
}

using stage::From;
// Repeats the field for each card: "5C" under cards gives "cards { rank: 5 suit: 1 }". No cards
// leave the field out.
std::string Told(const char* field, const char* cards) {
  std::string text;
  for (const auto& card : CardsFrom(cards))
    text += field + (" { rank: " + std::to_string(card.Rank)) + " suit: " + std::to_string(card.Suit) + " } ";
  return text;
}

// The portal judges: what it offers goes back as it came, whatever our own rules say of it.
TEST(RummyState, LaysWhatIsOfferedAndAsksForTheRest) {
  const std::string board = "board { id: 'run' " + Told("cards", "5C 6C 7C 4C") + "} ";
  const struct {
    const char *Why, *Offered, *Onto, *Raised;
    size_t Ribbons;
    const char *Id, *Cards, *Total;  // no cards: nobody knows such a play
  } cases[] = {
      {"a meld that our rules don't know", "9H KD 2S", "", "2S 9H KD", 1, "", "9H KD 2S", "9H KD 2S"},
      {"a card onto a meld", "9H", "run", "9H", 0, "run", "9H", "4C 5C 6C 7C 9H"},
      {"fewer than our rules allow", "", "", "JH QH KH", 0, "", "JH QH KH", "JH QH KH"},
      {"a card that only our rules know to fit", "", "", "8C", 0, "run", "8C", "4C 5C 6C 7C 8C"},
      {"what nobody knows", "", "", "9H KD", 0, "", "", ""},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Why);
    rummy::State state("me", {});
    // Not seven cards each, nor from a deck of 52.
    state.Take(From<rummy::RoundPreparedEvent>("cards_in_hand: 9 deck_size: 90"));
    state.Take(From<rummy::TurnChangedEvent>("player_id: 'me'"));
    EXPECT_TRUE(state.MayDraw());
    std::string plays;
    if (*one.Offered) plays = "plays { " + Told("cards", one.Offered) + "combination_id: '" + one.Onto + "' }";
    state.Take(From<rummy::DrawnFromDeckEvent>("player_id: 'me' deck_size: 71 " +
                                               Told("hand", "9H KD 2S JH QH KH 8C 3S 5D 7D") + board + plays));
    EXPECT_TRUE(state.MayLay() && state.MayDiscard());
    // JH QH KH are in the hand in every case, but a told list of offers, even an empty one, keeps
    // our own rules from adding them.
    EXPECT_EQ(state.Melds().size(), one.Ribbons);
    const auto play = state.PlayWith(CardsFrom(one.Raised));
    ASSERT_EQ(play.has_value(), *one.Cards != 0);
    if (!play) continue;
    EXPECT_EQ(play->combination_id(), one.Id);
    EXPECT_EQ(rules::CardsFrom(play->cards()), CardsFrom(one.Cards));
    EXPECT_EQ(rules::CardsFrom(play->total()), CardsFrom(one.Total));
  }
}

TEST(RummyState, KnowsAfterALostLineWhetherIHaveDrawn) {
  // The snapshot doesn't say who has drawn, so the cards are counted: 3 on the board, 5 with him
  // and 2 with me make 10, which two players share evenly. With 8C there are 11, one too many.
  for (const bool hasDrawn : {false, true}) {
    const rummy::State state("me",
                             From<rummy::Match>("started: true playing: 'me' positions { key: 0 value: 'me' } "
                                                "positions { key: 1 value: 'he' } round { started: true board { " +
                                                Told("cards", "5C 6C 7C") + "} players { key: 'he' value { " +
                                                Told("hand", "2C 3C 4C 5D 6D") + "} } players { key: 'me' value { " +
                                                Told("hand", hasDrawn ? "9H KD 8C" : "9H KD") + "} } }"));
    EXPECT_EQ(state.MayDraw(), !hasDrawn);
    EXPECT_EQ(state.MayLay(), hasDrawn);
  }
}

TEST(RummyState, ForgetsInANewRoundThatTheLastTurnWasPlayedForMe) {
  rummy::State state("me", From<rummy::Match>("started: true playing: 'me' positions { key: 0 value: 'me' }"));
  state.Take(From<rummy::TurnTimedOutEvent>("player_id: 'me'"));
  EXPECT_TRUE(state.Left.Is.IsPlayedForMe);
  state.Take(rummy::RoundPreparedEvent());
  EXPECT_FALSE(state.Left.Is.IsPlayedForMe);
}

TEST(RummyState, WhoeverIsInTurnPlaysWhateverIsToldOfTheRound) {
  for (const std::string round : {"", "ended: true", "prepared: true"}) {
    const rummy::State state("me", From<rummy::Match>("started: true playing: 'me' positions { key: 0 value: 'me' } "
                                                      "options { turn_time { seconds: 25 } } round { " +
                                                      round + " }"));
    EXPECT_TRUE(state.MayDraw()) << round;
    // Until a turn event comes, the clock is a guess from the options: 0.7 * 25 is 17.5, rounded
    // down.
    EXPECT_EQ(state.Turn().Seconds, 17) << "until it is told";
  }
}

}  // namespace
