// A tiny game for tests of the tables: three rounds, in each everybody throws one card, and the highest takes the
// round. It speaks rummy's messages. Include it in one test file of a program.
#pragma once
#include <algorithm>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/rummy/rummy.rpc.h"
#include "rules/cards.h"

namespace stage {

namespace rummy = quillongames::api::game::rummy;
using localportal::Answer;
using localportal::Any;
using localportal::Effects;
using localportal::Refusal;

inline const rules::Offer& HighestCardOffer() {
  static const rules::Offer offer{{{"players", {"2", "4"}}}, {100, 500'000}, rules::UsualRanges()};
  return offer;
}

class HighestCard : public localportal::GameOf<HighestCard, rummy::Match, rummy::Options> {
 public:
  using Moves = localportal::Calls<rpc::Rummy::Discard, rpc::Rummy::ReadyForNextRound>;
  using Vote = localportal::VoteBy<rpc::Rummy::SubmitRematchVote, rummy::NextMatchVoteStartedEvent,
                                   rummy::PlayerVotedForRematchEvent, rummy::NextMatchVoteFinishedEvent>;
  using Charged = rummy::BalanceUpdatedEvent;
  using Paid = rummy::BalanceUpdatedEvent;

  static localportal::TableFor<rummy::Options> Means(const rules::Choice& choice) {
    rummy::Options options;
    options.set_max_members(uint32_t(std::stoi(choice["players"])));
    options.set_bet(choice.Bet);
    return {int(options.max_members()), options};
  }

  Answer<rummy::DiscardResponse> Do(int seat, const rummy::DiscardRequest& request, Effects& effects) {
    if (!IsInTurn(seat) || m_match.playing() != PlayerAt(seat))
      return Refusal{engine::Status::FailedPrecondition, "not your turn"};
    auto& hand = *Hand(seat);
    const auto card = std::ranges::find(hand, CardOf(request.card()), CardOf);
    if (card == hand.end()) return Refusal{engine::Status::InvalidArgument, "not your card"};
    hand.erase(card);
    *m_match.mutable_round()->add_discard_pile() = request.card();
    rummy::DiscardedEvent event;
    event.set_match_id(m_match.id());
    event.set_player_id(PlayerAt(seat));
    *event.mutable_card() = request.card();
    event.set_discard_pile_size(uint32_t(m_match.round().discard_pile_size()));
    effects.Tell(event);
    if (m_match.round().discard_pile_size() < int(m_deal.Seats.size()))
      GiveTurn(seat + 1, effects);
    else
      EndRound(effects);
    return rummy::DiscardResponse();
  }
  Answer<rummy::ReadyForNextRoundResponse> Do(int seat, const rummy::ReadyForNextRoundRequest&, Effects& effects) {
    if (!m_match.round().ended() || !IsInTurn(seat)) return rummy::ReadyForNextRoundResponse();
    rummy::PlayerReadiedForNextRoundEvent event;
    event.set_match_id(m_match.id());
    event.set_player_id(PlayerAt(seat));
    effects.Tell(event);
    if (HasDone(seat)) Deal(effects);
    return rummy::ReadyForNextRoundResponse();
  }

  rummy::Match Seen(int viewer, const Moment& moment) const {
    rummy::Match seen = m_match;
    seen.set_in_rematch_vote(moment.IsVoting);
    for (auto& [player, one] : *seen.mutable_round()->mutable_players())
      if (SeatOf(player) != viewer)
        for (auto& card : *one.mutable_hand()) card.Clear();
    return seen;
  }
  rummy::MatchDescriptor Descriptor() const {
    rummy::MatchDescriptor told;
    told.set_id(m_match.id());
    for (const int seat : TakenSeats()) told.add_participants(PlayerAt(seat));
    *told.mutable_options() = Chosen();
    *told.mutable_started_at() = StartedAt();
    return told;
  }
  static Any Think(const rummy::Match& seen, int seat, localportal::Mind& mind) {
    if (seen.round().ended()) return localportal::Packed(rummy::ReadyForNextRoundRequest());
    const auto& hand = seen.round().players().at(seen.positions().at(uint32_t(seat))).hand();
    rummy::DiscardRequest request;
    *request.mutable_card() = hand[mind.Below(hand.size())];
    return localportal::Packed(request);
  }
  std::vector<rummy::Card> Hidden(int viewer) const {
    std::vector<rummy::Card> hidden;
    for (const auto& [player, one] : m_match.round().players())
      if (SeatOf(player) != viewer) hidden.insert(hidden.end(), one.hand().begin(), one.hand().end());
    return hidden;
  }

 private:
  void Gather() override {
    m_match.Clear();
    m_match.set_id(m_deal.MatchId);
    *m_match.mutable_options() = Chosen();
    for (const int seat : TakenSeats()) (*m_match.mutable_positions())[uint32_t(seat)] = PlayerAt(seat);
  }
  void Start(Effects& effects) override {
    Gather();
    m_match.set_started(true);
    m_match.set_reward(m_deal.Bet * int64_t(m_deal.Seats.size()));
    for (const int seat : TakenSeats()) Pay(seat, -m_deal.Bet, effects);
    rummy::MatchStartedEvent event;
    event.set_match_id(m_match.id());
    event.set_reward(m_match.reward());
    effects.Tell(event);
    Deal(effects);
  }
  void Go(Effects& effects) override { GiveTurn(0, effects); }
  void TimeRanOut(int seat, Effects& effects) override {
    rummy::TurnTimedOutEvent event;
    event.set_match_id(m_match.id());
    event.set_player_id(PlayerAt(seat));
    effects.Tell(event);
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(seat, effects); }

  static rules::Card CardOf(const rummy::Card& card) { return {card.rank(), card.suit()}; }
  google::protobuf::RepeatedPtrField<rummy::Card>* Hand(int seat) {
    return (*m_match.mutable_round()->mutable_players())[PlayerAt(seat)].mutable_hand();
  }
  void Deal(Effects& effects) {
    m_match.mutable_round()->Clear();
    m_match.clear_playing();
    auto deck = rules::DeckOf(rules::Ranks(2, 14));
    m_chance.Shuffle(deck);
    rummy::RoundStartedEvent event;
    event.set_match_id(m_match.id());
    effects.Tell(event);
    for (const int seat : TakenSeats()) {
      rummy::HandDealtEvent dealt;
      dealt.set_match_id(m_match.id());
      for (int i = 0; i < 3; ++i) {
        auto& card = *dealt.add_cards();
        card.set_rank(rummy::CardRank(deck.back().Rank));
        card.set_suit(rummy::CardSuit(deck.back().Suit));
        deck.pop_back();
      }
      *Hand(seat) = dealt.cards();
      effects.TellOnly(seat, dealt);
    }
    Pause(1);
  }
  void GiveTurn(int seat, Effects& effects) {
    m_match.set_playing(PlayerAt(seat));
    const double seconds = SecondsFor(seat, 20);
    rummy::TurnChangedEvent event;
    event.set_match_id(m_match.id());
    event.set_player_id(m_match.playing());
    event.set_seconds(uint32_t(seconds));
    effects.Tell(event);
    Ask(seat, seconds);
  }
  void EndRound(Effects& effects) {
    const auto& pile = m_match.round().discard_pile();
    const int best = int(std::ranges::max_element(pile, {}, CardOf) - pile.begin());
    const uint32_t won = ++(*m_match.mutable_points())[PlayerAt(best)];
    m_match.mutable_round()->set_ended(true);
    m_match.clear_playing();
    rummy::RoundEndedEvent event;
    event.set_match_id(m_match.id());
    event.set_winner(PlayerAt(best));
    *event.mutable_match_points() = m_match.points();
    effects.Tell(event);
    if (won == 2)
      EndMatch(best, effects);
    else
      AskAside(TakenSeats(), 12);
  }
  void EndMatch(int winner, Effects& effects) {
    m_match.set_ended(true);
    Pay(winner, m_match.reward(), effects);
    rummy::MatchEndedEvent event;
    event.set_match_id(m_match.id());
    event.set_winner(PlayerAt(winner));
    effects.Tell(event);
    End();
  }

  rummy::Match m_match;
};

inline const localportal::Hosts<HighestCard> highestCard("highest", HighestCardOffer());

}  // namespace stage
