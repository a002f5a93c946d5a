#include <gmock/gmock.h>

#include "core/configuration/ferronide_core.h"
#include "core/configuration/remote_config_service.h"
#include "core/configuration/settings.h"
#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/doors/remote_values.h"
#include "stage/stage.h"

using core::RemoteConfigService;

namespace {

core::F7NConfigObject Complete() {
  core::F7NConfigObject config;
  config.androidAppId = config.iosAppId = config.gameId = 1;
  config.versionAndroid = config.attributionAndroidKey = config.attributionIOSKey = config.bundleId =
      config.packageName = config.partnerAlias = config.androidStoreUrl = "x";
  return config;
}

struct Spectating {
  bool Poker = false, Rummy = false;
  FIELDS(Poker, Rummy)
};

}  // namespace

TEST(ConfigurationCheck, NamesWhatIsStillToBeSet) {
  auto config = Complete();
  EXPECT_EQ(config.Missing(), "");
  config.androidStoreUrl = "CHANGE_ME";
  config.androidAppId = 0;
  config.attributionIOSKey = "";
  EXPECT_EQ(config.Missing(),
            "AndroidAppId has not been configured., AttributionKey has not been configured., "
            "Android store url has not been configured., ");
}

TEST(ProgramSettings, ComeFromTheStartThenTheOperatorThenThePack) {
  core::Settings settings = {{"ads-key", "given"}};
  EXPECT_TRUE(core::AddSettings(settings, R"({"ads-key": "operator's", "ads-unit": "unit", "remote-values": ""})"));
  EXPECT_FALSE(core::AddSettings(settings, "ads-key = x"));
  EXPECT_TRUE(core::AddSettings(settings, R"({"ads-unit": "packed", "remote-values": "https://values.example"})"));
  EXPECT_EQ(settings,
            (core::Settings{{"ads-key", "given"}, {"ads-unit", "unit"}, {"remote-values", "https://values.example"}}));
}

STORY(Configuration, TellsTheDeviceWhatTheAppIsCalled) {
  const auto& config = stage.Get<core::FerronideCore>().GetConfiguration();
  const auto& facts = stage.Get<engine::Device>().Facts();
  EXPECT_EQ(facts.AppId + " " + facts.AppVersion, config.packageName + " " + config.versionAndroid);
  stage.Device().Settings["app-version"] = "1.1.0";
  stage.Restart();
  EXPECT_EQ(stage.Get<engine::Device>().Facts().AppVersion, "1.1.0");
}

STORY(RemoteConfig, SaysNothingOfValuesThatNobodyHasSet) {
  const auto& config = stage.Get<RemoteConfigService>();
  stage.Run(0.1_s);
  EXPECT_FALSE(config.IsInitialized());
}

STORY(Configuration, TheDebugToolsChooseTheEnvironment) {
  const auto& core = stage.Get<core::FerronideCore>();
  auto& preferences = stage.Get<core::PlayerPrefService>();
  EXPECT_EQ(core.GetEnvironment().url, core.GetConfiguration().devEnv.url);
  preferences.SetInt("env_changed", 2);
  EXPECT_EQ(core.GetEnvironment().url, core.GetConfiguration().stagingEnv.url);
  preferences.SetInt("env_changed", 7);
  EXPECT_EQ(core.GetEnvironment().url, core.GetConfiguration().devEnv.url);
}

STORY(RemoteConfig, ReadsEachSettingAsItsCallerNeedsIt) {
  auto& remote = static_cast<engine::PlayRemoteValues&>(stage.Get<engine::RemoteValues>());
  const auto give = [&](std::string json) { remote.Given.Data = {std::move(json), "Remote"}; };
  remote.Given.Ok = false;
  auto& config = stage.Get<RemoteConfigService>();
  EXPECT_FALSE(config.IsInitialized());
  EXPECT_TRUE(config.GetConfig("presence_friends_v2", true));

  int fetched = 0;
  stage.Get<core::F7nBus>().On<core::OnRemoteConfigFetched>(&config, [&](const auto&) { ++fetched; });
  remote.Given.Ok = true;
  give(R"({"presence_friends_v2": true, "word": "yes", "group_list_refresh_time": 2.5, "empty": "",
           "spectate_game": {"Poker": true}, "nested": "{\"Rummy\": true}"})");
  bool wasThere = false;
  config.FetchRemoteConfigs({&config, [&](const auto&) { wasThere = config.GetConfig("presence_friends_v2", false); }});
  EXPECT_TRUE(wasThere);
  EXPECT_EQ(fetched, 1);
  EXPECT_TRUE(config.GetConfig("word", true));
  EXPECT_FALSE(config.GetConfig("word", false));
  EXPECT_EQ(config.GetConfig("word", "no"), "yes");
  EXPECT_EQ(config.GetConfig("group_list_refresh_time", 3.0), 2.5);
  EXPECT_EQ(config.GetConfig("empty", "none"), "none");
  EXPECT_TRUE(config.GetConfig("spectate_game", Spectating()).Poker);
  EXPECT_TRUE(config.GetConfig("nested", Spectating()).Rummy);

  give("a page of the hotel's network");
  config.FetchRemoteConfigs();
  EXPECT_EQ(config.GetConfig("word", "no"), "yes");
  give(R"({"other": 1})");
  config.SignIn("42");
  EXPECT_TRUE(remote.WasAsked("SetUser 42"));
  EXPECT_EQ(config.GetConfig("word", "no"), "no");
  EXPECT_EQ(config.GetConfig("other", 0), 1);
}
