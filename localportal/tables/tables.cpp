#include "localportal/tables/tables.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "engine/loop.h"
#include "localportal/accounts/passwords.h"
#include "rules/refusals.h"
#include "rules/room_id.h"

namespace localportal {

using engine::Status;

constexpr uint32_t VipBet = 500'000;
constexpr double SecondsToTidy = 10;
constexpr size_t MostShown = 10;  // of each stake

Tables::Tables(Portal& portal)
    : Seeds(portal.Entropy()),
      Whims(portal.Entropy()),
      m_portal(portal),
      m_database(portal.Get<Database>()),
      m_accounts(portal.Get<Accounts>()),
      m_residents(portal.Get<Residents>()),
      m_leaderboards(portal.Get<Leaderboards>()),
      m_pots(portal.Get<Pots>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS tables (id TEXT PRIMARY KEY, record BLOB NOT NULL, preset TEXT NOT NULL,"
      "match INTEGER NOT NULL DEFAULT 0, deal BLOB NOT NULL DEFAULT '', playing INTEGER NOT NULL DEFAULT 0,"
      "legacy BLOB NOT NULL DEFAULT '', pot INTEGER NOT NULL DEFAULT 0)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS table_steps (of TEXT NOT NULL REFERENCES tables ON DELETE CASCADE,"
      "number INTEGER NOT NULL, deed INTEGER NOT NULL, seat INTEGER NOT NULL, data BLOB NOT NULL, call TEXT NOT NULL,"
      "seen INTEGER NOT NULL, PRIMARY KEY (of, number))");
  m_database.Run(  // of the last match that has ended
      "CREATE TABLE IF NOT EXISTS table_answers (of TEXT NOT NULL REFERENCES tables ON DELETE CASCADE,"
      "seat INTEGER NOT NULL, call TEXT NOT NULL, answer BLOB NOT NULL, PRIMARY KEY (of, seat, call))");
  m_database.Run(  // who may sit down at a private table
      "CREATE TABLE IF NOT EXISTS table_guests (of TEXT NOT NULL REFERENCES tables ON DELETE CASCADE,"
      "player INTEGER NOT NULL, PRIMARY KEY (of, player))");
  m_database.Run(  // what each has put into the pot, less what they were paid from it
      "CREATE TABLE IF NOT EXISTS table_stakes (of TEXT NOT NULL REFERENCES tables ON DELETE CASCADE,"
      "player INTEGER NOT NULL, chips INTEGER NOT NULL, PRIMARY KEY (of, player))");
  m_database.Run("CREATE TABLE IF NOT EXISTS house (chips INTEGER NOT NULL)");
  if (m_database.Ask("SELECT chips FROM house").empty()) m_database.Run("INSERT INTO house VALUES (0)");

  for (const auto& row : m_database.Ask("SELECT id, record, preset FROM tables"))
    TakeUp(row.Text(0), row.Text(1), row.Text(2));
  for (auto* table : All()) {
    table->Go();
    table->CallCompany();
  }
  m_pots.AtChange([this](const std::string& game, const Pots::Pot& pot) {
    const auto* kind = GameKind::Named(game);
    if (!kind || !kind->PotChanged) return;
    for (auto* table : All())
      if (table->GameId() == game)
        for (const Any& event : kind->PotChanged(table->Played().Dealt().MatchId,
                                                 pot.Winner ? std::to_string(pot.Winner) : "", pot.Won, pot.Chips))
          table->Tell(event);
  });
  Tidy();
}

// A table that cannot go on, after an update or on a damaged disk, holds up none of the others.
void Tables::TakeUp(const std::string& id, const std::string& kept, const std::string& presetId) {
  group::Group record;
  try {
    if (!record.ParseFromString(kept)) throw std::runtime_error("its record cannot be read");
    const auto* kind = GameKind::Named(record.game_id());
    const auto* preset = kind ? kind->Find(presetId) : nullptr;
    if (!preset) throw std::runtime_error("there is no " + presetId);
    auto& table = m_tables[id];
    table = std::make_unique<Table>(*this, record, *preset);
    table->Restore();
  } catch (const std::exception& error) {
    qWarning("[Tables] %s closes: %s", id.c_str(), error.what());
    m_tables.erase(id);
    m_database.Together([&] {
      GiveBackStakes(id, record);
      EmptyPot(id);
      m_database.Run("DELETE FROM tables WHERE id = ?", {id});
    });
    return;
  }
  for (const auto& member : record.members())
    m_residents.Go(std::atoll(member.player().id().c_str()), {record.game_id(), id, {}});
  ++Restored;
}

// What a hand has paid already is no longer in the pot, and the losers get back only their share of the rest.
void Tables::GiveBackStakes(const std::string& id, const group::Group& record) {
  const auto back = [&](int64_t player, int64_t chips) {
    if (chips > 0 && m_accounts.Pay(player, chips))
      m_database.Run("UPDATE tables SET pot = pot - ? WHERE id = ?", {chips, id});
  };
  const int64_t pot = m_database.Ask("SELECT pot FROM tables WHERE id = ?", {id}).at(0).Int(0);
  const auto stakes = m_database.Ask("SELECT player, chips FROM table_stakes WHERE of = ?", {id});
  int64_t all = 0;
  for (const auto& stake : stakes) all += std::max<int64_t>(0, stake.Int(1));
  const double share = all > pot ? double(pot) / double(all) : 1;
  for (const auto& stake : stakes) back(stake.Int(0), int64_t(double(stake.Int(1)) * share));
  if (!stakes.empty() || record.members().empty()) return;
  // It began before the stakes were written down: in a match they are all alike.
  for (const auto& member : record.members())
    back(std::atoll(member.player().id().c_str()), pot / record.members_size());
}

// What this player has paid in the match and not got back.
int64_t Tables::StakeOf(const std::string& id, const std::string& player) const {
  const auto stake = m_database.Ask("SELECT chips FROM table_stakes WHERE of = ? AND player = ?",
                                    {id, int64_t(std::atoll(player.c_str()))});
  return stake.empty() ? 0 : stake.front().Int(0);
}

// Whoever has left a match is still listed there, and gets nothing of it.
int64_t Tables::StakedBy(int64_t player) const {
  const std::string id = std::to_string(player);
  int64_t chips = 0;
  for (const auto* table : All())
    if (std::ranges::any_of(table->m_record.members(),
                            [&](const auto& one) { return one.player().id() == id && !one.ghost(); }))
      chips += std::max<int64_t>(0, StakeOf(table->Id(), id));
  return chips;
}

// What nobody has won stays in the house, and what a game pays beyond its stakes comes from there.
void Tables::EmptyPot(const std::string& id) {
  m_database.Run("UPDATE house SET chips = chips + (SELECT pot FROM tables WHERE id = ?)", {id});
  m_database.Run("UPDATE tables SET pot = 0 WHERE id = ?", {id});
  m_database.Run("DELETE FROM table_stakes WHERE of = ?", {id});
}

Table* Tables::Find(const std::string& id) {
  const auto found = m_tables.find(id);
  return found == m_tables.end() ? nullptr : found->second.get();
}

std::vector<Table*> Tables::All() const {
  std::vector<Table*> all;
  for (const auto& [_, table] : m_tables) all.push_back(table.get());
  return all;
}

Table* Tables::Of(const std::string& player) {
  for (auto* table : All())
    if (table->Has().Seats > 1 && table->SeatOf(player) != Effects::Nobody) return table;
  return nullptr;
}

Table* Tables::Open(const std::string& id, const std::string& game, const std::map<std::string, std::string>& meta,
                    const group::GroupOptions& options, int64_t maker) {
  if (auto* known = Find(id)) return known;
  const auto* kind = GameKind::Named(game);
  if (!kind || id.empty()) return nullptr;
  const auto named = meta.find("room_id");
  const auto* preset = named == meta.end() ? &kind->Presets().front() : kind->Find(named->second);
  if (!preset) return nullptr;

  group::Group record;
  record.set_id(id);
  record.set_game_id(game);
  record.set_capacity(uint32_t(preset->Seats));
  record.mutable_created_at()->set_seconds(
      std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count());
  auto& has = *record.mutable_options();
  has = options;
  has.set_capacity(uint32_t(preset->Seats));
  has.set_spectators(true);
  has.set_joinable(true);
  record.mutable_meta()->insert(meta.begin(), meta.end());
  for (const auto& [key, value] : preset->Meta) (*record.mutable_meta())[key] = value;  // the stake is the preset's
  if (record.ByteSizeLong() > Table::LargestRecord) return nullptr;
  auto table = std::make_unique<Table>(*this, std::move(record), *preset);
  m_database.Together([&] {
    table->Keep();
    if (maker) table->Admit(maker);
  });
  table->Gather();
  // One with company and one for themselves may be on their way at the same time.
  for (auto* other : All())
    if (maker && other->m_maker == maker && !other->HasPeople() && (other->Has().Seats > 1) == (preset->Seats > 1))
      other->Close("its maker has made another one");
  table->m_maker = maker;
  return (m_tables[id] = std::move(table)).get();
}

std::vector<Table*> Tables::Search(const std::string& game, const std::map<std::string, std::string>& meta,
                                   int64_t player) {
  const auto* kind = GameKind::Named(game);
  const auto room = meta.find("@room_id");
  if (!kind || (room != meta.end() && !HasRoom(m_portal, room->second, game, player))) return {};
  const auto holds = [&meta](const auto& has) {
    return std::ranges::all_of(meta, [&](const auto& entry) {
      const auto found = has.find(entry.first);
      return found != has.end() && found->second == entry.second;
    });
  };
  auto fitting = All();
  std::erase_if(fitting, [&](const Table* one) {
    return one->GameId() != game || !one->IsJoinable() || !holds(one->m_record.meta()) ||
           !one->HasSeatFor(std::to_string(player));
  });
  Shorten(fitting);
  std::map<uint32_t, std::vector<Table*>, std::greater<>>
      byBet;  // the highest first: the client takes the first of equals
  for (auto* table : fitting) byBet[table->Has().Chosen.Bet].push_back(table);

  if (m_residents.AreAwake() && (room == meta.end() || !IsPrivateRoom(m_portal, room->second))) {
    std::map<uint32_t, std::vector<const Preset*>> missing;
    for (const auto& preset : kind->Presets()) {
      auto has = preset.Meta;
      if (room != meta.end()) has.insert(*room);
      if (!byBet.contains(preset.Chosen.Bet) && holds(has)) missing[preset.Chosen.Bet].push_back(&preset);
    }
    for (const auto& [bet, presets] : missing) {
      auto entries = presets[size_t(Whims.Below(int(presets.size())))]->Meta;
      if (room != meta.end()) entries.insert(*room);
      byBet[bet].push_back(Open(Passwords::Random(13), game, entries, {}));
    }
  }

  std::vector<Table*> found;
  for (const auto& [_, tables] : byBet) found.insert(found.end(), tables.begin(), tables.end());
  const double now = engine::Loop::Current().RealTime();
  for (auto* table : found) table->m_wanted = now;
  // Equally full, so that the client chooses by the bet.
  Invite(found, std::max(1, int(m_residents.All().size()) / 2 / std::max(1, int(found.size()))));
  return found;
}

// Rather those with a free seat, and where people wait.
void Tables::Shorten(std::vector<Table*>& list) {
  std::map<uint32_t, size_t> ofBet;
  std::set<const Table*> shown;
  for (const auto& [isJoinable, hasPeople] : {std::pair(true, true), {true, false}, {false, true}, {false, false}})
    for (const auto* one : list)
      if (one->IsJoinable() == isJoinable && one->HasPeople() == hasPeople &&
          ofBet[one->Has().Chosen.Bet]++ < MostShown)
        shown.insert(one);
  std::erase_if(list, [&](const Table* one) { return !shown.contains(one); });
}

void Tables::Furnish(const std::string& game, const std::string& room, size_t tables, std::vector<Table*>& here) {
  const double now = engine::Loop::Current().RealTime();
  for (auto* table : here) table->m_wanted = now;
  const auto* kind = GameKind::Named(game);
  if (!kind || !m_residents.AreAwake()) return;
  std::vector<const Preset*> fitting;
  const auto fits = [kind, name = room.substr(room.find(':') + 1)](const Preset& preset) {
    if (kind->BetIn) return preset.Chosen.Bet == kind->BetIn(name);
    return (std::max<int64_t>(preset.Chosen.Bet, preset.Access) >= VipBet) == (name.find("vip") != name.npos);
  };
  for (const auto& preset : kind->Presets())
    if (fits(preset)) fitting.push_back(&preset);
  if (fitting.empty()) return;
  const auto add = [&](const Preset& preset) {
    auto meta = preset.Meta;
    meta["@room_id"] = room;
    return here.emplace_back(Open(Passwords::Random(13), game, meta, {}));
  };

  // At one table a match runs, for whoever likes to look on. It gets its people first.
  int guests = int(m_residents.All().size() / kind->Rooms.size());
  if (!kind->Make()->IsOpen()) {
    const auto* least = *std::ranges::min_element(fitting, {}, &Preset::Seats);
    guests -= least->Seats;
    if (std::ranges::all_of(here, [](const Table* one) { return one->IsGathering() && one->FreeSeats() > 0; })) {
      const auto quiet = std::ranges::find_if(here, [&](const Table* one) {
        return one->Has().Seats == least->Seats && one->IsJoinable() && !one->HasPeople();
      });
      (quiet == here.end() ? add(*least) : *quiet)->Invite(0);
    }
    --tables;
  }
  // At the others somebody waits for company.
  while (size_t(std::ranges::count_if(here, &Table::IsJoinable)) < tables) add(*Whims.OneOf(fitting));
  auto empty = here;
  std::erase_if(empty, [](const Table* one) { return !one->IsJoinable() || !one->m_record.members().empty(); });
  Invite(empty, std::max(1, guests / std::max(1, int(tables))));
}

int Tables::PlayersAt(const std::string& game, const Preset& preset) {
  const auto count = [&] {
    int players = 0;
    for (const auto* table : All())
      if (&table->Has() == &preset) players += table->m_record.members_size();
    return players;
  };
  if (m_residents.AreAwake() && count() == 0) {
    auto* table = Open(Passwords::Random(13), game, preset.Meta, {});
    table->m_wanted = engine::Loop::Current().RealTime();
    table->Invite(preset.Seats / 2 + Whims.Below(preset.Seats / 4 + 1));
  }
  return count();
}

void Tables::Invite(const std::vector<Table*>& tables, int each) {
  for (auto* table : tables)
    if (!HasOnlyBusyPeople(*table) && !table->Invite(std::max(1, table->Has().Seats - each))) return;  // nobody is free
}

// Who sits there plays elsewhere, and has not left that match. Where people come and go, who has no line has gone.
bool Tables::HasOnlyBusyPeople(const Table& table) const {
  const auto isPlaying = [](const Table& at, const std::string& player) {
    return at.At() == Table::Stage::Playing && at.Has().Seats > 1 && std::ranges::count(at.People(), player) &&
           (at.IsHere(player) || !at.Played().IsOpen());
  };
  const auto people = table.People();
  return !people.empty() && std::ranges::all_of(people, [&](const std::string& player) {
    return std::ranges::any_of(
        m_tables, [&](const auto& other) { return other.second.get() != &table && isPlaying(*other.second, player); });
  });
}

// Its residents are free to go: nobody of the people sits there or cares for it. Who looks on at many tables cares for
// the last one.
bool Tables::IsIdle(const Table& table) const {
  const auto looksOn = [&](const auto& watcher) {
    const auto last = m_watched.find(watcher.first);
    return last != m_watched.end() && last->second == table.Id();
  };
  return table.m_record.members_size() > 0 && !table.HasPeople() &&
         engine::Loop::Current().RealTime() > table.m_wanted + 10 && std::ranges::none_of(table.m_watchers, looksOn);
}

// Somebody who sits nowhere; else from an idle table.
const Resident* Tables::Guest(const Table& table) {
  if (HasOnlyBusyPeople(table)) return nullptr;
  const auto comes = [&table](const Resident& one) { return !table.HasJustLeft(one.IdText()); };
  const auto likes = [&](const Resident& one) {
    return comes(one) && std::ranges::count(one.Games, table.GameId()) > 0;
  };
  for (int round = 0; round < 2; ++round) {
    if (const auto* guest = m_residents.Next(likes)) return guest;
    if (const auto* guest = m_residents.Next(comes)) return guest;
    if (!m_residents.AreAwake()) break;
    const auto tables = All();
    const auto idle = std::ranges::find_if(tables, [&](const Table* one) { return one != &table && IsIdle(*one); });
    if (idle == tables.end()) break;
    (*idle)->Close("nobody comes");
  }
  return nullptr;
}

bool Tables::SitDown(int64_t resident, const std::string& id, std::optional<uint32_t> position) {
  auto* table = Find(id);
  const auto account = m_accounts.Find(resident);
  if (!table || !account || !m_residents.IsResident(resident)) return false;
  const std::string room = table->Meta("@room_id");
  if (!m_residents.Go(resident, {table->GameId(), id, std::string(rules::NameInRoomId(room))})) return false;
  if (!table->Join(*account, position.value_or(0), position.has_value()).Refused()) return true;
  m_residents.Leave(resident, id);
  return false;
}

void Tables::Bury(const std::string& id) {
  ++Closed;
  m_database.Run("DELETE FROM tables WHERE id = ?", {id});
  if (auto table = m_tables.extract(id)) m_buried.push_back(std::move(table.mapped()));
}

engine::Routine Tables::Tidy() {
  while (true) {
    co_await engine::RealSeconds(SecondsToTidy);
    m_buried.clear();
    for (auto* table : All())
      if (table->At() != Table::Stage::Closed) table->Tidy(SecondsToTidy);
  }
}

int64_t Tables::Chips() {
  const auto sum = [this](const char* sql) { return m_database.Ask(sql).at(0).Int(0); };
  return sum("SELECT SUM(chips) FROM accounts") + sum("SELECT SUM(pot) FROM tables") +
         sum("SELECT SUM(chips) FROM house") - m_residents.FromTheHouse() - m_pots.FromTheHouse();
}

Answer<Table*> CalledTable(Portal& portal, const Caller& who, const std::string& table, const std::string& player) {
  const auto account = portal.Get<Accounts>().Of(who);
  if (!account) return Refusal{Status::Unauthenticated, "sign in first"};
  if (!player.empty() && player != account->IdText()) return Refusal{Status::PermissionDenied, "that is not you"};
  auto* found = portal.Get<Tables>().Find(table);
  if (!found) return Refusal{Status::NotFound, rules::refusals::NoSuchTable};
  return found;
}

}  // namespace localportal
