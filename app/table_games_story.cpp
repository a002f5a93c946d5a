// From the home lobby to a seat in company, through every door that there is.
#include <gmock/gmock.h>

#include "localportal/people/residents.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "tables/lobby/shared_data.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct TableGames : portal::LobbyStory {
  void AtRestart() override { stage.Portal().Get<localportal::Residents>().Wake(); }
  bool IsIn(const std::string& scene) { return stage.IsOpen(scene); }
};

}  // namespace

TEST_F(TableGames, ANewcomerSitsInCompanyWithinTenSeconds) {
  Enter("veltrajuegos://open?deep_link_value=veltrajuegos%3A%2F%2Flink%3Fplay%3DRummy%26subGame%3Drummy", "en");
  stage.RunUntil([&] { return IsIn("LobbiesScene"); }, 10_s);
  stage.Run(2_s);
  stage.Shot("lobby");
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsIn("RummyScene") && !IsIn("LobbiesScene"); }, 5_s);
  stage.Run(2_s);
  stage.Shot("table");
  EXPECT_GE(stage.Get<tables::GroupService>().currentGroup.members_size(), 2);
}

TEST_F(TableGames, MoreGamesLeadToEachThatIsBuilt) {
  Enter({}, "en");
  stage.Click(OthersTile());
  stage.Run(3_s);
  stage.Shot("others");
  stage.Click(Tile("Rummy.png"));
  stage.Run(1_s);
  stage.Shot("invitation");
  stage.Click("BTN_Success");
  stage.RunUntil([&] { return IsIn("LobbiesScene"); }, 10_s);
  stage.Run(2_s);
  EXPECT_EQ(stage.Get<tables::SharedData>().GameID(), "rummy");

  // The rooms, and home again.
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Shot("rooms");
  stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  stage.Shot("back");
  stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
  stage.RunUntil([&] { return !IsIn("LobbiesScene"); }, 5_s);
  stage.Run(2_s);
  stage.Shot("home");
}
