#include "localportal/tables/table.h"

#include <QtCore/QDataStream>
#include <algorithm>

#include "engine/guard.h"
#include "engine/loop.h"
#include "localportal/profile/avatars.h"
#include "localportal/tables/tables.h"

namespace localportal {

using engine::RealSeconds;
using engine::Status;

namespace {

constexpr int64_t AwaySeconds = 3600;  // so long the client offers the way back
constexpr double VoteSeconds = 30;     // the score table may stand up to 12 s before the question comes
constexpr double PatienceSeconds = 60;
constexpr int64_t LonelySeconds = 300;

int64_t WallSeconds() {
  return std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

struct TooFewChips : std::runtime_error {
  explicit TooFewChips(int seat) : std::runtime_error("too few chips"), Seat(seat) {}
  int Seat;
};

QDataStream& operator<<(QDataStream& out, const std::string& text) { return out << QByteArray::fromStdString(text); }
QDataStream& operator>>(QDataStream& in, std::string& text) {
  QByteArray bytes;
  in >> bytes;
  text = bytes.toStdString();
  return in;
}
QDataStream& operator<<(QDataStream& out, const Game::Sitter& who) {
  return out << who.Player << who.Name << qint64(who.Chips);
}
QDataStream& operator>>(QDataStream& in, Game::Sitter& who) {
  qint64 chips = 0;
  in >> who.Player >> who.Name >> chips;
  who.Chips = chips;
  return in;
}

std::string KeptSitter(const Game::Sitter& who) {
  QByteArray bytes;
  QDataStream out(&bytes, QIODevice::WriteOnly);
  out << who;
  return bytes.toStdString();
}
Game::Sitter SitterFrom(const std::string& kept) {
  Game::Sitter who;
  QDataStream in(QByteArray::fromStdString(kept));
  in >> who;
  return who;
}

std::string KeptDeal(const Game::Deal& deal) {
  QByteArray bytes;
  QDataStream out(&bytes, QIODevice::WriteOnly);
  out << deal.MatchId << qint64(deal.Bet) << deal.Options.SerializeAsString() << qint64(deal.Began)
      << quint64(deal.Seed) << deal.Before << quint32(deal.Seats.size());
  for (const auto& seat : deal.Seats) out << seat;
  return bytes.toStdString();
}
Game::Deal DealFrom(const std::string& kept) {
  Game::Deal deal;
  QDataStream in(QByteArray::fromStdString(kept));
  std::string options;
  qint64 bet = 0, began = 0;
  quint64 seed = 0;
  quint32 seats = 0;
  in >> deal.MatchId >> bet >> options >> began >> seed >> deal.Before >> seats;
  deal.Bet = bet;
  deal.Began = began;
  deal.Seed = seed;
  deal.Options.ParseFromString(options);
  deal.Seats.resize(seats);
  for (auto& seat : deal.Seats) in >> seat;
  return deal;
}

// A full disk is nobody's fault and passes; anything else is the game's.
void Blame(const std::exception& error) {
  if (dynamic_cast<const std::logic_error*>(&error)) engine::ReportFault("Table", error.what());
}

void Forget(group::Group& record, const std::string& player) {
  auto& members = *record.mutable_members();
  auto& players = *record.mutable_players();
  members.erase(std::ranges::find(members, player, [](const auto& one) { return one.player().id(); }));
  players.erase(std::ranges::find(players, player, &group::Player::id));
}

template <class Event>
Event About(const group::Group& record) {
  Event event;
  event.set_group_id(record.id());
  return event;
}

}  // namespace

Table::Table(Tables& tables, group::Group record, const Preset& preset)
    : m_tables(tables),
      m_preset(preset),
      m_kind(*GameKind::Named(record.game_id())),
      m_record(std::move(record)),
      m_game(m_kind.Make()) {
  m_seen = WallSeconds();
  m_since = m_wanted = engine::Loop::Current().RealTime();
}

// ---- Who is there

group::Member* Table::Find(const std::string& player) {
  for (auto& member : *m_record.mutable_members())
    if (member.player().id() == player) return &member;
  return nullptr;
}

std::string Table::Meta(const std::string& key) const {
  const auto found = m_record.meta().find(key);
  return found == m_record.meta().end() ? std::string() : found->second;
}

int Table::SeatOf(const std::string& player) const {
  for (const auto& member : m_record.members())
    if (member.player().id() == player) return int(member.position());
  return Effects::Nobody;
}

bool Table::IsResident(const std::string& player) const {
  return m_tables.m_residents.IsResident(std::atoll(player.c_str()));
}

bool Table::IsHere(const std::string& player) const {
  const auto line = m_watchers.find(player);
  return line != m_watchers.end() && line->second.IsOpen();
}

bool Table::HasPeople() const {
  return std::ranges::any_of(m_record.members(), [this](const group::Member& member) {
    return !member.ghost() && !IsResident(member.player().id());
  });
}

bool Table::IsWatched() const {
  return std::ranges::any_of(m_watchers, [](const auto& one) { return one.second.IsOpen(); });
}

bool Table::IsAnybodyHere() const {
  return std::ranges::any_of(m_record.members(), [this](const group::Member& member) {
    return !member.ghost() && !IsResident(member.player().id()) && IsHere(member.player().id());
  });
}

bool Table::IsJoinable() const { return IsGathering() && FreeSeats() > 0 && !m_record.options().private_(); }

// Nobody waits for those who have gone, nor a second time for those who let a turn pass and have no line.
bool Table::IsPlayedByPortal(const std::string& player) const {
  if (IsResident(player)) return true;
  const auto member = std::ranges::find(m_record.members(), player, [](const auto& one) { return one.player().id(); });
  if (member == m_record.members().end() || member->ghost()) return true;
  return m_missed.contains(player) && !IsHere(player) && IsAnybodyHere();
}

// Who plays the match sees it from their seat. A seat at the table is something else: whoever takes one after the end
// may not see the cards of before.
int Table::ViewerOf(const std::string& player) const {
  const auto& seats = m_game->Dealt().Seats;
  const auto found = std::ranges::find(seats, player, &Game::Sitter::Player);
  return player.empty() || found == seats.end() ? Effects::Nobody : int(found - seats.begin());
}

group::Group Table::Record() const {
  group::Group record = m_record;
  record.set_match_id(m_game->Dealt().MatchId);
  *record.mutable_match_descriptor() = m_game->Described();
  return record;
}

// ---- Coming and going

Game::Sitter Table::SitterAt(const group::Member& member) const {
  const auto account = m_tables.m_accounts.Find(std::atoll(member.player().id().c_str()));
  return {member.player().id(), member.player().name(), account ? account->Chips : 0};
}

Answer<group::JoinResponse> Table::Join(const Account& who, uint32_t position, bool strict) {
  const std::string player = who.IdText();
  if (const auto* known = Find(player)) {
    if (known->ghost()) return Refusal{Status::FailedPrecondition, "you have left this match"};
  } else {
    std::set<uint32_t> taken;
    for (const auto& other : m_record.members()) taken.insert(other.position());
    if (taken.size() >= m_record.capacity())
      return Refusal{Status::ResourceExhausted, "the table is full, code(400105)"};
    if (!IsGathering()) return Refusal{Status::FailedPrecondition, "they play already, code(400105)"};
    if (strict && (taken.contains(position) || position >= m_record.capacity()))
      return Refusal{Status::AlreadyExists, "somebody sits there, code(311)"};
    if (who.Chips < m_preset.Chosen.Bet && !IsResident(player))
      return Refusal{Status::FailedPrecondition, "too few chips, code(400106)"};
    if (taken.contains(position) || position >= m_record.capacity())
      for (position = 0; taken.contains(position);) ++position;

    group::Member member;
    member.set_position(position);
    member.mutable_player()->set_id(player);
    member.mutable_player()->set_name(who.Username);
    member.mutable_player()->set_position(position);
    member.mutable_player()->set_avatar_url(AvatarOf(m_tables.m_portal, who));
    auto joined = About<group::JoinedEvent>(m_record);
    *joined.mutable_player() = member.player();
    const Step step{Deed::Came, int(position), KeptSitter(SitterAt(member))};
    const auto sit = [&](Effects& effects) {
      *m_record.add_players() = member.player();
      *m_record.add_members() = member;
      Keep();
      effects.Tell(joined);  // it has the name, so it goes before what the game tells
      Log(step, effects);
    };
    if (!Works([&] { Together(sit); })) return Refusal{Status::Unavailable, "the seat could not be kept"};
    m_since = engine::Loop::Current().RealTime();
    CallCompany();
    if (!IsResident(player)) Chat("hello");
    BeginIfReady();  // some games wait for nobody to be ready
  }
  group::JoinResponse response;
  *response.mutable_group() = Record();
  return response;
}

void Table::Watch(const std::string& player, PushTo<group::WatchResponse> line) {
  if (const auto old = m_watchers.extract(player)) old.mapped().End(Status::Cancelled, "there is a newer one");
  m_watchers.emplace(player, std::move(line));
  Push(player, Packed(About<group::Beacon>(m_record)));
  if (const auto owed = m_owed.extract(player)) Sync(player, owed.mapped());
  if (SeatOf(player) == Effects::Nobody) return;
  m_missed.erase(player);
  m_seen = WallSeconds();
  if (const auto thought = m_thoughts.extract(ViewerOf(player)); thought && thought.mapped())
    thought.mapped()->Stop();  // they play for themselves again
  if (m_isStill) Go();
  BeginIfReady();
}

void Table::Sync(const std::string& player, const std::string& requestId) {
  if (!IsHere(player)) {
    m_owed[player] = requestId;
    return;
  }
  group::SyncEvent event;
  event.set_request_id(requestId);
  event.set_player_id(player);
  *event.mutable_group() = Record();
  *event.mutable_match() = Snapshot(player);
  if (m_tables.Inspect) m_tables.Inspect(*m_game, ViewerOf(player), event.match());
  Push(player, Packed(event));
  for (const auto& more : AfterSnapshot(player)) {
    if (m_tables.Inspect) m_tables.Inspect(*m_game, ViewerOf(player), more);
    Push(player, more);
  }
  if (m_game->IsOpen()) BeginIfReady();  // also for who only watches
}

std::vector<Any> Table::AfterSnapshot(const std::string& player) const {
  auto more = m_game->AfterSnapshot(ViewerOf(player), Now());
  if (m_stage == Stage::Voting) {
    const std::string& match = m_game->Dealt().MatchId;
    more.push_back(m_kind.Vote->Started(match, WallSeconds(), m_deadline - engine::Loop::Current().RealTime()));
    for (const auto& [voter, accepts] : m_votes) more.push_back(m_kind.Vote->Voted(match, voter, accepts));
  }
  return more;
}

void Table::Ready(const std::string& player, bool isReady) {
  auto* member = Find(player);
  if (!member || (m_stage != Stage::Waiting && !m_game->IsOpen())) return;
  SetReady(*member, isReady);
  Keep();
  BeginIfReady();
}

void Table::SetReady(group::Member& member, bool isReady) {
  if (member.ready() == isReady) return;
  member.set_ready(isReady);
  auto event = About<group::ReadiedEvent>(m_record);
  event.set_player_id(member.player().id());
  event.set_ready(isReady);
  Tell(Packed(event));
}

bool Table::Leave(const std::string& player) {
  if (SeatOf(player) != Effects::Nobody && !Works([&] { Part(player); })) return false;
  m_watchers.erase(player);
  m_owed.erase(player);
  return true;
}

void Table::Part(const std::string& player) {
  auto* member = Find(player);
  if (!member || member->ghost()) return;
  const int seat = int(member->position());
  if (m_stage == Stage::Playing && !m_game->IsOpen()) {
    auto event = About<group::GhostinessChangedEvent>(m_record);
    event.set_player_id(player);
    event.set_ghost(true);
    const auto become = [&](Effects& effects) {
      Find(player)->set_ghost(true);
      Keep();
      effects.Tell(event);
    };
    Together(become);
    Take({Deed::Left, seat});
    SeeWhoRemains();
    return;
  }
  auto event = About<group::LeftEvent>(m_record);
  event.set_player_id(player);
  event.set_position(uint32_t(seat));
  const auto go = [&](Effects& effects) {
    Forget(m_record, player);
    Keep();
    effects.Tell(event);
    if (m_stage != Stage::Voting) Log({Deed::Left, seat}, effects);
  };
  Together(go);
  if (IsResident(player)) m_tables.m_residents.Leave(std::atoll(player.c_str()), Id());
  m_votes.erase(player);
  if (!HasPeople() && !IsResident(player)) return Close("everybody has left");
  if (m_stage == Stage::Playing) Go();
  CallCompany();
}

// In a running match that somebody has left.
void Table::SeeWhoRemains() {
  if (m_stage != Stage::Playing) return;
  if (!HasPeople()) return Close("everybody has left");
  std::set<int> sides;
  for (const auto& member : m_record.members())
    if (!member.ghost()) sides.insert(m_game->SideOf(int(member.position())));
  if (sides.size() > 1 || m_record.concludable()) return;
  m_record.set_concludable(true);
  Keep();
  Tell(Packed(About<group::BecameConcludableEvent>(m_record)));
}

Answer<std::string> Table::Conclude(const std::string& player, const std::string& call) {
  const int seat = SeatOf(player);
  if (seat == Effects::Nobody) return Refusal{Status::PermissionDenied, "you do not sit here"};
  if (m_stage != Stage::Playing) return Refusal{Status::FailedPrecondition, "the match is over, code(313)"};
  if (!m_record.concludable()) return Refusal{Status::FailedPrecondition, "others still play"};
  m_isEnding = true;
  const auto answer = Take({Deed::Conclude, seat, {}, call});
  if (answer.Refused()) {
    m_isEnding = false;
    return answer;
  }
  auto event = About<group::ConcludedEvent>(m_record);
  event.set_player_id(player);
  Tell(Packed(event));
  Close("concluded");
  return answer;
}

void Table::Close(const std::string& cause) {
  if (m_stage == Stage::Closed) return;
  m_isEnding = true;
  if (m_stage == Stage::Playing && !m_game->InTurn().IsOver) {  // the stakes go to whoever is left
    const auto left = std::ranges::find(m_record.members(), false, &group::Member::ghost);
    if (left != m_record.members().end()) Take({Deed::Conclude, int(left->position())});
  }
  EmptyPot();
  m_stage = Stage::Closed;
  StopAll();
  for (const auto& member : m_record.members())
    if (IsResident(member.player().id())) m_tables.m_residents.Leave(std::atoll(member.player().id().c_str()), Id());
  auto event = About<group::TerminatedEvent>(m_record);
  event.set_cause(cause);
  Tell(Packed(event));
  for (const auto& [_, line] : std::exchange(m_watchers, {})) line.End(Status::Aborted, cause);
  m_tables.Bury(Id());
}

void Table::ChangeMeta(const std::map<std::string, std::string>& entries, bool replaces) {
  const auto isOurs = [](const std::string& key) {
    return key.starts_with("game_metakey_") || key == "room_id" || key == "@room_id";
  };
  auto event = About<group::MetaChangedEvent>(m_record);
  *event.mutable_before() = m_record.meta();
  if (replaces) {
    std::map<std::string, std::string> kept;
    for (const auto& [key, value] : m_record.meta())
      if (isOurs(key)) kept[key] = value;
    *m_record.mutable_meta() = {kept.begin(), kept.end()};
  }
  for (const auto& [key, value] : entries)
    if (!isOurs(key)) (*m_record.mutable_meta())[key] = value;
  *event.mutable_after() = m_record.meta();
  Keep();
  Tell(Packed(event));
}

void Table::PutInto(const std::string& room) {
  auto event = About<group::MetaChangedEvent>(m_record);
  *event.mutable_before() = m_record.meta();
  (*m_record.mutable_meta())["@room_id"] = room;
  *event.mutable_after() = m_record.meta();
  Keep();
  Tell(Packed(event));
}

group::GroupOptions Table::ChangeOptions(const group::ChangeOptionsRequest& request) {
  auto event = About<group::OptionsChangedEvent>(m_record);
  *event.mutable_before() = m_record.options();
  auto& options = *m_record.mutable_options();
  for (const auto& option : request.options()) {
    if (option.has_language()) options.set_language(option.language());
    if (option.has_spectators()) options.set_spectators(option.spectators());
    if (option.has_private_()) options.set_private_(option.private_());
    if (option.has_idle_threshold()) *options.mutable_idle_threshold() = option.idle_threshold();
  }
  *event.mutable_after() = options;
  Keep();
  Tell(Packed(event));
  CallCompany();
  return options;
}

// ---- Residents

void Table::Invite(int leaveFree) {
  while (FreeSeats() > leaveFree) {
    const auto* guest = m_tables.Guest(*this);
    if (!guest || !m_tables.SitDown(guest->Id, Id())) return;
    Ready(guest->IdText());
  }
}

void Table::CallCompany() {
  if (IsGathering() && (!m_company || m_company->IsDone())) m_company = Company();
}

bool Table::IsGathering() const { return m_stage == Stage::Waiting || (m_stage == Stage::Playing && m_game->IsOpen()); }

// While one of the people waits at a public table, residents take the free seats one by one and get ready. Where people
// come and go, some seats stay free for those who come, and a resident goes if none is.
engine::Routine Table::Company() {
  while (IsGathering()) {
    co_await RealSeconds(m_tables.Whims.Between(0.5, 2));
    if (!IsGathering()) break;
    std::string unready, guest;
    for (const auto& member : m_record.members()) {
      if (!IsResident(member.player().id())) continue;
      guest = member.player().id();
      if (!member.ready()) unready = guest;
    }
    const int leaveFree = m_game->IsOpen() ? std::min(2, int(m_record.capacity()) - 2) : 0;
    const bool isFull = leaveFree > 0 && FreeSeats() == 0 && HasPeople() && !guest.empty();
    if (unready.empty() && !isFull && !(HasPeople() && IsJoinable() && FreeSeats() > leaveFree)) break;
    Works([&] {
      if (!unready.empty())
        Ready(unready);
      else if (isFull)
        Part(guest);
      else if (const auto* next = m_tables.Guest(*this))
        m_tables.SitDown(next->Id, Id());
    });
  }
}

// ---- The stream

void Table::Push(const std::string& player, const Any& event) {
  const auto line = m_watchers.find(player);
  if (line == m_watchers.end()) return;
  group::WatchResponse response;
  response.set_group_id(Id());
  *response.mutable_event() = event;
  line->second(response);
}

void Table::Tell(const Any& event, const std::string& onlyTo) {
  for (const auto& [player, _] : m_watchers)
    if (onlyTo.empty() || player == onlyTo) Push(player, event);
}

void Table::CutLineOf(const std::string& player) {
  if (const auto line = m_watchers.find(player); line != m_watchers.end())
    line->second.End(Status::Unavailable, "the line was cut");
}

// ---- The match

Game::Deal Table::Dealt() const {
  Game::Deal deal;
  deal.MatchId = Id() + "-" + std::to_string(m_match + 1);
  deal.Seats.resize(m_record.capacity());
  for (const auto& member : m_record.members()) deal.Seats[member.position()] = SitterAt(member);
  deal.Bet = m_preset.Chosen.Bet;
  deal.Options = m_preset.Options;
  deal.Before = m_legacy;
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

void Table::BeginIfReady() {
  if (m_stage != Stage::Waiting) return;
  std::vector<bool> areReady(m_record.capacity());
  for (const auto& member : m_record.members()) areReady[member.position()] = member.ready();
  if (!m_game->MayBegin(areReady) || (m_game->IsOpen() && !IsWatched())) return;
  Begin();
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
    m_winners.clear();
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

Answer<std::string> Table::Do(const std::string& player, const Any& move, const std::string& call) {
  const int seat = ViewerOf(player);
  if (seat == Effects::Nobody || SeatOf(player) == Effects::Nobody)
    return Refusal{Status::PermissionDenied, "you do not sit here"};
  if (const auto given = m_answers.find({seat, call}); !call.empty() && given != m_answers.end()) {
    ++m_tables.Repeated;
    return given->second;
  }
  if (m_stage == Stage::Playing) return Take({Deed::Move, seat, move.SerializeAsString(), call});
  Effects late(int(m_record.capacity()));  // some calls may come after the end, and change nothing
  return m_game->Move(seat, move, late);
}

Answer<std::string> Table::Apply(const Step& step, Effects& effects) {
  switch (step.Deed) {
    case Deed::Move: {
      Any move;
      if (!move.ParseFromString(step.Data)) return Refusal{Status::InvalidArgument, "unreadable move"};
      return m_game->Move(step.Seat, move, effects);
    }
    case Deed::Late:
      m_game->TimeRanOut(step.Seat, effects);
      break;
    case Deed::Go:
      m_game->Go(effects);
      break;
    case Deed::Came:
      m_game->Seat(step.Seat, SitterFrom(step.Data), effects);
      break;
    case Deed::Left:
      m_game->Unseat(step.Seat, effects);
      break;
    case Deed::Conclude:
      m_game->Conclude(step.Seat, effects);
      break;
  }
  return std::string();
}

// Applies a step and keeps it, if a match is running.
Answer<std::string> Table::Log(const Step& step, Effects& effects) {
  const auto answer = Apply(step, effects);
  if (answer.Refused()) effects.List.clear();
  if (answer.Refused() || m_stage != Stage::Playing) return answer;
  m_tables.m_database.Run(
      "INSERT INTO table_steps (of, number, deed, seat, data, call, seen) VALUES (?, ?, ?, ?, ?, ?, ?)",
      {Id(), int64_t(m_steps++), int64_t(step.Deed), int64_t(step.Seat), step.Data, step.Call, m_seen});
  return answer;
}

Answer<std::string> Table::Take(const Step& step) {
  Answer<std::string> answer = std::string();
  const auto take = [&](Effects& effects) { answer = Log(step, effects); };
  try {
    Together(take);
  } catch (const TooFewChips&) {
    answer = Refusal{Status::FailedPrecondition, "too few chips, code(400106)"};
  } catch (const std::exception& error) {
    Blame(error);
    answer = Refusal{Status::Unavailable, error.what()};
    m_again = Again();
    return answer;
  }
  if (answer.Refused()) return answer;
  if (!step.Call.empty()) m_answers.emplace(std::pair(step.Seat, step.Call), answer.Given());
  Go();
  return answer;
}

// The log, the payments and the state change together or not at all; nobody hears of it before.
void Table::Together(const std::function<void(Effects&)>& work) {
  Effects effects(int(m_record.capacity()));
  if (m_tables.Inspect)
    effects.Inspect = [this](int viewer, const Any& seen) { m_tables.Inspect(*m_game, viewer, seen); };
  std::vector<int64_t> balances;
  int64_t pot = 0;
  const auto all = [&] {
    work(effects);
    for (const auto& effect : effects.List) {
      if (effect.Kind != Effects::Kind::Pay) continue;
      const std::string player = m_game->Dealt().Seats.at(size_t(effect.Seat)).Player;
      const auto* member = Find(player);
      if (effect.Chips > 0 && (!member || member->ghost())) {
        balances.push_back(-1);
        continue;
      }
      const auto balance = m_tables.m_accounts.Pay(std::atoll(player.c_str()), effect.Chips);
      if (!balance) throw TooFewChips(effect.Seat);
      balances.push_back(*balance);
      pot -= effect.Chips;
    }
    if (pot) m_tables.m_database.Run("UPDATE tables SET pot = pot + ? WHERE id = ?", {pot, Id()});
    if (m_tables.FailAfter > 0 && --m_tables.FailAfter == 0) throw std::runtime_error("the disk is full");
  };
  try {
    m_tables.m_database.Together(all);
  } catch (...) {
    Restore();
    throw;
  }
  Deliver(effects, balances);
}

void Table::Deliver(const Effects& effects, const std::vector<int64_t>& balances) {
  auto balance = balances.begin();
  std::vector<std::string> sentAway, resting;
  for (const auto& effect : effects.List) {
    if (effect.Kind == Effects::Kind::Tell) {
      for (const auto& [player, _] : m_watchers)
        if (const Any& seen = effect.Seen.at(size_t(ViewerOf(player) + 1)); !seen.type_url().empty())
          Push(player, seen);
    } else if (effect.Kind == Effects::Kind::Pay) {
      if (effect.Told && *balance >= 0) Tell(effect.Told(*balance));
      if (effect.Chips > 0) m_winners.insert(m_game->Dealt().Seats.at(size_t(effect.Seat)).Player);
      ++balance;
    } else {
      auto& list = effect.Kind == Effects::Kind::Unseat ? sentAway : resting;
      list.push_back(m_game->Dealt().Seats.at(size_t(effect.Seat)).Player);
    }
  }
  for (const auto& player : resting)
    if (auto* member = Find(player)) SetReady(*member, false);
  for (const auto& player : sentAway) Part(player);
}

// Whose turn it is, and what happens if they do nothing.
void Table::Go() {
  if (m_stage != Stage::Playing || m_isEnding) return;
  const auto& turn = m_game->InTurn();
  if (turn.IsOver) return Finish();
  const double now = engine::Loop::Current().RealTime();
  const std::pair number(m_match, turn.Number);
  const bool wasStill = std::exchange(m_isStill, false);
  if (number != m_turn || wasStill || !m_clock || m_clock->IsDone()) {
    StopAll();
    m_turn = number;
    m_deadline = now + turn.Seconds;
    m_clock = Clock(turn.Seconds);
  }
  auto seats = turn.Seats;
  seats.insert(seats.end(), turn.MayMove.begin(), turn.MayMove.end());
  std::erase_if(m_thoughts, [&](const auto& one) {
    if (std::ranges::count(seats, one.first)) return false;
    if (one.second) one.second->Stop();
    return true;
  });
  for (const int seat : seats)
    if (!m_thoughts.contains(seat) && IsPlayedByPortal(m_game->Dealt().Seats.at(size_t(seat)).Player)) {
      m_thoughts[seat] = Think(seat, m_tables.Whims.Between(turn.Least, turn.Most));
    }
}

void Table::StopAll() {
  for (const auto& [_, thought] : std::exchange(m_thoughts, {}))
    if (thought) thought->Stop();
  if (const auto clock = std::exchange(m_clock, std::nullopt)) clock->Stop();
}

std::optional<Any> Table::Choose(const std::string& player, Mind& mind) const {
  const Any move = m_game->Choose(ViewerOf(player), Snapshot(player), mind);
  if (move.type_url().empty()) return std::nullopt;
  return AsCall(move, Id(), player);
}

engine::Routine Table::Think(int seat, double seconds) {
  co_await RealSeconds(seconds);
  const std::string player = m_game->Dealt().Seats.at(size_t(seat)).Player;
  Mind mind(m_tables.Whims.Next());
  if (const auto* resident = m_tables.m_residents.Find(std::atoll(player.c_str()))) {
    mind.Skill = resident->Has.Skill;
    mind.Bold = resident->Has.Bold;
  }
  const auto move = Choose(player, mind);
  if (!move) {
    m_thoughts[seat].reset();  // they have nothing more to do in this turn
    co_return;
  }
  m_thoughts.erase(seat);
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
      if (Take({Deed::Late, seat}).Refused()) co_return;
      continue;
    }
    Mind mind(m_tables.Whims.Next());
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
    EmptyPot();
    m_tables.m_database.Run("UPDATE tables SET playing = 0, legacy = ? WHERE id = ?", {m_legacy, Id()});
  };
  try {
    m_tables.m_database.Together(finish);
  } catch (const std::exception& error) {
    Blame(error);
    m_again = Again();
    return;
  }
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
    for (const auto& [player, at] : answers)
      if (engine::Loop::Current().RealTime() >= at && !m_votes.contains(player))
        Vote(player, m_tables.Whims.Between(0, 1) < 0.9);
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
  Gather();  // the clients look at the table anew as soon as the vote is over
  for (const auto& player : gone) {
    Part(player);
    if (m_stage == Stage::Closed) return;
  }
  Tell(m_kind.Vote->Finished(match));
  CallCompany();
}

// ---- Those whom others wait for

void Table::Tidy() {
  const double now = engine::Loop::Current().RealTime();
  if (!HasPeople()) {
    if (!IsWatched() && now > m_wanted + PatienceSeconds) Close("nobody comes");
    return;
  }
  if (m_stage != Stage::Waiting) return;
  if (!IsAnybodyHere()) {
    if (WallSeconds() > m_seen + LonelySeconds) Close("nobody is here");
    return;
  }
  if (m_game->IsOpen()) return;
  if (now < m_since + PatienceSeconds) return;
  std::vector<std::string> late;
  for (const auto& member : m_record.members())
    if (const auto& player = member.player().id();
        !IsResident(player) && (!IsHere(player) || (!member.ready() && FreeSeats() == 0)))
      late.push_back(player);
  for (const auto& player : late)
    if (m_stage == Stage::Waiting) Works([&] { Part(player); });
}

// ---- What outlives the program

void Table::Keep() {
  m_tables.m_database.Run(
      "INSERT INTO tables (id, record, preset) VALUES (?, ?, ?) ON CONFLICT (id) DO UPDATE SET record = "
      "excluded.record",
      {Id(), m_record.SerializeAsString(), m_preset.Id});
}

void Table::Restore() {
  auto& database = m_tables.m_database;
  const auto row = database.Ask("SELECT record, match, deal, playing, legacy FROM tables WHERE id = ?", {Id()}).at(0);
  m_record.ParseFromString(row.Text(0));
  m_match = int(row.Int(1));
  m_legacy = row.Text(4);
  m_steps = 0;
  m_answers.clear();
  if (row.Int(3) == 0) {
    if (m_stage == Stage::Voting) return;
    std::vector<std::string> ghosts;  // a vote that the program's end cut short
    for (const auto& member : m_record.members())
      if (member.ghost()) ghosts.push_back(member.player().id());
    for (const auto& player : ghosts) Forget(m_record, player);
    Gather();
    return;
  }
  m_stage = Stage::Playing;
  m_game = m_kind.Make();
  Effects dropped = Effects::Dropped(int(m_record.capacity()));
  m_game->StartFor(DealFrom(row.Text(2)), dropped);
  for (const auto& kept :
       database.Ask("SELECT deed, seat, data, call, seen FROM table_steps WHERE of = ? ORDER BY number", {Id()})) {
    const Step step{Deed(kept.Int(0)), int(kept.Int(1)), kept.Text(2), kept.Text(3)};
    const auto answer = Apply(step, dropped);
    if (answer.Refused()) throw std::logic_error("a kept move is refused: " + answer.Refused()->Text);
    if (!step.Call.empty()) m_answers.emplace(std::pair(step.Seat, step.Call), answer.Given());
    m_seen = kept.Int(4);
    ++m_steps;
  }
}

// What nobody has won stays in the house, and what a game pays beyond its stakes comes from there.
void Table::EmptyPot() {
  auto& database = m_tables.m_database;
  database.Run("UPDATE house SET chips = chips + (SELECT pot FROM tables WHERE id = ?)", {Id()});
  database.Run("UPDATE tables SET pot = 0 WHERE id = ?", {Id()});
}

}  // namespace localportal
