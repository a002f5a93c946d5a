// Chinchón: draw and throw until seven cards fit together, then close. The others lay what they can onto the closer's
// melds and count the rest.
#include "localportal/tables/chinchon.h"

#include <algorithm>

#include "localportal/tables/hosts.h"
#include "localportal/tables/piles.h"
#include "quillongames/api/game/chinchon/chinchon.rpc.h"
#include "rules/cards_told.h"

namespace localportal::chinchon {
namespace {

using namespace rules::chinchon;
using rules::Card, rules::Cards, rules::CardFrom;
using WireCard = quillongames::api::game::gambling::cards::Card;

constexpr double TurnSeconds = 20, SecondsToReady = 15, SecondsToClose = 2.5, SecondsToAdd = 10, SecondsToSee = 3;
constexpr int MostRefills = 2;  // when the deck ends once more, the round is counted as it stands

class ChinchonGame : public GameOf<ChinchonGame, wire::Match, wire::Options> {
 public:
  using Moves = Calls<rpc::Chinchon::TakeFromDeck, rpc::Chinchon::TakeFromDiscarded, rpc::Chinchon::Discard,
                      rpc::Chinchon::CloseRound, rpc::Chinchon::DiscardCardToOtherPlays,
                      rpc::Chinchon::ReadyForNextRound, rpc::Chinchon::Return>;
  using Vote = VoteBy<rpc::Chinchon::SubmitRematchVote, wire::NextMatchVoteStartedEvent,
                      wire::PlayerVotedForRematchEvent, wire::NextMatchVoteFinishedEvent>;
  using Charged = wire::CashChargedEvent;
  using Paid = wire::CashPaidEvent;

  static TableFor<wire::Options> Means(const rules::Choice& choice) {
    wire::Options options;
    options.set_players(uint32_t(SeatsOf(choice)));
    options.set_cards_mode(wire::CARDS_MODE_FORTY);
    options.set_mode(wire::Mode(int(ModeOf(choice))));
    options.set_points_limit(uint32_t(PointsOf(choice)));
    *options.mutable_turn() = For(TurnSeconds);
    *options.mutable_plays_showing() = For(SecondsToAdd);
    options.set_bet(choice.Bet);
    return {SeatsOf(choice), options};
  }

  Answer<wire::TakeFromDeckResponse> Do(int seat, const wire::TakeFromDeckRequest&, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (HasDrawn()) return wire::TakeFromDeckResponse();  // a repeated call
    if (m_deck.empty()) {
      ++m_refills;
      Refill(m_deck, m_pile, m_chance);
    }
    const Card card = TakeTop(m_deck);
    Hand(seat).push_back(card);
    auto event = About<wire::DeckCardTookEvent>(seat);
    event.set_deck_cards(uint32_t(m_deck.size()));
    event.set_discarded_cards(uint32_t(m_pile.size()));
    auto own = event;
    Put(card, own.mutable_card());
    TellHand(own, seat);
    effects.Tell(seat, own, event);
    return wire::TakeFromDeckResponse();
  }
  Answer<wire::TakeFromDiscardedResponse> Do(int seat, const wire::TakeFromDiscardedRequest&, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (HasDrawn()) return wire::TakeFromDiscardedResponse();
    if (m_pile.empty()) return NotNow("there is no card");
    const Card card = TakeTop(m_pile);
    m_known.push_back(card);
    Hand(seat).push_back(card);
    auto event = About<wire::DiscardedCardTookEvent>(seat);
    Put(card, event.mutable_card());
    event.set_discarded_cards(uint32_t(m_pile.size()));
    if (!m_pile.empty()) Put(m_pile.back(), event.mutable_top_discarded());
    auto own = event;
    TellHand(own, seat);
    effects.Tell(seat, own, event);
    return wire::TakeFromDiscardedResponse();
  }
  Answer<wire::DiscardResponse> Do(int seat, const wire::DiscardRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    if (!HasDrawn()) return NotNow("draw first");
    const Card card = CardFrom(request.card());
    if (!rules::TakeOut(Hand(seat), {card})) return Refusal{engine::Status::InvalidArgument, "this is not your card"};
    m_pile.push_back(card);
    auto event = About<wire::CardDiscardedEvent>(seat);
    Put(card, event.mutable_card());
    event.set_discarded_cards(uint32_t(m_pile.size()));
    effects.Tell(event);
    BeginTurn(After(seat), effects);
    return wire::DiscardResponse();
  }
  Answer<wire::CloseRoundResponse> Do(int seat, const wire::CloseRoundRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const Card card = CardFrom(request.card());
    if (!MayCloseWith(card, Hand(seat))) return NotNow("these cards do not fit together");
    rules::TakeOut(Hand(seat), {card});
    m_stage = Stage::Closing;
    m_closer = seat;
    m_closing = card;
    m_isChinchon = IsChinchon(Hand(seat));
    effects.TellEach([this](int viewer) {
      auto event = About<wire::RoundClosedEvent>();
      event.set_closer_id(PlayerAt(m_closer));
      Put(m_closing, event.mutable_closer_card());
      event.set_with_chinchon(m_isChinchon);
      if (viewer >= 0) {
        event.set_player_id(PlayerAt(viewer));
        Put(Loose(Hand(viewer)), event.mutable_hand());
      }
      return Packed(event);
    });
    m_shown = -1;
    Pause(SecondsToClose);
    return wire::CloseRoundResponse();
  }
  Answer<wire::DiscardCardToOtherPlaysResponse> Do(int seat, const wire::DiscardCardToOtherPlaysRequest& request,
                                                   Effects& effects) {
    const Card card = CardFrom(request.card());
    if (m_stage != Stage::Closing || m_shown != m_closer || seat == m_closer || Hand(m_closer).empty())
      return NotNow("nothing can be added now");
    for (auto& meld : m_melds)
      if (meld.Id == request.play_id() && Fits(card, meld.Lies) && std::ranges::count(Hand(seat), card)) {
        Add(seat, card, meld, effects);
        return wire::DiscardCardToOtherPlaysResponse();
      }
    return Refusal{engine::Status::InvalidArgument, "this card does not fit"};
  }
  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (m_stage != Stage::Between || !IsInTurn(seat)) return wire::ReadyForNextRoundResponse();
    effects.Tell(About<wire::PlayerReadiedForNextRoundEvent>(seat));
    if (HasDone(seat)) DealHands(effects);
    return wire::ReadyForNextRoundResponse();
  }
  Answer<wire::ReturnResponse> Do(int seat, const wire::ReturnRequest&, Effects& effects) {
    auto& who = m_seats[size_t(seat)];
    if (!who.IsOut && who.HasReturned) return wire::ReturnResponse();
    if (m_stage != Stage::Between || StateOf(seat) != wire::PLAYER_STATE_WAITING_TO_RETURN || !IsInTurn(seat))
      return NotNow("you cannot return now");
    const int64_t price = m_deal.Bet / 2;
    Pay(seat, -price, effects);
    m_returnPot += price;
    who.Points = 0;
    for (const int other : Playing()) who.Points = std::max(who.Points, m_seats[size_t(other)].Points);
    who.IsOut = false;
    who.HasReturned = true;
    m_lastRound.mutable_round_summary()->erase(PlayerAt(seat));  // what they have now has nothing to do with it
    KeepScore(seat);
    auto event = About<wire::PlayerReturnedEvent>(seat);
    event.set_returning_points(who.Points);
    event.set_pot(uint64_t(Pot()));
    effects.Tell(event);
    return wire::ReturnResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Dealing) return BeginTurn(m_seats[size_t(m_first)].IsOut ? After(m_first) : m_first, effects);
    if (m_stage == Stage::Closing) ShowNext(effects);
  }
  void TimeRanOut(int seat, Effects& effects) override {
    if (m_stage != Stage::Playing) return;
    auto event = About<wire::AFKEvent>(seat);
    effects.Tell(event);
  }
  Any CameBack(int seat, double left) const override {
    if (!IsPlaying(seat)) return {};
    auto event = About<wire::AFKCameBackEvent>(seat);
    *event.mutable_turn_remaining() = For(left);
    return Packed(event);
  }
  void Came(int seat, Effects& effects) override { effects.Tell(Gathered<wire::JoinedEvent>(PlayerAt(seat))); }
  // Who leaves is out; after a close, once the round is counted.
  void Left(int seat, const Sitter& who, Effects& effects) override {
    effects.Tell(Gathered<wire::LeftEvent>(who.Player));
    if (m_stage == Stage::Waiting || m_stage == Stage::Over) return;
    if (m_stage == Stage::Closing) return;
    m_seats[size_t(seat)].IsOut = true;
    const auto playing = Playing();
    if (playing.empty()) {  // nobody is left: the table closes
      m_seats[size_t(seat)].IsOut = false;
      return;
    }
    if (m_stage == Stage::Between) KeepScore(seat);
    // If others only watch, the last one has won. If all others have gone, they may still come back for a moment.
    const bool isWatched =
        std::ranges::any_of(TakenSeats(), [&](int other) { return m_seats[size_t(other)].IsOut && !HasLeft(other); });
    if (playing.size() == 1 && isWatched) return EndMatch(playing.front(), effects);
    if (IsPlaying(seat)) BeginTurn(After(seat), effects);
    if (m_stage == Stage::Between && IsInTurn(seat) && HasDone(seat)) DealHands(effects);
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(seat, effects); }

  wire::Match Seen(int viewer, const Moment& moment) const {
    wire::Match match;
    match.set_id(m_deal.MatchId);
    match.set_pot(uint64_t(Pot()));
    *match.mutable_options() = Chosen();
    *match.mutable_started_at() = StartedAt();
    match.set_in_rematch_vote(moment.IsVoting);
    *match.mutable_turn_remaining() = For(moment.Left);
    match.set_rounds(uint32_t(m_rounds));
    for (int seat = 0; seat < int(m_deal.Seats.size()); ++seat) {  // free ones too: the place in the list is the seat
      auto& player = *match.add_players();
      player.set_id(PlayerAt(seat));
      if (m_stage == Stage::Waiting) continue;
      player.set_state(StateOf(seat));
      player.set_has_left(HasLeft(seat));
      if (seat == viewer)
        Put(Hand(seat), player.mutable_cards());
      else
        for (size_t i = 0; i < Hand(seat).size(); ++i) player.add_cards();
      (*match.mutable_points())[PlayerAt(seat)] = m_seats[size_t(seat)].Points;
    }
    if (m_stage == Stage::Waiting) return match;
    match.mutable_board()->set_deck_cards(uint32_t(m_deck.size()));
    match.mutable_board()->set_discarded_cards(uint32_t(m_pile.size()));
    if (!m_pile.empty()) Put(m_pile.back(), match.mutable_board()->mutable_top_discarded_card());
    if (m_stage == Stage::Playing) {
      match.set_playing(PlayerAt(m_inTurn));
      match.set_drawn(HasDrawn());
    }
    if (m_stage == Stage::Closing) {
      match.mutable_round()->set_closer_player(PlayerAt(m_closer));
      Put(m_closing, match.mutable_round()->mutable_closer_card());
      if (m_shown >= 0) (*match.mutable_plays_shown())[PlayerAt(m_shown)] = ShownPlays();
    }
    if (m_stage == Stage::Between || m_stage == Stage::Over) match.mutable_round()->mutable_ended_at()->set_seconds(1);
    return match;
  }
  std::vector<Any> AfterSnapshot(int, const Moment&) const override {
    std::vector<Any> more;
    if (m_stage != Stage::Between && m_stage != Stage::Over) return more;
    if (!m_lastRound.match_id().empty()) more.push_back(Packed(m_lastRound));
    if (m_stage == Stage::Between) AddReadied<wire::PlayerReadiedForNextRoundEvent>(more);
    if (m_stage == Stage::Over) more.push_back(Packed(Ended()));
    return more;
  }
  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats()) descriptor.add_participants(PlayerAt(seat));
    return descriptor;
  }

  static Any Think(const wire::Match& seen, int seat, Mind& mind) { return NextCall(seen, seat, mind); }

  std::vector<WireCard> Hidden(int viewer) const {
    std::vector<WireCard> hidden;
    if (m_stage != Stage::Playing && m_stage != Stage::Dealing) return hidden;
    AddHidden(m_deck, m_known, hidden);
    for (const int seat : TakenSeats())
      if (seat != viewer) AddHidden(Hand(seat), m_known, hidden);
    return hidden;
  }

 private:
  enum class Stage { Waiting, Dealing, Playing, Closing, Between, Over };
  struct Part {
    Cards Hand;
    int Points = 0;  // or rounds won
    bool IsOut = false, HasReturned = false;
  };
  struct Meld {
    std::string Id;
    Cards Lies;
  };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_seats.assign(m_deal.Seats.size(), {});
    m_lastRound.Clear();
    m_returnPot = 0;
    m_rounds = 0;
  }
  void Start(Effects& effects) override {
    Gather();
    auto created = About<wire::MatchCreatedEvent>();
    effects.Tell(created);
    for (const int seat : TakenSeats()) Pay(seat, -m_deal.Bet, effects);
    auto event = About<wire::MatchStartedEvent>();
    for (const int seat : TakenSeats()) event.add_players(PlayerAt(seat));
    event.set_pot(uint64_t(Pot()));
    effects.Tell(event);
    m_first = m_chance.OneOf(TakenSeats());
    DealHands(effects);
  }

  void DealHands(Effects& effects) {
    m_stage = Stage::Dealing;
    ++m_rounds;
    m_refills = 0;
    m_melds.clear();
    m_known.clear();
    m_lastRound.Clear();
    m_closer = m_shown = -1;
    m_deck = Deck();
    m_chance.Shuffle(m_deck);
    while (m_seats[size_t(m_first)].IsOut) m_first = (m_first + 1) % int(m_seats.size());
    auto started = About<wire::RoundStartedEvent>();
    started.set_starter(PlayerAt(m_first));
    for (const int seat : Playing()) started.add_players(PlayerAt(seat));
    for (auto& who : m_seats) who.Hand.clear();
    effects.Tell(started);
    for (int i = 0; i < HandSize; ++i)
      for (const int seat : Playing()) {
        Hand(seat).push_back(TakeTop(m_deck));
        auto dealt = About<wire::CardDealtEvent>(seat);
        auto own = dealt;
        Put(Hand(seat).back(), own.mutable_card());
        effects.Tell(seat, own, dealt);
      }
    m_pile = {TakeTop(m_deck)};
    auto board = About<wire::BoardSetUpEvent>();
    board.set_deck_cards(uint32_t(m_deck.size()));
    Put(m_pile.back(), board.mutable_top_discarded());
    effects.Tell(board);
    Pause(1 + 0.1 * HandSize * double(Playing().size()));
  }

  void BeginTurn(int seat, Effects& effects) {
    if (m_deck.empty() && (m_refills == MostRefills || m_pile.size() < 2)) return EndRound(effects);
    m_stage = Stage::Playing;
    m_inTurn = seat;
    auto event = About<wire::TurnChangedEvent>(seat);
    const double seconds = SecondsFor(seat, TurnSeconds);
    *event.mutable_turn() = For(seconds);
    effects.Tell(event);
    Ask(seat, seconds, 1, 2);
  }

  // ---- After the close: everybody's melds, the closer's first

  void ShowNext(Effects& effects) {
    if (m_shown == m_closer && !Hand(m_closer).empty()) AddTheRest(effects);
    int next = m_shown < 0 ? m_closer : After(m_shown);
    if (m_shown >= 0 && next == m_closer) return EndRound(effects);
    m_shown = next;
    m_melds.clear();
    for (const auto& meld : BestSplit(Hand(next))) {
      m_melds.push_back({"play" + std::to_string(m_melds.size() + 1), Laid(meld)});
      rules::TakeOut(Hand(next), meld);
    }
    WaitForCards();
    auto event = About<wire::RoundPlayerPlaysShownEvent>(next);
    *event.mutable_plays() = ShownPlays().plays();
    event.set_allowed_discards(!InTurn().MayMove.empty());
    *event.mutable_turn() = For(InTurn().Seconds);
    effects.Tell(event);
  }
  // The melds lie for a while: longer if somebody has a card for them. Nothing is added to seven that fit.
  void WaitForCards() {
    std::vector<int> able;
    if (m_shown == m_closer && !Hand(m_closer).empty())
      for (const int seat : Playing())
        if (seat != m_closer && std::ranges::any_of(Loose(Hand(seat)), [this](const Card& card) {
              return std::ranges::any_of(m_melds, [&](const Meld& meld) { return Fits(card, meld.Lies); });
            }))
          able.push_back(seat);
    if (able.empty())
      Pause(SecondsToSee);
    else
      Allow(able, SecondsToAdd, 1, 3);
  }
  void Add(int seat, const Card& card, Meld& meld, Effects& effects) {
    rules::TakeOut(Hand(seat), {card});
    meld.Lies.push_back(card);
    meld.Lies = Laid(meld.Lies);
    WaitForCards();
    auto event = About<wire::AfterRoundCardDiscardedEvent>(seat);
    event.mutable_play()->set_id(meld.Id);
    Put(meld.Lies, event.mutable_play()->mutable_cards());
    *event.mutable_turn() = For(InTurn().Seconds);
    effects.Tell(event);
  }
  // Whoever did not lay their loose cards down has it done for them.
  void AddTheRest(Effects& effects) {
    for (const int seat : Playing())
      for (const auto& card : seat == m_closer ? Cards() : Loose(Hand(seat)))
        for (auto& meld : m_melds)
          if (Fits(card, meld.Lies)) {
            Add(seat, card, meld, effects);
            break;
          }
  }

  void EndRound(Effects& effects) {
    m_stage = Stage::Between;
    const bool isClassic = Chosen().mode() == wire::MODE_CLASSIC;
    const auto played = Playing();
    auto staying = played;
    std::erase_if(staying, [this](int seat) { return HasLeft(seat); });
    if (staying.empty()) staying = played;
    const bool hasCloser = std::ranges::count(staying, m_closer) > 0;
    const bool isChinchon = std::exchange(m_isChinchon, false) && hasCloser;

    std::map<int, int> counted;
    for (const int seat : played) counted[seat] = Worth(Loose(Hand(seat)));
    if (m_closer >= 0 && Hand(m_closer).empty()) counted[m_closer] = -10;
    int winner = hasCloser ? m_closer : staying.front();
    for (const int seat : staying)
      if (!isChinchon && counted[seat] < counted[winner]) winner = seat;

    m_lastRound = About<wire::RoundEndedEvent>();
    m_lastRound.set_winner(PlayerAt(winner));
    for (const auto& [seat, points] : counted) {
      auto& who = m_seats[size_t(seat)];
      who.Points += isClassic ? points : seat == winner;
      who.IsOut = HasLeft(seat) || (isClassic && who.Points >= int(Chosen().points_limit()));
      (*m_lastRound.mutable_round_summary())[PlayerAt(seat)] = points;
    }
    // If all have reached the limit at once, whoever has the fewest points stays.
    if (Playing().empty()) {
      int best = winner;
      for (const int seat : staying)
        if (m_seats[size_t(seat)].Points < m_seats[size_t(best)].Points) best = seat;
      m_seats[size_t(best)].IsOut = false;
    }
    for (const int seat : TakenSeats()) KeepScore(seat);
    effects.Tell(m_lastRound);
    m_first = winner;
    const auto left = Playing();
    const int needed = Chosen().mode() == wire::MODE_ARCADE ? 2 : 1;
    if (isChinchon || (!isClassic && left.size() > 1 && m_seats[size_t(winner)].Points >= needed))
      return EndMatch(winner, effects);
    if (left.size() == 1) return EndMatch(left.front(), effects);
    AskAside(staying, SecondsToReady, 2, 5);
  }
  // Whoever comes back to the table hears of the last round once more, with what has changed since.
  void KeepScore(int seat) {
    (*m_lastRound.mutable_match_summary())[PlayerAt(seat)] = m_seats[size_t(seat)].Points;
    (*m_lastRound.mutable_players_state())[PlayerAt(seat)] = StateOf(seat);
  }
  void EndMatch(int winner, Effects& effects) {
    m_stage = Stage::Over;
    m_winner = winner;
    Pay(winner, Pot(), effects);
    effects.Tell(Ended());
    End();
  }

  // ---- What is told of it

  template <class Event>
  void TellHand(Event& event, int seat) const {
    const Cards& hand = Hand(seat);
    Put(hand, event.mutable_hand());
    if (const Card last = BestToClose(hand)) {
      event.set_allow_to_close(true);
      Put(last, event.mutable_closing_card());
    }
  }
  wire::Plays ShownPlays() const {
    wire::Plays plays;
    for (const auto& meld : m_melds) {
      auto& play = *plays.add_plays();
      play.set_id(meld.Id);
      Put(meld.Lies, play.mutable_cards());
    }
    return plays;
  }
  wire::MatchEndedEvent Ended() const {
    auto event = About<wire::MatchEndedEvent>();
    event.set_winner(PlayerAt(m_winner));
    return event;
  }
  template <class Event>
  Event Gathered(const std::string& player) const {
    auto event = About<Event>();
    event.set_player_id(player);
    event.set_pot(uint64_t(Pot()));
    return event;
  }

  // ---- Small questions

  Cards& Hand(int seat) { return m_seats[size_t(seat)].Hand; }
  const Cards& Hand(int seat) const { return m_seats[size_t(seat)].Hand; }
  std::vector<int> Playing() const {
    auto seats = TakenSeats();
    std::erase_if(seats, [this](int seat) { return m_seats[size_t(seat)].IsOut; });
    return seats;
  }
  // Who is out may return while two others are still in.
  wire::PlayerState StateOf(int seat) const {
    const auto& who = m_seats[size_t(seat)];
    if (HasLeft(seat)) return wire::PLAYER_STATE_GAME_OVER;
    if (!who.IsOut) return wire::PLAYER_STATE_PLAYING;
    return m_stage == Stage::Between && m_lastRound.round_summary().contains(PlayerAt(seat)) && Playing().size() > 1
               ? wire::PLAYER_STATE_WAITING_TO_RETURN
               : wire::PLAYER_STATE_GAME_OVER;
  }
  int64_t Pot() const { return AllBets() + m_returnPot; }
  bool IsPlaying(int seat) const { return m_stage == Stage::Playing && seat == m_inTurn; }
  bool HasDrawn() const { return Hand(m_inTurn).size() > HandSize; }
  int After(int seat) const {
    do seat = (seat + 1) % int(m_seats.size());
    while (m_seats[size_t(seat)].IsOut);
    return seat;
  }

  Stage m_stage = Stage::Waiting;
  std::vector<Part> m_seats;
  Cards m_deck, m_pile;       // the last is on top
  Cards m_known;              // in somebody's hand, but everybody has seen them go there
  std::vector<Meld> m_melds;  // of whom m_shown tells
  Card m_closing;
  int m_first = 0, m_inTurn = 0, m_closer = -1, m_shown = -1, m_winner = 0, m_refills = 0, m_rounds = 0;
  int64_t m_returnPot = 0;
  bool m_isChinchon = false;
  wire::RoundEndedEvent m_lastRound;
};

const Hosts<ChinchonGame> tables("chinchon", Offered());

}  // namespace
}  // namespace localportal::chinchon
