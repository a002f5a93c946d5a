#pragma once
#include "quillongames/api/game/tute/tute.pb.h"
#include "rules/tute.h"
#include "tables/service/gate.h"
#include "tables/tricks/trick_state.h"

namespace tute {

using namespace quillongames::api::game::tute;
using rules::CardFrom, rules::CardsFrom;
using tables::Aside;
namespace spanish = quillongames::api::game::gambling::cards;

struct Wire {
  using PlayerJoinedEvent = tute::PlayerJoinedEvent;
  using PlayerLeftEvent = tute::PlayerLeftEvent;
  using CashChargedEvent = tute::CashChargedEvent;
  using CashPaidEvent = tute::CashPaidEvent;
  using AFKEvent = tute::AFKEvent;
  using TurnChangedEvent = tute::TurnChangedEvent;
  using PlayableCardsEvent = tute::PlayableCardsEvent;
  using PlayPerformedEvent = tute::PlayPerformedEvent;
  using CardDealtEvent = tute::CardDealtEvent;
  using MatchStartedEvent = tute::MatchStartedEvent;
  using MatchEndedEvent = tute::MatchEndedEvent;
};

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State : tables::TrickStateOf<Wire> {
  using Base = tables::TrickStateOf<Wire>;
  using Snapshot = Match;
  // Only the table tells where somebody sits.
  using Pushed =
      tables::Messages<TableJoinedEvent, TableLeftEvent, PlayerJoinedEvent, PlayerLeftEvent, CashChargedEvent,
                       CashPaidEvent, MatchStartedEvent, RoundStartedEvent, CardDealtEvent, TrumpChosenEvent,
                       TurnChangedEvent, PlayableCardsEvent, AllowedAnnouncementsOnTrickEvent,
                       TrumpCardChangeAllowedOnTrickEvent, AnnouncementDeclaredEvent, TrumpCardChangedEvent,
                       PlayPerformedEvent, AFKEvent, TrickEndedEvent, RoundEndedEvent, MatchEndedEvent>;
  using Turns = tables::Messages<TurnChangedEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  // What I may declare: a twenty or a forty in a suit, or a tute.
  struct Offer {
    std::map<int, AnnouncementKind> Songs;
    bool HasTute = false;
    bool operator==(const Offer&) const = default;
    explicit operator bool() const { return HasTute || !Songs.empty(); }
  };
  struct Round {
    std::map<std::string, int> Points;  // by side
    std::string Winner;
    bool IsTute = false;
    bool operator==(const Round&) const = default;
  };
  // What was declared last, and how often something was: the screen shows each once.
  struct Call {
    std::string Player;
    rules::Cards Of;
    bool IsTute = false;
    int Number = 0;
  };

  State() = default;
  State(std::string me, const Match& match);

  using Base::Take;
  void Take(const MatchStartedEvent& event);
  void Take(const RoundStartedEvent& event);
  void Take(const CardDealtEvent& event);
  void Take(const TrumpChosenEvent& event);
  void Take(const AllowedAnnouncementsOnTrickEvent& event);
  void Take(const TrumpCardChangeAllowedOnTrickEvent& event);
  void Take(const AnnouncementDeclaredEvent& event);
  void Take(const TrumpCardChangedEvent& event);
  void Take(const PlayPerformedEvent& event);
  void Take(const TrickEndedEvent& event);
  void Take(const RoundEndedEvent& event);
  void Take(const MatchEndedEvent& event);
  bool operator==(const State&) const = default;

  double Motion(const RoundStartedEvent&) const { return 1.1; }  // the stock is laid out
  double Motion(const CardDealtEvent&) const { return IsTrumpChosen() ? 0.2 : IsLastDealt() ? 0.6 : 0.1; }
  double Motion(const TrumpChosenEvent&) const { return 0.5; }
  double Motion(const AnnouncementDeclaredEvent& event) const {
    return event.announcement().kind() == ANNOUNCEMENT_KIND_TUTE ? 2.5 : 0.5;
  }
  double Motion(const TrumpCardChangedEvent&) const { return 0.4; }
  double Motion(const PlayPerformedEvent&) const { return 0.5; }
  double Motion(const TrickEndedEvent&) const { return 1.5; }

  // What the player may do.
  bool MayDeclare() const { return MayPlay() && bool(Offered); }
  bool MayDeclare(int suit) const;
  bool MayDeclareTute() const { return MayPlay() && Offered.HasTute; }
  bool MayChangeTrump() const { return MayPlay() && bool(Changing); }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  std::vector<tables::SideFacts> Sides() const;
  std::optional<tables::ScoreFacts> Scores() const;
  std::optional<tables::EndFacts> End() const;
  using Base::Shows;
  tables::Cue Shows(const RoundStartedEvent&) const { return {.Sound = "shuffle"}; }
  tables::Cue Shows(const CardDealtEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const TrumpChosenEvent&) const { return {.Sound = "gather"}; }
  tables::Cue Shows(const AnnouncementDeclaredEvent& event) const;
  tables::Cue Shows(const TrumpCardChangedEvent& event) const;
  tables::Cue Shows(const TrickEndedEvent& event) const;
  tables::Cue Shows(const RoundEndedEvent& event) const;

  bool IsTrumpChosen() const { return bool(Upturned); }
  bool IsLastDealt() const;  // by the next card
  // The upturned card lies under the stock until it is drawn.
  bool IsTrumpLying() const { return IsTrumpChosen() && Playing == rules::tute::Mode::OneVsOne && !IsTrumpDrawn; }

  rules::tute::Mode Playing = rules::tute::Mode::OneVsOne;
  int Stock = 0;  // without the upturned card
  rules::Card Upturned;
  int Trump = 0;
  bool IsTrumpDrawn = false;
  std::map<std::string, int> Won;  // rounds, by side
  int Rounds = 0;                  // to win
  Offer Offered;
  rules::Card Changing;  // mine, for the upturned one
  std::optional<Round> LastRound;
  Aside<Call> Called;
  Aside<std::string> Changer;  // whose card the upturned one was before
  Aside<bool> IsPuzzled;       // a card came from an empty hand
};

}  // namespace tute
