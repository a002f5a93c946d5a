#include "dominoes/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace dominoes {
namespace {

const char* NameOf(MatchOptions::Mode mode) {
  return mode == MatchOptions::MODE_ONE_VS_ONE   ? "1_VS_1"
         : mode == MatchOptions::MODE_TWO_VS_TWO ? "2_VS_2"
                                                 : "1_VS_1_VS_1_VS_1";
}

const tables::Introduces<MatchDescriptor> record(
    {.Id = "dominoes",
     .Type = tables::liveops_api::GAME_TYPE_DOMINOES,
     .Scene = "DominoesScene",
     .Offer = rules::dominoes::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"mode", "1_VS_1"}}, .Seats = 2},
                  {.Name = "2vs2", .Chosen = {{"mode", "2_VS_2"}}, .Seats = 4, .HasTeams = true},
                  {.Name = "UpTo4", .Chosen = {{"mode", "1_VS_1_VS_1_VS_1"}}, .Seats = 4}},
     .TutorialScene = "DominoesTutorialScene"},
    [](const MatchOptions& options, uint32_t) {
      return rules::Choice{{{"mode", NameOf(options.mode())}, {"points", std::to_string(options.max_score())}},
                           uint32_t(options.bet())};
    });
const tables::Plays<State, Match> plays("dominoes");

}  // namespace
}  // namespace dominoes
