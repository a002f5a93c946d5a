/*
 * Announces parcheesi to the tables through two constants whose constructors do the work: one
 * brings the id, scenes, seatings and a reader of match options, the other binds State and
 * wire::Match to the same id.
 */
#include "parcheesi/state.h"
#include "tables/record/game_record.h"
#include "tables/service/plays.h"

namespace parcheesi {
namespace {

using rules::parcheesi::Mode, rules::parcheesi::NameOf;

const tables::Introduces<wire::MatchDescriptor> record(
    {.Id = "parcheesi",
     .Type = tables::liveops_api::GAME_TYPE_PARCHEESI,
     .Scene = "ParcheesiScene",
     .Offer = rules::parcheesi::Offered(),
     .Seatings = {{.Name = "1vs1", .Chosen = {{"mode", NameOf(Mode::OneVsOne)}}, .Seats = 2},
                  {.Name = "2vs2", .Chosen = {{"mode", NameOf(Mode::TwoVsTwo)}}, .Seats = 4, .HasTeams = true},
                  {.Name = "UpTo4", .Chosen = {{"mode", NameOf(Mode::FreeForAll)}}, .Seats = 4}},
     .TutorialScene = "ParcheesiTutorialScene"},
    [](const wire::MatchOptions& options, uint32_t) {
      // The mode's number becomes the same name the seatings above use.
      return rules::Choice{{{"mode", NameOf(Mode(int(options.mode())))}}, uint32_t(options.bet())};
    });
const tables::Plays<State, wire::Match> plays("parcheesi");

}  // namespace
}  // namespace parcheesi
