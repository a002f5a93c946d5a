#include "buraco/state.h"

#include <QtCore/QRandomGenerator>
#include <algorithm>

namespace buraco {

using rules::buraco::ReadAll, rules::buraco::SideOf;

namespace {

bool HasHappened(const google::protobuf::Timestamp& time) { return time.seconds() > 0; }

// One is as good as another.
const char* OneOf(std::initializer_list<const char*> all) {
  return all.begin()[QRandomGenerator::global()->bounded(int(all.size()))];
}
const char* CardSound() { return OneOf({"buraco-card1", "buraco-card2"}); }

}  // namespace

State::State(std::string me, const Match& match, const tables::Sitting& sitting)
    : Me(std::move(me)), Chips(match.reward()), InTurn(match.turn()) {
  Remembers.Match = match.id();
  for (const auto& [position, player] : sitting)
    if (position < Places.size()) Places[position] = {player};
  SetTeams(match);
  if (!HasHappened(match.started_at()) || !match.has_round()) return;
  Remembers.Offers = {match.plays().begin(), match.plays().end()};
  const auto& round = match.round();
  Is = HasHappened(round.ended_at()) ? Stage::Between : Stage::Playing;
  int held = 0;  // also by who has left since
  Pile = ReadAll(round.pot());
  if (!Pile.empty() && round.has_pot_last_card()) Pile.back() = rules::buraco::Read(round.pot_last_card());
  // Whoever has cards there tells whose side it is.
  const auto sideOf = [&](const Team& team) {
    for (const auto& [player, _] : team.hands())
      if (const auto* seat = Find(player)) return SideOf(int(seat - Places.data()), SeatCount());
    return 1 - MySide();
  };
  for (const auto& team : round.teams()) {
    if (team.hands().contains(InTurn)) HasDrawn = team.has_drawn();  // the rivals' is of their last turn
    for (const auto& [player, hand] : team.hands()) {
      held += hand.cards_size();
      if (auto* seat = Find(player)) seat->Held = hand.cards_size();
      if (player == Me) SetHand(hand.cards());
    }
    auto& melds = Melds[size_t(sideOf(team))];
    for (const auto& [_, meld] : team.combinations()) {
      melds.push_back(Read(meld));
    }
    std::ranges::sort(melds, {}, &Meld::Id);  // they are numbered as they were laid
  }
  for (const auto& stock : round.stocks()) {
    DeadHands += !stock.consumed();
    if (auto* seat = Find(stock.consumer())) seat->HasDeadHand = true;
  }
  Deck = round.deck_size();
  if (Deck > 0) return;
  // It is empty, or was not told: then it holds what lies nowhere else.
  Deck = int(rules::buraco::Deck().size()) - DeadHands * rules::buraco::HandSize - int(Pile.size()) - held;
  for (const auto& side : Melds)
    for (const auto& meld : side) Deck -= int(meld.Lies.size());
}

bool State::operator==(const State& other) const {
  return Me == other.Me && Is == other.Is && Places == other.Places && Chips == other.Chips && InTurn == other.InTurn &&
         HasDrawn == other.HasDrawn && Deck == other.Deck && DeadHands == other.DeadHands && Hand == other.Hand &&
         Pile == other.Pile && Melds == other.Melds && Totals == other.Totals && LastRound == other.LastRound &&
         Winner == other.Winner;
}

void State::Take(const MatchDescriptor& record) {
  Rules = record.options();
  Remembers.Seconds = Rules.turn_time() / 2;  // until the portal tells how much is left
}
void State::Keep(const State& before) {
  if (Is != Stage::Waiting && before.Remembers.Match == Remembers.Match) Totals = before.Totals;
}

State::Seat* State::Find(const std::string& player) {
  const auto found = std::ranges::find(Places, player, &Seat::Player);
  return player.empty() || found == Places.end() ? nullptr : &*found;
}

// What it is, its cards say; what it counts, the portal.
Meld State::Read(const Combination& told) {
  Remembers.Worth[told.id()] = {int(told.points()), told.state()};
  const Cards cards = ReadAll(told.cards());
  Meld meld = rules::buraco::MeldOf(cards, true).value_or(Meld());
  meld.Id = told.id();
  meld.Lies = cards;
  return meld;
}

void State::Take(const TableJoinedEvent& event) {
  const size_t position = event.player().position();
  if (Is == Stage::Waiting && position < Places.size()) Places[position] = {event.player().id()};
}
void State::Take(const TableLeftEvent& event) {
  if (Is == Stage::Ended) return;  // who has won is still seen
  if (auto* seat = Find(event.player_id())) *seat = {};
}
void State::Take(const MatchStartedEvent& event) {
  Chips = event.reward();
  Remembers.Match = event.match_id();
  Totals = {};
  LastRound.reset();
  Winner.reset();
}
void State::Take(const RoundStartedEvent&) {
  Is = Stage::Playing;
  for (auto& seat : Places) seat = {seat.Player};
  InTurn.clear();
  HasDrawn = false;
  Hand.clear();
  Pile.clear();
  Melds = {};
  Deck = int(rules::buraco::Deck().size()) - rules::buraco::DeadHands * rules::buraco::HandSize;
  DeadHands = rules::buraco::DeadHands;
  Remembers = {.Match = Remembers.Match};
  Paid = {};
}
void State::Take(const HandDealtEvent& event) {
  if (auto* seat = Find(event.player_id())) seat->Held = event.hand_size();
  if (event.from_stock())
    --DeadHands;
  else
    Deck -= event.hand_size();
  Remembers.DrawnFrom = event.from_stock() ? Memory::Source::DeadHand : Memory::Source::Deck;
  if (event.player_id() == Me) Hold(event);
}
void State::Take(const TurnChangedEvent& event) {
  if (InTurn != event.player_id()) {  // else it only tells the time again
    Remembers.Before = InTurn;
    HasDrawn = false;
  }
  InTurn = event.player_id();
  Remembers.Seconds = double(event.duration().seconds());
  Remembers.Taken.reset();
}
void State::Take(const DeckCardDrawnEvent& event) {
  if (auto* seat = Find(event.player_id())) ++seat->Held;
  Deck = int(event.deck_size());
  HasDrawn = true;
  Remembers.DrawnFrom = Memory::Source::Deck;
  if (event.player_id() == Me) Hold(event);
}
void State::Take(const PotDrawnEvent& event) {
  if (auto* seat = Find(event.player_id())) seat->Held += event.cards_size();
  Pile.clear();
  HasDrawn = true;
  Remembers.DrawnFrom = Memory::Source::Pile;
  if (event.player_id() != Me) return;
  Hold(event);
  if (!Hand.empty()) Remembers.Taken = Hand.back();
}
void State::Take(const PlayPerformedEvent& event) {
  auto* seat = Find(event.player_id());
  if (!seat || !event.has_combination()) return;
  seat->Held = int(event.hand_remaining_size());
  if (event.player_id() == Me) Hold(event);
  auto& melds = Melds[size_t(SideOf(int(seat - Places.data()), SeatCount()))];
  const Meld meld = Read(event.combination());
  const auto found = std::ranges::find(melds, meld.Id, &Meld::Id);
  if (found == melds.end())
    melds.push_back(meld);
  else
    *found = meld;
  Remembers.Actor = Remembers.LaidBy[meld.Id] = event.player_id();
  Remembers.Taken.reset();
}
void State::Take(const DiscardedEvent& event) {
  const auto card = rules::buraco::Read(event.card());
  if (auto* seat = Find(event.player_id())) --seat->Held;
  if (event.player_id() == Me) rules::TakeOut(Hand, {card});
  Pile.push_back(card);
  Remembers.Actor = event.player_id();
}
void State::Take(const StockConsumedEvent& event) {
  // Its cards are dealt next.
  if (auto* seat = Find(event.destination_player_id())) seat->HasDeadHand = true;
}
void State::Take(const StockConsumedByDeckEvent&) {
  Deck = rules::buraco::HandSize;
  --DeadHands;
}
void State::Take(const RoundSummarizedEvent& event) {
  Totals = BySide(event.team_1_match_score(), event.team_2_match_score());
  LastRound = {BySide(event.team_1_round_score(), event.team_2_round_score()),
               BySide(event.team_1_close_points(), event.team_2_close_points()),
               BySide(event.team_1_hand_penalty(), event.team_2_hand_penalty())};
}
void State::Take(const RoundEndedEvent&) {
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  HasDrawn = false;
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  InTurn.clear();
  HasDrawn = false;
  Totals = BySide(event.points_one(), event.points_two());
  Winner = WinnerOf(event);
  Remembers.Winners = PlayersOf(*Winner);
}

// ---- What I may do

bool State::HasTakenDeadHand() const {
  bool hasTaken = false;
  for (int position = 0; position < SeatCount(); ++position)
    hasTaken |= SideOf(position, SeatCount()) == MySide() && Places[size_t(position)].HasDeadHand;
  return hasTaken;
}
rules::buraco::Board State::Board() const {
  return {Melds[size_t(MySide())], !HasTakenDeadHand() && DeadHands > 0, Mode()};
}
Card State::AsSent(const rules::Card& card) const {
  if (const auto sent = Remembers.Sent.find(card); sent != Remembers.Sent.end()) return sent->second;
  buraco::Card made;
  rules::buraco::Write(card, &made);
  return made;
}
bool State::MayTakePile() const {
  if (!MayDraw() || Pile.empty()) return false;
  return !rules::buraco::IsClosed(Mode()) || rules::buraco::Fits(Pile.back(), Hand, Board());
}
State::Memory::Count State::Counts(const Meld& meld) const {
  const auto told = Remembers.Worth.find(meld.Id);
  return told == Remembers.Worth.end() ? Memory::Count() : told->second;
}
int State::OnBoard(int side) const {
  int points = 0;
  for (const auto& meld : Melds[size_t(side)]) points += Counts(meld).Points;
  return points;
}
std::optional<Play> State::PlayWith(const Cards& cards, const std::string& onto) const {
  const auto isSame = [&](Cards some) { return std::ranges::is_permutation(some, cards); };
  std::vector<Play> plays;
  for (const auto& offered : Remembers.Offers)
    if (isSame(ReadAll(offered.play()))) plays.push_back(offered);
  const auto board = Board();
  for (int meld = -1; meld < int(board.Melds.size()); ++meld) {
    if (!board.Lay(cards, meld, Hand.size())) continue;
    auto& known = plays.emplace_back();
    for (const auto& card : cards) *known.add_play() = AsSent(card);
    if (meld >= 0) known.mutable_combination()->set_id(board.Melds[size_t(meld)].Id);
  }
  if (plays.empty()) return std::nullopt;
  const auto meant = std::ranges::find(plays, onto, [](const Play& play) { return play.combination().id(); });
  return onto.empty() || meant == plays.end() ? plays.front() : *meant;
}

// ---- Who sits where

int State::SeatCount() const {
  if (Rules.team_size() > 0) return Rules.team_size() > 1 ? 4 : 2;
  return Places[2].Player.empty() && Places[3].Player.empty() ? 2 : 4;
}
std::vector<int> State::Around() const {
  auto order = rules::buraco::TurnOrder(SeatCount() == 2 ? 2 : 4);
  const auto me = std::ranges::find_if(order, [this](int position) {
    return position < SeatCount() && !Me.empty() && Places[size_t(position)].Player == Me;
  });
  if (me != order.end()) std::rotate(order.begin(), me, order.end());
  return order;
}
int State::MySide() const { return SideOf(Around().front(), SeatCount()); }
int State::SideOfTeam(int team) const {
  const int side = SideOf(m_known.Position, SeatCount());
  return team == m_known.Team ? side : 1 - side;
}
std::vector<std::string> State::PlayersOf(int side) const {
  std::vector<std::string> players;
  for (int position = 0; position < SeatCount(); ++position)
    if (SideOf(position, SeatCount()) == side && !Places[size_t(position)].Player.empty())
      players.push_back(Places[size_t(position)].Player);
  std::ranges::stable_partition(players, [this](const std::string& player) { return player == Me; });
  return players;
}
int State::SeatAt(const std::string& player) const {
  const auto around = Around();
  for (size_t seat = 0; seat < around.size() && !player.empty(); ++seat)
    if (around[seat] < SeatCount() && Places[size_t(around[seat])].Player == player) return int(seat);
  return 0;
}

// ---- For the frame

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  for (const int position : Around()) {
    if (position >= SeatCount()) continue;
    const Seat& seat = Places[size_t(position)];
    tables::SeatFacts facts{.Player = seat.Player, .Position = uint32_t(position)};
    facts.Side = SideOf(position, SeatCount()) == MySide() ? tables::Side::Ally : tables::Side::Rival;
    if (Is != Stage::Waiting && !seat.Player.empty()) {
      if (seat.Player != Me) facts.Held = seat.Held;
      if (seat.HasDeadHand) facts.Mark = "card-back";
    }
    seats.push_back(facts);
  }
  return seats;
}
tables::TurnFacts State::Turn() const {
  if (Is != Stage::Playing || InTurn.empty()) return {};
  return {{InTurn}, Remembers.Seconds};
}
std::vector<tables::SideFacts> State::Sides() const {
  if (Is == Stage::Waiting) return {};
  std::vector<tables::SideFacts> sides;
  for (const int side : {MySide(), 1 - MySide()}) {
    const int64_t points = Totals[size_t(side)] + (Is == Stage::Playing ? OnBoard(side) : 0);
    sides.push_back({PlayersOf(side), points, int64_t(Rules.points())});
  }
  return sides;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound || (Is != Stage::Between && Is != Stage::Ended)) return std::nullopt;
  tables::ScoreFacts facts{.Title = {"GENERIC_RESULTS"},
                           .Rows = {"BURACO_ROUND", "BURACO_CLOSE", "BURACO_HAND"},
                           .After = 2,
                           .Seconds = 7.5};
  const bool addsUp = Rules.points() > 0;  // over several rounds
  if (addsUp) facts.Rows.push_back("SCORES_BEFORE");
  facts.Rows.push_back("BURACO_TOTAL");
  for (const int side : {MySide(), 1 - MySide()}) {
    std::vector<std::string> values;
    int before = Totals[size_t(side)];
    for (const auto& points : {LastRound->Melds, LastRound->Closing, LastRound->Left}) {
      values.push_back(std::to_string(points[size_t(side)]));
      before -= points[size_t(side)];
    }
    if (addsUp) values.push_back(std::to_string(before));
    values.push_back(std::to_string(Totals[size_t(side)]));
    facts.Columns.push_back(
        {.Players = PlayersOf(side), .Values = values, .IsBest = Totals[size_t(side)] > Totals[size_t(1 - side)]});
  }
  return facts;
}
std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || !Winner) return std::nullopt;
  return tables::EndFacts{.Winners = Remembers.Winners,
                          .Prize = Paid.PrizeOf(Remembers.Winners, Me, Chips / std::max(1, SeatCount() / 2)),
                          .Result = Sides()};
}

tables::Cue State::Shows(const HandDealtEvent& event) const {
  return {.Sound = event.from_stock() || event.player_id() == Me ? "buraco-deal" : ""};
}
tables::Cue State::Shows(const TurnChangedEvent& event) const {
  if (event.player_id() == Me) return {.Sound = "buraco-turn"};
  if (QRandomGenerator::global()->bounded(3) > 0) return {};  // not every time
  return {.Sound = "buraco-bubble",
          .Bubbles = {
              {event.player_id(), {OneOf({"BURACO_MYTURN", "BURACO_ITSMYTURN", "BURACO_IPLAY", "BURACO_NOWIPLAY"})}}}};
}
tables::Cue State::Shows(const TurnTimedOutEvent&) const {
  if (Remembers.Before != Me) return {};
  return {.Notice = {"TABLE_AUTOPLAY"}};
}
tables::Cue State::Shows(const DeckCardDrawnEvent&) const { return {.Sound = CardSound()}; }
tables::Cue State::Shows(const PotDrawnEvent& event) const {
  if (event.player_id() == Me) return {.Sound = CardSound()};
  return {.Sound = CardSound(), .Bubbles = {{event.player_id(), {"BURACO_TAKES_PILE"}}}};
}
tables::Cue State::Shows(const PlayPerformedEvent&) const { return {.Sound = CardSound()}; }
tables::Cue State::Shows(const DiscardedEvent&) const { return {.Sound = CardSound()}; }
tables::Cue State::Shows(const StockConsumedEvent& event) const {
  return {.Sound = "buraco-bubble", .Bubbles = {{event.destination_player_id(), {"BURACO_TAKES_DEAD_HAND"}}}};
}
tables::Cue State::Shows(const RoundSummarizedEvent& event) const {
  if (Remembers.Actor.empty()) return {};  // it is only told again
  if (event.team_1_close_points() == 0 && event.team_2_close_points() == 0) return {.Notice = {"BURACO_NO_CARDS"}};
  return {.Sound = "buraco-closing", .Bubbles = {{Remembers.Actor, {"BURACO_CLOSING"}}}};
}
tables::Cue State::Shows(const MatchEndedEvent& event) const {
  if (Is == Stage::Ended) return {};  // it is only told again
  return {.Sound = "buraco-burst", .Shining = PlayersOf(WinnerOf(event))};
}

}  // namespace buraco
