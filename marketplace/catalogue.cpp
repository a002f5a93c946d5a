/*
 * Turns the portal's message into what the shop looks things up in: kinds, things, categories and
 * costumes. The constructor does this in an order that matters: kinds first, because a thing
 * without a known one is dropped, then things, and last the examples and costumes, whose pieces
 * are looked up with Find. The things live in m_things, and the lists and pieces only point into
 * it. A Placing says how near a tile looks at the figure, and PartFor turns that into fractions of
 * its picture.
 */
#include "marketplace/catalogue.h"

#include <QtCore/QDebug>
#include <algorithm>

namespace marketplace {
namespace {

constexpr double FigureWidth = 460, FigureHeight = 920, TileWidth = 272;
constexpr double LeastScale = 0.1, MostScale = 5;
// Keeps a price within int64_t, with room to add up millions of them.
constexpr uint64_t HighestPrice = 1'000'000'000'000;
constexpr const char* CostumesCategory = "COSTUMES";
constexpr std::array ToCome = {"PETS", "BACKGROUNDS"};
constexpr std::array BodyKinds = {"CHEST", "LEGS", "SHADOW", "BACKGROUNDS", "PETS"};

rules::outfit::Offer OfferFrom(const wire::Offer& told) {
  // Capped before it is narrowed to int, so a discount of 250 becomes 100 and a huge one can't
  // wrap round.
  return {told.from(), told.to(), int(std::min<uint64_t>(told.discount(), 100))};
}

// Those that there are; `isWhole` says whether all of them are.
std::vector<Worn> PiecesFrom(const Catalogue& catalogue, const wire::PreviewItem& told, bool& isWhole) {
  // isWhole is only ever cleared here, so the caller has to set it first.
  std::vector<Worn> pieces;
  for (const auto& item : told.items()) {
    const Thing* thing = catalogue.Find(item.id());
    if (thing)
      pieces.push_back({thing, item.color_id().empty() ? std::string() : thing->ColourFrom(item.color_id())});
    else
      isWhole = false;
  }
  return pieces;
}

// 0 says nothing, and what nobody could see is none either.
template <class Record>
Placing PlacingFrom(const Record& told, const Placing& otherwise) {
  // Each value falls back by itself: a scale of 0 with an anchor of 50 gives the other placing's
  // scale and 50.
  const double scale = told.scale(), up = told.anchor_y();
  return {scale >= LeastScale && scale <= MostScale ? scale : otherwise.Scale,
          up != 0 && std::abs(up) < FigureHeight ? up : otherwise.Up};
}

}  // namespace

QRectF Placing::PartFor(double ratio) const {
  // With Scale 1, Up 0 and ratio 1 the part is 272 by 272 units round the middle at 460: x 0.20, y
  // 0.35, width 0.59, height 0.30. Below a scale of about 0.59 it is wider than the figure and x
  // turns negative.
  const double width = TileWidth / Scale, height = width / ratio, middle = FigureHeight / 2 + Up / Scale;
  return {(FigureWidth - width) / 2 / FigureWidth, (middle - height / 2) / FigureHeight, width / FigureWidth,
          height / FigureHeight};
}

Catalogue::Catalogue(const wire::Catalog& told) {
  const Placing whole{0.3, 0};
  for (const auto& one : told.categories()) {
    const Placing placing = PlacingFrom(one, whole);
    for (const auto& filter : one.subcategories()) {
      marketplace::Kind kind{.Id = filter.id(),
                             .Category = one.id(),
                             .IsSkin = filter.is_skin(),
                             .ComesOff = filter.removable(),
                             .Placing = PlacingFrom(filter, placing)};
      for (const auto& told : filter.allowed_colors()) {
        const std::string colour = rules::outfit::ColourFrom(told);
        // Compared after the conversion, so two entries that come to the same colour are listed
        // once, in the order told.
        if (std::find(kind.Colours.begin(), kind.Colours.end(), colour) == kind.Colours.end())
          kind.Colours.push_back(colour);
      }
      // A filter told under two categories stays with the first.
      Kinds.try_emplace(filter.id(), std::move(kind));
    }
  }
  for (const auto& item : told.items()) {
    if (item.id() == 0 || !Kinds.contains(item.sub_category())) continue;  // 0 is no thing
    Thing thing;
    thing.Id = int64_t(item.id());
    thing.Kind = item.sub_category();
    thing.IsSkin = Kinds.at(thing.Kind).IsSkin;
    thing.CutsHair = item.need_hair_cut();
    thing.FollowsFace = item.face_masked();
    thing.Price = int64_t(std::min(item.price(), HighestPrice));
    if (item.has_offer()) thing.Offer = OfferFrom(item.offer());
    for (const auto& layer : item.layers())
      thing.Layers.push_back({layer.id(), int(layer.depth()), layer.can_change_color(), layer.can_hair_cut()});
    for (const auto& hidden : item.incompatible().subcategories()) thing.HidesKinds.push_back(hidden);
    for (const auto& hidden : item.incompatible().items()) thing.HidesThings.push_back(int64_t(hidden.id()));
    const auto [kept, isNew] = m_things.try_emplace(thing.Id, std::move(thing));
    // The first thing with an id wins; a repeated one must not enter the lists twice.
    if (!isNew) continue;
    Released[kept->first] = item.release_date();
    Things.push_back(&kept->second);
    if (item.available()) ForSale.push_back(&kept->second);
  }
  // A second pass, since the examples need the things from the loop above.
  for (const auto& one : told.categories()) {
    Category category{.Id = one.id(),
                      .IsOpen = std::find(ToCome.begin(), ToCome.end(), one.id()) == ToCome.end(),
                      .HasCostumes = one.id() == CostumesCategory,
                      .ExamplePlacing = PlacingFrom(one.preview_item(), PlacingFrom(one, whole))};
    for (const auto& filter : one.subcategories())
      if (IsShown(filter.id())) category.Kinds.push_back(filter.id());
    // Not looked at afterwards: an example may lack pieces, while a costume may not.
    bool isWhole = true;
    category.Example = PiecesFrom(*this, one.preview_item(), isWhole);
    Categories.push_back(std::move(category));
  }
  for (const auto& one : told.costumes()) {
    // A costume without any pieces doesn't count as whole.
    bool isWhole = one.preview_item().items_size() > 0;
    rules::outfit::Costume costume{one.id(), PiecesFrom(*this, one.preview_item(), isWhole),
                                   one.has_offer() ? OfferFrom(one.offer()) : rules::outfit::Offer()};
    if (isWhole)
      Costumes.push_back(std::move(costume));
    else
      qWarning("The costume %s has pieces that nobody sells", one.id().c_str());
  }
}

const Thing* Catalogue::Find(int64_t id) const {
  const auto found = m_things.find(id);
  return found == m_things.end() ? nullptr : &found->second;
}

const std::vector<std::string>& Catalogue::SkinColours() const {
  // Static, so that the reference returned stays good when there are no faces.
  static const std::vector<std::string> none;
  const auto faces = Kinds.find("FULLFACES");
  return faces == Kinds.end() ? none : faces->second.Colours;
}

bool Catalogue::IsShown(const std::string& kind) {
  return std::find(BodyKinds.begin(), BodyKinds.end(), kind) == BodyKinds.end();
}

}  // namespace marketplace
