// Who is at a table, what they hear, and its record. table_seats.cpp seats them, table_match.cpp plays the match,
// table_log.cpp keeps it and pays.
#include "localportal/tables/table.h"

#include <algorithm>

#include "localportal/tables/table_parts.h"
#include "localportal/tables/tables.h"
#include "rules/refusals.h"

namespace localportal {

using engine::Status;
using namespace parts;

constexpr size_t MostDevices = 16;  // that are remembered of each player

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

std::vector<std::string> Table::People() const {
  std::vector<std::string> people;
  for (const auto& member : m_record.members())
    if (!member.ghost() && !IsResident(member.player().id())) people.push_back(member.player().id());
  return people;
}

const Freedom& Table::Varies() const {
  const uint64_t seed = m_tables.m_portal.Switches().Varied();
  if (m_freedom.By() != seed) m_freedom = Freedom(seed);
  return m_freedom;
}

bool Table::IsInTurn(const std::string& player) const {
  const int seat = ViewerOf(player);
  return m_stage == Stage::Playing && seat != Effects::Nobody && !m_dozed.contains(player) &&
         std::ranges::count(m_game->InTurn().Seats, seat);
}

bool Table::IsWatched() const {
  return std::ranges::any_of(m_watchers, [](const auto& one) { return one.second.IsOpen(); });
}

bool Table::IsAnybodyHere() const {
  return std::ranges::any_of(People(), [this](const std::string& player) { return IsHere(player); });
}

bool Table::AreAllHere() const {
  return std::ranges::all_of(m_record.members(), [this](const group::Member& member) {
    return IsResident(member.player().id()) || IsHere(member.player().id());
  });
}

// Nobody waits for those who have gone, nor a second time for those who let a turn pass and have no line.
bool Table::IsPlayedByPortal(const std::string& player) const {
  if (IsResident(player)) return true;
  const auto member = std::ranges::find(m_record.members(), player, [](const auto& one) { return one.player().id(); });
  if (member == m_record.members().end() || member->ghost()) return true;
  return m_missed.contains(player) && !IsHere(player) && IsAnybodyHere();
}

// Who plays the match sees it from their seat. A seat at the table is something else: whoever takes one after the end
// may not see the cards of before.
int Table::ViewerOf(const std::string& player) const { return m_game->SeatOf(player); }

group::Group Table::Record() const {
  group::Group record = m_record;
  record.set_match_id(m_game->Dealt().MatchId);
  *record.mutable_match_descriptor() = m_game->Described();
  return record;
}

// ---- What they hear

// The player has gone on there since, and keeps the table.
bool Table::IsOnAnotherDevice(const std::string& player, const std::string& call) {
  if (call.empty()) return false;
  auto& calls = m_devices[player];
  if (std::ranges::count(calls, call)) return call != calls.back();
  calls.push_back(call);
  if (calls.size() > MostDevices) calls.erase(calls.begin());
  return false;
}

void Table::Watch(const std::string& player, const std::string& call, PushTo<group::WatchResponse> line) {
  if (IsOnAnotherDevice(player, call)) return line.End(Status::Aborted, rules::refusals::OpenedElsewhere);
  if (const auto old = m_watchers.extract(player)) old.mapped().End(Status::Aborted, rules::refusals::OpenedElsewhere);
  m_watchers.emplace(player, std::move(line));
  m_tables.m_watched[player] = Id();
  m_absent.erase(player);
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
    if (Varies().IsSpared(more)) continue;
    if (m_tables.Inspect) m_tables.Inspect(*m_game, ViewerOf(player), more);
    Push(player, more);
  }
  if (m_game->IsOpen()) BeginIfReady();  // also for who only watches
}

std::vector<Any> Table::AfterSnapshot(const std::string& player) const {
  auto more = m_game->AfterSnapshot(ViewerOf(player), Now());
  if (m_kind.PotChanged)  // it has grown since the match began
    for (Any& event : m_kind.PotChanged(m_game->Dealt().MatchId, {}, 0, m_tables.m_pots.Read(GameId()).Chips))
      more.push_back(std::move(event));
  if (m_stage == Stage::Voting) {
    const std::string& match = m_game->Dealt().MatchId;
    more.push_back(m_kind.Vote->Started(match, WallSeconds(), m_deadline - engine::Loop::Current().RealTime()));
    for (const auto& [voter, accepts] : m_votes) more.push_back(m_kind.Vote->Voted(match, voter, accepts));
  }
  return more;
}

void Table::Push(const std::string& player, const Any& event) {
  const auto line = m_watchers.find(player);
  if (line == m_watchers.end()) return;
  group::WatchResponse response;
  response.set_group_id(Id());
  *response.mutable_event() = Varies().Told(event, player);
  if (response.event().type_url().empty()) return;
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

// ---- Its record

bool Table::ChangeMeta(const std::map<std::string, std::string>& entries, bool replaces) {
  const auto isOurs = [](const std::string& key) {
    return key.starts_with("game_metakey_") || key == "room_id" || key == "@room_id";
  };
  auto meta = m_record.meta();
  if (replaces)
    for (const auto& [key, _] : m_record.meta())
      if (!isOurs(key)) meta.erase(key);
  for (const auto& [key, value] : entries)
    if (!isOurs(key)) meta[key] = value;
  auto changed = m_record;
  *changed.mutable_meta() = meta;
  if (changed.ByteSizeLong() > LargestRecord) return false;
  SetMeta(std::move(meta));
  return true;
}

void Table::PutInto(const std::string& room) {
  auto meta = m_record.meta();
  meta["@room_id"] = room;
  SetMeta(std::move(meta));
}

void Table::SetMeta(google::protobuf::Map<std::string, std::string> meta) {
  auto event = About<group::MetaChangedEvent>(m_record);
  *event.mutable_before() = std::exchange(*m_record.mutable_meta(), std::move(meta));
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
  if (event.before().private_() && !options.private_()) ForgetTalk();  // strangers may read the rest
  Keep();
  Tell(Packed(event));
  CallCompany();
  return options;
}

void Table::TellClosing(const std::string& cause) {
  if (std::exchange(m_hasToldClosing, true)) return;
  auto event = About<group::TerminatedEvent>(m_record);
  event.set_cause(cause);
  Tell(Packed(event));
}

void Table::Close(const std::string& cause) {
  if (m_stage == Stage::Closed) return;
  m_isEnding = true;
  if (Varies().Has(Freedom::Of::Closing)) TellClosing(cause);
  if (m_stage == Stage::Playing && !m_game->InTurn().IsOver) {  // the stakes go to whoever is left
    const auto left = std::ranges::find(m_record.members(), false, &group::Member::ghost);
    if (left != m_record.members().end()) Take({Deed::Conclude, int(left->position())});
  }
  m_tables.EmptyPot(Id());
  m_stage = Stage::Closed;
  StopAll();
  for (const auto& member : m_record.members())
    if (IsResident(member.player().id())) m_tables.m_residents.Leave(std::atoll(member.player().id().c_str()), Id());
  TellClosing(cause);
  for (const auto& [_, line] : std::exchange(m_watchers, {})) line.End(Status::Aborted, cause);
  ForgetTalk();
  m_tables.Bury(Id());
}

}  // namespace localportal
