// Bundles on their way from the portal to the device, with all that can go wrong.
#include <gmock/gmock.h>

#include <QtCore/QResource>

#include "content/asset_bundle_manager.h"
#include "content/assets_content_manager.h"
#include "content/loaded_asset_bundles.h"
#include "content/preload_bundles.h"
#include "engine/files.h"
#include "engine/preferences.h"
#include "localportal/content/bundle_store.h"
#include "localportal/http.h"
#include "quillongames/api/assets/repository.rpc.h"
#include "stage/full_disk.h"
#include "stage/stage.h"

using namespace content;
using namespace stage::literals;
using engine::Result;
using engine::Status;
using localportal::BundleStore;
using localportal::Http;
using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Ge;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

const std::string Party = "saturday_night";

// Drives the app against the portal on the stage. Begin fetches the list of bundles that the rest
// builds on; after it, Ask starts a download without waiting, Download sees one to its end and
// Open registers a bundle. The accessors ask the stage each time, since a Restart begins the app
// anew.
struct Downloads : stage::Story, engine::Owner {
  AssetsContentManager& Manager() { return stage.Get<AssetsContentManager>(); }
  engine::Files& Files() { return stage.Get<engine::Files>(); }
  BundleStore& Store() { return stage.Portal().Get<BundleStore>(); }
  Http& Web() { return stage.Portal().Get<Http>(); }

  // What the app does at each start. Whether the list of bundles came.
  bool Begin() {
    std::vector<bool> answers;
    Manager().Initialize(PRODUCT_ID);
    Manager().LoadDependencies({this, [&](const Result<engine::Nothing>& done) { answers.push_back(done.Ok); }});
    stage.RunUntil([&] { return !answers.empty(); });
    // Gives a second, mistaken answer time to come while the list that it would be added to still
    // exists.
    stage.Run(0.1_s);
    EXPECT_THAT(answers, SizeIs(1));
    return answers.at(0);
  }

  // Notices and Progress grow together, one entry per handler call, so equal places belong to the
  // same call.
  struct Log {
    std::vector<HandlerNotification> Notices;
    std::vector<double> Progress;
    std::vector<AssetsContentError> Errors;
    bool IsOver() const {
      return !Errors.empty() || (!Notices.empty() && Notices.back() == HandlerNotification::Completed);
    }
  };
  std::shared_ptr<Log> Ask(const std::string& bundle) {
    // The handlers share the log, so a call that comes after the caller has let go still finds it.
    const auto log = std::make_shared<Log>();
    Manager().GetAsync({bundle}, {this,
                                  [log](const AssetsContentManagerHandler& handler) {
                                    log->Notices.push_back(handler.Notification);
                                    log->Progress.push_back(handler.P);
                                  },
                                  [log](AssetsContentError error) { log->Errors.push_back(error); }});
    return log;
  }
  // The copy is taken a little after the end, so that a doubled Completed or a late error shows in
  // it.
  Log Download(const std::string& bundle) {
    const auto log = Ask(bundle);
    stage.RunUntil([&] { return log->IsOver(); });
    stage.Run(0.1_s);
    return *log;
  }
  Result<engine::Nothing> Open(const std::string& bundle) {
    std::optional<Result<engine::Nothing>> answer;
    Manager().RegisterBundleAsync(bundle, {this, [&](const auto& opened) { answer = opened; }});
    stage.RunUntil([&] { return answer.has_value(); });
    return *answer;
  }
  // The device as it is at this moment goes on as if the app had been killed.
  void Kill() {
    // The copy is taken while the app still runs, and the device moves to it before Restart, so
    // the next run finds the folder half done, as a kill leaves it.
    const auto left = stage.Device().DataFolder.string() + "-killed";
    std::filesystem::copy(stage.Device().DataFolder, left, std::filesystem::copy_options::recursive);
    stage.Device().DataFolder = left;
    stage.Restart();
  }
  std::vector<std::string> FilesOf(const std::string& bundle) { return Files().List("Ballomar_cache/" + bundle); }
  std::string BytesOf(const std::string& bundle) {
    return Files().Read("Ballomar_cache/" + bundle + "/" + FilesOf(bundle).at(0)).Data;
  }
};

}  // namespace

TEST_F(Downloads, ABundleArrivesStepByStepAndStays) {
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(Manager().IsFileAvailable(Party));
  EXPECT_TRUE(Manager().AreFilesAvailable({}));
  Web().Slow(Store().AddressOf(Party), 100'000);
  const auto log = Download(Party);
  EXPECT_EQ(log.Notices.front(), HandlerNotification::Started);
  EXPECT_EQ(std::count(log.Notices.begin(), log.Notices.end(), HandlerNotification::Completed), 1);
  // One value strictly between 20 and 80 rules out progress that jumps from start to end.
  EXPECT_THAT(log.Progress, AllOf(SizeIs(Ge(5U)), testing::Contains(testing::AllOf(testing::Gt(20), testing::Lt(80)))));
  EXPECT_TRUE(std::is_sorted(log.Progress.begin(), log.Progress.end()));
  EXPECT_THAT(log.Errors, IsEmpty());
  EXPECT_TRUE(Manager().IsFileAvailable(Party));

  stage.Restart();
  ASSERT_TRUE(Begin());
  EXPECT_TRUE(Manager().IsFileAvailable(Party));
  ASSERT_TRUE(Open(Party));
  EXPECT_TRUE(stage.Get<LoadedAssetBundles>().Find(Party)->m_AssetBundle.Has("party.png"));
}

TEST_F(Downloads, ACutConnectionIsOneErrorAndTheNextTrySucceeds) {
  ASSERT_TRUE(Begin());
  const std::string address = Store().AddressOf(Party);
  // Each entry brings a fault about and names the error that it must end in: a connection cut at
  // 1000 or at 0 is ConnectionRefused, a 404 answer is Error.
  const std::pair<std::function<void()>, AssetsContentError> faults[] = {
      {[&] { Web().Cut(address, 1000); }, AssetsContentError::ConnectionRefused},
      {[&] { Web().Fail(address, 404); }, AssetsContentError::Error},
      {[&] { Web().Cut(address, 0); }, AssetsContentError::ConnectionRefused},
  };
  for (const auto& [bringAbout, kind] : faults) {
    // The fault is set just before its download and never cleared here, so the last try succeeds
    // only if each fault is spent by then.
    bringAbout();
    const auto log = Download(Party);
    EXPECT_THAT(log.Errors, ElementsAre(kind));
    EXPECT_EQ(log.Notices.back() == HandlerNotification::Completed, false);
    EXPECT_FALSE(Manager().IsFileAvailable(Party));
    EXPECT_THAT(FilesOf(Party), IsEmpty());
    // Whoever failed hears nothing of what others do after that.
    ASSERT_TRUE(Begin());
  }
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Open(Party));
}

TEST_F(Downloads, AKillInMidWriteLeavesNothingThatCountsAsInstalled) {
  ASSERT_TRUE(Begin());
  Web().Slow(Store().AddressOf(Party), 100'000);
  const auto log = Ask(Party);
  // Past the half and, as the next line makes sure, not yet over: the kill falls in the middle of
  // the download.
  stage.RunUntil([&] { return !log->Progress.empty() && log->Progress.back() > 50; });
  ASSERT_FALSE(log->IsOver());
  Kill();
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(Manager().IsFileAvailable(Party));
  EXPECT_THAT(FilesOf(Party), IsEmpty());
  // Slow was set at the portal, not in the app, so it is lifted here for the second try.
  Web().ClearSwitches();
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Open(Party));
}

TEST_F(Downloads, AFullDiskIsToldFromABrokenLine) {
  ASSERT_TRUE(Begin());
  Download(Party);  // the portal packs it, which takes room of its own
  // Otherwise the bundle would still be installed, and the check after the block would not tell
  // what the full disk did.
  Manager().Del(Party);
  {
    const stage::FullDisk full(10'000);
    EXPECT_THAT(Download(Party).Errors, ElementsAre(AssetsContentError::NotEnoughSpace));
  }
  EXPECT_FALSE(Manager().IsFileAvailable(Party));
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
}

TEST_F(Downloads, ANewRevisionIsAnUpdateAndReplacesTheFile) {
  ASSERT_TRUE(Begin());
  Download(Party);
  const auto before = FilesOf(Party);
  Store().Put(Party, {{"new.json", "{}"}});
  ASSERT_TRUE(Begin());
  // False here means that the installed file is behind the list.
  EXPECT_FALSE(Manager().IsFileUpdated(Party));
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Manager().IsFileUpdated(Party));
  EXPECT_THAT(FilesOf(Party), AllOf(SizeIs(1), testing::Ne(before)));
  ASSERT_TRUE(Open(Party));
  EXPECT_TRUE(stage.Get<LoadedAssetBundles>().Find(Party)->m_AssetBundle.Has("new.json"));
}

TEST_F(Downloads, ANewRevisionAtTheOldAddressIsAnUpdateToo) {
  ASSERT_TRUE(Begin());
  Download(Party);
  const std::string address = Store().Listed[0].url();
  // The url stays, so nothing but the revision tells that there is something new.
  for (auto& listed : Store().Listed) listed.set_revision(listed.revision() + 1);
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(Manager().IsFileUpdated(Party));
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Manager().IsFileUpdated(Party));
}

// An app keeps the highest number that it has seen.
TEST_F(Downloads, ABundleIsThereByTheNumberOfAnyPortal) {
  const auto minutes = std::chrono::floor<std::chrono::minutes>(stage.Loop().Utc().time_since_epoch()).count();
  for (auto& listed : Store().Listed) {
    // The revision is the clock in whole minutes; a difference of 1 is allowed because a minute
    // may turn between the two readings.
    EXPECT_NEAR(listed.revision(), double(minutes), 1) << "a later portal's is higher";
    listed.set_revision(listed.revision() + 9);
    // Keeps address and number in step: revision 100 of saturday_night becomes 109 at
    // ${CDN_BASE_PATH}/saturday_night/109.
    listed.set_url("${CDN_BASE_PATH}/" + listed.resource_id() + "/" + std::to_string(listed.revision()));
  }
  ASSERT_TRUE(Begin());
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Open(Party));
}

TEST_F(Downloads, TheSameRevisionForNewerClientsOnlyIsStillThereAfterTheDownload) {
  ASSERT_TRUE(Begin());
  Download(Party);
  // Revision and address stay the same; only the demand on the client changes, and that alone
  // makes the installed bundle count as absent until it is downloaded again.
  for (auto& listed : Store().Listed) listed.set_min_client_version("0.5.0");
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(Manager().IsFileAvailable(Party));
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Manager().IsFileAvailable(Party));
}

TEST_F(Downloads, OthersWaitTheirTurnAndHearOfTheirOwn) {
  ASSERT_TRUE(Begin());
  Web().Slow(Store().AddressOf(Party), 200'000);
  const auto first = Ask(Party), second = Ask("lucky_fair");
  std::vector<bool> check;
  Manager().LoadDependencies({this, [&](const auto& done) { check.push_back(done.Ok); }});
  // The stage hasn't run since the asking, so Started comes from within GetAsync, and only to the
  // one whose turn it is.
  EXPECT_THAT(first->Notices, ElementsAre(HandlerNotification::Started));
  EXPECT_THAT(second->Notices, IsEmpty());
  stage.RunUntil([&] { return first->IsOver() && second->IsOver() && !check.empty(); });
  EXPECT_THAT(first->Errors, IsEmpty());
  EXPECT_THAT(second->Errors, IsEmpty());
  EXPECT_TRUE(Manager().AreFilesAvailable({Party, "lucky_fair"}));
  EXPECT_THAT(check, ElementsAre(true));
}

TEST_F(Downloads, WhatTheBackendDoesNotHaveIsAnError) {
  ASSERT_TRUE(Begin());
  EXPECT_THAT(Download("nothing").Errors, ElementsAre(AssetsContentError::Error));
  EXPECT_EQ(Open("nothing").Code, Status::NotFound);
}

TEST_F(Downloads, RemovedDataFreesTheDisk) {
  // 3 << 20 is 3,145,728 characters, so the size in Mb and the cache are both expected to be 3.
  // Put comes before Begin, which fetches the list with the new bundle in it.
  Store().Put("big", {{"sounds.txt", std::string(3 << 20, 'x')}});
  ASSERT_TRUE(Begin());
  EXPECT_EQ(Manager().CacheSize(), 0);
  std::optional<int64_t> size;
  Manager().GetFileSize("big", AssetSizeFormat::Mb, {this, [&](const Result<int64_t>& answer) { size = answer.Data; }});
  stage.Run(0.1_s);
  EXPECT_EQ(size, 3);

  Download("big");
  EXPECT_EQ(Manager().CacheSize(), 3);
  Manager().Del("big");
  EXPECT_EQ(Manager().CacheSize(), 0);
  EXPECT_FALSE(Manager().IsFileAvailable("big"));
  EXPECT_THAT(Download("big").Errors, IsEmpty());
  EXPECT_TRUE(Manager().IsFileAvailable("big"));
}

TEST_F(Downloads, ADamagedBundleIsFetchedAnew) {
  ASSERT_TRUE(Begin());
  Download(Party);
  // Overwrites the installed file under its own name, as if a wifi login page had been saved in
  // its place. Opening it tells DataLoss and leaves it counted as not available, so the download
  // after that starts afresh.
  ASSERT_TRUE(Files().Write("Ballomar_cache/" + Party + "/" + FilesOf(Party).at(0), "<html>Pay for your wifi</html>"));
  EXPECT_EQ(Open(Party).Code, Status::DataLoss);
  EXPECT_FALSE(Manager().IsFileAvailable(Party));
  EXPECT_THAT(Download(Party).Errors, IsEmpty());
  EXPECT_TRUE(Open(Party));
}

TEST_F(Downloads, AddressesThatLeaveTheirFolderAreDropped) {
  auto& listed = Store().Listed;
  const auto good = listed[0];
  // Everything but name and address is taken from a good entry, so an entry can only be dropped
  // for those two.
  const auto offer = [&](const std::string& name, const std::string& url) {
    listed.push_back(good);
    listed.back().set_resource_id(name);
    listed.back().set_url(url);
  };
  // Some climb out with .., some name a place outright, ${CDN_BASE_PATH}_evil only begins like the
  // folder, and storedFiles.json is where the app keeps its own list.
  const std::vector<std::string> bad = {"${CDN_BASE_PATH}/../../evil",
                                        "${CDN_BASE_PATH}_evil/x",
                                        "/etc/passwd",
                                        "${CDN_BASE_PATH}/storedFiles.json",
                                        "${PERSISTENT_DATA_PATH}/saturday_night/1",
                                        "file:///etc/passwd",
                                        "${STREAMING_ASSETS_PATH}/../x",
                                        "${CDN_BASE_PATH}"};
  for (size_t i = 0; i < bad.size(); ++i) offer("evil" + std::to_string(i), bad[i]);
  offer("CDN_BASE_URL", "file:///tmp");
  auto foreign = good;  // of another product, and newer
  foreign.set_application_id("Other");
  foreign.set_revision(good.revision() + 99);
  // The other product's entry has the name of a good one and a higher revision, and it comes
  // first; the good bundle must still arrive.
  stage.Portal().On<rpc::Repository::Find>([&](const auto&, const auto&) {
    quillongames::api::assets::FindResponse response;
    *response.add_descriptors() = foreign;
    for (const auto& one : listed) *response.add_descriptors() = one;
    return response;
  });
  ASSERT_TRUE(Begin());
  for (const auto& kept : stage.Get<ResourcesService>().GetStoredResourcesDescriptor()->listResourceData)
    EXPECT_EQ(kept.resourceId.starts_with("evil") || kept.resourceId == "CDN_BASE_URL", false) << kept.url;
  EXPECT_THAT(Download(good.resource_id()).Errors, IsEmpty());
}

TEST_F(Downloads, TheBackendCanMoveTheFilesElsewhere) {
  Web().On("/elsewhere/", [&](const auto&) { return localportal::HttpAnswer{.Body = "moved"}; });
  auto moved = Store().Listed[0];
  // Under this name the url is no bundle but the base that the addresses of bundles start from.
  moved.set_resource_id("CDN_BASE_URL");
  moved.set_url(Web().Address() + "/elsewhere");
  Store().Listed.push_back(moved);
  ASSERT_TRUE(Begin());
  // The result isn't looked at, since the answer is no real bundle; only the bytes that arrive
  // count.
  Download(Party);
  EXPECT_EQ(BytesOf(Party), "moved");
}

TEST_F(Downloads, WithoutTheBackendAStartFailsButKeepsWhatIsThere) {
  // Six failures are just what one start uses up: it calls Find six times and gives up, and the
  // next Begin gets a good answer.
  stage.Portal().Switches().Fail(rpc::Repository::Find::Path, Status::InvalidArgument, 6);
  EXPECT_FALSE(Begin());
  EXPECT_THAT(stage.Portal().ArrivalsOf<rpc::Repository::Find>(), SizeIs(6));
  EXPECT_TRUE(Begin());
  Download(Party);
  stage.Restart();
  stage.Portal().Switches().Fail(rpc::Repository::Find::Path, Status::Unavailable, 6);
  EXPECT_FALSE(Begin());
  EXPECT_TRUE(Manager().IsFileAvailable(Party));
  EXPECT_TRUE(Open(Party));
}

TEST_F(Downloads, AnUnreadableVersionOrListEndsTheCheckAndNoMore) {
  Store().Listed[0].set_min_client_version("1.2.3.4");
  // The handler reads the store at each call, so clearing the version below changes its answer.
  stage.Portal().On<rpc::Repository::Find>([&](const auto&, const auto&) {
    quillongames::api::assets::FindResponse response;
    *response.add_descriptors() = Store().Listed[0];
    return response;
  });
  EXPECT_FALSE(Begin());
  Store().Listed[0].clear_min_client_version();
  EXPECT_TRUE(Begin());

  // A list that breaks off in the middle costs one start: the first check after it fails, the next
  // succeeds.
  ASSERT_TRUE(Files().Write("Ballomar_cache/storedFiles.json", "{\"listResourceData\": [{\"prod"));
  stage.Restart();
  EXPECT_FALSE(Begin());
  EXPECT_TRUE(Begin());
}

TEST_F(Downloads, AStartOfTheAppClosesWhatWasOpenAndClearsOldFolders) {
  for (const char* old : {"acm_cache/x", "assets_cache/x", "resourcesDescriptor.json", "VeltraApp_cache/x"})
    ASSERT_TRUE(Files().Write(old, "x"));
  ASSERT_TRUE(Begin());
  EXPECT_THAT(Files().List(""), Each(testing::AnyOf("Ballomar_cache/", "preferences.json")));
  ASSERT_TRUE(Files().Write("VeltraApp_cache/x", "x"));
  Download(Party);
  ASSERT_TRUE(Open(Party));
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(stage.Get<engine::Bundles>().IsOpen(Party));
  EXPECT_TRUE(Files().Exists("VeltraApp_cache/x")) << "only a new version clears it";
  // Exactly one Completed after two starts: what the first start set up must not answer along with
  // the second.
  EXPECT_THAT(Download("lucky_fair").Notices, testing::Contains(HandlerNotification::Completed).Times(1));
}

// The list and the bundles that come with the app.
TEST_F(Downloads, PackedBundlesNeedNoDownload) {
  ASSERT_TRUE(Begin());
  Download(Party);
  const std::string packed = BytesOf(Party);
  ResourcesDescriptor list{{{.productId = PRODUCT_ID,
                             .platform = "Android",
                             .resourceId = "first",
                             .url = "${STREAMING_ASSETS_PATH}/first",
                             .revision = 1}}};
  ASSERT_TRUE(
      Files().Write("it.rcc", BundleStore::Pack({{"first", packed}, {"storedFiles.json", core::ToJson(list)}})));
  const auto archive = QString::fromStdString((stage.Device().DataFolder / "it.rcc").string());
  // Registered before the restart, so that the new run finds the packed list and bundle from its
  // first moment.
  ASSERT_TRUE(QResource::registerResource(archive, QStringLiteral("/packed/StreamingAssets")));

  stage.Restart();
  ASSERT_TRUE(Begin());
  EXPECT_TRUE(Manager().AreFilesAvailable({"first", Party}));
  // Del can't take away what is packed: the bundle opens all the same.
  Manager().Del("first");
  EXPECT_TRUE(Open("first"));
  EXPECT_TRUE(stage.Get<LoadedAssetBundles>().Find("first")->m_AssetBundle.Has("party.png"));

  stage.Restart();
  stage.Get<PreloadBundles>().bundleNames = {"first", "missing"};
  bool isDone = false;
  stage.Get<PreloadBundles>().Load({this, [&](const auto&) { isDone = true; }});
  stage.RunUntil([&] { return isDone; });
  ASSERT_TRUE(Begin());
  // A preloaded bundle stays open through both a start and UnregisterBundle. It isn't entered in
  // LoadedAssetBundles, although Open succeeds and its pictures load.
  Manager().UnregisterBundle("first");
  EXPECT_TRUE(stage.Get<engine::Bundles>().IsOpen("first"));
  EXPECT_TRUE(Open("first"));
  EXPECT_FALSE(stage.Get<LoadedAssetBundles>().Find("first"));
  const auto picture = stage.Get<AssetBundleManager>().LoadAssetAsync("first", "party.png");
  stage.RunUntil([&] { return picture.IsDone(); });
  EXPECT_FALSE(picture.GetAsset<QImage>().isNull());
  // The app goes before the archive that its picture came from, which is then taken back by the
  // path and root it was registered with.
  stage.Restart();
  QResource::unregisterResource(archive, QStringLiteral("/packed/StreamingAssets"));
}
