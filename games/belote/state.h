#pragma once
#include <set>

#include "quillongames/api/game/belote/belote.pb.h"
#include "rules/belote.h"
#include "tables/service/gate.h"
#include "tables/tricks/trick_state.h"

namespace belote {

using namespace quillongames::api::game::belote;
using rules::CardFrom, rules::CardsFrom;
using tables::Aside;

struct Wire {
  using PlayerJoinedEvent = belote::PlayerJoinedEvent;
  using PlayerLeftEvent = belote::PlayerLeftEvent;
  using CashChargedEvent = belote::CashChargedEvent;
  using CashPaidEvent = belote::CashPaidEvent;
  using AFKEvent = belote::AFKEvent;
  using TurnChangedEvent = belote::TurnChangedEvent;
  using PlayableCardsEvent = belote::PlayableCardsEvent;
  using PlayPerformedEvent = belote::PlayPerformedEvent;
  using CardDealtEvent = belote::CardDealtEvent;
  using MatchStartedEvent = belote::MatchStartedEvent;
  using MatchEndedEvent = belote::MatchEndedEvent;
};

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State : tables::TrickStateOf<Wire> {
  using Base = tables::TrickStateOf<Wire>;
  using Snapshot = MatchView;
  // Only the table tells where somebody sits.
  using Pushed =
      tables::Messages<TableJoinedEvent, TableLeftEvent, PlayerJoinedEvent, PlayerLeftEvent, CashChargedEvent,
                       CashPaidEvent, MatchStartedEvent, RoundStartedEvent, CardDealtEvent, TentativeTrumpShownEvent,
                       AvailableSuitsForTrumpShown, TrumpDeclinedEvent, TrumpAcceptedEvent, TurnChangedEvent,
                       PlayableCardsEvent, PlayPerformedEvent, AFKEvent, DeclarationAnnouncedEvent,
                       DeclarationShownEvent, TrickSummarizedEvent, RoundSummarizedEvent, MatchEndedEvent>;
  using Turns = tables::Messages<TurnChangedEvent>;
  using Vote = tables::Messages<NextMatchVoteStartedEvent, PlayerVotedForRematchEvent, NextMatchVoteFinishedEvent>;
  using Readied = tables::Messages<PlayerReadiedForNextRoundEvent>;

  // What a side has written down in a round.
  struct Row {
    int Round = 0, Tricks = 0, Declared = 0, Prize = 0, Held = 0;
    bool operator==(const Row&) const = default;
  };
  struct Round {
    std::map<std::string, Row> Rows;  // by side
    std::string Winner;
    bool IsLevel = false;
    bool operator==(const Round&) const = default;
  };
  struct Shown {
    std::string Player;
    rules::Cards Of;
    bool operator==(const Shown&) const = default;
  };

  State() = default;
  State(std::string me, const MatchView& match);

  using Base::Take;
  void Take(const CardDealtEvent& event);
  void Take(const PlayableCardsEvent& event);
  void Take(const MatchStartedEvent& event);
  void Take(const RoundStartedEvent& event);
  void Take(const TentativeTrumpShownEvent& event) { Proposed = CardFrom(event.card()); }
  void Take(const AvailableSuitsForTrumpShown& event);
  void Take(const TrumpDeclinedEvent&);
  void Take(const TrumpAcceptedEvent& event);
  void Take(const PlayPerformedEvent& event);
  void Take(const DeclarationAnnouncedEvent& event);
  void Take(const DeclarationShownEvent& event) { Declared = {event.player_id(), CardsFrom(event.cards())}; }
  void Take(const TrickSummarizedEvent& event);
  void Take(const RoundSummarizedEvent& event);
  bool operator==(const State&) const = default;

  double Motion(const TentativeTrumpShownEvent&) const { return 0.3; }
  double Motion(const TrumpAcceptedEvent&) const { return 0.3; }
  double Motion(const PlayPerformedEvent&) const { return 0.3; }
  double Motion(const DeclarationAnnouncedEvent& event) const;
  double Motion(const TrickSummarizedEvent&) const { return 0.9 * TrickSeconds.Is; }

  // What the player may do.
  bool MayTake() const { return MayChoose() && !IsSecondPass(); }
  bool MayName(int suit) const;
  bool MayChoose() const { return MayPlay() && Proposed && !Trump; }
  // Only what the portal names.
  bool MayPlayCard(const rules::Card& card) const { return Trump && Playable && MayPlay(card); }
  bool IsSecondPass() const { return Election.Is > 1; }  // whoever is asked names a suit

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  std::optional<tables::ScoreFacts> Scores() const;
  using Base::Shows;
  tables::Cue Shows(const TurnChangedEvent& event) const;
  tables::Cue Shows(const RoundStartedEvent&) const { return {.Sound = "shuffle"}; }
  tables::Cue Shows(const TentativeTrumpShownEvent&) const { return {.Sound = "flip"}; }
  tables::Cue Shows(const TrumpDeclinedEvent& event) const;
  tables::Cue Shows(const TrumpAcceptedEvent& event) const;
  tables::Cue Shows(const DeclarationAnnouncedEvent& event) const;
  tables::Cue Shows(const TrickSummarizedEvent& event) const;
  tables::Cue Shows(const RoundSummarizedEvent& event) const;
  tables::Cue Shows(const MatchEndedEvent& event) const {
    return {.Sound = "win", .Shining = PlayersOf(event.winner())};
  }
  // How the taker has fared, as I see it; nothing for who only watches.
  tables::Line Verdict(const std::string& winner, bool isLevel) const;

  // Between two deals, and while one is under way.
  bool IsDealing() const;
  std::string Dealer() const;
  // The very card that the portal sent, since it must go back unchanged.
  belote::Card AsSent(const rules::Card& card) const;

  rules::Card Proposed;
  int Trump = 0;
  Aside<int> Election;  // its round: the second one is told to whom it asks
  std::string Taker, Starter;
  Shown Declared;
  std::optional<Round> LastRound;
  Aside<std::optional<std::set<int>>> Named;  // suits that may be, once they were told
  Aside<Declaration> Called;                  // belote or rebelote, just now
  Aside<std::map<rules::Card, belote::Card>> Sent;
  Aside<double> TrickSeconds, RoundSeconds;  // between two of them

 private:
  static std::string WinnerOf(const RoundSummarizedEvent& event);
  void Note(const google::protobuf::RepeatedPtrField<belote::Card>& cards);
  Trick TrickFrom(const MatchView::Round::Trick& trick) const;
  bool IsDecided() const;
};

}  // namespace belote
