#include "bingo/match.h"

#include <gmock/gmock.h>

namespace bingo {
namespace {

using namespace rules::bingo;
using testing::ElementsAre;

const Card Mine{.id = 5, .numbers = {1, 0, 20}, .purchased = true};

Match In201() {
  Match match;
  match.Take(Joined{.id = "201", .room = {.id = "201"}});
  return match;
}

}  // namespace

// Cards that have been bought play from the first ball on, and only here.
TEST(BingoMatch, RunsOnceBallsAreCalled) {
  struct Case {
    std::string Room;
    std::vector<Card> Cards;
    std::vector<int> Balls;
    bool IsRunning;
    size_t Held;
  };
  for (const auto& [room, cards, balls, isRunning, held] : std::vector<Case>{{"201", {Mine}, {7, 8}, true, 1},
                                                                             {"201", {Mine}, {}, false, 1},
                                                                             {"201", {{.id = 6}}, {7, 8}, true, 0},
                                                                             {"137", {Mine}, {7, 8}, false, 0}}) {
    Match match = In201();
    match.Take(Updated{.roomId = room, .matchId = "m", .cards = cards, .calledNumbers = balls});
    EXPECT_EQ(match.IsRunning(), isRunning) << room << ", balls: " << balls.size();
    EXPECT_EQ(match.Cards.size(), held) << room << ", balls: " << balls.size();
  }
  Match match = In201();
  match.Take(Updated{.roomId = "201", .cards = {Mine}});
  match.Take(NumberCalled{1, 20, "201"});
  EXPECT_TRUE(match.IsRunning());
}

TEST(BingoMatch, TakesOnlyWhatIsToldOfThisRoom) {
  Match match = In201();
  match.Take(PrizeBoardUpdated{.id = "201", .prizes = {{"LINE", 70}}, .jackpot = {900, 50}});
  match.Take(PrizeBoardUpdated{.id = "202", .prizes = {{"LINE", 7}}, .jackpot = {7, 50}});
  match.Take(PrizeBoardUpdated{.id = "201"});  // that is no board
  EXPECT_EQ(match.Board.jackpot.Pot, 900);
  match.Take(NumberCalled{17, 20, "201"});  // the first that this player hears of
  match.Take(NumberCalled{17, 20, "201"});
  match.Take(NumberCalled{18, 21, "202"});
  match.Take(NumberCalled{18, 22, "201"});
  EXPECT_THAT(match.Balls, ElementsAre(20, 22));
  match.Take(PrizeCalled{.id = "202", .prize = {.type = "LINE"}});
  match.Take(PrizeCalled{.id = "201", .prize = {.type = "DOUBLE_LINES"}});
  EXPECT_EQ(match.Won.size(), 1u);
}

TEST(BingoMatch, SellsFiveForSixInTheRoomCalledVIP) {
  for (const std::string name : {"VIP", "Golden Theatre"}) {
    Match match;
    match.Take(Joined{.id = "201", .room = {.id = "201", .name = name}});
    match.Take(AvailableForPurchaseUpdated{.quickPurchase = {0, {{"one", 1}, {"six", 6}, {"more", 6}}}});
    std::vector<int> amounts;
    for (const auto& pack : match.Shop.Packs) amounts.push_back(pack.amount);
    EXPECT_EQ(amounts, (std::vector{1, name == "VIP" ? 5 : 6, 6}));
  }
}

TEST(BingoMatch, FindsThePriceOfACardWhereverItIsTold) {
  Match match = In201();
  match.Take(UpdateFreeCards{{9, 50}});
  EXPECT_EQ(match.Shop.FreeCards, 0) << "for which rooms they are, nobody knows yet";
  match.Take(AvailableForPurchaseUpdated{.quickPurchase = {0, {{.price = 50}}}});
  EXPECT_EQ(match.CardPrice(), 50);
  match.Take(UpdateFreeCards{{9, 50}});
  EXPECT_EQ(match.Shop.FreeCards, 9);
  match.Take(AvailableForPurchaseUpdated{.automaticPurchase = {.cardPrice = 100}});
  EXPECT_EQ(match.CardPrice(), 100);
  match.Room.config.CardPrice = 200;
  EXPECT_EQ(match.CardPrice(), 200);
}

// The offer may come before the last balls. It is open from the end on, for a card of mine.
TEST(BingoMatch, OffersAnExtraBallWithAllThatWasCalled) {
  for (const int card : {5, 6}) {
    Match match = In201();
    match.Take(Started{"m", {Mine}});
    match.Take(NumberCalled{1, 20, "201"});
    match.Take(ExtraBallOffer{"m", card, 100, 5000});
    match.Take(NumberCalled{2, 30, "201"});
    EXPECT_FALSE(match.Extra->IsOpen);
    match.Take(Ended{"m"});
    ASSERT_EQ(match.Extra.has_value(), card == 5);
    if (match.Extra) EXPECT_THAT(match.Extra->Called, ElementsAre(20, 30));
    match.Take(NumberCalled{1, 20, "201"});
    match.Take(Ended{"n"});
    EXPECT_FALSE(match.Extra) << "that was a match that I only watched";
  }
}

// A message without fields may come without data; any other is nothing then.
TEST(BingoMatch, HearsWhatHasNothingToSay) {
  Reader<> reader;
  std::vector<std::string> heard;
  reader.On<LoginResponse>([&](const auto&) { heard.push_back("login"); });
  reader.On<Ended>([&](const Ended& match) { heard.push_back("end of " + match.id); });
  for (const std::string_view type : {LoginResponse::Type, Ended::Type})
    for (const char* data : {"", R"(,"data":{})"}) reader.Read(R"({"type":")" + std::string(type) + '"' + data + '}');
  EXPECT_THAT(heard, ElementsAre("login", "login", "end of "));
}

}  // namespace bingo
