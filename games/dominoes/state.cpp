#include "dominoes/state.h"

#include <algorithm>

namespace dominoes {

using rules::dominoes::Tile;

namespace {

Tile TileFrom(const quillongames::api::game::dominoes::Tile& tile) { return {int(tile.first()), int(tile.second())}; }
template <class List>
Tiles TilesFrom(const List& list) {
  Tiles tiles;
  for (const auto& tile : list) tiles.push_back(TileFrom(tile));
  return tiles;
}
// Each turned so that it fits the one before it.
template <class List>
Tiles ChainFrom(const List& list) {
  Tiles chain;
  for (const auto& tile : list) chain.push_back(rules::dominoes::LaidTo(chain, TileFrom(tile), true));
  return chain;
}

std::map<int, int64_t> TotalsFrom(const Scoreboard& board) {
  std::map<int, int64_t> totals;
  for (const auto& total : board.totals()) totals[int(total.team())] = int64_t(total.score());
  return totals;
}

// Three clips of each, a little higher and lower.
std::string OneOfThree(const char* sound, int number) { return sound + std::to_string(1 + number % 3); }

}  // namespace

State::Activity::Activity(const TurnActivity& activity)
    : Action(activity.action()), Positions(activity.stock_positions().begin(), activity.stock_positions().end()) {
  for (const auto& move : activity.moves()) Moves.push_back({TileFrom(move.tile()), move.side() != Board::SIDE_LEFT});
  Told = {{activity.moves().begin(), activity.moves().end()}};
}

State::State(std::string me, const Match& match, const tables::Sitting& sitting)
    : Me(std::move(me)),
      Mode(rules::dominoes::Mode(std::max(1, int(match.options().mode())))),
      Target(int64_t(match.options().max_score())),
      Chips(int64_t(match.pot())),
      Totals(TotalsFrom(match.score_board())),
      RoundNumber(int(match.round().number())),
      InTurn(match.round().in_turn()),
      Chain(ChainFrom(match.round().board().tiles())),
      Stock(match.round().stock().available().begin(), match.round().stock().available().end()),
      TurnTime{double(match.options().turn_time())},
      Seconds(TurnTime) {
  Players.insert(sitting.begin(), sitting.end());
  for (const auto& player : match.players()) Teams[player.id()] = int(player.team());
  if (!Teams.contains(Me)) std::erase_if(Players, [&](const auto& one) { return one.second == Me; });
  for (const auto& [player, hand] : match.round().hands()) {
    Held[player] = hand.tiles_size();
    if (player == Me) Hand = TilesFrom(hand.tiles());
  }
  if (InTurn == Me) Offered = Activity(match.round().in_turn_activity());
  // Before the match a portal may list hands without tiles.
  if (std::ranges::any_of(Held, [](const auto& hand) { return hand.second > 0; }))
    Is = InTurn.empty() && match.score_board().records_size() > RoundNumber ? Stage::Between : Stage::Playing;
}

void State::StartTurn(const std::string& player, uint32_t seconds) {
  Is = Stage::Playing;
  InTurn = player;
  Offered = {};
  IsLate = {};
  Seconds = seconds ? Aside<double>{double(seconds)} : TurnTime;
}
void State::EndTurn() {
  InTurn.clear();
  Offered = {};
}

void State::Take(const JoinedEvent& event) {
  if (Is == Stage::Waiting) Players[int(event.player().position())] = event.player().id();
}
void State::Take(const LeftEvent& event) {
  if (Is != Stage::Waiting) return;  // who has won is still seen
  std::erase_if(Players, [&](const auto& one) { return one.second == event.player_id(); });
}
void State::Take(const PlayerJoinedEvent& event) {
  Teams[event.player_id()] = int(event.team());
  Chips = int64_t(event.pot());
}
void State::Take(const PlayerLeftEvent& event) {
  if (Is != Stage::Waiting) return;
  Teams.erase(event.player_id());
  Chips = int64_t(event.pot());
}
void State::Take(const RoundStartedEvent& event) {
  if (!event.has_round()) IsPuzzled = {true};
  if (event.round().number() == 0) {
    Totals.clear();
    for (const auto& [_, side] : Teams) Totals[side] = 0;
  }
  Is = Stage::Playing;
  RoundNumber = int(event.round().number());
  Stock = {event.round().stock().available().begin(), event.round().stock().available().end()};
  EndTurn();
  Hand.clear();
  Chain.clear();
  Held.clear();
  LastRound.reset();
  Winner = 0;
  Paid = {};
}
void State::Take(const TilesDealtEvent& event) {
  Held[event.player_id()] = int(event.size());
  if (event.player_id() == Me) Hand = TilesFrom(event.tiles());
}
void State::Take(const TurnChangedEvent& event) {
  if (event.player_id() != Me) StartTurn(event.player_id(), event.duration());
}
void State::Take(const TurnGivenEvent& event) {
  if (!event.has_activity()) IsPuzzled = {true};
  if (event.activity().action() == Player::ACTION_INVALID) return;
  StartTurn(Me, event.duration());
  Offered = Activity(event.activity());
}
void State::Take(const TilePlayedEvent& event) {
  if (!event.has_tile()) {
    IsPuzzled = {true};
    return;
  }
  const bool isRight = event.side() != Board::SIDE_LEFT;
  const Tile tile = rules::dominoes::LaidTo(Chain, TileFrom(event.tile()), isRight);
  Chain.insert(isRight ? Chain.end() : Chain.begin(), tile);
  --Held[event.player_id()];
  if (event.player_id() == Me) std::erase_if(Hand, [&](const auto& one) { return one.Is(tile); });
  EndTurn();
}
void State::Take(const TileTakenEvent& event) {
  Stock.erase(int(event.stock_position()));
  ++Held[event.player_id()];
  Seconds = event.turn_duration() ? Aside<double>{double(event.turn_duration())} : TurnTime;
  if (event.player_id() != Me) return;
  if (!event.has_tile() || !event.has_activity()) {
    IsPuzzled = {true};
    return;
  }
  Hand.push_back(TileFrom(event.tile()));
  Offered = Activity(event.activity());
}
void State::Take(const RoundEnded& event) {
  if (Is != Stage::Ended) Is = Stage::Between;
  EndTurn();
  Totals = TotalsFrom(event.scoreboard());
  Round round{.Scores = std::vector<int64_t>(Totals.size() + 1), .Winner = int(event.winner())};
  for (const auto& [player, left] : event.left_tiles()) round.Left[player] = TilesFrom(left.tiles());
  if (const auto& records = event.scoreboard().records(); int(event.round().number()) < records.size())
    for (const auto& summary : records[int(event.round().number())].summaries())
      if (size_t(summary.team()) < round.Scores.size()) round.Scores[size_t(summary.team())] = int64_t(summary.score());
  LastRound = round;
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  EndTurn();
  Winner = int(event.winner());
}

std::vector<Laying> State::Fitting() const { return MayPlay() ? Offered.Moves : std::vector<Laying>(); }
std::vector<Laying> State::MovesWith(const Tile& tile) const {
  auto moves = Fitting();
  std::erase_if(moves, [&](const Laying& move) { return !move.Lies.Is(tile); });
  return moves;
}

Board::Move State::AsOffered(const Laying& move) const {
  const auto found = std::ranges::find(Offered.Moves, move) - Offered.Moves.begin();
  return size_t(found) < Offered.Told.Is.size() ? Offered.Told.Is[size_t(found)] : Board::Move();
}

int State::SideOf(const std::string& player) const {
  const auto team = Teams.find(player);
  return team == Teams.end() ? 0 : team->second;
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
  for (const auto& [player, team] : Teams)
    if (team == side) players.push_back(player);
  std::ranges::stable_partition(players, [this](const std::string& player) { return player == Me; });
  return players;
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  const bool hasPartners = Mode == rules::dominoes::Mode::TwoVsTwo;
  const auto around = Around();
  for (const int position : around) {
    tables::SeatFacts facts{.Position = uint32_t(position), .HeldPicture = "domino-plain"};
    if (hasPartners) facts.Side = position / 2 == around.front() / 2 ? tables::Side::Ally : tables::Side::Rival;
    if (const auto player = Players.find(position); player != Players.end()) {
      facts.Player = player->second;
      if (Is != Stage::Waiting) {
        if (const auto total = Totals.find(SideOf(facts.Player)); !hasPartners && total != Totals.end()) {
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
  return {{InTurn}, IsLate.Is ? 0 : Seconds.Is};
}

std::vector<int> State::SidesAround() const {
  std::vector<int> sides;
  for (const int position : Around())
    if (const auto player = Players.find(position); player != Players.end())
      if (const int side = SideOf(player->second); !std::ranges::count(sides, side)) sides.push_back(side);
  return sides;
}
int64_t State::TotalOf(int side) const {
  const auto total = Totals.find(side);
  return total == Totals.end() ? 0 : total->second;
}

std::vector<tables::SideFacts> State::Sides() const {
  if (Mode != rules::dominoes::Mode::TwoVsTwo || Is == Stage::Waiting) return {};
  std::vector<tables::SideFacts> sides;
  for (const int side : SidesAround()) sides.push_back({PlayersOf(side), TotalOf(side), Target});
  return sides;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  tables::ScoreFacts facts{.Title = {"ROUND_END"},
                           .Rows = {"SCORETABLE_DOMINOES_LEFT_TILES", "ROUND_SCORE", "DOMINOES_TOTAL"},
                           .After = 2,
                           .Seconds = 7.5};
  for (const int side : SidesAround()) {
    const int64_t score = size_t(side) < LastRound->Scores.size() ? LastRound->Scores[size_t(side)] : 0;
    const std::string total = std::to_string(TotalOf(side));
    tables::ScoreFacts::Column column{
        .Players = PlayersOf(side),
        .Values = {"", score ? "+ " + std::to_string(score) : "0",
                   Mode == rules::dominoes::Mode::TwoVsTwo ? total + " / " + std::to_string(Target) : total},
        .IsBest = side == LastRound->Winner};
    for (const auto& player : column.Players)
      if (const auto left = LastRound->Left.find(player); left != LastRound->Left.end())
        for (const auto& tile : left->second) column.Left.push_back(PictureOf(tile));
    facts.Columns.push_back(column);
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || !Winner) return std::nullopt;
  const auto winners = PlayersOf(Winner);
  tables::EndFacts facts{.Winners = winners,
                         .Prize = Paid.PrizeOf(winners, Me, Chips / int64_t(std::max<size_t>(1, winners.size())))};
  if (const auto sides = SidesAround(); sides.size() == 2)
    for (const int side : sides) facts.Result.push_back({{}, TotalOf(side)});
  else if (TotalOf(Winner) >= Target)
    facts.Rule = {"DOMINOES_FIRST_TO", {std::to_string(Target)}};
  return facts;
}

tables::Cue State::Shows(const TilesDealtEvent& event) const {
  if (event.player_id() != Me) return {};
  return {.Sound = "dice"};
}
// Another player's tile is heard when it lands.
tables::Cue State::Shows(const TilePlayedEvent& event) const {
  tables::Cue cue{.Bubbles = {{event.player_id(), {"DOMINOES_PLAY_TILE"}}}};
  if (event.player_id() != Me) return cue;
  cue.Sound = PlayedSound(event);
  if (IsLate.Is) cue.Notice = {"TABLE_AUTOPLAY"};  // it stands on: perhaps this is not the tile that I had in mind
  return cue;
}
tables::Cue State::Shows(const TileTakenEvent& event) const {
  return {.Sound = OneOfThree("domino-take", int(event.stock_position())),
          .Bubbles = {{event.player_id(), {"DOMINOES_TAKE_TILE"}}}};
}
tables::Cue State::Shows(const TurnPassedEvent& event) const {
  return {.Sound = "pass", .Bubbles = {{event.player_id(), {"DOMINOES_PASS"}}}};
}
tables::Cue State::Shows(const TurnTimedOutEvent& event) const {
  if (event.player_id() != Me) return {};
  return {.Notice = {"TABLE_AUTOPLAY"}};
}
tables::Cue State::Shows(const RoundEnded& event) const {
  tables::Cue cue;
  for (const auto& player : PlayersOf(int(event.winner()))) cue.Bubbles.push_back({player, {"WIN"}});
  const auto isEmpty = [](const auto& left) { return left.second.tiles().empty(); };
  if (std::ranges::none_of(event.left_tiles(), isEmpty)) cue.Notice = {"DOMINOES_CLOSED"};
  return cue;
}
tables::Cue State::Shows(const MatchEndedEvent& event) const {
  return {.Sound = "win", .Shining = PlayersOf(int(event.winner()))};
}

std::string PictureOf(const Tile& tile) {
  return "domino-" + std::to_string(std::min(tile.First, tile.Second)) + "-" +
         std::to_string(std::max(tile.First, tile.Second));
}
std::string PlayedSound(const TilePlayedEvent& event) {
  return OneOfThree("domino-play", int(event.tile().first() + event.tile().second()));
}

}  // namespace dominoes
