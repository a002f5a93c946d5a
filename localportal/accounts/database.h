#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace localportal {

class Portal;

// The portal's tables: one file in its folder, or memory. Each domain makes those of its own when it is first
// used: `explicit Friends(Portal& portal) { portal.Get<Database>().Run("CREATE TABLE IF NOT EXISTS …"); }`
// Values only ever go in through the question marks. A failure throws, which refuses the call that is served.
class Database {
 public:
  using Value = std::variant<std::nullptr_t, int64_t, double, std::string>;

  class Row {
   public:
    explicit Row(std::vector<Value> values) : m_values(std::move(values)) {}
    bool Has(size_t column) const { return !std::holds_alternative<std::nullptr_t>(m_values.at(column)); }
    int64_t Int(size_t column) const;
    double Real(size_t column) const;
    std::string Text(size_t column) const;

   private:
    std::vector<Value> m_values;
  };

  explicit Database(Portal& portal);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  std::vector<Row> Ask(const std::string& sql, const std::vector<Value>& values = {});
  // How many rows it changed.
  int64_t Run(const std::string& sql, const std::vector<Value>& values = {});
  // How many rows were ever changed: whether a piece of work has changed any.
  int64_t Changes() const;
  // The number that the last inserted row got.
  int64_t LastId() const;
  // What the portal knows by this name from an earlier start; else it remembers this from now on.
  std::string Remembered(const std::string& name, const std::string& otherwise);
  // The time as tables keep it: whole seconds since 1970.
  static int64_t Now();
  // All of it or, if it throws, nothing.
  void Together(const std::function<void()>& work);

 private:
  void Close();
  sqlite3_stmt* Prepare(const std::string& sql, const std::vector<Value>& values);

  Portal& m_portal;
  sqlite3* m_connection = nullptr;
  int64_t m_changes = 0;
  std::map<std::string, sqlite3_stmt*> m_statements;
  int m_depth = 0;
};

}  // namespace localportal
