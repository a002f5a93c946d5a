#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "net/network.h"
#include "quillongames/api/blackjack/blackjack.pb.h"
#include "rules/refusals.h"

namespace blackjack {

using namespace quillongames::api::blackjack;

// Plays hand after hand, and knows how the newest stands. After a call whose outcome isn't known it has to look at that
// hand before it can do anything else.
class Play : public engine::Piece {
 public:
  ~Play() { EndLife(); }

  const GameSnapshot& Now() const { return m_now; }
  bool IsInHand() const { return m_now.has_table() && !m_now.table().state().final(); }
  // "START", "HIT", "STAND", "DOUBLE", "SPLIT", "SURRENDER"; "PAY_INSURANCE" and "REJECT_INSURANCE" answer the offer.
  bool MayDo(const std::string& action) const;
  bool OffersInsurance() const;
  // What is done next in an open hand for who has gone, and proposed to who is here: all that can only help it.
  std::string MoveForAbsent() const;
  // What it puts on the table; `bet` is that of a new hand.
  int64_t Costs(const std::string& action, int64_t bet) const;

  // The newest hand from before, which is over.
  const GameSnapshot& Earlier() const { return m_earlier; }

  bool IsInDoubt() const { return m_isInDoubt; }
  // Whether the portal has refused for lack of chips.
  template <class T>
  static bool IsTooDear(const engine::Result<T>& answer) {
    return rules::refusals::Says(answer.Error, rules::refusals::TooFewChips);
  }

  // A hand that was left open goes on.
  engine::Routine Ask(engine::Reply<Configuration> rules);
  // Both answer with the chips that the player has been told of: paid, less staked.
  engine::Routine Do(std::string action, int64_t bet, engine::Reply<int64_t> told);
  engine::Routine Look(engine::Reply<int64_t> told);
  // How the portal sees the newest hand: for testers, changes nothing.
  engine::Routine AskStates(engine::Reply<FSMResponse> reply);

 private:
  template <class Method>
  engine::Answer<typename Method::Response> Call(typename Method::Request request = {},
                                                 const net::Retry& tries = net::Retry::WithPause());
  engine::Answer<GameSnapshot> Call(const std::string& action, int64_t bet);
  int64_t Take(GameSnapshot now);
  const Hand* Active() const;  // the first one if the portal names none; null without a hand

  GameSnapshot m_now, m_earlier;
  bool m_isInDoubt = false;
};

}  // namespace blackjack
