// Dominoes: lay a tile that fits, or take one, or pass. Whoever has none left wins the pips of the others.
#include "rules/dominoes.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <set>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/dominoes/dominoes.rpc.h"
#include "rules/refusals.h"
#include "rules/tricks.h"

namespace localportal::dominoes {
namespace {

namespace wire = quillongames::api::game::dominoes;
using namespace rules::dominoes;
using Action = wire::Player;

constexpr double TurnSeconds = 15, SecondsToReady = 12, SecondsToPass = 1;

wire::Tile ToWire(const Tile& tile) {
  wire::Tile sent;
  sent.set_first(uint32_t(tile.First));
  sent.set_second(uint32_t(tile.Second));
  return sent;
}
Tile FromWire(const wire::Tile& tile) { return {int(tile.first()), int(tile.second())}; }
template <class List>
void Fill(List* list, const Tiles& tiles) {
  for (const auto& tile : tiles) *list->Add() = ToWire(tile);
}
wire::Board::Side SideOf(const Laying& move) { return move.IsRight ? wire::Board::SIDE_RIGHT : wire::Board::SIDE_LEFT; }

// The side with the fewest pips, from 1; 0 if two are level.
int LightestOf(const std::vector<int>& pips) {
  const auto least = std::min_element(pips.begin() + 1, pips.end());
  return std::count(pips.begin() + 1, pips.end(), *least) > 1 ? 0 : int(least - pips.begin());
}

// A round as somebody in turn imagines it: hands in the order of turns, their own first.
struct Imagined {
  std::vector<Tiles> Hands;
  std::vector<int> Sides;  // whose they are
  Tiles Stock, Chain;

  void Lay(size_t turn, const Laying& move) {
    std::erase_if(Hands[turn], [&](const Tile& tile) { return tile.Is(move.Lies); });
    Chain.insert(move.IsRight ? Chain.end() : Chain.begin(), move.Lies);
  }
  // The pips that their side wins with this move, or loses, if everybody then lays the heaviest tile that fits.
  int WonWith(const Laying& move) const {
    Imagined round = *this;
    round.Lay(0, move);
    size_t turn = 0;
    for (size_t passes = 0; !round.Hands[turn].empty() && passes < Hands.size();) {
      turn = (turn + 1) % Hands.size();
      auto moves = MovesOf(round.Hands[turn], round.Chain);
      for (; moves.empty() && !round.Stock.empty(); moves = MovesOf(round.Hands[turn], round.Chain)) {
        round.Hands[turn].push_back(round.Stock.back());
        round.Stock.pop_back();
      }
      passes = moves.empty() ? passes + 1 : 0;
      if (!moves.empty())
        round.Lay(turn, *std::ranges::max_element(moves, {}, [](const Laying& one) { return one.Lies.Pips(); }));
    }
    std::vector<int> pips(size_t(std::ranges::max(Sides)) + 1);
    for (size_t i = 0; i < Hands.size(); ++i) pips[size_t(Sides[i])] += Pips(round.Hands[i]);
    const int winner = round.Hands[turn].empty() ? Sides[turn] : LightestOf(pips);
    if (!winner) return 0;
    const int won = std::accumulate(pips.begin(), pips.end(), -pips[size_t(winner)]);
    return winner == Sides[0] ? won : -won;
  }
};

class DominoGame : public GameOf<DominoGame, wire::Match, wire::MatchOptions> {
 public:
  using Moves = Calls<rpc::Dominoes::Play, rpc::Dominoes::Take, rpc::Dominoes::Pass, rpc::Dominoes::ReadyForNextRound>;
  using Vote = VoteBy<rpc::Dominoes::SubmitRematchVote, wire::NextMatchVoteStartedEvent,
                      wire::PlayerVotedForRematchEvent, wire::NextMatchVoteFinishedEvent>;
  using Charged = wire::CashChargedEvent;
  using Paid = wire::CashPaidEvent;

  static TableFor<wire::MatchOptions> Means(const rules::Choice& choice) {
    const Mode mode = ModeOf(choice);
    wire::MatchOptions options;
    options.set_mode(wire::MatchOptions::Mode(int(mode)));
    options.set_max_score(uint64_t(PointsOf(choice)));
    options.set_bet(choice.Bet);
    options.set_tiles_per_player(HandSize);
    options.set_turn_time(uint32_t(TurnSeconds));
    return {SeatsOf(mode), options};
  }

  Answer<wire::PlayResponse> Do(int seat, const wire::PlayRequest& request, Effects& effects) {
    if (!IsPlaying(seat)) return NotYourTurn();
    const Laying asked{FromWire(request.move().tile()), request.move().side() != wire::Board::SIDE_LEFT};
    const auto moves = MovesFor(seat);
    const auto move = std::ranges::find_if(moves, [&](const Laying& one) {
      return one.Lies.Is(asked.Lies) && (one.IsRight == asked.IsRight || m_chain.empty());
    });
    if (move == moves.end()) return Refusal{engine::Status::InvalidArgument, "this tile does not fit"};
    auto& hand = m_hands[size_t(seat)];
    hand.erase(std::ranges::find_if(hand, [&](const Tile& tile) { return tile.Is(move->Lies); }));
    m_chain.insert(move->IsRight ? m_chain.end() : m_chain.begin(), move->Lies);
    m_passes = 0;

    auto event = About<wire::TilePlayedEvent>(seat);
    *event.mutable_tile() = ToWire(move->Lies);
    event.set_side(localportal::dominoes::SideOf(*move));
    effects.Tell(event);
    if (hand.empty())
      EndRound(seat, effects);
    else
      BeginTurn(After(seat), effects);
    return wire::PlayResponse();
  }

  Answer<wire::TakeResponse> Do(int seat, const wire::TakeRequest& request, Effects& effects) {
    if (!IsPlaying(seat) || !MovesFor(seat).empty()) return NotNow("you need not take a tile");
    const auto taken = std::ranges::find(m_stock, int(request.position()), &Lying::Position);
    if (taken == m_stock.end()) return Refusal{engine::Status::NotFound, "that tile is gone"};
    const Tile tile = taken->Is;
    m_stock.erase(taken);
    m_lacks[size_t(seat)] = EndsOfChain();  // what they have taken before didn't fit, either
    m_hands[size_t(seat)].push_back(tile);

    auto event = About<wire::TileTakenEvent>(seat);
    event.set_stock_position(request.position());
    event.set_turn_duration(uint32_t(m_isLate ? 1 : SecondsFor(seat, TurnSeconds)));
    auto own = event;
    *own.mutable_tile() = ToWire(tile);
    *own.mutable_activity() = ActivityOf(seat);
    effects.Tell(seat, own, event);
    Expect(seat);
    wire::TakeResponse response;
    *response.mutable_tile() = ToWire(tile);
    return response;
  }

  Answer<wire::PassResponse> Do(int seat, const wire::PassRequest&, Effects& effects) {
    if (m_stage == Stage::Playing && seat == m_inTurn && CanOnlyPass(seat)) Pass(effects);
    return wire::PassResponse();
  }

  Answer<wire::ReadyForNextRoundResponse> Do(int seat, const wire::ReadyForNextRoundRequest&, Effects& effects) {
    if (m_stage == Stage::Dealing || m_stage == Stage::Playing) return NotNow(rules::refusals::RoundHasBegun);
    if (m_stage != Stage::Between || !IsInTurn(seat)) return wire::ReadyForNextRoundResponse();
    effects.Tell(About<wire::PlayerReadiedForNextRoundEvent>(seat));
    if (HasDone(seat)) Deal(effects);
    return wire::ReadyForNextRoundResponse();
  }

  void Go(Effects& effects) override {
    if (m_stage == Stage::Dealing) return BeginTurn(m_first, effects);
    if (m_stage == Stage::Playing) Pass(effects);
  }
  void TimeRanOut(int seat, Effects& effects) override {
    if (m_stage != Stage::Playing || std::exchange(m_isLate, true)) return;
    auto event = About<wire::TurnTimedOutEvent>(seat);
    effects.Tell(event);
  }
  void Came(int seat, Effects& effects) override {
    effects.Tell(Gathered<wire::PlayerJoinedEvent>(seat, PlayerAt(seat)));
  }
  void Left(int seat, const Sitter& who, Effects& effects) override {
    if (m_stage == Stage::Waiting) effects.Tell(Gathered<wire::PlayerLeftEvent>(seat, who.Player));
  }
  void Conclude(int seat, Effects& effects) override { EndMatch(SideOf(seat), effects); }
  int SideOf(int seat) const override { return rules::dominoes::SideOf(seat, Playing()); }

  wire::Match Seen(int viewer, const Moment& moment) const {
    wire::Match match;
    match.set_id(m_deal.MatchId);
    match.set_pot(uint64_t(AllBets()));
    *match.mutable_options() = Chosen();
    match.set_in_rematch_vote(moment.IsVoting);
    for (const int seat : TakenSeats()) *match.add_players() = PlayerOf(seat);
    *match.mutable_score_board() = m_scores;
    *match.mutable_round() = RoundFor(viewer);
    return match;
  }
  std::vector<Any> AfterSnapshot(int viewer, const Moment& moment) const override {
    std::vector<Any> more;
    if (m_stage == Stage::Playing) more.push_back(TurnFor(viewer, moment.Left));
    if (m_stage == Stage::Between || m_stage == Stage::Over) {
      if (m_lastRound) more.push_back(Packed(*m_lastRound));
      if (m_stage == Stage::Between) AddReadied<wire::PlayerReadiedForNextRoundEvent>(more);
    }
    if (m_stage == Stage::Over) more.push_back(Packed(Ended()));
    return more;
  }
  wire::MatchDescriptor Descriptor() const {
    auto descriptor = Announced<wire::MatchDescriptor>();
    for (const int seat : TakenSeats())
      (*descriptor.mutable_participants())[PlayerAt(seat)] = wire::Player::Team(SideOf(seat));
    return descriptor;
  }

  // Imagines some deals that fit all that was seen, plays each move to the end of the round in all of them, and makes
  // the one that brings most. Who plays well imagines more of them.
  Any Think(const wire::Match& seen, int seat, Mind& mind) const {
    const auto& activity = seen.round().in_turn_activity();
    if (seen.round().in_turn().empty()) return Packed(wire::ReadyForNextRoundRequest());
    if (activity.action() == wire::Player::ACTION_TAKE_TILE) {
      wire::TakeRequest request;
      request.set_position(activity.stock_positions(mind.Below(activity.stock_positions_size())));
      return Packed(request);
    }
    if (activity.moves().empty()) return Packed(wire::PassRequest());
    std::vector<int> won(size_t(activity.moves_size()));
    for (int deals = won.size() > 1 ? int(2 + 6 * mind.Skill) : 0; deals > 0; --deals) {
      const Imagined round = Imagine(seat, mind);
      for (size_t i = 0; i < won.size(); ++i) {
        const auto& move = activity.moves(int(i));
        won[i] += round.WonWith({FromWire(move.tile()), move.side() != wire::Board::SIDE_LEFT});
      }
    }
    wire::PlayRequest request;
    *request.mutable_move() = activity.moves(int(std::ranges::max_element(won) - won.begin()));
    return Packed(request);
  }

  std::vector<wire::Tile> Hidden(int viewer) const {
    std::vector<wire::Tile> hidden;
    if (m_stage != Stage::Playing && m_stage != Stage::Dealing) return hidden;
    for (const auto& lying : m_stock) hidden.push_back(ToWire(lying.Is));
    for (size_t seat = 0; seat < m_hands.size(); ++seat)
      if (int(seat) != viewer) Fill(&hidden, m_hands[seat]);
    std::erase_if(hidden,
                  [](const wire::Tile& tile) { return tile.first() + tile.second() == 0; });  // looks like no tile
    return hidden;
  }

 private:
  enum class Stage { Waiting, Dealing, Playing, Between, Over };
  struct Lying {
    int Position = 0;
    Tile Is;
  };
  static void Fill(std::vector<wire::Tile>* list, const Tiles& tiles) {
    for (const auto& tile : tiles) list->push_back(ToWire(tile));
  }
  template <class List>
  static void Fill(List* list, const Tiles& tiles) {
    localportal::dominoes::Fill(list, tiles);
  }

  void Gather() override {
    m_stage = Stage::Waiting;
    m_hands.assign(m_deal.Seats.size(), {});
    m_chain.clear();
    m_stock.clear();
    m_scores.Clear();
    m_lastRound.reset();
    m_round = 0;
  }
  void Start(Effects& effects) override {
    Gather();
    for (const int seat : TakenSeats()) Pay(seat, -m_deal.Bet, effects);
    for (int side = 1; side <= Sides(); ++side) m_scores.add_totals()->set_team(wire::Player::Team(side));
    Deal(effects);
  }

  // ---- A round

  void Deal(Effects& effects) {
    m_stage = Stage::Dealing;
    m_round = m_scores.records_size();
    for (auto& record : *m_scores.mutable_records())  // the same tiles are somewhere else now
      for (auto& summary : *record.mutable_summaries()) summary.clear_hands();
    m_chain.clear();
    m_passes = 0;
    m_lacks.assign(m_hands.size(), {});
    auto tiles = All();
    m_chance.Shuffle(tiles);
    for (auto& hand : m_hands) {
      hand.assign(tiles.end() - HandSize, tiles.end());
      tiles.resize(tiles.size() - HandSize);
    }
    m_stock.clear();
    for (const auto& tile : tiles) m_stock.push_back({int(m_stock.size()) + 1, tile});
    if (m_round == 0) {
      const auto weight = [this](int seat) {
        const Tile& best = Opening(m_hands[size_t(seat)]);
        return std::pair(best.IsDouble(), best.Pips());
      };
      const auto seats = TakenSeats();
      m_first = *std::ranges::max_element(seats, {}, weight);
    }
    auto started = About<wire::RoundStartedEvent>();
    *started.mutable_round() = RoundFor(Effects::Nobody);
    started.mutable_round()->clear_hands();
    effects.Tell(started);
    for (const int seat : TakenSeats()) {
      auto dealt = About<wire::TilesDealtEvent>(seat);
      dealt.set_size(HandSize);
      auto own = dealt;
      Fill(own.mutable_tiles(), m_hands[size_t(seat)]);
      effects.Tell(seat, own, dealt);
    }
    Pause(1.5);
  }

  void BeginTurn(int seat, Effects& effects) {
    m_stage = Stage::Playing;
    m_inTurn = seat;
    m_isLate = false;
    effects.TellEach([this](int viewer) { return TurnFor(viewer, SecondsFor(m_inTurn, TurnSeconds)); });
    Expect(seat);
  }
  // Who can only pass is not waited for.
  void Expect(int seat) {
    if (CanOnlyPass(seat))
      Allow({seat}, SecondsToPass);
    else
      Ask(seat, m_isLate ? 0 : SecondsFor(seat, TurnSeconds), 1, ThoughtOver(MovesFor(seat).size()));
  }
  void Pass(Effects& effects) {
    auto event = About<wire::TurnPassedEvent>(m_inTurn);
    effects.Tell(event);
    m_lacks[size_t(m_inTurn)].merge(EndsOfChain());
    if (++m_passes < int(m_hands.size())) return BeginTurn(After(m_inTurn), effects);
    EndRound(LightestHand(), effects);
  }
  // Nobody can play any more: the side with the fewest pips wins, unless two are level.
  std::optional<int> LightestHand() const {
    std::vector<int> pips(size_t(Sides()) + 1);
    for (const int seat : TakenSeats()) pips[size_t(SideOf(seat))] += Pips(m_hands[size_t(seat)]);
    const int side = LightestOf(pips);
    std::optional<int> lightest;
    for (const int seat : TakenSeats())
      if (SideOf(seat) == side && (!lightest || Pips(m_hands[size_t(seat)]) < Pips(m_hands[size_t(*lightest)])))
        lightest = seat;
    return lightest;
  }

  void EndRound(std::optional<int> winner, Effects& effects) {
    m_stage = Stage::Between;
    const int side = winner ? SideOf(*winner) : 0;
    auto& record = *m_scores.add_records();
    record.set_round(uint32_t(m_round));
    uint64_t score = 0;
    for (const int seat : TakenSeats())
      if (SideOf(seat) != side) score += uint64_t(Pips(m_hands[size_t(seat)]));
    for (int one = 1; one <= Sides(); ++one) {
      auto& summary = *record.add_summaries();
      summary.set_team(wire::Player::Team(one));
      summary.set_score(one == side ? score : 0);
      for (const int seat : TakenSeats())
        if (SideOf(seat) == one)
          Fill((*summary.mutable_hands())[PlayerAt(seat)].mutable_tiles(), m_hands[size_t(seat)]);
    }
    auto event = About<wire::RoundEnded>();
    event.set_winner(wire::Player::Team(side));
    if (winner) {
      auto& total = *m_scores.mutable_totals(side - 1);
      total.set_score(total.score() + score);
      m_first = *winner;
    }
    *event.mutable_round() = RoundFor(Effects::Nobody);
    *event.mutable_scoreboard() = m_scores;
    for (const int seat : TakenSeats())
      Fill((*event.mutable_left_tiles())[PlayerAt(seat)].mutable_tiles(), m_hands[size_t(seat)]);
    m_lastRound = event;
    effects.Tell(event);
    if (winner && m_scores.totals(side - 1).score() >= Chosen().max_score()) return EndMatch(side, effects);
    AskAside(TakenSeats(), SecondsToReady, 2, 5);
  }

  void EndMatch(int side, Effects& effects) {
    m_stage = Stage::Over;
    m_winner = WinnerFor(side, [this](int one) { return int64_t(m_scores.totals(one - 1).score()); });
    PaySide(m_winner, AllBets(), effects);
    effects.Tell(Ended());
    End();
  }

  // ---- How residents think

  // Everybody sees hands from behind, and who has passed on what.
  Imagined Imagine(int seat, Mind& mind) const {
    Tiles unseen = All();
    std::erase_if(unseen, [&](const Tile& tile) {
      const auto is = [&](const Tile& other) { return other.Is(tile); };
      return std::ranges::any_of(m_chain, is) || std::ranges::any_of(m_hands[size_t(seat)], is);
    });
    mind.Shuffle(unseen);
    Imagined round{{m_hands[size_t(seat)]}, {SideOf(seat)}, {}, m_chain};
    for (int other = After(seat); other != seat; other = After(other)) {
      const auto& lacks = m_lacks[size_t(other)];
      std::ranges::stable_partition(
          unseen, [&](const Tile& tile) { return lacks.contains(tile.First) || lacks.contains(tile.Second); });
      const auto first = unseen.end() - long(m_hands[size_t(other)].size());
      round.Hands.emplace_back(first, unseen.end());
      round.Sides.push_back(SideOf(other));
      unseen.erase(first, unseen.end());
    }
    round.Stock = std::move(unseen);
    return round;
  }

  // ---- What is told of it

  wire::Player PlayerOf(int seat) const {
    wire::Player player;
    player.set_id(PlayerAt(seat));
    player.set_position(uint32_t(seat));
    player.set_team(wire::Player::Team(SideOf(seat)));
    return player;
  }
  wire::Round RoundFor(int viewer) const {
    wire::Round round;
    round.set_number(uint32_t(m_round));
    if (m_stage == Stage::Waiting) return round;
    for (const int seat : TakenSeats()) {
      *round.add_players() = PlayerOf(seat);
      auto& hand = *(*round.mutable_hands())[PlayerAt(seat)].mutable_tiles();
      if (seat == viewer)
        Fill(&hand, m_hands[size_t(seat)]);
      else
        for (size_t i = 0; i < m_hands[size_t(seat)].size(); ++i) hand.Add();
    }
    if (m_stage == Stage::Playing) {
      round.set_in_turn(PlayerAt(m_inTurn));
      if (viewer == m_inTurn) *round.mutable_in_turn_activity() = ActivityOf(viewer);
    }
    Fill(round.mutable_board()->mutable_tiles(), m_chain);
    if (!m_chain.empty()) {
      round.mutable_board()->set_left(uint32_t(m_chain.front().First));
      round.mutable_board()->set_right(uint32_t(m_chain.back().Second));
    }
    round.mutable_stock()->set_size(uint32_t(m_stock.size()));
    for (const auto& lying : m_stock) round.mutable_stock()->add_available(uint32_t(lying.Position));
    return round;
  }
  wire::TurnActivity ActivityOf(int seat) const {
    wire::TurnActivity activity;
    const auto moves = MovesFor(seat);
    for (const auto& move : moves) {
      auto& offered = *activity.add_moves();
      *offered.mutable_tile() = ToWire(move.Lies);
      offered.set_side(localportal::dominoes::SideOf(move));
    }
    if (moves.empty())
      for (const auto& lying : m_stock) activity.add_stock_positions(uint32_t(lying.Position));
    activity.set_action(!moves.empty()     ? wire::Player::ACTION_PLAY_TILE
                        : !m_stock.empty() ? wire::Player::ACTION_TAKE_TILE
                                           : wire::Player::ACTION_PASS_TURN);
    return activity;
  }
  Any TurnFor(int viewer, double seconds) const {
    if (viewer != m_inTurn) {
      auto event = About<wire::TurnChangedEvent>(m_inTurn);
      event.set_duration(uint32_t(std::max(1.0, seconds)));
      return Packed(event);
    }
    auto event = About<wire::TurnGivenEvent>(m_inTurn);
    Fill(event.mutable_hand(), m_hands[size_t(m_inTurn)]);
    event.set_duration(uint32_t(std::max(1.0, seconds)));
    *event.mutable_activity() = ActivityOf(m_inTurn);
    return Packed(event);
  }
  wire::MatchEndedEvent Ended() const {
    wire::MatchEndedEvent event;
    *event.mutable_match() = Seen(Effects::Nobody, {});
    event.set_winner(wire::Player::Team(m_winner));
    *event.mutable_scoreboard() = m_scores;
    return event;
  }
  template <class Event>
  Event Gathered(int seat, const std::string& player) const {
    auto event = About<Event>();
    event.set_player_id(player);
    event.set_team(wire::Player::Team(SideOf(seat)));
    event.set_pot(uint64_t(AllBets()));
    return event;
  }

  // ---- Small questions

  Mode Playing() const { return Mode(int(Chosen().mode())); }
  int Sides() const { return Playing() == Mode::ThreeOrMore ? 4 : 2; }
  bool IsPlaying(int seat) const { return m_stage == Stage::Playing && seat == m_inTurn; }
  std::vector<Laying> MovesFor(int seat) const { return MovesOf(m_hands[size_t(seat)], m_chain, m_round == 0); }
  bool CanOnlyPass(int seat) const { return MovesFor(seat).empty() && m_stock.empty(); }
  int After(int seat) const { return rules::tricks::After(seat, TurnOrder(Playing())); }
  std::set<int> EndsOfChain() const { return {m_chain.front().First, m_chain.back().Second}; }

  Stage m_stage = Stage::Waiting;
  std::vector<Tiles> m_hands;
  Tiles m_chain;
  std::vector<std::set<int>> m_lacks;  // the numbers that each hand has shown not to have
  std::vector<Lying> m_stock;
  wire::Scoreboard m_scores;
  std::optional<wire::RoundEnded> m_lastRound;
  int m_round = 0, m_first = 0, m_inTurn = 0, m_passes = 0, m_winner = 0;
  bool m_isLate = false;  // the time of whoever is in turn is over: their whole turn is played for them
};

const Hosts<DominoGame> tables("dominoes", Offered());

}  // namespace
}  // namespace localportal::dominoes
