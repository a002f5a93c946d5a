#pragma once
#include <functional>
#include <map>
#include <string>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/game/tutorial/tutorial.pb.h"

namespace localportal {

// A player's first rounds of a game, played by a script. A game's domain brings its own, by the game's id:
//   portal.Get<Tutorials>().Teach("slots", {.Begin = [](const Account& who) { return FirstSpins(who); }});
class Tutorials {
 public:
  explicit Tutorials(Portal&) {}

  struct Script {
    // Without steps there is nothing to play.
    std::function<quillongames::api::game::tutorial::Tutorial(const Account& who)> Begin;
    std::function<void(const Account& who)> End;  // may be empty
  };
  void Teach(const std::string& gameId, Script script) { m_scripts[gameId] = std::move(script); }
  const Script& Of(const std::string& gameId) const;

 private:
  std::map<std::string, Script> m_scripts;
};

}  // namespace localportal
