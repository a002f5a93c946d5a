#include "localportal/bazaar/stock.h"

#include <stdexcept>

#include "rules/chance.h"

namespace localportal {

using rules::outfit::Thing, rules::outfit::Worn;

Stock::Stock(const std::string& json) {
  if (!rules::FromJson(json, m_list)) throw std::runtime_error("catalogue.json cannot be read");
  for (const auto& [name, item] : m_list.things) {
    Thing thing;
    thing.Id = item.id;
    thing.Kind = item.kind;
    thing.Layers = item.layers;
    thing.IsSkin = m_list.kinds.at(item.kind).isSkin;
    thing.CutsHair = item.cuts;
    thing.FollowsFace = item.ofFace;
    thing.Price = item.price;
    for (const auto& hidden : item.hides)
      if (m_list.kinds.contains(hidden))
        thing.HidesKinds.push_back(hidden);
      else
        thing.HidesThings.push_back(m_list.things.at(hidden).id);
    for (const auto& layer : item.layers) m_pictures[layer.name] = item.id;
    m_things[item.id] = std::move(thing);
  }
}

const Thing* Stock::Find(int64_t id) const {
  const auto found = m_things.find(id);
  return found == m_things.end() ? nullptr : &found->second;
}

const Thing& Stock::Named(const std::string& name) const { return m_things.at(m_list.things.at(name).id); }

const Thing* Stock::Of(const std::string& picture) const {
  auto found = m_pictures.find(picture);
  if (found == m_pictures.end()) found = m_pictures.find(rules::outfit::PlainName(picture));
  return found == m_pictures.end() ? nullptr : Find(found->second);
}

bool Stock::IsFor(const std::string& gender, const std::string& name) {
  return name.starts_with("all_") || name.starts_with(gender + "_");
}

std::vector<Worn> Stock::Dress(const Clothes& clothes) const {
  std::vector<Worn> worn;
  for (const auto& [name, colour] : clothes) {
    const Thing& thing = Named(name);
    worn.push_back({&thing, thing.ColourFrom(colour)});
    if (!thing.IsSkin) continue;
    for (const char* body : {"all_body_chest", "all_body_legs", "all_body_shadow"})
      if (!clothes.contains(body)) worn.push_back({&Named(body), Named(body).ColourFrom(colour)});
  }
  return worn;
}

void Stock::SetOffers(int64_t time) {
  constexpr int64_t SecondsOfDay = 24 * 60 * 60;
  constexpr int PercentOfThing = 20, PercentOfCostume = 25;
  const int64_t day = time / SecondsOfDay;
  const auto offer = [&](int percent) {
    return rules::outfit::Offer{day * SecondsOfDay - 1, (day + 1) * SecondsOfDay, percent};
  };
  rules::Chance chance{uint64_t(day)};
  for (auto& [_, thing] : m_things) thing.Offer = {};
  for (const char* whose : {"all_", "girl_", "boy_"}) {  // the first is for everybody
    std::vector<Thing*> sold;
    for (auto& [_, thing] : m_things)
      if (thing.Price > 0 && NameOf(thing).starts_with(whose)) sold.push_back(&thing);
    chance.OneOf(sold)->Offer = offer(PercentOfThing);
  }
  std::vector<std::string> costumes;
  for (const auto& [id, _] : m_list.costumes) costumes.push_back(id);
  m_costumeOnOffer = chance.OneOf(costumes);
  m_costumeOffer = offer(PercentOfCostume);
}

std::vector<rules::outfit::Costume> Stock::CostumesFor(const std::string& gender) const {
  std::vector<rules::outfit::Costume> costumes;
  for (const auto& [id, clothes] : m_list.costumes) {
    rules::outfit::Costume costume{id, {}, {}};
    if (id == m_costumeOnOffer) costume.Offer = m_costumeOffer;
    for (const auto& [name, colour] : clothes)
      if (IsFor(gender, name)) costume.Pieces.push_back({&Named(name), Named(name).ColourFrom(colour)});
    costumes.push_back(std::move(costume));
  }
  return costumes;
}

}  // namespace localportal
