// Texas hold'em without limit: whose turn it is, and what is told. Each hand is a match of its own; between two of them
// people come, go and sit out, and their stacks go from one to the next.
#include "localportal/tables/poker.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "localportal/tables/hosts.h"
#include "localportal/tables/piles.h"
#include "localportal/tables/poker_hand.h"
#include "quillongames/api/game/poker/poker.rpc.h"
#include "rules/cards_told.h"

namespace localportal::poker {
namespace {

using namespace rules::poker;
using rules::Cards;

constexpr double SecondsToShow = 5, SecondsToNext = 7, SecondsAfterFold = 4, SecondsToGather = 1.2, SecondsToSettle = 1;
constexpr int MostAway = 5;  // hands; then the seat is free for others

class PokerGame : public GameOf<PokerGame, wire::MatchSnapshot, wire::MatchSettings> {
 public:
  using Moves = Calls<rpc::PokerMatch::Bet, rpc::PokerMatch::Call, rpc::PokerMatch::Raise, rpc::PokerMatch::Check,
                      rpc::PokerMatch::Fold, rpc::PokerMatch::ShowHand, rpc::PokerMatch::HideHand>;
  using Look = rpc::PokerMatch::Snapshot;
  using Charged = wire::PlayerCashChargedEvent;
  using Paid = wire::PlayerCashPaidEvent;

  static TableFor<wire::MatchSettings> Means(const rules::Choice& choice) {
    const auto& room = RoomOf(choice);
    wire::MatchSettings settings;
    settings.set_max_players(rules::poker::Seats);
    settings.set_access_amount(uint64_t(room.Access));
    settings.set_big_blind_amount(uint64_t(room.BigBlind));
    settings.set_turn_time(uint32_t(room.TurnSeconds));
    settings.set_rematch_wait(uint32_t(SecondsToNext));
    settings.set_bet_limit(uint32_t(room.Limit));
    settings.set_compete_for_chips(true);
    return {rules::poker::Seats, settings, room.Access};
  }
  static std::string PresetName(const rules::Choice& choice) { return RoomOf(choice).Preset; }
  static GameKind::Card Room(const rules::Choice& choice) { return {choice["mode"], ""}; }

  bool IsOpen() const override { return true; }
  // Neither a blind without its player nor a result that nobody has seen.
  bool MayGetUp(int seat) const override {
    return m_stage == Stage::Waiting || m_stage == Stage::Settled || (IsRunning() && !At(seat).IsIn);
  }
  bool MayBegin(const std::vector<bool>& areReady) const override {
    int players = 0;
    for (const int seat : TakenSeats()) players += areReady[size_t(seat)] && At(seat).Cash >= BigBlind();
    return players > 1;
  }

  Answer<wire::CheckResponse> Do(int seat, const wire::CheckRequest&, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_CHECK)) return NotNow("you cannot check now");
    return Act<wire::CheckEvent, wire::CheckResponse>(seat, 0, wire::PLAYER_ACTION_CHECK, effects);
  }
  Answer<wire::FoldResponse> Do(int seat, const wire::FoldRequest&, Effects& effects) {
    if (!IsAsked(seat)) return NotYourTurn();
    return Act<wire::FoldEvent, wire::FoldResponse>(seat, 0, wire::PLAYER_ACTION_FOLD, effects);
  }
  Answer<wire::CallResponse> Do(int seat, const wire::CallRequest&, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_CALL)) return NotNow("there is nothing to call");
    return Act<wire::CallEvent, wire::CallResponse>(seat, std::min(m_hand.Price(seat), At(seat).Cash),
                                                    wire::PLAYER_ACTION_CALL, effects);
  }
  Answer<wire::BetResponse> Do(int seat, const wire::BetRequest& request, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_BET)) return NotNow("you cannot bet now");
    if (!m_hand.MayRaise(seat, request.amount(), BigBlind()))
      return Refusal{engine::Status::InvalidArgument, "no such bet"};
    return Act<wire::BetEvent, wire::BetResponse>(seat, int64_t(request.amount()), wire::PLAYER_ACTION_BET, effects);
  }
  Answer<wire::RaiseResponse> Do(int seat, const wire::RaiseRequest& request, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_RAISE)) return NotNow("you cannot raise now");
    if (!m_hand.MayRaise(seat, request.increment(), BigBlind()))
      return Refusal{engine::Status::InvalidArgument, "no such raise"};
    return Act<wire::RaiseEvent, wire::RaiseResponse>(seat, m_hand.Price(seat) + int64_t(request.increment()),
                                                      wire::PLAYER_ACTION_RAISE, effects);
  }
  Answer<wire::ShowHandResponse> Do(int seat, const wire::ShowHandRequest&, Effects& effects) {
    if (!IsAskedToShow(seat)) return NotNow("nobody asks for your hand");
    Show(seat, effects);
    AskToShow(effects);
    return wire::ShowHandResponse();
  }
  Answer<wire::HideHandResponse> Do(int seat, const wire::HideHandRequest&, Effects& effects) {
    if (!IsAskedToShow(seat)) return NotNow("nobody asks for your hand");
    At(seat).Last = wire::PLAYER_ACTION_HIDE_HAND;
    wire::HandHiddenEvent event;
    event.set_player_id(PlayerAt(seat));
    effects.Tell(event);
    AskToShow(effects);
    return wire::HideHandResponse();
  }
  static std::vector<wire::PlayerAction> ActionsIn(const wire::MatchSnapshot& seen, const std::string& player) {
    std::vector<wire::PlayerAction> actions;
    for (const auto& chair : seen.chairs())
      if (chair.player().id() == player)
        for (const int action : chair.player().allowed_actions()) actions.push_back(wire::PlayerAction(action));
    return actions;
  }

  void Go(Effects& effects) override {
    switch (m_stage) {
      case Stage::Dealing:
        return Advance(m_inTurn, effects);
      case Stage::Gathering:
        return NextStreet(effects);
      case Stage::Over:
        return Settle(effects);
      default:
        return End();
    }
  }

  void TimeRanOut(int seat, Effects& effects) override {
    if (m_stage != Stage::Betting) return;
    m_isLate = true;
    wire::TurnTimeoutEvent event;
    *event.mutable_player() = PlayerOf(seat);
    effects.Tell(event);
    if (++At(seat).Missed < MostMissed()) return;
    At(seat).Missed = 0;
    effects.Rest(seat);
  }

  std::optional<int64_t> Reckoned(int seat) const override {
    if (m_stage == Stage::Waiting || PlayerAt(seat).empty()) return std::nullopt;
    return m_deal.Seats[size_t(seat)].Chips + At(seat).Net;
  }
  void Owns(int seat, int64_t chips, const Moment& moment, Effects& effects) override {
    auto& chair = At(seat);
    m_deal.Seats[size_t(seat)].Chips = chips - chair.Net;
    if (chair.Cash <= chips) return;
    chair.Cash = chips;
    if (IsAsked(seat)) effects.Tell(TurnOf(seat, moment.Left));
  }

  void Came(int seat, Effects& effects) override {
    auto& chair = At(seat);
    if (m_stage != Stage::Waiting) {  // the bet on the cloth is still the one of whoever sat here
      chair = {.Cash = std::min(m_deal.Seats[size_t(seat)].Chips, Limit()), .Bet = chair.Bet, .Paid = chair.Paid};
    }
    auto event = About<wire::PlayerSeatedEvent>();
    event.set_chair(uint32_t(seat));
    *event.mutable_player() = PlayerOf(seat);
    effects.Tell(event);
  }

  void Left(int seat, const Sitter& who, Effects& effects) override {
    auto event = About<wire::PlayerLeftEvent>();
    event.set_chair(uint32_t(seat));
    event.mutable_player()->set_id(who.Player);
    event.mutable_player()->set_chair_id(seat);
    effects.Tell(event);
    auto& chair = At(seat);
    const bool wasIn = chair.IsStillIn();
    chair = {.Bet = chair.Bet, .Paid = chair.Paid};
    if (!wasIn || !IsRunning()) return;
    if (m_stage == Stage::Showdown) {
      if (m_inTurn == seat) AskToShow(effects);
    } else if (m_hand.StillIn().size() < 2) {
      EndRound(effects);
    } else if (m_stage == Stage::Betting && m_inTurn == seat) {
      Advance(m_hand.After(seat), effects);
    }
  }

  void Conclude(int seat, Effects& effects) override {
    if (!IsRunning()) return;
    for (const int other : m_hand.StillIn())
      if (other != seat) At(other).HasFolded = true;
    EndRound(effects);
  }

  std::string Legacy() const override {
    std::ostringstream kept;
    kept << m_dealer;
    for (const int seat : TakenSeats())
      kept << ' ' << PlayerAt(seat) << ' ' << At(seat).Cash << ' ' << At(seat).Away << ':' << At(seat).Missed;
    return kept.str();
  }

  wire::MatchSnapshot Seen(int viewer, const Moment&) const {
    wire::MatchSnapshot match;
    match.set_id(m_deal.MatchId);
    *match.mutable_settings() = Chosen();
    Put(m_hand.Board, match.mutable_community_cards());
    for (const auto& pot : m_hand.Pots) *match.add_pots() = Told(pot);
    for (size_t i = 0; i < m_hand.Chairs.size(); ++i) {
      const int seat = int(i);
      auto& chair = *match.add_chairs();
      chair.set_id(seat);
      chair.set_enabled(true);
      if (At(seat).Bet > 0) chair.mutable_bet()->set_amount(uint64_t(At(seat).Bet));
      chair.set_dealer(IsRunning() && seat == m_dealer);
      chair.set_small_blind(IsRunning() && seat == m_small);
      chair.set_big_blind(IsRunning() && seat == m_big);
      if (PlayerAt(seat).empty()) continue;
      chair.mutable_bet()->set_player_id(PlayerAt(seat));
      auto& player = *chair.mutable_player() = PlayerOf(seat);
      if (seat == viewer || At(seat).IsShown) Put(At(seat).Hand, player.mutable_hand()->mutable_cards());
      for (const auto action : ActionsOf(seat)) player.add_allowed_actions(action);
    }
    if (IsRunning()) {
      const auto players = m_hand.StillIn();
      match.set_player_in_turn(PlayerAt(At(m_inTurn).IsIn || players.empty() ? m_inTurn : players.front()));
    }
    return match;
  }

  std::vector<Any> AfterSnapshot(int, const Moment& moment) const override {
    if (m_stage != Stage::Betting && m_stage != Stage::Showdown) return {};
    return {Packed(TurnOf(m_inTurn, moment.Left))};
  }

  wire::MatchDescriptor Descriptor() const {
    wire::MatchDescriptor descriptor;
    descriptor.set_id(m_deal.MatchId);
    *descriptor.mutable_options() = Chosen();
    *descriptor.mutable_started_at() = StartedAt();
    return descriptor;
  }

  static Any Think(const wire::MatchSnapshot& seen, int seat, Mind& mind) { return NextCall(seen, seat, mind); }

  std::vector<wire::Card> Hidden(int viewer) const {
    std::vector<wire::Card> hidden;
    for (const auto& card : m_hand.Deck) Put(card, &hidden.emplace_back());
    for (size_t seat = 0; seat < m_hand.Chairs.size(); ++seat)
      if (int(seat) != viewer && !m_hand.Chairs[seat].IsShown)
        for (const auto& card : m_hand.Chairs[seat].Hand) Put(card, &hidden.emplace_back());
    return hidden;
  }

 private:
  enum class Stage { Waiting, Dealing, Betting, Gathering, Showdown, Over, Settled };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_hand = {.Chairs = std::vector<Chair>(m_deal.Seats.size())};
    for (const int seat : TakenSeats()) At(seat).Cash = Limit();
    std::istringstream kept(m_deal.Before);
    std::string player;
    Chair before;
    kept >> m_dealer;
    while (kept >> player >> before.Cash >> before.Away) {
      before.Missed = 0;
      if (kept.peek() == ':') kept.ignore() >> before.Missed;
      if (const int seat = SeatOf(player); seat != Effects::Nobody) At(seat) = before;
    }
    for (const int seat : TakenSeats()) At(seat).Cash = std::min(At(seat).Cash, m_deal.Seats[size_t(seat)].Chips);
  }

  void Start(Effects& effects) override {
    Gather();
    for (const int seat : TakenSeats()) {
      auto& chair = At(seat);
      const bool isReady = m_deal.Seats[size_t(seat)].IsReady;
      chair.IsIn = isReady && chair.Cash >= BigBlind();
      chair.Away = isReady ? 0 : chair.Away + 1;
    }
    const size_t players = m_hand.StillIn().size();
    if (players < 2) return End();
    m_dealer = m_hand.NextIn(m_dealer);
    m_small = players == 2 ? m_dealer : m_hand.NextIn(m_dealer);
    m_big = m_hand.NextIn(m_small);
    m_inTurn = m_hand.Aggressor = m_hand.NextIn(m_big);
    m_stage = Stage::Dealing;
    m_hand.Highest = BigBlind();
    m_hand.Stake(m_small, BigBlind() / 2, wire::PLAYER_ACTION_SMALL_BLIND);
    m_hand.Stake(m_big, BigBlind(), wire::PLAYER_ACTION_BIG_BLIND);
    wire::MatchStartedEvent event;
    *event.mutable_match() = Seen(Effects::Nobody, {});
    effects.Tell(event);
    Pay(m_small, -At(m_small).Bet, effects);
    Pay(m_big, -At(m_big).Bet, effects);

    m_hand.Deck = rules::DeckOf(rules::Ranks(2, 14));
    m_chance.Shuffle(m_hand.Deck);
    int seat = m_dealer;
    for (size_t i = 0; i < 2 * players; ++i) {
      seat = m_hand.NextIn(seat);
      At(seat).Hand.push_back(TakeTop(m_hand.Deck));
      wire::PlayerCardDealtEvent dealt;
      dealt.mutable_player()->set_id(PlayerAt(seat));
      dealt.mutable_card();
      auto own = dealt;
      Put(At(seat).Hand.back(), own.mutable_card());
      effects.Tell(seat, own, dealt);
    }
    Pause(1.4 + 0.25 * double(players));
  }

  // ---- Betting

  // Whoever has to act next, from this seat on; if nobody has, the round is over.
  void Advance(int from, Effects& effects) {
    if (m_hand.StillIn().size() > 1)
      for (size_t i = 0; i < m_hand.Chairs.size(); ++i) {
        const int seat = (from + int(i)) % int(m_hand.Chairs.size());
        if (!m_hand.MustAct(seat)) continue;
        m_stage = Stage::Betting;
        m_inTurn = seat;
        m_isLate = false;
        m_actions = m_hand.ChoicesOf(seat);
        const double seconds = SecondsFor(seat, double(Chosen().turn_time()));
        effects.Tell(TurnOf(seat, seconds));
        const double price = double(m_hand.Price(seat)) / double(At(seat).Cash);
        return Ask(seat, seconds, 1, 2 + 5 * std::min(1.0, price));  // who plays for all they have thinks twice
      }
    EndRound(effects);
  }

  template <class Event, class Response>
  Answer<Response> Act(int seat, int64_t chips, wire::PlayerAction action, Effects& effects) {
    m_hand.Act(seat, chips, action);
    if (!m_isLate) At(seat).Missed = 0;
    Event event;
    *event.mutable_player() = PlayerOf(seat);
    event.set_chair_bet(uint64_t(At(seat).Bet));
    effects.Tell(event);
    Pay(seat, -chips, effects);
    Advance(m_hand.After(seat), effects);
    return Response();
  }

  void EndRound(Effects& effects) {
    m_hand.EndRound();
    wire::BetRoundEndedEvent event;
    for (const auto& pot : m_hand.Pots) *event.add_pots() = Told(pot);
    effects.Tell(event);
    if (m_hand.StillIn().size() < 2) return EndHand(effects);
    m_stage = Stage::Gathering;
    Pause(SecondsToGather);
  }

  void NextStreet(Effects& effects) {
    if (m_hand.Board.size() == 5) return BeginShowdown(effects);
    for (auto& chair : m_hand.Chairs)
      if (!chair.HasFolded) chair.Last = wire::PLAYER_ACTION_INVALID;
    if (m_hand.Board.empty()) {
      for (int i = 0; i < 3; ++i) m_hand.Board.push_back(TakeTop(m_hand.Deck));
      wire::FlopStartedEvent event;
      Put(m_hand.Board, event.mutable_cards());
      effects.Tell(event);
    } else {
      m_hand.Board.push_back(TakeTop(m_hand.Deck));
      m_hand.Board.size() == 4 ? TellCard<wire::TurnStartedEvent>(effects) : TellCard<wire::RiverStartedEvent>(effects);
    }
    if (m_hand.Able() > 1) return Advance(m_hand.After(m_dealer), effects);
    Pause(1.5);
  }
  template <class Event>
  void TellCard(Effects& effects) {
    Event event;
    Put(m_hand.Board.back(), event.mutable_card());
    effects.Tell(event);
  }

  // ---- The end of a hand

  // Winners show; the others are asked, whoever raised last first.
  void BeginShowdown(Effects& effects) {
    m_stage = Stage::Showdown;
    wire::ShowdownStartedEvent event;
    for (const int seat : m_hand.StillIn()) event.add_player_ids(PlayerAt(seat));
    effects.Tell(event);
    for (const auto& pot : m_hand.Pots)
      if (pot.Seats.size() > 1)
        for (const int seat : m_hand.WinnersOf(pot))
          if (!At(seat).IsShown) Show(seat, effects);
    AskToShow(effects);
  }

  void Show(int seat, Effects& effects) {
    At(seat).IsShown = true;
    At(seat).Last = wire::PLAYER_ACTION_SHOW_HAND;
    wire::HandShownEvent event;
    event.set_player_id(PlayerAt(seat));
    Put(At(seat).Hand, event.mutable_cards());
    effects.Tell(event);
  }

  void AskToShow(Effects& effects) {
    for (size_t i = 0; i < m_hand.Chairs.size(); ++i) {
      const int seat = (m_hand.Aggressor + int(i)) % int(m_hand.Chairs.size());
      const auto& chair = At(seat);
      if (!chair.IsStillIn() || chair.IsShown || chair.Last == wire::PLAYER_ACTION_HIDE_HAND) continue;
      m_inTurn = seat;
      effects.Tell(TurnOf(seat, SecondsToShow));
      return AskAside({seat}, SecondsToShow, 0.6, 1.6);
    }
    EndHand(effects);
  }

  void EndHand(Effects& effects) {
    auto event = About<wire::MatchEndedEvent>();
    std::vector<std::pair<int, int64_t>> won;
    bool isCompared = false;
    for (const auto& pot : m_hand.PotsByNow()) {
      const bool isContested = pot.Seats.size() > 1;
      isCompared |= isContested;
      const auto winners = m_hand.WinnersOf(pot);
      const int64_t share = pot.Amount / int64_t(winners.size());  // odd chips stay in the house
      auto& prize = *event.add_prizes();
      prize.set_amount(uint64_t(share));
      prize.set_to_pay(uint64_t(share));
      for (const int seat : winners) {
        auto& cards = (*prize.mutable_players())[PlayerAt(seat)];
        won.emplace_back(seat, share);
        if (!isContested) continue;
        At(seat).IsShown = true;  // somebody with a better hand may have gone
        const Cards best = m_hand.BestOf(seat);
        Put(best, cards.mutable_cards());
        prize.set_hand_rank(wire::HandRank(StrengthOf(best).Is));
        prize.set_hand_value(StrengthOf(best).Value);
      }
    }
    effects.Tell(event);
    for (const auto& [seat, chips] : won) {
      At(seat).Cash += chips;
      At(seat).Net += chips;
      Pay(seat, chips, effects);
    }
    m_stage = Stage::Over;
    m_hand.Clear();
    Pause(isCompared ? SecondsToNext : SecondsAfterFold);
  }

  // Stacks are filled up from the balance; whoever has too little, or has been away for long, makes room.
  void Settle(Effects& effects) {
    for (const int seat : TakenSeats()) {
      auto& chair = At(seat);
      const int64_t balance = m_deal.Seats[size_t(seat)].Chips + chair.Net;
      if (chair.Away >= MostAway) {
        Kick(seat, wire::KICK_REASON_AFK, effects);
      } else if (chair.Cash < BigBlind() && balance < Access()) {
        Kick(seat, wire::KICK_REASON_NO_ENOUGH_ECONOMY, effects);
      } else if (chair.Cash < BigBlind()) {
        const int64_t filled = std::min(balance, Limit());
        wire::PlayerBankRefilledEvent event;
        event.set_amount(uint64_t(filled - chair.Cash));
        chair.Cash = filled;
        *event.mutable_player() = PlayerOf(seat);
        effects.Tell(event);
      }
    }
    m_stage = Stage::Settled;
    Pause(SecondsToSettle);
  }
  void Kick(int seat, wire::KickReason reason, Effects& effects) {
    wire::PlayerKickedEvent event;
    *event.mutable_player() = PlayerOf(seat);
    event.set_reason(reason);
    effects.Tell(event);
    effects.Unseat(seat);
  }

  // ---- What is told of it

  wire::Player PlayerOf(int seat) const {
    const auto& chair = At(seat);
    wire::Player player;
    player.set_id(PlayerAt(seat));
    player.set_chair_id(seat);
    player.set_cash(uint64_t(chair.Cash));
    player.set_last_action(chair.Last);
    player.set_ready(m_deal.Seats[size_t(seat)].IsReady);
    player.set_starter(chair.IsIn);
    player.set_active(chair.IsIn);
    player.set_folded(chair.HasFolded);
    player.set_newcomer(IsRunning() && !chair.IsIn);
    player.set_all_in(chair.IsIn && chair.Cash == 0);
    return player;
  }
  wire::PlayerInTurnChangedEvent TurnOf(int seat, double seconds) const {
    wire::PlayerInTurnChangedEvent event;
    *event.mutable_player() = PlayerOf(seat);
    event.set_duration(uint32_t(std::lround(seconds)));
    for (const auto action : ActionsOf(seat)) event.add_actions(action);
    return event;
  }
  wire::Pot Told(const Pot& pot) const {
    wire::Pot told;
    told.set_amount(uint64_t(pot.Amount));
    for (const int seat : pot.Seats) told.add_contributors(PlayerAt(seat));
    return told;
  }
  std::vector<wire::PlayerAction> ActionsOf(int seat) const {
    if (IsAskedToShow(seat)) return {wire::PLAYER_ACTION_SHOW_HAND, wire::PLAYER_ACTION_HIDE_HAND};
    return IsAsked(seat) ? m_actions : std::vector<wire::PlayerAction>();
  }

  // ---- Small questions

  int64_t BigBlind() const { return int64_t(Chosen().big_blind_amount()); }
  int64_t Access() const { return int64_t(Chosen().access_amount()); }
  int64_t Limit() const { return int64_t(Chosen().bet_limit()); }
  // Turns in a row; then they sit out. Beginners have cards, board and buttons to read.
  int MostMissed() const { return BigBlind() == Rooms().front().BigBlind ? 4 : 2; }
  Chair& At(int seat) { return m_hand.At(seat); }
  const Chair& At(int seat) const { return m_hand.At(seat); }
  bool IsRunning() const { return m_stage != Stage::Waiting && m_stage != Stage::Over && m_stage != Stage::Settled; }
  bool IsAsked(int seat) const { return m_stage == Stage::Betting && seat == m_inTurn; }
  bool May(int seat, wire::PlayerAction action) const { return std::ranges::count(ActionsOf(seat), action) > 0; }
  bool IsAskedToShow(int seat) const { return m_stage == Stage::Showdown && seat == m_inTurn; }

  Stage m_stage = Stage::Waiting;
  Hand m_hand;
  int m_dealer = 0, m_small = 0, m_big = 0, m_inTurn = 0;
  std::vector<wire::PlayerAction> m_actions;  // of who is in turn; they stay though others leave meanwhile
  bool m_isLate = false;                      // the move that comes is not the player's own
};

const Hosts<PokerGame> tables("poker", Offered());

}  // namespace
}  // namespace localportal::poker
