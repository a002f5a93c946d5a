// Rummy: draw, lay melds down, discard. Whoever empties their hand wins the round; the others count what they hold, and
// at the target they are out, unless they buy their way back.
#include "localportal/tables/rummy.h"

#include <algorithm>

#include "localportal/tables/hosts.h"
#include "localportal/tables/piles.h"
#include "quillongames/api/game/rummy/rummy.rpc.h"
#include "rules/cards_told.h"

namespace localportal::rummy {
namespace {

using namespace rules::rummy;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

constexpr double TurnSeconds = 30, SecondsToStart = 3, SecondsToReady = 12;
constexpr int MostRefills = 3;  // then the lowest hand wins the round, so that none lasts for ever

class RummyGame : public GameOf<RummyGame, wire::Match, wire::Options> {
 public:
  using Moves = Calls<rpc::Rummy::DrawFromDeck, rpc::Rummy::DrawFromPile, rpc::Rummy::Play, rpc::Rummy::Discard,
                      rpc::Rummy::ReadyForNextRound, rpc::Rummy::Return>;
  using Vote = VoteBy<rpc::Rummy::SubmitRematchVote, wire::NextMatchVoteStartedEvent, wire::PlayerVotedForRematchEvent,
                      wire::NextMatchVoteFinishedEvent>;
  using Charged = wire::BalanceUpdatedEvent;
  using Paid = wire::BalanceUpdatedEvent;

  static TableFor<wire::Options> Means(const rules::Choice& choice) {
    wire::Options options;
    options.set_max_members(uint32_t(SeatsOf(choice)));
    *options.mutable_turn_time() = For(TurnSeconds);
    options.set_bet(choice.Bet);
    options.set_points(uint32_t(PointsOf(choice)));
    options.set_express(options.points() == 0);
    *options.mutable_start_delay_per_player() = For(1.35);
    return {SeatsOf(choice), options};
  }

  Answer<wire::DrawFromDeckResponse> Do(int seat, const wire::DrawFromDeckRequest&, Effects& effects) {
    if (!IsPlaying(seat) || m_hasDrawn) return NotNow("you cannot draw now");
    if (m_deck.empty()) RefillDeck(effects);
    const Card card = TakeTop(m_deck);
    Hold(seat, card);

    auto event = About<wire::DrawnFromDeckEvent>(seat);
    event.set_deck_size(uint32_t(m_deck.size()));
    event.set_hand_size_(uint32_t(m_seats[size_t(seat)].Hand.size()));
    FillBoard(event.mutable_board());
    auto own = event;
    Put(card, own.mutable_card());
    Put(m_seats[size_t(seat)].Hand, own.mutable_hand());
    FillPlays(own.mutable_plays(), seat);
    effects.Tell(seat, own, event);

    wire::DrawFromDeckResponse response;
    *response.mutable_card() = own.card();
    *response.mutable_plays() = own.plays();
    return response;
  }

  Answer<wire::DrawFromPileResponse> Do(int seat, const wire::DrawFromPileRequest&, Effects& effects) {
    if (!IsPlaying(seat) || m_hasDrawn || m_pile.empty()) return NotNow("you cannot draw now");
    m_fromPile = TakeTop(m_pile);
    Hold(seat, m_fromPile);
    m_known.push_back(m_fromPile);
    effects.Tell(seat, DrawnFromPile(true), DrawnFromPile(false));

    wire::DrawFromPileResponse response;
    Put(m_fromPile, response.mutable_card());
    FillPlays(response.mutable_plays(), seat);
    return response;
  }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (!m_hasDrawn) return NotNow("draw first");
    const Cards cards = CardsFrom(request.play().cards());
    const std::string& id = request.play().combination_id();
    const auto old = std::ranges::find(m_board, id, &Meld::Id);
    if (!id.empty() && old == m_board.end()) return Refusal{engine::Status::NotFound, "there is no such meld"};
    Cards meld = id.empty() ? Cards() : old->Lies;
    wire::Play play;
    Put(cards, play.mutable_cards());
    meld.insert(meld.end(), cards.begin(), cards.end());
    Put(meld, play.mutable_total());
    Cards hand = m_seats[size_t(seat)].Hand;
    if (cards.empty() || !IsMeld(meld) || !rules::TakeOut(hand, cards))
      return Refusal{engine::Status::InvalidArgument, "these cards make no meld"};

    m_seats[size_t(seat)].Hand = hand;
    Meld& laid = id.empty() ? m_board.emplace_back("meld" + std::to_string(m_board.size() + 1)) : *old;
    laid.Lies = Laid(meld);
    play.set_combination_id(laid.Id);
    m_hasLaid = true;

    auto event = About<wire::PlayPerformedEvent>(seat);
    *event.mutable_play() = play;
    *event.mutable_combination() = CombinationOf(laid);
    FillBoard(event.mutable_board());
    auto own = event;
    Put(hand, own.mutable_hand());
    FillPlays(own.mutable_plays(), seat);
    effects.Tell(seat, own, event);

    wire::PlayResponse response;
    *response.mutable_plays() = own.plays();
    if (hand.empty()) EndRound(seat, effects);
    return response;
  }

  Answer<wire::DiscardResponse> Do(int seat, const wire::DiscardRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (!m_hasDrawn) return NotNow("draw first");
    const Card card = CardFrom(request.card());
    auto& hand = m_seats[size_t(seat)].Hand;
    if (card == m_fromPile && hand.size() > 1) return NotNow("it comes from the pile, code(18001)");
    if (!rules::TakeOut(hand, {card})) return Refusal{engine::Status::InvalidArgument, "this is not your card"};
    m_pile.push_back(card);

    auto event = About<wire::DiscardedEvent>(seat);
    Put(card, event.mutable_card());
    event.set_discard_pile_size(uint32_t(m_pile.size()));
    effects.Tell(event);
    if (hand.empty()) {
      EndRound(seat, effects);
    } else {
      m_seats[size_t(seat)].HasLaid |= m_hasLaid;
      BeginTurn(After(seat), effects);
    }
    return wire::DiscardResponse();
  }

  // May come late or twice.
  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (m_stage == Stage::Between && IsInTurn(seat)) BeReady(seat, effects);
    return wire::ReadyForNextRoundResponse();
  }

  Answer<wire::ReturnResponse> Do(int seat, const wire::ReturnRequest&, Effects& effects) {
    auto& who = m_seats[size_t(seat)];
    if (!who.IsOut && who.HasReturned) return wire::ReturnResponse();
    if (m_stage != Stage::Between || !who.IsOut || !IsInTurn(seat)) return NotNow("you cannot return now");
    const int64_t price = m_deal.Bet / 2;
    Pay(seat, -price, effects);
    m_returnPot += price;
    who.Points = 0;
    for (const auto& other : m_seats)
      if (!other.IsOut) who.Points = std::max(who.Points, other.Points);
    who.IsOut = false;
    who.HasReturned = true;
    ++m_returns;

    auto event = About<wire::ReturnedEvent>(seat);
    event.set_points(uint32_t(who.Points));
    event.set_payoff(price);
    event.set_reward(AllBets());
    event.set_return_pot(m_returnPot);
    effects.Tell(event);
    m_cameBack.push_back(event);
    return wire::ReturnResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Preparing) return DealHands(effects);
    if (m_stage == Stage::Dealing) BeginTurn(m_first, effects);
  }

  void TimeRanOut(int seat, Effects& effects) override {
    if (m_stage != Stage::Playing) return;
    auto event = About<wire::TurnTimedOutEvent>(seat);
    effects.Tell(event);
  }

  void Came(int seat, Effects& effects) override {
    effects.Tell(Gathered<wire::PlayerJoinedEvent>(seat, PlayerAt(seat)));
  }
  void Left(int seat, const Sitter& who, Effects& effects) override {
    if (m_stage == Stage::Waiting) return effects.Tell(Gathered<wire::PlayerLeftEvent>(seat, who.Player));
    if (m_stage != Stage::Over && IsDecided()) EndMatch(Effects::Nobody, effects);
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(seat, effects); }

  wire::Match Seen(int viewer, const Moment& moment) const {
    wire::Match match;
    match.set_id(m_deal.MatchId);
    *match.mutable_options() = Chosen();
    match.set_started(m_stage != Stage::Waiting);
    match.set_ended(m_stage == Stage::Over);
    match.set_reward(AllBets());
    match.set_return_pot(m_returnPot);
    match.set_return_count(uint32_t(m_returns));
    match.set_in_rematch_vote(moment.IsVoting);
    if (m_stage == Stage::Playing) match.set_playing(PlayerAt(m_inTurn));
    auto& round = *match.mutable_round();
    round.set_prepared(m_stage == Stage::Preparing);
    round.set_started(m_stage == Stage::Dealing || m_stage == Stage::Playing);
    round.set_ended(m_stage == Stage::Between || m_stage == Stage::Over);
    for (const int seat : TakenSeats()) {
      const std::string& player = PlayerAt(seat);
      (*match.mutable_positions())[uint32_t(seat)] = player;
      if (m_stage == Stage::Waiting) continue;
      const auto& who = m_seats[size_t(seat)];
      (*match.mutable_points())[player] = uint32_t(who.Points);
      if (who.IsOut) match.add_no_returners(player);
      if (who.HasReturned) match.add_returners(player);
      auto& part = (*round.mutable_players())[player];
      part.set_id(player);
      if (seat == viewer)
        Put(who.Hand, part.mutable_hand());
      else
        for (size_t i = 0; i < who.Hand.size(); ++i) part.add_hand();
    }
    for (size_t i = 0; i < m_deck.size(); ++i) round.add_deck();
    Put(Cards(m_pile.rbegin(), m_pile.rend()), round.mutable_discard_pile());
    FillBoard(round.mutable_board());
    return match;
  }

  // Whose clock still runs how long, the card that may not be thrown back, and how the last round ended.
  std::vector<Any> AfterSnapshot(int viewer, const Moment& moment) const override {
    std::vector<Any> more;
    if (m_stage == Stage::Playing) {
      more.push_back(Packed(TurnOf(m_inTurn, moment.Left)));
      if (viewer == m_inTurn && m_fromPile) more.push_back(Packed(DrawnFromPile(true)));
    }
    if (m_stage == Stage::Between || m_stage == Stage::Over) {
      if (!m_lastRound.match_id().empty()) more.push_back(Packed(m_lastRound));
      for (const auto& event : m_cameBack) more.push_back(Packed(event));
      if (m_stage == Stage::Between) AddReadied<wire::PlayerReadiedForNextRoundEvent>(more);
    }
    if (m_stage == Stage::Over) more.push_back(Packed(Ended()));
    return more;
  }

  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats()) descriptor.add_participants(PlayerAt(seat));
    return descriptor;
  }

  Any Think(const wire::Match& seen, int seat, Mind& mind) const { return NextCall(seen, m_fromPile, seat, mind); }

  std::vector<wire::Card> Hidden(int viewer) const {
    std::vector<wire::Card> hidden;
    if (m_stage == Stage::Between || m_stage == Stage::Over) return hidden;
    AddHidden(m_deck, m_known, hidden);
    for (size_t seat = 0; seat < m_seats.size(); ++seat)
      if (int(seat) != viewer) AddHidden(m_seats[seat].Hand, m_known, hidden);
    return hidden;
  }

 private:
  enum class Stage { Waiting, Preparing, Dealing, Playing, Between, Over };
  struct Part {
    Cards Hand;
    int Points = 0;
    bool IsOut = false, HasReturned = false;
    bool HasLaid = false;  // in an earlier turn of this round
  };
  struct Meld {
    std::string Id;
    Cards Lies = {};
  };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_seats.assign(m_deal.Seats.size(), {});
    m_deck.clear();
    m_pile.clear();
    m_board.clear();
    m_lastRound.Clear();
    m_cameBack.clear();
    m_returnPot = 0;
    m_returns = 0;
  }

  void Start(Effects& effects) override {
    Gather();
    auto event = About<wire::MatchStartedEvent>();
    event.set_reward(AllBets());
    for (const int seat : TakenSeats()) {
      Pay(seat, -m_deal.Bet, effects);
      (*event.mutable_players())[PlayerAt(seat)] = uint32_t(seat);
    }
    effects.Tell(event);
    m_first = m_chance.OneOf(TakenSeats());
    Prepare(effects);
  }

  // ---- A round

  void Prepare(Effects& effects) {
    m_stage = Stage::Preparing;
    m_deck = rules::DeckOf(rules::Ranks(2, Ace));
    m_chance.Shuffle(m_deck);
    m_pile = {TakeTop(m_deck)};
    m_board = {};
    m_known = {};
    m_lastRound.Clear();
    m_cameBack.clear();
    m_refills = 0;
    auto event = About<wire::RoundPreparedEvent>();
    event.set_cards_in_hand(HandSize);
    event.set_deck_size(uint32_t(m_deck.size()));
    event.set_pile_size(1);
    Put(m_pile.back(), event.mutable_pile_top());
    for (const int seat : TakenSeats()) {
      auto& who = m_seats[size_t(seat)];
      who.Hand = {};
      who.HasLaid = false;
      if (who.IsOut) event.add_ko_players(PlayerAt(seat));
    }
    *event.mutable_time_to_start() = For(SecondsToStart);
    effects.Tell(event);
    Pause(SecondsToStart);
  }

  void DealHands(Effects& effects) {
    m_stage = Stage::Dealing;
    auto started = About<wire::RoundStartedEvent>();
    int players = 0;
    for (const int seat : TakenSeats()) {
      auto& who = m_seats[size_t(seat)];
      if (who.IsOut) continue;
      ++players;
      who.Hand.assign(m_deck.end() - HandSize, m_deck.end());
      m_deck.resize(m_deck.size() - HandSize);
    }
    effects.Tell(started);
    for (const int seat : TakenSeats()) {
      if (m_seats[size_t(seat)].IsOut) continue;
      auto dealt = About<wire::HandDealtEvent>();
      Put(m_seats[size_t(seat)].Hand, dealt.mutable_cards());
      FillPlays(dealt.mutable_plays(), seat);
      effects.TellOnly(seat, dealt);
    }
    while (m_seats[size_t(m_first)].IsOut) m_first = (m_first + 1) % int(m_seats.size());
    Pause(0.5 + 1.35 * players);
  }

  void BeginTurn(int seat, Effects& effects) {
    if (m_deck.empty() && (m_refills == MostRefills || m_pile.size() < 2)) return EndRound(LowestHand(), effects);
    m_stage = Stage::Playing;
    m_inTurn = seat;
    m_hasDrawn = m_hasLaid = false;
    m_fromPile = {};
    const double seconds = SecondsFor(seat, TurnSeconds);
    effects.Tell(TurnOf(seat, seconds));
    Ask(seat, seconds, 0.6, 1.6);  // for each of its moves
  }

  void RefillDeck(Effects& effects) {
    ++m_refills;
    Refill(m_deck, m_pile, m_chance);
    auto event = About<wire::DeckRestoredEvent>();
    event.set_deck_size(uint32_t(m_deck.size()));
    Put(m_pile.back(), event.mutable_pile_top());
    effects.Tell(event);
  }

  void EndRound(int winner, Effects& effects) {
    const auto& best = m_seats[size_t(winner)];
    const bool isRummy = best.Hand.empty() && !best.HasLaid;
    m_stage = Stage::Between;
    auto& event = m_lastRound = About<wire::RoundEndedEvent>();
    event.set_winner(PlayerAt(winner));
    event.set_rummy(isRummy);
    std::vector<int> asked;
    int players = 0;
    for (const int seat : TakenSeats()) {
      auto& who = m_seats[size_t(seat)];
      const std::string& player = PlayerAt(seat);
      const bool wasOut = who.IsOut;
      if (!wasOut) {
        const int points = seat == winner ? 0 : Worth(who.Hand) * (isRummy ? 2 : 1);
        who.Points += points;
        (*event.mutable_round_points())[player] = uint32_t(points);
        Put(who.Hand, (*event.mutable_hands())[player].mutable_list());
        who.IsOut = Target() > 0 && who.Points >= Target();
        asked.push_back(seat);
      }
      players += !who.IsOut;
      (*event.mutable_match_points())[player] = uint32_t(who.Points);
      if (who.IsOut) event.add_ko_players(player);
    }
    const bool isDecided = Target() == 0 || players < 2;
    event.set_closeable(isDecided);
    effects.Tell(event);
    m_first = winner;
    if (isDecided) return EndMatch(winner, effects);
    AskAside(asked, SecondsToReady, 2, 5);
  }

  void BeReady(int seat, Effects& effects) {
    effects.Tell(About<wire::PlayerReadiedForNextRoundEvent>(seat));
    const bool areAllReady = HasDone(seat);
    if (IsDecided()) return EndMatch(Effects::Nobody, effects);
    if (areAllReady) Prepare(effects);
  }
  // One is left whom others only watch, and between two rounds none of those may still buy their way back.
  bool IsDecided() const {
    int playing = 0, watching = 0;
    for (const int seat : TakenSeats()) {
      const bool isOut = m_seats[size_t(seat)].IsOut;
      if (HasLeft(seat)) continue;
      if (isOut && m_stage == Stage::Between && IsInTurn(seat)) return false;
      ++(isOut ? watching : playing);
    }
    return playing < 2 && watching > 0;
  }

  void EndMatch(int first, Effects& effects) {
    m_stage = Stage::Over;
    const int winner = m_winner = WinnerFor(first, [this](int seat) { return StandingOf(seat); });
    effects.Tell(Ended());
    Pay(winner, AllBets() + m_returnPot, effects);
    End();
  }

  // ---- What is told of it

  wire::TurnChangedEvent TurnOf(int seat, double seconds) const {
    auto event = About<wire::TurnChangedEvent>(seat);
    event.set_seconds(uint32_t(seconds));
    return event;
  }
  wire::DrawnFromPileEvent DrawnFromPile(bool isOwn) const {
    auto event = About<wire::DrawnFromPileEvent>(m_inTurn);
    event.set_discard_pile_size(uint32_t(m_pile.size()));
    event.set_hand_size_(uint32_t(m_seats[size_t(m_inTurn)].Hand.size()));
    if (!m_pile.empty()) Put(m_pile.back(), event.mutable_pile_top());
    Put(m_fromPile, event.mutable_card());
    FillBoard(event.mutable_board());
    if (isOwn) {
      Put(m_seats[size_t(m_inTurn)].Hand, event.mutable_hand());
      FillPlays(event.mutable_plays(), m_inTurn);
    }
    return event;
  }
  wire::MatchEndedEvent Ended() const {
    auto event = About<wire::MatchEndedEvent>();
    event.set_winner(PlayerAt(m_winner));
    for (const int seat : TakenSeats())
      (*event.mutable_match_points())[PlayerAt(seat)] = uint32_t(m_seats[size_t(seat)].Points);
    event.set_reward(AllBets());
    event.set_return_pot(m_returnPot);
    event.set_total(AllBets() + m_returnPot);
    return event;
  }
  template <class Event>
  Event Gathered(int seat, const std::string& player) const {
    auto event = About<Event>();
    event.set_player_id(player);
    event.set_position(uint32_t(seat));
    event.set_reward(AllBets());
    return event;
  }
  static wire::Combination CombinationOf(const Meld& meld) {
    wire::Combination combination;
    combination.set_id(meld.Id);
    Put(meld.Lies, combination.mutable_cards());
    combination.set_kind(IsSet(meld.Lies) ? wire::KIND_REPEATED : wire::KIND_STAIR);
    return combination;
  }
  template <class List>
  void FillBoard(List* board) const {
    for (const auto& meld : m_board) *board->Add() = CombinationOf(meld);
  }
  template <class List>
  void FillPlays(List* plays, int seat) const {
    for (const auto& meld : MeldsIn(m_seats[size_t(seat)].Hand)) Put(meld, plays->Add()->mutable_cards());
  }

  // ---- Small questions

  int Target() const { return int(Chosen().points()); }
  bool IsPlaying(int seat) const { return m_stage == Stage::Playing && seat == m_inTurn; }
  void Hold(int seat, const Card& card) {
    m_seats[size_t(seat)].Hand.push_back(card);
    m_hasDrawn = true;
  }
  int After(int seat) const {
    do seat = (seat + 1) % int(m_seats.size());
    while (m_seats[size_t(seat)].IsOut);
    return seat;
  }
  // Whoever is still in, then who went out last, then the fewest points.
  int64_t StandingOf(int seat) const {
    const auto& who = m_seats[size_t(seat)];
    const bool hasPlayed = m_lastRound.round_points().contains(PlayerAt(seat));
    return (who.IsOut ? 0 : 200'000) + (hasPlayed ? 100'000 : 0) - who.Points;
  }
  int LowestHand() const {
    int lowest = m_inTurn;
    for (const int seat : TakenSeats())
      if (!m_seats[size_t(seat)].IsOut && Worth(m_seats[size_t(seat)].Hand) < Worth(m_seats[size_t(lowest)].Hand))
        lowest = seat;
    return lowest;
  }

  Stage m_stage = Stage::Waiting;
  std::vector<Part> m_seats;
  Cards m_deck, m_pile;  // the last is on top
  Cards m_known;         // in somebody's hand, but everybody has seen them go there
  std::vector<Meld> m_board;
  int m_first = 0, m_inTurn = 0, m_winner = 0, m_refills = 0, m_returns = 0;
  int64_t m_returnPot = 0;
  bool m_hasDrawn = false, m_hasLaid = false;
  Card m_fromPile;
  wire::RoundEndedEvent m_lastRound;
  std::vector<wire::ReturnedEvent> m_cameBack;  // since then
};

const Hosts<RummyGame> tables("rummy", Offered());

}  // namespace
}  // namespace localportal::rummy
