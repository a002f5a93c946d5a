#include "tables/pieces/draw_poker.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace jokerpoker {
namespace {

const tables::Introduces<> record({.Id = "jokerpoker",
                                   .Type = tables::liveops_api::GAME_TYPE_JOKER_POKER,
                                   .Scene = "jokerpokerLayout",
                                   .HasVipTables = false,
                                   .ClosesTables = false,
                                   .HasSeats = false,
                                   .Reconnects = false,
                                   .AsksFirst = false,
                                   .HasLobby = false,
                                   .HasRooms = false});
const tables::Plays<tables::DrawPoker> plays("jokerpoker");

}  // namespace
}  // namespace jokerpoker
