/*
 * Translates between the content enum and its names through one table, in which a name's position
 * is the enum's number.
 */
#include "content/assets_content.h"

#include <algorithm>
#include <array>

namespace content {
namespace {

// "BlackJack" stands at position 3 because its enum value is 3; a new value needs its name at the
// matching position.
constexpr std::array<std::string_view, 19> Names = {
    "Slots",    "Bingo",  "Bazaar",   "BlackJack",   "Offers", "Lobby", "None",       "VideoBingos", "PokerTexasHoldem",
    "Roulette", "Buraco", "Dominoes", "JogoDoBicho", "Belote", "Rummy", "JokerPoker", "Parcheesi",   "Tute",
    "Chinchon"};

}  // namespace

std::string_view NameOf(AssetsContentGame game) { return Names.at(size_t(game)); }

AssetsContentGame ContentNamed(std::string_view name) {
  const auto found = std::find(Names.begin(), Names.end(), name);
  return found == Names.end() ? AssetsContentGame::None : AssetsContentGame(found - Names.begin());
}

}  // namespace content
