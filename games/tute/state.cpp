/*
 * Keeps one player's view of a match of tute. The constructor reads a whole snapshot; afterwards
 * each Take overload works one event into the same fields, and the const methods answer from them.
 * Points and rounds are kept by side, so a player's id goes through SideOf before it is looked up.
 * The cue for a finished trick compares the event's totals with the stored ones, so Shows must be
 * asked before Take has worked in that event.
 */
#include "tute/state.h"

#include <algorithm>

namespace tute {
namespace {

// The upper bound for the clamp in the constructor. std::clamp needs its bounds in order, so this
// has to stay at least as large as the largest hand.
constexpr int MostCards = 12;

// An unset protobuf timestamp reads as zero seconds, so zero means not yet.
bool HasHappened(const google::protobuf::Timestamp& time) { return time.seconds() > 0; }

// The suit is the index, and entry 0 only fills the gap: a forty in suit 3 gives TUTE_CUPS_40. A
// tute has no need of a suit, so it is tested before the range check. Any other kind with a suit
// outside 1 to 4 gives an empty key.
const char* KeyOf(const Announcement& announcement) {
  static constexpr const char* twenty[] = {"", "TUTE_CLUBS_20", "TUTE_GOLDS_20", "TUTE_CUPS_20", "TUTE_SWORDS_20"};
  static constexpr const char* forty[] = {"", "TUTE_CLUBS_40", "TUTE_GOLDS_40", "TUTE_CUPS_40", "TUTE_SWORDS_40"};
  if (announcement.kind() == ANNOUNCEMENT_KIND_TUTE) return "TUTE";
  if (announcement.suit() < 1 || announcement.suit() > 4) return "";
  return (announcement.kind() == ANNOUNCEMENT_KIND_FORTY ? forty : twenty)[announcement.suit()];
}

// One entry is kept for each suit. emplace leaves an existing entry alone, so the first
// announcement of a suit wins.
template <class List>
State::Offer OfferFrom(const List& announcements) {
  State::Offer offer;
  for (const auto& one : announcements) {
    if (one.kind() == ANNOUNCEMENT_KIND_TUTE)
      offer.HasTute = true;
    else
      offer.Songs.emplace(one.suit(), one.kind());
  }
  return offer;
}

}  // namespace

State::State(std::string me, const Match& match) {
  Me = std::move(me);
  IsClockwise = false;
  const int mode = match.options().mode();
  // A mode outside 1 to 4, such as the 0 of an unset field, is played as mode 1.
  Playing = rules::tute::Mode(mode >= 1 && mode <= 4 ? mode : 1);
  InPairs = Playing == rules::tute::Mode::Pairs;
  SeatCount = rules::tute::SeatsOf(Playing);
  Chips = int64_t(match.pot());
  Rounds = int(match.options().match_rounds());
  const bool isStarted = HasHappened(match.started_at()) && match.has_round();
  // The position in the list is the seat. An empty id is skipped without moving up those behind
  // it, and players beyond the seats of the mode are ignored.
  for (int position = 0; position < std::min(match.players_size(), SeatCount); ++position) {
    const auto& player = match.players(position);
    if (player.id().empty()) continue;
    Players[position] = player.id();
    // The count is never below the cards that are visible: hand_cards 0 with three cards in the
    // hand gives 3.
    if (isStarted) Held[player.id()] = int(std::clamp<int64_t>(player.hand_cards(), player.hand_size(), MostCards));
    if (isStarted && player.has_left()) Gone.insert(player.id());
    if (player.id() == Me) Hand = CardsFrom(player.hand());
  }
  // Before the start only the options, the pot and who sits where are taken over.
  if (!isStarted) return;

  Is = HasHappened(match.round().ended_at()) ? Stage::Between : Stage::Playing;
  SetTeams(match.teams());
  // SideNamed gives nothing for some names; those are dropped instead of making an entry under an
  // empty side.
  for (const auto& [name, points] : match.round().summary().total_points())
    if (const auto side = SideNamed(name); !side.empty()) Totals[side] = points;
  for (const auto& [name, rounds] : match.rounds_won())
    if (const auto side = SideNamed(name); !side.empty()) Won[side] = int(rounds);
  Upturned = CardFrom(match.dealer().trump());
  Trump = match.dealer().trump_suit();
  Stock = match.dealer().deck().cards_size();
  // With an empty stock it has been drawn, unless that trick is not over yet.
  IsTrumpDrawn = Playing == rules::tute::Mode::OneVsOne && Stock == 0;
  for (const auto& play : match.round().current_trick().player_tricks())
    if (SeatOf(play.player()) >= 0) Lying.push_back({play.player(), CardFrom(play.card())});
  // A running vote also means that the match is over, even when ended_at isn't set. Won has to be
  // filled by now, as the best is picked from it.
  if (match.in_rematch_vote() || HasHappened(match.ended_at())) EndWithBestOf({Won.begin(), Won.end()});
  // A turn that is still to come has less than no time.
  const auto& left = match.turn().remaining();
  // Zero seconds left is still a turn, in its last second; only a negative time leaves InTurn
  // empty.
  if (Is != Stage::Playing || left.seconds() < 0) return;
  InTurn = match.turn().player();
  Seconds = {double(left.seconds())};
  if (InTurn == Me) Offered = OfferFrom(match.round().next_trick_allowed_announcements());
}

// ---- What happens

void State::Take(const MatchStartedEvent& event) {
  Base::Take(event);
  Won.clear();
  // Players of one side write the same entry, so each side starts with a single zero.
  for (const auto& [_, player] : Players) Won[SideOf(player)] = 0;
}
// Won stays as it is, because it counts across the rounds of a match.
void State::Take(const RoundStartedEvent&) {
  ClearRound();
  Totals.clear();
  for (const auto& [_, player] : Players) Totals[SideOf(player)] = 0;
  // Starts as the whole deck; every card dealt then takes one off.
  Stock = int(rules::tute::Deck(Playing).size());
  Upturned = Changing = {};
  Trump = 0;
  IsTrumpDrawn = false;
  Offered = {};
  LastRound.reset();
  Called = {};
  Changer = {};
}
void State::Take(const CardDealtEvent& event) {
  Base::Take(event);
  // Once the stock is empty, the next card dealt is the upturned one, so everybody knows who holds
  // it. Setting IsTrumpDrawn makes IsTrumpLying false, so this happens once a round.
  if (Stock > 0) {
    --Stock;
  } else if (IsTrumpLying()) {
    IsTrumpDrawn = true;
    Known.Is[Upturned] = event.player_id();
  }
}
void State::Take(const TrumpChosenEvent& event) {
  Upturned = CardFrom(event.card());
  Trump = Upturned.Suit;
  // Between two players the upturned card lies apart and Stock doesn't include it, so it is taken
  // off here.
  if (Playing == rules::tute::Mode::OneVsOne && Stock > 0) --Stock;
}
void State::Take(const AllowedAnnouncementsOnTrickEvent& event) {
  if (event.player_id() == Me) Offered = OfferFrom(event.announcements());
}
void State::Take(const TrumpCardChangeAllowedOnTrickEvent& event) {
  if (event.player_id() == Me) Changing = CardFrom(event.allowed_card());
}
// A song counts at once: with 35 points a forty makes 75. A tute adds no points. The offer lapses
// whoever declares.
void State::Take(const AnnouncementDeclaredEvent& event) {
  Offered = {};
  const auto& announcement = event.announcement();
  const bool isTute = announcement.kind() == ANNOUNCEMENT_KIND_TUTE;
  if (!isTute) Totals[SideOf(event.player_id())] += announcement.kind() == ANNOUNCEMENT_KIND_FORTY ? 40 : 20;
  const auto cards = CardsFrom(event.cards());
  if (event.player_id() != Me)
    for (const auto& card : cards) Known.Is[card] = event.player_id();
  // Number goes up even if the same player declares the same again; that is how the screen tells a
  // new call from one it has shown.
  Called = {{event.player_id(), cards, isTute, Called.Is.Number + 1}};
}
// "from" is the card that lay upturned and goes to the player, "to" the one given for it. If a
// seven is given for a king, the seven lies there now and the king is in the hand. My hand gets
// the new card only if the old one could be taken out, so its size doesn't change.
void State::Take(const TrumpCardChangedEvent& event) {
  const auto from = CardFrom(event.from());
  Upturned = CardFrom(event.to());
  Changing = {};
  Changer = {event.player_id()};
  Known.Is.erase(Upturned);
  if (event.player_id() != Me) {
    Known.Is[from] = event.player_id();
  } else if (rules::TakeOut(Hand, {Upturned})) {
    Hand.push_back(from);
  }
}
void State::Take(const PlayPerformedEvent& event) {
  // Must come before Lay, which lowers the count. A player without a count gets a zero from
  // operator[] and so counts as empty-handed too.
  if (Held[event.player_id()] == 0) IsPuzzled = {true};
  Lay({event.player_id(), CardFrom(event.card())});
  Offered = {};
  Changing = {};
}
void State::Take(const TrickEndedEvent& event) {
  EndTrick(event.winner());
  // Totals are replaced, not added to, so songs that were counted when declared aren't counted
  // twice.
  for (const auto& [side, points] : event.total_player_points()) Totals[side] = points;
}
void State::Take(const RoundEndedEvent& event) {
  // Read before Is changes below; a repeated event finds another stage and doesn't add a round
  // again.
  const bool isNew = Is == Stage::Playing;  // not told again
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  Playable.reset();
  Offered = {};
  Changing = {};
  LastRound = {.Winner = event.winner(), .IsTute = event.winner_announcement().kind() == ANNOUNCEMENT_KIND_TUTE};
  // If any side comes with a number of rounds won, those numbers are taken over. Otherwise the
  // winner gets one more, but only the first time: from 0, the same event told twice gives 1.
  bool areCounted = false;  // by the portal
  for (const auto& [side, summary] : event.summaries()) {
    LastRound->Points[side] = int(summary.round_points());
    areCounted |= summary.total_rounds_won() > 0;
  }
  if (areCounted)
    for (const auto& [side, summary] : event.summaries()) Won[side] = int(summary.total_rounds_won());
  else if (isNew)
    ++Won[event.winner()];
}
void State::Take(const MatchEndedEvent& event) {
  Base::Take(event);
  Playable.reset();
  Offered = {};
  Changing = {};
}

// ---- Questions

bool State::IsLastDealt() const {
  // Starts at 1 for the card about to be dealt. With two seats and hands of three, it is true when
  // five cards are held.
  int dealt = 1;
  for (const auto& [_, held] : Held) dealt += held;
  return dealt == SeatCount * rules::tute::HandSize(Playing);
}
bool State::MayDeclare(int suit) const { return MayPlay() && Offered.Songs.contains(suit); }

std::vector<tables::SeatFacts> State::Seats() const {
  auto seats = Base::Seats();
  if (Is == Stage::Waiting) return seats;
  for (auto& seat : seats) {
    // In pairs the rounds are shown by Sides instead.
    if (seat.Player.empty() || InPairs) continue;
    const auto side = SideOf(seat.Player);
    const auto won = Won.find(side);
    seat.Points = won == Won.end() ? 0 : won->second;
    seat.Of = Rounds;
    if (seat.Player == Me) continue;  // mine lie elsewhere: the emoji's button is in the way
    seat.Held = int(TotalOf(side));
    seat.HeldPicture = "score-plate";
  }
  return seats;
}

std::vector<tables::SideFacts> State::Sides() const {
  auto sides = Base::Sides();
  for (auto& side : sides) {
    const auto won = side.Players.empty() ? Won.end() : Won.find(SideOf(side.Players.front()));
    side.Rounds = won == Won.end() ? 0 : won->second;
    side.OfRounds = Rounds;
  }
  return sides;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  // There is nothing to show until a round has ended, and a new round takes it away again.
  if (!LastRound) return std::nullopt;
  tables::ScoreFacts facts{
      .Title = {"GENERIC_RESULTS"}, .Rows = {"TUTE_ROUND", "TUTE_WON"}, .After = 2, .Seconds = 7.5};
  for (const auto& side : SidesAround()) {
    const auto points = LastRound->Points.find(side);
    const auto won = Won.find(side);
    const bool isBest = side == LastRound->Winner;
    // The values follow the order of Rows: points first, then rounds such as "1/2". A winner by
    // tute shows the word instead of points, and a side that isn't found counts as 0.
    facts.Columns.push_back(
        {.Players = PlayersOf(side),
         .Values = {isBest && LastRound->IsTute
                        ? "TUTE"
                        : std::to_string(points == LastRound->Points.end() ? 0 : points->second),
                    std::to_string(won == Won.end() ? 0 : won->second) + "/" + std::to_string(Rounds)},
         .IsBest = isBest});
  }
  return facts;
}

std::optional<tables::EndFacts> State::End() const {
  auto end = Base::End();
  if (!end) return end;
  end->IsInRounds = true;
  // The rule is named only if the winner really got there: with Rounds at 2, a match that ends at
  // 1 names none.
  if (const auto won = Won.find(Winner); end->Result.empty() && won != Won.end() && won->second >= Rounds)
    end->Rule = {"TUTE_FIRST_TO", {std::to_string(Rounds)}};
  for (auto& side : end->Result)
    if (const auto won = Won.find(SideOf(side.Players.front())); won != Won.end()) side.Points = won->second;
  return end;
}

// ---- How it is heard and read

tables::Cue State::Shows(const AnnouncementDeclaredEvent& event) const {
  const auto kind = event.announcement().kind();
  return {.Sound = kind == ANNOUNCEMENT_KIND_TUTE    ? "tute"
                   : kind == ANNOUNCEMENT_KIND_FORTY ? "forty"
                                                     : "twenty",
          .Bubbles = {{event.player_id(), {KeyOf(event.announcement())}}}};
}
tables::Cue State::Shows(const TrumpCardChangedEvent& event) const {
  return {.Sound = "exchange", .Bubbles = {{event.player_id(), {"TUTE_CHANGES"}}}};
}
// The last one counts more than its cards.
tables::Cue State::Shows(const TrickEndedEvent& event) const {
  const auto side = SideOf(event.winner());
  const auto total = event.total_player_points().find(side);
  // What the trick brought beyond its cards. With 5 points before, 29 after and 14 lying on the
  // table, 29 - 5 - 14 leaves 10. It is named only when all hands are empty and something is left
  // over.
  int64_t more = total == event.total_player_points().end() ? 0 : int64_t(total->second) - TotalOf(side);
  for (const auto& play : Lying) more -= rules::tute::Worth(play.Is);
  const bool isLast = std::ranges::all_of(Held, [](const auto& one) { return one.second == 0; });
  if (isLast && more > 0) return {.Bubbles = {{event.winner(), {"TUTE_LAST_TRICK", {std::to_string(more)}}}}};
  return {.Bubbles = {{event.winner(), {"YOU_WINNER"}}}};
}
tables::Cue State::Shows(const RoundEndedEvent& event) const {
  tables::Cue cue{.Sound = "notice"};
  for (const auto& player : PlayersOf(event.winner())) cue.Shining.push_back(player);
  return cue;
}

}  // namespace tute
