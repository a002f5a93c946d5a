#pragma once
#include "tables/frame/match_controller.h"
#include "tables/frame/table_of.h"

namespace tables {

// The screen of a game with a beginning and an end. The frame itself makes the calls that all such games have:
//   class RummyController : public tables::MatchOf<State, rpc::Rummy::SubmitRematchVote, rpc::Rummy::ReadyForNextRound,
//                                                  rpc::Rummy::Return>
// Beyond TableOf's questions the state answers
//
//   std::optional<ScoreFacts> Scores() const;   from a round's end until the next one begins
//   std::optional<EndFacts> End() const;        from the match's end until the next one begins
//
// holds `Payments Paid` if its messages tell of them, and names the messages that all games have alike; they need not
// stand in `Pushed`:
//
//   using Vote = Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
//   using Readied = Messages<PlayerReadiedForNextRoundEvent>;   if there are rounds
template <class State, class VoteCall, class ReadyCall = void, class ReturnCall = void>
class MatchOf : public TableOf<State, MatchController> {
 public:
  using TableOf<State, MatchController>::TableOf;

 protected:
  void HearOfMatch(const Any& event) override {
    State::Vote::Read(event, [this](const auto& one) {
      if constexpr (requires { one.vote(); }) {
        this->TakeVote(one.player_id(), int(one.vote()) == Accepts);
      } else if constexpr (requires { one.duration(); }) {
        this->OpenVote(double(one.duration().seconds()));
        this->MarkVote(true);
      } else {
        this->MarkVote(false);
        this->CloseVote();
      }
    });
    if constexpr (requires { typename State::Readied; })
      State::Readied::Read(event, [this](const auto& one) { this->TakeReady(one.player_id()); });
  }

 private:
  using MatchFacts = MatchController::MatchFacts;
  using Done = engine::Reply<engine::Nothing>;

  bool IsLate() const final { return this->m_game.IsLate(); }
  MatchFacts Ending() const final { return {this->Shown().Scores(), this->Shown().End()}; }
  bool IsDecided() const final { return this->Now().End().has_value(); }
  int64_t PrizeOf(const std::vector<std::string>& winners, int64_t part) const final {
    if constexpr (requires { this->Now().Paid.PrizeOf(winners, this->Me(), part); })
      return this->Now().Paid.PrizeOf(winners, this->Me(), part);
    else
      return part;
  }
  void SendVote(bool staysForAnother, Done done) final {
    typename VoteCall::Request request;
    request.set_vote(decltype(request.vote())(staysForAnother ? Accepts : Refuses));
    Send<VoteCall>(std::move(request), std::move(done));
  }
  void SendReady(Done done) final {
    if constexpr (std::is_void_v<ReadyCall>)
      done.Succeed({});
    else
      Send<ReadyCall>({}, std::move(done));
  }
  void SendReturn(Done done) final {
    if constexpr (!std::is_void_v<ReturnCall>) Send<ReturnCall>({}, std::move(done));
  }
  template <class Method>
  void Send(typename Method::Request request, Done done) {
    const auto answered = [done](const engine::Result<typename Method::Response>& answer) {
      if (answer)
        done.Succeed({});
      else
        done.Fail(answer);
    };
    this->template Call<Method>(std::move(request), answered, net::Retry::WithPause());  // a short outage costs nothing
  }
  static constexpr int Accepts = 1, Refuses = 2;  // in every game's messages
};

}  // namespace tables
