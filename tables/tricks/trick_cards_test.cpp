#include "tables/tricks/trick_cards.h"

#include "stage/stage.h"

using namespace stage::literals;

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
