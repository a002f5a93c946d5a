// A game's pictures come from the portal, show, and go again.
#include <gmock/gmock.h>

#include <QtQml/QQmlComponent>

#include "content/asset_bundle_manager.h"
#include "content/asset_bundles_instantiator.h"
#include "content/assets_content_manager.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "localportal/content/bundle_store.h"
#include "localportal/http.h"
#include "stage/stage.h"

using namespace content;
using namespace stage::literals;
using testing::ElementsAre;

namespace {

// Tests begin with the list of bundles loaded; only an answer that is Ok ends the wait in the
// constructor.
struct GameContent : stage::Story, engine::Owner {
  GameContent() {
    stage.Get<AssetsContentManager>().Initialize(PRODUCT_ID);
    stage.Get<AssetsContentManager>().LoadDependencies({this, [this](const auto& done) { IsReady = done.Ok; }});
    stage.RunUntil([this] { return IsReady; });
  }
  AssetBundleManager& Bundles() { return stage.Get<AssetBundleManager>(); }
  // Runs the stage until the operation is done and hands it back, so that a test can ask for its
  // error or asset in the same expression. The copy polled here has to follow the same load as the
  // caller's.
  template <class Operation>
  Operation Finished(Operation operation) {
    stage.RunUntil([&] { return operation.IsDone(); });
    return operation;
  }
  // Hangs a picture of the bundle into the scene, as a game's QML does.
  void Hang(const std::string& scene, const std::string& url, int x) {
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData("import QtQuick\nImage { y: 300; width: 320; height: 320; fillMode: Image.PreserveAspectFit }",
                      {});
    auto* image = qobject_cast<QQuickItem*>(component.create());
    image->setProperty("source", QString::fromStdString(url));
    image->setX(x);
    // setParent makes the scene own the image and delete it along with itself; setParentItem is
    // what makes it show there. One without the other would leave a leak or an invisible picture.
    image->setParent(stage.Scenes().Named(scene));
    image->setParentItem(stage.Scenes().Named(scene));
  }
  bool IsReady = false;
};

}  // namespace

TEST_F(GameContent, OpensOutOfItsBundleWhichClosesWithIt) {
  // Nobody has fetched it yet: the game waits for the download.
  const auto opening = Bundles().LoadLevelAsync("lucky_fair", "ProbeScene", true);
  EXPECT_FALSE(opening.IsDone());
  EXPECT_EQ(Finished(opening).Error(), "");
  ASSERT_TRUE(stage.IsOpen("ProbeScene"));
  EXPECT_TRUE(Bundles().IsAssetBundlesPackageLoadedInMemory({"lucky_fair"}));

  int x = 100;
  for (const char* name : {"fair-gift.png", "fair-cherry.png", "fair-bell.png", "fair-crown.png", "fair-gem.png"}) {
    const auto picture = Finished(Bundles().LoadAssetOfOpen("lucky_fair", name));
    EXPECT_FALSE(picture.GetAsset<QImage>().isNull()) << name;
    // The places are 100, 440, 780, 1120 and 1460: 320 for the picture and 20 between.
    Hang("ProbeScene", picture.Url(), std::exchange(x, x + 340));
  }
  const QImage shown = stage.Picture();
  // From scene units to pixels: a picture 960 wide of a scene of 1920 units gives 0.5, and the
  // second place, at 440, is cut out at 220.
  const double scale = shown.width() / stage.Scenes().Units().width();
  for (int i = 0; i < 5; ++i) {
    const QImage place = shown.copy(QRectF((100 + i * 340) * scale, 300 * scale, 320 * scale, 320 * scale).toRect());
    // Shrinking to one pixel blends the whole place, so a single colour tells whether something
    // was drawn over #17306B.
    EXPECT_NE(place.scaled(1, 1, Qt::IgnoreAspectRatio, Qt::SmoothTransformation).pixelColor(0, 0), QColor("#17306B"))
        << "picture " << i;
  }
  stage.Shot("pictures");

  stage.Get<core::INavigationService>().UnloadScene("ProbeScene");
  // The scene goes before the bundle that its pictures came from.
  stage.Get<AssetsContentManager>().UnregisterBundle("lucky_fair");
  stage.Run(0.1_s);
  EXPECT_FALSE(stage.Get<engine::Bundles>().IsOpen("lucky_fair"));
}

TEST_F(GameContent, IsCountedByThoseWhoNeedIt) {
  const auto first = Bundles().LoadAssetAsync("videobingo", "videobingo.png");
  Finished(Bundles().LoadAssetAsync("videobingo", "ball-red.png"));  // while it is on its way
  Finished(first);
  Finished(Bundles().LoadAssetOfOpen("videobingo", "ball-red.png"));
  // Three loads but a count of 2, since LoadAssetOfOpen doesn't add to it; two unloads are
  // therefore needed to let go.
  EXPECT_EQ(Bundles().GetLoadedAssetBundle("videobingo")->m_ReferencedCount, 2);
  Bundles().UnloadAssetBundle("videobingo");
  EXPECT_TRUE(Bundles().GetLoadedAssetBundle("videobingo"));
  Bundles().UnloadAssetBundle("videobingo");
  EXPECT_FALSE(Bundles().GetLoadedAssetBundle("videobingo"));

  const auto late = Bundles().LoadAssetBundle("videobingo");
  // The bundle is given up before it has come. The load must then end with an error instead of
  // leaving a bundle open that nobody would close.
  Bundles().UnloadAssetBundle("videobingo");
  EXPECT_NE(Finished(late).Error(), "");
  EXPECT_FALSE(stage.Get<engine::Bundles>().IsOpen("videobingo"));

  Bundles().LoadAssetBundle("videobingo");
  Bundles().UnloadAssetBundle("videobingo");
  EXPECT_EQ(Finished(Bundles().LoadAssetBundle("videobingo")).Error(), "") << "who left is back before it has come";
  // Time for the load that was given up to do harm: if its end still counted, the number below
  // would not be 1.
  stage.Run(1_s);
  EXPECT_EQ(Bundles().GetLoadedAssetBundle("videobingo")->m_ReferencedCount, 1);
}

TEST_F(GameContent, ThatDoesNotComeKeepsNobodyWaiting) {
  auto& web = stage.Portal().Get<localportal::Http>();
  web.Fail(stage.Portal().Get<localportal::BundleStore>().AddressOf("lucky_fair"), 500);
  EXPECT_NE(Finished(Bundles().LoadLevelAsync("lucky_fair", "ProbeScene", true)).Error(), "");
  EXPECT_FALSE(stage.IsOpen("ProbeScene"));
  EXPECT_NE(Finished(Bundles().LoadAssetAsync("nothing", "x.png")).Error(), "");
  // The operation still ends; what it lacks shows as a null image.
  EXPECT_TRUE(Finished(Bundles().LoadAssetAsync("lucky_fair", "x.png")).GetAsset<QImage>().isNull());
  EXPECT_EQ(Finished(Bundles().LoadLevelAsync("lucky_fair", "ProbeScene", true)).Error(), "") << "the next try";
}

TEST_F(GameContent, MakesThePartsOfAScreen) {
  Finished(Bundles().LoadLevelAsync("videobingo", "ProbeScene", true));
  std::vector<std::string> told;
  stage.Get<core::UiBus>().On<OnAssetBundlesLoaded>(this, [&](const auto& event) { told.push_back(event.identifier); });
  auto* scene = stage.Scenes().Named("ProbeScene");
  AssetBundlesInstantiator parts;
  // The bundle is put up after the app has its list, so the list is loaded again. The part below
  // asks for chat, while the last check finds it loaded as chat.mobile.
  stage.Portal().Get<localportal::BundleStore>().Put("chat.mobile", {{"x.json", "{}"}});
  stage.Get<AssetsContentManager>().LoadDependencies({});
  const auto part = [scene](const std::string& bundle, int place) {
    return BundleInfo{"ProbeCard", bundle, scene, place, {{QStringLiteral("tag"), place}}};
  };
  parts.Load({part("nothing", 1), part("", 3), part("chat", 2)});
  stage.RunUntil([&] { return !told.empty(); });
  EXPECT_THAT(told, ElementsAre("BINGO"));
  std::vector<double> places;
  for (const auto* item : scene->childItems())
    if (item->property("tag").isValid()) places.push_back(item->z());
  // Place 1 is missing because its bundle doesn't exist. Items without a tag are not from these
  // parts and were passed over.
  EXPECT_THAT(places, testing::UnorderedElementsAre(2, 3));
  EXPECT_TRUE(Bundles().GetLoadedAssetBundle("chat.mobile"));
}
