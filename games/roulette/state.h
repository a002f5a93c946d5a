#pragma once
#include <map>
#include <set>

#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/roulette/roulette.pb.h"
#include "rules/roulette.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace roulette {

using namespace quillongames::api::game::roulette;
using quillongames::api::game::group::JoinedEvent;
using quillongames::api::game::group::LeftEvent;
using tables::Aside;

// Chips by the place where they lie.
using Stakes = std::map<int, int64_t>;
int64_t SumOf(const Stakes& stakes);

// The table as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = SyncView;
  using Pushed = tables::Messages<JoinedEvent, LeftEvent, MatchCreatedEvent, PlayerBetEvent, PlayerDeletedBetEvent,
                                  PlayerDeletedAllBetEvent, MatchWheeledEvent, PlayerWonBetEvent>;
  using Turns = tables::Messages<MatchCreatedEvent, MatchWheeledEvent>;

  enum class Stage { Waiting, Betting, Wheeling };

  State() = default;
  State(std::string me, const SyncView& table);

  void Take(const JoinedEvent& event) { Seat(event.player().id()); }
  void Take(const LeftEvent& event);
  void Take(const MatchCreatedEvent& event);
  void Take(const PlayerBetEvent& event);
  void Take(const PlayerDeletedBetEvent& event);
  void Take(const PlayerDeletedAllBetEvent& event);
  void Take(const MatchWheeledEvent& event);
  void Take(const PlayerWonBetEvent& event);
  bool operator==(const State&) const = default;

  // Whoever has joined others looks on until the next round; that the wheel turns may not have been told.
  bool LooksOn() const { return Is != Stage::Wheeling && !IsIn && Players.size() > 1; }
  bool MayPlay() const { return Is == Stage::Betting && Players.contains(Me) && !LooksOn(); }
  Stakes StakesOf(const std::string& player) const;
  std::string ChipOf(const std::string& player) const;  // the colour of theirs
  int64_t WonBy(const std::string& player) const { return Won.contains(player) ? Won.at(player) : 0; }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return !IsPaid.Is && Bets.contains(Me); }  // something can be lost
  bool IsWaiting() const { return false; }
  bool IsShowing() const { return Is == Stage::Wheeling && Bets.contains(Me); }
  int64_t Spent(const PlayerWonBetEvent& event) const;
  tables::Cue Shows(const PlayerBetEvent& event) const { return {.Sound = event.player_id() == Me ? "" : "chips"}; }
  tables::Cue Shows(const MatchWheeledEvent&) const { return {.Sound = Is == Stage::Betting ? "notice" : ""}; }

  std::string Me;
  Stage Is = Stage::Waiting;
  std::set<std::string> Players;
  std::map<std::string, Stakes> Bets;  // by player
  bool IsIn = false;                   // since betting began
  int Number = -1;                     // the winning one, as soon as the wheel turns
  std::map<std::string, int64_t> Won;
  Aside<double> Seconds;                  // of this stage
  Aside<std::vector<std::string>> Slots;  // where each is seen and in which colour; empty: free
  Aside<std::vector<Stakes>> Echoes;      // what the portal has told of my own bets and removals, since the snapshot
  Aside<int> Round;                       // counts on with each
  Aside<bool> IsPaid;                     // what this round has won

 private:
  void Seat(const std::string& player);
  void Change(const std::string& player, const Stakes& by);
};

}  // namespace roulette
