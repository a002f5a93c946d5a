#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "rules/described.h"

// What a player's figure wears: how it looks, and what it costs. The shop shows and sends what these rules say, and the
// portal checks the price and draws the same figure by them. A colour is "FF8800".
namespace rules::outfit {

constexpr std::string_view White = "FFFFFF";
// Of the many ways to write a colour the one that is compared; white if it is none.
std::string ColourFrom(std::string_view told);

// One of the pictures that a thing is drawn in.
struct Layer {
  std::string name;   // of its file: all_hat_cap, and all_hat_cap_1_star for the next ones
  int depth = 0;      // the highest lies on top
  bool tint = false;  // takes the thing's colour
  bool cut = false;   // hair that has another picture for under a hat
  FIELDS(name, depth, tint, cut)
};

struct Offer {
  int64_t From = 0, To = 0;  // Unix seconds
  int Percent = 0;           // taken off the price
  bool HoldsAt(int64_t time) const { return Percent > 0 && From < time && time < To; }
};

struct Thing {
  int64_t Id = 0;
  std::string Kind;  // "HATS": nobody wears two of a kind
  std::vector<Layer> Layers;
  bool IsSkin = false;       // takes the skin's colour, whatever its own is
  bool CutsHair = false;     // no hair rises above the skull below it
  bool FollowsFace = false;  // has a picture for each face
  std::vector<std::string> HidesKinds;
  std::vector<int64_t> HidesThings;
  int64_t Price = 0;
  outfit::Offer Offer;

  bool TakesColour() const;
  bool Hides(const Thing& other) const;
  // Its colour as it is compared: white if it takes one and is told none, and none if it takes none.
  std::string ColourFrom(std::string_view told) const;
  // Things are owned in each colour by itself, but for those that take none or the skin's.
  std::string OwnedColour(const std::string& colour) const { return IsSkin ? std::string() : ColourFrom(colour); }
};

struct Worn {
  const Thing* What = nullptr;
  std::string Colour;
  bool operator==(const Worn&) const = default;
};

// A picture of the figure. All are 460 × 920 units and lie over one another.
struct Picture {
  std::string Name;    // with its ending, for cut hair or for a face
  std::string Colour;  // empty: as it was drawn
  bool IsHidden = false;
  bool operator==(const Picture&) const = default;
};

// The place on the figure that a picture takes: that of its kind, or one beside it for "all_hat_cap_1_star".
std::string PlaceOf(std::string_view kind, std::string_view picture);
// The name without the endings that Drawn adds.
std::string PlainName(std::string_view picture);
// The pictures of all that is worn, the lowest first. Of two things of a kind, or two pictures of a place, the later
// one counts.
std::vector<Picture> Drawn(const std::vector<Worn>& worn);

// An outfit that is sold as a whole. A piece without a colour may have any, and so may what takes the skin's.
struct Costume {
  std::string Id;
  std::vector<Worn> Pieces;
  outfit::Offer Offer;
};

struct Bill {
  struct Line {
    int64_t Before = 0, Price = 0;  // without any offer, and now
    int Percent = 0;                // of the offer
  };
  std::vector<Line> Lines;            // one for each thing
  std::vector<std::string> Costumes;  // that are bought whole
  int64_t Before = 0, Total = 0;
};
// What these things cost that the player doesn't own yet. A costume's offer is for whoever buys all of it at once.
Bill Price(const std::vector<Worn>& bought, const std::vector<Costume>& costumes, int64_t time);

}  // namespace rules::outfit
