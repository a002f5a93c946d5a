/*
 * Sells clothes for the players' figures: lists the catalogue, tells what a player wears and owns,
 * and saves a new outfit for chips. Requests come in through the handlers at the end, which share
 * one Bazaar. Its stock holds the things and their offers, and the offers must be set for a time
 * before prices are read. The wardrobe table keeps what was bought and the outfits table what is
 * worn. Until an outfit is saved, a player wears the newcomers' clothes, which count as owned
 * without a row.
 */
#include "localportal/bazaar/bazaar.h"

#include <QtCore/QCryptographicHash>
#include <algorithm>

#include "engine/packed.h"
#include "localportal/accounts/once.h"
#include "localportal/bazaar/figures.h"
#include "localportal/content/albums.h"
#include "localportal/http.h"
#include "localportal/profile/avatars.h"
#include "quillongames/api/bazaar/bazaar.rpc.h"
#include "rules/refusals.h"

namespace localportal {

using namespace quillongames::api::bazaar;
using rules::outfit::Thing, rules::outfit::Worn;

namespace {

constexpr const char* CatalogueFile = "bazaar/catalogue.json";
constexpr const char* PicturesPath = "/bazaar/catalog/";
// At 00:05 the price is also worked out for 23:55, so yesterday's offer still counts; at 00:15 it
// no longer does.
constexpr int64_t OfferGoesOn = 10 * 60;  // seconds, for whoever has a full basket
constexpr int64_t DaySeconds = 24 * 60 * 60;

// A tile shows so much of the figure, which is 460 × 920 units: `scale` makes it smaller there, and `anchor_y` moves
// its middle up.
constexpr double TileWidth = 272, MiddleOfFigure = 460;

// For a middle of 230 and a width of 136, the scale is 272 / 136 = 2 and anchor_y is (230 - 460) *
// 2 = -460. The width is a divisor and must not be zero.
template <class Record>
void Frame(Record& record, double middle, double width) {
  const double scale = TileWidth / width;
  using Number = decltype(record.scale());
  record.set_scale(Number(scale));
  record.set_anchor_y(Number((middle - MiddleOfFigure) * scale));
}

void Tell(const rules::outfit::Offer& offer, Offer& to) {
  to.set_from(offer.From);
  to.set_to(offer.To);
  to.set_discount(uint64_t(offer.Percent));
}

CustomItem Told(const Worn& one) {
  CustomItem item;
  item.set_id(int32_t(one.What->Id));
  if (!one.Colour.empty()) item.set_color_id("#" + one.Colour);
  return item;
}

// Throws if the catalogue can't be read; as m_stock is built from it, there is then no Bazaar at
// all.
std::string StockFile() {
  const auto file = engine::Packed::Read(CatalogueFile);
  if (!file) throw std::runtime_error(std::string(CatalogueFile) + ": " + file.Error);
  return file.Data;
}

}  // namespace

Bazaar::Bazaar(Portal& portal)
    : m_portal(portal), m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()), m_stock(StockFile()) {
  // The colour is part of the key, so one thing can be owned in several colours, with a row for
  // each.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS wardrobe (account INTEGER, thing INTEGER, colour TEXT, "
      "PRIMARY KEY (account, thing, colour))");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS outfits (account INTEGER, gender TEXT, clothes TEXT, PRIMARY KEY (account, gender))");
}

std::string Bazaar::GenderOf(const Account& who) { return who.Gender == "m" ? "boy" : who.Gender == "h" ? "girl" : ""; }

Catalog Bazaar::Catalogue(const std::string& gender) {
  // Offers live in the shared stock, and Save may have left them set for an earlier time, so they
  // are set again before anything is read.
  m_stock.SetOffers(Database::Now());
  const auto& list = m_stock.Listed();
  Catalog catalogue;
  catalogue.set_version("2");
  std::map<std::string, std::string> categories;  // of each kind
  const auto isSold = [&](const auto& named) {
    return Stock::IsFor(gender, named.first) && named.first != "all_face_plain";  // which is the sleeping doll's
  };
  for (const auto& told : list.categories) {
    auto& category = *catalogue.add_categories();
    category.set_id(told.id);
    const auto& example = gender == "boy" ? told.boy : told.girl;
    category.set_available(!example.worn.empty());
    if (example.worn.empty()) continue;
    auto& preview = *category.mutable_preview_item();
    Frame(preview, example.middle, example.width);
    for (const auto& [name, colour] : example.worn)
      *preview.add_items() = Told({&m_stock.Named(name), m_stock.Named(name).ColourFrom(colour)});
    for (const auto& id : told.kinds) {
      if (id == "SUITES") {
        category.add_subcategories()->set_id(id);
        continue;
      }
      if (std::none_of(list.things.begin(), list.things.end(),
                       [&](const auto& named) { return isSold(named) && named.second.kind == id; }))
        continue;
      const auto& kind = list.kinds.at(id);
      auto& subcategory = *category.add_subcategories();
      subcategory.set_id(id);
      subcategory.set_is_skin(kind.isSkin);
      subcategory.set_removable(!kind.staysOn);
      // A scale of 0 means that the category has no frame yet. The first kind sold gives it one
      // and gets none of its own; later kinds carry theirs in their subcategory.
      if (category.scale() == 0)
        Frame(category, kind.middle, kind.width);  // which holds for all that say nothing else
      else
        Frame(subcategory, kind.middle, kind.width);
      if (const auto colours = list.colours.find(kind.colours); colours != list.colours.end())
        for (const auto& colour : colours->second) subcategory.add_allowed_colors("#" + colour);
      categories[id] = told.id;
    }
  }
  auto& skin = *catalogue.add_items();  // it has no id, and says what changes with the skin
  for (const auto& [id, kind] : list.kinds)
    if (kind.isSkin) skin.add_secondary_subcategories(id);
  for (const auto& named : list.things) {
    if (!isSold(named)) continue;
    const auto& [name, told] = named;
    const Thing& thing = m_stock.Named(name);
    auto& item = *catalogue.add_items();
    item.set_id(uint64_t(thing.Id));
    item.set_price(uint64_t(thing.Price));
    // This throws for a kind not entered above, so whatever is sold to a gender must have its kind
    // in a category with an example for that gender.
    item.set_category(categories.at(thing.Kind));
    item.set_sub_category(thing.Kind);
    item.set_can_change_color(thing.TakesColour());
    item.set_face_masked(thing.FollowsFace);
    item.set_need_hair_cut(thing.CutsHair);
    item.set_available(thing.Kind != "CHEST" && thing.Kind != "LEGS" && thing.Kind != "SHADOW");
    // The age is in days, and the division drops the time of day: on day 20000 at 05:00, an age of
    // 3 gives the start of day 19997. The date moves along with the clock, so the thing stays as
    // new as the catalogue says.
    item.set_release_date((Database::Now() / DaySeconds - told.age) * DaySeconds);
    for (const auto& told : thing.Layers) {
      auto& layer = *item.add_layers();
      layer.set_id(told.name);
      layer.set_depth(uint64_t(told.depth));
      layer.set_can_change_color(told.tint);
      layer.set_can_hair_cut(told.cut);
    }
    for (const auto& kind : thing.HidesKinds) item.mutable_incompatible()->add_subcategories(kind);
    for (const int64_t id : thing.HidesThings) item.mutable_incompatible()->add_items()->set_id(uint64_t(id));
    if (thing.Offer.Percent) Tell(thing.Offer, *item.mutable_offer());
  }
  for (const auto& costume : m_stock.CostumesFor(gender)) {
    auto& told = *catalogue.add_costumes();
    told.set_id(costume.Id);
    told.mutable_preview_item()->set_scale(1);
    for (const auto& piece : costume.Pieces) *told.mutable_preview_item()->add_items() = Told(piece);
    if (costume.Offer.Percent) Tell(costume.Offer, *told.mutable_offer());
  }
  return catalogue;
}

Clothes Bazaar::WornBy(const Account& who) {
  const std::string gender = GenderOf(who);
  if (gender.empty()) return {};
  const auto kept = m_database.Ask("SELECT clothes FROM outfits WHERE account = ? AND gender = ?", {who.Id, gender});
  Clothes clothes;
  // Clothes that can't be read back count as none saved.
  if (kept.empty() || !rules::FromJson(kept[0].Text(0), clothes)) return m_stock.Listed().newcomers.at(gender);
  return clothes;
}

std::map<int64_t, std::vector<std::string>> Bazaar::OwnedBy(const Account& who) {
  std::map<int64_t, std::vector<std::string>> owned;
  const auto& newcomers = m_stock.Listed().newcomers;
  // Looked up with find, as the gender may be empty; such a player owns just what the table holds.
  if (const auto first = newcomers.find(GenderOf(who)); first != newcomers.end())
    for (const Worn& one : m_stock.Dress(first->second))
      owned[one.What->Id].push_back(one.What->OwnedColour(one.Colour));
  for (const auto& row :
       m_database.Ask("SELECT thing, colour FROM wardrobe WHERE account = ? ORDER BY rowid", {who.Id})) {
    auto& colours = owned[row.Int(0)];
    // The table's key keeps its rows apart, but a row can still repeat a colour that the
    // newcomers' clothes gave.
    if (std::find(colours.begin(), colours.end(), row.Text(1)) == colours.end()) colours.push_back(row.Text(1));
  }
  return owned;
}

State Bazaar::StateOf(const Account& who) {
  State state;
  const auto add = [](State::Item& item, int64_t id, const std::string& colour) {
    item.set_id(uint64_t(id));
    item.set_color(colour);
  };
  for (const Worn& one : m_stock.Dress(WornBy(who))) {
    add(*state.add_avatar(), one.What->Id, one.Colour);
    if (one.What->IsSkin) state.set_skin_color(one.Colour);
  }
  // Things bought for the other gender stay owned, but are left out here.
  for (const auto& [id, colours] : OwnedBy(who))
    if (Stock::IsFor(GenderOf(who), Stock::NameOf(*m_stock.Find(id))))
      for (const auto& colour : colours) add(*state.add_wardrobe(), id, colour);
  return state;
}

// What the shop offers this thing in, by itself or in a costume.
bool Bazaar::MayHave(const Worn& one) const {
  const auto& list = m_stock.Listed();
  if (one.Colour.empty()) return true;
  const auto colours = list.colours.find(list.kinds.at(one.What->Kind).colours);
  if (colours != list.colours.end() &&
      std::find(colours->second.begin(), colours->second.end(), one.Colour) != colours->second.end())
    return true;
  // A costume may have a piece in a colour that its kind isn't otherwise sold in.
  return std::any_of(list.costumes.begin(), list.costumes.end(), [&](const auto& costume) {
    const auto piece = costume.second.find(Stock::NameOf(*one.What));
    return piece != costume.second.end() && piece->second == one.Colour;
  });
}

// Works back from pictures to things: each layer leads to its thing, and the things make up the
// outfit. The checks and the payment come before the first write, so a refusal leaves both tables
// as they were.
Answer<SaveUserStateResponse> Bazaar::Save(const Account& who, const SaveUserStateRequest& request) {
  const auto refuse = [](const std::string& why) { return Refusal{engine::Status::InvalidArgument, why}; };
  const std::string gender = GenderOf(who);
  if (gender.empty()) return refuse("boy or girl?");

  std::map<std::string, Worn> worn;  // by their kinds
  for (const auto& layer : request.layers()) {
    const Thing* thing = m_stock.Of(layer.id());
    if (!thing || !Stock::IsFor(gender, Stock::NameOf(*thing))) return refuse("nobody can wear " + layer.id());
    // The first layer of a kind enters its thing with the colour that ColourFrom gives for none.
    // Further layers find that entry, so a different thing of the same kind shows up as a mismatch
    // below.
    auto& one = worn.try_emplace(thing->Kind, Worn{thing, thing->ColourFrom({})}).first->second;
    if (one.What != thing) return refuse("two " + thing->Kind);
    const std::string name = rules::outfit::PlainName(layer.id());
    // A layer can be named for a face, such as all_glasses_round_00101, while the thing lists it
    // under its plain name.
    const auto drawn = std::find_if(thing->Layers.begin(), thing->Layers.end(),
                                    [&](const auto& each) { return each.name == layer.id() || each.name == name; });
    // Layers without a tint have no say in the colour, whatever the request sends with them.
    if (drawn->tint) one.Colour = thing->ColourFrom(layer.color());
  }
  // Kinds that stay on may be exchanged but not dropped. The measure is what is worn now, and
  // PANTS are exempt.
  for (const Worn& before : m_stock.Dress(WornBy(who)))
    if (m_stock.Listed().kinds.at(before.What->Kind).staysOn && before.What->Kind != "PANTS" &&
        !worn.contains(before.What->Kind))
      return refuse(before.What->Kind + " cannot come off");

  const auto owned = OwnedBy(who);
  std::vector<Worn> bought;
  Clothes clothes;
  for (const auto& [_, one] : worn) {
    clothes[Stock::NameOf(*one.What)] = one.Colour;
    const auto mine = owned.find(one.What->Id);
    const bool isMine = mine != owned.end() && std::find(mine->second.begin(), mine->second.end(),
                                                         one.What->OwnedColour(one.Colour)) != mine->second.end();
    // Whatever is owned may be worn without asking whether its colour is still sold, except a
    // skin, whose colour is checked each time.
    if ((!isMine || one.What->IsSkin) && !MayHave(one)) return refuse("it has no such colour");
    if (!isMine) bought.push_back(one);
  }

  // The offers are set first because the costumes and the price depend on them. They stay set for
  // that time afterwards.
  const auto costs = [&](int64_t time) {
    m_stock.SetOffers(time);
    return rules::outfit::Price(bought, m_stock.CostumesFor(gender), time);
  };
  const int64_t price = int64_t(request.order_price()), time = Database::Now();
  // If a thing costs 500 and today's offer makes it 400, both are accepted, and so is yesterday's
  // total until 00:10. That last one is worked out only when the others don't match.
  const auto now = costs(time);
  // Whoever was shown no offer, since it is new or their clock is wrong, pays what they were shown.
  if (price != now.Total && price != now.Before && price != costs(time - OfferGoesOn).Total)
    return Refusal{engine::Status::FailedPrecondition, "the price has changed"};
  if (!m_accounts.Pay(who.Id, -price))
    return Refusal{engine::Status::FailedPrecondition, rules::refusals::TooFewChipsForClothes};

  // A plain INSERT will do: bought holds at most one thing of a kind, and none in a colour already
  // owned.
  for (const Worn& one : bought)
    m_database.Run("INSERT INTO wardrobe (account, thing, colour) VALUES (?, ?, ?)",
                   {who.Id, one.What->Id, one.What->OwnedColour(one.Colour)});
  m_database.Run("INSERT OR REPLACE INTO outfits (account, gender, clothes) VALUES (?, ?, ?)",
                 {who.Id, gender, rules::ToJson(clothes)});
  m_portal.Get<Albums>().ChooseNone(who.Id);
  SaveUserStateResponse response;
  // The outfit must be stored by now, since LookOf and BustOf read it from the database.
  response.mutable_avatar()->set_url(AvatarOf(m_portal, who));
  return response;
}

// The same clothes give the same eight hex digits, whoever wears them.
std::string Bazaar::LookOf(const Account& who) {
  const std::string clothes = rules::ToJson(WornBy(who));
  return QCryptographicHash::hash(QByteArray::fromStdString(clothes), QCryptographicHash::Md5)
      .toHex()
      .left(8)
      .toStdString();
}

// The database is read here, before returning. The function that comes back holds only its own
// copies and a share in m_busts, so it doesn't touch the Bazaar when it runs on another thread.
std::function<QImage()> Bazaar::BustOf(const Account& who) {
  const std::string gender = GenderOf(who);
  if (gender.empty()) return nullptr;
  const Clothes clothes = WornBy(who);
  if (clothes == m_stock.Listed().newcomers.at(gender))
    return [path = QStringLiteral(":/people/newcomer-%1.png").arg(QString::fromStdString(gender))] {
      return QImage(path);
    };
  return [busts = m_busts, pictures = rules::outfit::Drawn(m_stock.Dress(clothes))] { return busts->Of(pictures); };
}

namespace {

// "BOY/75/all_hat_cap.png", or without the number in full size.
HttpAnswer ServePicture(const Stock& stock, const std::shared_ptr<FigureFiles>& files, const std::string& path) {
  const auto parts = QString::fromStdString(path).split(u'/');
  const int percent = parts.size() == 3 ? parts[1].toInt() : 100;
  // Text that is no number becomes 0 and is turned away, and so is 100: full size has only the
  // short form. BOY and GIRL must be there, but lead to the same picture.
  const bool isPlace = parts.size() == 2 || (parts.size() == 3 && (percent == 75 || percent == 50 || percent == 33));
  const std::string name = parts.back().section(u'.', 0, 0).toStdString();
  if (!isPlace || (parts[0] != u"BOY" && parts[0] != u"GIRL") || !parts.back().endsWith(QStringLiteral(".png")) ||
      !stock.Of(name))
    return {.Status = 404};
  return {
      .Later = [files, name, percent] { return HttpAnswer{.Body = files->Get(name, percent), .Type = "image/png"}; }};
}

const Serves bazaar([](Portal& portal) {
  auto& bazaar = portal.Get<Bazaar>();
  OnSignedIn<rpc::Bazaar::GetCatalog>(portal,
                                      [&bazaar](const Account&, const GetCatalogRequest& request) -> Answer<Catalog> {
                                        // The gender comes from the request, not the account, and
                                        // anything but GENDER_BOY gets the girls' catalogue.
                                        return bazaar.Catalogue(request.gender() == GENDER_BOY ? "boy" : "girl");
                                      });
  OnOwn<rpc::Bazaar::GetOwnerState>(
      portal, [&bazaar](const Account& who, const User&) -> Answer<State> { return bazaar.StateOf(who); });
  OnChips<rpc::Bazaar::SetOwnerState>(
      portal, [&bazaar](const Account& who, const SaveUserStateRequest& request) { return bazaar.Save(who, request); });
  // FigureFiles has a mutex and can't be copied, so the handler and the work it puts off share one
  // by pointer.
  portal.Get<Http>().On(PicturesPath, [&bazaar, files = std::make_shared<FigureFiles>()](const HttpRequest& request) {
    return ServePicture(bazaar.Goods(), files, request.Path.substr(std::string_view(PicturesPath).size()));
  });
});

}  // namespace
}  // namespace localportal
