#include "core/storage/player_pref_service.h"

#include <gmock/gmock.h>

#include "engine/preferences.h"
#include "engine/secrets.h"
#include "stage/stage.h"

using core::PlayerPrefService;
using namespace stage::literals;

STORY(Preferences, AreThereAfterTheProcessHasEnded) {
  auto& before = stage.Get<PlayerPrefService>();
  before.SetInt("GroupId", 7);
  before.SetFloat("RotateBetPanel", 1);
  before.SetBool("Sound", true);
  before.SetString("LANGUAGE", "pt");
  before.SetString("PASSWORD", "hunter2");
  before.SetString("gone", "x");
  before.DeleteKey("gone");
  stage.Restart();
  const auto& after = stage.Get<PlayerPrefService>();
  EXPECT_EQ(after.GetInt("GroupId"), 7);
  EXPECT_EQ(after.GetInt("RotateBetPanel"), 1);
  EXPECT_EQ(after.GetFloat("RotateBetPanel"), 1);
  EXPECT_TRUE(after.GetBool("Sound"));
  EXPECT_EQ(after.GetString("LANGUAGE"), "pt");
  EXPECT_EQ(after.GetInt("LANGUAGE", 3), 3);
  EXPECT_EQ(after.GetString("PASSWORD"), "hunter2");
  EXPECT_FALSE(after.HasKey("gone"));
  EXPECT_EQ(after.GetString("gone", "none"), "none");
}

STORY(Preferences, KeepWhatSignsInOutOfPlainFiles) {
  auto& preferences = stage.Get<PlayerPrefService>();
  for (const auto* key : {"PASSWORD", "USERNAME", "LASTUSERNAME", "EMAIL", "access_token", "AppleUserId"}) {
    preferences.SetString(key, "secret");
    EXPECT_FALSE(stage.Get<engine::Preferences>().Has(key)) << key;
    EXPECT_TRUE(preferences.HasKey(key)) << key;
  }
  stage.Get<engine::Secrets>().Set("device", "stays");
  preferences.SetInt("FTUE", 1);
  preferences.DeleteAll();
  EXPECT_FALSE(preferences.HasKey("FTUE"));
  EXPECT_FALSE(preferences.HasKey("PASSWORD"));
  EXPECT_TRUE(stage.Get<engine::Secrets>().Has("device"));
}
