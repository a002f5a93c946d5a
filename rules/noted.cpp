/*
 * Keeps one map for the whole program: building a Notes stores how a game's records name an
 * option's values, and Of looks a name up there.
 */
#include "rules/noted.h"

#include <utility>

namespace rules {
namespace {

using Names = std::map<std::string, std::string>;

// Made on the first call, so a global Notes can register itself whatever the order in which files
// are initialised.
std::map<std::pair<std::string, std::string>, Names>& AllNotes() {
  static std::map<std::pair<std::string, std::string>, Names> all;  // filled before main
  return all;
}

}  // namespace

Notes::Notes(const std::string& game, const std::string& option, const Names& names) {
  AllNotes()[{game, option}] = names;
}

std::string Notes::Of(const std::string& game, const std::string& option, const std::string& name) {
  const auto names = AllNotes().find({game, option});
  if (names == AllNotes().end()) return name;
  const auto noted = names->second.find(name);
  return noted == names->second.end() ? name : noted->second;
}

}  // namespace rules
