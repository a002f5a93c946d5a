// Who sits down, gets ready and leaves, and the residents that keep them company.
#include <algorithm>

#include "localportal/profile/avatars.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "localportal/tables/table_parts.h"
#include "localportal/tables/tables.h"
#include "rules/refusals.h"

namespace localportal {

using engine::RealSeconds;
using engine::Status;
using namespace parts;

namespace {

constexpr double PatienceSeconds = 60;
constexpr int64_t LonelySeconds = 300;
constexpr double SecondsToReturn = 120;
constexpr int64_t ResidentsStakes = 10;  // for so many the house gives them what they lack

}  // namespace

Game::Sitter Table::SitterAt(const group::Member& member) const {
  const auto account = m_tables.m_accounts.Find(std::atoll(member.player().id().c_str()));
  const int64_t chips = account ? account->Chips : 0;
  return {member.player().id(), member.player().name(),
          IsResident(member.player().id()) ? std::max(chips, ResidentsStakes * m_preset.Access) : chips,
          member.ready()};
}

bool Table::Admits(int64_t player) const {
  const std::string id = std::to_string(player);
  return !m_record.options().private_() || SeatOf(id) != Effects::Nobody || IsResident(id) ||
         KnowsRoom(m_tables.m_portal, Meta("@room_id"), player) ||
         !m_tables.m_database.Ask("SELECT 1 FROM table_guests WHERE of = ? AND player = ?", {Id(), player}).empty();
}

void Table::Admit(int64_t player) {
  m_tables.m_database.Run("INSERT OR IGNORE INTO table_guests (of, player) VALUES (?, ?)", {Id(), player});
}

std::set<uint32_t> Table::TakenFor(const std::string& player, bool isHere) const {
  std::set<uint32_t> taken;
  for (const auto& member : m_record.members()) taken.insert(member.position());
  if (taken.empty()) return taken;
  auto kept = taken;
  int anywhere = 0;  // who was offered no seat in particular
  bool isFriend = false;
  for (const auto& [guest, invitation] : m_tables.m_portal.Get<Presence>().JustInvitedTo(Id())) {
    const std::string invited = std::to_string(guest);
    if (invited == player) return taken;
    if (SeatOf(invitation.sender_id()) == Effects::Nobody || SeatOf(invited) != Effects::Nobody) continue;
    isFriend |= isHere && !IsResident(player) &&
                m_tables.m_portal.Get<Friendships>().AreFriends(std::atoll(invitation.sender_id().c_str()),
                                                                std::atoll(player.c_str()));
    const auto seat = invitation.meta().find("GroupPosition");
    const int position = seat == invitation.meta().end() ? -1 : std::atoi(seat->second.c_str());
    if (position >= 0 && position < int(m_record.capacity()))
      kept.insert(uint32_t(position));
    else
      ++anywhere;
  }
  for (uint32_t seat = m_record.capacity(); seat > 0 && anywhere > 0; --seat) anywhere -= kept.insert(seat - 1).second;
  // The last seat looks free to the host's other friends, who would leave their own table for nothing. Whoever only
  // looks for a table is sent to another.
  return isFriend && kept.size() >= m_record.capacity() ? taken : kept;
}

Answer<group::JoinResponse> Table::Join(const Account& who, uint32_t position, bool strict) {
  const std::string player = who.IdText();
  if (const auto* known = Find(player)) {
    if (known->ghost()) return Refusal{Status::FailedPrecondition, "you have left this match"};
  } else {
    if (!Admits(who.Id)) return Refusal{Status::PermissionDenied, "this table is private"};
    if (const auto barred = m_barred.find(player);
        barred != m_barred.end() && engine::Loop::Current().RealTime() < barred->second)
      return Refusal{Status::ResourceExhausted, rules::refusals::TableIsFull};  // for who lets others wait
    const auto taken = TakenFor(player, true);
    if (taken.size() >= m_record.capacity()) return Refusal{Status::ResourceExhausted, rules::refusals::TableIsFull};
    if (!IsGathering()) return Refusal{Status::FailedPrecondition, rules::refusals::MatchHasBegun};
    if (strict && (taken.contains(position) || position >= m_record.capacity()))
      return Refusal{Status::AlreadyExists, rules::refusals::SeatIsTaken};
    if (who.Chips < m_preset.Access && !IsResident(player))
      return Refusal{Status::FailedPrecondition, rules::refusals::TooFewChipsToSit};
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
    if (const int64_t missing = ResidentsStakes * m_preset.Access - who.Chips; missing > 0 && IsResident(player))
      m_tables.m_residents.Fill(who.Id, missing);
    const Step step{Deed::Came, int(position), KeptSitter(SitterAt(member))};
    const auto sit = [&](Effects& effects) {
      *m_record.add_players() = member.player();
      *m_record.add_members() = member;
      Keep();
      effects.Tell(joined);  // it has the name, so it goes before what the game tells
      Log(step, effects);
    };
    if (!Works([&] { Together(sit); })) return Refusal{Status::Unavailable, "the seat could not be kept"};
    CallCompany();
    if (!IsResident(player)) {
      Chat("hello");
      GetUpElsewhere(player);
    } else if (HasPeople() && m_record.members_size() == int(People().size()) + 1) {
      Chat("hello", player);  // the first company of whoever waits here
    }
    BeginIfReady();  // some games wait for nobody to be ready
  }
  group::JoinResponse response;
  *response.mutable_group() = Record();
  return response;
}

// Whoever sits everywhere would keep all company to themselves. At a table for one nobody waits.
void Table::GetUpElsewhere(const std::string& player) {
  if (m_preset.Seats == 1) return;
  for (auto* other : m_tables.All()) {
    const int seat = other->SeatOf(player);
    if (other == this || other->m_preset.Seats == 1 || seat == Effects::Nobody) continue;
    if (other->IsGathering() && other->m_game->MayGetUp(seat)) other->Works([&] { other->Part(player); });
  }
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
    if (m_record.concludable()) {  // nobody can come back: who goes home now has won
      if (const auto answer = Conclude(player, {}); answer.Refused()) throw std::runtime_error(answer.Refused()->Text);
      return;
    }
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
  m_left[player] = engine::Loop::Current().RealTime();
  m_votes.erase(player);
  m_absent.erase(player);
  if (!HasPeople() && !IsResident(player)) return Close("everybody has left");
  if (m_stage == Stage::Playing) Go();
  CallCompany();
}

bool Table::HasJustLeft(const std::string& player) const {
  const auto left = m_left.find(player);
  return left != m_left.end() && engine::Loop::Current().RealTime() < left->second + SecondsToReturn;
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
  if (m_stage != Stage::Playing) return Refusal{Status::FailedPrecondition, rules::refusals::MatchIsOver};
  if (!m_record.concludable()) return Refusal{Status::FailedPrecondition, "others still play"};
  m_isEnding = true;
  if (Varies().Has(Freedom::Of::Closing)) TellClosing("concluded");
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

// ---- Residents

bool Table::Invite(int leaveFree) {
  while (FreeSeats() > leaveFree && HasSeatFor({})) {
    const auto* guest = m_tables.Guest(*this);
    if (!guest || !m_tables.SitDown(guest->Id, Id())) return false;
    Ready(guest->IdText());
  }
  return true;
}

void Table::CallCompany() {
  if (IsGathering() && !m_company.IsRunning()) m_company = Company();
}

bool Table::IsGathering() const { return m_stage == Stage::Waiting || (m_stage == Stage::Playing && m_game->IsOpen()); }

bool Table::IsJoinable() const { return IsGathering() && FreeSeats() > 0 && !m_record.options().private_(); }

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
      if (!HasSeatFor({})) return;  // a friend may still come
      if (const auto* next = m_tables.Guest(*this)) m_tables.SitDown(next->Id, Id());
    });
  }
}

// ---- Those whom others wait for

void Table::Tidy(double seconds) {
  const double now = engine::Loop::Current().RealTime();
  for (const auto& member : m_record.members())
    if (const auto& player = member.player().id(); !IsResident(player) && !IsHere(player))
      m_absent.emplace(player, now);
  if (!HasPeople()) {
    if (!IsWatched() && now > m_wanted + PatienceSeconds) Close("nobody comes");
    return;
  }
  if (m_game->NeedsPresence()) FreeSeatsOfAbsent();
  if (m_stage != Stage::Waiting) return;
  if (!IsAnybodyHere()) {
    if (WallSeconds() > m_seen + LonelySeconds) Close("nobody is here");
    return;
  }
  if (m_game->IsOpen() && FreeSeats() > 0) return;
  const bool isFull = FreeSeats() == 0;
  std::vector<std::string> late;  // at a full table also whoever comes and goes, and never gets ready
  for (const auto& member : m_record.members()) {
    const auto& player = member.player().id();
    if (IsResident(player)) continue;
    bool isLate = now > m_since + PatienceSeconds && !IsHere(player) && IsAbsentFor(PatienceSeconds, player);
    if (!member.ready() && isFull) {
      auto& delay = m_delays[player];
      delay.All += seconds;
      if (!IsAbsentFor(0, player)) delay.Online += seconds;
      isLate |= delay.All > PatienceSeconds;
    }
    if (isLate) late.push_back(player);
  }
  for (const auto& player : late) {
    if (m_stage != Stage::Waiting) return;
    if (!Works([&] { Part(player); })) continue;
    // Nobody is barred for a bad line, unless they come back with it, or again and again without getting ready.
    auto& delay = m_delays[player];
    delay.All = 0;
    if (delay.Online <= PatienceSeconds / 2 && (!isFull || ++delay.Sent < 2)) continue;
    m_barred[player] = now + SecondsToReturn;
    m_delays.erase(player);
  }
}

bool Table::IsAbsentFor(double seconds, const std::string& player) const {
  const auto since = m_absent.find(player);
  return since != m_absent.end() && engine::Loop::Current().RealTime() > since->second + seconds;
}

void Table::FreeSeatsOfAbsent() {
  std::vector<std::string> gone;
  for (const auto& member : m_record.members())
    if (const auto& player = member.player().id();
        IsAbsentFor(LonelySeconds, player) && m_game->MayGetUp(int(member.position())))
      gone.push_back(player);
  if (!IsAnybodyHere()) return;
  for (const auto& player : gone) Works([&] { Part(player); });
}

}  // namespace localportal
