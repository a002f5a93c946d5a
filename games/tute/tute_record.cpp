/*
 * Makes tute known to the tables through two constants that are built when the program starts. One
 * describes the game, with its scenes, its seatings and a way to read a match's options; the other
 * binds State and its snapshot to the name.
 */
#include "tables/record/game_record.h"
#include "tables/service/plays.h"
#include "tute/state.h"

namespace tute {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "tute",
     .Type = tables::liveops_api::GAME_TYPE_TUTE,
     .Scene = "TuteScene",
     .Offer = rules::tute::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"mode", "1_VS_1"}}, .Seats = 2},
                  {.Name = "1vs1vs1", .Chosen = {{"mode", "1_VS_1_VS_1"}}, .Seats = 3},
                  {.Name = "UpTo4", .Chosen = {{"mode", "1_VS_1_VS_1_VS_1"}}, .Seats = 4},
                  {.Name = "2vs2", .Chosen = {{"mode", "2_VS_2"}}, .Seats = 4, .HasTeams = true}},
     .TutorialScene = "TuteTutorialScene"},
    [](const Options& options, uint32_t) {
      // The mode becomes its name and the rounds become text.
      return rules::Choice{{{"mode", rules::tute::NameOf(rules::tute::Mode(int(options.mode())))},
                            {"rounds", std::to_string(options.match_rounds())}},
                           uint32_t(options.bet())};
    });
const tables::Plays<State, Match> plays("tute");

}  // namespace
}  // namespace tute
