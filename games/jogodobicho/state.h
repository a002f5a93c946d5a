#pragma once
#include <map>
#include <memory>

#include "quillongames/api/game/jogodobicho/jogodobicho.pb.h"
#include "rules/jogodobicho.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace jogodobicho {

using namespace quillongames::api::game::jogodobicho;
using tables::Aside;

// The room as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = MatchSnapshot;
  using Pushed = tables::Messages<PlayerJoinedEvent, PlayerLeftEvent, PlayerKickedEvent, MatchCreatedEvent,
                                  MatchStartedEvent, PlayerCashChargedEvent, PlacedBetEvent, BettingTimeWasOverEvent,
                                  DrawResultEvent, BetsResultsEvent, PlayerCashPaidEvent, JackpotUpdatedEvent,
                                  JackpotWonEvent, MatchLeaderBoardEvent, MatchEndedEvent>;
  using Turns = tables::Messages<MatchStartedEvent>;

  // One of mine that the portal has taken, by its id.
  struct Placed {
    rules::jogodobicho::Bet Is;
    int64_t Stake = 0, Prize = 0;
    bool operator==(const Placed&) const = default;
  };

  State() = default;
  State(std::string me, const MatchSnapshot& match);
  // What a snapshot does not tell.
  void Keep(const State& before);

  void Take(const PlayerJoinedEvent& event) { Seat(event.player()); }
  void Take(const PlayerLeftEvent& event) { Unseat(event.player().id()); }
  void Take(const PlayerKickedEvent& event) { Unseat(event.player().id()); }
  void Take(const MatchCreatedEvent& event);
  void Take(const MatchStartedEvent& event) {
    if (event.has_match()) Read(event.match());
  }
  void Take(const PlayerCashChargedEvent& event);
  void Take(const PlacedBetEvent& event);
  void Take(const BettingTimeWasOverEvent&) { IsBetting = false; }
  void Take(const DrawResultEvent& event);
  void Take(const BetsResultsEvent& event);
  void Take(const PlayerCashPaidEvent& event) { Change(event.player(), int64_t(event.amount())); }
  void Take(const JackpotUpdatedEvent& event);
  void Take(const JackpotWonEvent&) {}
  void Take(const MatchLeaderBoardEvent& event);
  void Take(const MatchEndedEvent&) { Won.Is.clear(); }
  bool operator==(const State&) const = default;

  bool MayPlay() const { return IsBetting && Cash.contains(Me); }
  int64_t PrizeInAll() const;

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const { return MayPlay() ? tables::TurnFacts{{Me}, Seconds.Is, true} : tables::TurnFacts(); }
  bool IsPlaying() const { return !Bets.empty() && !IsCounted.Is; }  // a prize is paid only to who is there
  bool IsWaiting() const { return false; }
  bool IsShowing() const { return !IsBetting && !Bets.empty(); }
  // How long a room bets, waits before it does, and plays in all: seconds.
  struct Times {
    double Bets = 20, Wait = 5, InAll = 41;
  };
  Times TimesOf() const;
  std::vector<int64_t> Stakes() const;  // that may be chosen, in the portal's order

  std::string Me, Match;
  std::map<std::string, int64_t> Cash;  // of all who sit here; mine is the session's
  bool IsBetting = false;
  rules::jogodobicho::Draws Draws;
  std::map<std::string, Placed> Bets;
  // What this app has bet, by its id. The portal need not say whose a bet is, nor tell it again after a lost line.
  Aside<std::shared_ptr<std::map<std::string, Placed>>> Own = {std::make_shared<std::map<std::string, Placed>>()};
  int64_t Jackpot = 0;
  bool IsHot = false;
  Aside<int64_t> Charged;  // for the bet that is told next
  Aside<double> Seconds;   // until bets are no longer taken
  Aside<bool> IsCounted;   // it is known what my bets have won
  Aside<MatchSettings> Settings;
  Aside<std::vector<std::string>> Slots;                    // where each is seen; empty: free
  Aside<std::vector<std::pair<std::string, int64_t>>> Won;  // in this match, the most first

 private:
  void Read(const MatchSnapshot& match);
  void Seat(const Player& player);
  void Change(const Player& player, int64_t by);
  bool IsMine(const Player& player) const { return player.id().empty() || player.id() == Me; }
  void Unseat(const std::string& player);
};

}  // namespace jogodobicho
