#pragma once
#include "engine/routine.h"
#include "net/network.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "tables/service/gambler.h"

namespace tables {

// A call that stakes chips. It counts once, whatever the line does: if all tries fail, the player is in doubt, not in
// loss, and the next call is the same again until its outcome is known.
//   const auto outcome = co_await m_roll.Ask(m_stake, request);
template <class Method>
class Wager : public engine::Piece {
 public:
  using Request = typename Method::Request;
  using Response = typename Method::Response;

  ~Wager() { EndLife(); }

  // Whether it is open what has become of the last call.
  bool IsInDoubt() const { return !m_id.empty(); }
  // What was asked for last, and for how much: after a doubt, not what the last call was given.
  const Request& Asked() const { return m_asked; }
  int64_t Stake() const { return m_stake; }

  // Fills in the player's id, and takes the stake from the chips that they see; a refusal puts it back.
  void Ask(int64_t stake, Request request, engine::Reply<Response> reply) {
    if (!IsInDoubt()) Begin(stake, std::move(request));
    const engine::Reply<Response> known(this, [this, reply](const engine::Result<Response>& outcome) {
      if (outcome || !outcome.MayHaveHappened) m_id.clear();
      if (!outcome && !IsInDoubt()) Get<portal::Purse>().Spend(-m_stake);
      reply(outcome);
    });
    Get<net::Network>().Call<Method>(m_asked, net::Metadata::Session(), Get<portal::TrueBalance>().Heed(known),
                                     {.Tries = net::Retry::WithPause(), .Id = m_id});
  }
  engine::Answer<Response> Ask(int64_t stake, Request request) {
    return engine::Answer<Response>([this, stake, request = std::move(request)](engine::Reply<Response> reply) {
      Ask(stake, request, std::move(reply));
    });
  }

 private:
  void Begin(int64_t stake, Request request) {
    const std::string& me = Get<net::SessionService>().UserId();
    if constexpr (requires { request.mutable_user_session(); })
      request.mutable_user_session()->set_user_id(me);
    else if constexpr (requires { request.set_user_id(me); })
      request.set_user_id(me);
    else if constexpr (requires { request.set_player_id(me); })
      request.set_player_id(me);
    m_asked = std::move(request);
    m_stake = stake;
    m_id = net::NewCallId();
    Get<portal::Purse>().Spend(stake);
  }

  Request m_asked;
  int64_t m_stake = 0;
  std::string m_id;  // of the call; none once its outcome is known
};

// Brings the proofs of games against the house (see Gambler) to one whose chips all move in one call: what to ask for,
// with its stake, for any number, and what an answer says was won.
//   const Wagers<rpc::Dice::Roll> proof("dice", [](uint64_t whim) { return std::pair(stake, request); },
//                                       [](const RollResponse& told) { return told.won(); });
template <class Method>
struct Wagers {
  using Ask = std::function<std::pair<int64_t, typename Method::Request>(uint64_t whim)>;
  using Won = std::function<int64_t(const typename Method::Response&)>;

  Wagers(const std::string& game, Ask ask, Won won) {
    Gambler::All()[game] = [ask, won] { return std::make_unique<Player>(ask, won); };
  }

 private:
  struct Player : Gambler {
    Player(Ask ask, Won won) : Asks(std::move(ask)), Wins(std::move(won)) {}
    ~Player() override { EndLife(); }
    void Step(uint64_t whim, engine::Reply<int64_t> told) override {
      auto [stake, request] = Asks(whim);
      Call.Ask(stake, std::move(request),
               {this, [this, told](const engine::Result<typename Method::Response>& outcome) {
                  if (outcome) return told.Succeed(Wins(outcome.Data) - Call.Stake());
                  Call.IsInDoubt() ? told.Fail(outcome) : told.Succeed(0);
                }});
    }
    const Ask Asks;
    const Won Wins;
    Wager<Method> Call;
  };
};

}  // namespace tables
