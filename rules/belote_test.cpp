#include "rules/belote.h"

#include <gmock/gmock.h>

namespace {

using namespace rules;
using BeloteKind = belote::Kind;
using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

constexpr int Hearts = 3;

// "JH 9S TC": ranks, T for ten, and the suits clubs, diamonds, hearts and spades.
Cards FrenchCards(const std::string& text) {
  static const std::string ranks = "       789TJQKA", suits = " CDHS";
  Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

TEST(BeloteRules, SayWhatMayBePlayed) {
  const struct {
    const char *trick, *hand, *playable;
    bool partnerHolds = false;
  } cases[] = {
      {"", "7S KH", "7S KH"},
      {"AS", "7S TS KH", "7S TS"},        // follow suit, high or low
      {"QH", "7H KH AS", "KH"},           // but go higher in trumps
      {"QH 9H", "7H KH AS", "7H KH"},     // if that is possible
      {"AS", "7C QH 8H", "QH 8H"},        // without the suit trump
      {"AS KH", "7C QH TH", "TH"},        // over the one that lies there
      {"AS 9H", "7C QH TH", "QH TH"},     // or below it
      {"AS 7S", "7C QH", "7C QH", true},  // unless the partner holds the trick
      {"TH", "KH JH AS", "JH", true},     // who leaves nobody free to go lower in trumps
      {"AS", "7C 8D", "7C 8D"},
  };
  for (const auto& one : cases)
    EXPECT_THAT(belote::Playable(FrenchCards(one.hand), FrenchCards(one.trick), Hearts, one.partnerHolds),
                UnorderedElementsAreArray(FrenchCards(one.playable)))
        << one.trick << " / " << one.hand;
}

TEST(BeloteRules, KnowWhoTakesATrick) {
  const auto ranking = belote::With(Hearts);
  EXPECT_EQ(ranking.BestOf(FrenchCards("KS TS AS JC")), 2u);
  EXPECT_EQ(ranking.BestOf(FrenchCards("AS 7H TS 8H")), 3u);
  EXPECT_EQ(ranking.BestOf(FrenchCards("AH 9H JH TH")), 2u);
}

TEST(BeloteRules, CountHundredAndFiftyTwoInTheDeck) {
  int sum = 0;
  for (const auto& card : belote::Deck()) sum += belote::Worth(card, Hearts);
  EXPECT_EQ(sum, 152);
}

TEST(BeloteRules, FindDeclarations) {
  const auto kinds = [](const char* hand) {
    std::vector<BeloteKind> found;
    for (const auto& one : belote::DeclarationsIn(FrenchCards(hand))) found.push_back(one.Kind);
    return found;
  };
  EXPECT_THAT(kinds("7S 8S 9S TS JS QS KS AS"), ElementsAre(BeloteKind::RunOfFive, BeloteKind::RunOfThree));
  EXPECT_THAT(kinds("8S 9S TS JS QS KS 7H AD"), ElementsAre(BeloteKind::RunOfFive));
  EXPECT_THAT(kinds("JS JH JD JC TS 9S 7H 7D"), ElementsAre(BeloteKind::FourJacks));  // no card counts twice
  EXPECT_THAT(kinds("7S 7H 7D 7C 8S TS JS AD"), ElementsAre());
  EXPECT_THAT(kinds("JS QS KS 9H TH JH QH 7C"), ElementsAre(BeloteKind::RunOfFour, BeloteKind::RunOfThree));
}

TEST(BeloteRules, CompareDeclarations) {
  const char* best[] = {"JS JH JD JC", "9S 9H 9D 9C", "AS AH AD AC", "QS QH QD QC", "7S 8S 9S TS JS",
                        "TD JD QD KD", "QH KH AH",    "QS KS AS",    "7H 8H 9H"};
  for (size_t i = 1; i < std::size(best); ++i) {
    const auto better = belote::DeclarationsIn(FrenchCards(best[i - 1])).at(0);
    const auto worse = belote::DeclarationsIn(FrenchCards(best[i])).at(0);
    EXPECT_TRUE(belote::IsBetter(better, worse, Hearts)) << best[i];
    EXPECT_FALSE(belote::IsBetter(worse, better, Hearts)) << best[i];
  }
}

TEST(BeloteRules, GiveTheRivalsWhatAFailingTakerHasMade) {
  const auto points = [](const std::vector<belote::Made>& sides, int taker) {
    return belote::CountRound(sides, taker).Points;
  };
  EXPECT_THAT(points({{90, 0, 10}, {62}}, 0), ElementsAre(100, 62));
  EXPECT_THAT(points({{62}, {90, 0, 10}}, 0), ElementsAre(0, 162));
  EXPECT_THAT(points({{90}, {62, 50, 10}}, 0), ElementsAre(0, 212));   // declarations decide too
  EXPECT_THAT(points({{41}, {60}, {50}}, 0), ElementsAre(0, 81, 70));  // they share it
  const auto level = belote::CountRound({{81}, {71, 0, 10}}, 0);
  EXPECT_THAT(level.Points, ElementsAre(0, 81));
  EXPECT_EQ(level.Held, 81);
}

}  // namespace
