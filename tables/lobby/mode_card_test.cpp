#include "tables/lobby/mode_card.h"

#include <gmock/gmock.h>

#include "net/session_service.h"
#include "stage/stage.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/rummy_on_stage.h"

using namespace tables;
using testing::ElementsAre;
using testing::Pair;

namespace {

struct ModeCardTest : stage::Story {
  ModeCard Card(int64_t chips, size_t seating = 0) {
    return ModeCard(Game, &Game.Seatings[seating], ModeCard::Bets::Ranges, chips);
  }
  GameRecord Game = RecordOfRummy();
};

}  // namespace

TEST_F(ModeCardTest, TakesTheHighestBetOfARangeThatThePlayerHas) {
  struct Case {
    int64_t Chips;
    int Range;
    uint32_t Bet;
  };
  for (const auto& [chips, range, bet] : std::vector<Case>{{1'000, 0, 1'000},
                                                           {900, 0, 500},
                                                           {50, 0, 1'000},  // none: the shop will tell
                                                           {5'000, 1, 5'000},
                                                           {4'999, 1, 10'000},
                                                           {5'000'000'000, 3, 1'000'000}}) {
    auto card = Card(chips);
    card.Step("bet", -9);
    for (int i = 0; i < range; ++i) card.Step("bet", 1);
    EXPECT_EQ(card.BetAmount(), bet) << chips;
  }
}

TEST_F(ModeCardTest, StepsRoundNamesAndStopsAtTheLastBet) {
  auto card = Card(2'000'000);
  card.Step("bet", 9);
  EXPECT_TRUE(card.Find("bet")->IsAtEnd);
  EXPECT_EQ(card.Interval(), std::pair(500'000u, 1'000'000u));
  EXPECT_EQ(card.Find("points")->Names[card.Find("points")->Index], ModeCard::Any);
  card.Step("points", 1);
  EXPECT_EQ(card.Choice()["points"], "EXPRESS");
  card.Step("points", -2);
  EXPECT_EQ(card.Choice()["points"], "200");
  EXPECT_EQ(Card(2'000'000).BetAmount(), 1'000'000u);    // remembered
  EXPECT_EQ(Card(2'000'000, 1).BetAmount(), 1'000u);     // by each card for itself
  EXPECT_EQ(Card(2'000'000).Choice()["points"], "200");  // whoever comes from a table finds the card as it was
  stage.Get<net::SessionService>().OnOtherPlayer();
  EXPECT_EQ(Card(2'000'000).Options()["points"], ModeCard::Any);
}

TEST_F(ModeCardTest, AsksForAnyTableButMakesADefiniteOne) {
  auto card = Card(1'000);
  const auto options = card.Options();
  EXPECT_EQ(options.at("points"), ModeCard::Any);
  EXPECT_EQ(options.at("points_create"), card.Choice()["points"]);
  EXPECT_NE(options.at("points_create"), ModeCard::Any);
  EXPECT_EQ(options.at("players"), "1_VS_1");
  EXPECT_EQ(options.at("bet"), "BET_LOW");
}

TEST_F(ModeCardTest, OffersAllForANewTableAndOnlyDearBetsInAVipRoom) {
  const ModeCard all(Game, nullptr, ModeCard::Bets::All, 0), vip(Game, nullptr, ModeCard::Bets::VIP, 0);
  EXPECT_EQ(all.Find("bet")->Count, 9u);
  EXPECT_EQ(vip.Find("bet")->Count, 2u);
  EXPECT_EQ(vip.BetAmount(), 500'000u);
  EXPECT_THAT(all.Choice().Names, ElementsAre(Pair("players", "1_VS_1"), Pair("points", "EXPRESS")));
}

TEST_F(ModeCardTest, ARecordTellsWhatATableIs) {
  using namespace quillongames::api::game::rummy;
  const Introduces<MatchDescriptor> rummy(RecordOfRummy(), ChoiceOfRummy);
  const GameRecord game = GameRecord::All().back();
  MatchDescriptor descriptor;
  google::protobuf::Any any;
  any.PackFrom(descriptor);
  EXPECT_FALSE(game.Read(any, 2));  // without options there is nothing to tell
  descriptor.mutable_options()->set_max_members(4);
  descriptor.mutable_options()->set_points(50);
  descriptor.mutable_options()->set_bet(500'000);
  descriptor.mutable_started_at()->set_seconds(-62135596800);
  for (const char* player : {"1", "2", "3"}) descriptor.add_participants(player);
  any.PackFrom(descriptor);
  auto data = game.Read(any, 4);
  ASSERT_TRUE(data);
  EXPECT_FALSE(data->isStarted);
  EXPECT_EQ(data->Seats, 4u);
  EXPECT_EQ(data->choice["points"], "50");
  EXPECT_TRUE(game.IsVip(data->betValue));
  const auto order = data->players;
  descriptor.clear_participants();
  for (const char* player : {"3", "1", "2"}) descriptor.add_participants(player);
  descriptor.mutable_started_at()->set_seconds(1);
  any.PackFrom(descriptor);
  data = game.Read(any, 4);
  EXPECT_TRUE(data->isStarted);
  for (size_t i = 0; i < order.size(); ++i) EXPECT_EQ(data->players[i].playerId, order[i].playerId);
}

TEST_F(ModeCardTest, StatisticsKnowTheCommonSeatings) {
  const GameRecord game = RecordOfRummy();
  for (const auto& [name, action] :
       {std::pair("1vs1", "lobby.button.1v1.play"), std::pair("2vs2", "lobby.button.2v2.play"),
        std::pair("UpTo4", "lobby.button.up4.play"), std::pair("OneForAll", "")}) {
    const Seating seating{.Name = name, .Seats = 4};
    EXPECT_EQ(ModeCard(game, &seating, ModeCard::Bets::All, 0).ActionName("play"), action);
  }
}

TEST(Bets, KnowTheirCategoryAndTheirRefusals) {
  const GameRecord game = RecordOfRummy();
  EXPECT_EQ(GetTableCategory(game, 499'999), TableCategory::Normal);
  EXPECT_EQ(GetTableCategory(game, 4'999'999), TableCategory::VIP);
  EXPECT_EQ(GetTableCategory(game, 5'000'000), TableCategory::SUPERVIP);
  EXPECT_EQ(GetErrorCodeKey("Aborted: it is full, code(28021) code(1)"), "ERROR_CODE_28021");
  EXPECT_EQ(GetErrorCodeKey("failed"), "ERROR_DESC");
}
