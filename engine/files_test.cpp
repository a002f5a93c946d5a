#include "engine/files.h"

#include <gmock/gmock.h>

#include "stage/stage.h"

using engine::Files;
using engine::Status;
using testing::ElementsAre;

STORY(Files, StayInTheDataFolder) {
  auto& files = stage.Get<Files>();
  std::filesystem::create_directory_symlink("/tmp", stage.Device().DataFolder / "link");
  for (const char* path :
       {"../other", "a/../../b", "/etc/passwd", "a//b", "..", ".", "C:/x", "a\\..\\b", "link/x", "a/\n"}) {
    EXPECT_FALSE(files.Locate(path)) << path;
    EXPECT_EQ(files.Write(path, "x").Code, Status::PermissionDenied) << path;
    EXPECT_EQ(files.Read(path).Code, Status::PermissionDenied) << path;
  }
  EXPECT_FALSE(files.Delete("")) << "the folder itself stays";
}

STORY(Files, AreWrittenMovedListedAndDeleted) {
  auto& files = stage.Get<Files>();
  const std::string bytes("a\0b\xFF", 4);
  ASSERT_TRUE(files.Write("Cache_Files/one.json", bytes));
  ASSERT_TRUE(files.Append("Cache_Files/one.json", "!"));
  ASSERT_TRUE(files.Copy("Cache_Files/one.json", "Cache_Files/deep/two.json"));
  ASSERT_TRUE(files.Move("Cache_Files/deep/two.json", "Cache_Files/three.json"));
  EXPECT_EQ(files.Read("Cache_Files/three.json").Data, bytes + "!");
  EXPECT_EQ(files.SizeOf("Cache_Files/three.json"), 5);
  EXPECT_THAT(files.List("Cache_Files"), ElementsAre("deep/", "one.json", "three.json"));
  EXPECT_EQ(files.Read("Cache_Files/deep/two.json").Code, Status::NotFound);
  EXPECT_TRUE(files.Delete("Cache_Files"));
  EXPECT_TRUE(files.Delete("Cache_Files"));
  EXPECT_FALSE(files.Exists("Cache_Files"));
  EXPECT_GT(files.FreeSpace(), 0);
  files.PretendFreeSpace(5);
  EXPECT_EQ(files.FreeSpace(), 5);
}
