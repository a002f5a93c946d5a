#pragma once
#include <map>
#include <optional>
#include <set>

#include "engine/latest.h"
#include "localportal/tables/freedom.h"
#include "localportal/tables/hosts.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.pb.h"

namespace localportal {

namespace group = quillongames::api::game::group;

class Tables;

// Seats, watchers, readiness, clocks, stakes, votes and the log of one table, whatever is played at it.
//
// People are those with a phone in their hand; residents sit beside them. While none of the people is here, a match
// stands still.
class Table : public engine::Owner {
 public:
  enum class Stage { Waiting, Playing, Voting, Closed };

  Table(Tables& tables, group::Group record, const Preset& preset);
  ~Table() { EndLife(); }

  const std::string& Id() const { return m_record.id(); }
  const std::string& GameId() const { return m_record.game_id(); }
  std::string Meta(const std::string& key) const;
  // With the match as it now is.
  group::Group Record() const;
  const Preset& Has() const { return m_preset; }
  Stage At() const { return m_stage; }
  int SeatOf(const std::string& player) const;
  int FreeSeats() const { return int(m_record.capacity()) - m_record.members_size(); }
  // Who sits here and has not left, without residents.
  std::vector<std::string> People() const;
  bool HasPeople() const { return !People().empty(); }
  // Whether somebody can sit down, if there is a free seat.
  bool IsGathering() const;
  // … who has not been invited.
  bool IsJoinable() const;
  // Whether a free seat is theirs to take. One waits for a friend who was just called here, until they answer.
  bool HasSeatFor(const std::string& player) const { return TakenFor(player).size() < m_record.capacity(); }
  // A private table is for whoever made it, was invited, or knows the password of its room.
  bool Admits(int64_t player) const;
  void Admit(int64_t player);

  Answer<group::JoinResponse> Join(const Account& who, uint32_t position, bool strict);
  // A line that comes back by itself has the call's id from before.
  void Watch(const std::string& player, const std::string& call, PushTo<group::WatchResponse> line);
  void Sync(const std::string& player, const std::string& requestId);
  void Ready(const std::string& player, bool isReady = true);
  bool Leave(const std::string& player);
  Answer<std::string> Conclude(const std::string& player, const std::string& call);
  Answer<std::string> Do(const std::string& player, const Any& move, const std::string& call);
  Answer<std::string> Vote(const std::string& player, bool accepts);
  // False if there would be too much of it.
  bool ChangeMeta(const std::map<std::string, std::string>& entries, bool replaces);
  static constexpr size_t LargestRecord = 64 * 1024;  // bytes; all who watch are told of each change
  void PutInto(const std::string& room);
  group::GroupOptions ChangeOptions(const group::ChangeOptionsRequest& request);
  // To all who watch, or to one of them.
  void Tell(const Any& event, const std::string& onlyTo = {});
  void ForgetTalk();
  void Say(const std::string& player, const std::string& words, const std::string& onlyTo = {});
  bool IsHere(const std::string& player) const;
  // Whether they have got up within the last minutes.
  bool HasJustLeft(const std::string& player) const;
  // Ends it for everybody.
  void Close(const std::string& cause);

  // Lets residents sit down until all seats but so many are taken. False if nobody is left who could.
  bool Invite(int leaveFree);

  // What a resident would do in this player's place, as the call that the player makes.
  std::optional<Any> Choose(const std::string& player, Mind& mind) const;
  Any Snapshot(const std::string& player) const;
  std::vector<Any> AfterSnapshot(const std::string& player) const;
  // As this player is told it.
  Any Told(const Any& message, const std::string& player) const { return Varies().Told(message, player); }
  const Freedom& Varies() const;
  // Whether this player's time to move runs.
  bool IsInTurn(const std::string& player) const;
  const Game& Played() const { return *m_game; }
  int Matches() const { return m_match; }
  void CutLineOf(const std::string& player);

 private:
  friend class Tables;
  // One entry of the log.
  enum class Deed { Move, Late, Go, Came, Left, Conclude, Owns };
  struct Step {
    Table::Deed Deed = Table::Deed::Go;
    int Seat = Effects::Nobody;
    std::string Data = {};  // the move, who came, or how many chips they own
    std::string Call = {};
  };
  // A resident's or an absent player's next move. Nothing runs for who has no more to do in this turn.
  using Thought = std::optional<engine::Routine>;

  group::Member* Find(const std::string& player);
  std::set<uint32_t> TakenFor(const std::string& player, bool isHere = false) const;
  Game::Deal Dealt() const;
  Game::Sitter SitterAt(const group::Member& member) const;
  Game::Moment Now() const;
  int ViewerOf(const std::string& player) const;
  bool IsResident(const std::string& player) const;
  bool IsAnybodyHere() const;
  bool AreAllHere() const;
  bool IsWatched() const;
  bool IsOnAnotherDevice(const std::string& player, const std::string& call);
  bool IsPlayedByPortal(const std::string& player) const;
  Mind MindFor(const std::string& player);
  double ThinksFor(const std::string& player);  // seconds

  void SetMeta(google::protobuf::Map<std::string, std::string> meta);
  void Gather();
  bool MayBegin() const;
  void BeginIfReady();
  void Begin();
  void Go();
  void Finish();
  void EndVote(const std::string& match);
  bool Works(const std::function<void()>& work);
  void Part(const std::string& player);  // from the seat, not from the stream
  void GetUpElsewhere(const std::string& player);
  void SetReady(group::Member& member, bool isReady);
  void SeeWhoRemains();
  void GiveUp(const std::string& why);
  void TellClosing(const std::string& cause);  // once
  void Tidy(double seconds);                   // since the last time
  bool IsAbsentFor(double seconds, const std::string& player) const;
  void FreeSeatsOfAbsent();

  Answer<std::string> Take(const Step& step);
  void TellBalances();
  Answer<std::string> Log(const Step& step, Effects& effects);
  Answer<std::string> Apply(const Step& step, Effects& effects);
  void Together(const std::function<void(Effects&)>& work);
  void Deliver(const Effects& effects, const std::vector<int64_t>& balances);
  void Push(const std::string& player, const Any& event);
  void Keep();
  void KeepAnswers();
  void Restore();  // as it was after the last kept step
  void StopAll();

  engine::Routine Clock(double seconds);
  engine::Routine Think(int seat, double seconds);
  void CallCompany();
  engine::Routine Company();
  engine::Routine CountVotes();
  engine::Routine Again();
  engine::Routine Chat(std::string occasion, std::string speaker = {});
  void Speak(const std::string& resident, const std::string& occasion);

  Tables& m_tables;
  const Preset& m_preset;
  const GameKind& m_kind;
  group::Group m_record;
  mutable Freedom m_freedom;
  std::unique_ptr<Game> m_game;
  Stage m_stage = Stage::Waiting;
  int m_match = 0, m_steps = 0;
  std::string m_legacy;
  int64_t m_maker = 0;  // nobody: the house has opened it, or the portal has begun anew since

  std::map<std::string, PushTo<group::WatchResponse>> m_watchers;
  std::map<std::string, std::vector<std::string>> m_devices;  // each player's calls for a line, the newest last
  std::map<std::string, std::string> m_owed;                  // snapshots asked for before their stream was there
  using Answers = std::map<std::pair<int, std::string>, std::string>;  // of a match's calls, by seat and call
  Answers m_answers, m_former;                                         // of this match, and of the one before
  std::map<std::string, bool> m_votes;
  std::set<std::string> m_winners;
  std::set<std::string> m_missed;  // let a turn pass without a line: the portal need not wait for them
  std::set<std::string> m_dozed;   // let a turn pass and have not moved since
  std::map<int, Thought> m_thoughts;
  engine::Latest m_clock, m_company, m_ballot, m_again;
  std::pair<int, uint32_t> m_turn;  // match and turn that the clock runs for
  double m_deadline = 0;
  bool m_isStill = false, m_isEnding = false, m_hasToldClosing = false;
  std::map<std::string, double> m_absent;  // who has no line, and since when
  std::map<std::string, double> m_left;    // who has got up, and when
  std::map<std::string, double> m_barred;  // who gets no seat, and until when
  struct Delay {
    double All = 0, Online = 0;
    int Sent = 0;  // away, without a line
  };
  std::map<std::string, Delay> m_delays;  // how long each has kept a full table waiting for the next match
  int64_t m_seen = 0;   // when one of the people was last here, by the wall clock: it counts on while no portal runs
  double m_since = 0;   // the table waits since then
  double m_wanted = 0;  // somebody has seen it in a list
};

}  // namespace localportal
