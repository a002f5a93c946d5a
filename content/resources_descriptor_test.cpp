#include "content/resources_descriptor.h"

#include <gmock/gmock.h>

using namespace content;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

ResourceData Bundle(const std::string& id, int revision, const std::string& minVersion = {}) {
  return {.productId = PRODUCT_ID,
          .platform = "Android",
          .minClientVersion = minVersion,
          .resourceId = id,
          .url = "${CDN_BASE_PATH}/" + id + "/" + std::to_string(revision),
          .revision = revision};
}

// "id revision", with a minus for one that is to be removed and a plus for one that is to be fetched.
std::vector<std::string> Summary(const ResourcesDescriptor& descriptor) {
  std::vector<std::string> lines;
  for (const auto& one : descriptor.listResourceData)
    lines.push_back(one.resourceId + " " + std::to_string(one.revision) + (one.PendingToRemove ? "-" : "") +
                    (one.pendingToStore ? "+" : ""));
  return lines;
}

}  // namespace

TEST(Versions, HaveUpToThreeNumbers) {
  for (const auto& [text, value] : std::map<std::string, int64_t>{
           {"", 0}, {"7", 70000}, {"4.10", 41000}, {" 1.2.3 ", 10203}, {"1,2,3", 10203}, {"1.100", 20000}})
    EXPECT_EQ(GetVersionValue(text), value) << text;
  for (const char* bad : {"1.2.3.4", "1..2", "1.", "1.x", "v1"})
    EXPECT_THROW(GetVersionValue(bad), std::invalid_argument) << bad;
}

TEST(Resources, FitTheClient) {
  const ClientData client{"1.2.3", "Android", "es"};
  const auto fits = [&client](const std::function<void(ResourceData&)>& change) {
    auto bundle = Bundle("rummy", 1);
    change(bundle);
    return CheckValidResourceOnCurrentClient(bundle, client);
  };
  EXPECT_TRUE(fits([](auto&) {}));
  EXPECT_TRUE(fits([](auto& one) { one.platform = "android"; }));
  EXPECT_FALSE(fits([](auto& one) { one.platform = "Ios"; }));
  EXPECT_TRUE(fits([](auto& one) { one.minClientVersion = one.maxClientVersion = "1.2.3"; }));
  EXPECT_FALSE(fits([](auto& one) { one.minClientVersion = "1.2.4"; }));
  EXPECT_FALSE(fits([](auto& one) { one.maxClientVersion = "1.2.2"; }));
  EXPECT_TRUE(fits([](auto& one) { one.maxClientVersion = "1.0.0", one.url = "${STREAMING_ASSETS_PATH}/rummy"; }));
  EXPECT_TRUE(fits([](auto& one) { one.language = "es"; }));
  EXPECT_FALSE(fits([](auto& one) { one.language = "ES"; }));
}

TEST(Resources, OfTwoWithOneNameTheNewestStaysUnlessItIsOnItsWayOut) {
  std::vector<std::string> dropped;
  const auto remaining = [&dropped](std::vector<ResourceData> all) {
    ResourcesDescriptor descriptor{std::move(all)};
    dropped.clear();
    descriptor.KeepOneOfEach([&](const ResourceData& one) { dropped.push_back(one.url); });
    return Summary(descriptor);
  };
  EXPECT_THAT(remaining({Bundle("a", 3), Bundle("b", 1), Bundle("a", 5)}), ElementsAre("b 1", "a 5"));
  EXPECT_THAT(dropped, ElementsAre("${CDN_BASE_PATH}/a/3"));

  auto old = Bundle("a", 5), alike = Bundle("a", 5);
  alike.url = "later";
  EXPECT_THAT(remaining({old, alike}), ElementsAre("a 5"));
  EXPECT_THAT(dropped, ElementsAre("later"));
  old.PendingToRemove = true;
  EXPECT_THAT(remaining({old, alike}), ElementsAre("a 5"));
  EXPECT_THAT(dropped, ElementsAre(old.url));
}

TEST(Resources, MergeWhatIsThereWithWhatIsOffered) {
  const ClientData client{"1.2.3", "Android", {}};
  const auto merge = [&client](std::vector<ResourceData> own, std::vector<ResourceData> offered) {
    return CompareResourcesDescriptor({std::move(own)}, {std::move(offered)}, client);
  };
  const auto own = Bundle("a", 3, "1.0.0");
  EXPECT_THAT(Summary(merge({}, {own})), ElementsAre("a 3+"));
  EXPECT_THAT(Summary(merge({own}, {})), ElementsAre("a 3"));
  EXPECT_THAT(Summary(merge({own}, {Bundle("b", 1)})), ElementsAre("a 3", "b 1+"));
  EXPECT_THAT(Summary(merge({own}, {Bundle("a", 3)})), ElementsAre("a 3"));
  EXPECT_THAT(Summary(merge({own}, {Bundle("a", 4)})), ElementsAre("a 3-", "a 4+"));
  EXPECT_THAT(Summary(merge({own}, {Bundle("a", 3, "1.1.0")})), ElementsAre("a 3-", "a 3+"));
  EXPECT_THAT(Summary(merge({own}, {Bundle("a", 4, "2.0.0")})), ElementsAre("a 3")) << "not for this client";
  // The same offer again changes nothing.
  EXPECT_THAT(Summary(merge(merge({own}, {Bundle("a", 4)}).listResourceData, {Bundle("a", 4)})),
              ElementsAre("a 3-", "a 4+"));
}

TEST(Resources, AListWithAnUnreadableVersionIsDamaged) {
  ResourcesDescriptor list{{Bundle("a", 1, "1.2.3")}};
  EXPECT_THAT(Summary(*ResourcesDescriptor::Read(core::ToJson(list))), ElementsAre("a 1"));
  list.listResourceData[0].minClientVersion = "1.2.3.4";
  EXPECT_FALSE(ResourcesDescriptor::Read(core::ToJson(list)));
  EXPECT_FALSE(ResourcesDescriptor::Read("{\"listResourceData\": [{"));
  EXPECT_THAT(ResourcesDescriptor::Read("{}")->listResourceData, IsEmpty());
}
