#include "videobingo/play.h"

#include <algorithm>

#include "net/logged.h"

namespace videobingo {

using engine::Answer, engine::Reply, engine::Result;

namespace {

template <class Method>
void Call(engine::Owner* owner, const typename Method::Request& request, const char* failure,
          Reply<typename Method::Response> reply) {
  engine::App::Current().Get<net::Network>().Call<Method>(request, net::Metadata::Session(),
                                                          net::Logged(owner, failure, std::move(reply)),
                                                          {.Tries = net::Retry::WithPause()});
}

}  // namespace

void Play::AskMachines(Reply<wire::GetMachinesResponse> reply) {
  wire::GetMachinesRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  Call<rpc::VideoBingo::GetMachines>(this, request, "ERROR VideoBingoService # GetMachines # -> ", std::move(reply));
}

Answer<wire::GetMatchResponse> Play::Deal(const std::string& machine, bool hasNewCards) {
  wire::GetMatchRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_machine_id(machine);
  if (!hasNewCards) request.set_parent_match_id(m_match);
  return Answer<wire::GetMatchResponse>([this, request](Reply<wire::GetMatchResponse> reply) {
    Call<rpc::VideoBingo::GetMatch>(this, request, "ERROR VideoBingoService # GetMatch # -> ",
                                    {this, [this, reply](const Result<wire::GetMatchResponse>& answer) {
                                       if (answer) TakeDealt(answer.Data.match());
                                       reply(answer);
                                     }});
  });
}

void Play::TakeDealt(const wire::Match& match) {
  m_match = match.id();
  m_isFresh = true;
  m_extras = 0;
  m_price = 0;
}

Answer<wire::PlayMatchResponse> Play::Start(int64_t bet, const std::vector<uint32_t>& cards) {
  wire::PlayMatchRequest request;
  request.set_match_id(m_match);
  request.set_bet_amount(uint64_t(bet) * cards.size());
  request.mutable_selected_cards()->Add(cards.begin(), cards.end());
  return Answer<wire::PlayMatchResponse>([this, request](Reply<wire::PlayMatchResponse> reply) {
    m_start.Ask(
        int64_t(request.bet_amount()), request,
        net::Logged<wire::PlayMatchResponse>(this, "ERROR VideoBingoService # PlayMatch # -> ",
                                             {this, [this, reply](const Result<wire::PlayMatchResponse>& answer) {
                                                // A match that is refused may be one that the portal has forgotten.
                                                if (answer || !(answer.MayHaveHappened || IsTooDear(answer)))
                                                  m_isFresh = false;
                                                if (answer) SetPrice(answer.Data.next_ball_price());
                                                reply(answer);
                                              }}));
  });
}

Answer<wire::ExtraBallResponse> Play::Extra(int64_t price, uint32_t number) {
  return Answer<wire::ExtraBallResponse>([this, price, number](Reply<wire::ExtraBallResponse> reply) {
    const Reply<wire::ExtraBallResponse> known(this, [this, reply](const Result<wire::ExtraBallResponse>& answer) {
      if (answer) {
        ++m_extras;
        SetPrice(answer.Data.next_ball_price());
      }
      reply(answer);
    });
    if (m_wild.IsInDoubt() || (number && !m_extra.IsInDoubt())) {
      wire::WildBallRequest request;
      request.set_match_id(m_match);
      request.set_position(m_extras);
      request.set_ball(number);
      return m_wild.Ask(price, request, net::Logged(this, "ERROR VideoBingoService # WildBall # -> ", known));
    }
    wire::ExtraBallRequest request;
    request.set_match_id(m_match);
    request.set_position(m_extras);
    m_extra.Ask(price, request, net::Logged(this, "ERROR VideoBingoService # ExtraBall # -> ", known));
  });
}

// A number below 0 travels as a very large one: a ball is then free, never a gift.
void Play::SetPrice(uint64_t told) {
  m_price = std::max<int64_t>(0, int64_t(told));
  if (int64_t(told) < 0)
    qWarning("Wrong ExtraBallResponse message on match %s: ball %u price %llu", m_match.c_str(), m_extras,
             (unsigned long long)told);
}

Answer<wire::CollectResponse> Play::Collect() {
  return Answer<wire::CollectResponse>(
      [this](Reply<wire::CollectResponse> reply) { CollectPast(m_match, std::move(reply)); });
}

void Play::CollectPast(const std::string& match, Reply<wire::CollectResponse> reply) {
  wire::CollectRequest request;
  request.set_match_id(match);
  Call<rpc::VideoBingo::Collect>(this, request, "ERROR VideoBingoService # Collect # -> ", std::move(reply));
}

void Play::AskPast(const std::string& match, Reply<wire::SyncResponse> reply) {
  wire::SyncRequest request;
  request.set_match_id(match);
  Call<rpc::VideoBingo::Sync>(this, request, "ERROR VideoBingoService # Sync # -> ", std::move(reply));
}

}  // namespace videobingo
