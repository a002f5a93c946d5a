/*
 * Brings residents and players to the same table, from either side. A player's invitation arrives
 * through the handler registered with Presence and ends in Follow, which moves the resident;
 * OfferSeat goes the other way and sends an invitation to a free seat. Both lean on TableOf, which
 * finds the resident's table or opens one. An invitation to a game without a table uses both ways:
 * the resident sits down first and then invites the sender.
 */
#include "localportal/social/companions.h"

#include <algorithm>

#include "localportal/accounts/passwords.h"
#include "localportal/liveops/content.h"
#include "localportal/social/friendships.h"
#include "localportal/tables/tables.h"

namespace localportal {
namespace {

std::string MetaIn(const Presence::Invitation& invitation, const char* key) {
  const auto found = invitation.meta().find(key);
  return found == invitation.meta().end() ? std::string() : found->second;
}

}  // namespace

Companions::Companions(Portal& portal)
    : m_portal(portal), m_residents(portal.Get<Residents>()), m_tables(portal.Get<Tables>()) {
  portal.Get<Presence>().AtInvitation(
      [this](const Resident& guest, const Presence::Invitation& invitation) { return Follow(guest, invitation); });
}

// A game counts if its kind has Vote and the live content offers it now. TableOf picks its games
// by the same test, so the two have to change together.
bool Companions::PlaysMatches(const Resident& who) const {
  return std::ranges::any_of(who.Games, [this](const std::string& game) {
    const auto* kind = GameKind::Named(game);
    return kind && kind->Vote && m_portal.Get<LiveOpsContent>().GameNamed(game);
  });
}

// ---- They are invited

bool Companions::Follow(const Resident& guest, const Presence::Invitation& invitation) {
  // With Friendly at 0.4 the limit is 0.7, and a higher draw declines.
  if (m_residents.Chance() > 0.5 + guest.Has.Friendly / 2) return false;
  const std::string& id = invitation.group_id();
  // A resident sits at one table at a time, so the old one has to be left before any new seat is
  // taken, also when the invitation names no table.
  if (auto* old = m_tables.Of(guest.IdText()); old && old->Id() != id) {
    if (old->HasPeople()) return false;  // who would miss them
    old->Leave(guest.IdText());
  }
  if (id.empty()) {
    // To the game alone: they take a table there and keep a seat.
    const std::string game = MetaIn(invitation, "InternalId");
    // TableOf gets this one game, not all that the resident likes. OfferSeat then finds the same
    // table, because they sit there by now. If no table can be had, they just go to the game.
    if (const auto* kind = GameKind::Named(game); kind && kind->Vote && TableOf(guest, {game}))
      return OfferSeat(guest, std::atoll(invitation.sender_id().c_str()));
    return m_residents.Go(guest.Id, {invitation.game_id(), {}, MetaIn(invitation, "RoomName")});
  }
  const std::string seat = MetaIn(invitation, "GroupPosition");
  // The seat asked for comes first; if it is not to be had, the call below leaves the seat open.
  if (!seat.empty() && m_tables.SitDown(guest.Id, id, uint32_t(std::atoi(seat.c_str())))) return true;
  return m_tables.SitDown(guest.Id, id);
}

// ---- They invite

Table* Companions::TableOf(const Resident& who) { return TableOf(who, who.Games); }

Table* Companions::TableOf(const Resident& who, const std::vector<std::string>& games) {
  // Whoever sits somewhere gets no second table, even if nobody can join the first.
  if (auto* known = m_tables.Of(who.IdText())) return known->IsJoinable() ? known : nullptr;
  std::vector<std::pair<const GameKind*, const Preset*>> cheapest;
  for (const auto& game : games) {
    const auto* kind = GameKind::Named(game);
    if (!kind || !kind->Vote || !m_portal.Get<LiveOpsContent>().GameNamed(game)) continue;
    for (const auto& preset : kind->Presets()) {
      // Keeps the presets that share the lowest bet. Bets of 20, 10, 10 and 50 leave the two tens:
      // the first ten clears the 20, the second is added, the 50 is passed over. One of those left
      // is drawn below.
      if (!cheapest.empty() && preset.Chosen.Bet > cheapest.front().second->Chosen.Bet) continue;
      if (!cheapest.empty() && preset.Chosen.Bet < cheapest.front().second->Chosen.Bet) cheapest.clear();
      cheapest.emplace_back(kind, &preset);
    }
  }
  if (cheapest.empty()) return nullptr;
  const auto [kind, preset] = cheapest[m_residents.Below(cheapest.size())];
  auto meta = preset->Meta;
  if (!kind->Rooms.empty()) meta["@room_id"] = kind->Id + ":" + kind->Rooms.front();
  auto* table = m_tables.Open(Passwords::Random(13), kind->Id, meta, {});
  if (!table || !m_tables.SitDown(who.Id, table->Id())) return nullptr;
  table->Ready(who.IdText());
  return table;
}

bool Companions::IsSeated(int64_t player) { return m_tables.Of(std::to_string(player)) != nullptr; }

bool Companions::OfferSeat(const Resident& who, int64_t player) {
  const auto account = m_portal.Get<Accounts>().Find(player);
  if (!account) return false;
  // This may open a table, even if the stake then proves too high. Chips equal to the stake are
  // enough.
  auto* table = TableOf(who);
  if (!table || !GameKind::Named(table->GameId())->Vote || table->Has().Access > account->Chips) return false;

  const auto record = table->Record();
  const auto isFree = [&](int seat) {
    return std::ranges::none_of(record.members(), [&](const auto& one) { return int(one.position()) == seat; });
  };
  const int own = table->SeatOf(who.IdText());
  const auto isAlly = [&](int seat) { return table->Played().SideOf(seat) == table->Played().SideOf(own); };
  std::optional<int> offered;
  // The first free seat is a fallback that a later seat on the resident's own side replaces. With
  // 0 and 2 against 1 and 3 and the resident on 0, seat 1 is noted first and seat 2 is offered.
  for (int seat = 0; seat < table->Has().Seats; ++seat)
    if (isFree(seat) && (!offered || isAlly(seat))) offered = seat;
  const auto* game = m_portal.Get<LiveOpsContent>().GameNamed(table->GameId());
  if (!offered || !game) return false;

  Presence::Invitation invitation;
  invitation.set_game_id(LiveOpsContent::TypeName(game->game_type()));
  invitation.set_group_id(table->Id());
  auto& meta = *invitation.mutable_meta();
  meta["InternalId"] = game->internal_id();
  meta["PresetId"] = table->Has().Id;
  meta["GroupPosition"] = std::to_string(*offered);
  meta["TeamAlly"] = isAlly(*offered) ? "True" : "False";
  meta["RoomID"] = table->Meta("@room_id");
  // "rummy:vip" gives "vip". Without a colon rfind returns npos, the sum wraps to 0 and the whole
  // text is kept.
  meta["RoomName"] = meta["RoomID"].substr(meta["RoomID"].rfind(':') + 1);
  meta["RoomPrivate"] = "False";
  return !m_portal.Get<Presence>().Invite(who.Id, player, std::move(invitation)).Refused();
}

void Companions::KeepOneWaiting(int64_t player) {
  if (IsSeated(player)) return;
  // Only remembered during the search: a friend further on may already have a joinable table, and
  // then none is opened.
  const Resident* free = nullptr;
  for (const int64_t id : m_portal.Get<Friendships>().FriendsOf(player)) {
    const auto* one = m_residents.Find(id);
    if (!one || !m_residents.WhereIs(id)) continue;
    if (const auto* table = m_tables.Of(one->IdText())) {
      if (table->IsJoinable()) return;
    } else if (!free && PlaysMatches(*one)) {
      free = one;
    }
  }
  if (free) TableOf(*free);
}

}  // namespace localportal
