#include "blackjack/play.h"

#include <algorithm>

#include "net/network.h"
#include "net/session_service.h"
#include "portal/hud/true_balance.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"

namespace blackjack {

bool Play::MayDo(const std::string& action) const {
  if (m_now.actions().empty()) return action == "START";
  return std::ranges::any_of(m_now.actions(), [&](const auto& one) { return one.id() == action; });
}

template <class Method>
engine::Answer<GameSnapshot> Play::Ask(typename Method::Request request) {
  request.mutable_user_session()->set_user_id(Get<net::SessionService>().UserId());
  if constexpr (requires { request.set_match_id(std::string()); }) request.set_match_id(m_now.table().match_id());
  return engine::Answer<GameSnapshot>([request](engine::Reply<GameSnapshot> reply) {
    Get<net::Network>().Call<Method>(request, net::Metadata::Session(), Get<portal::TrueBalance>().Heed(reply),
                                     {.Tries = net::Retry::WithPause()});
  });
}

int64_t Play::Take(GameSnapshot now) {
  const auto staked = [](const GameSnapshot& at) {
    int64_t chips = 0;
    for (const auto& hand : at.table().player_hands()) chips += int64_t(hand.bet() + hand.insurance());
    return chips;
  };
  const auto paid = [](const GameSnapshot& at) {
    int64_t chips = 0;
    for (const auto& hand : at.table().player_hands()) chips += at.table().state().final() ? int64_t(hand.payoff()) : 0;
    return chips;
  };
  const bool isSame = now.table().match_id() == m_now.table().match_id();
  const int64_t told = paid(now) - staked(now) - (isSame ? paid(m_now) - staked(m_now) : 0);
  m_now = std::move(now);
  return told;
}

engine::Routine Play::Do(std::string action, int64_t bet, engine::Reply<int64_t> told) {
  if (m_isInDoubt) {
    auto snapshot = co_await Ask<rpc::BlackJack::Snapshot>({});
    if (!snapshot) {
      told.Fail(snapshot);
      co_return;
    }
    m_isInDoubt = false;
    told.Succeed(Take(std::move(snapshot.Data)));
    co_return;
  }
  StartRequest start;
  start.set_initial_bet(uint64_t(bet));
  auto answer = action == "START" ? co_await Ask<rpc::BlackJack::Start>(start)
                : action == "HIT" ? co_await Ask<rpc::BlackJack::Hit>({})
                                  : co_await Ask<rpc::BlackJack::Stand>({});
  if (answer) {
    told.Succeed(Take(std::move(answer.Data)));
  } else {
    m_isInDoubt = true;
    told.Fail(answer);
  }
}

}  // namespace blackjack
