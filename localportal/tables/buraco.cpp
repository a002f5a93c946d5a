// Buraco: two sides collect melds on their boards and grow them into baskets. Whoever empties their hand first takes up
// a dead hand; the next time that ends the round.
#include "localportal/tables/buraco.h"

#include <algorithm>
#include <array>
#include <set>

#include "localportal/tables/hosts.h"
#include "localportal/tables/piles.h"
#include "quillongames/api/game/buraco/buraco.rpc.h"
#include "rules/tricks.h"

namespace localportal::buraco {
namespace {

using namespace rules::buraco;
using rules::Card, rules::Cards;

constexpr double TurnSeconds = 30, SecondsToDeal = 2.2, SecondsToReady = 12;

Refusal Wrong(const char* why) { return {engine::Status::InvalidArgument, why}; }

wire::Combination::State StateOf(const Meld& meld) {
  switch (meld.Is()) {
    case Basket::Dirty:
      return wire::Combination::STATE_DIRTY_BASKET;
    case Basket::Clean:
      return wire::Combination::STATE_CLEAN_BASKET;
    case Basket::Royal:
      return wire::Combination::STATE_ROYAL_BASKET;
    case Basket::AceToAce:
      return wire::Combination::STATE_ACE_TO_ACE_BASKET;
    default:
      return meld.IsDirty ? wire::Combination::STATE_DIRTY : wire::Combination::STATE_CLEAN;
  }
}
wire::Combination::Kind KindOf(const Meld& meld) {
  static constexpr std::array kinds = {wire::Combination::KIND_HEARTS_FLUSH, wire::Combination::KIND_CLUBS_FLUSH,
                                       wire::Combination::KIND_DIAMONDS_FLUSH, wire::Combination::KIND_SPADES_FLUSH};
  if (!meld.IsRun) return wire::Combination::KIND_REPEAT;
  // Of two neighbours one at least is no wild card, and a two among them may stand in its own place.
  const auto natural = std::ranges::find_if_not(meld.Lies, IsWild);
  return kinds[size_t(natural->Suit - 1)];
}
wire::Combination ToWire(const Meld& meld) {
  wire::Combination sent;
  sent.set_id(meld.Id);
  WriteAll(meld.Lies, sent.mutable_cards());
  sent.set_state(StateOf(meld));
  sent.set_kind(KindOf(meld));
  sent.set_dirty(meld.IsDirty);
  sent.set_points(meld.Points());
  return sent;
}
template <class List>
void AddFaceDown(size_t count, List* list) {
  for (size_t i = 0; i < count; ++i) list->Add();
}

class BuracoGame : public GameOf<BuracoGame, wire::Match, wire::Options> {
 public:
  using Moves = Calls<rpc::Buraco::Draw, rpc::Buraco::Play, rpc::Buraco::Discard, rpc::Buraco::ReadyForNextRound>;
  using Vote = VoteBy<rpc::Buraco::SubmitRematchVote, wire::NextMatchVoteStartedEvent, wire::PlayerVotedForRematchEvent,
                      wire::NextMatchVoteFinishedEvent>;
  using Charged = wire::CashChargedEvent;
  using Paid = wire::CashPaidEvent;

  static TableFor<wire::Options> Means(const rules::Choice& choice) {
    wire::Options options;
    options.set_team_size(uint32_t(SeatsOf(choice) / 2));
    options.set_turn_time(uint32_t(TurnSeconds));
    options.set_bet(choice.Bet);
    options.set_express(PointsOf(choice) == 0);
    options.set_mode(wire::Mode(int(ModeOf(choice))));
    options.set_points(uint32_t(PointsOf(choice)));
    return {SeatsOf(choice), options};
  }

  Answer<wire::DrawResponse> Do(int seat, const wire::DrawRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    wire::DrawResponse response;
    if (m_hasDrawn) return response;  // a repeated call
    Cards& hand = Hand(seat);
    if (request.pot()) {
      if (m_pot.empty()) return NotNow("there is no card to take");
      if (IsClosed(Plays()) && !Fits(m_pot.back(), hand, BoardOf(seat)))
        return NotNow("the last card fits no meld, code(28021)");
      const Cards taken = std::exchange(m_pot, {});
      hand.insert(hand.end(), taken.begin(), taken.end());
      m_hasDrawn = m_hasTakenPot = true;
      WriteAll(taken, response.mutable_cards());
      effects.TellEach([&](int viewer) {
        auto event = About<wire::PotDrawnEvent>(seat);
        viewer == seat ? WriteAll(taken, event.mutable_cards()) : AddFaceDown(taken.size(), event.mutable_cards());
        TellHand(event, viewer, seat);
        return Packed(event);
      });
    } else {
      const Card card = TakeTop(m_deck);
      hand.push_back(card);
      m_hasDrawn = true;
      Write(card, response.add_cards());
      effects.TellEach([&](int viewer) {
        auto event = About<wire::DeckCardDrawnEvent>(seat);
        event.set_deck_size(uint32_t(m_deck.size()));
        if (viewer == seat) Write(card, event.mutable_card());
        TellHand(event, viewer, seat);
        return Packed(event);
      });
    }
    return response;
  }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (!m_hasDrawn) return NotNow("draw first");
    const Cards cards = ReadAll(request.cards());
    Cards rest = Hand(seat);
    if (cards.empty() || !rules::TakeOut(rest, cards)) return Wrong("these are not your cards");
    const Board board = BoardOf(seat);
    auto& melds = SideAt(seat).Melds;
    int onto = -1;
    if (!request.combination_id().empty()) {
      onto = int(std::ranges::find(melds, request.combination_id(), &Meld::Id) - melds.begin());
      if (onto == int(melds.size())) return Refusal{engine::Status::NotFound, "your side has no such meld"};
    }
    auto made = board.Lay(cards, onto, Hand(seat).size());
    // Who names no meld may still mean one.
    for (int other = 0; !made && request.combination_id().empty() && other < int(melds.size()); ++other)
      if ((made = board.Lay(cards, other, Hand(seat).size()))) onto = other;
    if (!made) return Wrong("these cards cannot lie there");

    Hand(seat) = rest;
    if (onto < 0) {
      made->Id = "meld" + std::to_string(100 + ++m_lastMeld);  // in order, also as text
      melds.push_back(*made);
    } else {
      melds[size_t(onto)] = *made;
    }
    effects.TellEach([&](int viewer) {
      auto event = About<wire::PlayPerformedEvent>(seat);
      *event.mutable_combination() = ToWire(*made);
      event.set_hand_remaining_size(uint32_t(rest.size()));
      TellHand(event, viewer, seat);
      return Packed(event);
    });
    if (rest.empty() && !TakeDeadHand(seat, effects)) EndRound(seat, effects);
    return wire::PlayResponse();
  }

  Answer<wire::DiscardResponse> Do(int seat, const wire::DiscardRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (!m_hasDrawn) return NotNow("draw first");
    const Card card = Read(request.card());
    if (!BoardOf(seat).MayThrow(Hand(seat).size())) return NotNow("your side needs a basket to go out");
    if (!card || !rules::TakeOut(Hand(seat), {card})) return Wrong("this is not your card");
    m_pot.push_back(card);
    auto event = About<wire::DiscardedEvent>(seat);
    WriteAll(IsClosed(Plays()) ? Cards{card} : m_pot, event.mutable_pot());
    event.set_size(uint32_t(m_pot.size()));
    Write(card, event.mutable_card());
    effects.Tell(event);
    if (Hand(seat).empty() && !TakeDeadHand(seat, effects))
      EndRound(seat, effects);
    else
      BeginTurn(After(seat), effects);
    return wire::DiscardResponse();
  }

  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (m_stage != Stage::Between || !IsInTurn(seat)) return wire::ReadyForNextRoundResponse();
    effects.Tell(About<wire::PlayerReadiedForNextRoundEvent>(seat));
    if (HasDone(seat)) DealHands(effects);
    return wire::ReadyForNextRoundResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Dealing) BeginTurn(m_first, effects);
  }
  void TimeRanOut(int seat, Effects&) override {
    if (m_stage == Stage::Playing) m_late = seat;  // told when the turn has been played for them
  }
  void Came(int seat, Effects& effects) override { effects.Tell(Gathered<wire::JoinedEvent>(PlayerAt(seat))); }
  void Left(int, const Sitter& who, Effects& effects) override {
    if (m_stage == Stage::Waiting) effects.Tell(Gathered<wire::LeftEvent>(who.Player));
  }
  // Who leaves gives the lead away.
  void Conclude(int seat, Effects& effects) override { EndMatch(SideOf(seat), effects); }
  int SideOf(int seat) const override { return rules::buraco::SideOf(seat, Seats()); }

  wire::Match Seen(int viewer, const Moment& moment) const {
    wire::Match match;
    match.set_id(m_deal.MatchId);
    for (int seat = 0; seat < Seats(); ++seat)  // free ones too: the place in the lists is the seat
      (SideOf(seat) == 0 ? match.add_team_one() : match.add_team_two())->assign(PlayerAt(seat));
    *match.mutable_started_at() = StartedAt();
    match.set_reward(AllBets());
    match.set_reward_per_winner(RewardPerWinner());
    match.set_in_rematch_vote(moment.IsVoting);
    if (m_stage == Stage::Waiting) return match;
    if (m_stage == Stage::Playing) {
      match.set_turn(PlayerAt(m_inTurn));
      match.set_team_turn(uint32_t(SideOf(m_inTurn)));
      if (viewer == m_inTurn) AddPlays(viewer, match.mutable_plays());
    }
    auto& round = *match.mutable_round();
    round.set_id(m_rounds);
    for (int side = 0; side < 2; ++side) {
      auto& team = *round.add_teams();
      team.set_id(std::to_string(side + 1));
      const auto& has = m_sides[size_t(side)];
      for (const auto& meld : has.Melds) (*team.mutable_combinations())[meld.Id] = ToWire(meld);
      team.set_stock_consumed(has.HasTakenDeadHand);
      const bool isInTurn = m_stage == Stage::Playing && SideOf(m_inTurn) == side;
      team.set_has_drawn(isInTurn && m_hasDrawn);
      team.set_drawn_from_pot(isInTurn && m_hasTakenPot);
    }
    for (int seat = 0; seat < Seats(); ++seat) {
      auto* cards = (*round.mutable_teams(SideOf(seat))->mutable_hands())[PlayerAt(seat)].mutable_cards();
      seat == viewer ? WriteAll(Hand(seat), cards) : AddFaceDown(Hand(seat).size(), cards);
    }
    AddFaceDown(m_deck.size(), round.mutable_deck());
    WriteAll(m_pot, round.mutable_pot());
    if (!m_pot.empty()) Write(m_pot.back(), round.mutable_pot_last_card());
    for (const auto& dead : m_deadHands) {
      auto& stock = *round.add_stocks();
      AddFaceDown(dead.Holds.size(), stock.mutable_cards());
      stock.set_consumed(dead.IsTaken);
      stock.set_consumer(dead.By);
    }
    if (m_stage == Stage::Between || m_stage == Stage::Over) round.mutable_ended_at()->set_seconds(1);
    return match;
  }
  std::vector<Any> AfterSnapshot(int, const Moment& moment) const override {
    std::vector<Any> more;
    if (!m_lastRound.match_id().empty()) more.push_back(Packed(m_lastRound));  // the scores so far
    if (m_stage == Stage::Playing) more.push_back(Packed(TurnWith(moment.Left)));
    if (m_stage == Stage::Between) AddReadied<wire::PlayerReadiedForNextRoundEvent>(more);
    if (m_stage == Stage::Over) more.push_back(Packed(Ended()));
    return more;
  }
  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats())
      (*descriptor.mutable_participants())[PlayerAt(seat)] = std::to_string(SideOf(seat) + 1);
    return descriptor;
  }

  Any Think(const wire::Match& seen, int seat, Mind& mind) const { return NextCall(seen, Plays(), seat, mind); }

  std::vector<wire::Card> Hidden(int viewer) const {
    std::vector<wire::Card> hidden;
    if (m_stage != Stage::Playing && m_stage != Stage::Dealing) return hidden;
    // Each card is there twice: of those that lie open, the other one tells nothing.
    std::set<Card> open(m_pot.begin(), m_pot.end());
    for (const auto& side : m_sides)
      for (const auto& meld : side.Melds) open.insert(meld.Lies.begin(), meld.Lies.end());
    if (viewer >= 0) open.insert(Hand(viewer).begin(), Hand(viewer).end());
    const auto hide = [&](const Cards& cards) {
      for (const auto& card : cards)
        if (open.insert(card).second) Write(card, &hidden.emplace_back());
    };
    hide(m_deck);
    for (const auto& dead : m_deadHands) hide(dead.Holds);
    for (const int seat : TakenSeats())
      if (seat != viewer) hide(Hand(seat));
    return hidden;
  }

 private:
  enum class Stage { Waiting, Dealing, Playing, Between, Over };
  struct Side {
    std::vector<Meld> Melds;
    bool HasTakenDeadHand = false;
    int Total = 0;
  };
  struct DeadHand {
    Cards Holds;
    bool IsTaken = false;
    std::string By;  // nobody: it became the deck
  };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_hands.assign(m_deal.Seats.size(), {});
    m_sides = {};
    m_lastRound.Clear();
    m_rounds = 0;
    m_late = Effects::Nobody;
  }
  void Start(Effects& effects) override {
    Gather();
    auto event = About<wire::MatchStartedEvent>();
    for (const int seat : TakenSeats()) event.add_players(PlayerAt(seat));
    event.set_reward(AllBets());
    event.set_reward_per_winner(RewardPerWinner());
    effects.Tell(event);
    for (const int seat : TakenSeats()) Pay(seat, -m_deal.Bet, effects);
    m_first = m_chance.Below(Seats());
    DealHands(effects);
  }

  void DealHands(Effects& effects) {
    m_stage = Stage::Dealing;
    if (m_rounds++ > 0) m_first = After(m_first);
    m_deck = Deck();
    m_chance.Shuffle(m_deck);
    m_pot.clear();
    m_lastMeld = 0;
    for (auto& side : m_sides) {
      side.Melds.clear();
      side.HasTakenDeadHand = false;
    }
    const auto deal = [this] {
      const Cards hand(m_deck.end() - HandSize, m_deck.end());
      m_deck.resize(m_deck.size() - HandSize);
      return hand;
    };
    m_deadHands.clear();
    for (int i = 0; i < DeadHands; ++i) m_deadHands.push_back({deal()});
    for (auto& hand : m_hands) hand = deal();
    auto started = About<wire::RoundStartedEvent>();
    effects.Tell(started);
    for (const int seat : TakenSeats()) TellDealt(seat, false, effects);
    Pause(SecondsToDeal);
  }
  void TellDealt(int seat, bool isDeadHand, Effects& effects) {
    effects.TellEach([&](int viewer) {
      auto event = About<wire::HandDealtEvent>(seat);
      event.set_from_stock(isDeadHand);
      if (viewer == seat)
        TellHand(event, viewer, seat);
      else
        AddFaceDown(Hand(seat).size(), event.mutable_hand());
      return Packed(event);
    });
  }

  void BeginTurn(int seat, Effects& effects) {
    if (m_deck.empty()) {
      const auto dead = std::ranges::find(m_deadHands, false, &DeadHand::IsTaken);
      if (dead == m_deadHands.end()) return EndRound(Effects::Nobody, effects);
      dead->IsTaken = true;
      m_deck = std::exchange(dead->Holds, {});
      auto event = About<wire::StockConsumedByDeckEvent>();
      effects.Tell(event);
    }
    m_stage = Stage::Playing;
    const int before = std::exchange(m_inTurn, seat);
    m_hasDrawn = m_hasTakenPot = false;
    const double seconds = SecondsFor(seat, TurnSeconds);
    effects.Tell(TurnWith(seconds));
    if (std::exchange(m_late, Effects::Nobody) == before) {
      auto event = About<wire::TurnTimedOutEvent>();
      if (!m_pot.empty()) Write(m_pot.back(), event.mutable_discarded());
      effects.Tell(event);
    }
    Ask(seat, seconds, 1, 2.5);
  }

  // The first of a side who has no card left takes up a dead hand.
  bool TakeDeadHand(int seat, Effects& effects) {
    if (!BoardOf(seat).MayTakeDeadHand) return false;
    auto& dead = *std::ranges::find(m_deadHands, false, &DeadHand::IsTaken);
    dead.IsTaken = true;
    dead.By = PlayerAt(seat);
    SideAt(seat).HasTakenDeadHand = true;
    Hand(seat) = std::exchange(dead.Holds, {});
    auto event = About<wire::StockConsumedEvent>();
    event.set_destination_player_id(PlayerAt(seat));
    effects.Tell(event);
    TellDealt(seat, true, effects);
    return true;
  }

  void EndRound(int closer, Effects& effects) {
    m_stage = Stage::Between;
    m_late = Effects::Nobody;
    std::array<int, 2> melds{}, closes{}, left{};
    for (int side = 0; side < 2; ++side) {
      auto& has = m_sides[size_t(side)];
      for (const auto& meld : has.Melds) melds[size_t(side)] += meld.Points();
      if (closer >= 0 && SideOf(closer) == side) closes[size_t(side)] = ForGoingOut;
      if (!has.HasTakenDeadHand) left[size_t(side)] = ForNoDeadHand;
      for (const int seat : TakenSeats())
        if (SideOf(seat) == side) left[size_t(side)] -= Worth(Hand(seat));
      has.Total += melds[size_t(side)] + closes[size_t(side)] + left[size_t(side)];
    }
    auto& event = m_lastRound = About<wire::RoundSummarizedEvent>();
    event.set_team_1_round_score(melds[0]);
    event.set_team_2_round_score(melds[1]);
    event.set_team_1_close_points(closes[0]);
    event.set_team_2_close_points(closes[1]);
    event.set_team_1_hand_penalty(left[0]);
    event.set_team_2_hand_penalty(left[1]);
    event.set_team_1_match_score(m_sides[0].Total);
    event.set_team_2_match_score(m_sides[1].Total);
    effects.Tell(event);
    auto ended = About<wire::RoundEndedEvent>();
    effects.Tell(ended);
    const int best = std::max(m_sides[0].Total, m_sides[1].Total);
    if (m_sides[0].Total != m_sides[1].Total && (Chosen().express() || best >= int(Chosen().points())))
      return EndMatch(m_sides[0].Total > m_sides[1].Total ? 0 : 1, effects);
    AskAside(TakenSeats(), SecondsToReady, 2, 5);
  }
  void EndMatch(int first, Effects& effects) {
    m_stage = Stage::Over;
    const int winner = WinnerFor(first, [this](int side) { return m_sides[size_t(side)].Total; });
    m_sides[size_t(1 - winner)].Total = std::min(m_sides[size_t(1 - winner)].Total, m_sides[size_t(winner)].Total - 1);
    PaySide(winner, AllBets(), effects);
    effects.Tell(Ended());
    End();
  }

  // ---- What is told of it

  template <class Event>
  void TellHand(Event& event, int viewer, int seat) const {
    if (viewer != seat) return;
    WriteAll(Hand(seat), event.mutable_hand());
    if (m_stage == Stage::Playing && seat == m_inTurn) AddPlays(seat, event.mutable_plays());
  }
  void AddPlays(int seat, google::protobuf::RepeatedPtrField<wire::Play>* plays) const {
    if (!m_hasDrawn) return;
    for (const auto& laying : LayingsOf(Hand(seat), BoardOf(seat))) {
      auto& play = *plays->Add();
      *play.mutable_combination() = ToWire(laying.Makes);
      WriteAll(laying.Takes, play.mutable_play());
    }
  }
  wire::TurnChangedEvent TurnWith(double seconds) const {
    auto event = About<wire::TurnChangedEvent>(m_inTurn);
    *event.mutable_duration() = For(seconds);
    return event;
  }
  wire::MatchEndedEvent Ended() const {
    auto event = About<wire::MatchEndedEvent>();
    event.set_points_one(m_sides[0].Total);
    event.set_points_two(m_sides[1].Total);
    return event;
  }
  template <class Event>
  Event Gathered(const std::string& player) const {
    auto event = About<Event>();
    event.set_player_id(player);
    event.set_reward(AllBets());
    event.set_reward_per_winner(RewardPerWinner());
    return event;
  }

  // ---- Small questions

  int Seats() const { return int(m_deal.Seats.size()); }
  Mode Plays() const { return Mode(int(Chosen().mode())); }
  Cards& Hand(int seat) { return m_hands[size_t(seat)]; }
  const Cards& Hand(int seat) const { return m_hands[size_t(seat)]; }
  Side& SideAt(int seat) { return m_sides[size_t(SideOf(seat))]; }
  Board BoardOf(int seat) const {
    const auto& side = m_sides[size_t(SideOf(seat))];
    return {side.Melds, !side.HasTakenDeadHand && std::ranges::count(m_deadHands, false, &DeadHand::IsTaken) > 0,
            Plays()};
  }
  int64_t RewardPerWinner() const { return AllBets() / std::max(1, Seats() / 2); }
  bool IsPlaying(int seat) const { return m_stage == Stage::Playing && seat == m_inTurn; }
  int After(int seat) const { return rules::tricks::After(seat, TurnOrder(Seats())); }

  Stage m_stage = Stage::Waiting;
  std::vector<Cards> m_hands;
  std::array<Side, 2> m_sides;
  std::vector<DeadHand> m_deadHands;
  Cards m_deck, m_pot;  // the last is on top
  int m_first = 0, m_inTurn = 0, m_late = Effects::Nobody, m_lastMeld = 0;
  uint32_t m_rounds = 0;
  bool m_hasDrawn = false, m_hasTakenPot = false;
  wire::RoundSummarizedEvent m_lastRound;
};

const Hosts<BuracoGame> tables("buraco", Offered());

}  // namespace
}  // namespace localportal::buraco
