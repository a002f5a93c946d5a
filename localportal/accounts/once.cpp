#include "localportal/accounts/once.h"

#include "engine/guard.h"

namespace localportal {
namespace {
// Of each player. Not by age: a player may come back to an open call after hours.
constexpr int64_t MostAnswers = 50;
constexpr size_t LongestId = 64;  // what is kept shall not be the client's to fill
struct Refused {};
struct DiskIsFull {};
}  // namespace

Once::Once(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS answers (number INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER, call TEXT, "
      "answer BLOB, UNIQUE (account, call))");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS last_answers (account INTEGER, about TEXT, number INTEGER, "
      "PRIMARY KEY (account, about))");
}

std::optional<std::string> Once::Answer(const Account& who, const std::string& call,
                                        const std::function<Served()>& serve, const std::string& about) {
  if (call.size() > LongestId) return std::nullopt;
  const auto known = m_database.Ask("SELECT answer FROM answers WHERE account = ? AND call = ?", {who.Id, call});
  if (!known.empty()) return known.front().Text(0);
  Served served;
  bool hasChanged = false;
  const auto serveAndKeep = [&] {
    const int64_t before = m_database.Changes();
    served = serve();
    if (served.IsRefusal) throw Refused();  // which takes everything back
    hasChanged = m_database.Changes() != before;
    if (!hasChanged) return;
    if (FailAfter > 0 && --FailAfter == 0) throw DiskIsFull();
    if (call.empty()) return;
    m_database.Run("INSERT INTO answers (account, call, answer) VALUES (?, ?, ?)", {who.Id, call, served.Answer});
    if (!about.empty())
      m_database.Run("REPLACE INTO last_answers VALUES (?, ?, ?)", {who.Id, about, m_database.LastId()});
    m_database.Run(
        "DELETE FROM answers WHERE account = ?1 AND number NOT IN "
        "(SELECT number FROM answers WHERE account = ?1 ORDER BY number DESC LIMIT ?2) AND number NOT IN "
        "(SELECT number FROM last_answers WHERE account = ?1)",
        {who.Id, MostAnswers});
  };
  try {
    m_database.Together(serveAndKeep);
  } catch (const Refused&) {
  } catch (const DiskIsFull&) {
    return std::nullopt;
  } catch (const std::exception& problem) {
    engine::ReportFault("A call that moves chips", problem.what());
    return std::nullopt;
  }
  if (WhenServed) WhenServed(call, hasChanged);
  return served.Answer;
}

}  // namespace localportal
