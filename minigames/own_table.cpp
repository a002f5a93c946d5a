#include "minigames/own_table.h"

#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "shell/notices/toast.h"
#include "tables/lobby/entrance.h"
#include "tables/service/ulid.h"

namespace minigames {

using engine::Answer, engine::Reply, engine::Status;
using shell::operator""_text;

OwnTable::OwnTable(std::string game, bool hasPresets, Hooks hooks)
    : m_game(std::move(game)),
      m_key(tables::Entrance::KeyOfKept(m_game)),
      m_hasPresets(hasPresets),
      m_hooks(std::move(hooks)),
      m_table({.Heard =
                   [this](const Any& event) {
                     if (net::IsFieldOfType<group::TerminatedEvent>(event)) {
                       Get<core::PlayerPrefService>().DeleteKey(m_key);
                       return m_hooks.Ended();
                     }
                     m_hooks.Heard(event);
                   },
               .Asking = {},
               .Stream = {.Lost = [this] { Go(Stage::Lost); },
                          .Reconnecting = {},
                          .Reconnected =
                              [this] {
                                Get<portal::Purse>().Read();  // what was paid meanwhile
                                Sync();
                              },
                          .Terminated =
                              [this] {
                                if (m_table.IsOpenElsewhere()) shell::Toast("TABLE_ELSEWHERE"_text, false);
                                Go(Stage::Failed);
                              },
                          .Stopped = {}}}) {}

const std::string& OwnTable::Me() { return Get<net::SessionService>().UserId(); }

void OwnTable::Go(Stage stage) {
  m_stage = stage;
  m_hooks.Changed();
}

void OwnTable::Open() {
  if (!m_visit) m_visit.emplace(m_game);
  Go(Stage::Opening);
  m_finding = Find();
}

void OwnTable::Sync() { m_syncing = TakeSnapshot(); }

// The table that I had, or a new one. Cards may lie at mine: only a refusal makes it forgotten, not a bad line.
engine::Routine OwnTable::Find() {
  auto& preferences = Get<core::PlayerPrefService>();
  m_id = preferences.GetString(m_key);
  if (!m_id.empty()) {
    group::LocateRequest locate;
    locate.set_group_id(m_id);
    const auto ask = [&locate](Reply<group::LocateResponse> reply) {
      Get<net::Network>().Call<rpc::Grouping::Locate>(locate, net::Metadata::Sharded(locate.group_id()),
                                                      std::move(reply));
    };
    const auto located = co_await Answer<group::LocateResponse>(ask);
    if (located.MayHaveHappened) co_return Go(Stage::Failed);
    if (!located || !tables::Entrance::HasSeatAt(located.Data.group())) m_id.clear();
  }
  if (m_id.empty()) {
    group::CreateRequest create;
    create.set_game_id(m_game);
    if (m_hasPresets) {
      group::PresetsRequest which;
      which.set_game_id(m_game);
      which.set_player_id(Me());
      const auto ask = [&which](Reply<group::PresetsResponse> reply) {
        Get<net::Network>().Call<rpc::Grouping::Presets>(which, net::Metadata::RandomlySharded(), std::move(reply));
      };
      const auto presets = co_await Answer<group::PresetsResponse>(ask);
      if (!presets || presets.Data.presets().empty()) co_return Go(Stage::Failed);
      (*create.mutable_meta())[tables::Entrance::PRESET_ID_METAKEY] = presets.Data.presets(0).id();
    }
    m_id = tables::NewUlid();
    if (!co_await Ask<rpc::Grouping::Create>(create)) co_return Go(Stage::Failed);
  }
  if (const auto watched = co_await engine::Ask(m_table, &tables::WatchedTable::Watch, m_id, Me()); !watched) {
    const bool isRefused = watched.Code == Status::PermissionDenied || watched.Code == Status::Aborted;
    if (isRefused && !m_table.IsOpenElsewhere()) preferences.DeleteKey(m_key);
    co_return Go(Stage::Failed);
  }
  if (const auto joined = co_await Ask<rpc::Grouping::Join>({}); !joined) {
    if (!joined.MayHaveHappened) preferences.DeleteKey(m_key);
    m_table.Stop();
    co_return Go(Stage::Failed);
  }
  preferences.SetString(m_key, m_id);
  Sync();
}

// A snapshot that doesn't come leaves an error; the next line that comes back asks anew.
engine::Routine OwnTable::TakeSnapshot() {
  const auto answer = co_await engine::Ask(m_table, &tables::WatchedTable::Sync);
  if (answer.Code == engine::Status::Cancelled) co_return;
  if (!answer) co_return Go(Stage::Failed);
  m_stage = Stage::Open;
  m_hooks.Synced(answer.Data.Match);
  m_hooks.Changed();
  Call<rpc::Grouping::Ready>({}, {});
}

}  // namespace minigames
