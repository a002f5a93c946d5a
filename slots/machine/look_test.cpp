#include "slots/machine/look.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "localportal/content/bundle_store.h"

using slots::Look;
using testing::ElementsAre;

namespace {

core::Json Least() {
  return core::ReadJson(R"({
    "assetBundle": "m", "reelCount": 5, "visibleSlots": 3, "slotWidth": 180, "slotHeight": "150",
    "symbols": {"1": "a", "2": "b", "10": "c"},
    "colors": {"strip": ["112233", "#445566", "0x77889980"], "bar": ["000000", "000000", "000000"]}})");
}

engine::Result<Look> With(const std::string& more) {
  auto json = Least();
  json.merge_patch(core::ReadJson(more));
  return Look::Read(json.dump());
}

}  // namespace

TEST(MachineLook, FollowsTheRulesOfItsMakers) {
  const auto look = With(R"({
    "autoExpand": 0, "showSlotLocks": "False", "visibleScale": "2", "reelOffsetY": 12, "visibleSlotsFreeSpins": [3, 4, 4, 4, 3],
    "animations": {"1": {"mask": "x{0}", "first": 1, "last": 12, "repeats": 3}, "2": [{"frames": 30, "repeats": 3}, {"duration": 2, "backgroundMode": true}]},
    "images": [{"type": "SPRITE", "file": "f", "scale": 0, "x": 10.7}],
    "sounds": [{"file": "s", "loop": 1}, {"event": "Win", "file": "t", "ordinal": 0}]})");
  ASSERT_TRUE(look) << look.Error;
  EXPECT_TRUE(look.Data.autoExpand) << "any number sets a flag";
  EXPECT_FALSE(look.Data.showSlotLocks);
  EXPECT_EQ(look.Data.slotHeight, 150) << "a number may be text";
  EXPECT_EQ(look.Data.visibleScale, 1) << "but where there is a default, only a real one counts";
  EXPECT_THAT(look.Data.reelOffsetY, ElementsAre(12, 12, 12, 12, 12));
  EXPECT_EQ(look.Data.CellCount(false), 15);
  EXPECT_EQ(look.Data.CellCount(true), 18);
  EXPECT_THAT(look.Data.colors.strip, ElementsAre("#ff112233", "#ff445566", "#80778899"));
  EXPECT_EQ(look.Data.AnimationsOf(1)[0].duration, 1.5);
  EXPECT_EQ(look.Data.AnimationsOf(2)[0].duration, 1.5);
  EXPECT_EQ(look.Data.AnimationsOf(2)[1].duration, 0);
  EXPECT_EQ(look.Data.images[0].scale, 1);
  EXPECT_EQ(look.Data.images[0].x, 10);
  EXPECT_FALSE(look.Data.sounds[0].loop);
  EXPECT_EQ(look.Data.sounds[1].ordinal, 0);
}

TEST(MachineLook, SaysWhatIsWrong) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"assetBundle": ""})", "Invalid or missing asset bundle name"},
      {R"({"slotWidth": 0})", "Invalid or missing slot dimensions"},
      {R"({"reelCount": 0})", "Invalid or missing reelCount"},
      {R"({"visibleSlots": [3, 4]})", "Number of visibleSlots entries doesn't match reelCount"},
      {R"({"symbols": null})", "Missing symbols dictionary"},
      {R"({"compositeSymbols": [["1", "2", "10"]]})", "Invalid composite symbols entry"},
      {R"({"wildTransforms": {"7": "x"}})", "Invalid key for wild sprite 7"},
      {R"({"animations": {"7": {}}})", "Trying to set animation to unknown slot \"7\""},
      {R"({"animations": {"1": {"prefab": "dragon"}}})", "There is no template \"dragon\""},
      {R"({"sounds": [{"event": "win"}]})", "\"win\" is none of"},
      {R"({"colors": {"light": "F00"}})", "F00 is not a valid color string."},
      {R"({"lineButton": "number", "lineButtonsOrder": [[1], [2], [3]]})", "Invalid lineButtonsOrder configuration"},
      {R"({"speedConfiguration": {"spinSpeed": 0}})", "The reels would never turn or stop"},
  };
  for (const auto& [patch, error] : cases) {
    const auto look = With(patch);
    EXPECT_FALSE(look) << patch;
    EXPECT_THAT(look.Error, testing::HasSubstr(error)) << patch;
  }
  EXPECT_FALSE(Look::Read("[]"));
}

TEST(MachineLook, TellsWhatANewerAppMayKnowFromWhatIsBroken) {
  for (const char* patch : {R"({"animations": {"1": {"prefab": "dragon"}}})", R"({"sounds": [{"event": "Roar"}]})"})
    EXPECT_EQ(With(patch).Code, engine::Status::Unimplemented) << patch;
  for (const char* patch : {R"({"reelCount": 0})", R"({"colors": {"light": "F00"}})"})
    EXPECT_EQ(With(patch).Code, engine::Status::DataLoss) << patch;
}

// Each machine that the portal offers can be shown: its file is right, and all its pictures lie in its bundle.
TEST(MachineLook, AllMachinesHaveWhatTheyName) {
  int count = 0;
  for (const auto& [name, text] : localportal::BundleStore::FilesOf("config")) {
    if (name.starts_with("#")) continue;
    SCOPED_TRACE(name);
    const auto look = Look::Read(text);
    ASSERT_TRUE(look) << look.Error;
    const auto& own = localportal::BundleStore::FilesOf(look.Data.assetBundle);
    for (const auto& picture : look.Data.Pictures()) EXPECT_TRUE(own.contains(picture + ".png")) << picture;
    ++count;
  }
  EXPECT_EQ(count, 3);
}
