#pragma once
#include <algorithm>

#include "localportal/tables/hosts.h"
#include "localportal/tables/piles.h"
#include "rules/cards_told.h"
#include "rules/tricks.h"

namespace localportal {

// The referee of a trick game: who holds what, who plays after whom, partners, the pot, and what such games tell alike.
// `Wire` names the game's own messages: struct Wire { using Match = …; using Options = …; using Team = …; … };
template <class Self, class Wire>
class TrickGame : public GameOf<Self, typename Wire::Match, typename Wire::Options> {
  using Base = GameOf<Self, typename Wire::Match, typename Wire::Options>;

 public:
  using Charged = typename Wire::CashChargedEvent;
  using Paid = typename Wire::CashPaidEvent;

  int SideOf(int seat) const override { return rules::tricks::SideOf(seat, InPairs()); }
  void Came(int seat, Effects& effects) override {
    effects.Tell(Gathered<typename Wire::PlayerJoinedEvent>(seat, PlayerAt(seat)));
  }
  void Left(int seat, const Game::Sitter& who, Effects& effects) override {
    effects.Tell(Gathered<typename Wire::PlayerLeftEvent>(seat, who.Player));
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(SideOf(seat), effects); }
  void TimeRanOut(int seat, Effects& effects) override {
    if (m_stage != Stage::Between) effects.Tell(About<typename Wire::AFKEvent>(seat));
  }
  typename Wire::MatchDescriptor Descriptor() const {
    auto descriptor = Base::template Announced<typename Wire::MatchDescriptor>();
    for (const int seat : TakenSeats()) (*descriptor.mutable_participants())[PlayerAt(seat)] = NameOf(SideOf(seat));
    *descriptor.mutable_ended_at() = NotYet();
    return descriptor;
  }

 protected:
  // Choosing: who makes the trump; Resting: a trick is looked at.
  enum class Stage { Waiting, Dealing, Choosing, Playing, Resting, Between, Over };
  struct Play {
    int Seat = 0;
    rules::Card Is;
  };
  using Trick = std::vector<Play>;
  static rules::Cards CardsOf(const Trick& trick) {
    rules::Cards cards;
    for (const auto& play : trick) cards.push_back(play.Is);
    return cards;
  }

  using Base::AllBets;
  using Base::Chosen;
  using Base::HasDone;
  using Base::IsInTurn;
  using Base::m_chance;
  using Base::m_deal;
  using Base::Pay;
  using Base::PlayerAt;
  using Base::StartedAt;
  using Base::TakenSeats;

  // ---- Who sits where

  bool InPairs() const { return Self::IsInPairs(Chosen(), int(m_deal.Seats.size())); }
  std::vector<int> Order() const { return rules::tricks::Order(int(m_deal.Seats.size()), InPairs()); }
  int After(int seat) const { return rules::tricks::After(seat, Order()); }
  int Sides() const { return InPairs() ? 2 : int(m_deal.Seats.size()); }
  // Scores go by team in pairs, else by player.
  std::string NameOf(int side) const { return InPairs() ? "team-" + std::to_string(side + 1) : PlayerAt(side); }
  rules::Cards& Hand(int seat) { return m_hands[size_t(seat)]; }
  const rules::Cards& Hand(int seat) const { return m_hands[size_t(seat)]; }

  // ---- A match

  void Clear() {
    m_stage = Stage::Waiting;
    m_hands.assign(m_deal.Seats.size(), {});
    m_trick.clear();
  }
  void TellStart(Effects& effects) {
    auto event = About<typename Wire::MatchStartedEvent>();
    FillTeams(event.mutable_teams());
    event.set_pot(uint64_t(AllBets()));
    effects.Tell(event);
    for (const int seat : TakenSeats()) Pay(seat, -m_deal.Bet, effects);
  }
  template <class Teams>
  void FillTeams(Teams* teams) const {
    for (int side = 0; InPairs() && side < 2; ++side) {
      auto& team = *teams->Add();
      team.set_id(NameOf(side));
      for (const int seat : TakenSeats())
        if (SideOf(seat) == side) team.add_players(PlayerAt(seat));
    }
  }
  void GiveCard(int seat, const rules::Card& card, Effects& effects) {
    Hand(seat).push_back(card);
    typename Wire::CardDealtEvent dealt;
    dealt.set_player_id(PlayerAt(seat));
    auto own = dealt;
    Put(card, own.mutable_card());
    effects.Tell(seat, own, dealt);
  }
  // The turn as it is told, with what is left of it.
  typename Wire::TurnChangedEvent TurnOf(int seat, double seconds) const {
    typename Wire::TurnChangedEvent event;
    event.set_to_player_id(PlayerAt(seat));
    *event.mutable_duration() = For(std::max(1.0, double(int(seconds + 0.5))));
    return event;
  }
  bool IsPlaying(int seat) const { return m_stage == Stage::Playing && IsInTurn(seat); }
  // The game's ReadyForNextRound; true when all are.
  bool TakeReady(int seat, Effects& effects) {
    if (m_stage != Stage::Between || !IsInTurn(seat)) return false;
    effects.Tell(About<typename Wire::PlayerReadiedForNextRoundEvent>(seat));
    return HasDone(seat);
  }
  void EndMatch(int side, Effects& effects) {
    m_stage = Stage::Over;
    m_winner = this->WinnerFor(side, [this](int one) { return static_cast<const Self*>(this)->TotalOf(one); });
    this->PaySide(m_winner, AllBets(), effects);
    effects.Tell(Ended());
    this->End();
  }
  typename Wire::MatchEndedEvent Ended() const {
    auto event = About<typename Wire::MatchEndedEvent>();
    event.set_winner(NameOf(m_winner));
    for (int side = 0; side < Sides(); ++side)
      (*event.mutable_points())[NameOf(side)] = static_cast<const Self*>(this)->TotalOf(side);
    return event;
  }

  // What games like these put into their snapshots alike.
  void FillFrame(typename Wire::Match& match, const Game::Moment& moment) const {
    match.set_id(m_deal.MatchId);
    FillTeams(match.mutable_teams());
    *match.mutable_started_at() = StartedAt();
    *match.mutable_ended_at() = NotYet();
    if (m_stage == Stage::Over) match.mutable_ended_at()->set_seconds(m_deal.Began + 1);
    match.set_mode(Chosen().mode());
    match.set_pot(uint64_t(AllBets()));
    match.set_in_rematch_vote(moment.IsVoting);
  }
  // What follows a snapshot in any of them: readiness between rounds, and the end.
  void TellAfter(std::vector<Any>& more) const {
    if (m_stage == Stage::Between) Base::template AddReadied<typename Wire::PlayerReadiedForNextRoundEvent>(more);
    if (m_stage == Stage::Over) more.push_back(Packed(Ended()));
  }

  template <class Event, class... Seat>
  Event About(Seat... seat) const {
    return Base::template About<Event>(seat...);
  }
  static google::protobuf::Timestamp NotYet() {
    google::protobuf::Timestamp time;
    time.set_seconds(YearOne);
    return time;
  }

  Stage m_stage = Stage::Waiting;
  std::vector<rules::Cards> m_hands;
  Trick m_trick;
  int m_winner = 0;

 private:
  template <class Event>
  Event Gathered(int seat, const std::string& player) const {
    auto event = About<Event>();
    event.set_player_id(player);
    event.set_pot(uint64_t(AllBets()));
    if constexpr (requires { event.set_position(0); }) event.set_position(uint32_t(seat));
    return event;
  }
};

}  // namespace localportal
