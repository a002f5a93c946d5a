#include "fuzz/reader.h"
#include "tables/service/group_service.h"
#include "tables/service/plays.h"
#include "tables/service/raises.h"

namespace {

// What a table's stream pushes to the state of a game. The first byte names the game, the next tells the length of my
// id, which follows. Then comes one message after the other: a byte for its name, two for its length, and its content.
const Reader table("table", [](const std::string& bytes) {
  size_t at = 0;
  const auto byte = [&] { return at < bytes.size() ? uint8_t(bytes[at++]) : uint8_t(0); };
  const auto text = [&](size_t length) {
    const std::string part = bytes.substr(std::min(at, bytes.size()), length);
    at += part.size();
    return part;
  };
  const auto& games = tables::States::Messages();
  const auto& [game, names] = *std::next(games.begin(), byte() % int(games.size()));
  const auto messages = names();
  const std::string me = text(byte());
  std::unique_ptr<tables::AnyState> state;
  while (at < bytes.size()) {
    net::Any any;
    any.set_type_url("type.googleapis.com/" + messages[byte() % messages.size()]);
    const size_t length = byte() * 256u;
    any.set_value(text(length + byte()));
    tables::Routes::Follow(any);
    if (!state) state = tables::States::All().at(game)(me, any, {{0, me}});
    state->AskAll(any);
    state->Take(any);
    state->AskAll(any);
    state->MayPlay();
  }
});

const Reader syncWaits("sync-waits", ReadRecord<tables::SyncTimeoutIntervalsConfig>);

}  // namespace
