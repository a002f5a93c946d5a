/*
 * Checks how worn things become pictures and how purchases are priced. OutfitWardrobe supplies the
 * things, and Told writes the result of Drawn as one line of text, so that order, names, colours
 * and hiding are compared at once. Most tests loop over a table of cases; EXPECT lets the
 * remaining cases run after one has failed.
 */
#include "rules/outfit.h"

#include <gtest/gtest.h>

namespace rules::outfit {
namespace {

// Flags, hidden kinds, price and offer keep their defaults until the wardrobe or a test sets them.
Thing Make(int64_t id, const std::string& kind, std::vector<Layer> layers) {
  Thing thing;
  thing.Id = id;
  thing.Kind = kind;
  thing.Layers = std::move(layers);
  return thing;
}

// A wardrobe with one of each: what can be cut, what cuts, what follows the face, what hides others.
struct OutfitWardrobe {
  // Layers are written as name, depth, tint, cut, and what is left out is false: the look at depth
  // 62 takes no colour.
  Thing Face = Make(108, "FULLFACES", {{"boy_face_hero", 60, true}, {"boy_face_hero_1_look", 62}});
  // One thing on both sides of the clothes: the back at depth 4 lies below them, the front at 70
  // above. Only the front has a cut picture.
  Thing Bob = Make(201, "HAIRS", {{"girl_hair_bob", 70, true, true}, {"girl_hair_bob_1_back", 4, true, false}});
  Thing Cap = Make(601, "HATS", {{"all_hat_cap", 80, true}, {"all_hat_cap_1_star", 81}});
  Thing Crown = Make(604, "HATS", {{"all_hat_crown", 80}});
  Thing Round = Make(701, "GLASSES", {{"all_glasses_round", 74, true}});
  Thing Tee = Make(301, "TSHIRTS", {{"all_top_tee", 36, true}});
  Thing Jeans = Make(401, "PANTS", {{"all_legs_jeans", 30, true}});
  Thing Dress = Make(421, "DRESSES", {{"girl_dress_summer", 42, true}});
  Thing Raincoat = Make(334, "COATS", {{"all_warm_raincoat", 46, true}});
  Thing Wings = Make(811, "WINGS", {{"all_back_wings", 2, true}});

  // Runs once all the things above are made, so that wings and raincoat can name each other's ids.
  OutfitWardrobe() {
    Cap.CutsHair = true;
    Round.FollowsFace = true;
    Dress.HidesKinds = {"PANTS", "TSHIRTS"};
    Raincoat.HidesThings = {Wings.Id};
    Wings.HidesThings = {Raincoat.Id};
    Face.IsSkin = true;
  }
};

// "name#colour" of each picture, the lowest first; what is hidden stands in brackets.
std::string Told(const std::vector<Worn>& worn) {
  std::string text;
  for (const auto& picture : Drawn(worn)) {
    std::string one = picture.Name + (picture.Colour.empty() ? "" : "#" + picture.Colour);
    if (picture.IsHidden) one = "(" + one + ")";
    text += (text.empty() ? "" : " ") + one;
  }
  return text;
}

// A place beside the kind's needs a fifth part: "all_hat_cap_1" has four and stays at HATS, and a
// "_CUT" behind the fifth is ignored.
TEST(Outfit, APictureTakesThePlaceOfItsKindOrOneBeside) {
  const struct {
    const char *Picture, *Place;
  } cases[] = {{"all_hat_cap", "HATS"},   {"all_hat_cap_1_star", "HATS_star"},    {"hat", "HATS"}, {"", "HATS"},
               {"all_hat_cap_1", "HATS"}, {"all_hat_cap_1_star_CUT", "HATS_star"}};
  for (const auto& one : cases) EXPECT_EQ(PlaceOf("HATS", one.Picture), one.Place) << one.Picture;
}

// "badge" is as long as a face's number but has no digits, and "12345" has digits but no '_'
// before them, so both stay.
TEST(Outfit, EndingsComeOff) {
  const struct {
    const char *Picture, *Plain;
  } cases[] = {{"girl_hair_bob_1_back_CUT", "girl_hair_bob_1_back"},
               {"all_glasses_round_00108", "all_glasses_round"},
               {"all_hat_cap_1_star", "all_hat_cap_1_star"},
               {"all_hat_cap_1_badge", "all_hat_cap_1_badge"},
               {"_CUT", ""},
               {"12345", "12345"}};
  for (const auto& one : cases) EXPECT_EQ(PlainName(one.Picture), one.Plain) << one.Picture;
}

TEST(Outfit, IsDrawnByFourRules) {
  // Declared before the cases, because they hold pointers to its things.
  const OutfitWardrobe w;
  // The expected order follows depth and not the order of wearing: hair at the back 4, hair in
  // front 70, cap 80, star 81. Star and look take no tint, so they show no '#' even when their
  // thing has a colour.
  const struct {
    const char* What;
    std::vector<outfit::Worn> Worn;
    const char* Drawn;
  } cases[] = {
      {"the lowest comes first, white is no tint",
       {{&w.Cap, "FF0000"}, {&w.Tee, "FFFFFF"}},
       "all_top_tee all_hat_cap#FF0000 all_hat_cap_1_star"},
      {"a cap cuts the hair that can be cut",
       {{&w.Bob, "112233"}, {&w.Cap, "FFFFFF"}},
       "girl_hair_bob_1_back#112233 girl_hair_bob_CUT#112233 all_hat_cap all_hat_cap_1_star"},
      {"a crown doesn't",
       {{&w.Bob, "112233"}, {&w.Crown, ""}},
       "girl_hair_bob_1_back#112233 girl_hair_bob#112233 all_hat_crown"},
      {"a new hat takes the place of the old one, which cuts no more",
       {{&w.Cap, "FF0000"}, {&w.Bob, ""}, {&w.Crown, ""}},
       "girl_hair_bob_1_back girl_hair_bob all_hat_crown"},
      {"glasses follow the face",
       {{&w.Round, ""}, {&w.Face, "F6C9A6"}},
       "boy_face_hero#F6C9A6 boy_face_hero_1_look all_glasses_round_00108"},
      {"without a face they are plain", {{&w.Round, ""}}, "all_glasses_round"},
      {"a dress hides what lies below",
       {{&w.Dress, ""}, {&w.Jeans, "0000FF"}, {&w.Tee, ""}},
       "(all_legs_jeans#0000FF) (all_top_tee) girl_dress_summer"},
      {"of two that hide each other the higher id is hidden",
       {{&w.Wings, ""}, {&w.Raincoat, ""}},
       "(all_back_wings) all_warm_raincoat"},
      {"nothing is worn", {}, ""},
  };
  for (const auto& one : cases) EXPECT_EQ(Told(one.Worn), one.Drawn) << one.What;
}

TEST(Outfit, OneColourHasOneName) {
  const OutfitWardrobe w;
  EXPECT_EQ(w.Cap.ColourFrom("#ff8800"), "FF8800");
  EXPECT_EQ(w.Cap.ColourFrom(""), White);
  // "default" has seven characters, so it is no colour.
  EXPECT_EQ(w.Cap.ColourFrom("#default"), White);
  EXPECT_EQ(w.Crown.ColourFrom("FF8800"), "") << "it takes none";
  // The face does have a tinted layer, but IsSkin settles the matter before the colour is looked
  // at.
  EXPECT_EQ(w.Face.OwnedColour("F6C9A6"), "") << "another skin needs no other face";
}

TEST(Outfit, ThingsAndCostumesHaveOnePrice) {
  OutfitWardrobe w;
  // An offer leaves out both its ends, so in whole seconds one from Noon - 1 to Noon + 1 holds at
  // Noon alone. Those of the costumes hold from Noon - 8 to Noon + 8.
  constexpr int64_t Noon = 1000;
  w.Cap.Price = 999;
  w.Tee.Price = 100;
  w.Jeans.Price = 700;
  w.Face.Price = 100;
  w.Cap.Offer = {Noon - 1, Noon + 1, 20};
  w.Tee.Offer = {Noon - 1, Noon + 1, 5};
  // The jeans are given without a colour, so the blue ones below count, while the tee must be
  // white. The face has a colour here, but as skin it matches any. NOTHING has no pieces, and no
  // case expects it.
  const std::vector<Costume> costumes = {{"SAILOR", {{&w.Tee, "FFFFFF"}, {&w.Jeans, ""}}, {Noon - 9, Noon + 9, 30}},
                                         {"GHOST", {{&w.Face, "FFFFFF"}}, {Noon - 9, Noon + 9, 50}},
                                         {"NOTHING", {}, {Noon - 9, Noon + 9, 90}}};
  const Worn cap{&w.Cap, "FF0000"}, tee{&w.Tee, "FFFFFF"}, redTee{&w.Tee, "FF0000"}, jeans{&w.Jeans, "0000FF"};
  // For the whole SAILOR 100 less 30 % is 70 and 700 less 30 % is 490; the cap is no part of it
  // and costs 799 by its own offer, which makes 1359. At Noon + 9 the offers of tee and costume
  // are both over, so the sum is 100 + 700, yet SAILOR is still named.
  const struct {
    const char* What;
    std::vector<Worn> Bought;
    int64_t Time, Total;
    std::vector<std::string> Costumes;
  } cases[] = {
      {"nothing", {}, Noon, 0, {}},
      {"an offer, without its fraction", {cap}, Noon, 799, {}},
      {"5 % of 100", {tee}, Noon, 95, {}},
      {"an offer holds between its ends", {cap}, Noon + 1, 999, {}},
      {"nor at its beginning", {cap}, Noon - 1, 999, {}},
      {"a costume at once, by its own offer", {tee, jeans, cap}, Noon, 70 + 490 + 799, {"SAILOR"}},
      {"in another colour it is none", {redTee, jeans}, Noon, 95 + 700, {}},
      {"nor if a piece is missing", {jeans}, Noon, 700, {}},
      {"a costume after its offer", {tee, jeans}, Noon + 9, 800, {"SAILOR"}},
      {"a costume's face on another skin", {{&w.Face, "7A4A30"}}, Noon, 50, {"GHOST"}},
  };
  for (const auto& one : cases) {
    const Bill bill = Price(one.Bought, costumes, one.Time);
    EXPECT_EQ(bill.Total, one.Total) << one.What;
    EXPECT_EQ(bill.Costumes, one.Costumes) << one.What;
    // Holds for an empty purchase too: no things, no lines.
    EXPECT_EQ(bill.Lines.size(), one.Bought.size());
  }
}

}  // namespace
}  // namespace rules::outfit
