#include "localportal/accounts/database.h"

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

#include "engine/loop.h"
#include "localportal/portal.h"

namespace localportal {
namespace {

// Of the tables. Whoever changes one that exists counts on, and changes those of older folders in the constructor.
constexpr int64_t Version = 1;

void Check(int code, sqlite3* connection, const std::string& what) {
  if (code != SQLITE_OK && code != SQLITE_DONE && code != SQLITE_ROW)
    throw std::runtime_error("The portal's tables: " + std::string(sqlite3_errmsg(connection)) + ": " + what);
}

void Bind(sqlite3_stmt* statement, int place, const Database::Value& value) {
  if (const auto* whole = std::get_if<int64_t>(&value))
    sqlite3_bind_int64(statement, place, *whole);
  else if (const auto* real = std::get_if<double>(&value))
    sqlite3_bind_double(statement, place, *real);
  else if (const auto* text = std::get_if<std::string>(&value))
    sqlite3_bind_text(statement, place, text->data(), int(text->size()), SQLITE_TRANSIENT);
  else
    sqlite3_bind_null(statement, place);
}

Database::Value Read(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
      return int64_t(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    case SQLITE_NULL:
      return nullptr;
    default: {
      const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
      return std::string(bytes ? bytes : "", size_t(sqlite3_column_bytes(statement, column)));
    }
  }
}

// A statement is used again, whatever became of it this time.
struct Reset {
  ~Reset() {
    sqlite3_reset(Statement);
    sqlite3_clear_bindings(Statement);
  }
  sqlite3_stmt* Statement;
};

}  // namespace

int64_t Database::Row::Int(size_t column) const {
  const auto* whole = std::get_if<int64_t>(&m_values.at(column));
  return whole ? *whole : 0;
}
double Database::Row::Real(size_t column) const {
  const auto* real = std::get_if<double>(&m_values.at(column));
  return real ? *real : double(Int(column));
}
std::string Database::Row::Text(size_t column) const {
  const auto* text = std::get_if<std::string>(&m_values.at(column));
  return text ? *text : std::string();
}

Database::Database(Portal& portal) : m_portal(portal) {
  std::string file = ":memory:";
  if (const std::filesystem::path folder = portal.Options().Folder; !folder.empty()) {
    std::filesystem::create_directories(folder);
    file = folder / "players.db";
  }
  int64_t known = 0;
  try {
    Check(sqlite3_open(file.c_str(), &m_connection), m_connection, "open");
    sqlite3_busy_timeout(m_connection, 2000);
    Ask("PRAGMA journal_mode = WAL");
    Ask("PRAGMA synchronous = NORMAL");
    Ask("PRAGMA foreign_keys = ON");
    if (const auto found = Ask("PRAGMA quick_check(1)"); found.empty() || found.front().Text(0) != "ok")
      throw std::runtime_error("it is damaged");
    known = Ask("PRAGMA user_version").at(0).Int(0);
    if (known < Version) Ask("PRAGMA user_version = " + std::to_string(Version));
  } catch (const std::exception& problem) {
    const std::string why = problem.what();
    Close();
    throw std::runtime_error("The players cannot be read from " + file + " (" + why +
                             "). Put back a copy of that file, or move it away, and the portal begins anew.");
  }
  if (known <= Version) return;
  Close();
  throw std::runtime_error("The players in " + file +
                           " were last kept by a newer Veltra. Update this one, or choose another folder.");
}

Database::~Database() { Close(); }

void Database::Close() {
  for (const auto& [sql, statement] : m_statements) sqlite3_finalize(statement);
  sqlite3_close(m_connection);
}

sqlite3_stmt* Database::Prepare(const std::string& sql, const std::vector<Value>& values) {
  auto known = m_statements.find(sql);
  if (known == m_statements.end()) {
    sqlite3_stmt* made = nullptr;
    Check(sqlite3_prepare_v2(m_connection, sql.c_str(), int(sql.size()), &made, nullptr), m_connection, sql);
    known = m_statements.emplace(sql, made).first;
  }
  sqlite3_stmt* const statement = known->second;
  const int places = sqlite3_bind_parameter_count(statement);
  if (size_t(places) != values.size())
    throw std::logic_error("The portal's tables: " + std::to_string(values.size()) + " values for " + sql);
  for (int place = 0; place < places; ++place) Bind(statement, place + 1, values[size_t(place)]);
  return statement;
}

std::vector<Database::Row> Database::Ask(const std::string& sql, const std::vector<Value>& values) {
  const Reset reset{Prepare(sql, values)};
  std::vector<Row> rows;
  int code = SQLITE_OK;
  while ((code = sqlite3_step(reset.Statement)) == SQLITE_ROW) {
    std::vector<Value> row;
    for (int column = 0; column < sqlite3_column_count(reset.Statement); ++column)
      row.push_back(Read(reset.Statement, column));
    rows.emplace_back(std::move(row));
  }
  Check(code, m_connection, sql);
  if (const int64_t changes = sqlite3_total_changes64(m_connection); std::exchange(m_changes, changes) != changes)
    m_portal.CallChangesSomething();
  return rows;
}

int64_t Database::Run(const std::string& sql, const std::vector<Value>& values) {
  Ask(sql, values);
  return sqlite3_changes64(m_connection);
}

int64_t Database::Changes() const { return sqlite3_total_changes64(m_connection); }

int64_t Database::LastId() const { return sqlite3_last_insert_rowid(m_connection); }

std::string Database::Remembered(const std::string& name, const std::string& otherwise) {
  Run("CREATE TABLE IF NOT EXISTS remembered (name TEXT PRIMARY KEY, value TEXT NOT NULL)");
  Run("INSERT OR IGNORE INTO remembered (name, value) VALUES (?, ?)", {name, otherwise});
  return Ask("SELECT value FROM remembered WHERE name = ?", {name}).at(0).Text(0);
}

int64_t Database::Now() {
  return std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

void Database::Together(const std::function<void()>& work) {
  const std::string point = "step" + std::to_string(m_depth);
  Run("SAVEPOINT " + point);
  ++m_depth;
  try {
    work();
    Run("RELEASE " + point);  // the outermost one writes to the disk, which may be full
  } catch (...) {
    --m_depth;
    const bool isOpen = sqlite3_get_autocommit(m_connection) == 0;  // else it is taken back already
    if (isOpen) Run("ROLLBACK TO " + point);
    if (isOpen) Run("RELEASE " + point);
    throw;
  }
  --m_depth;
}

}  // namespace localportal
