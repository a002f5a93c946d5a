#pragma once
#include <algorithm>
#include <map>
#include <optional>

#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/parcheesi/parcheesi.pb.h"
#include "rules/parcheesi.h"
#include "tables/frame/aside.h"
#include "tables/frame/facts.h"
#include "tables/frame/payments.h"
#include "tables/service/roster.h"

namespace parcheesi {

// Messages by their own names; `Board`, `Move` and `Color` are the rules'.
namespace wire = quillongames::api::game::parcheesi;
using quillongames::api::game::group::JoinedEvent;
using quillongames::api::game::group::LeftEvent;
using rules::parcheesi::Color;

const char* HueOf(Color color);   // as pictures are named: "gold"
const char* ToneOf(Color color);  // "#FFB52B"

// Something that the player in turn may do, as the portal offered it: it goes back unchanged.
struct Offer {
  wire::Action Is;
  int Pawn = 0;  // by the board's number

  bool IsRoll() const { return Is.has_roll_kind(); }
  bool IsReward() const { return Is.has_reward_pawn_kind(); }
  bool IsOpening() const { return Is.has_open_blockade_kind(); }
  bool IsExit() const { return Is.has_move_pawn_kind() && rules::parcheesi::IsNest(From()); }
  uint32_t Index() const { return Movement().translation().pawn_index(); }  // as the portal counts
  int From() const { return int(Movement().translation().from().number()); }
  int To() const { return int(Movement().translation().to().number()); }
  int Steps() const;
  bool Captures() const { return Movement().reward() > 19; }
  std::vector<std::string> With() const;  // the dice
  bool operator==(const Offer& other) const { return Is.SerializeAsString() == other.Is.SerializeAsString(); }

 private:
  const wire::Table::Movement& Movement() const;
};

// A match as one player knows it: it takes a snapshot, then each event, and answers every question.
struct State {
  using Snapshot = wire::Match;
  using Pushed =
      tables::Messages<JoinedEvent, LeftEvent, wire::MatchCreatedEvent, wire::PlayerJoinedEvent, wire::PlayerLeftEvent,
                       wire::MatchStartedEvent, wire::MatchEndedEvent, wire::TurnChangedEvent, wire::TurnTimedOutEvent,
                       wire::TurnBlockedEvent, wire::DicesRolledEvent, wire::PawnMovedEvent, wire::PawnRewardedEvent,
                       wire::PawnCapturedEvent, wire::TripleDoublePenalizedEvent, wire::CashChargedEvent,
                       wire::CashPaidEvent, wire::ExtraTimeGivenEvent>;
  using Turns = tables::Messages<wire::TurnChangedEvent, wire::ExtraTimeGivenEvent>;
  using Vote = tables::Messages<wire::NextMatchVoteStartedEvent, wire::PlayerVotedForRematchEvent,
                                wire::NextMatchVoteFinishedEvent>;

  enum class Stage { Waiting, Playing, Ended };
  struct Die {
    std::string Index;
    int Value = 0;
    bool IsUsed = false;
    bool operator==(const Die&) const = default;
  };
  // How the board became what it is, for those who saw it: of no concern to the match.
  struct Seen {
    int Moves = 0, Rolls = 0, Turns = 0;  // how many there were
    int Pawn = 0;                         // that moved last
    std::vector<int> Way;                 // its cells, the first included
    bool IsSentHome = false;
    Color Captor = Color::None;  // of whom sent it home; none for three doubles
    double Seconds = 0;          // of the turn
    bool operator==(const Seen&) const { return true; }
  };

  State() = default;
  State(std::string me, const wire::Match& match, const tables::Sitting& sitting = {});

  void Take(const JoinedEvent& event) { Positions[event.player().id()] = event.player().position(); }
  void Take(const LeftEvent& event) {
    if (Is != Stage::Ended) Positions.erase(event.player_id());  // who has won is still seen
  }
  void Take(const wire::MatchCreatedEvent&) {}
  void Take(const wire::PlayerJoinedEvent& event);
  void Take(const wire::PlayerLeftEvent& event);
  void Take(const wire::MatchStartedEvent& event);
  void Take(const wire::MatchEndedEvent& event);
  void Take(const wire::TurnChangedEvent& event);
  void Take(const wire::TurnTimedOutEvent&) {}
  void Take(const wire::TurnBlockedEvent&) {}
  void Take(const wire::DicesRolledEvent& event);
  void Take(const wire::PawnMovedEvent& event);
  void Take(const wire::PawnRewardedEvent& event);
  void Take(const wire::PawnCapturedEvent& event);
  void Take(const wire::TripleDoublePenalizedEvent& event);
  void Take(const wire::CashChargedEvent&) {}
  void Take(const wire::CashPaidEvent& event) { Paid.To[event.player_id()] = int64_t(event.amount()); }
  void Take(const wire::ExtraTimeGivenEvent& event) { Last.Seconds = double(event.remaining().seconds()); }
  bool operator==(const State&) const = default;

  // How long an event takes to see.
  double Motion(const wire::TurnChangedEvent&) const { return rules::parcheesi::SecondsOfRoll; }
  double Motion(const wire::DicesRolledEvent&) const { return rules::parcheesi::SecondsOfRoll; }
  double Motion(const wire::TurnBlockedEvent&) const { return 0.8; }
  double Motion(const wire::PawnMovedEvent& event) const;
  double Motion(const wire::PawnRewardedEvent& event) const;
  double Motion(const wire::PawnCapturedEvent&) const { return rules::parcheesi::SecondsOfCapture; }
  double Motion(const wire::TripleDoublePenalizedEvent&) const { return rules::parcheesi::SecondsOfCapture; }

  // What the player may do.
  bool MayPlay() const { return Is == Stage::Playing && !Offers.empty() && InTurn != Color::None && InTurn == Mine(); }
  bool MustRoll() const { return MayPlay() && Offers.front().IsRoll(); }
  bool MayMove() const { return MayPlay() && !MustRoll(); }
  std::vector<Offer> OffersOf(int pawn) const;
  // What leads there; to the goal the shortest.
  const Offer* OfferTo(int pawn, int cell) const;
  const Offer* OfferWith(int pawn, const std::vector<std::string>& dice) const;
  // Wherever it may go, it goes beyond the goal and back.
  bool TurnsBack(int pawn) const;
  // All offers are of one kind, which leaves the player no choice of it.
  template <class Kind>
  bool MustAll(Kind kind) const {
    return !Offers.empty() && std::ranges::all_of(Offers, kind);
  }

  // Whichever pawn is taken, the board looks the same afterwards.
  bool HasOneMove() const {
    return MayMove() && MustAll([&first = Offers.front()](const Offer& offer) {
             return offer.To() == first.To() && (offer.From() == first.From() || (offer.IsExit() && first.IsExit()));
           });
  }

  // For the frame.
  std::vector<tables::SeatFacts> Seats() const;
  tables::TurnFacts Turn() const;
  bool IsPlaying() const { return Is == Stage::Playing; }
  int64_t Pot() const { return Chips; }
  int64_t Spent(const wire::CashChargedEvent& event) const {
    return event.player_id() == Me ? int64_t(event.amount()) : 0;
  }
  std::optional<tables::ScoreFacts> Scores() const { return std::nullopt; }
  std::optional<tables::EndFacts> End() const;
  tables::Cue Shows(const wire::TurnChangedEvent& event) const;
  tables::Cue Shows(const wire::TurnTimedOutEvent& event) const;
  tables::Cue Shows(const wire::TurnBlockedEvent& event) const;
  tables::Cue Shows(const wire::DicesRolledEvent& event) const;
  tables::Cue Shows(const wire::PawnRewardedEvent& event) const;
  tables::Cue Shows(const wire::MatchEndedEvent& event) const;

  Color Mine() const;
  // Whose nest stands at the lower left: mine, or the first player's for those who watch.
  Color Nearest() const;
  std::string PlayerOf(Color color) const;
  bool AreRivals(Color one, Color other) const;
  // Whose pawns a player moves: a partner's, once all their own are home.
  Color PlayedBy(Color color) const;

  std::string Me;
  Stage Is = Stage::Waiting;
  std::map<Color, std::string> Players;
  std::map<Color, int> Teams;
  std::map<std::string, uint32_t> Positions;  // of the table's members
  std::map<uint32_t, int> Numbers;            // the portal's index of each pawn, and the board's
  int64_t Chips = 0;
  rules::parcheesi::Board Board;
  std::vector<Die> Dice;
  Color InTurn = Color::None;
  std::vector<Offer> Offers;
  std::vector<Color> Winners;
  tables::Aside<int64_t> Prize;  // as the end tells it
  tables::Payments Paid;
  Seen Last;

 private:
  void SetPlayer(const wire::Player& player);
  void SetBoard(const wire::Board& board);
  void Number(const wire::Board& board);
  int PawnOf(uint32_t index) const;  // or 0
  template <class List>
  void SetOffers(const List& actions) {
    Offers.clear();
    for (const auto& action : actions) {
      if (action.kind_case() == wire::Action::KIND_NOT_SET) continue;
      Offers.push_back({action});
      Offers.back().Pawn = PawnOf(Offers.back().Index());
    }
  }
  uint32_t PositionOf(Color color) const;
  template <class List>
  void SetDice(const List& dice) {
    Dice.clear();
    for (const auto& die : dice) Dice.push_back({die.index(), int(die.value()), die.consumed()});
  }
  std::vector<int> WayOf(const wire::Translation& translation, int steps) const;
  int StepsWith(const wire::PawnMovedEvent& event) const;
  void Go(const wire::Translation& translation, int steps);
  void SendHome(const wire::Translation& translation, Color captor);
};

}  // namespace parcheesi
