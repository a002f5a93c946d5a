#include "blackjack/play.h"

#include <algorithm>

#include "core/configuration/ferronide_core.h"
#include "net/logged.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "rules/blackjack.h"

namespace blackjack {
namespace {

constexpr const char* Insurance = "INSURANCE";  // is in the name of whatever offers it

void LogFailure(const std::string& call, const std::string& error) {
  qWarning("BlackJackServiceMobile: error trying to use %s (%s).", call.c_str(), error.c_str());
}

// What a hand has brought so far.
int64_t Balance(const GameSnapshot& now) {
  int64_t chips = 0;
  for (const auto& hand : now.table().player_hands()) {
    chips -= int64_t(hand.bet() + hand.insurance());
    if (now.table().state().final()) chips += int64_t(hand.payoff());
  }
  return chips;
}

}  // namespace

bool Play::OffersInsurance() const {
  return std::ranges::any_of(m_now.actions(),
                             [](const auto& one) { return one.id().find(Insurance) != std::string::npos; });
}

bool Play::MayDo(const std::string& action) const {
  if (action.find(Insurance) != std::string::npos) return OffersInsurance();
  if (m_now.actions().empty()) return action == "START";
  return std::ranges::any_of(m_now.actions(), [&](const auto& one) { return one.id() == action; });
}

const Hand* Play::Active() const {
  const auto& hands = m_now.table().player_hands();
  const auto active = std::ranges::find(hands, m_now.table().active_hand_id(), &Hand::id);
  return hands.empty() ? nullptr : active == hands.end() ? &hands[0] : &*active;
}

std::string Play::MoveForAbsent() const {
  if (OffersInsurance()) return "REJECT_INSURANCE";
  const auto* hand = Active();
  if (!hand) return "STAND";
  const auto& values = hand->values();
  const rules::blackjack::Totals totals{int(std::min(values.primary(), values.secondary())), int(values.best())};
  return rules::blackjack::IsCardHarmless(totals) && MayDo("HIT") ? "HIT" : "STAND";
}

int64_t Play::Costs(const std::string& action, int64_t bet) const {
  if (action == "START") return bet;
  const auto* hand = Active();
  if (!hand) return 0;
  const int64_t staked = int64_t(hand->bet());
  if (action == "PAY_INSURANCE") return staked / 2;
  return action == "DOUBLE" || action == "SPLIT" ? staked : 0;
}

engine::Routine Play::Ask(engine::Reply<Configuration> rules) {
  const auto answer = co_await engine::Answer<Configuration>([this](engine::Reply<Configuration> reply) {
    Empty request;
    request.set_user_id(Get<net::SessionService>().UserId());
    Get<net::Network>().Call<rpc::BlackJack::GetSettings>(
        request, net::Metadata::Session(),
        net::Logged(this, "BlackJackServiceMobile: error trying to use GET_SETTINGS: ", std::move(reply)),
        {.Tries = net::Retry::WithPause()});
  });
  if (answer) {
    auto tries = net::Retry::WithPause();
    tries.AfterAnyFailure = true;  // which keeps the code
    const auto last = co_await Call<rpc::BlackJack::Snapshot>({}, tries);
    // A hand may lie there. Portals that tell nothing of earlier ones say Unknown.
    if (!last && last.MayHaveHappened && last.Code != engine::Status::Unknown) co_return rules.Fail(last);
    const auto& table = last.Data.table();
    (table.match_id().empty() || table.state().final() ? m_earlier : m_now) = last.Data;
  }
  rules(answer);
}

template <class Method>
engine::Answer<typename Method::Response> Play::Call(typename Method::Request request, const net::Retry& tries) {
  using Response = typename Method::Response;
  request.mutable_user_session()->set_user_id(Get<net::SessionService>().UserId());
  request.mutable_user_session()->set_application_id(Get<core::FerronideCore>().GetConfiguration().androidAppId);
  if constexpr (requires { request.set_match_id(std::string()); }) request.set_match_id(m_now.table().match_id());
  return engine::Answer<Response>([request, tries](engine::Reply<Response> reply) {
    Get<net::Network>().Call<Method>(request, net::Metadata::Session(),
                                     Get<portal::TrueBalance>().Heed(std::move(reply)), {.Tries = tries});
  });
}

engine::Answer<GameSnapshot> Play::Call(const std::string& action, int64_t bet) {
  if (action == "HIT") return Call<rpc::BlackJack::Hit>();
  if (action == "STAND") return Call<rpc::BlackJack::Stand>();
  if (action == "DOUBLE") return Call<rpc::BlackJack::Double>();
  if (action == "SPLIT") return Call<rpc::BlackJack::Split>();
  if (action == "SURRENDER") return Call<rpc::BlackJack::Surrender>();
  if (action == "PAY_INSURANCE") return Call<rpc::BlackJack::PayInsurance>();
  if (action == "REJECT_INSURANCE") return Call<rpc::BlackJack::RejectInsurance>();
  StartRequest request;
  request.set_initial_bet(uint64_t(bet));
  return Call<rpc::BlackJack::Start>(request);
}

engine::Routine Play::Do(std::string action, int64_t bet, engine::Reply<int64_t> told) {
  auto answer = co_await Call(action, bet);
  if (answer) {
    told.Succeed(Take(std::move(answer.Data)));
  } else {
    LogFailure(action, answer.Error);
    m_isInDoubt = !IsTooDear(answer);
    told.Fail(answer);
  }
}

engine::Routine Play::Look(engine::Reply<int64_t> told) {
  auto answer = co_await Call<rpc::BlackJack::Snapshot>();
  if (!answer) {
    LogFailure("SNAPSHOT", answer.Error);
    told.Fail(answer);
    co_return;
  }
  m_isInDoubt = false;
  told.Succeed(Take(std::move(answer.Data)));
}

engine::Routine Play::AskStates(engine::Reply<FSMResponse> reply) {
  const auto answer = co_await Call<rpc::BlackJack::FSM>();
  if (!answer) LogFailure("FSM", answer.Error);
  reply(answer);
}

int64_t Play::Take(GameSnapshot now) {
  if (now.table().match_id() == m_earlier.table().match_id()) return 0;  // the first hand hasn't been dealt
  const bool isSame = now.table().match_id() == m_now.table().match_id();
  const int64_t told = Balance(now) - (isSame ? Balance(m_now) : 0);
  m_now = std::move(now);
  return told;
}

}  // namespace blackjack
