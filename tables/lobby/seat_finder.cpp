#include "tables/lobby/seat_finder.h"

#include "engine/ask.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/rooms_service.h"

namespace tables {

using engine::Nothing;
using engine::Reply;

namespace {

// The line has failed: that says nothing about the table.
template <class T>
bool IsUnanswered(const engine::Result<T>& answer) {
  return answer.MayHaveHappened || IsLineDead(std::string(engine::NameOf(answer.Code)));
}

}  // namespace

engine::Routine SeatFinder::Search(Wish wish, Reply<Nothing> seated) {
  auto& entrance = Get<Entrance>();
  const auto join = [](const std::string& table) { return engine::Ask(&Entrance::Join, table, Entrance::AnySeat); };

  if (const auto old = wish.IsForOne ? entrance.TableToReturnTo(wish.Game) : std::nullopt) {
    const auto located = co_await engine::Ask(&GroupService::Locate, *old);
    // Without an answer, cards may lie there, and a new table would take its place.
    if (IsUnanswered(located)) co_return seated.Fail(located);
    if (located && located.Data.group().game_id() == wish.Game && Entrance::HasSeatAt(located.Data.group())) {
      const auto joined = co_await join(*old);
      if (joined || IsUnanswered(joined)) co_return seated(joined);
    }
  }

  const auto presets = co_await engine::Ask(&GroupService::Presets, wish.Game);
  if (!presets) co_return seated.Fail(presets);
  if (presets.Data.presets().empty()) co_return seated.Fail(engine::Status::NotFound, "The game has no preset");
  const auto& preset = presets.Data.presets(0);
  const TableWish table{preset.id(), wish.LeastBet ? wish.LeastBet(preset.match_options()) : 0, {}, std::nullopt};
  if (!wish.IsForOne) {
    const auto found = co_await engine::Ask(&Entrance::Find, table, false);
    if (found) {
      const auto joined = co_await join(found.Data.id());
      if (joined || joined.MayHaveHappened) co_return seated(joined);
    }
  }  // all are full, or somebody was faster
  rooms::ListRequest ofGame;
  ofGame.set_game_id(wish.Game);
  const auto own = co_await engine::Ask(&RoomsService::List, ofGame);
  entrance.Rooms = {own.Data.rooms().begin(), own.Data.rooms().end()};
  const auto joined = co_await engine::Ask(&Entrance::JoinNew, table, false);
  seated(joined);
}

}  // namespace tables
