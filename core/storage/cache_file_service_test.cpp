#include "core/storage/cache_file_service.h"

#include <gmock/gmock.h>

#include "engine/files.h"
#include "localportal/http.h"
#include "stage/stage.h"

using core::CacheFileType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct CacheFiles : stage::Story {
  // Its text, or nothing.
  std::string Get(CacheFileType type = CacheFileType::ForceUpdate) {
    std::optional<engine::Result<std::string>> file;
    stage.Get<core::CacheFileService>().GetFile(Web.Address() + "/file", type,
                                                {&Web, [&](const auto& answer) { file = answer; }});
    stage.RunUntil([&] { return file.has_value(); });
    return file->Data;
  }
  size_t Downloads() {
    const auto requests = Web.RequestsOf("/file");
    return size_t(std::count_if(requests.begin(), requests.end(), [](auto& one) { return one.Method == "GET"; }));
  }
  std::vector<std::string> Copies() { return stage.Get<engine::Files>().List("Cache_Files"); }

  localportal::Http& Web = stage.Portal().Get<localportal::Http>();
};

}  // namespace

TEST_F(CacheFiles, AreFetchedAgainOnlyWhenTheyHaveChanged) {
  Web.Serve("/file", "2.9.4");
  EXPECT_EQ(Get(), "2.9.4");
  EXPECT_EQ(Get(), "2.9.4");
  EXPECT_EQ(Downloads(), 1u);
  const auto before = Copies();
  Web.Serve("/file", "2.9.5");  // of the same size
  EXPECT_EQ(Get(), "2.9.5");
  EXPECT_EQ(Copies().size(), 1u);
  EXPECT_NE(Copies(), before);
}

TEST_F(CacheFiles, AreThereWithoutANetwork) {
  Web.Serve("/file", "2.9.4");
  Get();
  Web.Stop();
  stage.Restart();
  EXPECT_EQ(Get(), "2.9.4");
  EXPECT_EQ(Get(CacheFileType::ABTestConfig), "");
}

TEST_F(CacheFiles, KeepTheOldCopyUntilTheNewOneIsWhole) {
  Web.Serve("/file", "good");
  Get();
  const auto copies = Copies();
  Web.Serve("/file", "better");
  Web.Cut("/file", 3, 2);
  EXPECT_EQ(Get(), "");
  EXPECT_EQ(Copies(), copies);
  Web.Serve("/file", "");
  EXPECT_EQ(Get(), "");
  EXPECT_EQ(Copies(), copies);
}

TEST_F(CacheFiles, NameTheirCopiesSafely) {
  Web.On("/file", [](const auto&) {
    return localportal::HttpAnswer{.Body = "text", .Headers = {{"ETag", "../../evil/\"x"}}};
  });
  EXPECT_EQ(Get(CacheFileType::RemoteConfig), "text");
  EXPECT_THAT(Copies(), ElementsAre("RemoteConfig-4-evilx.txt"));
}
