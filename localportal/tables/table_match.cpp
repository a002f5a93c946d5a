// The course of a match: whose turn it is, who plays for whom, the end, and the vote for another.
#include "engine/guard.h"
#include "localportal/tables/table_parts.h"
#include "localportal/tables/tables.h"

namespace localportal {

using engine::RealSeconds;
using engine::Status;
using namespace parts;

namespace {

constexpr int64_t AwaySeconds = 3600;  // so long the client offers the way back
constexpr double SecondsOfLine = 1;    // a move that is made in the last moment is still on its way
constexpr double VoteSeconds = 30;     // the score table may stand up to 12 s before the question comes

}  // namespace

Game::Deal Table::Dealt() const {
  Game::Deal deal;
  deal.MatchId = Id() + "-" + std::to_string(m_match + 1);
  deal.Seats.resize(m_record.capacity());
  for (const auto& member : m_record.members()) deal.Seats[member.position()] = SitterAt(member);
  deal.Bet = m_preset.Chosen.Bet;
  deal.Options = m_preset.Options;
  deal.Before = m_legacy;
  if (m_kind.PotChanged) deal.Pot = m_tables.m_pots.Read(GameId()).Chips;
  return deal;
}

Game::Moment Table::Now() const {
  return {m_stage == Stage::Playing ? std::max(0.0, m_deadline - engine::Loop::Current().RealTime()) : 0,
          m_stage == Stage::Voting};
}

Any Table::Snapshot(const std::string& player) const { return m_game->Snapshot(ViewerOf(player), Now()); }

void Table::Gather() {
  m_stage = Stage::Waiting;
  m_since = engine::Loop::Current().RealTime();
  m_game = m_kind.Make();
  m_game->GatherFor(Dealt());
}

bool Table::MayBegin() const {
  std::vector<bool> areReady(m_record.capacity());
  for (const auto& member : m_record.members()) areReady[member.position()] = member.ready();
  return m_game->MayBegin(areReady);
}

// Where nobody can join later, all have to be there: whoever has gone away would pay for a match without them.
void Table::BeginIfReady() {
  if (m_stage != Stage::Waiting) return;
  if (m_game->IsOpen() && !MayBegin()) return CallCompany();  // some of those who are there may have gone to rest
  if (MayBegin() && (m_game->IsOpen() ? IsWatched() : AreAllHere())) Begin();
}

void Table::Begin() {
  const auto start = [this](Effects& effects) {
    auto deal = Dealt();
    deal.Began = WallSeconds();
    deal.Seed = m_tables.Seeds.Next();
    m_stage = Stage::Playing;
    m_steps = 0;
    m_answers.clear();
    m_missed.clear();
    m_dozed.clear();
    m_winners.clear();
    m_delays.clear();
    ++m_match;
    m_tables.m_database.Run("DELETE FROM table_steps WHERE of = ?", {Id()});
    m_tables.m_database.Run("UPDATE tables SET match = ?, deal = ?, playing = 1 WHERE id = ?",
                            {int64_t(m_match), KeptDeal(deal), Id()});
    m_game->StartFor(deal, effects);
  };
  try {
    Together(start);
  } catch (const TooFewChips& broke) {
    std::string player;
    for (const auto& member : m_record.members())
      if (int(member.position()) == broke.Seat) player = member.player().id();
    if (!Works([&] { Part(player); })) m_again = Again();
    return;
  } catch (const std::exception& error) {
    Blame(error);
    m_again = Again();  // all have said that they are ready, and nobody says it twice
    return;
  }
  Go();
}

// For what nobody would call a second time if it failed.
bool Table::Works(const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (const std::exception& error) {
    Blame(error);
    return false;
  }
}

engine::Routine Table::Again() {
  co_await RealSeconds(1);
  if (m_stage == Stage::Playing)
    Go();
  else
    BeginIfReady();
}

Answer<std::string> Table::Do(const std::string& player, const Any& sent, const std::string& call) {
  const Any move = Varies().Heard(sent);
  if (Varies().Told(move, player).value() != sent.value()) {
    engine::ReportFault(m_kind.Id, "what was offered comes back otherwise: " + sent.ShortDebugString());
    return Refusal{Status::InvalidArgument, "this was not offered so"};
  }
  const int seat = ViewerOf(player);
  if (seat == Effects::Nobody || SeatOf(player) == Effects::Nobody)
    return Refusal{Status::PermissionDenied, "you do not sit here"};
  for (const auto* answers : {&m_answers, &m_former})
    if (const auto given = answers->find({seat, call}); !call.empty() && given != answers->end()) {
      ++m_tables.Repeated;
      return given->second;
    }
  if (m_stage == Stage::Playing) {
    if (m_dozed.contains(player))
      if (const Any event = m_game->CameBack(seat, Now().Left); !event.type_url().empty()) {
        m_dozed.erase(player);
        Tell(event);
      }
    return Take({Deed::Move, seat, move.SerializeAsString(), call});
  }
  Effects late(int(m_record.capacity()));  // some calls may come after the end, and change nothing
  return m_game->Move(seat, move, late);
}

// Whose turn it is, and what happens if they do nothing.
void Table::Go() {
  if (m_stage != Stage::Playing || m_isEnding) return;
  const auto& turn = m_game->InTurn();
  if (turn.IsOver) return Finish();
  const double now = engine::Loop::Current().RealTime();
  const std::pair number(m_match, turn.Number);
  const bool wasStill = std::exchange(m_isStill, false);
  if (number != m_turn || wasStill || !m_clock.IsRunning()) {
    StopAll();
    m_turn = number;
    m_deadline = now + turn.Seconds;
    m_clock = Clock(turn.Seconds + (turn.Seats.empty() ? 0 : SecondsOfLine));
  }
  auto seats = turn.Seats;
  seats.insert(seats.end(), turn.MayMove.begin(), turn.MayMove.end());
  std::erase_if(m_thoughts, [&](const auto& one) {
    if (std::ranges::count(seats, one.first)) return false;
    if (one.second) one.second->Stop();
    return true;
  });
  for (const int seat : seats)
    if (const auto& player = m_game->Dealt().Seats.at(size_t(seat)).Player;
        !m_thoughts.contains(seat) && IsPlayedByPortal(player))
      m_thoughts[seat] = Think(seat, ThinksFor(player));
}

void Table::StopAll() {
  for (const auto& [_, thought] : std::exchange(m_thoughts, {}))
    if (thought) thought->Stop();
  m_clock.Stop();
}

std::optional<Any> Table::Choose(const std::string& player, Mind& mind) const {
  const Any move = m_game->Choose(ViewerOf(player), Snapshot(player), mind);
  if (move.type_url().empty()) return std::nullopt;
  return AsCall(move, Id(), player);
}

// Who has left for good does not mind any more how their seat is played.
Mind Table::MindFor(const std::string& player) {
  Mind mind(m_tables.Whims.Next());
  if (const auto* resident = m_tables.m_residents.Find(std::atoll(player.c_str()))) {
    mind.Skill = resident->Has.Skill;
    mind.Bold = resident->Has.Bold;
  } else if (const auto* member = Find(player)) {
    mind.StandsIn = !member->ghost();
  }
  return mind;
}

double Table::ThinksFor(const std::string& player) {
  const auto* resident = m_tables.m_residents.Find(std::atoll(player.c_str()));
  const double slow = resident ? 1 - resident->Has.Quick : 0.5;
  const auto& turn = m_game->InTurn();
  return turn.Least + (turn.Most - turn.Least) * (slow + m_tables.Whims.Between(0, 1)) / 2;
}

engine::Routine Table::Think(int seat, double seconds) {
  co_await RealSeconds(seconds);
  const std::string player = m_game->Dealt().Seats.at(size_t(seat)).Player;
  Mind mind = MindFor(player);
  const auto move = Choose(player, mind);
  if (!move) {
    m_thoughts[seat].reset();  // they have nothing more to do in this turn
    co_return;
  }
  m_thoughts.erase(seat);
  // Where people come and go, whoever has gone without a word sits out after a while.
  if (m_game->IsOpen() && mind.StandsIn && Take({Deed::Late, seat}).Refused()) co_return;
  const auto answer = Take({Deed::Move, seat, move->SerializeAsString()});
  if (answer.Refused() && answer.Refused()->Code != Status::Unavailable)
    engine::ReportFault(m_kind.Id, "refuses what it chose itself: " + answer.Refused()->Text);
}

engine::Routine Table::Clock(double seconds) {
  const auto turn = m_turn;
  const auto isAway = [this] { return !m_game->IsOpen() && HasPeople() && !IsAnybodyHere(); };
  const auto lastsUntil = [this] { return double(m_seen + AwaySeconds - WallSeconds()); };
  if (!isAway() || lastsUntil() > 0) co_await RealSeconds(seconds);
  if (IsAnybodyHere()) m_seen = WallSeconds();
  if (isAway() && !m_game->InTurn().Seats.empty() && lastsUntil() > 0) {
    m_isStill = true;
    ++m_tables.StoodStill;
    co_await RealSeconds(lastsUntil());
    m_isStill = false;
  } else {
    co_await engine::NextFrame();  // not on the stack of the move before
  }
  if (m_game->InTurn().Seats.empty()) {
    if (!Take({Deed::Go}).Refused() && m_stage == Stage::Playing && m_turn == turn) GiveUp("nothing follows a pause");
    co_return;
  }
  std::set<int> late;
  while (m_stage == Stage::Playing && m_turn == turn && !m_game->InTurn().IsOver && !m_game->InTurn().Seats.empty()) {
    const int seat = m_game->InTurn().Seats.front();
    const std::string player = m_game->Dealt().Seats.at(size_t(seat)).Player;
    if (late.insert(seat).second) {
      ++m_tables.TimedOut;
      if (!IsHere(player)) m_missed.insert(player);
      m_dozed.insert(player);
      if (Take({Deed::Late, seat}).Refused()) co_return;
      continue;
    }
    Mind mind = MindFor(player);
    const auto move = Choose(player, mind);
    const auto answer = move ? Take({Deed::Move, seat, move->SerializeAsString()})
                             : Answer<std::string>(Refusal{Status::Internal, "no move"});
    if (!answer.Refused()) continue;
    if (answer.Refused()->Code != Status::Unavailable)
      GiveUp("no move for who lets the time run out: " + answer.Refused()->Text);
    co_return;
  }
}

// A game that cannot go on would leave its players waiting for ever.
void Table::GiveUp(const std::string& why) {
  engine::ReportFault(m_kind.Id, why);
  Close("the game cannot go on");
}

void Table::Finish() {
  StopAll();
  ++m_tables.Played;
  m_legacy = m_game->Legacy();
  const auto finish = [this] {
    m_tables.EmptyPot(Id());
    KeepAnswers();
    m_tables.m_database.Run("UPDATE tables SET playing = 0, legacy = ? WHERE id = ?", {m_legacy, Id()});
  };
  try {
    m_tables.m_database.Together(finish);
  } catch (const std::exception& error) {
    Blame(error);
    m_again = Again();
    return;
  }
  m_former = std::exchange(m_answers, {});
  if (m_record.concludable()) {
    m_record.set_concludable(false);
    Tell(Packed(About<group::ConcludedEvent>(m_record)));  // nothing else takes BecameConcludableEvent back
  }
  if (m_kind.Vote) {
    m_stage = Stage::Voting;
    m_votes.clear();
    Tell(m_kind.Vote->Started(m_game->Dealt().MatchId, WallSeconds(), VoteSeconds));
    m_ballot = CountVotes();
    Chat("end");
  }
  if (!m_game->IsOpen())
    for (auto& member : *m_record.mutable_members()) SetReady(member, false);
  Keep();
  if (m_kind.Vote) return;
  Gather();
  BeginIfReady();
}

// ---- Another match?

Answer<std::string> Table::Vote(const std::string& player, bool accepts) {
  const auto* member = Find(player);
  if (!member || member->ghost()) return Refusal{Status::PermissionDenied, "you do not sit here"};
  if (m_stage != Stage::Voting) return Refusal{Status::FailedPrecondition, "there is no vote"};
  const auto [vote, isNew] = m_votes.emplace(player, accepts);
  if (!isNew && vote->second == accepts) return std::string();
  vote->second = accepts;
  Tell(m_kind.Vote->Voted(m_game->Dealt().MatchId, player, accepts));
  return std::string();
}

engine::Routine Table::CountVotes() {
  m_deadline = engine::Loop::Current().RealTime() + VoteSeconds;
  std::map<std::string, double> answers;  // when each resident gives theirs
  for (const auto& member : m_record.members())
    if (IsResident(member.player().id()))
      answers[member.player().id()] = engine::Loop::Current().RealTime() + m_tables.Whims.Between(4, 10);
  while (engine::Loop::Current().RealTime() < m_deadline) {
    const bool areAllHere = std::ranges::all_of(m_record.members(), [this](const group::Member& member) {
      return member.ghost() || m_votes.contains(member.player().id());
    });
    if (areAllHere) break;
    co_await RealSeconds(0.5);
    for (const auto& [player, at] : answers) {
      if (engine::Loop::Current().RealTime() < at || m_votes.contains(player)) continue;
      const bool accepts = m_tables.Whims.Between(0, 1) < 0.9;
      Vote(player, accepts);
      if (!accepts) Works([&] { Speak(player, "bye"); });  // a full disk must not end the vote for all
    }
  }
  const std::string match = m_game->Dealt().MatchId;
  while (!Works([&] { EndVote(match); })) co_await RealSeconds(1);
}

void Table::EndVote(const std::string& match) {
  std::vector<std::string> gone;
  for (const auto& member : m_record.members()) {
    const auto vote = m_votes.find(member.player().id());
    if (member.ghost() || vote == m_votes.end() || !vote->second) gone.push_back(member.player().id());
  }
  for (auto& member : *m_record.mutable_members()) member.set_ghost(false);
  for (const auto& player : gone) {  // as long as that fails, the vote isn't over for anybody
    Part(player);
    if (m_stage == Stage::Closed) return;
  }
  Gather();  // the clients look at the table anew as soon as the vote is over
  Tell(m_kind.Vote->Finished(match));
  CallCompany();
}

}  // namespace localportal
