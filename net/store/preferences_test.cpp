// A player's preferences follow the account from device to device.
#include <gmock/gmock.h>

#include "core/configuration/remote_config_service.h"
#include "core/storage/player_pref_service.h"
#include "engine/doors/remote_values.h"
#include "localportal/accounts/accounts.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "stage/stage.h"
#include "storage/api/kvstore/v1/kvstore.rpc.h"

using core::PlayerPrefService;
using engine::Status;
using testing::ElementsAre;
using namespace stage::literals;
using Read = rpc::KVStore::BatchGetPublicPairs;
using Save = rpc::KVStore::BatchCreateOrUpdatePublicPairs;

namespace {

struct AccountPreferences : stage::Story {
  AccountPreferences() {
    for (const auto* name : {"ana", "leo"}) {
      auto& accounts = stage.Portal().Get<localportal::Accounts>();
      accounts.SetPassword(accounts.Create(name, false).Id, "hunter22");
    }
    SignIn("ana");
    stage.Run(0.1_s);
  }

  PlayerPrefService& Preferences() { return stage.Get<PlayerPrefService>(); }
  void SignIn(const std::string& name) {
    auto& session = stage.Get<net::SessionService>();
    stage.Get<net::LoginService>().LoginVeltrajuegos(name, "hunter22", {});
    stage.RunUntil([&] { return session.Username() == name; });
  }
  void SignInElsewhere(const std::string& name) {
    stage.ChangeDevice();
    SignIn(name);
    stage.RunUntil([&] { return !Preferences().IsReading(); });
  }
  // What each save that arrived put into the store.
  std::vector<std::string> Saved() {
    std::vector<std::string> saved;
    for (const auto& save : stage.Portal().ArrivalsOf<Save>())
      saved.push_back(save.As<Save::Request>().pairs(0).value());
    return saved;
  }
};

}  // namespace

TEST_F(AccountPreferences, AreThereOnTheNextDevice) {
  Preferences().SetInt("FTUE", 1);
  Preferences().SetFloat("RotateBetPanel", 0.5);
  stage.Run(0.5_s);
  Preferences().SetString("lastplayedgames", "{\"Games\":[]}");
  stage.Run(0.9_s);
  EXPECT_EQ(Saved().size(), 0u);
  stage.Run(0.2_s);
  EXPECT_EQ(Saved().size(), 1u);  // one save for all that was changed in one go

  SignInElsewhere("ana");
  EXPECT_EQ(Preferences().GetInt("FTUE"), 1);
  EXPECT_EQ(Preferences().GetFloat("RotateBetPanel"), 0.5);
  EXPECT_EQ(Preferences().GetString("lastplayedgames"), "{\"Games\":[]}");
  SignIn("leo");
  EXPECT_FALSE(Preferences().HasKey("FTUE"));
}

TEST_F(AccountPreferences, LeaveOutWhatBelongsToTheDevice) {
  Preferences().SetInt("FTUE", 1);
  for (const auto* key : {"USERNAME", "PASSWORD", "EMAIL", "IS_LOGGED", "ACM_UPDATED", "Cache", "env_changed"})
    Preferences().SetString(key, "7");
  stage.Run(1.1_s);
  EXPECT_THAT(Saved(), ElementsAre(R"({"FTUE":"1"})"));

  // Older versions have stored such keys, and numbers as their device's language writes them.
  auto& database = stage.Portal().Get<localportal::Database>();
  database.Run("UPDATE pairs SET value = ?", {R"({"ACM_UPDATED":"1","PASSWORD":"x","Cache":"{}","rate":"2,5"})"});
  SignInElsewhere("ana");
  EXPECT_FALSE(Preferences().HasKey("ACM_UPDATED"));
  EXPECT_FALSE(Preferences().HasKey("PASSWORD"));
  EXPECT_EQ(Preferences().GetFloat("rate"), 2.5);
}

TEST_F(AccountPreferences, AreNotLostWhenTheyCannotBeRead) {
  Preferences().SetInt("FTUE", 1);
  Preferences().SetInt("Sound", 1);
  stage.Run(1.1_s);

  stage.Portal().Switches().Fail(Read::Path, Status::NotFound);
  SignInElsewhere("ana");
  EXPECT_FALSE(Preferences().HasKey("FTUE"));
  Preferences().SetInt("Sound", 0);
  stage.Run(1.5_s);
  EXPECT_THAT(Saved().back(), R"({"FTUE":"1","Sound":"0"})");  // read first, then saved
  EXPECT_EQ(Preferences().GetInt("FTUE"), 1);
}

TEST_F(AccountPreferences, NeverReachAnotherAccount) {
  stage.Portal().Switches().Delay(Save::Path, 2);
  Preferences().SetInt("FTUE", 1);
  Preferences().Save();
  Preferences().SetInt("FTUE", 2);
  Preferences().Save();  // waits for the first one
  SignIn("leo");
  Preferences().SetInt("Sound", 1);
  stage.Run(9_s);
  EXPECT_THAT(Saved(), ElementsAre(R"({"FTUE":"1"})", R"({"Sound":"1"})"));

  stage.Portal().Switches().Delay(Read::Path, 2);
  SignIn("ana");
  SignIn("leo");  // while hers are on their way
  stage.Run(9_s);
  EXPECT_EQ(Preferences().GetInt("FTUE"), 0);
}

TEST_F(AccountPreferences, OfTheLastPlayerAreNotTheNextOnes) {
  Preferences().SetInt("INVISIBLE_MODE_KEY", 1);
  Preferences().SetString("LANGUAGE", "de");
  Preferences().SetString("GroupIdjokerpoker7", "ana's own table");
  stage.Run(2_s);
  stage.Restart();
  SignIn("ana");
  stage.Portal().Switches().Fail(Read::Path, Status::NotFound, 9);
  EXPECT_EQ(Preferences().GetInt("INVISIBLE_MODE_KEY"), 1);
  stage.Restart();
  SignIn("leo");
  EXPECT_EQ(Preferences().GetInt("INVISIBLE_MODE_KEY"), 0);
  EXPECT_EQ(Preferences().GetString("LANGUAGE"), "de");
  EXPECT_TRUE(Preferences().HasKey("GroupIdjokerpoker7")) << "she may come back";
}

TEST_F(AccountPreferences, ChangedJustBeforeARestartCountMoreThanTheStoredOnes) {
  Preferences().SetString("LANGUAGE", "es");
  stage.Run(1.1_s);
  Preferences().SetString("LANGUAGE", "de");
  stage.Portal().Switches().Fail(Save::Path, Status::NotFound);
  Preferences().Save();
  stage.Settle();
  SignIn("ana");
  stage.Run(1.1_s);
  EXPECT_EQ(Preferences().GetString("LANGUAGE"), "de");
  EXPECT_THAT(Saved().back(), R"({"LANGUAGE":"de"})");
}

TEST_F(AccountPreferences, ComeWithTheOperatorsSettingsForThisPlayer) {
  auto& remote = static_cast<engine::PlayRemoteValues&>(stage.Get<engine::RemoteValues>());
  remote.Given = engine::Result<engine::RemoteValues::Answer>::Success({R"({"presence_friends_v2": true})", "Remote"});
  SignIn("leo");
  EXPECT_TRUE(remote.WasAsked("SetUser " + stage.Get<net::SessionService>().UserId()));
  EXPECT_TRUE(stage.Get<core::RemoteConfigService>().GetConfig("presence_friends_v2", false));
}

TEST_F(AccountPreferences, AreLeftAloneAfterTheSignOut) {
  Preferences().SetString("LANGUAGE", "es");
  Preferences().SignOut();  // saves what is due
  stage.Run(0.1_s);
  Preferences().SetString("LANGUAGE", "de");
  stage.Run(2_s);
  EXPECT_EQ(Preferences().GetString("LANGUAGE"), "de");
  EXPECT_THAT(Saved(), ElementsAre(R"({"LANGUAGE":"es"})"));
}

TEST_F(AccountPreferences, StayDeletedWhenTheStoredOnesComeLater) {
  Preferences().SetInt("FTUE", 1);
  stage.Run(1.1_s);
  stage.Portal().Switches().Delay(Read::Path, 1);
  stage.Restart();
  SignIn("ana");
  Preferences().DeleteKey("FTUE");
  stage.Run(1.5_s);
  EXPECT_FALSE(Preferences().HasKey("FTUE"));
}

TEST_F(AccountPreferences, AreGoneEverywhereOnceDeleted) {
  Preferences().SetInt("FTUE", 1);
  stage.Run(1.1_s);
  Preferences().DeleteAll();
  EXPECT_FALSE(Preferences().HasKey("FTUE"));
  stage.Run(0.1_s);
  SignInElsewhere("ana");
  EXPECT_FALSE(Preferences().HasKey("FTUE"));
}
