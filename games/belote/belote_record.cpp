#include "belote/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace belote {
namespace {

const tables::Introduces<MatchDescriptor> record(
    {.Id = "belote",
     .Type = tables::liveops_api::GAME_TYPE_BELOTE,
     .Scene = "BeloteScene",
     .Offer = rules::belote::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"players", "1_VS_1"}}, .Seats = 2},
                  {.Name = "1vs1vs1", .Chosen = {{"players", "1_VS_1_VS_1"}}, .Seats = 3},
                  {.Name = "2vs2", .Chosen = {{"players", "2_VS_2"}}, .Seats = 4, .HasTeams = true}},
     .TutorialScene = "BeloteTutorialScene"},
    [](const Settings& settings, uint32_t seats) {
      return rules::Choice{{{"players", seats > 3    ? "2_VS_2"
                                        : seats == 3 ? "1_VS_1_VS_1"
                                                     : "1_VS_1"},
                            {"mode", settings.mode() == MODE_CLASSICAL_DECLARATIONS ? "BELOTE_CLASSICAL_DECLARATIONS"
                                                                                    : "BELOTE_CLASSICAL"},
                            {"points", std::to_string(settings.points())}},
                           uint32_t(settings.bet())};
    });
const tables::Plays<State, MatchView> plays("belote");

}  // namespace
}  // namespace belote
