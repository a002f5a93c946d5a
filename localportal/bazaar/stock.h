#pragma once
#include <map>
#include <string>
#include <vector>

#include "rules/outfit.h"

namespace localportal {

// What somebody wears: the colour of each thing, by the thing's name. The face has the skin's colour, and brings the
// body.
using Clothes = std::map<std::string, std::string>;

// All that can be worn on this portal, as packed/bazaar/catalogue.json lists it.
class Stock {
 public:
  struct Kind {
    std::string colours;  // a list of those that players may choose
    double middle = 0,
           width = 0;  // the part of the figure that its tiles show: the height of its middle, and its width
    bool isSkin = false, staysOn = false;
    FIELDS(colours, middle, width, isSkin, staysOn)
  };
  struct Example {
    double middle = 0, width = 0;
    Clothes worn;
    FIELDS(middle, width, worn)
  };
  struct Category {
    std::string id;
    std::vector<std::string> kinds;
    Example girl, boy;
    FIELDS(id, kinds, girl, boy)
  };
  struct Item {
    int64_t id = 0, price = 0, age = 0;  // days since it was new
    std::string kind;
    std::vector<std::string> hides;  // kinds, or single things
    bool cuts = false, ofFace = false;
    std::vector<rules::outfit::Layer> layers;
    FIELDS(id, price, age, kind, hides, cuts, ofFace, layers)
  };
  struct List {
    std::map<std::string, std::vector<std::string>> colours;
    std::map<std::string, Kind> kinds;
    std::vector<Category> categories;
    std::map<std::string, Clothes> newcomers, costumes;
    std::map<std::string, Item> things;
    FIELDS(colours, kinds, categories, newcomers, costumes, things)
  };

  // Throws if the list names what isn't there.
  explicit Stock(const std::string& json);

  const List& Listed() const { return m_list; }
  const rules::outfit::Thing* Find(int64_t id) const;
  const rules::outfit::Thing& Named(const std::string& name) const;
  static const std::string& NameOf(const rules::outfit::Thing& thing) { return thing.Layers.front().name; }
  // The thing that a picture belongs to, with or without an ending; null if it is nobody's.
  const rules::outfit::Thing* Of(const std::string& picture) const;
  // For players of this gender, "boy" or "girl".
  static bool IsFor(const std::string& gender, const std::string& name);

  std::vector<rules::outfit::Worn> Dress(const Clothes& clothes) const;

  // Each day two other things that a player can wear cost less, and one costume.
  void SetOffers(int64_t time);
  // Whole, but for pieces that aren't for this gender.
  std::vector<rules::outfit::Costume> CostumesFor(const std::string& gender) const;

 private:
  List m_list;
  std::string m_costumeOnOffer;
  rules::outfit::Offer m_costumeOffer;
  std::map<int64_t, rules::outfit::Thing> m_things;
  std::map<std::string, int64_t> m_pictures;
};

}  // namespace localportal
