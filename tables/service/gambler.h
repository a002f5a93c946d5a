#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace tables {

// A game against the house, played without a screen and by the very code that the screen uses. With it come the proofs
// of what must hold at every such game, on whatever line:
//   const Gambles<slots::Gambler> gambles("slots");
class Gambler : public engine::Piece {
 public:
  virtual ~Gambler() = default;

  // Finds how things stand, if the game may have been left in the middle.
  virtual void Sit(engine::Reply<engine::Nothing> isThere) { isThere.Succeed({}); }
  // The next thing to do by the rules; `whim` is any number. Answers with what the player was told: chips won, less
  // chips staked. Fails while it is in doubt what has happened; the next step then clears that up first.
  virtual void Step(uint64_t whim, engine::Reply<int64_t> told) = 0;

  using Maker = std::function<std::unique_ptr<Gambler>()>;
  static std::map<std::string, Maker>& All();
};

template <class Game>
struct Gambles {
  explicit Gambles(const std::string& name) {
    Gambler::All()[name] = [] { return std::make_unique<Game>(); };
  }
};

}  // namespace tables
