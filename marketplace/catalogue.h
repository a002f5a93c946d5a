#pragma once
#include <QtCore/QRectF>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "quillongames/api/bazaar/bazaar.pb.h"
#include "rules/outfit.h"

namespace marketplace {

namespace wire = quillongames::api::bazaar;
using rules::outfit::Thing, rules::outfit::Worn;

// How a picture of the figure stands in a tile: made smaller, and its middle moved up by so many units.
struct Placing {
  double Scale = 0, Up = 0;
  // What is seen of the figure, each side from 0 to 1, in a tile whose sides have this ratio.
  QRectF PartFor(double ratio) const;
};

// A filter in a category, for example "HATS".
struct Kind {
  std::string Id, Category;
  bool IsSkin = false, ComesOff = true;
  std::vector<std::string> Colours;  // that can be chosen
  marketplace::Placing Placing;
};

struct Category {
  std::string Id;
  bool IsOpen = true;  // else it is to come
  bool HasCostumes = false;
  std::vector<std::string> Kinds;
  std::vector<Worn> Example;
  Placing ExamplePlacing;
};

// All that is sold to players of one gender, as the portal tells it. What makes no sense is left out. It stays where it
// was made, since everybody points into it.
class Catalogue {
 public:
  explicit Catalogue(const wire::Catalog& told);
  Catalogue(const Catalogue&) = delete;

  const Thing* Find(int64_t id) const;
  const marketplace::Kind& KindOf(const Thing& thing) const { return Kinds.at(thing.Kind); }
  // To choose from, for the skin and all things that show it.
  const std::vector<std::string>& SkinColours() const;
  // The kinds that have tiles: the body's parts have none.
  static bool IsShown(const std::string& kind);

  std::vector<Category> Categories;
  std::map<std::string, marketplace::Kind> Kinds;
  std::vector<const Thing*> Things;     // all that can be worn, in the portal's order
  std::vector<const Thing*> ForSale;    // the body isn't, nor what was sold once
  std::map<int64_t, int64_t> Released;  // Unix seconds
  std::vector<rules::outfit::Costume> Costumes;

 private:
  std::map<int64_t, Thing> m_things;
};

}  // namespace marketplace
