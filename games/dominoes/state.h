#pragma once
#include <map>
#include <optional>
#include <set>

#include "quillongames/api/game/dominoes/dominoes.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "rules/dominoes.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace dominoes {

using namespace quillongames::api::game::dominoes;
using quillongames::api::game::group::JoinedEvent;
using rules::dominoes::Laying;
using rules::dominoes::Tiles;

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = Match;
  // Only the table tells where somebody sits.
  using Pushed = tables::Messages<JoinedEvent, PlayerJoinedEvent, PlayerLeftEvent, CashChargedEvent, RoundStartedEvent,
                                  TilesDealtEvent, TurnChangedEvent, TurnGivenEvent, TilePlayedEvent, TileTakenEvent,
                                  TurnPassedEvent, TurnTimedOutEvent, RoundEnded, MatchEndedEvent>;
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
  // Of no concern to the match: two who came at different times still know the same.
  template <class Value>
  struct Aside {
    Value Is = {};
    bool operator==(const Aside&) const { return true; }
  };

  State() = default;
  State(std::string me, const Match& match);

  void Take(const JoinedEvent& event);
  void Take(const PlayerJoinedEvent& event) { Chips = int64_t(event.pot()); }
  void Take(const PlayerLeftEvent& event);
  void Take(const CashChargedEvent&) {}
  void Take(const RoundStartedEvent& event);
  void Take(const TilesDealtEvent& event);
  void Take(const TurnChangedEvent& event);
  void Take(const TurnGivenEvent& event);
  void Take(const TilePlayedEvent& event);
  void Take(const TileTakenEvent& event);
  void Take(const TurnPassedEvent&) { InTurn.clear(); }
  void Take(const TurnTimedOutEvent&) {}
  void Take(const RoundEnded& event);
  void Take(const MatchEndedEvent& event);
  bool operator==(const State&) const = default;

  template <class Event>
  double Motion(const Event&) const {
    return 0;
  }
  double Motion(const TilesDealtEvent& event) const { return event.player_id() == Me ? 0.9 : 0; }
  double Motion(const TilePlayedEvent&) const { return 0.35; }
  double Motion(const TileTakenEvent&) const { return 0.25; }
  double Motion(const TurnPassedEvent&) const { return 0.3; }

  // What the player may do: play, or take, or nothing but wait for the pass.
  bool MayPlay() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me; }
  std::vector<Laying> Fitting() const;
  bool MayTake() const { return MayPlay() && Fitting().empty() && !Stock.empty(); }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is == Stage::Playing || Is == Stage::Between; }
  int64_t Pot() const { return Chips; }
  std::vector<tables::SideFacts> Sides() const;
  int64_t Spent(const CashChargedEvent& event) const { return event.player_id() == Me ? int64_t(event.amount()) : 0; }
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  template <class Event>
  tables::Cue Shows(const Event&) const {
    return {};
  }
  tables::Cue Shows(const TilesDealtEvent& event) const;
  tables::Cue Shows(const TilePlayedEvent&) const { return {.Sound = "peg"}; }
  tables::Cue Shows(const TileTakenEvent& event) const;
  tables::Cue Shows(const TurnPassedEvent& event) const;
  tables::Cue Shows(const TurnTimedOutEvent& event) const;
  tables::Cue Shows(const RoundEnded& event) const;

  std::vector<int> Around() const;  // positions in the order of turns, from mine
  int SideOf(int position) const { return rules::dominoes::SideOf(position, Mode); }
  std::vector<std::string> PlayersOf(int side) const;

  std::string Me;
  Stage Is = Stage::Waiting;
  rules::dominoes::Mode Mode = rules::dominoes::Mode::OneVsOne;
  int64_t Target = 0, Chips = 0;
  std::map<int, std::string> Players;  // by position
  std::map<std::string, int> Held;
  std::map<int, int64_t> Totals;  // by side
  int RoundNumber = 0;
  std::string InTurn;
  Tiles Hand, Chain;
  std::set<int> Stock;
  std::optional<Round> LastRound;
  int Winner = 0;
  Aside<double> Seconds;
  Aside<int> First;  // where in the chain the tile lies that began it
};

}  // namespace dominoes
