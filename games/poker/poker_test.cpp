#include <gtest/gtest.h>

#include "poker/state.h"
#include "poker/strength.h"
#include "poker/told.h"
#include "stage/stage.h"
#include "stage/text_form.h"
#include "tables/record/game_record.h"

namespace poker {
namespace {

TEST(PokerStrength, FollowsTheCards) {
  const struct {
    rules::Cards Mine, Board;
    int Percent;
  } cases[] = {{{{14, 1}, {14, 2}}, {}, 56},
               {{{14, 1}, {13, 2}}, {}, 28},
               {{{7, 1}, {2, 2}}, {}, 0},
               {{{14, 4}, {13, 4}}, {{12, 4}, {11, 4}, {2, 2}}, 25},                   // four to a flush
               {{{8, 1}, {8, 2}}, {{12, 4}, {11, 4}, {10, 4}}, 7},                     // the row is on the board
               {{{2, 1}, {3, 2}}, {{14, 4}, {13, 4}, {12, 4}, {11, 4}, {10, 4}}, 0}};  // so is all of it
  for (const auto& one : cases) EXPECT_EQ(std::lround(StrengthOf(one.Mine, one.Board) * 100), one.Percent);
}

TEST(PokerStrength, MarksWhatMakesTheHand) {
  EXPECT_EQ(MakingOf({{9, 1}, {9, 2}, {14, 1}}).size(), 2u);
  EXPECT_EQ(MakingOf({{9, 1}, {9, 2}, {7, 3}, {7, 1}, {4, 2}, {4, 3}, {5, 1}}).size(), 4u);
  EXPECT_EQ(MakingOf({{9, 1}, {2, 2}}), (rules::Cards{{9, 1}}));
}

// From the blind to the pot. What is won shows at the seat when the chips arrive there.
TEST(PokerState, CountsMyChips) {
  MatchStartedEvent started;
  started.mutable_match()->set_player_in_turn("me");
  started.mutable_match()->mutable_settings()->set_big_blind_amount(200);
  for (const char* player : {"me", "you"}) {
    auto& chair = *started.mutable_match()->add_chairs();
    chair.set_id(started.match().chairs_size() - 1);
    chair.set_enabled(true);
    chair.mutable_player()->set_id(player);
    chair.mutable_player()->set_starter(true);
    chair.mutable_player()->set_active(true);
    chair.mutable_player()->set_cash(900);
    chair.mutable_bet()->set_amount(uint64_t(started.match().chairs_size()) * 100);
  }
  State state("me", {});
  EXPECT_EQ(state.Spent(started), 100);
  state.Take(started);
  EXPECT_EQ(state.Price(), 100);
  EXPECT_EQ(state.LeastBet(), 400);
  EXPECT_EQ(state.MostBet(), 1000);

  CallEvent call;
  call.mutable_player()->set_id("me");
  call.mutable_player()->set_cash(800);
  call.set_chair_bet(200);
  EXPECT_EQ(state.Spent(call), 100);
  state.Take(call);
  EXPECT_EQ(state.Price(), 0);
  CheckEvent check;  // needs no more than the name
  check.mutable_player()->set_id("me");
  state.Take(check);
  EXPECT_EQ(state.Mine()->Cash, 800);
  EXPECT_EQ(state.Mine()->Bet, 200);

  MatchEndedEvent ended;
  auto& prize = *ended.add_prizes();
  prize.set_amount(400);
  prize.set_to_pay(400);
  (*prize.mutable_players())["me"];
  EXPECT_EQ(state.Spent(ended), -400);
  state.Take(ended);
  EXPECT_EQ(state.Seats().front().Points, 800);
  PlayerCashPaidEvent paid;
  paid.mutable_player()->set_id("me");
  state.Take(paid);
  EXPECT_EQ(state.Seats().front().Points, 1200);
  state.Over.Is->Paid.clear();
  state.Over.Is->PayRest();
  EXPECT_EQ(state.Seats().front().Points, 1200);
}

MatchSnapshot Sitting(const std::vector<std::pair<int, std::string>>& chairs) {
  MatchSnapshot match;
  for (const auto& [id, player] : chairs) {
    auto& chair = *match.add_chairs();
    chair.set_id(id);
    chair.set_enabled(true);
    if (player.empty()) continue;
    chair.mutable_player()->set_id(player);
    chair.mutable_player()->set_starter(true);
    chair.mutable_player()->set_active(true);
    chair.mutable_player()->set_cash(500);
  }
  return match;
}

TEST(PokerState, SeatsMeFirstAndTheOthersAfterMe) {
  auto match = Sitting({{2, "a"}, {3, ""}, {5, "b"}, {6, "me"}, {8, ""}});
  match.mutable_chairs(1)->set_enabled(false);
  State state("me", match);
  EXPECT_EQ(state.Around(), (std::vector{6, 8, 2, 5}));
  MatchStartedEvent next;
  *next.mutable_match() = Sitting({{2, "a"}, {5, "b"}, {6, ""}, {8, ""}});
  state.Take(next);
  EXPECT_EQ(state.Around(), (std::vector{6, 8, 2, 5})) << "nobody moves when I have lost my seat";

  const State big("me", Sitting({{0, "a"}, {1, ""}, {2, ""}, {3, "me"}, {4, ""}, {5, ""}, {6, ""}}));
  EXPECT_EQ(big.Around(), (std::vector{3, 4, 5, 6, 0}));
}

TEST(PokerState, RaisesOnlyIfSomebodyCanAnswer) {
  auto match = Sitting({{0, "me"}, {1, "you"}});
  match.set_player_in_turn("me");
  match.mutable_chairs(0)->mutable_player()->add_allowed_actions(PLAYER_ACTION_RAISE);
  match.mutable_chairs(1)->mutable_bet()->set_amount(499);
  EXPECT_TRUE(State("me", match).MayRaise());
  match.mutable_chairs(1)->mutable_bet()->set_amount(500);
  EXPECT_FALSE(State("me", match).MayRaise()) << "a call takes all I have";
  match.mutable_chairs(1)->mutable_bet()->set_amount(100);
  match.mutable_chairs(1)->mutable_player()->clear_cash();
  EXPECT_FALSE(State("me", match).MayRaise()) << "the other one is all in";
}

TEST(PokerState, AHandBeginsWhenThePortalSaysSo) {
  State state("me", Sitting({{0, "me"}, {1, "you"}, {2, "late"}, {3, "gone"}}));
  MatchStartedEvent started;
  *started.mutable_match() = Sitting({{0, "me"}, {1, "you"}, {2, "late"}, {3, "gone"}});
  started.mutable_match()->mutable_settings()->set_big_blind_amount(100);
  started.mutable_match()->mutable_chairs(1)->mutable_bet()->set_amount(60);  // all that there was
  started.mutable_match()->mutable_chairs(2)->mutable_player()->clear_active();
  state.Take(started);
  PlayerKickedEvent kicked;
  kicked.mutable_player()->set_id("gone");
  state.Take(kicked);
  EXPECT_FALSE(state.SeatOf("gone"));
  PlayerInTurnChangedEvent turn;
  turn.mutable_player()->set_id("me");
  turn.add_actions(PLAYER_ACTION_CALL);
  turn.add_actions(PLAYER_ACTION_RAISE);
  state.Take(turn);
  EXPECT_TRUE(state.MayRaise());
  EXPECT_EQ(state.Price(), 100);
  EXPECT_EQ(state.SeatOf("you")->Backs.Is, 2);
  EXPECT_EQ(state.SeatOf("late")->Backs.Is, 0);
}

// Also after a lost line, when nobody tells it again.
TEST(PokerState, KnowsWhoKeepsTheNextHandFromBeginning) {
  const auto rest = [](State& state, const char* player, bool rests) {
    tables::group::ReadiedEvent event;
    event.set_player_id(player);
    event.set_ready(!rests);
    state.Take(event);
  };
  State state("me", Sitting({{0, "me"}, {1, "you"}, {2, ""}}));
  EXPECT_EQ(state.Resting(), "");
  rest(state, "you", true);
  State later("me", Sitting({{0, "me"}, {1, "you"}, {2, ""}}));
  later.Keep(state);
  EXPECT_EQ(later.Resting(), "you");
  rest(later, "me", true);
  EXPECT_EQ(later.Resting(), "") << "it is up to me, too";
  State back("me", Sitting({{0, "me"}, {1, "you"}, {2, ""}}));
  back.Keep(later);
  EXPECT_TRUE(back.DoIRest());

  MatchStartedEvent started;
  *started.mutable_match() = Sitting({{0, "me"}, {1, "you"}, {2, ""}});
  state.Take(started);
  state.Take(MatchEndedEvent());
  state.Over.Is.reset();
  EXPECT_EQ(state.Resting(), "") << "they have played";

  state.Take(started);
  rest(state, "me", true);
  auto match = started.match();
  match.set_player_in_turn("you");
  State same("me", match);
  same.Keep(state);
  EXPECT_TRUE(same.DoIRest()) << "from the next hand on";

  State three("me", Sitting({{0, "me"}, {1, "you"}, {2, "she"}}));
  rest(three, "you", true);
  EXPECT_EQ(three.Resting(), "") << "two are enough";
  three.Doubt();
  EXPECT_NE(three.Resting(), "") << "but no hand has begun";
}

TEST(PokerState, TakesNoCardsThatCannotBe) {
  auto match = Sitting({{0, "me"}});
  for (int i = 0; i < 40; ++i) {
    auto& card = *match.add_community_cards();
    card.set_rank(CardRank(i));
    card.set_suit(CardSuit(1 + i % 5));
  }
  EXPECT_EQ(State("me", match).Board, (Cards{{2, 3}, {3, 4}, {5, 1}, {6, 2}, {7, 3}}));
  State state("me", Sitting({{0, "me"}}));
  state.Take(TurnStartedEvent());
  EXPECT_TRUE(state.Board.empty());
}

// In one line, the player first, each with all that they have won, and without what nobody called.
STORY(PokerTold, NamesAllWinnersOfAHand) {
  stage.Get<shell::MobileLocalization>().SetLanguage("en");
  const auto wins = [](const std::string& player) {
    return "players { key: '" + player +
           "' value { cards { rank: CARD_RANK_NINE suit: CARD_SUIT_CLUBS } "
           "cards { rank: CARD_RANK_NINE suit: CARD_SUIT_HEARTS } } } ";
  };
  const struct {
    std::string Prizes;
    const char* Text;
  } cases[] = {
      {"prizes { to_pay: 6000 hand_rank: HAND_RANK_ONE_PAIR " + wins("me") +
           "} prizes { to_pay: 16000 hand_rank: HAND_RANK_ONE_PAIR " + wins("me") +
           "} prizes { to_pay: 500 players { key: 'me' value {} } }",
       "You win 22,000 with a pair (9)!"},
      {"prizes { to_pay: 12350 hand_rank: HAND_RANK_ONE_PAIR " + wins("ana") + wins("me") + "}",
       "You win 12,350! · Ana wins 12,350"},
      {"prizes { to_pay: 6000 hand_rank: HAND_RANK_ONE_PAIR " + wins("ana") +
           "} prizes { to_pay: 100 hand_rank: HAND_RANK_ONE_PAIR " + wins("leo") + "}",
       "Ana wins 6,000 · Leo wins 100"},
      {"prizes { to_pay: 300 players { key: 'ana' value {} } } prizes { to_pay: 100 players { key: 'ana' value {} } }",
       "Ana wins 300"},
      {"", ""}};
  for (const auto& one : cases)
    EXPECT_EQ(TextOfWinners(stage::From<MatchEndedEvent>(one.Prizes), "me",
                            [](const std::string& player) { return player == "ana" ? "Ana" : "Leo"; }),
              one.Text);
}

// Another portal may sell a seat at the same price for another game.
TEST(PokerRecord, TakesOnlyAPresetThatIsAllThatTheCardSays) {
  const auto& game = *tables::GameRecord::Find("poker");
  const rules::Choice madrid{{{"mode", "POKER_MADRID"}}};
  MatchSettings told;
  told.set_bet_limit(20'000);
  told.set_access_amount(1'000);
  told.set_big_blind_amount(200);
  told.set_turn_time(10);
  const auto isTaken = [&](const MatchSettings& settings) {
    quillongames::api::game::group::Preset preset;
    preset.mutable_match_options()->PackFrom(settings);
    return game.PresetOf(madrid, {preset}) != nullptr;
  };
  EXPECT_TRUE(isTaken(told));
  for (const auto change : {+[](MatchSettings& other) { other.set_bet_limit(200'000); },
                            +[](MatchSettings& other) { other.set_access_amount(2'000); },
                            +[](MatchSettings& other) { other.set_big_blind_amount(400); },
                            +[](MatchSettings& other) { other.set_turn_time(8); }}) {
    auto other = told;
    change(other);
    EXPECT_FALSE(isTaken(other)) << other.ShortDebugString();
  }
}

}  // namespace
}  // namespace poker
