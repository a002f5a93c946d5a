// Who sits at a table and who hears of it. table_match.cpp plays the match, table_log.cpp keeps it and pays.
#include "localportal/tables/table.h"

#include <algorithm>

#include "localportal/profile/avatars.h"
#include "localportal/tables/table_parts.h"
#include "localportal/tables/tables.h"

namespace localportal {

using engine::RealSeconds;
using engine::Status;
using namespace parts;

namespace {

constexpr double PatienceSeconds = 60;
constexpr int64_t LonelySeconds = 300;
constexpr int64_t ResidentsChips = 1'000'000'000;  // the house gives them what they need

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
  const int64_t chips = account ? account->Chips : 0;
  return {member.player().id(), member.player().name(),
          IsResident(member.player().id()) ? std::max(chips, ResidentsChips) : chips, member.ready()};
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
    if (!IsGathering()) return Refusal{Status::FailedPrecondition, "they play already, code(400103)"};
    if (strict && (taken.contains(position) || position >= m_record.capacity()))
      return Refusal{Status::AlreadyExists, "somebody sits there, code(311)"};
    if (who.Chips < m_preset.Access && !IsResident(player))
      return Refusal{Status::FailedPrecondition, "too few chips, code(400115)"};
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
// come and go, some seats stay free for those who come, and a resident goes if none is; but if those who are there
// cannot play, since some of them rest, company comes first.
engine::Routine Table::Company() {
  while (IsGathering()) {
    co_await RealSeconds(m_tables.Whims.Between(0.5, 2));
    if (!IsGathering()) break;
    std::string unready, guest;
    bool hasResidents = false;
    for (const auto& member : m_record.members()) {
      if (!IsResident(member.player().id())) continue;
      hasResidents = true;
      if (m_game->MayGetUp(int(member.position()))) guest = member.player().id();
      if (!member.ready()) unready = member.player().id();
    }
    const bool isStuck = m_stage == Stage::Waiting && !MayBegin();
    const int leaveFree = m_game->IsOpen() && !isStuck ? std::min(2, int(m_record.capacity()) - 2) : 0;
    const bool isFull =
        leaveFree > 0 && FreeSeats() == 0 && HasPeople() && hasResidents && !m_record.options().private_();
    if (unready.empty() && !isFull && !(HasPeople() && IsJoinable() && FreeSeats() > leaveFree)) break;
    Works([&] {
      if (!unready.empty()) return Ready(unready);
      if (isFull) return guest.empty() ? void() : Part(guest);
      if (const auto* next = m_tables.Guest(*this)) m_tables.SitDown(next->Id, Id());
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
  if (m_game->IsOpen() && FreeSeats() > 0) return;
  if (now < m_since + PatienceSeconds) return;
  std::vector<std::string> late;
  for (const auto& member : m_record.members())
    if (const auto& player = member.player().id();
        !IsResident(player) && (!IsHere(player) || (!member.ready() && FreeSeats() == 0)))
      late.push_back(player);
  for (const auto& player : late)
    if (m_stage == Stage::Waiting) Works([&] { Part(player); });
}

}  // namespace localportal
