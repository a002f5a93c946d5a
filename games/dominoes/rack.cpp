#include "dominoes/rack.h"

#include <algorithm>

namespace dominoes {

using rules::dominoes::Tile;

namespace {

constexpr double WidestStep = 138, Gap = 22;  // from tile to tile, and between them
constexpr double Left = 336, Right = 1560;    // as far as the base may reach: beside it lies what a turn needs
constexpr double Foot = 1010, Border = 30, Arrows = 84;
constexpr double UsualMiddle = 935;
constexpr double Chosen = 1.3;  // so much larger

}  // namespace

void Rack::Hold(const rules::dominoes::Tiles& hand) {
  const auto holds = [](const auto& tiles, const Tile& tile) {
    return std::ranges::any_of(tiles, [&](const Tile& one) { return one.Is(tile); });
  };
  std::erase_if(m_tiles, [&](const Tile& tile) { return !holds(hand, tile); });
  const size_t before = m_tiles.size();
  for (const auto& tile : hand)
    if (!holds(m_tiles, tile)) m_tiles.push_back(tile);
  Scroll(m_tiles.size() > before ? int(m_tiles.size()) : 0);
}

void Rack::Sort() {
  std::ranges::stable_sort(m_tiles, {}, [](const Tile& tile) { return std::pair(tile.First, tile.Second); });
}

void Rack::Scroll(int by) { m_first = std::clamp(m_first + by, 0, std::max(0, int(m_tiles.size()) - Most)); }

int Rack::IndexOf(const Tile& tile) const {
  return int(std::ranges::find_if(m_tiles, [&](const Tile& one) { return one.Is(tile); }) - m_tiles.begin());
}

void Rack::See(const Tile& tile) {
  const int index = IndexOf(tile);
  Scroll(std::min(0, index - m_first) + std::max(0, index - m_first - Most + 1));
}

int Rack::Seen() const { return std::min(int(m_tiles.size()), Most); }
double Rack::Step() const {
  const double room = Right - Left - 2 * Border - (int(m_tiles.size()) > Most ? 2 * Arrows : 0);
  return std::min(WidestStep, room / std::max(1, Seen()));
}
double Rack::Width() const {
  return int(m_tiles.size()) > Most ? Right - Left : std::max(Seen(), Least) * Step() + 2 * Border;
}
double Rack::Middle() const { return std::max(UsualMiddle, Left + Width() / 2); }

tables::Place Rack::At(int index, bool isChosen) const {
  // Those that are not seen wait behind the first or last one.
  const int place = std::clamp(index - m_first, 0, std::max(0, Seen() - 1));
  const double width = Step() * (1 - Gap / WidestStep) * (isChosen ? Chosen : 1);
  return {Middle() + (place - (Seen() - 1) / 2.0) * Step(), Foot - width, width, 0, 100 + index + (isChosen ? 50 : 0)};
}

}  // namespace dominoes
