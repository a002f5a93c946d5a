/*
 * Keeps one player's picture of a match up to date and answers from it what may be done and what
 * the frame shows. The constructor reads a snapshot; each Take then applies one event, mostly
 * through the same setters. The board goes before the offers, because SetBoard also fills Numbers,
 * by which SetOffers finds the board's number of a pawn. Moves run through Go, which sets the
 * pawn's cell and records in Last how it got there. Shows for a changed turn looks at the state
 * before that turn, so it must be asked before Take.
 */
#include "parcheesi/state.h"

#include <numeric>
#include <set>

namespace parcheesi {

using namespace rules::parcheesi;
using tables::Cue, tables::SeatFacts;

// Whatever is not yellow, blue or green comes out as red, Color::None too; ToneOf does the same.
const char* HueOf(Color color) {
  return color == Color::Yellow ? "gold" : color == Color::Blue ? "blue" : color == Color::Green ? "green" : "red";
}
const char* ToneOf(Color color) {
  return color == Color::Yellow  ? "#FFC23D"
         : color == Color::Blue  ? "#4C96F6"
         : color == Color::Green ? "#27B872"
                                 : "#F0566A";
}

// A roll has none of these kinds. Protobuf then returns an empty movement, so From, To and Steps
// are 0.
const wire::Table::Movement& Offer::Movement() const {
  return Is.has_open_blockade_kind() ? Is.open_blockade_kind().movement()
         : Is.has_reward_pawn_kind() ? Is.reward_pawn_kind().movement()
                                     : Is.move_pawn_kind().movement();
}
int Offer::Steps() const { return std::accumulate(Movement().steps().begin(), Movement().steps().end(), 0); }
// For a reward the list is empty, since move_pawn_kind is not set then.
std::vector<std::string> Offer::With() const {
  const auto& dice = IsOpening() ? Is.open_blockade_kind().with_dices() : Is.move_pawn_kind().with_dices();
  return {dice.begin(), dice.end()};
}

State::State(std::string me, const wire::Match& match, const tables::Sitting& sitting)
    : Me(std::move(me)), Chips(int64_t(match.pot())) {
  // A sitting goes from position to player; it is turned round because PositionOf looks up by
  // player.
  for (const auto& [position, player] : sitting) Positions[player] = position;
  // Keeps the value within 1 to 3: an unset mode arrives as 0 and becomes 1.
  Board.Mode = Mode(std::clamp(int(match.options().mode()), 1, 3));
  for (const auto& player : match.players()) SetPlayer(player);
  SetBoard(match.table().board());
  SetDice(match.table().dice());
  SetOffers(match.table().allowed_actions());
  // The snapshot names who is in turn by id, the turn event by colour, so Players must be filled
  // before this search.
  for (const auto& [color, player] : Players)
    if (!match.in_turn().empty() && player == match.in_turn()) InTurn = color;
  if (!match.in_turn().empty()) Is = Stage::Playing;
  Last.Seconds = double(match.options().turn_time().seconds());
}

void State::SetPlayer(const wire::Player& player) {
  const Color color = Color(int(player.color()));
  Players[color] = player.id();
  Teams[color] = int(player.team());
}

// The portal may count pawns as it likes; whose they are, their colour says.
void State::Number(const wire::Board& board) {
  // The set sorts the indexes, so the numbers do not depend on the order in which the cells
  // arrive.
  std::map<Color, std::set<uint32_t>> pawns;
  bool isNew = false;
  for (const auto& cell : board.cells())
    for (const auto& pawn : cell.pawns()) {
      pawns[Color(int(pawn.color()))].insert(pawn.index());
      isNew |= !Numbers.contains(pawn.index());
    }
  // Numbers stay as long as every index is known. With 3 and 7 as pawns 1 and 2, a board that
  // lists only 7 still calls it 2; counting afresh would make it 1.
  if (!isNew) return;
  Numbers.clear();
  for (const auto& [color, indexes] : pawns) {
    int pawn = 1;
    while (pawn <= Pawns && OwnerOf(pawn) != color) ++pawn;
    // Hands out the colour's numbers from its first one upwards. Once the next number belongs to
    // another colour, further indexes get none.
    for (const uint32_t index : indexes)
      if (OwnerOf(pawn) == color) Numbers[index] = pawn++;
  }
}
// 0 can mean unknown because the board counts its pawns from 1. SetBoard and Go test for it before
// they write to Board.At.
int State::PawnOf(uint32_t index) const {
  const auto found = Numbers.find(index);
  return found == Numbers.end() ? 0 : found->second;
}
void State::SetBoard(const wire::Board& board) {
  // A message without cells leaves the pawns where they are.
  if (board.cells().empty()) return;
  Number(board);
  Board.At = {};
  for (const auto& cell : board.cells())
    for (const auto& pawn : cell.pawns())
      if (const int number = PawnOf(pawn.index())) Board.At[size_t(number)] = int(cell.position().number());
}

void State::Take(const wire::PlayerJoinedEvent& event) {
  SetPlayer(event.player());
  Chips = int64_t(event.pot());
}
void State::Take(const wire::PlayerLeftEvent& event) {
  // Once the match has started, a player who leaves keeps the colour, so seats and winners still
  // find the name.
  if (Is != Stage::Waiting) return;
  // Walks over a copy, as erasing from the map being walked would invalidate the loop's iterator.
  for (const auto& [color, player] : std::map(Players))
    if (player == event.player().id()) {
      Players.erase(color);
      Teams.erase(color);
    }
  Chips = int64_t(event.pot());
}
void State::Take(const wire::MatchStartedEvent& event) {
  Is = Stage::Playing;
  InTurn = Color::None;
  Winners.clear();
  Prize = {};
  Paid = {};
  // SetBoard ignores an empty board, so the cells of the match before have to be cleared here.
  Board.At = {};
  SetBoard(event.table().board());
  SetDice(event.table().dice());
  SetOffers(event.table().allowed_actions());
  // The counts go back to 0, by which Shows knows the first turn; only the length of a turn is
  // carried over.
  Last = {.Seconds = Last.Seconds};
}
void State::Take(const wire::TurnChangedEvent& event) {
  Is = Stage::Playing;
  InTurn = Color(int(event.color()));
  SetBoard(event.table().board());
  SetDice(event.table().dice());
  SetOffers(event.table().allowed_actions());
  Last.Seconds = double(event.duration().seconds());
  ++Last.Turns;
  // Dice that come along with a new turn count as a roll too.
  if (!Dice.empty()) ++Last.Rolls;
}
void State::Take(const wire::DicesRolledEvent& event) {
  SetDice(event.dice());
  SetOffers(event.actions());
  ++Last.Rolls;
}
void State::Take(const wire::PawnMovedEvent& event) {
  Go(event.translation(), StepsWith(event));
  // A used die stays in the list with its mark, and marks from earlier moves are kept.
  for (const auto& index : event.dices_consumed())
    for (auto& die : Dice) die.IsUsed |= die.Index == index;
  // An empty list leaves no offers, and MayPlay is false until new ones come.
  SetOffers(event.actions());
}
void State::Take(const wire::PawnRewardedEvent& event) {
  // No die pays for a reward, so the event itself gives the number of steps.
  Go(event.translation(), int(event.reward_applied()));
  SetOffers(event.actions());
}
void State::Take(const wire::PawnCapturedEvent& event) { SendHome(event.translation(), Color(int(event.color()))); }
void State::Take(const wire::TripleDoublePenalizedEvent& event) { SendHome(event.translation(), Color::None); }
void State::Take(const wire::MatchEndedEvent& event) {
  // Without winners nothing changes, and Winners.front() below can count on there being one.
  if (event.winners().empty()) return;
  Is = Stage::Ended;
  InTurn = Color::None;
  Offers.clear();
  Winners.clear();
  for (const int color : event.winners()) Winners.push_back(Color(color));
  if (Board.Mode == Mode::TwoVsTwo)  // one stands for both
    for (const auto& [color, _] : Players)
      if (!std::ranges::count(Winners, color) && !AreRivals(color, Winners.front())) Winners.push_back(color);
  Prize = {int64_t(event.chips_per_winner())};
}

// With dice 0 and 1 worth 3 and 2, consuming 0 gives 3 steps and consuming both gives 5. An index
// that no die has adds nothing.
int State::StepsWith(const wire::PawnMovedEvent& event) const {
  int steps = 0;
  for (const auto& die : Dice) steps += die.Value * int(std::ranges::count(event.dices_consumed(), die.Index));
  return steps;
}
std::vector<int> State::WayOf(const wire::Translation& translation, int steps) const {
  return rules::parcheesi::WayOf(PawnOf(translation.pawn_index()), int(translation.from().number()),
                                 int(translation.to().number()), steps);
}
// Works out the way just as Take does, so the time fits the run that Last.Way will hold.
double State::Motion(const wire::PawnMovedEvent& event) const {
  return SecondsOfWay(WayOf(event.translation(), StepsWith(event)));
}
double State::Motion(const wire::PawnRewardedEvent& event) const {
  return SecondsOfWay(WayOf(event.translation(), int(event.reward_applied())));
}

void State::Go(const wire::Translation& translation, int steps) {
  const int pawn = PawnOf(translation.pawn_index());
  if (!pawn) return;  // the next turn tells where all stand
  // The way starts at the cell the event names, not at the one in Board.At.
  Last.Way = WayOf(translation, steps);
  Last.Pawn = pawn;
  Last.IsSentHome = false;
  ++Last.Moves;
  Board.At[size_t(pawn)] = int(translation.to().number());
}
void State::SendHome(const wire::Translation& translation, Color captor) {
  // Go has to come first, because it resets IsSentHome.
  Go(translation, 0);
  Last.IsSentHome = true;
  Last.Captor = captor;
}

// ---- What the player may do

std::vector<Offer> State::OffersOf(int pawn) const {
  std::vector<Offer> offers;
  // The range check also guards the index into Board.At below.
  if (!MayMove() || pawn < 1 || pawn > Pawns) return offers;
  for (const auto& offer : Offers)
    if (offer.Pawn == pawn && offer.From() == Board.At[size_t(pawn)]) offers.push_back(offer);
  return offers;
}
// Of several offers to an ordinary cell the first one is taken. To the goal, 5 steps beat 11. The
// pointer leads into Offers, so it must not be kept beyond the next Take that sets them.
const Offer* State::OfferTo(int pawn, int cell) const {
  const Offer* best = nullptr;
  for (const auto& offer : Offers)
    if (offer.Pawn == pawn && offer.To() == cell && (!best || (IsGoal(cell) && offer.Steps() < best->Steps())))
      best = &offer;
  return best;
}
const Offer* State::OfferWith(int pawn, const std::vector<std::string>& dice) const {
  const auto found = std::ranges::find_if(Offers, [&](const Offer& offer) {
    // A reward has no dice and would otherwise match an empty choice of dice.
    return offer.Pawn == pawn && !offer.IsReward() && std::ranges::is_permutation(offer.With(), dice);
  });
  return found == Offers.end() ? nullptr : &*found;
}

bool State::TurnsBack(int pawn) const {
  const auto offers = OffersOf(pawn);
  // all_of is true of an empty list, hence the check before it. From 74, three steps run 74, 75,
  // 76, 75 and turn back; two steps end on 76 and do not.
  return !offers.empty() && std::ranges::all_of(offers, [pawn](const Offer& offer) {
    const auto way = rules::parcheesi::WayOf(pawn, offer.From(), offer.To(), offer.Steps());
    return !IsGoal(way.back()) && std::ranges::any_of(way, IsGoal);
  });
}

// ---- For the frame

Color State::Mine() const {
  for (const auto& [color, player] : Players)
    if (player == Me) return color;
  return Color::None;
}
Color State::Nearest() const {
  if (const Color mine = Mine(); mine != Color::None) return mine;
  // Players is sorted by colour, so "first" means the lowest colour and not who came first. Yellow
  // is the answer while there are no players.
  return Players.empty() ? Color::Yellow : Players.begin()->first;
}
// An empty name means that nobody has this colour; Seats relies on it to find free places.
std::string State::PlayerOf(Color color) const {
  const auto found = Players.find(color);
  return found == Players.end() ? std::string() : found->second;
}

bool State::AreRivals(Color one, Color other) const {
  // Team 0 is an unset one. The portal's teams decide only in two against two and only if both are
  // set; otherwise the board's own rule does.
  const auto teamOf = [this](Color color) { return Teams.contains(color) ? Teams.at(color) : 0; };
  if (Board.Mode != Mode::TwoVsTwo || !teamOf(one) || !teamOf(other)) return Board.AreRivals(one, other);
  return teamOf(one) != teamOf(other);
}
Color State::PlayedBy(Color color) const {
  // The board tells whether a colour still plays for itself. If not, the partner is sought through
  // AreRivals, because the portal may pair other colours than the board does, such as yellow with
  // blue. Without such a player the board's answer stands.
  const Color usual = Board.PlayedBy(color);
  if (usual == color) return color;
  const auto partner = std::ranges::find_if(
      Players, [&](const auto& one) { return one.first != color && !AreRivals(one.first, color); });
  return partner == Players.end() ? usual : partner->first;
}

uint32_t State::PositionOf(Color color) const {
  if (const auto found = Positions.find(PlayerOf(color)); found != Positions.end()) return found->second;
  // Used when the player has no known position. The search stops at the last one even if the
  // colour fits nowhere.
  uint32_t position = 0;
  while (position < Colors.size() - 1 && ColorOf(int(position), Board.Mode) != color) ++position;
  return position;
}

std::vector<SeatFacts> State::Seats() const {
  std::vector<SeatFacts> seats;
  const Color nearest = Nearest();
  // Free seats have the positions that follow mine: against the clock, as colours do.
  const std::array around =
      Board.Mode == Mode::FreeForAll ? std::array<uint32_t, 4>{0, 1, 2, 3} : std::array<uint32_t, 4>{0, 2, 1, 3};
  // This is a place in the list, not a position: outside a free for all, position 1 is found at
  // place 2.
  const size_t first = size_t(std::ranges::find(around, PositionOf(nearest)) - around.begin());
  for (size_t places = 0; places < Colors.size(); ++places) {  // clockwise
    // Counts 4, 3, 2, 1 colours on from the nearest, where 4 leads back to itself. With green at
    // position 3 in a free for all, the positions come out as 3, 2, 1, 0.
    const size_t back = Colors.size() - places;
    const Color color = After(nearest, int(back));
    SeatFacts facts{
        .Player = PlayerOf(color), .Position = around[(first + back) % around.size()], .Color = ToneOf(color)};
    // One against one shows a free seat only opposite, and only until a second player is there.
    // After that just the nearest and the taken seats remain, whichever colours they have.
    const bool isOpposite = places == 2 && Players.size() < 2;
    if (places && facts.Player.empty() && Board.Mode == Mode::OneVsOne && !isOpposite) continue;
    // The position counted above holds for free seats; a player's own one replaces it.
    if (!facts.Player.empty()) facts.Position = PositionOf(color);
    if (Board.Mode == Mode::TwoVsTwo) facts.Side = AreRivals(color, nearest) ? tables::Side::Rival : tables::Side::Ally;
    if (Is != Stage::Waiting && !facts.Player.empty()) {
      facts.Points = Board.Home(color);
      facts.Of = PawnsEach;
      facts.PointsPicture = std::string("pawn-") + HueOf(color);
    }
    seats.push_back(facts);
  }
  return seats;
}

tables::TurnFacts State::Turn() const {
  // Between the start of a match and its first turn, it is being played with nobody in turn.
  if (Is != Stage::Playing || InTurn == Color::None) return {};
  return {{PlayerOf(InTurn)}, Last.Seconds};
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended) return std::nullopt;
  tables::EndFacts facts;
  for (const Color color : Winners) facts.Winners.push_back(PlayerOf(color));
  facts.Prize = Paid.PrizeOf(facts.Winners, Me, Prize.Is);
  // Whoever has won because all others left did not get there.
  if (std::ranges::all_of(Winners, [this](Color color) { return Board.Home(color) == PawnsEach; }))
    facts.Rule = {"PARCHEESI_ALL_HOME"};
  if (Board.Mode != Mode::FreeForAll) {
    facts.Result.resize(2);
    // The answer of AreRivals is the index: 0 for the nearest side, 1 for its rivals. With 4 of my
    // pawns home and 2 of my partner's, the first result is 6.
    for (const auto& [color, _] : Players) facts.Result[AreRivals(color, Nearest())].Points += Board.Home(color);
  }
  return facts;
}

Cue State::Shows(const wire::TurnChangedEvent& event) const {
  const Color color = Color(int(event.color()));
  Cue cue{.Sound = color == Mine() ? "notice" : ""};
  // Holds only before the first turn of a match: Take sets InTurn and raises Turns, and a snapshot
  // from the middle of a match has somebody in turn already.
  if (Last.Turns == 0 && Last.Moves == 0 && Board.Home(color) == 0 && InTurn == Color::None) {
    cue.Call = std::string("parcheesi-start-") + HueOf(color);
    cue.Bubbles = {{PlayerOf(color), {"PARCHEESI_START"}}};
  }
  return cue;
}
Cue State::Shows(const wire::TurnTimedOutEvent& event) const {
  if (Color(int(event.color())) != Mine()) return {};
  return {.Notice = {"PARCHEESI_TURN_TIMEOUT"}};
}
Cue State::Shows(const wire::TurnBlockedEvent& event) const {
  return {.Call = "parcheesi-blocked", .Bubbles = {{PlayerOf(Color(int(event.color()))), {"PARCHEESI_TURN_BLOCKED"}}}};
}
Cue State::Shows(const wire::DicesRolledEvent& event) const {
  return {.Call = "parcheesi-again", .Bubbles = {{PlayerOf(Color(int(event.color()))), {"PARCHEESI_ROLL_AGAIN"}}}};
}
Cue State::Shows(const wire::PawnRewardedEvent& event) const {
  // Speaks for the player in turn and not for the pawn's colour, which may be the partner's.
  return {.Bubbles = {{PlayerOf(InTurn), {"PARCHEESI_REWARD_EARNED", {std::to_string(event.reward_applied())}}}}};
}
Cue State::Shows(const wire::MatchEndedEvent& event) const {
  Cue cue{.Sound = "win"};
  // Reads the winners from the event, since the state's own list is filled only by Take.
  for (const int color : event.winners()) {
    cue.Bubbles.push_back({PlayerOf(Color(color)), {"VAV_I_WON"}});
    cue.Shining.push_back(PlayerOf(Color(color)));
  }
  return cue;
}

}  // namespace parcheesi
