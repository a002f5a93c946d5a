#pragma once
#include <functional>
#include <string>

#include "engine/component.h"
#include "engine/latest.h"

namespace portal {

// Calls the player back to a game that can't wait for them: their turn runs, or what they have won is shown. As long as
// something hides it, a notice above all windows says so, and its button closes them. Whoever sees the game gets none.
// A table is hidden by its own sheets, too, such as the list of friends.
class Summons : public engine::Piece {
 public:
  static constexpr double Forever = 1e9;

  explicit Summons(const engine::Component& game, bool isTable = false) : m_game(game), m_isTable(isTable) {}
  ~Summons() { EndLife(); }

  // For so many seconds; `words` gets those that are left.
  void Call(double seconds, std::function<std::string(int left)> words);
  void End() { m_calling.Stop(); }

 private:
  bool IsSeen() const;
  engine::Routine Tell(double end, std::function<std::string(int left)> words);

  const engine::Component& m_game;
  const bool m_isTable;
  engine::Latest m_calling, m_leading;
};

}  // namespace portal
