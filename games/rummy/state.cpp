/*
 * Keeps one player's view of a rummy match. The constructor fills it from a snapshot, the Take
 * overloads change it event by event, and the const methods answer from the same fields for the
 * table and its controls. Remembers holds what only events tell; while a part of it is empty, the
 * answers come from counting cards or from our own rules. Shows for a changed turn compares the
 * event with InTurn, so it has to be asked before Take gets that event.
 */
#include "rummy/state.h"

#include <algorithm>
#include <cmath>

#include "rules/cards_told.h"
#include "tables/frame/sums.h"

namespace rummy {

using rules::CardFrom, rules::CardsFrom;

namespace {

template <class List>
bool Has(const List& list, const std::string& one) {
  return std::ranges::count(list, one) > 0;
}

}  // namespace

// Remembers stays at its defaults here, so after a snapshot HasDrawn counts cards and Melds and
// PlayWith use our own rules until an event fills it.
State::State(std::string me, const Match& match)
    : Me(std::move(me)),
      SeatCount(int(std::min(4u, match.options().max_members()))),
      Target(int(match.options().points())),
      Bet(int64_t(match.options().bet())),
      Reward(match.reward()),
      ReturnPot(match.return_pot()),
      InTurn(match.playing()),
      Left{{std::floor(0.7 * double(match.options().turn_time().seconds()))}} {  // until the portal tells what is left
  const auto& round = match.round();
  bool isDealt = false;
  for (const auto& [position, player] : match.positions()) {
    Seat seat{player};
    // A player whom the round doesn't list keeps a hand of 0.
    if (const auto part = round.players().find(player); part != round.players().end()) {
      seat.Held = part->second.hand_size();
      if (player == Me) Hand = CardsFrom(part->second.hand());
    }
    if (const auto points = match.points().find(player); points != match.points().end())
      seat.Points = int(points->second);
    seat.IsOut = Has(match.no_returners(), player);
    isDealt |= seat.Held > 0;
    Places[int(position)] = seat;
  }
  // The order decides: an ended match comes first, then a name in turn outweighs what the round
  // says of itself. Without a name, cards in any hand mean that play is on. A match neither
  // started nor ended stays Waiting.
  if (match.ended())
    Is = Stage::Ended;
  else if (match.started())
    Is = !InTurn.empty() ? Stage::Playing
         : round.ended() ? Stage::Between
         : isDealt       ? Stage::Playing
                         : Stage::Preparing;
  Deck = round.deck_size();
  Pile = CardsFrom(round.discard_pile());
  // The snapshot lists the top card first, but Pile keeps it last.
  std::reverse(Pile.begin(), Pile.end());
  SetBoard(round.board());
}

// Null if the player has no seat, so callers test the result before using it.
State::Seat* State::Find(const std::string& player) {
  for (auto& [_, seat] : Places)
    if (seat.Player == player) return &seat;
  return nullptr;
}
const State::Seat* State::SeatOf(const std::string& player) const { return const_cast<State*>(this)->Find(player); }

// Replaces the whole board, so a pointer to one of its melds must not be kept across this call.
void State::SetBoard(const google::protobuf::RepeatedPtrField<Combination>& board) {
  Board.clear();
  for (const auto& meld : board) Board.push_back({meld.id(), rules::rummy::Laid(CardsFrom(meld.cards()))});
}

// Offers is set even when the event brings no plays: an empty list means that nothing is offered,
// while no list means that nobody has told.
template <class Event>
void State::Hold(const Event& event, const google::protobuf::RepeatedPtrField<Card>& hand) {
  Hand = CardsFrom(hand);
  Remembers.Is.Offers = {event.plays().begin(), event.plays().end()};
}

// As it is now, whatever it was taken for. A card below the top that nobody has told of lies face down.
void State::SetPile(size_t size, const Card& top) {
  // Cutting first keeps the subtraction below from going under zero. Blank cards then go in at the
  // bottom: with 2 known and 5 told, 3 blanks lie under them.
  if (Pile.size() > size) Pile.resize(size);
  Pile.insert(Pile.begin(), size - Pile.size(), {});
  if (size > 0) Pile.back() = CardFrom(top);
}

void State::Take(const PlayerJoinedEvent& event) {
  Places[int(event.position())] = {event.player_id()};
  Reward = event.reward();
}
void State::Take(const PlayerLeftEvent& event) {
  if (Is == Stage::Ended) return;  // who has won is still seen
  Places.erase(int(event.position()));
  Reward = event.reward();
}
void State::Take(const MatchStartedEvent& event) {
  // Only the name survives; cards, points and being out start afresh.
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
  // This also puts Dealt back to the usual hand size, so it has to come before the event's own
  // number, where 0 counts as not told.
  Remembers.Is = {};
  if (event.cards_in_hand()) Remembers.Is.Dealt = int(event.cards_in_hand());
  Hand.clear();
  Board.clear();
  InTurn.clear();
  LastRound.reset();
  Left.Is.IsPlayedForMe = false;
  for (auto& [_, seat] : Places) {
    seat.Held = 0;
    seat.IsOut = Has(event.ko_players(), seat.Player);
  }
}
void State::Take(const RoundStartedEvent&) {
  Is = Stage::Playing;
  for (auto& [_, seat] : Places) {
    if (seat.IsOut) continue;
    seat.Held = Remembers.Is.Dealt;
    // The deck was told before the deal: 90 cards with two players at 9 each leave 72.
    Deck -= Remembers.Is.Dealt;
  }
}
void State::Take(const HandDealtEvent& event) { Hold(event, event.cards()); }
void State::Take(const TurnChangedEvent& event) {
  Is = Stage::Playing;
  // Telling the same turn again must not forget that its player has drawn, or drawing would be
  // allowed twice.
  if (InTurn != event.player_id()) {  // else it only tells the time again
    Remembers.Is.HasDrawn = false;
    FromPile = {};
  }
  InTurn = event.player_id();
  // InTurn is already the new player here. The mark outlasts the turns of others and goes when
  // mine comes.
  Left.Is = {double(event.seconds()), Left.Is.IsPlayedForMe && InTurn != Me};
}
void State::Take(const TurnTimedOutEvent& event) { Left.Is.IsPlayedForMe |= event.player_id() == Me; }
void State::Take(const DrawnFromDeckEvent& event) {
  Deck = int(event.deck_size());
  Remembers.Is.HasDrawn = true;
  if (auto* seat = Find(event.player_id())) seat->Held = int(event.hand_size_());
  if (event.player_id() == Me) Hold(event, event.hand());
  SetBoard(event.board());
}
void State::Take(const DrawnFromPileEvent& event) {
  SetPile(event.discard_pile_size(), event.pile_top());  // it may come a second time, after a snapshot
  Remembers.Is.HasDrawn = true;
  if (auto* seat = Find(event.player_id())) seat->Held = int(event.hand_size_());
  SetBoard(event.board());
  if (event.player_id() != Me) return;
  Hold(event, event.hand());
  FromPile = CardFrom(event.card());
}
void State::Take(const DeckRestoredEvent& event) {
  Deck = int(event.deck_size());
  Pile = {CardFrom(event.pile_top())};
}
void State::Take(const PlayPerformedEvent& event) {
  // Unlike a draw, which tells the new count, this subtracts only the cards laid now, not the
  // whole meld.
  if (auto* seat = Find(event.player_id())) seat->Held -= event.play().cards_size();
  if (event.player_id() == Me) Hold(event, event.hand());
  SetBoard(event.board());
}
void State::Take(const DiscardedEvent& event) {
  // Makes room for the new top. Without it SetPile would write over the old top and add a blank at
  // the bottom instead.
  Pile.emplace_back();
  SetPile(event.discard_pile_size(), event.card());
  if (auto* seat = Find(event.player_id())) --seat->Held;
  if (event.player_id() == Me) rules::TakeOut(Hand, {CardFrom(event.card())});
  // With nobody in turn, the next turn event counts as a new turn even for the same player, and so
  // resets the draw.
  InTurn.clear();
  FromPile = {};
}
void State::Take(const RoundEndedEvent& event) {
  // The end of the match may have been told already, and it stays.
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
  // Without this entry Scores no longer names a price for returning.
  if (LastRound) LastRound->Points.erase(event.player_id());
  Reward = event.reward();
  ReturnPot = event.return_pot();
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  InTurn.clear();
  FromPile = {};
  Winner = event.winner();
  Reward = event.reward();
  ReturnPot = event.return_pot();
}

// Those who play a round have as many cards each, in their hands or laid down, and one more while somebody has drawn.
bool State::HasDrawn() const {
  // What events told goes before the count below. There, two players with 5 and 3 cards and 3 on
  // the board make 11, and 11 % 2 is 1: somebody has drawn.
  if (Remembers.Is.HasDrawn) return *Remembers.Is.HasDrawn;
  int cards = 0, players = 0;
  for (const auto& [_, seat] : Places) {
    cards += seat.Held;
    players += seat.Held > 0;
  }
  for (const auto& meld : Board) cards += int(meld.Lies.size());
  return players > 0 && cards % players == 1;
}

std::vector<Cards> State::Melds() const {
  if (!Remembers.Is.Offers) return rules::rummy::MeldsIn(Hand);
  std::vector<Cards> melds;
  for (const auto& offered : *Remembers.Is.Offers) {
    Cards rest = Hand;
    // One or two cards can only go onto a meld, so they are no meld of the hand. Offers may be
    // older than the hand, since a discard doesn't renew them, so each is tried on a copy of it.
    if (offered.cards_size() > 2 && rules::TakeOut(rest, CardsFrom(offered.cards())))
      melds.push_back(CardsFrom(offered.cards()));
  }
  return melds;
}

// The cards are the new ones alone, the total is the meld's followed by them. Without a meld the
// id stays empty, which stands for a new one.
Play State::PlayOf(const Cards& cards, const Meld* onto) {
  Play play;
  if (onto) {
    play.set_combination_id(onto->Id);
    Put(onto->Lies, play.mutable_total());
  }
  Put(cards, play.mutable_total());
  Put(cards, play.mutable_cards());
  return play;
}

std::optional<Play> State::PlayWith(const Cards& cards, const Meld* onto) const {
  if (cards.empty()) return std::nullopt;
  if (Remembers.Is.Offers)
    for (Play offered : *Remembers.Is.Offers) {
      const std::string& id = offered.combination_id();
      // The order of the cards doesn't matter for the match, but the offer goes back in its own
      // order. If a meld is meant, offers for others are passed over.
      if (!std::ranges::is_permutation(CardsFrom(offered.cards()), cards) || (onto && id != onto->Id)) continue;
      const auto meld = std::ranges::find(Board, id, &Meld::Id);
      // Only a missing total is filled in, and on a copy, so the remembered offer stays as it
      // came.
      if (offered.total().empty())
        *offered.mutable_total() = PlayOf(CardsFrom(offered.cards()), meld == Board.end() ? nullptr : &*meld).total();
      return offered;
    }
  // By our own rules a new meld goes before adding to the board, where the first meld that fits is
  // taken.
  if (!onto && rules::rummy::IsMeld(cards)) return PlayOf(cards, nullptr);
  for (const auto& meld : Board) {
    Cards all = meld.Lies;
    all.insert(all.end(), cards.begin(), cards.end());
    if ((!onto || onto->Id == meld.Id) && rules::rummy::IsMeld(all)) return PlayOf(cards, &meld);
  }
  return std::nullopt;
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  for (const int position : Around()) {
    tables::SeatFacts facts{.Position = uint32_t(position)};
    // An empty place still gets its entry, with nothing but the position.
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
  // A balance change of -50 for me is 50 spent; gains and other players' changes are 0.
  return event.player_id() == Me && event.amount() < 0 ? -event.amount() : 0;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  tables::ScoreFacts facts{.Title = {"GENERIC_RESULTS"}, .Rows = tables::SumRows, .After = 3};
  for (const int position : Around()) {
    const auto found = Places.find(position);
    if (found == Places.end()) continue;
    const Seat& seat = found->second;
    facts.Columns.push_back({.Players = {seat.Player},
                             .Values = tables::SumOf(LastRound->Points, seat.Player, seat.Points),
                             .IsBest = seat.Player == LastRound->Winner,
                             .IsOut = seat.IsOut});
    // Only a player who is out, between rounds and still listed in the last round sees the price.
    // It is half the bet, rounded down: 25 gives 12.
    if (seat.Player == Me && seat.IsOut && Is == Stage::Between && LastRound->Points.contains(Me))
      facts.ReturnPrice = Bet / 2;
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || Winner.empty()) return std::nullopt;
  tables::EndFacts facts{.Winners = {Winner}, .Prize = Pot()};
  if (Target) facts.Rule = {"RUMMY_LAST_IN"};
  return facts;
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
  // The deck picks the phrase, so it varies without chance: 71 % 4 is 3, the last one. The
  // unsigned cast keeps the index within the four.
  return cue;
}
tables::Cue State::Shows(const RoundEndedEvent& event) const {
  return {.Sound = event.rummy() ? "fanfare" : "peg", .Bubbles = {{event.winner(), {"RUMMY_WIN"}}}};
}

}  // namespace rummy
