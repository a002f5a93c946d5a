#pragma once
#include <algorithm>
#include <map>
#include <optional>

#include "quillongames/api/game/chinchon/chinchon.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "rules/chinchon.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/frame/payments.h"
#include "tables/service/roster.h"

namespace chinchon {

using namespace quillongames::api::game::chinchon;
using TableJoinedEvent = quillongames::api::game::group::JoinedEvent;
using TableLeftEvent = quillongames::api::game::group::LeftEvent;
using rules::Cards;

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = Match;
  // Only the table tells where somebody sits.
  using Pushed = tables::Messages<TableJoinedEvent, TableLeftEvent, JoinedEvent, LeftEvent, CashChargedEvent,
                                  CashPaidEvent, MatchStartedEvent, RoundStartedEvent, CardDealtEvent, BoardSetUpEvent,
                                  TurnChangedEvent, DeckCardTookEvent, DiscardedCardTookEvent, CardDiscardedEvent,
                                  AFKEvent, AFKCameBackEvent, RoundClosedEvent, RoundPlayerPlaysShownEvent,
                                  AfterRoundCardDiscardedEvent, RoundEndedEvent, PlayerReturnedEvent, MatchEndedEvent>;
  using Turns =
      tables::Messages<TurnChangedEvent, AFKCameBackEvent, RoundPlayerPlaysShownEvent, AfterRoundCardDiscardedEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  enum class Stage { Waiting, Playing, Closing, Between, Ended };
  struct Seat {
    std::string Player;
    int Held = 0;
    int Points = 0;  // or rounds won
    bool IsOut = false, MayReturn = false;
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
    bool operator==(const Round&) const = default;
  };
  // What only those know who were there: it makes the pictures right, and the match doesn't depend on it.
  struct Witnessed {
    Cards Pile;                                // from below, as far as it was seen
    std::map<rules::Card, std::string> By;     // who laid a card where it lies
    std::map<rules::Card, std::string> Taken;  // who took it from the pile and still holds it
    rules::Card Drawn;                         // by me, in this turn
    std::vector<std::string> Returned;         // since the last round
    bool IsChinchon = false;                   // this round was closed with one
    bool IsPlayedForMe = false;                // until my next turn
    // What the portal allows me, and with which card; after a lost line our own rules have to tell.
    std::optional<bool> MayClose, MayAdd;
    rules::Card Closing;
    bool operator==(const Witnessed&) const { return true; }
  };

  State() = default;
  State(std::string me, const Match& match, const tables::Sitting& sitting);

  void Take(const TableJoinedEvent& event);
  void Take(const JoinedEvent& event) { Chips = int64_t(event.pot()); }
  void Take(const TableLeftEvent& event);
  void Take(const LeftEvent& event);
  void Take(const CashChargedEvent&) {}
  void Take(const CashPaidEvent& event) { Paid.To[event.player_id()] = int64_t(event.amount()); }
  void Take(const MatchStartedEvent& event);
  void Take(const RoundStartedEvent& event);
  void Take(const CardDealtEvent& event);
  void Take(const BoardSetUpEvent& event);
  void Take(const TurnChangedEvent& event);
  void Take(const DeckCardTookEvent& event);
  void Take(const DiscardedCardTookEvent& event);
  void Take(const CardDiscardedEvent& event);
  void Take(const AFKEvent& event) { Seen.IsPlayedForMe |= event.player_id() == Me; }
  void Take(const AFKCameBackEvent& event) { Left = {double(event.turn_remaining().seconds())}; }
  void Take(const RoundClosedEvent& event);
  void Take(const RoundPlayerPlaysShownEvent& event);
  void Take(const AfterRoundCardDiscardedEvent& event);
  void Take(const RoundEndedEvent& event);
  void Take(const PlayerReturnedEvent& event);
  void Take(const MatchEndedEvent& event);
  bool operator==(const State&) const = default;

  double Motion(const CardDealtEvent&) const { return 0.1; }
  double Motion(const BoardSetUpEvent&) const { return 0.4; }
  double Motion(const DeckCardTookEvent&) const { return 0.3; }
  double Motion(const DiscardedCardTookEvent&) const { return 0.3; }
  double Motion(const CardDiscardedEvent&) const { return 0.3; }
  double Motion(const RoundClosedEvent&) const { return 0.8; }
  double Motion(const RoundPlayerPlaysShownEvent&) const { return 0.3; }
  double Motion(const AfterRoundCardDiscardedEvent&) const { return 0.35; }

  // What the player may do.
  bool MayPlay() const { return Is == Stage::Playing && !Me.empty() && InTurn == Me; }
  bool HasDrawn() const { return Hand.size() > size_t(rules::chinchon::HandSize); }
  bool MayDraw() const { return MayPlay() && !HasDrawn(); }
  bool MayThrow() const { return MayPlay() && HasDrawn(); }
  // Whether I may close, and add a card of mine to an open meld. With which one the portal judges: …
  bool MayClose() const { return MayThrow() && bool(Closing()); }
  bool MayTryToAdd() const;
  bool CanOthersAdd() const;  // to the melds of whoever shows theirs
  // … these are the ones that seem to do.
  rules::Card Closing() const;  // the best
  bool MayCloseWith(const rules::Card& card) const {
    return MayClose() && (card == Closing() || rules::chinchon::MayCloseWith(card, Hand, Pack));
  }
  int LeftWithout(const rules::Card& card) const;  // points, if I close with it
  // They count: what I have then, if it puts me out.
  std::optional<int> OutWith(const rules::Card& card) const;
  Cards Fitting(const Meld& meld) const;
  bool MayAdd(const rules::Card& card, const Meld& meld) const { return std::ranges::count(Fitting(meld), card) > 0; }
  bool MayAdd() const;
  bool IsBeingDealt() const { return Is == Stage::Playing && PileCount == 0 && InTurn.empty(); }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is != Stage::Waiting && Is != Stage::Ended; }
  int64_t Pot() const { return Chips; }
  int64_t Spent(const CashChargedEvent& event) const { return event.player_id() == Me ? int64_t(event.amount()) : 0; }
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  tables::Cue Shows(const BoardSetUpEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const RoundStartedEvent& event) const;
  tables::Cue Shows(const TurnChangedEvent& event) const;
  tables::Cue Shows(const DeckCardTookEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const DiscardedCardTookEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const CardDiscardedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const RoundClosedEvent& event) const;
  tables::Cue Shows(const RoundPlayerPlaysShownEvent& event) const;
  tables::Cue Shows(const AfterRoundCardDiscardedEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const PlayerReturnedEvent& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const { return {.Sound = "win", .Shining = {event.winner()}}; }

  std::vector<int> Around() const { return tables::SeatsAround(Places, Me, SeatCount); }
  const Seat* SeatOf(const std::string& player) const;

  std::string Me;
  Stage Is = Stage::Waiting;
  std::map<int, Seat> Places;  // by position
  int SeatCount = 0;
  Mode Playing = MODE_CLASSIC;
  rules::chinchon::Pack Pack = rules::chinchon::Pack::Forty;
  int Limit = 0;
  int64_t Bet = 0, Chips = 0;
  std::string InTurn;
  tables::Aside<double> Left;
  int Deck = 0, PileCount = 0;
  rules::Card PileTop;
  Cards Hand;
  std::string Closer, Showing;  // who closed, and whose melds lie open
  rules::Card ClosedWith;
  std::vector<Meld> Melds;
  std::optional<Round> LastRound;
  std::string Winner;
  tables::Payments Paid;
  Witnessed Seen;

 private:
  Seat* Find(const std::string& player);
  void Lay(const rules::Card& card, const std::string& player);
  template <class Event>
  void Draw(const Event& event);
  void SetMelds(const google::protobuf::RepeatedPtrField<Play>& plays);
};

}  // namespace chinchon
