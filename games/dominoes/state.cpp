#include "dominoes/state.h"

#include <algorithm>

namespace dominoes {

using rules::dominoes::SeatsOf;

namespace {

template <class List>
Tiles TilesFrom(const List& list) {
  Tiles tiles;
  for (const auto& tile : list) tiles.push_back({int(tile.first()), int(tile.second())});
  return tiles;
}

std::map<int, int64_t> TotalsFrom(const Scoreboard& board) {
  std::map<int, int64_t> totals;
  for (const auto& total : board.totals()) totals[int(total.team())] = int64_t(total.score());
  return totals;
}

}  // namespace

State::State(std::string me, const Match& match)
    : Me(std::move(me)),
      Mode(rules::dominoes::Mode(std::max(1, int(match.options().mode())))),
      Target(int64_t(match.options().max_score())),
      Chips(int64_t(match.pot())),
      Totals(TotalsFrom(match.score_board())),
      RoundNumber(int(match.round().number())),
      InTurn(match.round().in_turn()),
      Chain(TilesFrom(match.round().board().tiles())),
      Stock(match.round().stock().available().begin(), match.round().stock().available().end()),
      Seconds{double(match.options().turn_time())},
      First{int(Chain.size()) / 2} {
  for (const auto& player : match.players()) Players[int(player.position())] = player.id();
  for (const auto& [player, hand] : match.round().hands()) {
    Held[player] = hand.tiles_size();
    if (player == Me) Hand = TilesFrom(hand.tiles());
  }
  if (!Held.empty()) Is = match.score_board().records_size() > RoundNumber ? Stage::Between : Stage::Playing;
}

void State::Take(const JoinedEvent& event) {
  if (Is == Stage::Waiting) Players[int(event.player().position())] = event.player().id();
}
void State::Take(const PlayerLeftEvent& event) {
  std::erase_if(Players, [&](const auto& one) { return one.second == event.player_id(); });
  Chips = int64_t(event.pot());
}
void State::Take(const RoundStartedEvent& event) {
  if (event.round().number() == 0) {
    Totals.clear();
    for (int side = 1; side <= (Mode == rules::dominoes::Mode::ThreeOrMore ? 4 : 2); ++side) Totals[side] = 0;
  }
  Is = Stage::Playing;
  RoundNumber = int(event.round().number());
  Stock = {event.round().stock().available().begin(), event.round().stock().available().end()};
  InTurn.clear();
  Hand.clear();
  Chain.clear();
  Held.clear();
  LastRound.reset();
  Winner = 0;
  First = {};
}
void State::Take(const TilesDealtEvent& event) {
  Held[event.player_id()] = int(event.size());
  if (event.player_id() == Me) Hand = TilesFrom(event.tiles());
}
void State::Take(const TurnChangedEvent& event) {
  InTurn = event.player_id();
  Seconds = {double(event.duration())};
}
void State::Take(const TurnGivenEvent& event) {
  InTurn = event.player_id();
  Seconds = {double(event.duration())};
  Hand = TilesFrom(event.hand());
}
void State::Take(const TilePlayedEvent& event) {
  const rules::dominoes::Tile tile{int(event.tile().first()), int(event.tile().second())};
  if (event.side() == Board::SIDE_LEFT) {
    Chain.insert(Chain.begin(), tile);
    ++First.Is;
  } else {
    Chain.push_back(tile);
  }
  --Held[event.player_id()];
  if (event.player_id() == Me) std::erase_if(Hand, [&](const auto& one) { return one.Is(tile); });
  InTurn.clear();
}
void State::Take(const TileTakenEvent& event) {
  Stock.erase(int(event.stock_position()));
  ++Held[event.player_id()];
  Seconds = {double(event.turn_duration())};
  if (event.player_id() == Me) Hand.push_back({int(event.tile().first()), int(event.tile().second())});
}
void State::Take(const RoundEnded& event) {
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  Totals = TotalsFrom(event.scoreboard());
  Round round{.Scores = std::vector<int64_t>(Totals.size() + 1), .Winner = int(event.winner())};
  for (const auto& [player, left] : event.left_tiles()) round.Left[player] = TilesFrom(left.tiles());
  if (!event.scoreboard().records().empty())
    for (const auto& summary : event.scoreboard().records().rbegin()->summaries())
      if (size_t(summary.team()) < round.Scores.size()) round.Scores[size_t(summary.team())] = int64_t(summary.score());
  LastRound = round;
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  InTurn.clear();
  Winner = int(event.winner());
}

std::vector<Laying> State::Fitting() const {
  if (!MayPlay()) return {};
  return rules::dominoes::MovesOf(Hand, Chain, RoundNumber == 0);
}

std::vector<int> State::Around() const {
  auto order = rules::dominoes::TurnOrder(Mode);
  const auto me = std::ranges::find_if(order, [this](int position) {
    const auto found = Players.find(position);
    return found != Players.end() && found->second == Me;
  });
  if (me != order.end()) std::rotate(order.begin(), me, order.end());
  return order;
}

std::vector<std::string> State::PlayersOf(int side) const {
  std::vector<std::string> players;
  for (const auto& [position, player] : Players)
    if (SideOf(position) == side) players.push_back(player);
  std::ranges::stable_partition(players, [this](const std::string& player) { return player == Me; });
  return players;
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  const bool hasPartners = Mode == rules::dominoes::Mode::TwoVsTwo;
  const auto around = Around();
  for (const int position : around) {
    tables::SeatFacts facts{.Position = uint32_t(position), .HeldPicture = "domino-plain"};
    if (hasPartners) facts.Side = SideOf(position) == SideOf(around.front()) ? tables::Side::Ally : tables::Side::Rival;
    if (const auto player = Players.find(position); player != Players.end()) {
      facts.Player = player->second;
      if (Is != Stage::Waiting) {
        if (const auto total = Totals.find(SideOf(position)); !hasPartners && total != Totals.end()) {
          facts.Points = total->second;
          facts.Of = Target;
        }
        if (const auto held = Held.find(facts.Player); facts.Player != Me && held != Held.end())
          facts.Held = held->second;
      }
    }
    seats.push_back(facts);
  }
  return seats;
}

tables::TurnFacts State::Turn() const {
  if (Is != Stage::Playing || InTurn.empty()) return {};
  return {{InTurn}, Seconds.Is};
}

std::vector<tables::SideFacts> State::Sides() const {
  if (Mode != rules::dominoes::Mode::TwoVsTwo || Is == Stage::Waiting) return {};
  const int ours = SideOf(Around().front());
  std::vector<tables::SideFacts> sides;
  for (const int side : {ours, 3 - ours}) {
    const auto total = Totals.find(side);
    sides.push_back({PlayersOf(side), total == Totals.end() ? 0 : total->second, Target});
  }
  return sides;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  tables::ScoreFacts facts{.Title = {"GENERIC_RESULTS"},
                           .Rows = {"DOMINOES_LEFT", "DOMINOES_ROUND", "DOMINOES_TOTAL"},
                           .After = 2.5,
                           .Seconds = 7.5};
  std::set<int> told;
  for (const int position : Around()) {
    const int side = SideOf(position);
    if (!told.insert(side).second) continue;
    const auto players = PlayersOf(side);
    int pips = 0;
    for (const auto& player : players)
      if (const auto left = LastRound->Left.find(player); left != LastRound->Left.end())
        pips += rules::dominoes::Pips(left->second);
    const auto total = Totals.find(side);
    facts.Columns.push_back(
        {.Players = players,
         .Values = {std::to_string(pips),
                    "+" + std::to_string(size_t(side) < LastRound->Scores.size() ? LastRound->Scores[size_t(side)] : 0),
                    std::to_string(total == Totals.end() ? 0 : total->second)},
         .IsBest = side == LastRound->Winner});
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || !Winner) return std::nullopt;
  const auto winners = PlayersOf(Winner);
  return tables::EndFacts{
      .Winners = winners, .Prize = Chips / int64_t(std::max<size_t>(1, winners.size())), .Result = Sides()};
}

tables::Cue State::Shows(const TilesDealtEvent& event) const {
  if (event.player_id() != Me) return {};
  return {.Sound = "dice"};
}
tables::Cue State::Shows(const TileTakenEvent& event) const {
  if (event.player_id() == Me) return {.Sound = "flip"};
  return {.Sound = "flip", .Bubbles = {{event.player_id(), {"DOMINOES_TAKES"}}}};
}
tables::Cue State::Shows(const TurnPassedEvent& event) const {
  return {.Sound = "tick", .Bubbles = {{event.player_id(), {"DOMINOES_PASS"}}}};
}
tables::Cue State::Shows(const TurnTimedOutEvent& event) const {
  if (event.player_id() != Me) return {};
  return {.Notice = {"DOMINOES_AUTOPLAY"}};
}
tables::Cue State::Shows(const RoundEnded& event) const {
  tables::Cue cue{.Sound = "notice"};
  for (const auto& player : PlayersOf(int(event.winner()))) cue.Bubbles.push_back({player, {"DOMINOES_WON"}});
  return cue;
}

}  // namespace dominoes
