// Belote: somebody takes a suit as trump, and must then make more in eight tricks than the others.
#include "localportal/tables/belote.h"

#include <optional>

#include "localportal/tables/tricks.h"
#include "quillongames/api/game/belote/belote.rpc.h"

namespace localportal::belote {
namespace {

using namespace rules::belote;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

constexpr double TurnSeconds = 20, SecondsToDeal = 1, SecondsToDealAnew = 2, SecondsOfTrick = 2, SecondsToReady = 12;
constexpr int SecondsOfRound = 10;  // the clients pace their score table by it

struct Wire {
  using Match = wire::MatchView;
  using Options = wire::Settings;
  using MatchDescriptor = wire::MatchDescriptor;
  using MatchStartedEvent = wire::MatchStartedEvent;
  using MatchEndedEvent = wire::MatchEndedEvent;
  using PlayerJoinedEvent = wire::PlayerJoinedEvent;
  using PlayerLeftEvent = wire::PlayerLeftEvent;
  using AFKEvent = wire::AFKEvent;
  using CashChargedEvent = wire::CashChargedEvent;
  using CashPaidEvent = wire::CashPaidEvent;
  using CardDealtEvent = wire::CardDealtEvent;
  using TurnChangedEvent = wire::TurnChangedEvent;
  using PlayerReadiedForNextRoundEvent = wire::PlayerReadiedForNextRoundEvent;
};

class BeloteGame : public TrickGame<BeloteGame, Wire> {
 public:
  using Moves = Calls<rpc::Belote::Play, rpc::Belote::AcceptTrump, rpc::Belote::DeclineTrump,
                      rpc::Belote::DecideTrumpBySuit, rpc::Belote::ReadyForNextRound>;
  using Vote = VoteBy<rpc::Belote::SubmitRematchVote, wire::NextMatchVoteStartedEvent, wire::PlayerVotedForRematchEvent,
                      wire::NextMatchVoteFinishedEvent>;

  static TableFor<wire::Settings> Means(const rules::Choice& choice) {
    wire::Settings settings;
    *settings.mutable_turn_time() = For(TurnSeconds);
    settings.set_bet(choice.Bet);
    settings.set_compete_for_chips(true);
    settings.set_mode(HasDeclarations(choice) ? wire::MODE_CLASSICAL_DECLARATIONS : wire::MODE_CLASSICAL);
    settings.set_points(uint32_t(PointsOf(choice)));
    *settings.mutable_between_tricks_offset() = For(SecondsOfTrick);
    *settings.mutable_between_rounds_offset() = For(SecondsOfRound);
    return {SeatsOf(choice), settings};
  }
  static bool IsInPairs(const wire::Settings&, int seats) { return seats == 4; }

  // ---- Who takes the trump

  Answer<wire::AcceptTrumpResponse> Do(int seat, const wire::AcceptTrumpRequest&, Effects& effects) {
    if (!IsChoosing(seat) || IsSecondPass()) return NotYourTurn();
    TakeTrump(seat, m_proposed.Suit, effects);
    return wire::AcceptTrumpResponse();
  }
  Answer<wire::DecideTrumpBySuitResponse> Do(int seat, const wire::DecideTrumpBySuitRequest& request,
                                             Effects& effects) {
    if (!IsChoosing(seat) || !IsSecondPass()) return NotYourTurn();
    const int suit = request.trump_suit();
    if (suit < 1 || suit > 4 || suit == m_proposed.Suit)
      return Refusal{engine::Status::InvalidArgument, "this suit cannot be trump"};
    TakeTrump(seat, suit, effects);
    return wire::DecideTrumpBySuitResponse();
  }
  Answer<wire::DeclineTrumpResponse> Do(int seat, const wire::DeclineTrumpRequest&, Effects& effects) {
    if (!IsChoosing(seat)) return NotYourTurn();
    wire::TrumpDeclinedEvent event;
    event.set_player_id(PlayerAt(seat));
    effects.Tell(event);
    if (++m_declined < 2 * Players()) {
      AskForTrump(After(seat), effects);
    } else {  // nobody wants these cards
      m_stage = Stage::Resting;
      Pause(SecondsToDealAnew);
    }
    return wire::DeclineTrumpResponse();
  }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const Card card = CardFrom(request.card());
    if (!std::ranges::count(PlayableFor(seat), card))
      return Refusal{engine::Status::InvalidArgument, "this card may not be played now"};
    rules::TakeOut(Hand(seat), {card});
    m_trick.push_back({seat, card});
    TellPlay(seat, card, effects);
    if (int(m_trick.size()) < Players())
      BeginTurn(After(seat), effects);
    else
      EndTrick(effects);
    return wire::PlayResponse();
  }
  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (TakeReady(seat, effects)) DealHands(effects);
    return wire::ReadyForNextRoundResponse();
  }

  void Go(Effects& effects) override {
    if (m_trump) return Hand(m_first).empty() ? EndRound(effects) : BeginTurn(m_first, effects);
    if (m_stage == Stage::Resting) return DealHands(effects);
    m_stage = Stage::Choosing;
    wire::TentativeTrumpShownEvent event;
    Put(m_proposed, event.mutable_card());
    effects.Tell(event);
    AskForTrump(m_first, effects);
  }

  wire::MatchView Seen(int viewer, const Moment& moment) const {
    wire::MatchView match;
    FillFrame(match, moment);
    *match.mutable_settings() = Chosen();
    for (const int seat : Order()) {  // free ones too: the client lays out the table by their number
      auto& player = *match.add_players();
      player.set_id(PlayerAt(seat));
      if (m_stage == Stage::Waiting) continue;
      for (const auto& card : Hand(seat)) Put(seat == viewer ? card : Card(), player.add_hand());
      player.set_belote_declared(m_royals > 0 && seat == m_beloteOf);
      player.set_has_left(HasLeft(seat));
    }
    if (m_stage == Stage::Waiting) return match;
    FillDealer(*match.mutable_dealer());
    FillRound(*match.mutable_round());
    if (m_stage == Stage::Choosing || m_stage == Stage::Playing) match.set_turn(PlayerAt(m_inTurn));
    if (m_stage == Stage::Playing && viewer == m_inTurn)
      Put(PlayableFor(viewer), (*match.mutable_playable_cards())[PlayerAt(viewer)].mutable_cards());
    return match;
  }
  std::vector<Any> AfterSnapshot(int viewer, const Moment& moment) const override {
    std::vector<Any> more;
    if (m_stage == Stage::Choosing && IsSecondPass() && viewer == m_inTurn) more.push_back(Packed(SuitsFor(viewer)));
    if (m_stage == Stage::Choosing || m_stage == Stage::Playing) more.push_back(Packed(TurnOf(m_inTurn, moment.Left)));
    if ((m_stage == Stage::Between || m_stage == Stage::Over) && m_lastRound) more.push_back(Packed(*m_lastRound));
    TellAfter(more);
    return more;
  }
  uint32_t TotalOf(int side) const { return uint32_t(m_totals[size_t(side)]); }

  std::vector<wire::Card> Hidden(int viewer) const {
    std::vector<wire::Card> hidden;
    if (m_stage == Stage::Waiting || m_stage == Stage::Between || m_stage == Stage::Over) return hidden;
    Cards seen = m_shown;
    seen.push_back(m_proposed);
    AddHidden(m_deck, seen, hidden);
    for (const int seat : TakenSeats())
      if (seat != viewer) AddHidden(Hand(seat), seen, hidden);
    return hidden;
  }

  static Any Think(const wire::MatchView& seen, int seat, Mind& mind) { return NextCall(seen, seat, mind); }

 private:
  int Players() const { return int(m_deal.Seats.size()); }
  bool IsChoosing(int seat) const { return m_stage == Stage::Choosing && IsInTurn(seat); }
  bool IsSecondPass() const { return m_declined >= Players(); }

  void Gather() override {
    Clear();
    m_totals.assign(size_t(Sides()), 0);
    m_lastRound.reset();
    m_held = 0;
  }
  void Start(Effects& effects) override {
    Gather();
    TellStart(effects);
    m_dealer = m_chance.OneOf(TakenSeats());
    DealHands(effects);
  }

  // ---- The deal

  void DealHands(Effects& effects) {
    m_stage = Stage::Dealing;
    m_dealer = After(m_dealer);
    m_first = After(m_dealer);
    m_deck = Deck();
    m_chance.Shuffle(m_deck);
    for (auto& hand : m_hands) hand.clear();
    m_trick.clear();
    m_tricks.clear();
    m_made.assign(size_t(Sides()), {});
    m_taken.assign(size_t(Sides()), 0);
    m_declared.assign(m_hands.size(), {});
    m_shown.clear();
    m_proposed = {};
    m_trump = m_declined = m_royals = 0;
    m_beloteOf = Effects::Nobody;
    m_lastRound.reset();

    auto started = About<wire::RoundStartedEvent>();
    started.set_starter_player(PlayerAt(m_first));
    effects.Tell(started);
    for (int i = 0; i < FirstDeal; ++i)
      for (int seat = m_first, of = 0; of < Players(); seat = After(seat), ++of)
        GiveCard(seat, TakeTop(m_deck), effects);
    m_proposed = TakeTop(m_deck);
    Pause(SecondsToDeal);
  }

  wire::AvailableSuitsForTrumpShown SuitsFor(int seat) const {
    auto event = About<wire::AvailableSuitsForTrumpShown>(seat);
    for (int suit = 1; suit <= 4; ++suit) {
      auto& offered = *event.add_suits_for_trump();
      offered.set_suit(wire::CardSuit(suit));
      offered.set_disabled(suit == m_proposed.Suit);
    }
    return event;
  }
  void AskForTrump(int seat, Effects& effects) {
    m_inTurn = seat;
    if (IsSecondPass()) effects.TellOnly(seat, SuitsFor(seat));
    const double seconds = SecondsFor(seat, TurnSeconds);
    effects.Tell(TurnOf(seat, seconds));
    Ask(seat, seconds, 1, 2.5);
  }
  void TakeTrump(int seat, int suit, Effects& effects) {
    m_stage = Stage::Dealing;
    m_trump = suit;
    m_taker = seat;
    wire::TrumpAcceptedEvent event;
    event.set_player_id(PlayerAt(seat));
    event.set_suit(wire::CardSuit(suit));
    effects.Tell(event);
    GiveCard(seat, m_proposed, effects);
    for (int next = m_first, of = 0; of < Players(); next = After(next), ++of)
      while (int(Hand(next).size()) < HandSize) GiveCard(next, TakeTop(m_deck), effects);
    for (const int one : TakenSeats()) {
      if (Chosen().mode() == wire::MODE_CLASSICAL_DECLARATIONS) m_declared[size_t(one)] = DeclarationsIn(Hand(one));
      Cards hand = Hand(one);
      if (rules::TakeOut(hand, {{Queen, suit}, {King, suit}})) m_beloteOf = one;
    }
    Pause(SecondsToDeal);
  }

  // ---- Tricks

  Cards PlayableFor(int seat) const {
    const Cards trick = CardsOf(m_trick);
    const bool partnerHolds = !trick.empty() && SideOf(m_trick[With(m_trump).BestOf(trick)].Seat) == SideOf(seat);
    return Playable(Hand(seat), trick, m_trump, partnerHolds);
  }
  void BeginTurn(int seat, Effects& effects) {
    m_stage = Stage::Playing;
    m_inTurn = seat;
    const double seconds = SecondsFor(seat, TurnSeconds);
    effects.Tell(TurnOf(seat, seconds));
    wire::PlayableCardsEvent event;
    event.set_player_id(PlayerAt(seat));
    Put(PlayableFor(seat), event.mutable_playable_cards());
    effects.TellOnly(seat, event);
    Ask(seat, seconds, 1, ThoughtOver(PlayableFor(seat).size()));
  }
  void TellPlay(int seat, const Card& card, Effects& effects) {
    wire::PlayPerformedEvent event;
    event.set_player_id(PlayerAt(seat));
    *event.mutable_card() = Valued(card);
    event.set_hand_remaining_size(uint32_t(Hand(seat).size()));
    auto own = event;
    Put(Hand(seat), own.mutable_remaining_cards());
    effects.Tell(seat, own, event);

    if (seat == m_beloteOf && card.Suit == m_trump && (card.Rank == Queen || card.Rank == King)) {
      const Kind kind = ++m_royals == 1 ? Kind::Belote : Kind::Rebelote;
      m_made[size_t(SideOf(seat))].Declared += Worth(kind);
      Announce(seat, kind, effects);
    }
    if (m_tricks.empty())
      for (const auto& one : m_declared[size_t(seat)]) Announce(seat, one.Kind, effects);
    // Those that count are laid open in the second trick.
    if (m_tricks.size() == 1 && !m_declared[size_t(seat)].empty() && SideOf(seat) == SideOf(BestDeclarer())) {
      for (const auto& one : m_declared[size_t(seat)]) m_made[size_t(SideOf(seat))].Declared += Worth(one.Kind);
      const Cards cards = ShownBy(seat);
      m_shown.insert(m_shown.end(), cards.begin(), cards.end());
      auto shown = About<wire::DeclarationShownEvent>(seat);
      Put(cards, shown.mutable_cards());
      effects.Tell(shown);
    }
  }
  void Announce(int seat, Kind kind, Effects& effects) {
    auto event = About<wire::DeclarationAnnouncedEvent>(seat);
    event.set_kind(wire::Declaration(int(kind)));
    effects.Tell(event);
  }
  Cards ShownBy(int seat) const {
    Cards cards;
    for (const auto& one : m_declared[size_t(seat)]) cards.insert(cards.end(), one.Of.begin(), one.Of.end());
    return cards;
  }
  // Of two that are alike the first to speak counts.
  int BestDeclarer() const {
    int best = Effects::Nobody;
    const Declaration* most = nullptr;
    for (int seat = After(m_dealer), of = 0; of < Players(); seat = After(seat), ++of)
      for (const auto& one : m_declared[size_t(seat)])
        if (!most || IsBetter(one, *most, m_trump)) {
          most = &one;
          best = seat;
        }
    return best;
  }

  void EndTrick(Effects& effects) {
    const Cards cards = CardsOf(m_trick);
    const int winner = m_trick[With(m_trump).BestOf(cards)].Seat;
    const size_t side = size_t(SideOf(winner));
    int points = 0;
    for (const auto& card : cards) points += Worth(card, m_trump);
    m_made[side].Tricks += points;
    ++m_taken[side];
    if (Hand(winner).empty()) m_made[side].Prize = m_taken[side] == HandSize ? AllTricks : LastTrick;
    m_tricks.push_back(std::exchange(m_trick, {}));
    m_first = winner;

    auto event = About<wire::TrickSummarizedEvent>();
    event.set_points(uint32_t(points));
    event.set_winner(PlayerAt(winner));
    Put(cards, event.mutable_cards());
    for (int one = 0; one < Sides(); ++one)
      (*event.mutable_total_points())[NameOf(one)] = uint32_t(m_made[size_t(one)].Tricks);
    effects.Tell(event);
    m_stage = Stage::Resting;
    Pause(SecondsOfTrick);
  }

  void EndRound(Effects& effects) {
    m_stage = Stage::Between;
    const auto count = CountRound(m_made, SideOf(m_taker));
    auto event = About<wire::RoundSummarizedEvent>();
    event.set_litigation(count.Held > 0);
    event.set_winner(NameOf(count.Winner));
    for (int side = 0; side < Sides(); ++side) {
      const auto& made = m_made[size_t(side)];
      int points = count.Points[size_t(side)];
      if (count.Held == 0 && side == count.Winner) points += std::exchange(m_held, 0);
      m_totals[size_t(side)] += points;
      auto& summary = (*event.mutable_summaries())[NameOf(side)];
      summary.set_trick_points(uint32_t(made.Tricks));
      summary.set_declaration_points(uint32_t(made.Declared));
      summary.set_prize_points(uint32_t(made.Prize));
      summary.set_round_points(uint32_t(points));
      summary.set_total_points(TotalOf(side));
      if (count.Held > 0 && side == SideOf(m_taker)) summary.set_litigation_points(uint32_t(m_held += count.Held));
    }
    m_lastRound = event;
    effects.Tell(event);
    const auto best = std::ranges::max_element(m_totals);
    if (*best > int(Chosen().points()) && std::ranges::count(m_totals, *best) == 1)
      return EndMatch(int(best - m_totals.begin()), effects);
    AskAside(TakenSeats(), SecondsToReady, 5, 8);
  }

  // ---- What is told of it

  wire::Card Valued(const Card& card) const {
    wire::Card sent;
    Put(card, &sent);
    sent.set_value(uint32_t(Worth(card, m_trump)));
    return sent;
  }
  void FillDealer(wire::MatchView::Dealer& dealer) const {
    dealer.set_player(PlayerAt(m_dealer));
    dealer.set_deal_completed(m_trump > 0);
    if (m_stage == Stage::Dealing && !m_trump) return;
    Put(m_proposed, dealer.mutable_trump());
    dealer.mutable_trump_election()->set_started(true);
    dealer.mutable_trump_election()->set_round(IsSecondPass() ? 2 : 1);
    dealer.mutable_trump_election()->set_declined(m_declined);
    dealer.mutable_trump_election()->set_succeeded(m_trump > 0);
    dealer.set_trump_suit(wire::CardSuit(m_trump));
    if (m_trump) dealer.set_trump_chooser(PlayerAt(m_taker));
  }
  void FillRound(wire::MatchView::Round& round) const {
    *round.mutable_started_at() = StartedAt();
    *round.mutable_ended_at() = NotYet();
    if (m_lastRound) round.mutable_ended_at()->set_seconds(m_deal.Began + 1);
    round.set_starter(PlayerAt(After(m_dealer)));
    auto& summary = *round.mutable_summary();
    for (int side = 0; side < Sides(); ++side) {
      const auto& made = m_made[size_t(side)];
      (*summary.mutable_trick_points())[NameOf(side)] = uint32_t(made.Tricks);
      (*summary.mutable_declaration_points())[NameOf(side)] = uint32_t(made.Declared);
      (*summary.mutable_prize_points())[NameOf(side)] = uint32_t(made.Prize);
      (*summary.mutable_total_points())[NameOf(side)] = TotalOf(side);
    }
    for (size_t i = 0; i < m_tricks.size(); ++i) FillTrick(*round.add_trick_history(), m_tricks[i], i == 1);
    if (!m_trick.empty()) FillTrick(*round.mutable_current_trick(), m_trick, m_tricks.size() == 1);
  }
  void FillTrick(wire::MatchView::Round::Trick& told, const Trick& trick, bool isSecond) const {
    for (const auto& play : trick) {
      auto& one = *told.add_player_tricks();
      one.set_player(PlayerAt(play.Seat));
      *one.mutable_card() = Valued(play.Is);
      if (!isSecond || m_shown.empty() || SideOf(play.Seat) != SideOf(BestDeclarer())) continue;
      for (const auto& declaration : m_declared[size_t(play.Seat)]) {
        auto& shown = *one.add_declarations();
        shown.set_player(PlayerAt(play.Seat));
        shown.set_declaration(wire::Declaration(int(declaration.Kind)));
        Put(declaration.Of, shown.mutable_cards());
      }
    }
  }

  Cards m_deck;
  Card m_proposed;
  int m_dealer = 0, m_first = 0;  // who leads the next trick
  int m_inTurn = 0, m_declined = 0;
  int m_trump = 0, m_taker = 0;
  std::vector<Trick> m_tricks;
  std::vector<int> m_taken;                          // tricks, by side
  std::vector<Made> m_made;                          // by side
  std::vector<int> m_totals;                         // by side
  std::vector<std::vector<Declaration>> m_declared;  // by seat
  Cards m_shown;                                     // in declarations: all have seen them
  int m_beloteOf = Effects::Nobody, m_royals = 0;    // who holds king and queen of trumps, and how many were played
  int m_held = 0;                                    // points for whoever wins the next round
  std::optional<wire::RoundSummarizedEvent> m_lastRound;
};

const Hosts<BeloteGame> tables("belote", Offered());

}  // namespace
}  // namespace localportal::belote
