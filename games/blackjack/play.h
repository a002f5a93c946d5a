#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "quillongames/api/blackjack/blackjack.pb.h"

namespace blackjack {

using namespace quillongames::api::blackjack;

// Plays hand after hand, and knows how the newest stands. After a call whose answer never came it asks for that hand
// before anything else.
class Play : public engine::Piece {
 public:
  ~Play() { EndLife(); }

  const GameSnapshot& Now() const { return m_now; }
  bool MayDo(const std::string& action) const;
  bool IsInDoubt() const { return m_isInDoubt; }

  // "START" with a bet, "HIT" or "STAND"; whatever it is, first the doubt is cleared up. Answers with the chips that
  // the player has been told of.
  engine::Routine Do(std::string action, int64_t bet, engine::Reply<int64_t> told);

 private:
  template <class Method>
  engine::Answer<GameSnapshot> Ask(typename Method::Request request);
  // What the newer picture tells that the older didn't.
  int64_t Take(GameSnapshot now);

  GameSnapshot m_now;
  bool m_isInDoubt = true;  // a hand may be open from before
};

}  // namespace blackjack
