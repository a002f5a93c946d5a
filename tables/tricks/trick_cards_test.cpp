#include "tables/tricks/trick_cards.h"

#include "stage/stage.h"

using namespace stage::literals;

namespace {

tables::TrickState MyTurnOfTwo() {
  tables::TrickState state;
  state.Me = state.InTurn = state.Players[0] = "me";
  state.Players[1] = "you";
  state.Is = tables::TrickState::Stage::Playing;
  state.Hand = {{1, 1}, {2, 1}, {3, 1}, {4, 1}};
  state.Held = {{"me", 4}, {"you", 4}};
  return state;
}
const auto byRank = [](const rules::Card& card) { return std::to_string(card.Rank); };

}  // namespace

// My hand is bright only as far as I can play it.
STORY(TrickCards, OutOfMyTurnMyHandIsGreyAndStill) {
  tables::TrickState state = MyTurnOfTwo();
  tables::TrickCards cards({.PictureOf = byRank, .PlaysAtOnce = true});
  cards.MayPlay = [&](const auto& card) { return state.MayPlay(card); };
  cards.Played = [&](const auto&) { cards.Show(state, state.Hand, {}, false); };
  const auto bright = [&] {
    std::string pictures;
    for (const auto& look : cards.Shown()->Looks())
      if (!look.Picture.empty() && !look.IsDimmed) pictures += look.Picture;
    return pictures;
  };
  state.Playable = {{2, 1}, {3, 1}};
  cards.Show(state, state.Hand, {}, true);
  EXPECT_EQ(bright(), "23");
  const auto itemOf = [&](const char* picture) {
    const auto& looks = cards.Shown()->Looks();
    return int(std::ranges::find(looks, picture, &tables::Look::Picture) - looks.begin());
  };
  const auto touch = [&](const char* picture) {
    cards.Shown()->touch(itemOf(picture), {700, 900});
    stage.Run(1_s);
  };
  cards.Shown()->drop(itemOf("2"), {1760, 430});
  EXPECT_EQ(bright(), "23") << "a neighbour's face takes no card";
  touch("2");
  EXPECT_EQ(bright(), "2") << "on its way to the portal";
  state.InTurn = "you";
  cards.Show(state, state.Hand, {}, false);
  EXPECT_EQ(bright(), "");
  touch("3");
  EXPECT_TRUE(std::ranges::none_of(cards.Shown()->Looks(), &tables::Look::IsLit));
}

// The cards of a declaration lie where the trick comes.
STORY(TrickCards, PresentedCardsMakeRoomForAPlay) {
  tables::TrickState state = MyTurnOfTwo();
  state.InTurn = "you";
  tables::TrickCards cards({.PictureOf = byRank, .PlaysAtOnce = true});
  cards.MayPlay = [](const auto&) { return false; };
  cards.Show(state, state.Hand, {}, true);
  cards.Present({{11, 2}, {12, 2}}, 1);
  const auto isShown = [&] {
    return std::ranges::any_of(cards.Shown()->Looks(), [](const auto& look) { return look.Picture == "12"; });
  };
  EXPECT_TRUE(isShown());
  state.Lying = {{"you", {7, 2}}};
  cards.Show(state, state.Hand, {}, false);
  EXPECT_FALSE(isShown());
}

// The second half of a double touch falls on the card that has moved there, or would take the choice back.
STORY(TrickCards, ADoubleTouchIsOne) {
  rules::Cards played;
  tables::TrickCards cards({.PictureOf = [](const auto&) { return "card-plain"; }, .PlaysAtOnce = true});
  cards.MayPlay = [](const auto&) { return true; };
  cards.Played = [&](const rules::Card& card) { played.push_back(card); };
  tables::TrickState state;
  state.Me = state.InTurn = state.Players[0] = "me";
  state.Is = tables::TrickState::Stage::Playing;
  state.Hand = {{1, 1}, {2, 1}, {3, 1}, {4, 1}};
  cards.Show(state, state.Hand, {}, true);
  const auto touch = [](tables::TrickCards& cards, int card, double x) {
    const auto& spots = cards.Shown()->Spots();
    const auto found = std::ranges::find_if(spots, [&](const auto& spot) { return spot.Face && spot.Index == card; });
    cards.Shown()->touch(int(found - spots.begin()), {x, 900});
  };
  stage.Run(1_s);
  touch(cards, 0, 700);
  stage.Run(0.2_s);
  touch(cards, 1, 710);
  EXPECT_EQ(played.size(), 1u);
  touch(cards, 2, 1000);  // a quick player means another one
  EXPECT_EQ(played.size(), 2u);
  stage.Run(0.5_s);
  touch(cards, 3, 1000);
  EXPECT_EQ(played.size(), 3u);

  tables::TrickCards chosen({.PictureOf = [](const auto&) { return "card-plain"; }});
  chosen.MayPlay = cards.MayPlay;
  chosen.Show(state, state.Hand, {}, true);
  for (const auto& [wait, isChosen] : {std::pair(1_s, true), {0.2_s, true}, {0.5_s, false}}) {
    stage.Run(wait);
    touch(chosen, 1, 700);
    EXPECT_EQ(chosen.MayPlayChosen(), isChosen);
  }
}
