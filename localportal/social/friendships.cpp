#include "localportal/social/friendships.h"

namespace localportal {

using engine::Status;

namespace {
constexpr size_t MostAsked = 50;  // by one player at a time
}

Friendships::Friendships(Portal& portal) : m_database(portal.Get<Database>()) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bonds ("
      "place INTEGER PRIMARY KEY, bond INTEGER NOT NULL,"
      "who INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "other INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "UNIQUE (bond, who, other), CHECK (who != other))");
}

bool Friendships::Has(Bond bond, int64_t who, int64_t other) {
  return !m_database.Ask("SELECT 1 FROM bonds WHERE bond = ? AND who = ? AND other = ?", {int64_t(bond), who, other})
              .empty();
}

void Friendships::Put(Bond bond, int64_t who, int64_t other) {
  m_database.Run("INSERT OR IGNORE INTO bonds (bond, who, other) VALUES (?, ?, ?)", {int64_t(bond), who, other});
}

bool Friendships::Drop(Bond bond, int64_t who, int64_t other) {
  return m_database.Run("DELETE FROM bonds WHERE bond = ? AND who = ? AND other = ?", {int64_t(bond), who, other}) > 0;
}

std::vector<int64_t> Friendships::All(Bond bond, int64_t who) {
  std::vector<int64_t> others;
  for (const auto& row :
       m_database.Ask("SELECT other FROM bonds WHERE bond = ? AND who = ? ORDER BY place", {int64_t(bond), who}))
    others.push_back(row.Int(0));
  return others;
}

bool Friendships::IsNew(int64_t who) {
  return m_database.Ask("SELECT 1 FROM bonds WHERE who = ?1 OR other = ?1 LIMIT 1", {who}).empty();
}

std::vector<int64_t> Friendships::WhoAsked(int64_t who) {
  std::vector<int64_t> askers;
  for (const auto& row :
       m_database.Ask("SELECT who FROM bonds WHERE bond = ? AND other = ? ORDER BY place", {int64_t(Bond::Asked), who}))
    if (!KeepsAway(who, row.Int(0))) askers.push_back(row.Int(0));
  return askers;
}

std::optional<Refusal> Friendships::Ask(int64_t who, int64_t other) {
  if (who == other) return Refusal{Status::InvalidArgument, "nobody befriends oneself"};
  if (AreFriends(who, other)) return Refusal{Status::AlreadyExists, "already friends"};
  if (Has(Bond::Asked, other, who)) {
    Befriend(who, other);
  } else if (!Has(Bond::Asked, who, other)) {
    if (AskedBy(who).size() >= MostAsked) return Refusal{Status::ResourceExhausted, "too many wait for an answer"};
    Put(Bond::Asked, who, other);
    if (!KeepsAway(other, who)) Tell({News::Kind::Asked, who, other});
  }
  return std::nullopt;
}

std::optional<Refusal> Friendships::Accept(int64_t who, int64_t asker) {
  if (AreFriends(who, asker)) return std::nullopt;
  if (!Has(Bond::Asked, asker, who)) return Refusal{Status::NotFound, "no such request"};
  Befriend(who, asker);
  return std::nullopt;
}

void Friendships::Befriend(int64_t who, int64_t other) {
  m_database.Together([&] {
    Drop(Bond::Asked, who, other);
    Drop(Bond::Asked, other, who);
    Drop(Bond::Blacklisted, who, other);  // they have changed their mind
    Put(Bond::Friend, who, other);
    Put(Bond::Friend, other, who);
  });
  Tell({News::Kind::Made, who, other});
}

void Friendships::End(int64_t who, int64_t other) {
  bool wereFriends = false, wasAsked = false;
  m_database.Together([&] {
    wereFriends = Drop(Bond::Friend, who, other);
    Drop(Bond::Friend, other, who);
    wasAsked = Drop(Bond::Asked, other, who);
    Drop(Bond::Asked, who, other);
    if (wereFriends || wasAsked) Put(Bond::Refused, who, other);
  });
  if (wereFriends)
    Tell({News::Kind::Ended, who, other});
  else if (wasAsked)
    Tell({News::Kind::Rejected, who, other});
}

void Friendships::Blacklist(int64_t who, int64_t other) {
  m_database.Together([&] {
    End(who, other);
    Put(Bond::Blacklisted, who, other);
  });
}

void Friendships::Tell(const News& news) {
  for (const auto& told : m_atNews) told(news);
}

}  // namespace localportal
