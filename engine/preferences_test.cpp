#include "engine/preferences.h"

#include <gmock/gmock.h>

#include <fstream>

#include "stage/full_disk.h"
#include "stage/stage.h"

using engine::Preferences;
using testing::ElementsAre;

namespace {

struct PreferencesTest : stage::Story {
  Preferences& Stored() { return stage.Get<Preferences>(); }
  std::filesystem::path File() { return stage.Device().DataFolder / "preferences.txt"; }
  std::string Text() {
    std::ifstream file(File());
    return {std::istreambuf_iterator<char>(file), {}};
  }
  void WriteAndRestart(const std::string& text) {
    stage.Restart();  // quits, and saves, first
    std::ofstream(File()) << text;
    stage.Restart();
  }
};

}  // namespace

TEST_F(PreferencesTest, SurviveARestartWithTheirTypes) {
  Stored().SetInt("chips", int64_t(9'007'199'254'740'993));
  Stored().SetFloat("volume", 0.1);
  Stored().SetFloat("whole", 2);
  Stored().SetString("name", "José \"\n\t中");
  Stored().SetBool("sound", true);
  Stored().SetInt("gone", 1);
  Stored().Delete("gone");
  EXPECT_TRUE(Stored().Save());
  EXPECT_NE(Text().find("0.1"), std::string::npos) << "a number is written the same in every language";
  stage.Restart();
  EXPECT_EQ(Stored().GetInt("chips"), 9'007'199'254'740'993);
  EXPECT_EQ(Stored().GetFloat("volume"), 0.1);
  EXPECT_EQ(Stored().GetString("whole"), "2");
  EXPECT_EQ(Stored().GetString("name"), "José \"\n\t中");
  EXPECT_TRUE(Stored().GetBool("sound"));
  EXPECT_THAT(Stored().Keys(), ElementsAre("chips", "name", "sound", "volume", "whole"));
  Stored().DeleteAll();
  struct : engine::Owner {
  } last;
  stage.App().AtQuit(&last, [] { engine::App::Current().Get<Preferences>().SetString("last words", "bye"); });
  stage.Restart();
  EXPECT_THAT(Stored().Keys(), ElementsAre("last words"));
}

TEST_F(PreferencesTest, AreReadAsWhatIsAskedForWhereThatMakesSense) {
  Stored().SetString("text", "12");
  Stored().SetString("word", "many");
  Stored().SetFloat("float", 3.75);
  EXPECT_EQ(Stored().GetInt("text"), 12);
  EXPECT_EQ(Stored().GetInt("word", 7), 7);
  EXPECT_EQ(Stored().GetInt("float"), 3);
  EXPECT_EQ(Stored().GetFloat("text"), 12);
  EXPECT_TRUE(Stored().GetBool("text"));
  EXPECT_EQ(Stored().GetString("absent", "none"), "none");
}

TEST_F(PreferencesTest, ADamagedFileLosesOnlyWhatIsUnreadable) {
  WriteAndRestart("[\"a\",1]\n[\"b\",oops]\n[\"c\"]\n\"d\"\n[\"e\",\"yes\"]\n[\"coins\",1234");
  EXPECT_THAT(Stored().Keys(), ElementsAre("a", "e"));
  Stored().SetInt("a", 2);
  EXPECT_TRUE(Stored().Save());
  EXPECT_TRUE(std::filesystem::exists(stage.Device().DataFolder / "preferences.damaged"));
  stage.Restart();
  EXPECT_EQ(Stored().GetInt("a"), 2);
}

TEST_F(PreferencesTest, AFullDiskIsToldAndLosesNothing) {
  Stored().SetInt("a", 1);
  ASSERT_TRUE(Stored().Save());
  Stored().SetInt("a", 2);
  {
    const stage::FullDisk full(4);
    EXPECT_EQ(Stored().Save().Code, engine::Status::ResourceExhausted);
  }
  EXPECT_EQ(Text(), "[\"a\",1]\n");
  EXPECT_TRUE(Stored().Save());
  EXPECT_EQ(Text(), "[\"a\",2]\n");
}
