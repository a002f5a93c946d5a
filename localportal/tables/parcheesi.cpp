// Parcheesi: the portal rolls, offers what can be done with the dice, and tells what became of it.
#include "rules/parcheesi.h"

#include <algorithm>
#include <deque>
#include <map>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/parcheesi/parcheesi.rpc.h"

namespace localportal::parcheesi {
namespace {

namespace wire = quillongames::api::game::parcheesi;
using namespace rules::parcheesi;

constexpr double TurnSeconds = 20, SecondsToOpen = 1.5, SecondsToBlock = 1.4, SecondsBetween = 0.5;
constexpr double LeastThought = 0.7, MostThought = 2;
// What a captured pawn costs beside its way: the wait for a 5, and the reward of who captured it.
constexpr double StepsToReturn = 60;

wire::Player::Color ToWire(Color color) { return wire::Player::Color(int(color)); }
wire::Board::Position PositionOf(int cell) {
  wire::Board::Position position;
  position.set_number(uint32_t(cell));
  position.set_region(IsNest(cell)       ? wire::Board::REGION_NEST
                      : IsGoal(cell)     ? wire::Board::REGION_HOME
                      : IsCorridor(cell) ? wire::Board::REGION_CORRIDOR
                                         : wire::Board::REGION_REGULAR);
  return position;
}
wire::Translation ToWire(int pawn, int from, int to) {
  wire::Translation translation;
  translation.set_pawn_index(uint32_t(pawn));
  *translation.mutable_from() = PositionOf(from);
  *translation.mutable_to() = PositionOf(to);
  return translation;
}

// Another's turn, no such action, or no such move: the client looks at the table anew.
Refusal NotInTurn() { return {engine::Status::FailedPrecondition, "it is not your turn, code(300103)"}; }
Refusal NotAllowed() { return {engine::Status::FailedPrecondition, "you may not do that now, code(300106)"}; }
Refusal Illegal() { return {engine::Status::FailedPrecondition, "this move is not offered, code(300107)"}; }

template <class One, class Other>
bool AreAlike(const One& one, const Other& other) {
  return one.SerializeAsString() == other.SerializeAsString();
}

class ParcheesiGame : public GameOf<ParcheesiGame, wire::Match, wire::MatchOptions> {
 public:
  using Moves = Calls<rpc::Parcheesi::Roll, rpc::Parcheesi::Move>;
  using Vote = VoteBy<rpc::Parcheesi::SubmitRematchVote, wire::NextMatchVoteStartedEvent,
                      wire::PlayerVotedForRematchEvent, wire::NextMatchVoteFinishedEvent>;
  using Charged = wire::CashChargedEvent;
  using Paid = wire::CashPaidEvent;

  static TableFor<wire::MatchOptions> Means(const rules::Choice& choice) {
    const Mode mode = ModeOf(choice);
    wire::MatchOptions options;
    options.set_mode(wire::MatchOptions::Mode(int(mode)));
    options.set_bet(choice.Bet);
    *options.mutable_turn_time() = For(TurnSeconds);
    return {SeatsOf(mode), options};
  }

  Answer<wire::RollResponse> Do(int seat, const wire::RollRequest&, Effects& effects) {
    if (!IsInTurn(seat)) return NotInTurn();
    if (!MayRoll()) return NotAllowed();
    Roll();
    const bool isTooMuch = m_doubles == 3;
    if (isTooMuch) {
      m_stage = Stage::Resting;
      m_dice.AreUsed = {true, true};
    }
    auto event = About<wire::DicesRolledEvent>();
    event.set_color(ToWire(ColorAt(seat)));
    Fill(event.mutable_dice());
    Fill(event.mutable_actions());
    effects.Tell(event);
    if (isTooMuch)
      Penalize(effects);
    else
      GoOn(SecondsOfRoll, effects);
    return wire::RollResponse();
  }

  Answer<wire::MoveResponse> Do(int seat, const wire::MoveRequest& request, Effects& effects) {
    if (!IsInTurn(seat)) return NotInTurn();
    if (request.move_case() == wire::MoveRequest::MOVE_NOT_SET || MayRoll()) return NotAllowed();
    const auto moves = Offered();
    const auto move = std::ranges::find_if(moves, [&](const Run& one) {
      const auto action = ActionOf(one);
      return (action.has_move_pawn_kind() && request.has_move_pawn() &&
              AreAlike(action.move_pawn_kind(), request.move_pawn())) ||
             (action.has_open_blockade_kind() && request.has_open_blockade() &&
              AreAlike(action.open_blockade_kind(), request.open_blockade())) ||
             (action.has_reward_pawn_kind() && request.has_reward_pawn() &&
              AreAlike(action.reward_pawn_kind(), request.reward_pawn()));
    });
    if (move == moves.end()) return Illegal();
    Play(seat, *move, effects);
    return wire::MoveResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Opening) return BeginTurn(m_first, effects);
    BeginTurn(After(m_inTurn), effects);
  }
  void TimeRanOut(int seat, Effects& effects) override { effects.Tell(AboutColor<wire::TurnTimedOutEvent>(seat)); }
  void Came(int seat, Effects& effects) override {
    effects.Tell(Gathered<wire::PlayerJoinedEvent>(seat, PlayerAt(seat)));
  }
  void Left(int seat, const Sitter& who, Effects& effects) override {
    if (m_stage == Stage::Waiting) effects.Tell(Gathered<wire::PlayerLeftEvent>(seat, who.Player));
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(SideOf(seat), effects); }
  int SideOf(int seat) const override { return TeamOf(seat, Playing()); }

  wire::Match Seen(int, const Moment& moment) const {
    wire::Match match;
    match.set_id(m_deal.MatchId);
    match.set_pot(uint64_t(AllBets()));
    *match.mutable_options() = Chosen();
    match.set_in_rematch_vote(moment.IsVoting);
    for (const int seat : TakenSeats()) *match.add_players() = PlayerOf(seat, PlayerAt(seat));
    if (m_stage == Stage::Playing || m_stage == Stage::Resting) match.set_in_turn(PlayerAt(m_inTurn));
    *match.mutable_table() = Table();
    return match;
  }
  std::vector<Any> AfterSnapshot(int, const Moment& moment) const override {
    if (m_stage == Stage::Opening) return {Packed(Started())};  // nobody is in turn yet
    if (m_stage == Stage::Over) return {Packed(Ended())};
    if (m_stage != Stage::Playing) return {};
    return {Packed(Timed(0, std::max(1.0, moment.Left)))};
  }
  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats())
      (*descriptor.mutable_participants())[PlayerAt(seat)] = wire::Player::Team(SideOf(seat));
    return descriptor;
  }

  // Looks for the board that is worth most when all dice are used. Nothing here is hidden from anybody.
  Any Think(const wire::Match&, int, Mind& mind) const {
    const auto moves = Offered();
    if (moves.empty()) return MayRoll() ? Packed(wire::RollRequest()) : Any();
    const Run* best = nullptr;
    double most = 0;
    for (const auto& move : moves) {
      const double worth = WorthAfter(move, m_board, m_dice, 1.5 - mind.Bold) + mind.Between(0, mind.Errs() ? 15 : 1);
      if (best && worth <= most) continue;
      most = worth;
      best = &move;
    }
    const auto action = ActionOf(*best);
    wire::MoveRequest request;
    if (action.has_move_pawn_kind()) *request.mutable_move_pawn() = action.move_pawn_kind();
    if (action.has_open_blockade_kind()) *request.mutable_open_blockade() = action.open_blockade_kind();
    if (action.has_reward_pawn_kind()) *request.mutable_reward_pawn() = action.reward_pawn_kind();
    return Packed(request);
  }

 private:
  // Resting: the turn is over, and what it brought is still being seen.
  enum class Stage { Waiting, Opening, Playing, Resting, Over };

  void Gather() override {
    m_stage = Stage::Waiting;
    m_board = {.Mode = Playing()};
    m_dice = {};
    m_rewards.clear();
    m_winner = 0;
  }
  void Start(Effects& effects) override {
    Gather();
    for (const int seat : TakenSeats()) {
      Pay(seat, -m_deal.Bet, effects);
      m_board.Place(ColorAt(seat));
    }
    m_stage = Stage::Opening;
    m_first = m_chance.OneOf(TakenSeats());
    effects.Tell(Started());
    Pause(SecondsToOpen);
  }
  wire::MatchStartedEvent Started() const {
    auto event = About<wire::MatchStartedEvent>();
    *event.mutable_table() = Table();
    for (const int seat : TakenSeats()) event.add_players(PlayerAt(seat));
    return event;
  }

  // ---- A turn

  void BeginTurn(int seat, Effects& effects) {
    m_stage = Stage::Playing;
    m_inTurn = seat;
    m_doubles = m_lastMoved = 0;
    m_rewards.clear();
    Roll();
    auto event = AboutColor<wire::TurnChangedEvent>(seat);
    const double seconds = SecondsFor(seat, TurnSeconds);
    *event.mutable_duration() = For(seconds);
    event.set_doubles(m_dice.IsDouble());
    *event.mutable_table() = Table();
    effects.Tell(event);
    if (IsStuck()) return Rest(SecondsOfRoll, effects);
    AskAfter(SecondsOfRoll, seconds);
  }
  void Roll() {
    m_dice = {{m_chance.Below(6) + 1, m_chance.Below(6) + 1}};
    m_doubles = m_dice.IsDouble() ? m_doubles + 1 : 0;
  }

  void Play(int seat, const Run& move, Effects& effects) {
    if (move.Is == Run::Kind::Reward) m_rewards.pop_front();
    for (const int die : move.With) m_dice.AreUsed[size_t(die)] = true;
    const int captured = m_board.Do(move);
    m_lastMoved = move.Pawn;
    if (move.Earns) m_rewards.push_back(move.Earns);
    const bool isWon = IsHome(SideOf(seat));
    if (isWon) m_stage = Stage::Resting;
    // A reward that no pawn can use is lost.
    while (!m_rewards.empty() && m_board.RewardsOf(Played(), m_rewards.front()).empty()) m_rewards.pop_front();

    if (move.Is == Run::Kind::Reward) {
      auto event = Moved<wire::PawnRewardedEvent>(move);
      event.set_reward_applied(uint32_t(move.Steps));
      effects.Tell(event);
    } else {
      auto event = Moved<wire::PawnMovedEvent>(move);
      for (const int die : move.With) event.add_dices_consumed(std::to_string(die));
      effects.Tell(event);
    }
    if (captured) {
      auto event = About<wire::PawnCapturedEvent>();
      event.set_color(ToWire(OwnerOf(move.Pawn)));
      event.set_captor_index(uint32_t(move.Pawn));
      *event.mutable_translation() = ToWire(captured, move.To, NestOf(captured));
      effects.Tell(event);
    }
    if (isWon) return EndMatch(SideOf(seat), effects);
    GoOn(SecondsOfWay(WayOf(move.Pawn, move.From, move.To, move.Steps)) + (captured ? SecondsOfCapture : 0), effects);
  }

  // There is more to do in this turn, or it is over; what was just told takes so long to see.
  void GoOn(double seconds, Effects& effects) {
    if (IsStuck()) return Rest(seconds, effects);
    const double time = SecondsFor(m_inTurn, TurnSeconds) + std::ceil(seconds);
    effects.Tell(Timed(time, time));
    AskAfter(seconds, time);
  }
  // What was just told takes so long to see.
  void AskAfter(double seen, double seconds) {
    Ask(m_inTurn, seconds, seen + LeastThought, seen + (Offered().size() > 1 ? MostThought : LeastThought));
  }
  void Rest(double seconds, Effects& effects) {
    m_stage = Stage::Resting;
    if (!m_dice.AreUsed[0] || !m_dice.AreUsed[1]) {
      effects.Tell(AboutColor<wire::TurnBlockedEvent>(m_inTurn));
      seconds += SecondsToBlock;
    }
    Pause(seconds + SecondsBetween);
  }
  // The third double in a row sends home whom the player moved last, unless it is in its corridor.
  void Penalize(Effects& effects) {
    double seconds = SecondsOfRoll;
    const int cell = m_board.At[size_t(m_lastMoved)];
    if (m_lastMoved && cell <= Ring) {
      auto event = About<wire::TripleDoublePenalizedEvent>();
      event.set_color(ToWire(OwnerOf(m_lastMoved)));
      *event.mutable_translation() = ToWire(m_lastMoved, cell, NestOf(m_lastMoved));
      effects.Tell(event);
      m_board.At[size_t(m_lastMoved)] = NestOf(m_lastMoved);
      seconds += SecondsOfCapture;
    }
    Pause(seconds + SecondsBetween);
  }

  void EndMatch(int side, Effects& effects) {
    m_stage = Stage::Over;
    m_winner = WinnerFor(side, [this](int one) { return ProgressOf(one); });
    PaySide(m_winner, AllBets(), effects);
    effects.Tell(Ended());
    End();
  }

  // ---- What can be done

  std::vector<Run> Offered() const {
    if (m_stage != Stage::Playing) return {};
    return m_rewards.empty() ? m_board.RunsOf(Played(), m_dice) : m_board.RewardsOf(Played(), m_rewards.front());
  }
  // After a double, once nothing is left to do with it.
  bool MayRoll() const { return m_stage == Stage::Playing && m_dice.IsDouble() && Offered().empty(); }
  bool IsStuck() const { return !MayRoll() && Offered().empty(); }

  // ---- How residents think

  // With the best that can follow in this throw.
  double WorthAfter(const Run& move, Board board, Dice dice, double fear) const {
    board.Do(move);
    for (const int die : move.With) dice.AreUsed[size_t(die)] = true;
    const Color color = board.PlayedBy(ColorAt(m_inTurn));
    auto next = board.RewardsOf(color, move.Earns);
    if (next.empty()) next = board.RunsOf(color, dice);
    if (next.empty()) return WorthOf(board, fear);
    double most = WorthAfter(next[0], board, dice, fear);
    for (size_t i = 1; i < next.size(); ++i) most = std::max(most, WorthAfter(next[i], board, dice, fear));
    return most;
  }
  // The steps that their side's pawns have run and will probably keep, less those of a rival.
  double WorthOf(const Board& board, double fear) const {
    double worth = 0;
    for (int pawn = 1; pawn <= Pawns; ++pawn) {
      const int cell = board.At[size_t(pawn)];
      const Color color = OwnerOf(pawn);
      const auto steps = double(std::ranges::find(PathOf(color), cell) - PathOf(color).begin());
      if (!cell || IsNest(cell)) continue;
      if (board.AreRivals(ColorAt(m_inTurn), color))
        worth -= board.Mode == Mode::FreeForAll ? steps / 3 : steps;
      else
        worth += steps - fear * DangerAt(cell, color, board) * (steps + StepsToReturn);
    }
    return worth;
  }
  // How probably a rival's next throw captures a single pawn there.
  static double DangerAt(int cell, Color color, const Board& board) {
    if (cell > Ring || IsSafe(cell) || board.IsBlocked(cell)) return 0;
    double spared = 1;
    for (int back = 1; back <= 12; ++back) {
      const int from = OnRing(cell - back);
      for (const int rival : board.On(from)) {
        if (!board.AreRivals(color, OwnerOf(rival)) || Walk(OwnerOf(rival), from, back).back() != cell) continue;
        spared *= 1 - (back <= 6 ? 10 + back : 13 - back) / 36.0;  // by one of the dice, or by both
      }
      if (board.IsBlocked(from)) break;
    }
    return 1 - spared;
  }

  // ---- What is told of it

  wire::Action ActionOf(const Run& move) const {
    wire::Table::Movement movement;
    *movement.mutable_translation() = ToWire(move.Pawn, move.From, move.To);
    for (const int die : move.With) movement.add_steps(m_dice.Values[size_t(die)]);
    if (move.With.empty()) movement.add_steps(move.Steps);
    movement.set_reward(uint32_t(move.Earns));
    wire::Action action;
    const auto fill = [&](auto& kind) {
      for (const int die : move.With) kind.add_with_dices(std::to_string(die));
      *kind.mutable_movement() = movement;
    };
    if (move.Is == Run::Kind::Dice) fill(*action.mutable_move_pawn_kind());
    if (move.Is == Run::Kind::Open) fill(*action.mutable_open_blockade_kind());
    if (move.Is == Run::Kind::Reward) {
      action.mutable_reward_pawn_kind()->set_reward(move.Steps);
      *action.mutable_reward_pawn_kind()->mutable_movement() = movement;
    }
    return action;
  }
  void Fill(google::protobuf::RepeatedPtrField<wire::Action>* actions) const {
    if (MayRoll()) actions->Add()->mutable_roll_kind();
    for (const auto& move : Offered()) *actions->Add() = ActionOf(move);
  }
  void Fill(google::protobuf::RepeatedPtrField<wire::Dice>* dice) const {
    for (size_t die = 0; die < 2; ++die) {
      auto& one = *dice->Add();
      one.set_index(std::to_string(die));
      one.set_value(uint32_t(m_dice.Values[die]));
      one.set_consumed(m_dice.AreUsed[die]);
    }
  }
  wire::Pawn PawnOf(int index) const {
    wire::Pawn pawn;
    pawn.set_index(uint32_t(index));
    pawn.set_color(ToWire(OwnerOf(index)));
    for (const int seat : TakenSeats())
      if (ColorAt(seat) == OwnerOf(index)) pawn.set_team(wire::Player::Team(SideOf(seat)));
    *pawn.mutable_position() = PositionOf(m_board.At[size_t(index)]);
    return pawn;
  }
  wire::Table Table() const {
    wire::Table table;
    if (m_stage == Stage::Waiting) return table;
    std::map<int, wire::Board::Cell*> cells;
    for (int pawn = 1; pawn <= Pawns; ++pawn) {
      const int number = m_board.At[size_t(pawn)];
      if (!number) continue;
      auto& cell = cells[number];
      if (!cell) {
        cell = table.mutable_board()->add_cells();
        *cell->mutable_position() = PositionOf(number);
        cell->set_capacity(IsNest(number) ? 1 : IsGoal(number) ? PawnsEach : 2);
      }
      *cell->add_pawns() = PawnOf(pawn);
    }
    for (const int seat : TakenSeats()) {
      auto& details = *table.add_in_game_colors();
      details.set_id(ToWire(ColorAt(seat)));
      if (seat == m_inTurn && m_stage != Stage::Opening) {
        details.set_last_pawn_moved(uint32_t(m_lastMoved));
        details.set_consecutive_doubles(uint32_t(m_doubles));
        if (!m_rewards.empty()) details.set_reward(uint32_t(m_rewards.front()));
      }
      for (int pawn = 1; pawn <= Pawns; ++pawn)
        if (OwnerOf(pawn) == ColorAt(seat)) *details.add_pawns() = PawnOf(pawn);
    }
    if (m_stage == Stage::Opening) return table;
    Fill(table.mutable_dice());
    Fill(table.mutable_allowed_actions());
    return table;
  }
  template <class Event>
  Event Moved(const Run& move) const {
    auto event = About<Event>();
    event.set_color(ToWire(OwnerOf(move.Pawn)));
    *event.mutable_translation() = ToWire(move.Pawn, move.From, move.To);
    Fill(event.mutable_actions());
    return event;
  }
  template <class Event>
  Event AboutColor(int seat) const {
    auto event = About<Event>();
    event.set_color(ToWire(ColorAt(seat)));
    return event;
  }
  wire::ExtraTimeGivenEvent Timed(double extra, double remaining) const {
    auto event = AboutColor<wire::ExtraTimeGivenEvent>(m_inTurn);
    *event.mutable_extra() = For(extra);
    *event.mutable_remaining() = For(remaining);
    return event;
  }
  wire::MatchEndedEvent Ended() const {
    auto event = About<wire::MatchEndedEvent>();
    const auto winners = Winners();
    for (const int seat : winners) event.add_winners(ToWire(ColorAt(seat)));
    event.set_pot(uint64_t(AllBets()));
    event.set_chips_per_winner(uint64_t(AllBets()) / std::max<size_t>(1, winners.size()));
    return event;
  }
  wire::Player PlayerOf(int seat, const std::string& id) const {
    wire::Player player;
    player.set_id(id);
    player.set_color(ToWire(ColorAt(seat)));
    player.set_team(wire::Player::Team(SideOf(seat)));
    return player;
  }
  template <class Event>
  Event Gathered(int seat, const std::string& player) const {
    auto event = About<Event>();
    *event.mutable_player() = PlayerOf(seat, player);
    event.set_pot(uint64_t(AllBets()));
    return event;
  }

  // ---- Small questions

  Mode Playing() const { return Mode(int(Chosen().mode())); }
  Color ColorAt(int seat) const { return ColorOf(seat, Playing()); }
  Color Played() const { return m_board.PlayedBy(ColorAt(m_inTurn)); }
  bool IsHome(int side) const {
    return std::ranges::all_of(
        TakenSeats(), [&](int seat) { return SideOf(seat) != side || m_board.Home(ColorAt(seat)) == PawnsEach; });
  }
  // How far its pawns have run.
  int64_t ProgressOf(int side) const {
    int64_t cells = 0;
    for (int pawn = 1; pawn <= Pawns; ++pawn) {
      const auto& path = PathOf(OwnerOf(pawn));
      const int cell = m_board.At[size_t(pawn)];
      for (const int seat : TakenSeats())
        if (SideOf(seat) == side && ColorAt(seat) == OwnerOf(pawn) && !IsNest(cell))
          cells += std::ranges::find(path, cell) - path.begin() + 1;
    }
    return cells;
  }
  std::vector<int> Winners() const {
    auto seats = TakenSeats();
    std::erase_if(seats, [this](int seat) { return SideOf(seat) != m_winner; });
    return seats;
  }
  int After(int seat) const {
    for (int places = 1;; ++places)
      for (const int other : TakenSeats())
        if (ColorAt(other) == rules::parcheesi::After(ColorAt(seat), places)) return other;
  }

  Stage m_stage = Stage::Waiting;
  Board m_board;
  Dice m_dice;
  std::deque<int> m_rewards;  // steps that were earned
  int m_first = 0, m_inTurn = 0, m_doubles = 0, m_lastMoved = 0, m_winner = 0;
};

const Hosts<ParcheesiGame> tables("parcheesi", rules::parcheesi::Offered());

}  // namespace
}  // namespace localportal::parcheesi
