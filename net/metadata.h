#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace net {

using MetadataPairs = std::vector<std::pair<std::string, std::string>>;

// What goes with a call beside its message. Read anew at each attempt, so that a retry after a new
// sign-in carries the new token.
class Metadata {
 public:
  static Metadata None() { return Metadata({}); }
  // A backend that knows the app and nobody's session: "authorization" alone.
  static Metadata Bearer(std::string token);
  // The signed-in session: "Authorization" and "x-session-id", each when known.
  static Metadata Session();
  // The same, and "x-sharding-key": the server that holds this table or room.
  static Metadata Sharded(std::string key);
  // The same with any of 99 keys: spreads calls that belong to no table.
  static Metadata RandomlySharded();

  // The same, and one more entry.
  Metadata With(std::string key, std::string value) const;

  MetadataPairs Read() const;

 private:
  explicit Metadata(std::function<MetadataPairs()> read) : m_read(std::move(read)) {}
  std::function<MetadataPairs()> m_read;
};

}  // namespace net
