#include "shell/sound/sound_service.h"

#include <gmock/gmock.h>

#include "core/storage/player_pref_service.h"
#include "engine/preferences.h"
#include "localportal/accounts/accounts.h"
#include "net/login_service.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::ClipType;
using shell::SoundService;

STORY(Sound, EverySoundHasItsClip) {
  auto& sounds = stage.Get<SoundService>();
  for (int type = 0; type <= int(ClipType::WELCOME); ++type) {
    sounds.Play(ClipType(type));
    stage.Run(5_s);
  }
  EXPECT_EQ(stage.Get<engine::Sound>().Played().size(), 24);
  for (const auto& language : shell::MobileLocalization::GetLanguages()) {
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    sounds.Play(ClipType::WELCOME_VOICE, true);
  }
  EXPECT_EQ(stage.Get<engine::Sound>().Played().size(), 30);
  sounds.Play(ClipType::BUTTON_CLICK, true);  // it has none in any language
  EXPECT_EQ(stage.Get<engine::Sound>().Played().size(), 30);
}

STORY(Sound, DropsAnEleventhAtTheSameTime) {
  auto& sounds = stage.Get<SoundService>();
  const auto& played = stage.Get<engine::Sound>().Played();
  for (int i = 0; i < 11; ++i) sounds.Play(ClipType::WELCOME);
  EXPECT_EQ(played.size(), 10);
  engine::Voice own;
  sounds.Play(own, ClipType::WELCOME);
  EXPECT_TRUE(own.IsPlaying());
  stage.Run(5_s);
  sounds.Play(ClipType::WELCOME);
  EXPECT_EQ(played.size(), 12);
}

STORY(Sound, TheSwitchSurvivesARestart) {
  struct : engine::Owner {
  } listener;
  std::vector<bool> told;
  auto& sounds = stage.Get<SoundService>();
  EXPECT_EQ(stage.Get<engine::Preferences>().GetInt("Sound"), 1);
  sounds.OnSoundChangedCallback(&listener, [&](bool isEnabled) { told.push_back(isEnabled); });
  sounds.SetEnabled(false);
  EXPECT_THAT(told, testing::ElementsAre(false));

  stage.Restart();
  auto& later = stage.Get<SoundService>();
  EXPECT_FALSE(later.Enabled());
  EXPECT_EQ(stage.Get<engine::Sound>().MasterVolume(), 0);
  later.Play(ClipType::SUCCESS);
  EXPECT_TRUE(stage.Get<engine::Sound>().Played().empty());
}

STORY(Sound, TheSwitchAndTheLanguageFollowTheAccount) {
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.SetPassword(accounts.Create("ana", false).Id, "hunter22");
  const auto signIn = [this] {
    auto& sounds = stage.Get<SoundService>();
    stage.Get<net::LoginService>().LoginVeltrajuegos("ana", "hunter22", {});
    stage.Run(2_s);
    return sounds.Enabled();
  };
  EXPECT_TRUE(signIn());
  stage.Get<SoundService>().SetEnabled(false);
  stage.Get<core::PlayerPrefService>().SetString("LANGUAGE", "de");
  stage.Run(2_s);
  stage.ChangeDevice();
  EXPECT_EQ(stage.Get<shell::MobileLocalization>().CurrentLanguage(), "es");
  EXPECT_TRUE(stage.Get<SoundService>().Enabled());
  EXPECT_FALSE(signIn());
  EXPECT_EQ(stage.Get<shell::MobileLocalization>().CurrentLanguage(), "de");
  EXPECT_EQ(stage.Get<engine::Sound>().MasterVolume(), 0);
}
