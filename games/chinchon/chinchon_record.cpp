/*
 * Describes chinchón to the tables in two namespace-scope constants: one gives its scenes, its
 * offer and its seatings, with a function that turns the Options of a match into a Choice, the
 * other ties State to Match under the same id, "chinchon".
 */
#include "chinchon/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace chinchon {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "chinchon",
     .Type = tables::liveops_api::GAME_TYPE_CHINCHON,
     .Scene = "ChinchonScene",
     .Offer = rules::chinchon::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"players", "1_VS_1"}}, .Seats = 2},
                  {.Name = "UpTo4", .Chosen = {{"players", "UP_TO_4"}}, .Seats = 4}},
     .TutorialScene = "ChinchonTutorialScene"},
    [](const Options& options, uint32_t) {
      const char* mode = options.mode() == MODE_ARCADE    ? "CHINCHON_MODE_ARCADE"
                         : options.mode() == MODE_EXPRESS ? "CHINCHON_MODE_EXPRESS"
                                                          : "CHINCHON_MODE_CLASSIC";
      // Three players count as UP_TO_4 like four, and a limit of 0 is told as 50.
      return rules::Choice{{{"players", options.players() > 2 ? "UP_TO_4" : "1_VS_1"},
                            {"mode", mode},
                            {"points", std::to_string(options.points_limit() ? options.points_limit() : 50)}},
                           uint32_t(options.bet())};
    });
const tables::Plays<State, Match> plays("chinchon");

}  // namespace
}  // namespace chinchon
