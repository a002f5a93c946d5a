#pragma once
#include <map>
#include <optional>
#include <set>

#include "quillongames/api/game/poker/poker.pb.h"
#include "rules/poker.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace poker {

using namespace quillongames::api::game::poker;
using rules::Cards;
using tables::Aside;

constexpr size_t InHand = 2, OnBoard = 5;

// No more of them than there can be, and none that no deck has.
template <class List>
Cards CardsIn(const List& list, size_t most) {
  Cards cards;
  for (const auto& card : list)
    if (cards.size() < most && card.rank() >= CARD_RANK_TWO && card.rank() <= CARD_RANK_ACE && card.suit() > 0 &&
        card.suit() <= CARD_SUIT_SPADES)
      cards.push_back({int(card.rank()), int(card.suit())});
  return cards;
}

// Whether a prize is what nobody had called: it only comes back.
inline bool IsUncalled(const MatchEndedEvent& ended, int prize) {
  return prize > 0 && prize == ended.prizes_size() - 1 && ended.prizes(prize).hand_rank() == HAND_RANK_INVALID;
}

constexpr double SecondsToShow = 3;  // or hide a hand

// A table as one player knows it: it takes a snapshot, then each event, and answers every question. A hand that is over
// stays to be looked at until the next one begins, and is of no concern any more.
struct State {
  using Snapshot = MatchSnapshot;
  using Pushed =
      tables::Messages<MatchStartedEvent, PlayerSeatedEvent, PlayerLeftEvent, PlayerKickedEvent,
                       PlayerBankRefilledEvent, PlayerCashPaidEvent, PlayerCashChargedEvent, BetEvent, CallEvent,
                       RaiseEvent, CheckEvent, FoldEvent, PlayerCardDealtEvent, BetRoundEndedEvent, FlopStartedEvent,
                       TurnStartedEvent, RiverStartedEvent, HandShownEvent, HandHiddenEvent, MatchEndedEvent,
                       PlayerInTurnChangedEvent, TurnTimeoutEvent, tables::group::ReadiedEvent>;
  using Turns = tables::Messages<PlayerInTurnChangedEvent>;

  struct Seat {
    std::string Player = {};
    int64_t Cash = 0;
    int64_t Bet = 0;  // in this round; it stays when the player leaves
    int Last = 0;
    bool IsIn = false, HasFolded = false, IsAllIn = false;
    Cards Hand = {};        // mine, or shown
    Aside<int> Backs = {};  // face down
    bool operator==(const Seat&) const = default;
  };
  // A hand that is over, as it lay on the table.
  struct Result {
    struct Payment {
      int Pot = 0;
      std::string Player;
    };
    std::map<int, Seat> Places;
    Cards Board;
    std::vector<int64_t> Pots;
    MatchEndedEvent Ended;
    std::vector<Payment> Paid;  // so far: the pots set out one after the other
    bool IsPaid(int pot, const std::string& player) const;
    void PayRest();
    int64_t DueTo(const std::string& player) const;
  };

  State() = default;
  State(std::string me, const MatchSnapshot& match);

  void Take(const MatchStartedEvent& event);
  void Take(const PlayerSeatedEvent& event);
  void Take(const PlayerLeftEvent& event);
  void Take(const PlayerKickedEvent& event) { Free(event.player().id()); }
  void Take(const PlayerBankRefilledEvent& event);
  void Take(const PlayerCashPaidEvent& event);
  void Take(const PlayerCashChargedEvent&) {}
  void Take(const BetEvent& event) { TakeBet(event, PLAYER_ACTION_BET); }
  void Take(const CallEvent& event) { TakeBet(event, PLAYER_ACTION_CALL); }
  void Take(const RaiseEvent& event) { TakeBet(event, PLAYER_ACTION_RAISE); }
  void Take(const CheckEvent& event);
  void Take(const FoldEvent& event);
  void Take(const PlayerCardDealtEvent& event);
  void Take(const BetRoundEndedEvent& event);
  void Take(const FlopStartedEvent& event);
  void Take(const TurnStartedEvent& event) { BeginStreet({event.card()}); }
  void Take(const RiverStartedEvent& event) { BeginStreet({event.card()}); }
  void Take(const HandShownEvent& event);
  void Take(const HandHiddenEvent& event);
  void Take(const MatchEndedEvent& event);
  void Take(const PlayerInTurnChangedEvent& event);
  void Take(const TurnTimeoutEvent&) {}
  void Take(const tables::group::ReadiedEvent& event) { Rests.Is[event.player_id()] = !event.ready(); }
  void Keep(const State& before);
  void Doubt();  // no hand has begun for long
  bool operator==(const State&) const = default;

  // How long an event takes to see.
  double Motion(const MatchStartedEvent&) const { return 0.9; }  // one blind after the other
  double Motion(const PlayerCardDealtEvent&) const { return 0.1; }
  double Motion(const BetEvent&) const { return 0.3; }
  double Motion(const CallEvent&) const { return 0.3; }
  double Motion(const RaiseEvent&) const { return 0.3; }
  double Motion(const BetRoundEndedEvent&) const { return Highest() > 0 ? 0.9 : 0; }
  double Motion(const FlopStartedEvent&) const { return 0.9; }
  double Motion(const TurnStartedEvent&) const { return 0.5; }
  double Motion(const RiverStartedEvent&) const { return 0.5; }
  double Motion(const HandShownEvent&) const { return 0.5; }
  double Motion(const MatchEndedEvent&) const { return 1; }
  double Motion(const PlayerCashPaidEvent&) const { return 0.4; }

  // What the player may do.
  bool May(PlayerAction action) const;
  bool MayPlay() const { return !Me.empty() && InTurn == Me && !Actions.empty(); }
  int64_t Highest() const;
  int64_t Price() const;        // of a call, for me
  int64_t LeastBet() const;     // of a bet or raise: what I would have on the cloth in all
  int64_t MostBet() const;      // all in
  bool MayRaise() const;        // or bet: I have more than a call costs, and somebody could still answer
  bool MayChooseAhead() const;  // what I do when it is my turn, which may still come
  int64_t Pots() const;         // with what lies before the players
  const Seat* Mine() const { return SeatOf(Me); }
  bool AmIn() const { return Mine() && Mine()->IsIn && !Mine()->HasFolded; }
  bool DoIRest() const { return Rests.Is.contains(Me) && Rests.Is.at(Me); }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return IsRunning && AmIn(); }
  bool IsWaiting() const;       // alone
  bool IsIdle() const;          // in company, ready to play, and yet no hand runs
  std::string Resting() const;  // who keeps the next hand from beginning, if I don't
  int64_t Spent(const MatchStartedEvent& event) const;
  int64_t Spent(const BetEvent& event) const { return SpentOn(event); }
  int64_t Spent(const CallEvent& event) const { return SpentOn(event); }
  int64_t Spent(const RaiseEvent& event) const { return SpentOn(event); }
  int64_t Spent(const MatchEndedEvent& event) const;
  tables::Cue Shows(const MatchStartedEvent&) const { return {.Sound = "chips"}; }
  tables::Cue Shows(const BetEvent& event) const { return HeardOf(event); }
  tables::Cue Shows(const CallEvent& event) const { return HeardOf(event); }
  tables::Cue Shows(const RaiseEvent& event) const { return HeardOf(event); }
  tables::Cue Shows(const CheckEvent&) const { return {.Sound = "pass"}; }
  tables::Cue Shows(const FoldEvent&) const { return {.Sound = "gather"}; }
  tables::Cue Shows(const PlayerCardDealtEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const FlopStartedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const TurnStartedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const RiverStartedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const BetRoundEndedEvent&) const { return {.Sound = Highest() > 0 ? "collect" : ""}; }
  tables::Cue Shows(const PlayerCashPaidEvent&) const { return {.Sound = Over.Is ? "collect" : ""}; }
  tables::Cue Shows(const TurnTimeoutEvent& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const;

  std::vector<int> Around() const;  // the chairs that there is a place for, clockwise from me
  const Seat* SeatOf(const std::string& player) const;

  std::string Me;
  std::map<int, Seat> Places;  // by chair
  int64_t BigBlind = 0;
  bool IsRunning = false;
  int Dealer = -1;
  Cards Board;
  std::vector<int64_t> Collected;  // the pots
  std::string InTurn;
  std::vector<int> Actions;
  Aside<double> Seconds;
  Aside<int> MyChair = {-1};  // also after I have lost it: the others stay where I saw them
  Aside<std::optional<Result>> Over;
  Aside<std::map<std::string, bool>> Rests;

 private:
  Seat* Find(const std::string& player) { return const_cast<Seat*>(SeatOf(player)); }
  void EndTurn();
  void Wake(const State& before);
  void Free(const std::string& player);
  bool IsFirstRound() const { return IsRunning && Board.empty() && SumOfPots() == 0; }
  int64_t SumOfPots() const;
  bool CanOthersBet() const;
  void BeginStreet(const std::vector<Card>& cards);
  template <class Event>
  int64_t SpentOn(const Event& event) const {
    return event.player().id() == Me && Mine() ? int64_t(event.chair_bet()) - Mine()->Bet : 0;
  }
  template <class Event>
  tables::Cue HeardOf(const Event& event) const {
    return {.Sound = int64_t(event.chair_bet()) > 3 * BigBlind ? "stack" : "chips"};
  }
  template <class Event>
  void TakeBet(const Event& event, PlayerAction action) {
    EndTurn();
    auto* seat = Find(event.player().id());
    if (!seat) return;
    seat->Cash = int64_t(event.player().cash());
    seat->Bet = int64_t(event.chair_bet());
    seat->IsAllIn = event.player().all_in();
    seat->Last = action;
  }
};

}  // namespace poker
