/*
 * Keeps what one player knows of a match and answers what may be done. The constructor builds it
 * from a snapshot, and a Take for each pushed event carries it on from Waiting through Playing,
 * Closing and Between to Ended. Places holds the seats, while Seen gathers what was learned in the
 * current round and is emptied when the next begins. The remaining methods change nothing: they
 * derive moves, clocks, scores and cues from these fields, with the portal's word going before our
 * own rules.
 */
#include "chinchon/state.h"

#include <algorithm>
#include <utility>

#include "rules/cards_told.h"
#include "tables/frame/sums.h"

namespace chinchon {

using rules::CardFrom, rules::CardsFrom;

State::State(std::string me, const Match& match, const tables::Sitting& sitting)
    : Me(std::move(me)),
      SeatCount(int(std::min(4u, match.options().players()))),
      Playing(match.options().mode()),
      Pack(match.options().cards_mode() > CARDS_MODE_FORTY ? rules::chinchon::Pack::Full
                                                           : rules::chinchon::Pack::Forty),
      Limit(int(match.options().points_limit())),
      Bet(int64_t(match.options().bet())),
      Chips(int64_t(match.pot())),
      InTurn(match.playing()),
      Left{double(match.turn_remaining().seconds())},
      Deck(int(match.board().deck_cards())),
      PileCount(int(match.board().discarded_cards())),
      PileTop(CardFrom(match.board().top_discarded_card())),
      Closer(match.round().closer_player()),
      ClosedWith(CardFrom(match.round().closer_card())) {
  // Who sits where comes from the table, not from the match, whose order of players means nothing.
  // Someone in the match without a seat is skipped below, though my hand is taken before that
  // check.
  for (const auto& [position, player] : sitting) Places[int(position)] = {player};
  for (const auto& player : match.players()) {
    if (player.id() == Me) Hand = CardsFrom(player.cards());
    auto* found = Find(player.id());
    if (!found) continue;
    Seat& seat = *found;
    seat.Held = player.cards_size();
    if (const auto points = match.points().find(player.id()); points != match.points().end())
      seat.Points = points->second;
    seat.IsOut = player.state() == PLAYER_STATE_GAME_OVER || player.state() == PLAYER_STATE_WAITING_TO_RETURN;
    seat.MayReturn = player.state() == PLAYER_STATE_WAITING_TO_RETURN;
  }
  // A snapshot shows just the top card, so the known pile may be shorter than PileCount.
  if (PileTop) Seen.Pile = {PileTop};
  for (const auto& [player, plays] : match.plays_shown()) {
    Showing = player;
    SetMelds(plays.plays());
  }
  // A match that has not started stays in the waiting stage, where players may still take seats.
  if (match.started_at().seconds() < 1) return;
  // An ended round goes before a closer, as the snapshot may still name who closed it.
  Is = match.round().ended_at().seconds() > 0 ? Stage::Between : Closer.empty() ? Stage::Playing : Stage::Closing;
}

// The pointer leads into Places, so changes through it change the seat. It is null for whoever has
// no seat, which each caller must check.
State::Seat* State::Find(const std::string& player) {
  for (auto& [_, seat] : Places)
    if (seat.Player == player) return &seat;
  return nullptr;
}
const State::Seat* State::SeatOf(const std::string& player) const { return const_cast<State*>(this)->Find(player); }

void State::SetMelds(const google::protobuf::RepeatedPtrField<Play>& plays) {
  Melds.clear();
  for (const auto& play : plays) Melds.push_back({play.id(), CardsFrom(play.cards())});
}

// Remembers who laid a card openly. It is then no longer one that somebody took from the pile and
// holds.
void State::Lay(const rules::Card& card, const std::string& player) {
  Seen.By[card] = player;
  Seen.Taken.erase(card);
}

void State::Take(const TableJoinedEvent& event) {
  if (Is == Stage::Waiting) Places[int(event.player().position())] = {event.player().id()};
}
void State::Take(const TableLeftEvent& event) {
  if (Is == Stage::Ended) return;  // who has won is still seen
  std::erase_if(Places, [&](const auto& one) { return one.second.Player == event.player_id(); });
}
// Leaving a running match puts the player out but keeps the seat and its points; the seat itself
// goes with TableLeftEvent.
void State::Take(const LeftEvent& event) {
  Chips = int64_t(event.pot());
  if (auto* seat = Find(event.player_id()); seat && Is != Stage::Waiting) {
    seat->IsOut = true;
    seat->MayReturn = false;
  }
}
void State::Take(const MatchStartedEvent& event) {
  // Only the name survives; points and the marks for being out go back to their defaults for the
  // new match.
  for (auto& [_, seat] : Places) seat = {seat.Player};
  Chips = int64_t(event.pot());
  Winner.clear();
  Paid = {};
}
void State::Take(const RoundStartedEvent&) {
  Is = Stage::Playing;
  for (auto& [_, seat] : Places) {
    seat.Held = 0;
    seat.MayReturn = false;
  }
  InTurn.clear();
  Hand.clear();
  Melds.clear();
  Closer.clear();
  Showing.clear();
  ClosedWith = PileTop = {};
  PileCount = 0;
  // Counts from the full deck: each dealt card takes one away, until BoardSetUpEvent brings the
  // portal's own number.
  Deck = int(rules::chinchon::Deck().size());
  LastRound.reset();
  Seen = {};
}
void State::Take(const CardDealtEvent& event) {
  if (auto* seat = Find(event.player_id())) ++seat->Held;
  --Deck;
  if (event.player_id() == Me) Hand.push_back(CardFrom(event.card()));
}
void State::Take(const BoardSetUpEvent& event) {
  Deck = int(event.deck_cards());
  PileCount = 1;
  PileTop = CardFrom(event.top_discarded());
  Seen.Pile = {PileTop};
}
void State::Take(const TurnChangedEvent& event) {
  InTurn = event.player_id();
  Left = {double(event.turn().seconds())};
  // What the portal said about closing belongs to one turn. Reset means "not told", which differs
  // from a told no: then our own rules decide.
  Seen.Drawn = Seen.Closing = {};
  Seen.MayClose.reset();
  if (InTurn == Me) Seen.IsPlayedForMe = false;
}
// Serves both ways of drawing, and only my own, since the others' cards are not shown. The event
// carries the whole hand, so it replaces mine and the new card isn't added separately.
template <class Event>
void State::Draw(const Event& event) {
  if (event.player_id() != Me) return;
  Hand = CardsFrom(event.hand());
  Seen.Drawn = CardFrom(event.card());
  Seen.MayClose = event.allow_to_close();
  Seen.Closing = CardFrom(event.closing_card());
}
void State::Take(const DeckCardTookEvent& event) {
  if (auto* seat = Find(event.player_id())) ++seat->Held;
  Deck = int(event.deck_cards());
  // When the pile has gone back into the deck, the count drops. The oldest known cards are removed
  // from the front until it matches: of five with a count of 1, the top one stays.
  PileCount = int(event.discarded_cards());
  while (Seen.Pile.size() > size_t(PileCount)) Seen.Pile.erase(Seen.Pile.begin());  // they are in the deck again
  Draw(event);
}
void State::Take(const DiscardedCardTookEvent& event) {
  if (auto* seat = Find(event.player_id())) ++seat->Held;
  PileCount = int(event.discarded_cards());
  PileTop = CardFrom(event.top_discarded());
  if (!Seen.Pile.empty()) Seen.Pile.pop_back();
  // After coming back only one card of the pile was known. Once that is taken, the portal's new
  // top card takes its place.
  if (Seen.Pile.empty() && PileTop) Seen.Pile = {PileTop};
  Seen.Taken[CardFrom(event.card())] = event.player_id();
  Draw(event);
}
void State::Take(const CardDiscardedEvent& event) {
  if (auto* seat = Find(event.player_id())) --seat->Held;
  PileCount = int(event.discarded_cards());
  PileTop = CardFrom(event.card());
  Seen.Pile.push_back(PileTop);
  Lay(PileTop, event.player_id());
  if (event.player_id() == Me) rules::TakeOut(Hand, {PileTop});
  // Nobody is in turn until TurnChangedEvent names the next player, so no clock runs in between.
  InTurn.clear();
}
void State::Take(const RoundClosedEvent& event) {
  Is = Stage::Closing;
  InTurn.clear();
  Closer = event.closer_id();
  ClosedWith = CardFrom(event.closer_card());
  Lay(ClosedWith, Closer);
  Seen.IsChinchon = event.with_chinchon();
  // The closing card leaves the hand here, before the melds are shown; what Held counts after both
  // is what the closer has left over.
  if (auto* seat = Find(Closer)) --seat->Held;
  if (Closer == Me) rules::TakeOut(Hand, {ClosedWith});
}
void State::Take(const RoundPlayerPlaysShownEvent& event) {
  Showing = event.player_id();
  Left = {double(event.turn().seconds())};
  Seen.MayAdd = event.allowed_discards();
  SetMelds(event.plays());
  for (const auto& meld : Melds) {
    for (const auto& card : meld.Lies) Lay(card, Showing);
    // The count must fall with each meld, because CanOthersAdd asks whether the closer still holds
    // something: seven cards less melds of 3 and 4 leave none.
    if (auto* seat = Find(Showing)) seat->Held -= int(meld.Lies.size());
    if (Showing == Me) rules::TakeOut(Hand, meld.Lies);
  }
}
void State::Take(const AfterRoundCardDiscardedEvent& event) {
  if (auto* seat = Find(event.player_id())) --seat->Held;
  // Without seconds in the event the clock stays as it was.
  if (event.turn().seconds() > 0) Left = {double(event.turn().seconds())};
  for (auto& meld : Melds) {
    if (meld.Id != event.play().id()) continue;
    // The event tells the whole meld and not which card was added. Comparing it with the old one
    // finds the card, so that the rest keep the name of whoever laid them.
    const Cards before = std::exchange(meld.Lies, CardsFrom(event.play().cards()));
    for (const auto& card : meld.Lies)
      if (std::ranges::count(before, card) == 0) Lay(card, event.player_id());
  }
  if (event.player_id() == Me)
    for (const auto& card : event.play().cards()) rules::TakeOut(Hand, {CardFrom(card)});
}
void State::Take(const RoundEndedEvent& event) {
  // The end of the match may already be known, and must not be undone by the end of its last
  // round.
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  Closer.clear();
  Showing.clear();
  ClosedWith = {};
  Melds.clear();
  LastRound = {.Winner = event.winner()};
  for (const auto& [player, points] : event.round_summary()) LastRound->Points[player] = points;
  if (LastRound->Winner.empty()) {  // whoever has the fewest and is still here
    std::optional<int> fewest;
    // The first seat with points always counts as fewest, since it is compared with its own points
    // plus one. After that only fewer will do, so among equals the first seat wins. Going through
    // Places leaves out those who have gone.
    for (const auto& [_, seat] : Places)
      if (const auto points = LastRound->Points.find(seat.Player);
          points != LastRound->Points.end() && points->second < fewest.value_or(points->second + 1)) {
        fewest = points->second;
        LastRound->Winner = seat.Player;
      }
  }
  for (auto& [_, seat] : Places) {
    if (const auto points = event.match_summary().find(seat.Player); points != event.match_summary().end())
      seat.Points = points->second;
    if (const auto state = event.players_state().find(seat.Player); state != event.players_state().end()) {
      // Waiting to return counts as out, too, until PlayerReturnedEvent says otherwise.
      seat.IsOut = state->second != PLAYER_STATE_PLAYING;
      seat.MayReturn = state->second == PLAYER_STATE_WAITING_TO_RETURN;
    }
  }
}
void State::Take(const PlayerReturnedEvent& event) {
  if (auto* seat = Find(event.player_id())) {
    seat->Points = event.returning_points();
    seat->IsOut = seat->MayReturn = false;
  }
  // Old points of the round no longer add up to the new total, so they are dropped. The name is
  // kept for the bubble that the next round shows.
  if (LastRound) LastRound->Points.erase(event.player_id());
  Seen.Returned.push_back(event.player_id());
  Chips = int64_t(event.pot());
}
void State::Take(const MatchEndedEvent& event) {
  Is = Stage::Ended;
  InTurn.clear();
  Winner = event.winner();
  for (auto& [_, seat] : Places) seat.MayReturn = false;
}

rules::Card State::Closing() const {
  if (!Seen.MayClose.value_or(true)) return {};
  if (Seen.Closing && std::ranges::count(Hand, Seen.Closing)) return Seen.Closing;
  const auto best = rules::chinchon::BestToClose(Hand, Pack);
  return best || !Seen.MayClose || Hand.empty() ? best : Hand.back();
}

// The points of the cards that fit no meld once this one is gone.
int State::LeftWithout(const rules::Card& card) const {
  Cards kept = Hand;
  rules::TakeOut(kept, {card});
  return rules::chinchon::Worth(rules::chinchon::Loose(kept, Pack));
}

std::optional<int> State::OutWith(const rules::Card& card) const {
  const auto* me = SeatOf(Me);
  const int points = me ? me->Points + LeftWithout(card) : 0;
  return Playing == MODE_CLASSIC && Limit > 0 && points >= Limit ? std::optional(points) : std::nullopt;
}

bool State::CanOthersAdd() const {
  const auto* closer = SeatOf(Closer);
  if (Is != Stage::Closing || Showing.empty()) return false;
  // Without a word from the portal, as after a snapshot, cards go to the closer's melds alone, and
  // only if the closer has some left over.
  return Seen.MayAdd ? *Seen.MayAdd : Showing == Closer && closer && closer->Held > 0;  // by our own rules
}
bool State::MayTryToAdd() const {
  const auto* me = SeatOf(Me);
  return Showing != Me && me && !me->IsOut && CanOthersAdd();
}
// Takes from loose cards only, so a card that completes a meld of my own is not offered, even if
// it would fit here.
Cards State::Fitting(const Meld& meld) const {
  if (!MayTryToAdd()) return {};
  Cards fitting = rules::chinchon::Loose(Hand, Pack);
  std::erase_if(fitting, [&](const rules::Card& card) { return !rules::chinchon::Fits(card, meld.Lies, Pack); });
  return fitting;
}

bool State::MayAdd() const {
  return std::ranges::any_of(Melds, [this](const Meld& meld) { return !Fitting(meld).empty(); });
}

std::vector<tables::SeatFacts> State::Seats() const {
  std::vector<tables::SeatFacts> seats;
  // Goes by places around the table and not by players: an empty place is told, too, with nothing
  // but its position.
  for (const int position : Around()) {
    tables::SeatFacts facts{.Position = uint32_t(position)};
    if (const auto found = Places.find(position); found != Places.end()) {
      const Seat& seat = found->second;
      facts.Player = seat.Player;
      facts.IsOut = seat.IsOut;
      if (Is != Stage::Waiting) {
        facts.Points = seat.Points;
        if (Playing == MODE_CLASSIC) facts.PointsPicture.clear();  // they are nothing to be proud of
        // What the points are counted towards: the limit in the classic mode, 2 in the arcade one,
        // 1 otherwise.
        facts.Of = Playing == MODE_CLASSIC ? Limit : Playing == MODE_ARCADE ? 2 : 1;
      }
    }
    seats.push_back(facts);
  }
  return seats;
}

tables::TurnFacts State::Turn() const {
  if (Is == Stage::Playing && !InTurn.empty()) return {{InTurn}, Left.Is};
  // While melds lie open several players may act at once and share one clock. If there is nobody
  // to wait for, empty facts are returned, so that no clock is shown.
  tables::TurnFacts turn{.Seconds = Left.Is};
  if (CanOthersAdd())
    for (const auto& [_, seat] : Places)
      if (seat.Player != Showing && !seat.IsOut && (seat.Player != Me || MayAdd())) turn.Players.push_back(seat.Player);
  return turn.Players.empty() ? tables::TurnFacts() : turn;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  const bool isClassic = Playing == MODE_CLASSIC;
  tables::ScoreFacts facts{.Title = {"CHINCHON_FEWEST_WIN"}, .Rows = tables::SumRows, .After = 1.5, .Seconds = 7.5};
  if (!isClassic) facts.Rows = {tables::SumRows.front(), "CHINCHON_ROUNDS_WON"};
  for (const int position : Around()) {
    const auto found = Places.find(position);
    if (found == Places.end()) continue;
    const Seat& seat = found->second;
    auto values = tables::SumOf(LastRound->Points, seat.Player, seat.Points);
    // Two rows are left, so the value from before the round must go as well: "+1", "1", "2"
    // becomes "+1", "2". Values and rows have to keep the same number.
    if (!isClassic) values.erase(values.begin() + 1);  // rounds are counted, not points
    facts.Columns.push_back(
        {.Players = {seat.Player}, .Values = values, .IsBest = seat.Player == LastRound->Winner, .IsOut = seat.IsOut});
    if (isClassic && seat.Player == Me && seat.MayReturn) facts.ReturnPrice = Bet / 2;
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  if (Is != Stage::Ended || Winner.empty()) return std::nullopt;
  tables::EndFacts facts{.Winners = {Winner}, .Prize = Paid.PrizeOf({Winner}, Me, Chips)};
  facts.IsInRounds = Playing != MODE_CLASSIC;
  const auto best = std::ranges::find_if(Places, [this](const auto& one) { return one.second.Player == Winner; });
  // Fewest points are given as the reason only if no one has fewer than the winner. A chinchón
  // goes before it, whatever the points.
  if (!facts.IsInRounds && best != Places.end() && Places.size() > 1 &&
      std::ranges::all_of(Places, [&](const auto& one) { return one.second.Points >= best->second.Points; }))
    facts.Rule = {"CHINCHON_FEWEST_WIN"};
  if (Seen.IsChinchon) facts.Rule = {"CHINCHON_WINS_MATCH"};
  // Points without a reason would tell that the loser has won.
  if (SeatCount == 2 && (facts.IsInRounds || !facts.Rule.key.empty()))
    for (const int position : Around())
      if (const auto found = Places.find(position); found != Places.end())
        facts.Result.push_back({{found->second.Player}, found->second.Points});
  return facts;
}

// Whoever has bought their way back says so once more when the scores no longer hide it.
tables::Cue State::Shows(const RoundStartedEvent&) const {
  // Reads LastRound and the returned players, both of which Take clears for this same event. The
  // cue must therefore be made before it: afterwards each round would shuffle and no bubble would
  // appear.
  tables::Cue cue{.Sound = LastRound ? "" : "shuffle"};  // once a match
  for (const auto& player : Seen.Returned) cue.Bubbles.push_back({player, {"CHINCHON_REBUY_IN"}});
  return cue;
}
tables::Cue State::Shows(const PlayerReturnedEvent& event) const {
  return {.Sound = "notice", .Bubbles = {{event.player_id(), {"CHINCHON_REBUY_IN"}}}};
}
tables::Cue State::Shows(const TurnChangedEvent& event) const {
  // My own turn is heard; that of others is told in a bubble at their seat.
  if (event.player_id() == Me) return {.Sound = "notice"};
  return {.Bubbles = {{event.player_id(), {"CHINCHON_MY_TURN"}}}};
}
tables::Cue State::Shows(const RoundClosedEvent& event) const {
  return {.Sound = event.with_chinchon() ? "fanfare" : "notice",
          .Bubbles = {{event.closer_id(), {event.with_chinchon() ? "CHINCHON_CHINCHON" : "CHINCHON_CLOSED_GAME"}}}};
}
tables::Cue State::Shows(const RoundPlayerPlaysShownEvent& event) const {
  return {.Sound = "peg",
          .Bubbles = {{event.player_id(), {event.plays().empty() ? "CHINCHON_HAVE_NO_PLAYS" : "CHINCHON_HAVE_PLAYS"}}}};
}

}  // namespace chinchon
