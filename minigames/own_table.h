#pragma once
#include <optional>

#include "engine/latest.h"
#include "net/network.h"
#include "tables/service/watched_table.h"
#include "telemetry/tracking/visit.h"

namespace minigames {

using tables::Any;
namespace group = tables::group;

// The player's own table of a small game, beside the one where they may sit with others: nothing that happens here goes
// on the bus on which that one listens. Whoever goes away keeps the seat, and finds the same table again.
class OwnTable : public engine::Piece {
 public:
  enum class Stage { Opening, Open, Lost, Failed };
  struct Hooks {
    std::function<void(const Any& match)> Synced;
    std::function<void(const Any& event)> Heard;
    std::function<void()> Changed;  // the stage
    std::function<void()> Ended;    // the portal has closed it
  };

  // `hasPresets`: the portal has to be asked for one.
  OwnTable(std::string game, bool hasPresets, Hooks hooks);
  ~OwnTable() { EndLife(); }

  void Open();
  // Asks how the table stands.
  void Sync();
  Stage Is() const { return m_stage; }
  bool IsInStep() const { return m_stage == Stage::Open && m_table.IsInStep(); }

  template <class Method>
  void Call(typename Method::Request request, engine::Reply<typename Method::Response> reply,
            net::CallOptions options = {}) {
    request.set_group_id(m_id);
    request.set_player_id(Me());
    Get<net::Network>().template Call<Method>(request, net::Metadata::Sharded(m_id), std::move(reply),
                                              std::move(options));
  }
  static const std::string& Me();

 private:
  // The answer to a call that can be awaited.
  template <class Method>
  auto Ask(typename Method::Request request) {
    using Response = typename Method::Response;
    return engine::Answer<Response>(
        [this, request](engine::Reply<Response> reply) { Call<Method>(request, std::move(reply)); });
  }
  engine::Routine Find();
  engine::Routine TakeSnapshot();
  void Go(Stage stage);

  const std::string m_game, m_key;  // where the table is remembered
  const bool m_hasPresets;
  const Hooks m_hooks;
  std::string m_id;
  Stage m_stage = Stage::Opening;
  tables::WatchedTable m_table;
  std::optional<telemetry::Visit> m_visit;
  engine::Latest m_finding, m_syncing;
};

}  // namespace minigames
