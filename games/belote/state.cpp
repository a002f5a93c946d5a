#include "belote/state.h"

#include <algorithm>

namespace belote {
namespace {

constexpr int64_t NotYet = -62135596800;  // the first second of year 1

bool HasHappened(const google::protobuf::Timestamp& time) { return time.seconds() != 0 && time.seconds() != NotYet; }

const char* KeyOf(Declaration kind) {
  switch (kind) {
    case DECLARATION_CARRE_KINGS:
      return "BELOTE_CARRE_KINGS";
    case DECLARATION_CARRE_QUEENS:
      return "BELOTE_CARRE_QUEENS";
    case DECLARATION_CARRE_TENS:
      return "BELOTE_CARRE_TENS";
    case DECLARATION_CARRE_NINES:
      return "BELOTE_CARRE_NINES";
    case DECLARATION_CARRE_JACKS:
      return "BELOTE_CARRE_JACKS";
    case DECLARATION_CARRE_ACES:
      return "BELOTE_CARRE_ACES";
    case DECLARATION_SEQUENCE_OF_FIVE:
      return "BELOTE_SEQUENCE_FIVE";
    case DECLARATION_SEQUENCE_OF_FOUR:
      return "BELOTE_SEQUENCE_FOUR";
    case DECLARATION_SEQUENCE_OF_THREE:
      return "BELOTE_SEQUENCE_THREE";
    case DECLARATION_BELOTE:
      return "BELOTE_ANNOUNCEMENT_BELOTE";
    case DECLARATION_REBELOTE:
      return "BELOTE_ANNOUNCEMENT_REBELOTE";
    default:
      return "";
  }
}

}  // namespace

State::State(std::string me, const MatchView& match) {
  Me = std::move(me);
  SeatCount = std::clamp(match.players_size(), 2, 4);
  InPairs = SeatCount == 4;
  Target = match.settings().points();
  Chips = int64_t(match.pot());
  TrickSeconds = {double(match.settings().between_tricks_offset().seconds())};
  RoundSeconds = {double(match.settings().between_rounds_offset().seconds())};
  const auto order = rules::tricks::Order(SeatCount, InPairs);
  const bool isStarted = HasHappened(match.started_at()) && match.has_round();
  for (int i = 0; i < std::min(match.players_size(), SeatCount); ++i) {
    const auto& player = match.players(i);
    if (player.id().empty()) continue;
    Players[order[size_t(i)]] = player.id();
    if (isStarted) Held[player.id()] = player.hand_size();
    if (isStarted && player.has_left()) Gone.insert(player.id());
    if (player.id() != Me) continue;
    Hand = CardsFrom(player.hand());
    Note(player.hand());
  }
  if (!isStarted) return;

  Is = HasHappened(match.round().ended_at()) ? Stage::Between : Stage::Playing;
  SetTeams(match.teams());
  for (const auto& [side, points] : match.round().summary().total_points()) Totals[side] = points;
  InTurn = match.turn();
  Seconds = {0.7 * double(match.settings().turn_time().seconds())};  // until the portal tells how much is left
  Starter = match.round().starter();
  Proposed = CardFrom(match.dealer().trump());
  // Its rounds may be counted from 0.
  const auto& election = match.dealer().trump_election();
  Election = {election.round() > 1 || election.declined() >= SeatCount ? 2 : 1};
  Trump = match.dealer().trump_suit();
  Taker = match.dealer().trump_chooser();
  if (const auto mine = match.playable_cards().find(Me); mine != match.playable_cards().end())
    Playable = CardsFrom(mine->second.cards());

  Lying = TrickFrom(match.round().current_trick());
  const auto& history = match.round().trick_history();
  if (!history.empty()) {
    Last = {TrickFrom(*history.rbegin())};
    rules::Cards cards;
    for (const auto& play : Last.Is) cards.push_back(play.Is);
    if (!cards.empty()) LastWinner = {Last.Is[rules::belote::With(Trump).BestOf(cards)].Player};
  }
  const auto& open = Lying.empty() && !history.empty() ? *history.rbegin() : match.round().current_trick();
  for (const auto& play : open.player_tricks()) {
    Shown shown{play.player()};
    for (const auto& declaration : play.declarations())
      for (const auto& card : declaration.cards()) shown.Of.push_back(CardFrom(card));
    if (!shown.Of.empty()) Declared = shown;
  }
  if (match.in_rematch_vote() || HasHappened(match.ended_at())) EndWithBestOf(Totals);
}

State::Trick State::TrickFrom(const MatchView::Round::Trick& trick) const {
  Trick plays;
  for (const auto& play : trick.player_tricks())
    plays.push_back({play.player(), CardFrom(play.card()), int(play.card().value())});
  return plays;
}

void State::Note(const google::protobuf::RepeatedPtrField<belote::Card>& cards) {
  for (const auto& card : cards) Sent.Is[CardFrom(card)] = card;
}
Card State::AsSent(const rules::Card& card) const {
  if (const auto sent = Sent.Is.find(card); sent != Sent.Is.end()) return sent->second;
  belote::Card made;
  made.set_rank(CardRank(card.Rank));
  made.set_suit(CardSuit(card.Suit));
  return made;
}

// ---- What happens

void State::Take(const CardDealtEvent& event) {
  if (event.has_card()) Sent.Is[CardFrom(event.card())] = event.card();
  Base::Take(event);
}
void State::Take(const PlayableCardsEvent& event) {
  Note(event.playable_cards());
  Base::Take(event);
}
void State::Take(const MatchStartedEvent& event) {
  Base::Take(event);
  Totals.clear();
  for (const auto& [_, player] : Players) Totals[SideOf(player)] = 0;
}
void State::Take(const RoundStartedEvent& event) {
  ClearRound();
  Starter = event.starter_player();
  Proposed = {};
  Trump = 0;
  Election = {1};
  Taker.clear();
  Declared = {};
  LastRound.reset();
  Named = {};
  Called = {};
  Sent = {};
}
void State::Take(const AvailableSuitsForTrumpShown& event) {
  Election = {2};
  Named.Is.emplace();
  for (const auto& one : event.suits_for_trump())
    if (!one.disabled()) Named.Is->insert(one.suit());
}
void State::Take(const TrumpDeclinedEvent&) { InTurn.clear(); }
void State::Take(const TrumpAcceptedEvent& event) {
  Trump = event.suit();
  Taker = event.player_id();
  Known.Is[Proposed] = Taker;
  InTurn.clear();
}
void State::Take(const PlayPerformedEvent& event) {
  if (Lying.empty()) Declared = {};
  Called = {};
  Lay({event.player_id(), CardFrom(event.card()), int(event.card().value())});
}
void State::Take(const DeclarationAnnouncedEvent& event) {
  if (event.kind() == DECLARATION_BELOTE || event.kind() == DECLARATION_REBELOTE) Called = {event.kind()};
}
void State::Take(const TrickSummarizedEvent& event) {
  Called = {};
  EndTrick(event.winner());
}
void State::Take(const RoundSummarizedEvent& event) {
  if (Is != Stage::Ended) Is = Stage::Between;
  InTurn.clear();
  if (!Trump) return;  // nobody took it: there is nothing to count
  LastRound = {.Winner = WinnerOf(event), .IsLevel = event.litigation()};
  for (const auto& [side, points] : event.summaries()) {
    Totals[side] = points.total_points();
    LastRound->Rows[side] = {int(points.round_points()), int(points.trick_points()), int(points.declaration_points()),
                             int(points.prize_points()), int(points.litigation_points())};
  }
}

// Whoever has most, if it isn't told.
std::string State::WinnerOf(const RoundSummarizedEvent& event) {
  if (!event.winner().empty() || event.summaries().empty()) return event.winner();
  return std::ranges::max_element(event.summaries(), {}, [](const auto& one) { return one.second.round_points(); })
      ->first;
}

double State::Motion(const DeclarationAnnouncedEvent& event) const {
  return event.kind() == DECLARATION_BELOTE || event.kind() == DECLARATION_REBELOTE ? 1.2 : 0;
}

// ---- Questions

bool State::MayName(int suit) const { return MayChoose() && IsSecondPass() && (!Named.Is || Named.Is->contains(suit)); }

bool State::IsDealing() const {
  if (Is != Stage::Playing) return false;
  return !Proposed || (Trump && InTurn.empty() && Lying.empty() && Last.Is.empty());
}

// Who deals sits before the player who begins.
std::string State::Dealer() const {
  const auto order = rules::tricks::Order(SeatCount, InPairs);
  for (const int position : order) {
    const auto next = Players.find(rules::tricks::After(position, order)), dealer = Players.find(position);
    if (next != Players.end() && dealer != Players.end() && next->second == Starter) return dealer->second;
  }
  return {};
}

bool State::IsDecided() const {
  int64_t best = 0;
  int holders = 0;
  for (const auto& [_, total] : Totals) {
    if (total > best) holders = 0;
    if (total >= best) ++holders;
    best = std::max(best, total);
  }
  return best > Target && holders == 1;
}

std::vector<tables::SeatFacts> State::Seats() const {
  static constexpr const char* suits[] = {"", "club", "diamond", "heart", "spade"};
  auto seats = Base::Seats();
  if (Is == Stage::Waiting) return seats;
  const std::string dealer = Dealer();
  for (auto& seat : seats) {
    if (seat.Player.empty()) continue;
    if (!InPairs) {
      seat.Points = TotalOf(seat.Player);
      seat.Of = Target;
    }
    const auto held = Held.find(seat.Player);
    if (Is != Stage::Playing || held == Held.end()) continue;
    if (seat.Player != Me) seat.Held = held->second;
    if (seat.Player == Taker && Trump > 0 && Trump <= 4) seat.Mark = suits[Trump];
    if (!Trump && seat.Player == dealer) seat.Mark = "dealer";
  }
  return seats;
}

std::optional<tables::ScoreFacts> State::Scores() const {
  if (!LastRound) return std::nullopt;
  const bool isLast = IsDecided();
  const tables::Line verdict = Verdict(LastRound->Winner, LastRound->IsLevel);  // the table covers where it was told
  tables::ScoreFacts facts{.Title = verdict.key.empty() ? tables::Line{"ROUND_END"} : verdict,
                           .Rows = {"BELOTE_TRICK_POINTS", "BELOTE_DECLARATION_POINTS", "BELOTE_PRIZE_POINTS"},
                           .After = isLast ? 1.5 : 0.4 * RoundSeconds.Is,
                           .Seconds = isLast ? 10 : std::max(3.0, 0.55 * RoundSeconds.Is)};
  if (LastRound->IsLevel) facts.Rows.push_back("BELOTE_LITIGATION_POINTS");
  facts.Rows.push_back("BELOTE_ROUND_POINTS");
  facts.Rows.push_back("BELOTE_TOTAL_POINTS");
  for (const auto& side : SidesAround()) {
    const auto found = LastRound->Rows.find(side);
    const Row row = found == LastRound->Rows.end() ? Row() : found->second;
    std::vector<std::string> values = {std::to_string(row.Tricks), std::to_string(row.Declared),
                                       std::to_string(row.Prize)};
    if (LastRound->IsLevel) values.push_back(row.Held ? std::to_string(row.Held) : "–");
    values.push_back("+" + std::to_string(row.Round));
    values.push_back(std::to_string(TotalOf(side)));
    facts.Columns.push_back({.Players = PlayersOf(side), .Values = values, .IsBest = side == LastRound->Winner});
  }
  return facts;
}

// ---- How it is heard and read

tables::Cue State::Shows(const TurnChangedEvent& event) const {
  if (Trump || event.to_player_id() == Me) return Base::Shows(event);
  return {.Bubbles = {{event.to_player_id(), {"BELOTE_TRUMP"}}}};  // they think about it
}
tables::Cue State::Shows(const TrumpDeclinedEvent& event) const {
  return {.Sound = "pass", .Bubbles = {{event.player_id(), {"BELOTE_PASS"}}}};
}
tables::Cue State::Shows(const TrumpAcceptedEvent& event) const {
  static constexpr const char* suits[] = {"", "BELOTE_CLUBS", "BELOTE_DIAMONDS", "BELOTE_HEARTS", "BELOTE_SPADES"};
  if (event.suit() < 1 || event.suit() > 4) return {};
  return {.Sound = "trump", .Bubbles = {{event.player_id(), {suits[event.suit()]}}}};
}
tables::Cue State::Shows(const DeclarationAnnouncedEvent& event) const {
  const char* sound = event.kind() == DECLARATION_BELOTE     ? "belote"
                      : event.kind() == DECLARATION_REBELOTE ? "rebelote"
                                                             : "declare";
  return {.Sound = sound, .Bubbles = {{event.player_id(), {KeyOf(event.kind())}}}};
}
tables::Cue State::Shows(const TrickSummarizedEvent& event) const {
  return {.Bubbles = {{event.winner(), {"YOU_WINNER"}}}};
}
tables::Cue State::Shows(const RoundSummarizedEvent& event) const {
  return {.Sound = "notice", .Notice = Verdict(WinnerOf(event), event.litigation())};
}

tables::Line State::Verdict(const std::string& winner, bool isLevel) const {
  if (isLevel) return {"BELOTE_LEVEL"};
  const std::string ours = SideOf(Me), taking = SideOf(Taker);
  if (ours.empty() || taking.empty() || winner.empty()) return {};
  const bool isMade = winner == taking;
  const auto sides = SidesAround();
  const std::string rival = !InPairs && sides.size() == 2 ? sides.back() : "";  // with one alone they have a name
  if (taking == ours && isMade) return {"BELOTE_WE_MADE"};
  if (taking == ours)
    return rival.empty() ? tables::Line{"BELOTE_WE_FAILED"} : tables::Line{"BELOTE_FAILED_TO_RIVAL", {}, rival};
  if (InPairs) return {isMade ? "BELOTE_THEY_MADE" : "BELOTE_THEY_FAILED"};
  // The others share what the taker loses.
  const char* one = isMade ? "BELOTE_RIVAL_MADE" : rival.empty() ? "BELOTE_RIVAL_SHARES" : "BELOTE_RIVAL_FAILED";
  return {.key = one, .Player = taking};
}

}  // namespace belote
