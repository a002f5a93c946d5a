#include "poker/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace poker {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "poker",
     .Type = tables::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM,
     .Scene = "PokerTable",
     .Offer = rules::poker::Offered(),
     .TutorialScene = "PokerTutorialScene",
     .HasVipTables = false,
     .ClosesTables = false,
     .AccessTo = [](const rules::Choice& choice) { return uint32_t(rules::poker::RoomOf(choice).Access); },
     .ReadRoom = tables::ReadPokerRoom,
     .RoomFilters = tables::PokerRoomFilters()},
    [](const MatchSettings& settings, uint32_t) {
      const auto access = int64_t(settings.access_amount());
      return rules::Choice{{{"mode", rules::poker::RoomFor(access).Name}}};
    });
const tables::Plays<State> plays("poker");

}  // namespace
}  // namespace poker
