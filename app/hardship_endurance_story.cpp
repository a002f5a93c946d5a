#include <gmock/gmock.h>

#include <fstream>

#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "localportal/http.h"
#include "net/session_service.h"
#include "portal/lobby/the_lobby_director.h"
#include "stage/full_disk.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

// A device with a player on it, to whom things happen between two starts of the app.
struct HardshipEndurance : stage::Story {
  HardshipEndurance() {
    Start();
    m_user = stage.Get<net::SessionService>().UserId();
    stage.Get<core::PlayerPrefService>().SetString("LANGUAGE", "de");
    stage.Get<core::PlayerPrefService>().Save();
    stage.Run(1_s);
  }
  void Start() {
    stage.Device().Settings["web"] = stage.Portal().Get<localportal::Http>().Address();
    stage.Restart();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([] { return portal::TheLobbyDirector::Instance() != nullptr; });
    stage.Run(1_s);
  }
  // The same player is in the lobby, and what was saved is there.
  void ExpectAllIsThere() {
    EXPECT_EQ(stage.Get<net::SessionService>().UserId(), m_user);
    EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetString("LANGUAGE"), "de");
  }
  std::filesystem::path Folder() { return stage.Device().DataFolder; }

 private:
  std::string m_user;
};

}  // namespace

TEST_F(HardshipEndurance, AFullDiskStopsNobody) {
  {
    const stage::FullDisk full;
    Start();
    ExpectAllIsThere();
    stage.Get<core::PlayerPrefService>().SetString("SEEN", "yes");
    stage.Get<core::PlayerPrefService>().Save();
    stage.Run(2_s);
  }
  Start();
  ExpectAllIsThere();
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetString("SEEN"), "yes") << "the account remembers it";
}

TEST_F(HardshipEndurance, FilesCutShortLoseNothingThatTheAccountKnows) {
  for (const double part : {0.0, 0.3, 0.9}) {
    SCOPED_TRACE(part);
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folder()))
      if (file.is_regular_file()) std::filesystem::resize_file(file, uintmax_t(double(file.file_size()) * part));
    Start();
    ExpectAllIsThere();
  }
}

TEST_F(HardshipEndurance, AnUnreadableCacheIsDoneWithout) {
  std::vector<std::filesystem::path> folders;
  for (const auto& entry : std::filesystem::directory_iterator(Folder()))
    if (entry.is_directory()) folders.push_back(entry);
  ASSERT_FALSE(folders.empty());
  for (const auto& folder : folders) {
    std::filesystem::remove_all(folder);
    std::ofstream(folder) << "a file where the folder was";
  }
  Start();
  ExpectAllIsThere();
}

TEST_F(HardshipEndurance, AClockSetBackLocksNobodyOut) {
  for (const int days : {-1, -400, 4000}) {
    SCOPED_TRACE(days);
    stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(days));
    Start();
    ExpectAllIsThere();
  }
}
