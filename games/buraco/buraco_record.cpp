#include "buraco/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace buraco {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "buraco",
     .Type = tables::liveops_api::GAME_TYPE_BURACO,
     .Scene = "BuracoScene",
     .Offer = rules::buraco::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"players", "1_VS_1"}}, .Seats = 2, .HasTeams = true},
                  {.Name = "2vs2", .Chosen = {{"players", "2_VS_2"}}, .Seats = 4, .HasTeams = true}},
     .TutorialScene = "BuracoTutorialScene"},
    [](const Options& options, uint32_t) {
      return rules::Choice{{{"players", options.team_size() > 1 ? "2_VS_2" : "1_VS_1"},
                            {"mode", rules::buraco::NameOf(rules::buraco::Mode(int(options.mode())))},
                            {"points", options.points() ? std::to_string(options.points()) : "EXPRESS"}},
                           options.bet()};
    });
const tables::Plays<State, Match> plays("buraco");

}  // namespace
}  // namespace buraco
