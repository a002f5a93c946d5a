#include "roulette/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace roulette {
namespace {

const tables::Introduces<> record({.Id = "roulette",
                                   .Type = tables::liveops_api::GAME_TYPE_ROULETTE,
                                   .Scene = "RouletteTableScene",
                                   .Offer = rules::roulette::Offered(),
                                   .TutorialScene = "RouletteTutorialScene",
                                   .HasVipTables = false,
                                   .ClosesTables = false,
                                   .HasSeats = false,
                                   .Reconnects = false,
                                   .HasRooms = false,
                                   .ReadRoom = tables::ReadRouletteRoom});
const tables::Plays<State> plays("roulette");

}  // namespace
}  // namespace roulette
