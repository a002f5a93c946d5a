// The operators' file opens the debug tools for one player, and for nobody else.
#include "localportal/accounts/accounts.h"
#include "social/settings/account_life.h"

using namespace stage::literals;

namespace {

struct Tester : social::AccountLife {
  void Register(const std::string& name) {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    accounts.SetPassword(accounts.Create(name, false).Id, "Secreto1");
  }
  void SignInAs(const std::string& name) {
    GoTo("BTN_AlreadyRegistered");
    stage.Type("INP_Username", name);
    stage.Type("INP_Password", "Secreto1");
    stage.Click("BTN_LoginVeltra");
    WaitForLobby();
  }
  bool HasConsole() {
    stage.Press(Qt::Key_1);
    stage.Run(0.5_s);
    return stage.Find("BTN_ConsoleSend") != nullptr;
  }
};

}  // namespace

TEST_F(Tester, HasTheToolsAndNobodyElse) {
  Register("tester");
  Register("marta");
  Enter();
  EXPECT_FALSE(HasConsole()) << "a guest";
  SignOut();
  SignInAs("tester");
  stage.Shot("lobby");
  EXPECT_TRUE(HasConsole());
  stage.Shot("console");
  stage.Click("BTN_ConsoleClose");
  stage.Click("BTN_DeviceClose");
  SignOut();
  SignInAs("marta");
  EXPECT_FALSE(HasConsole());
}
