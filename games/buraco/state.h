#pragma once
#include <array>
#include <map>
#include <optional>

#include "quillongames/api/game/buraco/buraco.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "rules/buraco.h"
#include "tables/frame/facts.h"
#include "tables/frame/payments.h"
#include "tables/service/roster.h"

namespace buraco {

using namespace quillongames::api::game::buraco;
using TableJoinedEvent = quillongames::api::game::group::JoinedEvent;
using TableLeftEvent = quillongames::api::game::group::LeftEvent;
using rules::Cards;
using rules::buraco::Meld;

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = Match;
  using Record = MatchDescriptor;  // which tells what is played here
  // Only the table tells where somebody sits.
  using Pushed = tables::Messages<TableJoinedEvent, TableLeftEvent, JoinedEvent, LeftEvent, CashChargedEvent,
                                  CashPaidEvent, MatchCreatedEvent, MatchStartedEvent, RoundStartedEvent,
                                  HandDealtEvent, TurnChangedEvent, DeckCardDrawnEvent, PotDrawnEvent,
                                  PlayPerformedEvent, DiscardedEvent, StockConsumedEvent, StockConsumedByDeckEvent,
                                  TurnTimedOutEvent, RoundSummarizedEvent, RoundEndedEvent, MatchEndedEvent>;
  using Turns = tables::Messages<TurnChangedEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  enum class Stage { Waiting, Playing, Between, Ended };
  struct Seat {
    std::string Player;
    int Held = 0;
    bool HasDeadHand = false;
    bool operator==(const Seat&) const = default;
  };
  struct Round {  // by side
    std::array<int, 2> Melds{}, Closing{}, Left{};
    bool operator==(const Round&) const = default;
  };
  // For the eye and the clock; of no concern to the match.
  struct Memory {
    enum class Source { Deck, Pile, DeadHand };
    struct Count {
      int Points = 0;
      Combination::State Is = Combination::STATE_INVALID;
    };

    std::string Match;
    std::vector<std::string> Winners;  // though they may have left since
    double Seconds = 0;
    std::string Before;  // whose turn it was
    std::string Actor;   // who laid or threw last
    std::map<std::string, std::string> LaidBy;
    std::vector<Play> Offers;            // that the portal makes me
    std::map<std::string, Count> Worth;  // of each meld, as the portal counts
    Source DrawnFrom = Source::Deck;     // by whoever drew last
    std::optional<rules::Card> Taken;    // on top of the pile that I took
    std::map<rules::Card, Card> Sent;    // as the portal tells them, and wants them back
    bool operator==(const Memory&) const { return true; }
  };

  State() = default;
  State(std::string me, const Match& match, const tables::Sitting& sitting);
  void Take(const MatchDescriptor& record);
  // What a snapshot does not tell.
  void Keep(const State& before);

  void Take(const TableJoinedEvent& event);
  void Take(const JoinedEvent& event) { Chips = event.reward(); }
  void Take(const TableLeftEvent& event);
  void Take(const LeftEvent& event) { Chips = event.reward(); }
  void Take(const CashChargedEvent&) {}
  void Take(const CashPaidEvent& event) { Paid.To[event.player()] = int64_t(event.amount()); }
  void Take(const MatchCreatedEvent& event) { SetTeams(event); }
  void Take(const MatchStartedEvent& event);
  void Take(const RoundStartedEvent& event);
  void Take(const HandDealtEvent& event);
  void Take(const TurnChangedEvent& event);
  void Take(const DeckCardDrawnEvent& event);
  void Take(const PotDrawnEvent& event);
  void Take(const PlayPerformedEvent& event);
  void Take(const DiscardedEvent& event);
  void Take(const StockConsumedEvent& event);
  void Take(const StockConsumedByDeckEvent& event);
  void Take(const TurnTimedOutEvent&) {}
  void Take(const RoundSummarizedEvent& event);
  void Take(const RoundEndedEvent& event);
  void Take(const MatchEndedEvent& event);
  bool operator==(const State& other) const;

  double Motion(const RoundStartedEvent&) const { return LastRound ? 0.6 : 0; }  // the last one's cards are gathered
  // Hands are dealt to all at once.
  double Motion(const HandDealtEvent& event) const { return event.from_stock() ? 0.8 : 0; }
  double Motion(const DeckCardDrawnEvent&) const { return 0.3; }
  double Motion(const PotDrawnEvent&) const { return 0.5; }
  double Motion(const PlayPerformedEvent&) const { return 0.5; }
  double Motion(const DiscardedEvent&) const { return 0.3; }

  // What the player may do.
  bool MayPlay() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me; }
  bool MayDraw() const { return MayPlay() && !HasDrawn; }
  bool MayTakePile() const;
  bool MayLay() const { return MayPlay() && HasDrawn; }
  // What I lay with these cards, onto the meld that I mean if it can be: as it was offered, else as our own rules know
  // it. None if neither does; then the portal may still be asked.
  std::optional<Play> PlayWith(const Cards& cards, const std::string& onto = {}) const;
  rules::buraco::Board Board() const;
  bool HasTakenDeadHand() const;  // my side
  buraco::Card AsSent(const rules::Card& card) const;
  Memory::Count Counts(const Meld& meld) const;
  int OnBoard(int side) const;  // points
  rules::buraco::Mode Mode() const { return rules::buraco::Mode(std::max(1, int(Rules.mode()))); }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is == Stage::Playing || Is == Stage::Between; }
  int64_t Pot() const { return Chips; }
  std::vector<tables::SideFacts> Sides() const;
  int64_t Spent(const CashChargedEvent& event) const { return event.player() == Me ? int64_t(event.amount()) : 0; }
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  tables::Cue Shows(const HandDealtEvent& event) const;
  tables::Cue Shows(const TurnChangedEvent& event) const;
  tables::Cue Shows(const TurnTimedOutEvent&) const;
  tables::Cue Shows(const DeckCardDrawnEvent&) const;
  tables::Cue Shows(const PotDrawnEvent& event) const;
  tables::Cue Shows(const PlayPerformedEvent& event) const;
  tables::Cue Shows(const DiscardedEvent&) const;
  tables::Cue Shows(const StockConsumedEvent& event) const;
  tables::Cue Shows(const StockConsumedByDeckEvent&) const { return {.Sound = "buraco-deal"}; }
  tables::Cue Shows(const RoundSummarizedEvent& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const;

  int SeatCount() const;
  std::vector<int> Around() const;  // by position, clockwise from me
  int MySide() const;
  int SideOfTeam(int team) const;  // the match's first or second one, from 0
  std::vector<std::string> PlayersOf(int side) const;
  int SeatAt(const std::string& player) const;  // in that order; 0 for nobody

  std::string Me;
  Options Rules;
  Stage Is = Stage::Waiting;
  std::vector<Seat> Places = std::vector<Seat>(4);  // by position; free ones have no player
  int64_t Chips = 0;
  std::string InTurn;
  bool HasDrawn = false;
  int Deck = 0, DeadHands = 0;
  Cards Hand, Pile;
  std::array<std::vector<Meld>, 2> Melds;  // by side, as they were laid
  std::array<int, 2> Totals{};
  std::optional<Round> LastRound;
  std::optional<int> Winner;
  Memory Remembers;
  tables::Payments Paid;

 private:
  Seat* Find(const std::string& player);
  Meld Read(const Combination& told);
  template <class Message>
  void SetTeams(const Message& message) {
    for (int team = 0; team < 2; ++team)
      for (const auto& player : team == 0 ? message.team_one() : message.team_two())
        if (const auto* seat = Find(player)) m_known = {int(seat - Places.data()), team};
  }
  // What is told of the first team and the second one.
  std::array<int, 2> BySide(int one, int two) const {
    return SideOfTeam(0) == 0 ? std::array{one, two} : std::array{two, one};
  }
  int WinnerOf(const MatchEndedEvent& event) const { return SideOfTeam(event.points_one() < event.points_two()); }
  template <class List>
  void SetHand(const List& cards) {
    Hand = rules::buraco::ReadAll(cards);
    for (const auto& card : cards) Remembers.Sent[rules::buraco::Read(card)] = card;
  }
  // My cards as an event tells them, and what I can lay with them.
  template <class Event>
  void Hold(const Event& event) {
    SetHand(event.hand());
    Remembers.Offers = {event.plays().begin(), event.plays().end()};
  }

  // Somebody's position, and their team in the match.
  struct {
    int Position = 0, Team = 0;
  } m_known;
};

}  // namespace buraco
