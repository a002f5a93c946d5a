// Screens for a director that has statuses of its own for them.
#include "core/configuration/ferronide_core.h"
#include "core/storage/player_pref_service.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "login/remembered_account.h"
#include "login/screens/mobile_loading_controller.h"
#include "login/screens/mobile_popups.h"
#include "login/screens/mobile_register_controller.h"
#include "login/screens/screens_fixture.h"
#include "net/session_service.h"
#include "quillongames/api/login/registration.rpc.h"

using namespace stage::literals;

namespace {

struct OtherScreens : login::ScreensStory {
  void SetUp() override {}
  template <class Controller>
  Controller& Open(const char* scene) {
    const auto opening = stage.Scenes().Load(scene);
    stage.RunUntil([&] { return opening.IsDone(); });
    auto& controller = *engine::Scenes::FindIn<Controller>(opening.Loaded());
    controller.Show(true, false, false);
    stage.Run(0.5_s);
    return controller;
  }
};

}  // namespace

TEST_F(OtherScreens, ANewAccountIsSignedInWithoutARestart) {
  auto& screen = Open<login::MobileRegisterController>("RegisterViewScene");
  std::vector<bool> ended;
  screen.OnRegisterComplete.Add(this, [&](bool isDone, const auto&) { ended.push_back(isDone); });
  stage.Click("TGL_Terms");
  GoTo("BTN_Register");
  Write("Username", "Ana2024");  // small letters only
  Write("Password", "Secreto1");
  GoTo("BTN_Register");
  EXPECT_EQ(ErrorAt("Username"), "De 5 a 15 letras y números, sin tildes, sin ñ y sin «veltra»");
  EXPECT_EQ(Sent<rpc::Register::Register>(), 0u);
  GoTo("BTN_Back");
  EXPECT_EQ(stage.Find("INP_Username"), nullptr);
  GoTo("BTN_Register");

  Write("Username", "ana2024");  // and no e-mail
  GoTo("BTN_Register");
  EXPECT_THAT(ended, testing::ElementsAre(false, true));
  EXPECT_EQ(stage.Get<net::SessionService>().Username(), "ana2024");
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetInt("FTUE", 7), 0);
}

TEST_F(OtherScreens, TheBarEndsOnceTheRemoteFilesHaveAnswered) {
  stage.Portal().Get<localportal::Http>().Delay("", 4);
  auto& screen = Open<login::MobileLoadingController>("LoadingViewScene");
  int completed = 0;
  screen.OnLoadingComplete.Add(this, [&] { ++completed; });
  stage.Run(3_s);
  stage.Shot("half way");
  EXPECT_EQ(screen.property("progress"), 0.5);
  stage.Run(3_s);
  EXPECT_EQ(screen.property("progress"), 1.0);
  EXPECT_EQ(completed, 1);
}

TEST_F(OtherScreens, AnAppThatIsTooOldLeadsToTheStoreOnly) {
  auto& screen = Open<login::MobilePopupInformationController>("PopupInformationScene");
  int closed = 0;
  screen.OnClose.Add(this, [&](bool) { ++closed; });
  screen.SetDescription("MAIL_SENT");
  stage.Run(0.1_s);
  stage.Shot("information");
  stage.Click("BTN_Accept");
  EXPECT_EQ(closed, 1);
  EXPECT_TRUE(stage.Get<engine::System>().Opened().empty());

  stage.Get<login::RememberedAccount>().SetLogged(true);
  screen.SetForceUpdate(true);
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Find("BTN_Close"), nullptr);
  EXPECT_EQ(stage.Find("BTN_ClosePopup"), nullptr);
  stage.Click("BTN_Accept");
  EXPECT_THAT(stage.Get<engine::System>().Opened(),
              testing::ElementsAre(stage.Get<core::FerronideCore>().GetConfiguration().androidStoreUrl));
  EXPECT_FALSE(stage.Get<login::RememberedAccount>().IsLogged());
}

TEST_F(OtherScreens, WhoeverWaitsTooLongIsTold) {
  auto& screen = Open<login::MobilePopupLoadingController>("PopupLoadingScene");
  int told = 0;
  screen.SetDescription("CONNECTING_WITH_SERVER", true, [&] { ++told; });
  stage.Run(15_s);
  stage.Shot("connecting");
  screen.SetDescription("CONNECTING_WITH_SERVER", true, [&] { told += 10; });
  stage.Run(19_s);
  EXPECT_EQ(told, 0);
  stage.Run(2_s);
  EXPECT_EQ(told, 10);
  screen.SetDescription("CONNECTING_WITH_SERVER", true, [&] { told += 100; });
  screen.Show(false, false, false);
  stage.Run(25_s);
  EXPECT_EQ(told, 10);
}
