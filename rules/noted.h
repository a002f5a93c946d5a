#pragma once
#include <map>
#include <string>

namespace rules {

// How the records of a game's tables note an option, where they don't use the name by which it is offered. Others who
// look for such a table know it by this:
//   const Notes mode("tute", "mode", {{"2_VS_2", "_2Vs2"}});
struct Notes {
  Notes(const std::string& game, const std::string& option, const std::map<std::string, std::string>& names);
  // The name itself if nothing else is said.
  static std::string Of(const std::string& game, const std::string& option, const std::string& name);
};

}  // namespace rules
