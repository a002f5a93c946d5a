#include "jogodobicho/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace jogodobicho {
namespace {

const tables::Introduces<MatchDescriptor> record({.Id = "jogodobicho",
                                                  .Type = tables::liveops_api::GAME_TYPE_JOGO_DO_BICHO,
                                                  .Scene = "BichoScene",
                                                  .Offer = rules::jogodobicho::Offered(),
                                                  .Seatings = {{.Name = "OneForAll", .Seats = 15}},
                                                  .TutorialScene = "BichoTutorialScene",
                                                  .HasVipTables = false,
                                                  .ClosesTables = false,
                                                  .HasSeats = false,
                                                  .Reconnects = false,
                                                  .AsksFirst = false,
                                                  .BetIn = rules::jogodobicho::LeastBetIn},
                                                 [](const MatchSettings& settings, uint32_t) {
                                                   return rules::Choice{{}, settings.bet_minimum()};
                                                 });
const tables::Plays<State> plays("jogodobicho");

}  // namespace
}  // namespace jogodobicho
