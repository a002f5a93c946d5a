#include "fuzz/reader.h"
#include "marketplace/dressing.h"

namespace {

// A catalogue after its length in two bytes, then what the player has. Everything is tried on.
const Reader catalogue("catalogue", [](const std::string& bytes) {
  if (bytes.size() < 2) return;
  const size_t length = uint8_t(bytes[0]) * 256u + uint8_t(bytes[1]);
  marketplace::wire::Catalog told;
  marketplace::wire::State state;
  if (!told.ParseFromString(bytes.substr(2, length))) return;
  if (bytes.size() > 2 + length && !state.ParseFromString(bytes.substr(2 + length))) return;
  const auto sells = std::make_shared<const marketplace::Catalogue>(told);
  marketplace::Dressing me(sells, state);
  for (const auto* thing : sells->Things) {
    me.Choose(*thing, me.ColourOf(*thing));
    rules::outfit::Drawn(me.Tried());
    me.Price(0);
    sells->KindOf(*thing).Placing.PartFor(1);
  }
  for (const auto& costume : sells->Costumes) {
    me.Choose(costume);
    me.PriceOf(costume, 0);
  }
  me.Save();
  me.Wardrobe();
});

}  // namespace
