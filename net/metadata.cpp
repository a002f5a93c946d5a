#include "net/metadata.h"

#include <random>

#include "engine/app.h"
#include "net/session_service.h"

namespace net {
namespace {

MetadataPairs SessionPairs() {
  const auto& session = engine::App::Current().Get<SessionService>();
  MetadataPairs pairs;
  if (!session.Token().empty()) pairs.emplace_back("Authorization", session.Token());
  if (!session.SessionID().empty()) pairs.emplace_back("x-session-id", session.SessionID());
  return pairs;
}

MetadataPairs ShardedPairs(const std::string& key) {
  auto pairs = SessionPairs();
  if (!key.empty()) pairs.emplace_back("x-sharding-key", key);
  return pairs;
}

}  // namespace

Metadata Metadata::Bearer(std::string token) {
  return Metadata([token = std::move(token)] { return MetadataPairs{{"authorization", "Bearer " + token}}; });
}

MetadataPairs Metadata::Read() const {
  auto pairs = m_read ? m_read() : MetadataPairs();
  // A table's id may come from a link or a message. gRPC ends the process for a letter that no header may hold.
  for (auto& [_, value] : pairs) std::erase_if(value, [](char letter) { return letter < ' ' || letter > '~'; });
  return pairs;
}

Metadata Metadata::With(std::string key, std::string value) const {
  return Metadata([before = *this, entry = std::pair(std::move(key), std::move(value))] {
    auto pairs = before.Read();
    pairs.push_back(entry);
    return pairs;
  });
}

Metadata Metadata::Session() { return Metadata(SessionPairs); }

Metadata Metadata::Sharded(std::string key) {
  return Metadata([key = std::move(key)] { return ShardedPairs(key); });
}

// Once for all tries of a call: another server doesn't know that it has been answered.
Metadata Metadata::RandomlySharded() {
  static std::minstd_rand dice{std::random_device{}()};
  return Sharded(std::to_string(std::uniform_int_distribution(1, 99)(dice)));
}

}  // namespace net
