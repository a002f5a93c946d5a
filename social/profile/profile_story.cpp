#include "quillongames/api/social/reports/reports.rpc.h"
#include "social/people/among_people.h"
#include "social/profile/profile_director.h"

using namespace stage::literals;

namespace {

struct ProfileScreens : social::AmongPeople {
  void Show(const std::string& resident) {
    stage.Get<portal::IProfileDirector>().ShowUser(std::to_string(Id(resident)), People().Named(resident).Username);
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(ProfileScreens, ThePlayerTellsOthersWhoTheyAre) {
  Arrive();
  GoTo("BTN_PROFILE");
  stage.Run(1_s);
  stage.Shot("own");
  GoTo("BTN_Edit");
  stage.Run(2_s);
  stage.Shot("edit");
  stage.Type("FLD_About", "Juego al rummy con mi abuela.");
  GoTo("BTN_SaveProfile");
  stage.Shot("saved");
  GoTo("BTN_Success");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene));
  GoTo("BTN_PROFILE");
  stage.Run(1_s);
  stage.Shot("told");
  EXPECT_TRUE(stage.Shows("Juego al rummy con mi abuela."));
}

TEST_F(ProfileScreens, SomebodyElseIsBefriendedMutedAndReported) {
  Arrive();
  Show("marco");
  stage.Run(1_s);
  stage.Shot("sheet");
  GoTo("BTN_AddFriend");
  EXPECT_EQ(Graph().AskedBy(Me()).size(), 1u);
  GoTo("BTN_Mute");
  EXPECT_TRUE(Graph().HasBlocked(Me(), Id("marco")));
  GoTo("BTN_ShowProfile");
  stage.Run(1_s);
  stage.Shot("profile");
  GoTo("BTN_Report");
  GoTo("BTN_Reason");
  stage.Shot("report");
  GoTo("BTN_SendReport");
  stage.Shot("reported");
  GoTo("BTN_Ok");
  EXPECT_FALSE(stage.IsOpen("UserReportScene"));
}
