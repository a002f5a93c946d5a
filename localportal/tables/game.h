#pragma once
#include <google/protobuf/any.pb.h>
#include <google/protobuf/duration.pb.h>
#include <google/protobuf/timestamp.pb.h>

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "localportal/portal.h"
#include "rules/chance.h"
#include "rules/offer.h"

namespace localportal {

using google::protobuf::Any;

constexpr int64_t YearOne = -62135596800;  // a date for "not yet"

template <class Message>
Any Packed(const Message& message) {
  Any any;
  any.PackFrom(message);
  return any;
}

// Nothing, if nobody knows this type.
std::unique_ptr<google::protobuf::Message> Unpacked(const Any& any);

// What a move brings about, in its order. The table carries it out once the move is kept; a replay drops it.
class Effects {
 public:
  static constexpr int Nobody = -1;  // the viewer who has no seat
  explicit Effects(int seats) : m_seats(seats) {}
  // For a replay: nobody is told anything.
  static Effects Dropped(int seats) {
    Effects effects(seats);
    effects.m_isDropped = true;
    return effects;
  }

  template <class Event>
  void Tell(const Event& event) {
    if (m_isDropped) return;
    TellEach([any = Packed(event)](int) { return any; });
  }
  // To one seat, and what all others may know of it.
  template <class Event>
  void Tell(int seat, const Event& own, const Event& others) {
    TellEach([&](int viewer) { return Packed(viewer == seat ? own : others); });
  }
  template <class Event>
  void TellOnly(int seat, const Event& event) {
    TellEach([&](int viewer) { return viewer == seat ? Packed(event) : Any(); });
  }
  // A message for each viewer; an empty one is not sent. `make` runs at once, for Nobody first.
  void TellEach(const std::function<Any(int viewer)>& make);

  // Takes chips if negative. If they are too few, nothing of all this happens, and the move is refused.
  // `told` makes the event from the balance that there is then; without it, something else tells of them.
  void Pay(int seat, int64_t chips, std::function<Any(int64_t balance)> told = {});
  // Sends somebody away; where people come and go.
  void Unseat(int seat) { List.push_back({Kind::Unseat, seat}); }
  // Takes back that they are ready: the next hand is dealt without them.
  void Rest(int seat) { List.push_back({Kind::Rest, seat}); }
  // The game's pot (accounts/pots.h) takes its share of a stake. `told` makes the events from what is in it then.
  void Feed(int64_t stake, std::function<std::vector<Any>(int64_t chips)> told = {}) {
    List.push_back({.Kind = Kind::Feed, .Chips = stake, .OfPot = std::move(told)});
  }
  // Gives the pot to this seat: all that is in it by now, from which `told` makes the events.
  void WinPot(int seat, std::function<std::vector<Any>(int64_t chips)> told) {
    List.push_back({.Kind = Kind::WinPot, .Seat = seat, .OfPot = std::move(told)});
  }

  enum class Kind { Tell, Pay, Unseat, Rest, Feed, WinPot };
  struct Effect {
    Effects::Kind Kind = Kind::Tell;
    int Seat = Nobody;
    std::vector<Any> Seen = {};  // by viewer, Nobody first
    int64_t Chips = 0;
    int64_t Own = 0;  // of these, what the player had staked, which is no win: the table finds it out
    std::function<Any(int64_t)> Told = {};
    std::function<std::vector<Any>(int64_t)> OfPot = {};
  };
  std::vector<Effect> List;
  // Proofs look at each message while the game stands as it does when it tells.
  std::function<void(int viewer, const Any&)> Inspect;

 private:
  int m_seats;
  bool m_isDropped = false;
};

// Chance for those who choose moves, and how well they play: a resident's own, from 0 to 1.
struct Mind : rules::Chance {
  using Chance::Chance;
  double Skill = 1, Bold = 0.5;
  bool StandsIn = false;  // for one of the people, who may come back and would not want to risk or spend anything
  bool Errs() { return Between(0, 1) > 0.7 + 0.3 * Skill; }  // overlooks the better move
};

inline Refusal NotNow(const char* why) { return {engine::Status::FailedPrecondition, why}; }
inline Refusal NotYourTurn() { return NotNow("it is not your turn"); }

// What is played at one table: a match, a hand or a round after the other. The same seed and moves give the same match:
// it knows no clock, no chance but m_chance, and nobody's chips beyond those that it was told of.
//
// The table calls Gather whenever somebody sits down or leaves before it has begun, then Start, and then does what the
// turn says, until End.
class Game {
 public:
  struct Sitter {
    std::string Player, Name;  // no player: the seat is free
    int64_t Chips = 0;         // when it began
    bool IsReady = true;       // when it began: where people come and go, some sit it out
  };
  struct Deal {
    std::string MatchId;
    std::vector<Sitter> Seats;
    int64_t Bet = 0;
    Any Options;        // the preset's own
    int64_t Began = 0;  // seconds since 1970; 0: not yet
    uint64_t Seed = 0;
    std::string Before;  // what Legacy told when the last one ended
    int64_t Pot = 0;     // what was in the game's pot
  };
  // Who has to do something. A turn has one clock, however many moves it has.
  struct Turn {
    std::vector<int> Seats;      // for whoever lets the time run out, Choose moves
    std::vector<int> MayMove;    // these may do something and need not
    double Seconds = 0;          // if nobody has to move, Go comes when they are over
    double Least = 1, Most = 3;  // so long residents think: the quick ones less, the slow ones more
    uint32_t Number = 0;
    bool IsOver = true;
    bool IsAside = false;
  };
  // What the table knows, and the game does not.
  struct Moment {
    double Left = 0;        // seconds of the turn
    bool IsVoting = false;  // whether to play another one
  };
  virtual ~Game() = default;

  // Nobody, if they don't play this match.
  int SeatOf(const std::string& player) const;

  // What the table does with it.
  void GatherFor(const Deal& deal);
  void StartFor(const Deal& deal, Effects& effects);
  void Seat(int seat, const Sitter& who, Effects& effects);
  void Unseat(int seat, Effects& effects);
  Answer<std::string> Play(int seat, const Any& move, Effects& effects);
  void LetTimeRunOut(int seat, Effects& effects);
  const Deal& Dealt() const { return m_deal; }
  const Turn& InTurn() const { return m_turn; }

  // The match as this seat sees it, or somebody without one.
  virtual Any Snapshot(int viewer, const Moment& moment) const = 0;
  // What a snapshot cannot tell: it follows each one.
  virtual std::vector<Any> AfterSnapshot(int, const Moment&) const { return {}; }
  // The match as the list of tables shows it.
  virtual Any Described() const = 0;
  // A refusal must leave all as it was.
  virtual Answer<std::string> Move(int seat, const Any& move, Effects& effects) = 0;
  // A resident's move, and the one made for whoever lets the time run out. Sees only what the seat sees. Nothing: no
  // move.
  virtual Any Choose(int seat, const Any& seen, Mind& mind) const = 0;
  // The seconds of a turn in which nobody has to move are over.
  virtual void Go(Effects&) {}
  virtual void TimeRanOut(int, Effects&) {}
  // What is told before somebody who had let the time run out moves again, with so much left of the turn.
  virtual Any CameBack(int /*seat*/, double /*left*/) const { return {}; }

  // Somebody sat down, or has left. Before the start Gather has been called with it. Who leaves a running match keeps
  // the seat, and the portal plays on for them unless the game decides otherwise here; what they win stays in the
  // house.
  virtual void Came(int, Effects&) {}
  virtual void Left(int, const Sitter&, Effects&) {}
  // All others have gone: whoever plays on this seat's side wins.
  virtual void Conclude(int, Effects&) {}
  // What it reckons that somebody owns, if they play with all they have. They may spend and buy chips elsewhere: before
  // each step the table tells it of a balance that is another.
  virtual std::optional<int64_t> Reckoned(int) const { return std::nullopt; }
  virtual void Owns(int /*seat*/, int64_t /*chips*/, const Moment&, Effects&) {}
  // Partners share a side.
  virtual int SideOf(int seat) const { return seat; }

  // When it begins: here when all seats are taken and ready.
  virtual bool MayBegin(const std::vector<bool>& areReady) const;
  // People come and go while it runs.
  virtual bool IsOpen() const { return false; }
  // Whether somebody can leave this seat now without spoiling what the others see.
  virtual bool MayGetUp(int) const { return true; }
  // Whether somebody who stays away while others play gives up the seat.
  virtual bool NeedsPresence() const { return false; }
  virtual std::string Legacy() const { return {}; }

  // For the proof of secrets: the cards, tiles or numbers that this viewer may not see yet, as messages.
  virtual std::vector<Any> HiddenFrom(int) const { return {}; }

 protected:
  virtual void Gather() = 0;
  virtual void Start(Effects& effects) = 0;

  // These begin a new turn. AskAside is for what is no turn to the players: whether they are ready, or show their hand.
  void Ask(int seat, double seconds, double least = 1, double most = 3);
  void AskAside(std::vector<int> seats, double seconds, double least = 1, double most = 3);
  void Allow(std::vector<int> seats, double seconds, double least = 1, double most = 3);
  void Pause(double seconds) { Allow({}, seconds); }
  // So long somebody thinks at most about so many choices: an only one is taken at once.
  static double ThoughtOver(size_t choices) { return 1 + 0.4 * double(std::min<size_t>(choices, 5)); }
  // What a turn of theirs lasts and is told to last: less for who has let their last one pass.
  double SecondsFor(int seat, double usual) const;
  void End() { m_turn = {}; }
  // Has done what the turn asked; true if nobody is left in it.
  bool HasDone(int seat);
  bool IsInTurn(int seat) const;

  // An event of this match, or one about whoever sits there.
  template <class Event>
  Event About() const {
    Event event;
    event.set_match_id(m_deal.MatchId);
    return event;
  }
  template <class Event>
  Event About(int seat) const {
    auto event = About<Event>();
    event.set_player_id(PlayerAt(seat));
    return event;
  }

  const std::string& PlayerAt(int seat) const { return m_deal.Seats.at(size_t(seat)).Player; }
  // Has left the running match, and the portal plays on for them.
  bool HasLeft(int seat) const { return m_left.contains(seat); }
  // The side that wins when this one has come first: it, or the best of those who stayed if nobody is left of it.
  int WinnerFor(int first, const std::function<int64_t(int side)>& standing) const;
  std::vector<int> TakenSeats() const;
  int64_t AllBets() const { return m_deal.Bet * int64_t(TakenSeats().size()); }
  // Between rounds, after a snapshot: who has said that they are ready.
  template <class Event>
  void AddReadied(std::vector<Any>& more) const {
    for (const int seat : TakenSeats())
      if (!IsInTurn(seat)) more.push_back(Packed(About<Event>(seat)));
  }
  // Year 1 before it has begun, as all games have it.
  google::protobuf::Timestamp StartedAt() const;

  Deal m_deal;
  rules::Chance m_chance;

 private:
  void Note(int seat, const Turn& turn, bool isMissed);

  Turn m_turn;
  uint32_t m_turns = 0;
  bool m_isWaiting = true;
  std::set<int> m_left;
  struct LastTurn {
    uint32_t Number = 0;
    bool IsMissed = false;  // they let it pass without a move
  };
  std::map<int, LastTurn> m_lastTurns;  // of each seat
};

inline google::protobuf::Duration For(double seconds) {
  google::protobuf::Duration duration;
  duration.set_seconds(int64_t(seconds));
  duration.set_nanos(int32_t((seconds - double(int64_t(seconds))) * 1e9));
  return duration;
}

// One preset of a game: how many sit there, and the options in the game's own message.
template <class Options>
struct TableFor {
  int Seats = 0;
  Options Has;
  int64_t Access = 0;  // whoever sits down must have so many chips, even if nothing is charged for it
};

// The vote for another match, by the names of its messages. The table holds it.
template <class Call_, class Started_, class Voted_, class Finished_>
struct VoteBy {
  using Call = Call_;
  using Started = Started_;
  using Voted = Voted_;
  using Finished = Finished_;
};
template <class... Method>
struct Calls {};

// A game in its own messages:
//
//   class RummyGame : public GameOf<RummyGame, Match, Options> {
//    public:
//     using Moves = Calls<rpc::Rummy::Play, rpc::Rummy::Discard>;
//     using Vote = VoteBy<rpc::Rummy::SubmitRematchVote, NextMatchVoteStartedEvent, PlayerVotedForRematchEvent,
//                         NextMatchVoteFinishedEvent>;   if there is one
//     using Look = rpc::Rummy::Snapshot;                 a call that changes nothing, if there is one; it tells
//                                                        Seen, and ActionsIn it
//     using Charged = CashChargedEvent;                  what Pay tells; one that has both signs may stand for both
//     using Paid = CashPaidEvent;
//
//     static TableFor<Options> Means(const rules::Choice&);
//     Answer<PlayResponse> Do(int seat, const PlayRequest&, Effects&);   … one for each call
//     Match Seen(int viewer, const Moment&) const;
//     MatchDescriptor Descriptor() const;
//     Any Think(const Match& seen, int seat, Mind&) const;               a request, packed; mostly static
//     std::vector<Card> Hidden(int viewer) const;
//   };
//   const Hosts<RummyGame> rummy("rummy", rules::rummy::Offered());
template <class Self, class Match, class Options>
class GameOf : public Game {
 public:
  Any Snapshot(int viewer, const Moment& moment) const final { return Packed(Me().Seen(viewer, moment)); }
  Any Described() const final { return Packed(Me().Descriptor()); }
  Answer<std::string> Move(int seat, const Any& move, Effects& effects) final {
    return OneOf(typename Self::Moves(), seat, move, effects);
  }
  Any Choose(int seat, const Any& seen, Mind& mind) const final {
    Match match;
    seen.UnpackTo(&match);
    return Me().Think(match, seat, mind);
  }
  std::vector<Any> HiddenFrom(int viewer) const final {
    std::vector<Any> hidden;
    if constexpr (requires { Me().Hidden(viewer); })
      for (const auto& piece : Me().Hidden(viewer)) hidden.push_back(Packed(piece));
    return hidden;
  }

 protected:
  Options Chosen() const {
    Options options;
    m_deal.Options.UnpackTo(&options);
    return options;
  }
  // Gives chips, or takes them if negative, and tells all of it.
  void Pay(int seat, int64_t chips, Effects& effects) {
    if (chips < 0)
      PayAs<typename Self::Charged>(seat, chips, effects);
    else if (chips > 0)
      PayAs<typename Self::Paid>(seat, chips, effects);
  }
  void PaySide(int side, int64_t chips, Effects& effects) {
    auto winners = TakenSeats();
    std::erase_if(winners, [&](int seat) { return SideOf(seat) != side; });
    for (const int seat : winners) Pay(seat, chips / int64_t(winners.size()), effects);
  }
  // A descriptor but for who takes part, which games tell in different ways.
  template <class Descriptor>
  Descriptor Announced() const {
    Descriptor descriptor;
    descriptor.set_id(m_deal.MatchId);
    *descriptor.mutable_options() = Chosen();
    *descriptor.mutable_started_at() = StartedAt();
    return descriptor;
  }

 private:
  const Self& Me() const { return static_cast<const Self&>(*this); }

  template <class... Method>
  Answer<std::string> OneOf(Calls<Method...>, int seat, const Any& move, Effects& effects) {
    Answer<std::string> answer = Refusal{engine::Status::Unimplemented, "no such move"};
    ((move.Is<typename Method::Request>() && (answer = One<Method>(seat, move, effects), true)) || ...);
    return answer;
  }
  template <class Method>
  Answer<std::string> One(int seat, const Any& move, Effects& effects) {
    typename Method::Request request;
    if (!move.UnpackTo(&request)) return Refusal{engine::Status::InvalidArgument, "unreadable move"};
    const Answer<typename Method::Response> answer = static_cast<Self*>(this)->Do(seat, request, effects);
    if (answer.Refused()) return *answer.Refused();
    return answer.Given().SerializeAsString();
  }
  template <class Event>
  void PayAs(int seat, int64_t chips, Effects& effects) {
    Event event;
    event.set_match_id(m_deal.MatchId);
    if constexpr (requires { event.set_player_id(std::string()); })
      event.set_player_id(PlayerAt(seat));
    else if constexpr (requires { event.set_player(std::string()); })
      event.set_player(PlayerAt(seat));
    else
      event.mutable_player()->set_id(PlayerAt(seat));
    event.set_amount(std::is_signed_v<decltype(event.amount())> ? chips : std::abs(chips));
    effects.Pay(seat, chips, [event](int64_t balance) mutable {
      if constexpr (requires { event.set_total(balance); }) event.set_total(balance);
      if constexpr (requires { event.set_balance(balance); }) event.set_balance(balance);
      return Packed(event);
    });
  }
};

}  // namespace localportal
