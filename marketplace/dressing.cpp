/*
 * Works out an outfit from what is worn, what is owned in which colours, and the choices made
 * since. Choices leave m_worn alone until Save: TriedByKind lays them over it, and the changes,
 * the prices and the colours shown are worked out from that result each time anew, so nothing
 * needs to be kept in step. Things are pointers into the catalogue, which the shared pointer keeps
 * alive, and they are compared by address.
 */
#include "marketplace/dressing.h"

#include <algorithm>

namespace marketplace {
namespace {

// Both must come from the same catalogue, since the same thing in another one has another address.
bool IsSame(const Worn& one, const Worn& other) {
  return one.What == other.What && one.What->OwnedColour(one.Colour) == other.What->OwnedColour(other.Colour);
}

}  // namespace

Dressing::Dressing(std::shared_ptr<const Catalogue> catalogue, const wire::State& told)
    : m_catalogue(std::move(catalogue)) {
  for (const auto& item : told.avatar()) {
    const Thing* thing = m_catalogue->Find(int64_t(item.id()));
    // One thing of a kind is worn, so the first one told wins. A later one of that kind is still
    // owned, see below.
    if (!thing || WornOf(thing->Kind)) continue;
    m_worn.push_back({thing, thing->ColourFrom(item.color())});
    if (thing->IsSkin && m_wornSkin.empty()) m_wornSkin = m_worn.back().Colour;
  }
  // Nobody told of any skin: the first colour on sale is taken, and with none on sale it stays
  // empty.
  if (const auto& skins = m_catalogue->SkinColours(); m_wornSkin.empty() && !skins.empty()) m_wornSkin = skins.front();
  m_skin = m_wornSkin;
  const auto own = [&](const wire::State::Item& item) {
    const Thing* thing = m_catalogue->Find(int64_t(item.id()));
    if (!thing) return;
    auto& colours = m_owned[thing->Id];
    const std::string colour = thing->OwnedColour(item.color());
    if (std::find(colours.begin(), colours.end(), colour) == colours.end()) colours.push_back(colour);
  };
  // What is worn counts as owned even if the wardrobe doesn't list it; if it does, the colour
  // isn't entered twice.
  std::for_each(told.avatar().begin(), told.avatar().end(), own);
  std::for_each(told.wardrobe().begin(), told.wardrobe().end(), own);
}

const Worn* Dressing::WornOf(const std::string& kind) const {
  const auto found =
      std::find_if(m_worn.begin(), m_worn.end(), [&](const Worn& one) { return one.What->Kind == kind; });
  return found == m_worn.end() ? nullptr : &*found;
}

// Without those that make room for a newer one; the newest first.
std::vector<const Dressing::Choice*> Dressing::Counting() const {
  // Goes from the newest choice to the oldest and compares each with those already counted, so a
  // choice that has made room itself drives out nothing. Trousers chosen before a dress that hides
  // them are dropped if they aren't owned; if they are, they stay on below it.
  std::vector<const Choice*> counting;
  for (auto choice = m_choices.rbegin(); choice != m_choices.rend(); ++choice) {
    const Thing* thing = choice->Thing.What;
    const bool makesRoom = thing && std::any_of(counting.begin(), counting.end(), [&](const Choice* newer) {
                             const Thing* other = newer->Thing.What;
                             // Batch 0 means a single choice, so two zeros must not pass for
                             // pieces of one costume.
                             if (!other || (newer->Batch && newer->Batch == choice->Batch)) return false;
                             return thing->Hides(*other) || (other->Hides(*thing) && !Owns(choice->Thing));
                           });
    if (!makesRoom) counting.push_back(&*choice);
  }
  return counting;
}

std::map<std::string, Worn> Dressing::TriedByKind() const {
  std::map<std::string, Worn> tried;
  for (const Worn& one : m_worn) tried[one.What->Kind] = one;
  // From the oldest to the newest, over what is worn. A choice without a thing empties its kind.
  const auto counting = Counting();
  for (auto choice = counting.rbegin(); choice != counting.rend(); ++choice)
    if ((*choice)->Thing.What)
      tried[(*choice)->Kind] = (*choice)->Thing;
    else
      tried.erase((*choice)->Kind);
  // Now what is worn gives way if it hides something chosen: a worn skirt goes when trousers below
  // it are chosen. Kinds with a counted choice of their own are spared, as Counting has settled
  // those, and so are kinds that can't come off.
  std::erase_if(tried, [&](const auto& named) {
    const Thing& thing = *named.second.What;
    if (!m_catalogue->KindOf(thing).ComesOff) return false;
    const auto isOf = [&](const Choice* choice) { return choice->Kind == thing.Kind; };
    if (std::any_of(counting.begin(), counting.end(), isOf)) return false;
    return std::any_of(counting.begin(), counting.end(),
                       [&](const Choice* choice) { return choice->Thing.What && thing.Hides(*choice->Thing.What); });
  });
  // All skin things follow m_skin whatever colour they carry, which is why ChooseSkin needs no
  // entry among the choices.
  for (auto& [_, one] : tried)
    if (one.What->IsSkin) one.Colour = m_skin;
  return tried;
}

std::vector<Worn> Dressing::Tried() const {
  std::vector<Worn> all;
  for (const auto& [_, one] : TriedByKind()) all.push_back(one);
  return all;
}

void Dressing::Forget(const std::string& kind) {
  std::erase_if(m_choices, [&](const Choice& choice) { return choice.Kind == kind; });
  m_shades.erase(kind);
}

void Dressing::Choose(const Thing& thing, const std::string& colour) {
  // Erased and added at the end, not changed in place, because the place in the list says which
  // choice is newer. The shade stays, unlike in Forget.
  std::erase_if(m_choices, [&](const Choice& choice) { return choice.Kind == thing.Kind; });
  m_choices.push_back({thing.Kind, {&thing, thing.IsSkin ? m_skin : thing.ColourFrom(colour)}});
}

Worn Dressing::AsChosen(const Worn& piece) const {
  return {piece.What, piece.Colour.empty() ? ColourOf(*piece.What) : piece.Colour};
}

void Dressing::Choose(const rules::outfit::Costume& costume) {
  // The pieces' colours depend on what is tried on now, so they are found before m_choices is
  // replaced. As that throws out the costume before, one batch number is enough.
  std::vector<Choice> choices;
  for (const Worn& piece : costume.Pieces) choices.push_back({piece.What->Kind, AsChosen(piece), 1});
  std::vector<Choice> off;
  for (const Worn& one : m_worn)
    if (m_catalogue->KindOf(*one.What).ComesOff &&
        std::none_of(choices.begin(), choices.end(), [&](auto& choice) { return choice.Kind == one.What->Kind; }))
      off.push_back({one.What->Kind, {}});
  m_choices = std::move(off);
  m_choices.insert(m_choices.end(), choices.begin(), choices.end());
}

// Meant for a Dressing without choices, since these are added without a look for the same kind.
// Things are looked up by id, as the other's pointers lead into its own catalogue. Those that this
// one lacks are left out, but what was taken off stays off.
void Dressing::ChooseLike(const Dressing& other) {
  for (const Choice& choice : other.m_choices) {
    const Thing* thing = choice.Thing.What ? m_catalogue->Find(choice.Thing.What->Id) : nullptr;
    if (thing || !choice.Thing.What) m_choices.push_back({choice.Kind, {thing, choice.Thing.Colour}, choice.Batch});
  }
  m_shades = other.m_shades;
  // A skin that was merely worn there isn't a choice and must not replace the one worn here.
  if (other.m_skin != other.m_wornSkin) m_skin = other.m_skin;
}

void Dressing::ChooseSkin(const std::string& colour) { m_skin = colour; }

void Dressing::ChooseColour(const std::string& kind, const std::string& colour) {
  m_shades[kind] = colour;
  const auto tried = TriedByKind();
  if (const auto found = tried.find(kind); found != tried.end() && found->second.What->TakesColour())
    Choose(*found->second.What, colour);
}

// With a red shirt worn and a green one tried on, the first call brings back the red one and the
// second takes that off too. Only the second needs an empty choice; for the first it is enough to
// forget the green.
void Dressing::TakeOff(const std::string& kind) {
  const auto tried = TriedByKind();
  const auto found = tried.find(kind);
  if (found == tried.end()) return;
  const Worn* worn = WornOf(kind);
  const bool isWorn = worn && IsSame(*worn, found->second);
  if (isWorn && !ComesOff(*worn)) return;
  Forget(kind);
  if (isWorn) m_choices.push_back({kind, {}});
}

void Dressing::TakeOff(const rules::outfit::Costume& costume) {
  const auto isSkin = [](const Change& change) { return change.What == Change::Kind::Skin; };
  if (!std::ranges::all_of(Changes(), isSkin)) return UndoClothes();
  for (const Worn& piece : costume.Pieces) TakeOff(piece.What->Kind);
}

void Dressing::Undo(const Change& change) {
  // This change has no thing, so it must be dealt with before the thing's kind is read.
  if (change.What == Change::Kind::Skin) {
    m_skin = m_wornSkin;
    return;
  }
  Forget(change.Thing.What->Kind);
  if (change.What != Change::Kind::TakeOff) return;
  // If they stayed, TriedByKind would take the thing off again at once.
  std::erase_if(m_choices, [&](const Choice& choice) {  // it came off to show these
    return choice.Thing.What && change.Thing.What->Hides(*choice.Thing.What);
  });
}

void Dressing::UndoClothes() {
  m_choices.clear();
  m_shades.clear();
}

void Dressing::UndoAll() {
  UndoClothes();
  m_skin = m_wornSkin;
}

void Dressing::Save() {
  // The order matters: Tried reads the choices that UndoAll clears, and UndoAll sets the skin back
  // to m_wornSkin, which must be the new one by then.
  m_worn = Tried();
  m_wornSkin = m_skin;
  for (const Worn& one : m_worn)
    if (!Owns(one)) m_owned[one.What->Id].push_back(one.What->OwnedColour(one.Colour));
  UndoAll();
}

std::vector<Worn> Dressing::TriedWith(const rules::outfit::Costume& costume) const {
  Dressing other = *this;
  other.Choose(costume);
  return other.Tried();
}

std::vector<Change> Dressing::Changes() const {
  std::vector<Change> changes;
  const auto tried = TriedByKind();
  for (const Choice& choice : m_choices) {
    const auto found = tried.find(choice.Kind);
    const Worn* worn = WornOf(choice.Kind);
    if (found == tried.end() || (worn && IsSame(*worn, found->second))) continue;
    changes.push_back({Owns(found->second) ? Change::Kind::Wear : Change::Kind::Buy, found->second});
  }
  for (const Worn& one : m_worn)
    if (!tried.contains(one.What->Kind)) changes.push_back({Change::Kind::TakeOff, one});
  if (m_skin != m_wornSkin) changes.push_back({Change::Kind::Skin, {}});
  return changes;
}

rules::outfit::Bill Dressing::Price(int64_t time) const {
  std::vector<Worn> bought;
  for (const Change& change : Changes())
    if (change.What == Change::Kind::Buy) bought.push_back(change.Thing);
  return rules::outfit::Price(bought, m_catalogue->Costumes, time);
}

rules::outfit::Bill Dressing::PriceOf(const rules::outfit::Costume& costume, int64_t time) const {
  std::vector<Worn> missing;
  for (const Worn& piece : costume.Pieces)
    if (!Owns(AsChosen(piece))) missing.push_back(AsChosen(piece));
  return rules::outfit::Price(missing, {costume}, time);
}

bool Dressing::Owns(const Worn& one) const {
  const auto found = m_owned.find(one.What->Id);
  if (found == m_owned.end()) return false;
  const std::string colour = one.What->OwnedColour(one.Colour);
  return std::find(found->second.begin(), found->second.end(), colour) != found->second.end();
}

bool Dressing::Owns(const rules::outfit::Costume& costume) const {
  return std::all_of(costume.Pieces.begin(), costume.Pieces.end(),
                     [&](const Worn& piece) { return Owns(AsChosen(piece)); });
}

bool Dressing::IsTried(const Worn& one) const {
  const auto tried = TriedByKind();
  const auto found = tried.find(one.What->Kind);
  return found != tried.end() && IsSame(found->second, one);
}

bool Dressing::IsTried(const rules::outfit::Costume& costume) const {
  return std::all_of(costume.Pieces.begin(), costume.Pieces.end(),
                     [&](const Worn& piece) { return IsTried(AsChosen(piece)); });
}

bool Dressing::ComesOff(const Worn& one) const {
  const Worn* worn = WornOf(one.What->Kind);
  return m_catalogue->KindOf(*one.What).ComesOff || !worn || !IsSame(*worn, one);
}

// The first that applies wins: the colour tried on, the shade chosen for the kind, the colour worn
// or first owned, and last one dealt out by id, so that tiles differ but each keeps its colour.
std::string Dressing::ColourOf(const Thing& thing) const {
  if (thing.IsSkin) return m_skin;
  if (!thing.TakesColour()) return {};
  const auto tried = TriedByKind();
  if (const auto found = tried.find(thing.Kind); found != tried.end() && found->second.What == &thing)
    return found->second.Colour;
  const auto& colours = m_catalogue->KindOf(thing).Colours;
  if (const auto shade = m_shades.find(thing.Kind); shade != m_shades.end()) return shade->second;
  if (const auto owned = m_owned.find(thing.Id); owned != m_owned.end()) {
    const Worn* worn = WornOf(thing.Kind);
    return worn && worn->What == &thing ? worn->Colour : owned->second.front();
  }
  if (colours.empty()) return std::string(rules::outfit::White);
  // Of 12 colours 9 are dealt, and id 602 gets 602 % 9 = 8, the ninth. A single colour would give
  // 0, by which nothing can be divided, hence the 1.
  const size_t dealt = std::max<size_t>(1, colours.size() * 3 / 4);  // the last ones are for those who look for them
  return colours[size_t(thing.Id) % dealt];
}

std::vector<Worn> Dressing::Wardrobe() const {
  std::vector<Worn> all;
  // Goes through the catalogue, not through m_owned, to keep the portal's order.
  for (const Thing* thing : m_catalogue->Things) {
    const auto owned = m_owned.find(thing->Id);
    if (owned == m_owned.end() || !Catalogue::IsShown(thing->Kind)) continue;
    for (const auto& colour : owned->second) all.push_back({thing, thing->IsSkin ? m_skin : colour});
  }
  return all;
}

}  // namespace marketplace
