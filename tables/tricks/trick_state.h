#pragma once
#include <map>
#include <optional>
#include <set>

#include "quillongames/api/game/group/events.pb.h"
#include "rules/cards_told.h"
#include "rules/tricks.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/frame/payments.h"

namespace tables {

// What the states of all trick games know: who sits where and with whom, who holds how much, the trick and the totals.
struct TrickState {
  enum class Stage { Waiting, Playing, Between, Ended };
  struct Play {
    std::string Player;
    rules::Card Is;
    int Worth = 0;
    bool operator==(const Play&) const = default;
  };
  using Trick = std::vector<Play>;

  std::string Me;
  Stage Is = Stage::Waiting;
  int SeatCount = 2;
  bool InPairs = false, IsClockwise = true;
  std::map<int, std::string> Players;        // by position
  std::map<std::string, std::string> Teams;  // by player, while a match in pairs runs
  std::set<std::string> Gone;                // who has left the running match: the portal plays on for them
  std::map<std::string, int> Held;           // cards, by player
  std::map<std::string, int64_t> Totals;     // by side: a team, or a player
  int64_t Target = 0, Chips = 0;
  std::string InTurn;
  Aside<double> Seconds;
  rules::Cards Hand;
  std::optional<rules::Cards> Playable;  // in my turn; without it all are free
  Trick Lying;                           // in the middle
  Aside<Trick> Last;                     // the one before, as far as it was seen
  Aside<std::string> LastWinner;
  std::string Winner;  // the side that has won the match
  Payments Paid;
  Aside<std::map<rules::Card, std::string>> Known;  // cards that all have seen go into a player's hand
  bool operator==(const TrickState&) const = default;

  bool MayPlay() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me; }
  bool MayPlay(const rules::Card& card) const;
  std::string SideOf(const std::string& player) const;
  std::string SideNamed(const std::string& name) const;               // by a player, or by the team itself
  std::vector<std::string> PlayersOf(const std::string& side) const;  // me first
  std::vector<std::string> SidesAround() const;                       // ours first
  int64_t TotalOf(const std::string& side) const;

  std::vector<int> Around() const;              // positions, clockwise from mine
  int SeatOf(const std::string& player) const;  // its place in Around; -1 if there is none

  // For the frame.
  std::vector<SeatFacts> Seats() const;
  std::vector<SideFacts> Sides() const;
  TurnFacts Turn() const;
  bool IsPlaying() const { return Is == Stage::Playing || Is == Stage::Between; }
  int64_t Pot() const { return Chips; }
  std::optional<EndFacts> End() const;

 protected:
  void Sit(int position, const std::string& player);
  void Leave(const std::string& player);
  // A snapshot tells that it is over, and these are the sides' results.
  void EndWithBestOf(const std::map<std::string, int64_t>& results);
  void ClearRound();
  void TakeCard(const std::string& player, const std::optional<rules::Card>& card);
  void Lay(const Play& play);
  void EndTrick(const std::string& winner);
  void EndMatch(const std::string& winner);
  template <class List>
  void SetTeams(const List& teams) {
    Teams.clear();
    for (const auto& team : teams)
      for (const auto& player : team.players()) Teams[player] = team.id();
  }
};

// The same with the messages that such games name alike: `struct Wire { using CardDealtEvent = …; … };`
template <class Wire>
struct TrickStateOf : TrickState {
  using TableJoinedEvent = quillongames::api::game::group::JoinedEvent;
  using TableLeftEvent = quillongames::api::game::group::LeftEvent;

  void Take(const TableJoinedEvent& event) { Sit(int(event.player().position()), event.player().id()); }
  void Take(const TableLeftEvent& event) {
    if (Is == Stage::Waiting) Leave(event.player_id());
  }
  void Take(const typename Wire::PlayerJoinedEvent& event) {
    Gone.erase(event.player_id());
    Chips = int64_t(event.pot());
  }
  void Take(const typename Wire::PlayerLeftEvent& event) {
    Leave(event.player_id());
    Chips = int64_t(event.pot());
  }
  void Take(const typename Wire::CashChargedEvent&) {}
  void Take(const typename Wire::CashPaidEvent& event) {
    Paid.To[event.player_id().empty() ? Me : event.player_id()] = int64_t(event.amount());
  }
  void Take(const typename Wire::MatchStartedEvent& event) {
    SetTeams(event.teams());
    Chips = int64_t(event.pot());
    Gone.clear();
    Winner.clear();
    Paid = {};
  }
  void Take(const typename Wire::AFKEvent&) {}
  void Take(const typename Wire::TurnChangedEvent& event) {
    InTurn = event.to_player_id();
    Seconds = {double(event.duration().seconds())};
  }
  void Take(const typename Wire::PlayableCardsEvent& event) {
    if (event.player_id() == Me) Playable = rules::CardsFrom(event.playable_cards());
  }
  void Take(const typename Wire::CardDealtEvent& event) {
    TakeCard(event.player_id(), event.has_card() ? std::optional(rules::CardFrom(event.card())) : std::nullopt);
  }
  void Take(const typename Wire::MatchEndedEvent& event) { EndMatch(event.winner()); }

  int64_t Spent(const typename Wire::CashChargedEvent& event) const {
    const bool isMine = event.player_id().empty() || event.player_id() == Me;
    return isMine ? int64_t(event.amount()) : 0;
  }

  template <class Event>
  Cue Shows(const Event&) const {
    return {};
  }
  Cue Shows(const typename Wire::TurnChangedEvent& event) const {
    if (event.to_player_id() != Me) return {};
    return {.Sound = "notice"};
  }
  Cue Shows(const typename Wire::PlayPerformedEvent&) const { return {.Sound = "flip"}; }
  Cue Shows(const typename Wire::AFKEvent& event) const {
    if (event.player_id() != Me) return {};
    return {.Notice = {"TABLE_AUTOPLAY"}};
  }
};

}  // namespace tables
