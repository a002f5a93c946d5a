/*
 * Makes rummy known by the id it is offered and played under, merely by constructing two objects
 * at namespace scope.
 */
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "rules/rummy.h"
#include "rummy/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace rummy {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "rummy",
     .Type = tables::liveops_api::GAME_TYPE_RUMMY,
     .Scene = "RummyScene",
     .Offer = rules::rummy::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"players", "1_VS_1"}}, .Seats = 2},
                  {.Name = "UpTo4", .Chosen = {{"players", "1_VS_1_VS_1_VS_1"}}, .Seats = 4}},
     .TutorialScene = "RummyTutorialScene"},
    [](const Options& options, uint32_t) {
      // Turns a table's options into the choice that describes it: 4 members give
      // 1_VS_1_VS_1_VS_1, 2 give 1_VS_1, and 0 points stand for EXPRESS.
      return rules::Choice{{{"players", options.max_members() > 2 ? "1_VS_1_VS_1_VS_1" : "1_VS_1"},
                            {"points", options.points() ? std::to_string(options.points()) : "EXPRESS"}},
                           uint32_t(options.bet())};
    });
const tables::Plays<State, Match> plays("rummy");

}  // namespace
}  // namespace rummy
