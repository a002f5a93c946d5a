#pragma once
#include "quillongames/api/game/rummy/rummy.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/pieces/pieces.h"
#include "tables/record/game_record.h"

// A game without rules for the frame's stories. It speaks rummy's messages and says what they say.
namespace standin {

using namespace quillongames::api::game::rummy;
using tables::Messages;
using tables::SeatFacts;

struct State {
  using Snapshot = Match;
  using Pushed = Messages<MatchStartedEvent, RoundPreparedEvent, TurnChangedEvent, DiscardedEvent, TurnTimedOutEvent,
                          RoundEndedEvent, MatchEndedEvent, BalanceUpdatedEvent>;
  using Turns = Messages<TurnChangedEvent>;
  using Vote = Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = Messages<PlayerReadiedForNextRoundEvent>;

  std::string Me;
  std::vector<std::string> Players;  // by seat
  std::string Playing;
  double Seconds = 0;
  bool IsStarted = false, ArePairs = false;  // 0 and 1 play against 2 and 3
  int64_t Reward = 0;
  std::map<std::string, int64_t> Points;
  std::optional<RoundEndedEvent> Round;
  std::optional<MatchEndedEvent> Result;

  State() = default;
  State(std::string me, const Match& match)
      : Me(std::move(me)),
        Players(match.options().max_members()),
        Playing(match.playing()),
        Seconds(double(match.options().turn_time().seconds())),
        IsStarted(match.started() && !match.ended()),
        ArePairs(match.options().express()),
        Reward(match.reward()) {
    for (const auto& [seat, player] : match.positions()) Players[seat] = player;
    for (const auto& [player, points] : match.points()) Points[player] = points;
  }
  void Take(const MatchStartedEvent& event) {
    IsStarted = true;
    Reward = event.reward();
    Round.reset();
    Result.reset();
  }
  void Take(const RoundPreparedEvent&) { Round.reset(); }
  void Take(const TurnChangedEvent& event) {
    Playing = event.player_id();
    Seconds = event.seconds();
  }
  void Take(const DiscardedEvent&) { Playing.clear(); }
  void Take(const TurnTimedOutEvent&) {}
  void Take(const BalanceUpdatedEvent&) {}
  void Take(const RoundEndedEvent& event) {
    Playing.clear();
    for (const auto& [player, points] : event.match_points()) Points[player] = points;
    Round = event;
  }
  void Take(const MatchEndedEvent& event) {
    IsStarted = false;
    Result = event;
  }

  double Motion(const DiscardedEvent&) const { return 1; }
  double Motion(const TurnTimedOutEvent&) const { return 1; }

  std::vector<SeatFacts> Seats() const {
    const auto me = std::find(Players.begin(), Players.end(), Me);
    const size_t first = me == Players.end() ? 0 : size_t(me - Players.begin());
    std::vector<SeatFacts> seats;
    for (size_t i = 0; i < Players.size(); ++i) {
      const size_t seat = (first + i) % Players.size();
      SeatFacts facts{.Player = Players[seat], .Position = uint32_t(seat)};
      if (ArePairs) facts.Side = seat / 2 == first / 2 ? tables::Side::Ally : tables::Side::Rival;
      if (IsStarted) {
        facts.Points = Points.contains(Players[seat]) ? Points.at(Players[seat]) : 0;
        facts.Of = 100;
        facts.Held = Players[seat] == Me ? -1 : 7;
      }
      seats.push_back(facts);
    }
    return seats;
  }
  tables::TurnFacts Turn() const {
    return Playing.empty() ? tables::TurnFacts() : tables::TurnFacts{{Playing}, Seconds};
  }
  bool IsPlaying() const { return IsStarted; }
  std::vector<tables::SideFacts> Sides() const {
    if (!ArePairs || !IsStarted) return {};
    return {{{Players[0], Players[1]}, 481, 501}, {{Players[2], Players[3]}, 289, 501}};
  }
  int64_t Pot() const { return Reward; }
  int64_t Spent(const BalanceUpdatedEvent& event) const { return event.player_id() == Me ? -event.amount() : 0; }
  tables::Cue Shows(const DiscardedEvent& event) const {
    return {.Sound = "flip", .Bubbles = {{event.player_id(), {"DRAW_FIRST"}}}, .Shining = {event.player_id()}};
  }
  tables::Cue Shows(const TurnTimedOutEvent&) const { return {.Notice = {"READY"}}; }
  std::optional<tables::ScoreFacts> Scores() const {
    if (!Round) return std::nullopt;
    tables::ScoreFacts facts{.Title = {"POK_RULES"}, .Rows = {"READY", "GENERIC_WATCH", "REMATCH"}};
    if (ArePairs)
      return facts.Columns = {{{Players[0], Players[1]}, {"+ 91", "390", "481"}, {}, true},
                              {{Players[2], Players[3]}, {"", "218", "289"}, {"card-back", "card-back"}}},
             facts;
    for (const auto& player : Players) {
      const bool isOut = std::count(Round->ko_players().begin(), Round->ko_players().end(), player) > 0;
      const auto points = std::to_string(Round->round_points().at(player));
      facts.Columns.push_back({.Players = {player},
                               .Values = {"+ " + points, std::to_string(Points.at(player)), isOut ? "K.O." : points},
                               .IsBest = player == Round->winner(),
                               .IsOut = isOut});
      if (isOut && player == Me) facts.ReturnPrice = 500;
    }
    return facts;
  }
  std::optional<tables::EndFacts> End() const {
    if (!Result) return std::nullopt;
    tables::EndFacts facts{.Winners = {Result->winner()}, .Prize = Result->total()};
    if (ArePairs) facts.Result = {{{}, 481}, {{}, 501}};
    if (ArePairs && Result->winner() == Me) std::swap(facts.Result[0], facts.Result[1]);
    return facts;
  }
  bool operator==(const State&) const { return false; }
};

inline const tables::Introduces<MatchDescriptor> record(
    {.Id = "rummy", .Scene = "StandInScene"}, [](const Options& options, uint32_t) {
      return rules::Choice{{{"players", "4"}, {"points", std::to_string(options.points())}}};
    });

class Controller
    : public tables::MatchOf<State, rpc::Rummy::SubmitRematchVote, rpc::Rummy::ReadyForNextRound, rpc::Rummy::Return> {
 public:
  using MatchOf::MatchOf;

  void Draw() { Wish<rpc::Rummy::DrawFromDeck>({}); }

 private:
  void Shows() override { Say(tables::Line{Now().Playing == Me() ? "GENERIC_WATCH" : ""}); }  // the game's advice
};

}  // namespace standin
