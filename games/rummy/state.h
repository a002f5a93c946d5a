#pragma once
#include <map>
#include <optional>

#include "quillongames/api/game/rummy/rummy.pb.h"
#include "rules/rummy.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace rummy {

using namespace quillongames::api::game::rummy;
using rules::Cards;

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = Match;
  using Pushed = tables::Messages<PlayerJoinedEvent, PlayerLeftEvent, MatchStartedEvent, RoundPreparedEvent,
                                  RoundStartedEvent, HandDealtEvent, TurnChangedEvent, TurnTimedOutEvent,
                                  DrawnFromDeckEvent, DrawnFromPileEvent, DeckRestoredEvent, PlayPerformedEvent,
                                  DiscardedEvent, RoundEndedEvent, ReturnedEvent, MatchEndedEvent, BalanceUpdatedEvent>;
  using Turns = tables::Messages<TurnChangedEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  enum class Stage { Waiting, Preparing, Playing, Between, Ended };
  struct Seat {
    std::string Player;
    int Held = 0;  // cards in the hand
    int Points = 0;
    bool IsOut = false;
    bool operator==(const Seat&) const = default;
  };
  struct Meld {
    std::string Id;
    Cards Lies;
    bool operator==(const Meld&) const = default;
  };
  struct Round {
    std::map<std::string, int> Points;
    std::string Winner;
    bool IsRummy = false;
    bool operator==(const Round&) const = default;
  };
  struct Clock {
    double Seconds = 0;
    bool IsPlayedForMe = false;  // since it ran out, until my next turn or round
  };
  // What a snapshot doesn't tell: after a lost line our own rules have to.
  struct Memory {
    std::optional<bool> HasDrawn;             // who is in turn
    std::optional<std::vector<Play>> Offers;  // that the portal makes me
    int Dealt = rules::rummy::HandSize;       // to each player
  };

  State() = default;
  State(std::string me, const Match& match);

  void Take(const PlayerJoinedEvent& event);
  void Take(const PlayerLeftEvent& event);
  void Take(const MatchStartedEvent& event);
  void Take(const RoundPreparedEvent& event);
  void Take(const RoundStartedEvent& event);
  void Take(const HandDealtEvent& event);
  void Take(const TurnChangedEvent& event);
  void Take(const TurnTimedOutEvent& event);
  void Take(const DrawnFromDeckEvent& event);
  void Take(const DrawnFromPileEvent& event);
  void Take(const DeckRestoredEvent& event);
  void Take(const PlayPerformedEvent& event);
  void Take(const DiscardedEvent& event);
  void Take(const RoundEndedEvent& event);
  void Take(const ReturnedEvent& event);
  void Take(const MatchEndedEvent& event);
  void Take(const BalanceUpdatedEvent&) {}
  bool operator==(const State&) const = default;

  // How long an event takes to see.
  double Motion(const RoundPreparedEvent&) const { return 0.6; }
  double Motion(const HandDealtEvent&) const { return 0.9; }
  double Motion(const DrawnFromDeckEvent&) const { return 0.3; }
  double Motion(const DrawnFromPileEvent&) const { return 0.3; }
  double Motion(const DeckRestoredEvent&) const { return 0.4; }
  double Motion(const PlayPerformedEvent&) const { return 0.5; }
  double Motion(const DiscardedEvent&) const { return 0.3; }

  // What the player may do. Before drawing only that.
  bool IsMyTurn() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me; }
  bool HasDrawn() const;
  bool MayDraw() const { return IsMyTurn() && !HasDrawn(); }
  bool MayPlay() const { return IsMyTurn(); }
  bool MayLay() const { return IsMyTurn() && HasDrawn(); }
  bool MayDiscard() const { return MayLay(); }
  // The melds in my hand: as they are offered, else as our own rules know them.
  std::vector<Cards> Melds() const;
  // What I lay with these cards, onto the meld that I mean, if any: as it was offered, else as our own rules know it.
  // None if neither does; then the portal may still be asked.
  std::optional<Play> PlayWith(const Cards& cards, const Meld* onto = nullptr) const;
  static Play PlayOf(const Cards& cards, const Meld* onto);

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is != Stage::Waiting && Is != Stage::Ended; }
  int64_t Pot() const { return Reward + ReturnPot; }
  int64_t Spent(const BalanceUpdatedEvent& event) const;
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  tables::Cue Shows(const RoundPreparedEvent& event) const;
  tables::Cue Shows(const HandDealtEvent& event) const;
  tables::Cue Shows(const TurnChangedEvent& event) const;
  tables::Cue Shows(const DrawnFromDeckEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const DrawnFromPileEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const DiscardedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const PlayPerformedEvent&) const { return {.Sound = "peg"}; }
  tables::Cue Shows(const RoundEndedEvent& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const { return {.Shining = {event.winner()}}; }

  std::vector<int> Around() const { return tables::SeatsAround(Places, Me, SeatCount); }
  const Seat* SeatOf(const std::string& player) const;

  std::string Me;
  Stage Is = Stage::Waiting;
  std::map<int, Seat> Places;  // by position
  int SeatCount = 0, Target = 0;
  int64_t Bet = 0, Reward = 0, ReturnPot = 0;
  std::string InTurn;
  tables::Aside<Clock> Left;
  int Deck = 0;
  Cards Pile;  // the last is on top
  Cards Hand;  // mine
  std::vector<Meld> Board;
  rules::Card FromPile;  // I took it in this turn; some portals don't let me throw it back
  std::optional<Round> LastRound;
  std::string Winner;
  tables::Aside<Memory> Remembers;

 private:
  Seat* Find(const std::string& player);
  // My cards as an event tells them, and what I can lay with them.
  template <class Event>
  void Hold(const Event& event, const google::protobuf::RepeatedPtrField<Card>& hand);
  void SetPile(size_t size, const Card& top);
  void SetBoard(const google::protobuf::RepeatedPtrField<Combination>& board);
};

}  // namespace rummy
