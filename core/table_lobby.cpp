#include "core/table_lobby.h"

#include <QtCore/QString>
#include <algorithm>

namespace core {

bool AllowedMatchDataGame(const std::string& gameId) {
  static constexpr const char* Games[] = {"dominoes", "chinchon", "rummy", "parcheesi",  "tute",
                                          "buraco",   "belote",   "poker", "jogodobicho"};
  const auto id = QString::fromStdString(gameId).toLower();
  return std::any_of(std::begin(Games), std::end(Games), [&](const char* game) { return id == QLatin1String(game); });
}

}  // namespace core
