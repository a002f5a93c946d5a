// Texas hold'em without limit. Each hand is a match of its own; between two of them people come, go and sit out, and
// their stacks go from one to the next.
#include "localportal/tables/poker.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/poker/poker.rpc.h"
#include "rules/cards_told.h"

namespace localportal::poker {
namespace {

using namespace rules::poker;
using rules::Card, rules::Cards;

constexpr double SecondsToShow = 5, SecondsToNext = 7, SecondsAfterFold = 4, SecondsToGather = 1.2, SecondsToSettle = 1;
constexpr int MostMissed = 2;  // turns in a row; then they sit out
constexpr int MostAway = 5;    // hands; then the seat is free for others

class PokerGame : public GameOf<PokerGame, wire::MatchSnapshot, wire::MatchSettings> {
 public:
  using Moves =
      Calls<rpc::PokerMatch::Bet, rpc::PokerMatch::Call, rpc::PokerMatch::Raise, rpc::PokerMatch::Check,
            rpc::PokerMatch::Fold, rpc::PokerMatch::ShowHand, rpc::PokerMatch::HideHand, rpc::PokerMatch::Snapshot>;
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
    return Act<wire::CallEvent, wire::CallResponse>(seat, std::min(Price(seat), At(seat).Cash),
                                                    wire::PLAYER_ACTION_CALL, effects);
  }
  Answer<wire::BetResponse> Do(int seat, const wire::BetRequest& request, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_BET)) return NotNow("you cannot bet now");
    if (!IsRaise(seat, request.amount(), 0)) return Refusal{engine::Status::InvalidArgument, "no such bet"};
    return Act<wire::BetEvent, wire::BetResponse>(seat, int64_t(request.amount()), wire::PLAYER_ACTION_BET, effects);
  }
  Answer<wire::RaiseResponse> Do(int seat, const wire::RaiseRequest& request, Effects& effects) {
    if (!May(seat, wire::PLAYER_ACTION_RAISE)) return NotNow("you cannot raise now");
    if (!IsRaise(seat, request.increment(), Price(seat)))
      return Refusal{engine::Status::InvalidArgument, "no such raise"};
    return Act<wire::RaiseEvent, wire::RaiseResponse>(seat, Price(seat) + int64_t(request.increment()),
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
  Answer<wire::SnapshotResponse> Do(int seat, const wire::SnapshotRequest&, Effects&) {
    wire::SnapshotResponse response;
    *response.mutable_match() = Seen(seat, {});
    for (const auto action : ActionsOf(seat)) response.add_actions(action);
    return response;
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
    if (++At(seat).Missed < MostMissed) return;
    At(seat).Missed = 0;
    effects.Rest(seat);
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
    const bool wasIn = chair.IsIn && !chair.HasFolded;
    chair = {.Bet = chair.Bet, .Paid = chair.Paid};
    if (!wasIn || !IsRunning()) return;
    if (m_stage == Stage::Showdown) {
      if (m_inTurn == seat) AskToShow(effects);
    } else if (InHand().size() < 2) {
      EndRound(effects);
    } else if (m_stage == Stage::Betting && m_inTurn == seat) {
      Advance(After(seat), effects);
    }
  }

  void Conclude(int seat, Effects& effects) override {
    if (!IsRunning()) return;
    for (const int other : InHand())
      if (other != seat) At(other).HasFolded = true;
    EndRound(effects);
  }

  std::string Legacy() const override {
    std::ostringstream kept;
    kept << m_dealer;
    for (const int seat : TakenSeats()) kept << ' ' << PlayerAt(seat) << ' ' << At(seat).Cash << ' ' << At(seat).Away;
    return kept.str();
  }

  wire::MatchSnapshot Seen(int viewer, const Moment&) const {
    wire::MatchSnapshot match;
    match.set_id(m_deal.MatchId);
    *match.mutable_settings() = Chosen();
    Put(m_board, match.mutable_community_cards());
    for (const auto& pot : m_pots) *match.add_pots() = Told(pot);
    for (size_t i = 0; i < m_chairs.size(); ++i) {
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
      const auto players = InHand();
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
    for (const auto& card : m_deck) Put(card, &hidden.emplace_back());
    for (size_t seat = 0; seat < m_chairs.size(); ++seat)
      if (int(seat) != viewer && !m_chairs[seat].IsShown)
        for (const auto& card : m_chairs[seat].Hand) Put(card, &hidden.emplace_back());
    return hidden;
  }

 private:
  enum class Stage { Waiting, Dealing, Betting, Gathering, Showdown, Over, Settled };
  struct Chair {
    int64_t Cash = 0;
    int64_t Bet = 0, Paid = 0;  // in this round, in this hand
    int64_t Net = 0;            // won less paid
    Cards Hand = {};
    bool IsIn = false, HasFolded = false, HasActed = false, IsShown = false;
    wire::PlayerAction Last = wire::PLAYER_ACTION_INVALID;
    int Missed = 0, Away = 0;
  };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_chairs.assign(m_deal.Seats.size(), {});
    m_deck.clear();
    m_board.clear();
    m_pots.clear();
    for (const int seat : TakenSeats()) At(seat).Cash = Limit();
    std::istringstream kept(m_deal.Before);
    std::string player;
    Chair before;
    kept >> m_dealer;
    while (kept >> player >> before.Cash >> before.Away)
      if (const int seat = SeatOf(player); seat != Effects::Nobody) At(seat) = before;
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
    const size_t players = InHand().size();
    if (players < 2) return End();
    m_dealer = NextIn(m_dealer);
    m_small = players == 2 ? m_dealer : NextIn(m_dealer);
    m_big = NextIn(m_small);
    m_inTurn = m_aggressor = NextIn(m_big);
    m_stage = Stage::Dealing;
    m_highest = BigBlind();
    Stake(m_small, BigBlind() / 2, wire::PLAYER_ACTION_SMALL_BLIND);
    Stake(m_big, BigBlind(), wire::PLAYER_ACTION_BIG_BLIND);
    wire::MatchStartedEvent event;
    *event.mutable_match() = Seen(Effects::Nobody, {});
    effects.Tell(event);
    Pay(m_small, -At(m_small).Bet, effects);
    Pay(m_big, -At(m_big).Bet, effects);

    m_deck = rules::DeckOf(rules::Ranks(2, 14));
    m_chance.Shuffle(m_deck);
    int seat = m_dealer;
    for (size_t i = 0; i < 2 * players; ++i) {
      seat = NextIn(seat);
      At(seat).Hand.push_back(Draw());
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
    if (InHand().size() > 1)
      for (size_t i = 0; i < m_chairs.size(); ++i) {
        const int seat = (from + int(i)) % int(m_chairs.size());
        const auto& chair = At(seat);
        if (!CanPay(seat) || (chair.Bet >= m_highest && (chair.HasActed || Able() < 2))) continue;
        m_stage = Stage::Betting;
        m_inTurn = seat;
        m_isLate = false;
        m_actions = ChoicesOf(seat);
        effects.Tell(TurnOf(seat, TurnSeconds()));
        return Ask({seat}, TurnSeconds(), 1, 3);
      }
    EndRound(effects);
  }

  template <class Event, class Response>
  Answer<Response> Act(int seat, int64_t chips, wire::PlayerAction action, Effects& effects) {
    auto& chair = At(seat);
    Stake(seat, chips, action);
    chair.HasFolded = action == wire::PLAYER_ACTION_FOLD;
    if (!m_isLate) chair.Missed = 0;
    if (chair.Bet > m_highest) {
      m_highest = chair.Bet;
      m_aggressor = seat;
      for (auto& other : m_chairs) other.HasActed = false;
    }
    chair.HasActed = true;
    Event event;
    *event.mutable_player() = PlayerOf(seat);
    event.set_chair_bet(uint64_t(chair.Bet));
    effects.Tell(event);
    Pay(seat, -chips, effects);
    Advance(After(seat), effects);
    return Response();
  }

  void Stake(int seat, int64_t chips, wire::PlayerAction action) {
    auto& chair = At(seat);
    chair.Cash -= chips;
    chair.Net -= chips;
    chair.Bet += chips;
    chair.Paid += chips;
    chair.Last = action;
  }

  void EndRound(Effects& effects) {
    m_pots = Pots();
    m_highest = 0;
    for (auto& chair : m_chairs) {
      chair.Bet = 0;
      chair.HasActed = false;
    }
    wire::BetRoundEndedEvent event;
    for (const auto& pot : m_pots) *event.add_pots() = Told(pot);
    effects.Tell(event);
    if (InHand().size() < 2) return EndHand(effects);
    m_stage = Stage::Gathering;
    Pause(SecondsToGather);
  }

  void NextStreet(Effects& effects) {
    if (m_board.size() == 5) return BeginShowdown(effects);
    for (auto& chair : m_chairs)
      if (!chair.HasFolded) chair.Last = wire::PLAYER_ACTION_INVALID;
    if (m_board.empty()) {
      for (int i = 0; i < 3; ++i) m_board.push_back(Draw());
      wire::FlopStartedEvent event;
      Put(m_board, event.mutable_cards());
      effects.Tell(event);
    } else {
      m_board.push_back(Draw());
      m_board.size() == 4 ? TellCard<wire::TurnStartedEvent>(effects) : TellCard<wire::RiverStartedEvent>(effects);
    }
    if (Able() > 1) return Advance(After(m_dealer), effects);
    Pause(1.5);
  }
  template <class Event>
  void TellCard(Effects& effects) {
    Event event;
    Put(m_board.back(), event.mutable_card());
    effects.Tell(event);
  }

  // ---- The end of a hand

  // Winners show; the others are asked, whoever raised last first.
  void BeginShowdown(Effects& effects) {
    m_stage = Stage::Showdown;
    wire::ShowdownStartedEvent event;
    for (const int seat : InHand()) event.add_player_ids(PlayerAt(seat));
    effects.Tell(event);
    for (const auto& pot : m_pots)
      if (pot.Seats.size() > 1)
        for (const int seat : WinnersOf(pot))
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
    for (size_t i = 0; i < m_chairs.size(); ++i) {
      const int seat = (m_aggressor + int(i)) % int(m_chairs.size());
      const auto& chair = At(seat);
      if (!chair.IsIn || chair.HasFolded || chair.IsShown || chair.Last == wire::PLAYER_ACTION_HIDE_HAND) continue;
      m_inTurn = seat;
      effects.Tell(TurnOf(seat, SecondsToShow));
      return Ask({seat}, SecondsToShow, 0.6, 1.6);
    }
    EndHand(effects);
  }

  void EndHand(Effects& effects) {
    auto event = About<wire::MatchEndedEvent>();
    std::vector<std::pair<int, int64_t>> won;
    bool isCompared = false;
    for (const auto& pot : Pots()) {
      const bool isContested = pot.Seats.size() > 1;
      isCompared |= isContested;
      const auto winners = WinnersOf(pot);
      const int64_t share = pot.Amount / int64_t(winners.size());  // odd chips stay in the house
      auto& prize = *event.add_prizes();
      prize.set_amount(uint64_t(share));
      prize.set_to_pay(uint64_t(share));
      for (const int seat : winners) {
        auto& cards = (*prize.mutable_players())[PlayerAt(seat)];
        won.emplace_back(seat, share);
        if (!isContested) continue;
        At(seat).IsShown = true;  // somebody with a better hand may have gone
        const Cards best = BestOf(seat);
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
    for (auto& chair : m_chairs)
      chair = {.Cash = chair.Cash, .Net = chair.Net, .Missed = chair.Missed, .Away = chair.Away};
    m_deck.clear();
    m_board.clear();
    m_pots.clear();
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
  std::vector<wire::PlayerAction> ChoicesOf(int seat) const {
    std::vector<wire::PlayerAction> actions = {wire::PLAYER_ACTION_CHECK};
    if (Price(seat) > 0) actions = {wire::PLAYER_ACTION_FOLD, wire::PLAYER_ACTION_CALL};
    if (At(seat).Cash > Price(seat) && CanAnybodyAnswer(seat))
      actions.push_back(m_highest > 0 ? wire::PLAYER_ACTION_RAISE : wire::PLAYER_ACTION_BET);
    return actions;
  }

  // ---- Small questions

  int64_t BigBlind() const { return int64_t(Chosen().big_blind_amount()); }
  int64_t Access() const { return int64_t(Chosen().access_amount()); }
  int64_t Limit() const { return int64_t(Chosen().bet_limit()); }
  double TurnSeconds() const { return double(Chosen().turn_time()); }
  Chair& At(int seat) { return m_chairs.at(size_t(seat)); }
  const Chair& At(int seat) const { return m_chairs.at(size_t(seat)); }
  int After(int seat) const { return (seat + 1) % int(m_chairs.size()); }
  int NextIn(int seat) const {
    do seat = After(seat);
    while (!At(seat).IsIn);
    return seat;
  }
  bool IsRunning() const { return m_stage != Stage::Waiting && m_stage != Stage::Over && m_stage != Stage::Settled; }
  bool IsAsked(int seat) const { return m_stage == Stage::Betting && seat == m_inTurn; }
  bool May(int seat, wire::PlayerAction action) const { return std::ranges::count(ActionsOf(seat), action) > 0; }
  bool IsAskedToShow(int seat) const { return m_stage == Stage::Showdown && seat == m_inTurn; }
  int64_t Price(int seat) const { return std::max<int64_t>(0, m_highest - At(seat).Bet); }
  bool CanPay(int seat) const { return At(seat).IsIn && !At(seat).HasFolded && At(seat).Cash > 0; }
  int Able() const {
    int able = 0;
    for (size_t seat = 0; seat < m_chairs.size(); ++seat) able += CanPay(int(seat));
    return able;
  }
  bool CanAnybodyAnswer(int seat) const { return Able() > int(CanPay(seat)); }
  // One big blind at least, or all that is left.
  bool IsRaise(int seat, uint64_t by, int64_t price) const {
    const int64_t left = At(seat).Cash - price;
    return left > 0 && by <= uint64_t(left) && (int64_t(by) >= BigBlind() || int64_t(by) == left);
  }
  std::vector<int> InHand() const {
    std::vector<int> seats;
    for (size_t seat = 0; seat < m_chairs.size(); ++seat)
      if (m_chairs[seat].IsIn && !m_chairs[seat].HasFolded) seats.push_back(int(seat));
    return seats;
  }
  std::vector<Pot> Pots() const {
    std::vector<int64_t> paid;
    std::vector<bool> areIn;
    for (const auto& chair : m_chairs) {
      paid.push_back(chair.Paid);
      areIn.push_back(chair.IsIn && !chair.HasFolded);
    }
    return PotsOf(paid, areIn);
  }
  Cards BestOf(int seat) const {
    Cards all = m_board;
    all.insert(all.end(), At(seat).Hand.begin(), At(seat).Hand.end());
    return Best(all);
  }
  std::vector<int> WinnersOf(const Pot& pot) const {
    if (pot.Seats.size() < 2) return pot.Seats;
    std::vector<int> winners;
    uint32_t best = 0;
    for (const int seat : pot.Seats) {
      const uint32_t value = StrengthOf(BestOf(seat)).Value;
      if (value > best) winners.clear();
      if (value >= best) winners.push_back(seat);
      best = std::max(best, value);
    }
    return winners;
  }
  Card Draw() {
    const Card card = m_deck.back();
    m_deck.pop_back();
    return card;
  }

  Stage m_stage = Stage::Waiting;
  std::vector<Chair> m_chairs;
  Cards m_deck, m_board;
  std::vector<Pot> m_pots;
  int m_dealer = 0, m_small = 0, m_big = 0, m_inTurn = 0, m_aggressor = 0;
  int64_t m_highest = 0;
  std::vector<wire::PlayerAction> m_actions;  // of who is in turn; they stay though others leave meanwhile
  bool m_isLate = false;                      // the move that comes is not the player's own
};

const Hosts<PokerGame> tables("poker", Offered());

}  // namespace
}  // namespace localportal::poker
