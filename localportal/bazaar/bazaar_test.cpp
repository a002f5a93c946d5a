/*
 * Tests the shop inside a Town: the catalogue against the stock, buying and wearing, refusals,
 * offers around midnight, and the sizes of pictures. The fixture takes the way of a client: it
 * reads a player's state, changes some things, has the outfit drawn as pictures, and sends these
 * to Save with a price. Accounts are handed about as copies, so chips are looked up again whenever
 * they are compared.
 */
#include "localportal/bazaar/bazaar.h"

#include <gtest/gtest.h>

#include <QtCore/QFile>
#include <set>

#include "localportal/bazaar/figures.h"
#include "stage/town.h"

using namespace quillongames::api::bazaar;

namespace {

using rules::outfit::Worn;

using localportal::Database;

struct AtTheBazaar : testing::Test {
  localportal::Account Come(const std::string& name, const std::string& gender) {
    const auto account = Players.Create(name, false);
    Players.SetGender(account.Id, gender);
    // Looked up again, because the account from Create was made before the gender was set, and
    // Save refuses a player without one.
    return *Players.Find(account.Id);
  }
  // What somebody wears, with other things put on or, without a colour, taken off.
  std::vector<Worn> Wearing(const localportal::Account& who, const localportal::Clothes& changes,
                            const std::set<std::string>& without = {}) {
    // Keyed by kind, so that a change takes the place of what is worn there; a second hat would
    // otherwise be refused.
    std::map<std::string, Worn> worn;
    const State state = Shop.StateOf(who);
    for (const auto& told : state.avatar()) {
      const auto* thing = Goods.Find(int64_t(told.id()));
      worn[thing->Kind] = {thing, thing->ColourFrom(told.color())};
    }
    for (const auto& [name, colour] : changes)
      worn[Goods.Named(name).Kind] = {&Goods.Named(name), Goods.Named(name).ColourFrom(colour)};
    std::vector<Worn> all;
    for (const auto& [kind, one] : worn)
      if (!without.contains(kind)) all.push_back(one);
    return all;
  }
  localportal::Answer<SaveUserStateResponse> Save(const localportal::Account& who, const std::vector<Worn>& worn,
                                                  int64_t price) {
    SaveUserStateRequest request;
    request.set_order_price(uint64_t(price));
    // Hidden pictures are sent as well, so Save learns of a thing even where another covers it.
    for (const auto& picture : rules::outfit::Drawn(worn)) {
      auto& layer = *request.add_layers();
      layer.set_id(picture.Name);
      layer.set_color(picture.Colour);
    }
    return Shop.Save(who, request);
  }
  std::string ColourOf(const rules::outfit::Thing& thing) {
    // The first colour listed for the kind, which Save accepts because MayHave looks in the same
    // list.
    return thing.TakesColour() ? Goods.Listed().colours.at(Goods.Listed().kinds.at(thing.Kind).colours)[0] : "";
  }
  int64_t Chips(const localportal::Account& who) { return Players.Find(who.Id)->Chips; }

  // Town must stay first: the references below are taken from its portal, and members are
  // initialised in this order.
  stage::Town Town;
  localportal::Accounts& Players = Town.Portal().Get<localportal::Accounts>();
  localportal::Bazaar& Shop = Town.Portal().Get<localportal::Bazaar>();
  const localportal::Stock& Goods = Shop.Goods();
};

TEST_F(AtTheBazaar, TheCatalogueHoldsTogether) {
  std::set<std::string> pictures;
  for (const auto& [name, item] : Goods.Listed().things) {
    EXPECT_EQ(item.layers.front().name, name);
    for (const auto& layer : item.layers) {
      // Save finds a thing from the name of a picture, which works only while no picture belongs
      // to two.
      EXPECT_TRUE(pictures.insert(layer.name).second) << layer.name << " belongs to two things";
      EXPECT_EQ(rules::outfit::PlainName(layer.name), layer.name);
      EXPECT_TRUE(QFile::exists(QStringLiteral(":/figures/%1.png").arg(QString::fromStdString(layer.name))));
    }
  }
  for (const char* gender : {"girl", "boy"}) {
    const auto catalogue = Shop.Catalogue(gender);
    std::set<std::string> categories, kinds;
    for (const auto& category : catalogue.categories()) {
      categories.insert(category.id());
      // Catalogue keeps one category for each kind, so a kind listed twice would send its items to
      // the later one.
      for (const auto& kind : category.subcategories()) EXPECT_TRUE(kinds.insert(kind.id()).second) << kind.id();
    }
    EXPECT_EQ(categories.size(), 15u);
    int offers = 0, fresh = 0;
    for (const auto& item : catalogue.items()) {
      // The item without an id is the one that speaks for the skin; it has no category or layers
      // to check.
      if (item.id() == 0) continue;
      EXPECT_TRUE(categories.contains(item.category()) && kinds.contains(item.sub_category())) << item.id();
      EXPECT_FALSE(item.layers(0).id().starts_with(gender[0] == 'b' ? "girl_" : "boy_")) << item.layers(0).id();
      offers += item.has_offer();
      fresh += Database::Now() - item.release_date() < 30 * 24 * 60 * 60;
    }
    EXPECT_EQ(offers, 2) << gender;
    EXPECT_GT(fresh, 3) << gender;
    ASSERT_EQ(catalogue.costumes_size(), 4);
    EXPECT_EQ(std::count_if(catalogue.costumes().begin(), catalogue.costumes().end(),
                            [](const auto& costume) { return costume.has_offer(); }),
              1);
  }
}

TEST_F(AtTheBazaar, SellsWhatIsNewAtItsOwnPrice) {
  const auto lucy = Come("lucy", "h");
  const int64_t before = Chips(lucy);
  const auto hat = Wearing(lucy, {{"all_hat_crown", ""}});
  // Called for what it does to the stock: it sets the offers for now, which the price in the next
  // line depends on.
  Shop.Catalogue("girl");
  const int64_t price = rules::outfit::Price({{&Goods.Named("all_hat_crown"), ""}}, {}, Database::Now()).Total;

  EXPECT_TRUE(Save(lucy, hat, 0).Refused()) << "not for nothing";
  EXPECT_TRUE(Save(lucy, hat, price + 1).Refused());
  EXPECT_EQ(Chips(lucy), before);
  const std::string face = Shop.LookOf(lucy);
  ASSERT_FALSE(Save(lucy, hat, price).Refused());
  EXPECT_EQ(Chips(lucy), before - price);
  EXPECT_NE(Shop.LookOf(lucy), face) << "its address is another";
  EXPECT_EQ(rules::outfit::Drawn(Wearing(lucy, {})), rules::outfit::Drawn(hat)) << "the same figure";

  // With the hat off and on again, the price is 0 both times, since what was bought stays in the
  // wardrobe.
  ASSERT_FALSE(Save(lucy, Wearing(lucy, {}, {"HATS"}), 0).Refused());
  ASSERT_FALSE(Save(lucy, hat, 0).Refused()) << "it is hers";
  const auto cap = Wearing(lucy, {{"all_hat_cap", "FF6B6B"}});
  // Leaves exactly one chip: from 500, this pays in 1 - 500 = -499.
  Players.Pay(lucy.Id, 1 - Chips(lucy));
  EXPECT_EQ(Save(lucy, cap, rules::outfit::Price({{&Goods.Named("all_hat_cap"), "FF6B6B"}}, {}, Database::Now()).Total)
                .Refused()
                ->Text,
            "error no enough funds");
}

TEST_F(AtTheBazaar, RefusesWhatNobodyCanWear) {
  const auto tom = Come("tom", "m");
  // All but the last start from what tom wears and change one kind. The last sends no layers, and
  // fails because kinds that stay on are missing.
  const struct {
    const char* What;
    std::vector<rules::outfit::Worn> Worn;
  } cases[] = {
      {"a girl's hair", Wearing(tom, {{"girl_hair_bob", "6A4030"}})},
      {"a colour that isn't sold", Wearing(tom, {{"all_hat_cap", "123456"}})},
      {"a skin that there isn't", Wearing(tom, {{"boy_face_merry", "00FF00"}})},
      {"no hair", Wearing(tom, {}, {"HAIRS"})},
      {"nothing at all", {}},
  };
  for (const auto& one : cases) EXPECT_TRUE(Save(tom, one.Worn, 0).Refused()) << one.What;
}

TEST_F(AtTheBazaar, AnOfferGoesOnForWhoeverHasAFullBasket) {
  const auto lucy = Come("lucy", "h");
  Players.Pay(lucy.Id, 100'000);
  // Each call builds the catalogue anew, which also moves the offers to the Town's present day.
  const auto offered = [&] {
    const Catalog catalogue = Shop.Catalogue("girl");
    for (const auto& item : catalogue.items())
      if (item.has_offer()) return Goods.Find(int64_t(item.id()));
    throw std::runtime_error("there is no offer");
  };
  const auto* thing = offered();
  const std::string colour = ColourOf(*thing);
  const auto worn = Wearing(lucy, {{localportal::Stock::NameOf(*thing), colour}});
  const int64_t price = rules::outfit::Price({{thing, colour}}, {}, Database::Now()).Total;
  ASSERT_LT(price, thing->Price);
  constexpr int64_t Day = 24 * 60 * 60;
  // Midnight is worked out once, when the lambda is made, so both calls below mean the same one
  // even though the clock has moved. From day 3 at 05:00 it is the start of day 4.
  const auto afterMidnight = [&, midnight = (Database::Now() / Day + 1) * Day](int minutes) {
    Town.Loop().SetUtc(engine::Loop::Wall(std::chrono::seconds(midnight + minutes * 60)));
  };
  // Fifteen minutes is past the ten for which an offer goes on.
  afterMidnight(15);
  ASSERT_NE(offered(), thing);
  EXPECT_TRUE(Save(lucy, worn, price).Refused()) << "it is over";
  const auto* today = offered();
  const auto other = Wearing(lucy, {{localportal::Stock::NameOf(*today), ColourOf(*today)}});
  EXPECT_FALSE(Save(lucy, other, today->Price).Refused()) << "shown before it was on offer";
  // The clock goes back to 00:05. Ten minutes earlier is 23:55, when the first offer still held,
  // so its price is good again.
  afterMidnight(5);
  EXPECT_FALSE(Save(lucy, worn, price).Refused());
}

TEST_F(AtTheBazaar, ServesItsPicturesInFourSizes) {
  // Sizes are rounded, not cut off: 33 percent of 920 × 1840 is 303.6 × 607.2, which gives 304 ×
  // 607. A name without a file gives no bytes, and so an image of size 0 × 0.
  const struct {
    const char* Name;
    int Percent;
    QSize Size;
  } cases[] = {{"all_hat_cap", 100, {920, 1840}},
               {"all_hat_cap", 75, {690, 1380}},
               {"all_hat_cap", 33, {304, 607}},
               {"all_glasses_round_00101", 50, {460, 920}},  // there is none for this face: the plain one
               {"all_hat_cloud", 100, {0, 0}}};
  localportal::FigureFiles files;
  for (const auto& one : cases)
    EXPECT_EQ(QImage::fromData(QByteArray::fromStdString(files.Get(one.Name, one.Percent))).size(), one.Size)
        << one.Name;
}

}  // namespace
