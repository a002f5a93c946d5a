/*
 * Holds timed bans in the database and tells the player when one begins or ends. Impose stores a
 * ban, pushes the news and makes sure that AwaitEnds is running; that routine looks once a second
 * for bans past their end and hands them to Lift, which deletes and announces. Of checks the time
 * itself, so a ban stops counting on time even before its row is gone.
 */
#include "localportal/social/bans.h"

#include "engine/loop.h"
#include "iam/api/banning/v1/banning.rpc.h"
#include "localportal/accounts/passwords.h"
#include "localportal/profile/chat_bans.h"
#include "localportal/social/presence.h"

namespace localportal {

using namespace iam::api::banning::v1;
using engine::Status;

namespace {

// Goes by position, so it has to match the order in Columns. The end is told as a duration: since
// 1000 and until 1600 give 600 seconds.
Ban Read(const Database::Row& row) {
  Ban ban;
  ban.set_id(row.Text(0));
  ban.mutable_consumer()->set_id(row.Text(1));
  ban.mutable_consumer()->set_known(Consumer::TYPE_PROFILE);
  ban.set_resource_id(row.Text(2));
  ban.set_reason(row.Text(3));
  ban.mutable_create_time()->set_seconds(row.Int(4));
  ban.mutable_duration()->set_seconds(row.Int(5) - row.Int(4));
  return ban;
}

// Serves SELECT as well as RETURNING; the blanks at both ends keep the joined SQL words apart.
constexpr const char* Columns = " id, CAST(account AS TEXT), resource, reason, since, until ";

}  // namespace

Bans::Bans(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bans ("
      "id TEXT PRIMARY KEY, account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "resource TEXT NOT NULL COLLATE NOCASE, reason TEXT NOT NULL, since INTEGER NOT NULL, until INTEGER NOT NULL)");
  // Bans from before a restart need their end watched too.
  AwaitEnds();
}

std::string Bans::Impose(int64_t player, const std::string& resource, int64_t seconds, const std::string& reason) {
  const auto rows =
      m_database.Ask(std::string("INSERT INTO bans (id, account, resource, reason, since, until) "
                                 "VALUES (?, ?, ?, ?, ?, ?) RETURNING") +
                         Columns,
                     {Passwords::Random(8), player, resource, reason, Database::Now(), Database::Now() + seconds});
  BanCreatedEvent event;
  *event.mutable_ban() = Read(rows.front());
  m_portal.Get<Presence>().Push(player, event);
  AwaitEnds();
  return event.ban().id();
}

void Bans::Lift(const std::string& id) {
  // RETURNING hands over the deleted row for the event. An unknown id gives no row, and nobody is
  // told.
  for (const auto& row : m_database.Ask(std::string("DELETE FROM bans WHERE id = ? RETURNING") + Columns, {id})) {
    BanExpiredEvent event;
    *event.mutable_ban() = Read(row);
    m_portal.Get<Presence>().Push(std::stoll(row.Text(1)), event);
  }
}

std::vector<Ban> Bans::Of(int64_t player, const std::string& resource) {
  std::vector<Ban> bans;
  // An empty resource matches all. The column is NOCASE, so "Chat:Veltra" finds "chat:veltra".
  for (const auto& row :
       m_database.Ask(std::string("SELECT") + Columns +
                          "FROM bans WHERE account = ? AND until > ? AND (resource = ? OR ? = '') ORDER BY rowid",
                      {player, Database::Now(), resource, resource}))
    bans.push_back(Read(row));
  return bans;
}

bool Bans::MayChat(int64_t player) {
  const auto& bans = m_portal.Get<ChatBans>().Of[std::to_string(player)];
  return Of(player, "chat:veltra").empty() && std::ranges::none_of(bans, [](const auto& ban) {
           return !ban.has_until() || ban.until().seconds() > Database::Now();
         });
}

engine::Routine Bans::AwaitEnds() {
  // One loop at a time: Impose calls this for each ban, and a second call returns here. The loop
  // ends with the last row, and clearing the flag lets the next ban start it again.
  if (std::exchange(m_isAwaiting, true)) co_return;
  while (!m_database.Ask("SELECT 1 FROM bans").empty()) {
    for (const auto& row : m_database.Ask("SELECT id FROM bans WHERE until <= ?", {Database::Now()})) Lift(row.Text(0));
    co_await engine::RealSeconds(1);
  }
  m_isAwaiting = false;
}

namespace {

const Serves banning([](Portal& portal) {
  // The platform tells players about their own bans only.
  OnSignedIn<rpc::Banning::CheckBans>(
      portal, [&portal](const Account& who, const CheckBansRequest& request) -> Answer<CheckBansResponse> {
        CheckBansResponse response;
        for (const auto& consumer : request.consumers()) {
          // One foreign id refuses the whole request, even after bans of one's own were added.
          if (consumer.id() != who.IdText()) return Refusal{Status::PermissionDenied, "not your account"};
          for (const auto& ban : portal.Get<Bans>().Of(who.Id, request.resource_id())) *response.add_bans() = ban;
        }
        return response;
      });
});

}  // namespace
}  // namespace localportal
