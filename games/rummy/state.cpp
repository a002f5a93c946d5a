#include "rummy/state.h"

#include <algorithm>

#include "rules/cards_told.h"

namespace rummy {

using rules::CardFrom, rules::CardsFrom;

namespace {

template <class List>
bool Has(const List& list, const std::string& one) {
  return std::ranges::count(list, one) > 0;
}

}  // namespace

State::State(std::string me, const Match& match)
    : Me(std::move(me)),
      SeatCount(int(std::min(4u, match.options().max_members()))),
      Target(int(match.options().points())),
      Bet(int64_t(match.options().bet())),
      Reward(match.reward()),
      ReturnPot(match.return_pot()),
      InTurn(match.playing()),
      Left{{double(match.options().turn_time().seconds())}} {
  const auto& round = match.round();
  if (match.ended())
    Is = Stage::Ended;
  else if (match.started())
    Is = round.ended() ? Stage::Between : round.started() ? Stage::Playing : Stage::Preparing;
  for (const auto& [position, player] : match.positions()) {
    Seat seat{player};
    if (const auto part = round.players().find(player); part != round.players().end()) {
      seat.Held = part->second.hand_size();
      if (player == Me) Hand = CardsFrom(part->second.hand());
    }
    if (const auto points = match.points().find(player); points != match.points().end())
      seat.Points = int(points->second);
    seat.IsOut = Has(match.no_returners(), player);
    Places[int(position)] = seat;
  }
  Deck = round.deck_size();
  Pile = CardsFrom(round.discard_pile());
  std::reverse(Pile.begin(), Pile.end());
  SetBoard(round.board());
}

State::Seat* State::Find(const std::string& player) {
  for (auto& [_, seat] : Places)
    if (seat.Player == player) return &seat;
  return nullptr;
}
const State::Seat* State::SeatOf(const std::string& player) const { return const_cast<State*>(this)->Find(player); }

void State::SetBoard(const google::protobuf::RepeatedPtrField<Combination>& board) {
  Board.clear();
  for (const auto& meld : board) Board.push_back({meld.id(), CardsFrom(meld.cards())});
}

// As it is now, whatever it was taken for. A card below the top that nobody has told of lies face down.
void State::SetPile(size_t size, const Card& top) {
  if (Pile.size() > size) Pile.resize(size);
  Pile.insert(Pile.begin(), size - Pile.size(), {});
  if (size > 0) Pile.back() = CardFrom(top);
}

void State::Take(const PlayerJoinedEvent& event) {
  Places[int(event.position())] = {event.player_id()};
  Reward = event.reward();
}
void State::Take(const PlayerLeftEvent& event) {
  Places.erase(int(event.position()));
  Reward = event.reward();
}
void State::Take(const MatchStartedEvent& event) {
  for (auto& [_, seat] : Places) seat = {seat.Player};
  Is = Stage::Preparing;
  Reward = event.reward();
  ReturnPot = 0;
  LastRound.reset();
  Winner.clear();
}
void State::Take(const RoundPreparedEvent& event) {
  Is = Stage::Preparing;
  Deck = int(event.deck_size());
  Pile = {CardFrom(event.pile_top())};
  Hand.clear();
  Board.clear();
  InTurn.clear();
  LastRound.reset();
  for (auto& [_, seat] : Places) {
    seat.Held = 0;
    seat.IsOut = Has(event.ko_players(), seat.Player);
  }
}
void State::Take(const RoundStartedEvent&) {
  Is = Stage::Playing;
  for (auto& [_, seat] : Places) {
    if (seat.IsOut) continue;
    seat.Held = rules::rummy::HandSize;
    Deck -= rules::rummy::HandSize;
  }
}
void State::Take(const HandDealtEvent& event) { Hand = CardsFrom(event.cards()); }
void State::Take(const TurnChangedEvent& event) {
  Is = Stage::Playing;
  InTurn = event.player_id();
  Left.Is = {double(event.seconds()), Left.Is.IsPlayedForMe && InTurn != Me};
  FromPile = {};
}
void State::Take(const TurnTimedOutEvent& event) { Left.Is.IsPlayedForMe |= event.player_id() == Me; }
void State::Take(const DrawnFromDeckEvent& event) {
  Deck = int(event.deck_size());
  if (auto* seat = Find(event.player_id())) seat->Held = int(event.hand_size_());
  if (event.player_id() == Me) Hand = CardsFrom(event.hand());
}
void State::Take(const DrawnFromPileEvent& event) {
  SetPile(event.discard_pile_size(), event.pile_top());  // it may come a second time, after a snapshot
  if (auto* seat = Find(event.player_id())) seat->Held = int(event.hand_size_());
  if (event.player_id() != Me) return;
  Hand = CardsFrom(event.hand());
  FromPile = CardFrom(event.card());
}
void State::Take(const DeckRestoredEvent& event) {
  Deck = int(event.deck_size());
  Pile = {CardFrom(event.pile_top())};
}
void State::Take(const PlayPerformedEvent& event) {
  if (auto* seat = Find(event.player_id())) seat->Held -= event.play().cards_size();
  if (event.player_id() == Me) Hand = CardsFrom(event.hand());
  SetBoard(event.board());
}
void State::Take(const DiscardedEvent& event) {
  Pile.emplace_back();
  SetPile(event.discard_pile_size(), event.card());
  if (auto* seat = Find(event.player_id())) --seat->Held;
  if (event.player_id() == Me) rules::TakeOut(Hand, {CardFrom(event.card())});
  InTurn.clear();
  FromPile = {};
}
void State::Take(const RoundEndedEvent& event) {
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  FromPile = {};
  LastRound = {.Winner = event.winner(), .IsRummy = event.rummy()};
  for (const auto& [player, points] : event.round_points()) LastRound->Points[player] = int(points);
  for (auto& [_, seat] : Places) {
    if (const auto points = event.match_points().find(seat.Player); points != event.match_points().end())
      seat.Points = int(points->second);
    seat.IsOut = Has(event.ko_players(), seat.Player);
  }
}
void State::Take(const ReturnedEvent& event) {
  if (auto* seat = Find(event.player_id())) {
    seat->Points = int(event.points());
    seat->IsOut = false;
  }
  Reward = event.reward();
  ReturnPot = event.return_pot();
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  InTurn.clear();
  Winner = event.winner();
  Reward = event.reward();
  ReturnPot = event.return_pot();
}

// A round's players hold seven cards each, in their hands or laid down, and one more while somebody has drawn.
bool State::HasDrawn() const {
  return (rules::rummy::DeckSize - Deck - int(Pile.size())) % rules::rummy::HandSize == 1;
}
bool State::MayDiscard(const rules::Card& card) const {
  return IsMyTurn() && HasDrawn() && std::ranges::count(Hand, card) > 0 && (card != FromPile || Hand.size() == 1);
}
bool State::MayLay(const Cards& cards) const { return IsMyTurn() && HasDrawn() && rules::rummy::IsMeld(cards); }
bool State::MayAdd(const Cards& cards, const Meld& meld) const {
  Cards all = meld.Lies;
  all.insert(all.end(), cards.begin(), cards.end());
  return IsMyTurn() && HasDrawn() && !cards.empty() && rules::rummy::IsMeld(all);
}
const State::Meld* State::MeldFor(const Cards& cards) const {
  const auto found = std::ranges::find_if(Board, [&](const Meld& meld) { return MayAdd(cards, meld); });
  return found == Board.end() ? nullptr : &*found;
}

std::vector<int> State::Around() const {
  int first = 0;
  for (const auto& [position, seat] : Places)
    if (seat.Player == Me) first = position;
  std::vector<int> around;
  for (int i = 0; i < SeatCount; ++i) around.push_back((first + i) % SeatCount);
  return around;
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  for (const int position : Around()) {
    tables::SeatFacts facts{.Position = uint32_t(position)};
    if (const auto found = Places.find(position); found != Places.end()) {
      const Seat& seat = found->second;
      facts.Player = seat.Player;
      facts.IsOut = seat.IsOut;
      if (Is != Stage::Waiting) {
        if (Target) facts.Points = seat.Points;
        facts.PointsPicture.clear();  // they are nothing to be proud of
        facts.Of = Target;
        if (seat.Player != Me && !seat.IsOut) facts.Held = seat.Held;
      }
    }
    seats.push_back(facts);
  }
  return seats;
}

tables::TurnFacts State::Turn() const {
  if (Is != Stage::Playing || InTurn.empty()) return {};
  return {{InTurn}, Left.Is.Seconds};
}

int64_t State::Spent(const BalanceUpdatedEvent& event) const {
  return event.player_id() == Me && event.amount() < 0 ? -event.amount() : 0;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  tables::ScoreFacts facts{.Title = {"GENERIC_RESULTS"}, .Rows = {"RUMMY_THIS_ROUND"}, .After = 3};
  const bool isAnyOut = std::ranges::any_of(Places, [](const auto& place) { return place.second.IsOut; });
  if (isAnyOut) facts.Rows.push_back("RUMMY_KO");
  facts.Rows.push_back("RUMMY_TOTAL");
  for (const int position : Around()) {
    const auto found = Places.find(position);
    if (found == Places.end()) continue;
    const Seat& seat = found->second;
    const auto points = LastRound->Points.find(seat.Player);
    std::vector<std::string> values = {points == LastRound->Points.end() ? "–" : "+" + std::to_string(points->second)};
    if (isAnyOut) values.push_back(seat.IsOut ? "1" : "–");
    values.push_back(std::to_string(seat.Points));
    facts.Columns.push_back(
        {.Players = {seat.Player}, .Values = values, .IsBest = seat.Player == LastRound->Winner, .IsOut = seat.IsOut});
    if (seat.Player == Me && seat.IsOut && Is == Stage::Between && points != LastRound->Points.end())
      facts.ReturnPrice = Bet / 2;
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || Winner.empty()) return std::nullopt;
  return tables::EndFacts{.Winners = {Winner}, .Prize = Pot()};
}

tables::Cue State::Shows(const RoundPreparedEvent&) const { return {.Sound = "flip"}; }
tables::Cue State::Shows(const HandDealtEvent&) const { return {.Sound = "flip"}; }
tables::Cue State::Shows(const TurnChangedEvent& event) const {
  if (event.player_id() == InTurn) return {};  // told once more after a snapshot
  static constexpr const char* says[] = {"RUMMY_MYTURN", "RUMMY_ITSMYTURN", "RUMMY_IPLAY", "RUMMY_NOWIPLAY"};
  tables::Cue cue;
  if (event.player_id() == Me)
    cue.Sound = "notice";
  else
    cue.Bubbles = {{event.player_id(), {says[size_t(Deck) % 4]}}};
  return cue;
}
tables::Cue State::Shows(const RoundEndedEvent& event) const {
  return {.Sound = event.rummy() ? "fanfare" : "peg", .Bubbles = {{event.winner(), {"RUMMY_WIN"}}}};
}

}  // namespace rummy
