/*
 * Turns what a figure wears into an ordered list of pictures, and a list of purchases into a bill.
 * Drawn keeps one thing for each kind, settles what is hidden, then names the pictures and sorts
 * them by depth; PlaceOf decides which pictures replace each other. Price first finds the costumes
 * that are bought whole, then picks one offer for each thing. Costume pieces are matched by the
 * address of the Thing and by the text of the colour, so both lists must point to the same objects
 * and write colours in the same way.
 */
#include "rules/outfit.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <map>

namespace rules::outfit {
namespace {

constexpr std::string_view Cut = "_CUT", FaceKind = "FULLFACES";
constexpr size_t FaceDigits = 5;

// Pads with zeros to the five digits that PlainName looks for: 108 gives "_00108".
std::string EndingOfFace(int64_t face) {
  char text[24];
  std::snprintf(text, sizeof text, "_%05lld", static_cast<long long>(face));
  return text;
}

template <class List, class Item>
bool HasItem(const List& list, const Item& item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

// Multiplies before it divides, and the division drops the fraction: 999 less 20 % is 79920 / 100
// = 799.
int64_t Reduced(int64_t price, int percent) { return price * (100 - percent) / 100; }

// The order of the arguments matters: `piece` is the costume's, and only its empty colour matches
// any other.
bool IsPiece(const Worn& piece, const Worn& one) {
  return piece.What == one.What && (one.What->IsSkin || piece.Colour.empty() || piece.Colour == one.Colour);
}

}  // namespace

bool Thing::TakesColour() const {
  return std::any_of(Layers.begin(), Layers.end(), [](const Layer& layer) { return layer.tint; });
}

bool Thing::Hides(const Thing& other) const {
  return Kind != other.Kind && (HasItem(HidesKinds, other.Kind) || HasItem(HidesThings, other.Id));
}

std::string ColourFrom(std::string_view told) {
  if (told.starts_with('#')) told.remove_prefix(1);
  // Once a single '#' is gone, exactly six hex digits must be left: "#ff8800" becomes "FF8800",
  // while "#default" becomes white.
  const bool isColour = told.size() == White.size() &&
                        std::all_of(told.begin(), told.end(), [](unsigned char c) { return std::isxdigit(c); });
  std::string colour(isColour ? told : White);
  std::transform(colour.begin(), colour.end(), colour.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return colour;
}

std::string Thing::ColourFrom(std::string_view told) const {
  return TakesColour() ? outfit::ColourFrom(told) : std::string();
}

std::string PlaceOf(std::string_view kind, std::string_view picture) {
  // Drops four parts, so "all_hat_cap_1_star" leaves "star" and gives "HATS_star". With fewer than
  // five parts the kind alone is the place.
  for (int part = 1; part < 5; ++part) {
    const size_t end = picture.find('_');
    if (end == picture.npos) return std::string(kind);
    picture.remove_prefix(end + 1);
  }
  return std::string(kind) + "_" + std::string(picture.substr(0, picture.find('_')));
}

// Five characters after the last '_' come off only if all are digits, so "all_hat_cap_1_badge"
// stays whole.
std::string PlainName(std::string_view picture) {
  if (picture.ends_with(Cut)) {
    picture.remove_suffix(Cut.size());
  } else if (const size_t end = picture.rfind('_'); end != picture.npos && picture.size() - end == FaceDigits + 1) {
    const auto digits = picture.substr(end + 1);
    if (std::all_of(digits.begin(), digits.end(), [](unsigned char c) { return std::isdigit(c); }))
      picture.remove_suffix(FaceDigits + 1);
  }
  return std::string(picture);
}

std::vector<Picture> Drawn(const std::vector<Worn>& worn) {
  std::map<std::string, const Worn*> kinds;
  // A later thing overwrites an earlier one of its kind, so a replaced hat neither cuts hair nor
  // hides anything. The pointers lead into `worn`, which outlives them.
  for (const Worn& one : worn) kinds[one.What->Kind] = &one;
  std::vector<const Worn*> things;
  for (const auto& [_, one] : kinds) things.push_back(one);
  std::sort(things.begin(), things.end(), [](auto* a, auto* b) { return a->What->Id > b->What->Id; });

  const bool isCut = std::any_of(things.begin(), things.end(), [](auto* one) { return one->What->CutsHair; });
  const auto face = kinds.find(std::string(FaceKind));
  const std::string endingOfFace = face == kinds.end() ? std::string() : EndingOfFace(face->second->What->Id);

  // From the highest id down: what is hidden itself hides nothing more.
  std::vector<const Worn*> hidden;
  // Say that wings 811 and raincoat 334 hide each other: the wings come first and are hidden, so
  // they can't hide the raincoat when its turn comes. Without the falling order of ids the result
  // would depend on chance.
  for (const Worn* one : things)
    if (std::any_of(things.begin(), things.end(),
                    [&](auto* other) { return other->What->Hides(*one->What) && !HasItem(hidden, other); }))
      hidden.push_back(one);

  struct Placed {
    int Depth;
    Picture What;
  };
  std::map<std::string, Placed> places;
  for (const Worn* one : things) {
    for (const Layer& layer : one->What->Layers) {
      std::string name = layer.name;
      if (isCut && layer.cut) name += Cut;
      if (one->What->FollowsFace) name += endingOfFace;
      // The place is taken from the layer's own name, before any ending. White becomes an empty
      // colour, as a picture in white is shown as it was drawn.
      places[PlaceOf(one->What->Kind, layer.name)] = {
          layer.depth, {name, layer.tint && one->Colour != White ? one->Colour : std::string(), HasItem(hidden, one)}};
    }
  }
  std::vector<Placed> sorted;
  for (auto& [_, placed] : places) sorted.push_back(std::move(placed));
  // Pictures of equal depth keep the alphabetical order of their places, which comes from the map.
  std::stable_sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a.Depth < b.Depth; });
  std::vector<Picture> pictures;
  for (auto& placed : sorted) pictures.push_back(std::move(placed.What));
  return pictures;
}

Bill Price(const std::vector<Worn>& bought, const std::vector<Costume>& costumes, int64_t time) {
  Bill bill;
  std::vector<const Costume*> whole;
  for (const Costume& costume : costumes) {
    // A costume without pieces must be ruled out first, since all_of is true for an empty list.
    // Whether the offer still holds plays no part here: the costume is listed either way.
    const bool isWhole =
        !costume.Pieces.empty() && std::all_of(costume.Pieces.begin(), costume.Pieces.end(), [&](auto& piece) {
          return std::any_of(bought.begin(), bought.end(), [&](const Worn& one) { return IsPiece(piece, one); });
        });
    if (!isWhole) continue;
    whole.push_back(&costume);
    bill.Costumes.push_back(costume.Id);
  }
  for (const Worn& one : bought) {
    // Starts with the thing's own offer. The first whole costume whose offer holds replaces it,
    // even if it takes off less; the two are never added up.
    const Offer* offer = &one.What->Offer;
    for (const Costume* costume : whole)
      if (costume->Offer.HoldsAt(time) && std::any_of(costume->Pieces.begin(), costume->Pieces.end(),
                                                      [&](const Worn& piece) { return IsPiece(piece, one); })) {
        offer = &costume->Offer;
        break;
      }
    // The thing's own offer hasn't been tested against the time yet.
    const int percent = offer->HoldsAt(time) ? offer->Percent : 0;
    const Bill::Line line{one.What->Price, Reduced(one.What->Price, percent), percent};
    bill.Before += line.Before;
    bill.Total += line.Price;
    bill.Lines.push_back(line);
  }
  return bill;
}

}  // namespace rules::outfit
