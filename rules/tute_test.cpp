#include "rules/tute.h"

#include <gmock/gmock.h>

#include "rules/noted.h"

namespace {

using namespace rules;
using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

constexpr int Cups = 3;

// "1G 2G JC": ranks and the suits clubs, golds, cups (U) and swords.
Cards TuteCards(const std::string& text) {
  static const std::string ranks = " 1234567..JHK", suits = " CGUS";
  Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

TEST(TuteRules, AreNotedAtTablesAsOthersKnowThem) {
  EXPECT_EQ(Notes::Of("tute", "mode", tute::NameOf(tute::Mode::Pairs)), "_2Vs2");
  EXPECT_EQ(Notes::Of("tute", "rounds", "3"), "3");
  EXPECT_EQ(Notes::Of("belote", "players", "2_VS_2"), "2_VS_2");
}

TEST(TuteRules, SayWhatMayBePlayed) {
  const struct {
    const char *trick, *hand, *playable;
    bool hasStock = false;
  } cases[] = {
      {"KG", "2G 3G 1U", "3G"},             // beat it in its suit
      {"3G", "2G KG 1U", "2G KG"},          // or follow
      {"KG 2U", "2G 3G 1U", "2G 3G"},       // a trump lies there already
      {"KG", "1S 4U 5U", "4U 5U"},          // without the suit trump
      {"KG 5U", "1S 4U 6U", "6U"},          // and higher
      {"KG 6U", "1S 4U 5U", "1S 4U 5U"},    // or anything
      {"KG", "2G 3G 1U", "2G 3G 1U", true}  // one against one while there is a stock
  };
  for (const auto& one : cases)
    EXPECT_THAT(tute::Playable(TuteCards(one.hand), TuteCards(one.trick), Cups, one.hasStock),
                UnorderedElementsAreArray(TuteCards(one.playable)))
        << one.trick << " / " << one.hand;
}

TEST(TuteRules, CountHundredAndTwentyInEachDeck) {
  for (const auto mode : {tute::Mode::OneVsOne, tute::Mode::Three, tute::Mode::Four, tute::Mode::Pairs}) {
    int sum = 0;
    for (const auto& card : tute::Deck(mode)) sum += tute::Worth(card);
    EXPECT_EQ(sum, 120);
    EXPECT_GE(int(tute::Deck(mode).size()), tute::HandSize(mode) * tute::SeatsOf(mode));
  }
}

TEST(TuteRules, FindWhatCanBeDeclared) {
  EXPECT_THAT(tute::SongsIn(TuteCards("KG HG KU HS HC KC")), ElementsAre(1, 2));
  EXPECT_TRUE(tute::TuteIn(TuteCards("KG HG KU HS HC KC")).empty());
  EXPECT_EQ(tute::TuteIn(TuteCards("2G HG KU HS HC HU")), TuteCards("HC HG HU HS"));
}

TEST(TuteRules, ChangeTheUpturnedTrump) {
  for (const char* high : {"1U", "3U", "JU", "HU", "KU"})
    EXPECT_EQ(tute::ChangeFor(TuteCards(high)[0]), TuteCards("7U")[0]) << high;
  for (const char* low : {"7U", "6U", "4U"}) EXPECT_EQ(tute::ChangeFor(TuteCards(low)[0]), TuteCards("2U")[0]) << low;
  EXPECT_FALSE(tute::ChangeFor(TuteCards("2U")[0]));
}

}  // namespace
