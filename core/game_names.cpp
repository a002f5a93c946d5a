#include "core/game_names.h"

#include <algorithm>
#include <cctype>
#include <map>

namespace core {

namespace {

std::string LettersOf(const std::string& name) {
  std::string letters;
  for (const char letter : name)
    if (std::isalnum(static_cast<unsigned char>(letter)))
      letters += char(std::tolower(static_cast<unsigned char>(letter)));
  return letters;
}

}  // namespace

std::string TypeName(GameType type) {
  static constexpr std::string_view Prefix = "GAME_TYPE_";
  const std::string& full = liveops_api::GameType_Name(type);
  if (!full.starts_with(Prefix)) return {};
  std::string name;
  bool isFirst = true;
  for (const char letter : full.substr(Prefix.size())) {
    if (letter != '_') name += char(isFirst ? letter : std::tolower(letter));
    isFirst = letter == '_';
  }
  return name;
}

GameType TypeNamed(const std::string& name) {
  static const std::map<std::string, GameType> known = [] {
    std::map<std::string, GameType> types{{"poker", liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM},
                                          {"vjpokertexas", liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM},
                                          {"jogoruletavj", liveops_api::GAME_TYPE_ROULETTE},
                                          {"parchis", liveops_api::GAME_TYPE_PARCHEESI},
                                          {"domino", liveops_api::GAME_TYPE_DOMINOES}};
    const auto* all = liveops_api::GameType_descriptor();
    for (int i = 0; i < all->value_count(); ++i)
      if (const auto type = GameType(all->value(i)->number()); type != liveops_api::GAME_TYPE_INVALID)
        types.emplace(LettersOf(TypeName(type)), type);
    return types;
  }();
  const auto found = known.find(LettersOf(name));
  return found == known.end() ? liveops_api::GAME_TYPE_INVALID : found->second;
}

}  // namespace core
