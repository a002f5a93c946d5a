#pragma once
#include <map>
#include <optional>
#include <set>

#include "quillongames/api/game/dominoes/dominoes.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "rules/dominoes.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/frame/payments.h"
#include "tables/service/roster.h"

namespace dominoes {

using namespace quillongames::api::game::dominoes;
using quillongames::api::game::group::JoinedEvent;
using quillongames::api::game::group::LeftEvent;
using rules::dominoes::Laying;
using rules::dominoes::Tiles;
using tables::Aside;

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = Match;
  // Only the table tells where somebody sits.
  using Pushed =
      tables::Messages<JoinedEvent, LeftEvent, PlayerJoinedEvent, PlayerLeftEvent, CashChargedEvent, CashPaidEvent,
                       RoundStartedEvent, TilesDealtEvent, TurnChangedEvent, TurnGivenEvent, TilePlayedEvent,
                       TileTakenEvent, TurnPassedEvent, TurnTimedOutEvent, RoundEnded, MatchEndedEvent>;
  using Turns = tables::Messages<TurnChangedEvent, TurnGivenEvent, TileTakenEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  enum class Stage { Waiting, Playing, Between, Ended };
  struct Round {
    std::map<std::string, Tiles> Left;
    std::vector<int64_t> Scores;  // by side, from 1
    int Winner = 0;
    bool operator==(const Round&) const = default;
  };
  // What the portal lets me do in my turn: one kind of deed.
  struct Activity {
    Activity() = default;
    explicit Activity(const TurnActivity& activity);
    Player::Action Action = Player::ACTION_INVALID;
    std::vector<Laying> Moves;
    Aside<std::vector<Board::Move>> Told;  // the same as they came: one of them goes back
    std::set<int> Positions;               // in the stock
    bool operator==(const Activity&) const = default;
  };

  State() = default;
  State(std::string me, const Match& match, const tables::Sitting& sitting);

  void Take(const JoinedEvent& event);
  void Take(const LeftEvent& event);
  void Take(const PlayerJoinedEvent& event);
  void Take(const PlayerLeftEvent& event);
  void Take(const CashChargedEvent&) {}
  void Take(const CashPaidEvent& event) { Paid.To[event.player_id()] = int64_t(event.amount()); }
  void Take(const RoundStartedEvent& event);
  void Take(const TilesDealtEvent& event);
  void Take(const TurnChangedEvent& event);
  void Take(const TurnGivenEvent& event);
  void Take(const TilePlayedEvent& event);
  void Take(const TileTakenEvent& event);
  void Take(const TurnPassedEvent&) { EndTurn(); }
  void Take(const TurnTimedOutEvent&) { IsLate = {true}; }
  void Take(const RoundEnded& event);
  void Take(const MatchEndedEvent& event);
  bool operator==(const State&) const = default;

  double Motion(const TilesDealtEvent& event) const { return event.player_id() == Me ? 0.9 : 0; }
  double Motion(const TilePlayedEvent&) const { return 0.25; }
  double Motion(const TileTakenEvent&) const { return 0.25; }
  double Motion(const TurnPassedEvent&) const { return 0.3; }

  // Whether the table waits for me: to play, to take, or to pass.
  bool MayPlay() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me && !IsLate.Is; }
  bool MayTake() const { return MayPlay() && Offered.Action == Player::ACTION_TAKE_TILE; }
  // The moves that I am offered, and those with one tile: at one end, at the other, or at both.
  std::vector<Laying> Fitting() const;
  std::vector<Laying> MovesWith(const rules::dominoes::Tile& tile) const;
  Board::Move AsOffered(const Laying& move) const;
  // Both ends show the same, so that it is all the same where a tile goes.
  bool HasEqualEnds() const { return Chain.empty() || Chain.front().First == Chain.back().Second; }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is == Stage::Playing || Is == Stage::Between; }
  int64_t Pot() const { return Chips; }
  std::vector<tables::SideFacts> Sides() const;
  int64_t Spent(const CashChargedEvent& event) const { return event.player_id() == Me ? int64_t(event.amount()) : 0; }
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  tables::Cue Shows(const TilesDealtEvent& event) const;
  tables::Cue Shows(const TurnGivenEvent&) const { return {.Sound = "domino-turn"}; }
  tables::Cue Shows(const TilePlayedEvent& event) const;
  tables::Cue Shows(const TileTakenEvent& event) const;
  tables::Cue Shows(const TurnPassedEvent& event) const;
  tables::Cue Shows(const TurnTimedOutEvent& event) const;
  tables::Cue Shows(const RoundEnded& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const;

  std::vector<int> Around() const;  // positions in the order of turns, from mine
  int SideOf(const std::string& player) const;
  std::vector<std::string> PlayersOf(int side) const;

  std::string Me;
  Stage Is = Stage::Waiting;
  rules::dominoes::Mode Mode = rules::dominoes::Mode::OneVsOne;
  int64_t Target = 0, Chips = 0;
  std::map<int, std::string> Players;  // by position
  std::map<std::string, int> Teams, Held;
  std::map<int, int64_t> Totals;  // by side
  int RoundNumber = 0;
  std::string InTurn;
  Activity Offered;
  Tiles Hand, Chain;
  std::set<int> Stock;
  std::optional<Round> LastRound;
  int Winner = 0;
  tables::Payments Paid;
  Aside<double> TurnTime, Seconds;
  Aside<bool> IsLate;     // the time of whoever is in turn is over, and the portal plays for them
  Aside<bool> IsPuzzled;  // an event lacked what it should have told: only a snapshot helps

 private:
  void StartTurn(const std::string& player, uint32_t seconds);
  void EndTurn();
  std::vector<int> SidesAround() const;  // ours first
  int64_t TotalOf(int side) const;
};

// Its picture, which has the smaller half above.
std::string PictureOf(const rules::dominoes::Tile& tile);
// How it sounds when a tile is laid down.
std::string PlayedSound(const TilePlayedEvent& event);

}  // namespace dominoes
