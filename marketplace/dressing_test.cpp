/*
 * Tries Dressing on what the local portal sells. Come makes a player and builds the catalogue and
 * the Dressing from the portal's messages; the tests then choose, take off and save, and read the
 * outcome as a set of visible names or as a short basket text. The last two tests change or write
 * the catalogue by hand, to see what becomes of things no longer sold and of entries that make no
 * sense.
 */
#include "marketplace/dressing.h"

#include <gmock/gmock.h>

#include "localportal/bazaar/bazaar.h"
#include "stage/town.h"

namespace marketplace {
namespace {

using What = Change::Kind;

// Before the mirror, with all that the local portal sells.
struct Mirror : testing::Test {
  // Must run before the other helpers, which use Sells and Me. It may run again for another
  // gender: the old Dressing holds its own share of the old catalogue until it is replaced.
  void Come(const std::string& gender) {
    auto& players = Town.Portal().Get<localportal::Accounts>();
    auto account = players.Create("player", false);
    players.SetGender(account.Id, gender == "boy" ? "m" : "h");
    Sells = std::make_shared<const Catalogue>(Shop.Catalogue(gender));
    Me.emplace(Sells, Shop.StateOf(*players.Find(account.Id)));
  }
  const Thing& Named(const std::string& name) {
    for (const Thing* thing : Sells->Things)
      if (thing->Layers.front().name == name) return *thing;
    throw std::invalid_argument("nobody sells " + name);
  }
  void Choose(const std::string& name, const std::string& colour = "FF6B6B") { Me->Choose(Named(name), colour); }
  // What is seen of me, without the body and what lies below.
  std::set<std::string> Seen() {
    std::set<std::string> seen;
    for (const auto& picture : rules::outfit::Drawn(Me->Tried())) {
      const std::string name = rules::outfit::PlainName(picture.Name);
      if (!picture.IsHidden && !name.starts_with("all_body") && !name.starts_with("all_under") &&
          rules::outfit::PlaceOf("", name).empty())
        seen.insert(name.substr(name.find('_') + 1));
    }
    return seen;
  }
  // "+hat_cap -skirt_swing =top_tee": bought, taken off, from the wardrobe.
  std::string Basket() {
    std::string told;
    for (const Change& change : Me->Changes()) {
      const char* sign = change.What == What::Buy ? "+" : change.What == What::TakeOff ? "-" : "=";
      // The skin has no thing to name. Its underscore comes first, so that the cut below leaves
      // "skin".
      const std::string name = change.Thing.What ? change.Thing.What->Layers.front().name : "_skin";
      told += (told.empty() ? "" : " ") + (sign + name.substr(name.find('_') + 1));
    }
    return told;
  }

  stage::Town Town;
  // Refers into Town, which must therefore be declared before it.
  localportal::Bazaar& Shop = Town.Portal().Get<localportal::Bazaar>();
  std::shared_ptr<const Catalogue> Sells;
  std::optional<Dressing> Me;
};

TEST_F(Mirror, ACostumeComesOffWithoutTheSkin) {
  Come("girl");
  const auto& costume = Sells->Costumes.front();
  const std::string skin = Sells->SkinColours().back();
  // With the skin worn already, nobody could tell whether the chosen one was kept.
  ASSERT_NE(skin, Me->Skin());
  const auto before = Seen();
  Me->ChooseSkin(skin);
  Me->Choose(costume);
  // The costume isn't saved yet, so this drops the choices and what was worn before is back.
  Me->TakeOff(costume);
  EXPECT_EQ(Seen(), before);
  EXPECT_EQ(Me->Skin(), skin);

  Me->Choose(costume);
  Me->Save();
  Me->ChooseSkin(Sells->SkinColours().front());
  // Saved now, and nothing but the skin differs, so the pieces themselves come off.
  Me->TakeOff(costume);
  EXPECT_FALSE(Me->IsTried(costume)) << "though I wear it";
  EXPECT_EQ(Me->Skin(), Sells->SkinColours().front());
}

TEST_F(Mirror, ShowsWhatIChoose) {
  Come("girl");
  const std::set<std::string> before = {"face_sunny", "hair_bob", "top_tee", "skirt_swing", "shoes_sneakers"};
  ASSERT_EQ(Seen(), before);
  // Each case chooses its things in this order, which matters: wings and raincoat appear both ways
  // round, and the later one stays.
  const struct {
    const char* What;
    std::vector<std::string> Chosen;
    const char* Basket;
    std::vector<std::string> Seen, Unseen;
  } cases[] = {
      {"trousers: the skirt that hides them comes off",
       {"all_legs_jeans"},
       "+legs_jeans -skirt_swing",
       {"legs_jeans"},
       {"skirt_swing"}},
      {"a dress over it all", {"girl_dress_summer"}, "+dress_summer", {"dress_summer"}, {"skirt_swing", "top_tee"}},
      {"trousers that nobody sees any more aren't bought",
       {"all_legs_jeans", "girl_dress_summer"},
       "+dress_summer",
       {"dress_summer"},
       {"legs_jeans"}},
      {"another hat takes the place of the first",
       {"all_hat_cap", "all_hat_crown"},
       "+hat_crown",
       {"hat_crown"},
       {"hat_cap"}},
      {"a raincoat makes the wings go",
       {"all_back_wings", "all_warm_raincoat"},
       "+warm_raincoat",
       {"warm_raincoat"},
       {"back_wings"}},
      {"and the other way round",
       {"all_warm_raincoat", "all_back_wings"},
       "+back_wings",
       {"back_wings"},
       {"warm_raincoat"}},
      {"shoes below the astronaut's suit",
       {"all_space_suit", "all_shoes_boots"},
       "+shoes_boots",
       {"shoes_boots"},
       {"space_suit"}},
      {"what I wear already", {"girl_skirt_swing"}, "+skirt_swing", {"skirt_swing"}, {}},  // in another colour
  };
  for (const auto& one : cases) {
    for (const auto& name : one.Chosen) Choose(name);
    EXPECT_EQ(Basket(), one.Basket) << one.What;
    for (const auto& name : one.Seen) EXPECT_TRUE(Seen().contains(name)) << one.What << ": " << name;
    for (const auto& name : one.Unseen) EXPECT_FALSE(Seen().contains(name)) << one.What << ": " << name;
    // The newest comes off first. The other way round, trousers below a dress would not be tried
    // on when their turn comes, so TakeOff would leave their choice alone and they would be back
    // once the dress is gone.
    for (auto name = one.Chosen.rbegin(); name != one.Chosen.rend(); ++name) Me->TakeOff(Named(*name).Kind);
    EXPECT_EQ(Seen(), before) << one.What << ": all is back without it";
    Me->UndoAll();
  }
}

TEST_F(Mirror, TakesOffWhatIWearAndPutsItBack) {
  Come("girl");
  Me->TakeOff("SHOES");
  // Hair is worn and its kind doesn't come off, so this does nothing.
  Me->TakeOff("HAIRS");
  EXPECT_EQ(Basket(), "-shoes_sneakers") << "hair stays on";
  // Only what is to be bought has a price.
  EXPECT_EQ(Me->Price(localportal::Database::Now()).Total, 0);
  Me->Undo(Me->Changes().front());
  EXPECT_EQ(Basket(), "");

  Choose("all_legs_jeans");
  // Choices come before what is taken off, so the last change is the skirt's. As the skirt hides
  // the trousers, undoing it drops their choice as well.
  Me->Undo(Me->Changes().back());
  EXPECT_EQ(Basket(), "") << "who keeps the skirt does without the trousers";
}

TEST_F(Mirror, AColourIsBoughtAnewAndASkinIsFree) {
  Come("boy");
  const Thing& tee = Named("all_top_tee");
  EXPECT_EQ(Me->ColourOf(tee), "FF6B6B") << "the one that I own";
  Me->ChooseColour("TSHIRTS", "27B872");
  EXPECT_EQ(Basket(), "+top_tee");
  EXPECT_EQ(Me->ColourOf(Named("all_top_star")), "27B872") << "the whole kind has it";
  Me->ChooseColour("TSHIRTS", "FF6B6B");
  Me->ChooseSkin("7A4A30");
  EXPECT_EQ(Basket(), "=skin");
  for (const Worn& one : Me->Tried())
    if (one.What->IsSkin) EXPECT_EQ(one.Colour, "7A4A30") << one.What->Kind;
  Me->Save();
  EXPECT_EQ(Basket(), "");
  EXPECT_EQ(Me->Skin(), "7A4A30");
}

TEST_F(Mirror, ACostumeDressesMeWhole) {
  for (const char* gender : {"girl", "boy"}) {
    Come(gender);
    const auto ring = std::ranges::find(Sells->Costumes, "RINGMASTER", &rules::outfit::Costume::Id);
    Me->Choose(*ring);
    EXPECT_TRUE(Me->IsTried(*ring));
    // A boy pays 600 more, here and below, for the one piece that girls do without.
    EXPECT_EQ(Me->Price(0).Total, gender[0] == 'b' ? 9400 : 8800) << "girls do without the moustache";
    EXPECT_EQ(Me->Price(0).Costumes, std::vector<std::string>{"RINGMASTER"});
    const auto trousers = Me->ColourOf(Named("all_legs_jeans"));
    EXPECT_EQ(trousers, "FFFFFF") << "white is a colour, too";
    EXPECT_FALSE(Seen().contains("skirt_swing") || Seen().contains("top_tee"));

    Me->UndoAll();
    // Owning the bow makes the costume incomplete as a purchase: its other pieces are paid for at
    // their own prices.
    Choose("all_neck_bow", "FFFFFF");
    Me->Save();
    EXPECT_EQ(Me->PriceOf(*ring, 0).Total, gender[0] == 'b' ? 8900 : 8300) << "only the rest";
    EXPECT_TRUE(Me->PriceOf(*ring, 0).Costumes.empty()) << "without the discount";
    Me->Choose(*ring);
    Me->Save();
    EXPECT_TRUE(Me->Owns(*ring));
    EXPECT_EQ(Me->PriceOf(*ring, 0).Total, 0);
  }
}

// What another portal may tell.
TEST_F(Mirror, KeepsWhatIsNoLongerSoldAndShowsOnePriceForAnyColour) {
  Come("girl");
  wire::Catalog told = Shop.Catalogue("girl");
  // Withdrawn from sale, but the player below owns one: it must be missing from ForSale and still
  // be in the wardrobe.
  for (auto& item : *told.mutable_items())
    if (item.id() == 602) item.set_available(false);
  auto& sailor = *told.add_costumes();
  sailor.set_id("SAILOR");
  // Without a colour each piece takes the one in which the shop shows it, so the shirt that she
  // wears counts as owned.
  for (const int id : {301, 601}) sailor.mutable_preview_item()->add_items()->set_id(id);  // in any colour
  for (auto& category : *told.mutable_categories())
    for (auto& kind : *category.mutable_subcategories())
      if (kind.id() == "HATS") *kind.add_allowed_colors() = "#ff6b6b";  // once more

  // Come has made a single player, who is looked up by the id 1.
  wire::State state = Shop.StateOf(*Town.Portal().Get<localportal::Accounts>().Find(1));
  auto& hat = *state.add_wardrobe();
  hat.set_id(602);
  hat.set_color("FF6B6B");
  Sells = std::make_shared<const Catalogue>(told);
  Me.emplace(Sells, state);
  EXPECT_EQ(Sells->Kinds.at("HATS").Colours.size(), 12u);
  EXPECT_TRUE(std::ranges::none_of(Sells->ForSale, [](const Thing* thing) { return thing->Id == 602; }));
  EXPECT_TRUE(std::ranges::any_of(Me->Wardrobe(), [](const Worn& one) { return one.What->Id == 602; }));

  const auto& costume = Sells->Costumes.back();
  // Asked before the costume is chosen and compared with the basket afterwards: both must settle
  // on the same colour for the cap.
  const int64_t price = Me->PriceOf(costume, 0).Total;
  EXPECT_EQ(price, 900) << "the cap: she has a shirt";
  Me->Choose(costume);
  EXPECT_EQ(Me->Price(0).Total, price);
}

TEST_F(Mirror, BearsACatalogueThatMakesNoSense) {
  wire::Catalog told;
  EXPECT_TRUE(Catalogue(told).Things.empty());
  auto& hats = *told.add_categories();
  hats.set_id("HEADGEAR");
  hats.add_subcategories()->set_id("HATS");
  auto& hat = *told.add_items();
  // The one item here that makes sense. The others lack an id or belong to a kind that no category
  // has, and of the costumes one has no pieces and the other a piece that nobody sells.
  hat.set_id(7);
  hat.set_sub_category("HATS");
  hat.set_available(true);
  told.add_items()->set_sub_category("HATS");  // no id: the skin's entry
  auto& lost = *told.add_items();
  lost.set_id(8);
  lost.set_sub_category("CLOUDS");
  told.add_costumes()->set_id("EMPTY");
  auto& half = *told.add_costumes();
  half.set_id("HALF");
  half.mutable_preview_item()->add_items()->set_id(7);
  half.mutable_preview_item()->add_items()->set_id(99);
  const auto catalogue = std::make_shared<const Catalogue>(told);
  EXPECT_EQ(catalogue->Things.size(), 1u);
  EXPECT_TRUE(catalogue->Costumes.empty());
  // An empty state: nothing worn, nothing owned, and no skin colour to fall back on.
  Dressing me(catalogue, {});
  me.Choose(*catalogue->Things[0], "");
  EXPECT_EQ(me.Changes().size(), 1u);
}

}  // namespace
}  // namespace marketplace
