// Players of both kinds come, try on whatever there is, and save it, while answers get lost and the portal begins anew.
// `./test --times 1000 Visits --room marketplace` sees so many of them.
#include <filesystem>

#include "localportal/accounts/once.h"
#include "localportal/bazaar/bazaar.h"
#include "localportal/http.h"
#include "localportal/profile/avatars.h"
#include "marketplace/shop.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "rules/chance.h"
#include "stage/endurance.h"
#include "stage/town.h"

namespace marketplace {
namespace {

struct Visits : testing::Test, engine::Owner {
  Visits() : Folder(std::filesystem::temp_directory_path() / ("visits-" + std::to_string(getpid()))) {
    std::filesystem::remove_all(Folder);
    std::filesystem::create_directories(Folder / "app");
    Town.Restart(Folder / "portal");
    App = std::make_unique<engine::App>(engine::AppOptions{
        .DataFolder = Folder / "app",
        .Settings = {{"portal", Town.Portal().Address()}, {"web", Town.Portal().Get<localportal::Http>().Address()}},
        .Sandbox = std::make_shared<engine::Sandbox>()});
    bool isSignedIn = false;
    App->Get<net::LoginService>().LoginGuest("device-0123456789abcdef0123456789abcdef",
                                             {this, [&](const net::OnLogin& answer) { isSignedIn = answer.Ok; }});
    Town.Until([&] { return isSignedIn; });
  }
  ~Visits() override {
    EndLife();
    Tent.reset();
    App.reset();
    std::filesystem::remove_all(Folder);
  }

  localportal::Account Me() {
    return *Town.Portal().Get<localportal::Accounts>().WithId(App->Get<net::SessionService>().UserId());
  }
  void Become(bool isBoy) {
    Town.Portal().Get<localportal::Accounts>().SetGender(Me().Id, isBoy ? "m" : "h");
    App->Get<profile::UserSessionData>().Gender = isBoy ? profile::UserGender::Male : profile::UserGender::Female;
  }
  // However long it takes, with a line that is good again.
  void Open() {
    Town.Portal().Switches().Clear();
    for (bool isOpen = false; !isOpen;) {
      std::optional<bool> answer;
      Tent->Open({this, [&](const engine::Result<Shop::Opened>& told) { answer = told.Ok; }});
      Town.Until([&] { return answer.has_value(); }, 300);
      isOpen = answer.value_or(false);
    }
  }
  bool Save(std::optional<rules::outfit::Bill> shown = {}) {
    std::optional<bool> answer;
    Tent->Save(shown.value_or(Tent->Price()),
               {this, [&](const engine::Result<engine::Nothing>& told) { answer = told.Ok; }});
    Town.Until([&] { return answer.has_value(); }, 300);
    return answer.value_or(false);
  }
  void TouchAnything() {
    Dressing& me = Tent->Me();
    const auto& sells = Tent->Sells();
    const Thing& thing = *Chance.OneOf(sells.Things);
    const auto& colours = sells.KindOf(thing).Colours;
    switch (Chance.Below(8)) {
      case 0:
        return me.Choose(Chance.OneOf(sells.Costumes));
      case 1:
        return me.ChooseSkin(Chance.OneOf(sells.Kinds.at("FULLFACES").Colours));
      case 2:
        return me.TakeOff(thing.Kind);
      case 3:
        if (const auto changes = me.Changes(); !changes.empty()) me.Undo(Chance.OneOf(changes));
        return;
      case 4:
        if (!thing.IsSkin && !colours.empty()) me.ChooseColour(thing.Kind, Chance.OneOf(colours));
        return;
      default:
        if (Catalogue::IsShown(thing.Kind)) me.Choose(thing, me.ColourOf(thing));
    }
  }
  // As the portal, and whoever reads it, has it.
  std::vector<rules::outfit::Picture> Figure() {
    const auto catalogue = std::make_shared<const Catalogue>(
        Town.Portal().Get<localportal::Bazaar>().Catalogue(Me().Gender == "m" ? "boy" : "girl"));
    return rules::outfit::Drawn(Dressing(catalogue, Town.Portal().Get<localportal::Bazaar>().StateOf(Me())).Tried());
  }

  const std::filesystem::path Folder;
  rules::Chance Chance{stage::Endurance::Seed()};
  stage::Town Town;
  std::unique_ptr<engine::App> App;
  std::unique_ptr<Shop> Tent;
};

TEST_F(Visits, AfterADoubtBuyOnlyWhatWasSavedThen) {
  Become(false);
  Town.Portal().Get<localportal::Accounts>().Pay(Me().Id, 100'000);
  Tent = std::make_unique<Shop>();
  Open();
  const auto choose = [&](int64_t id) { Tent->Me().Choose(*Tent->Sells().Find(id), "FF6B6B"); };
  choose(601);
  Town.Portal().Switches().LoseAnswer("", 99);
  EXPECT_FALSE(Save());
  ASSERT_TRUE(Tent->IsInDoubt());
  const int64_t chips = Me().Chips;
  Town.Portal().Switches().Clear();
  choose(602);
  EXPECT_TRUE(Save());
  EXPECT_EQ(Me().Chips, chips);
  EXPECT_EQ(rules::outfit::Drawn(Tent->Me().Wears()), Figure());
  EXPECT_FALSE(Tent->Me().Owns(Worn{Tent->Sells().Find(602), "FF6B6B"}));
}

TEST_F(Visits, KeepABasketWhosePricesHaveChanged) {
  Become(false);
  Town.Portal().Get<localportal::Accounts>().Pay(Me().Id, 100'000);
  Tent = std::make_unique<Shop>();
  Open();
  const auto offered = std::ranges::find_if(Tent->Sells().ForSale, [](const Thing* one) { return one->Offer.Percent; });
  const int64_t id = (*offered)->Id, price = (*offered)->Price;
  Tent->Me().Choose(**offered, Tent->Me().ColourOf(**offered));
  const auto shown = Tent->Price();
  ASSERT_LT(shown.Total, price);
  constexpr int64_t Day = 24 * 60 * 60;
  Town.Loop().SetUtc(engine::Loop::Wall(std::chrono::seconds((Shop::Now() / Day + 1) * Day + 15 * 60)));
  EXPECT_FALSE(Save(shown));
  Open();
  EXPECT_EQ(Tent->Me().Changes().front().Thing.What->Id, id);
  EXPECT_EQ(Tent->Price().Total, price);
  EXPECT_TRUE(Save());
}

TEST_F(Visits, AreChargedWhatTheBasketShowed) {
  int saved = 0, refused = 0, doubts = 0;
  const int visits = stage::Endurance::Times(40);
  for (int visit = 0; visit < visits && !HasFailure(); ++visit) {
    Become(visit % 2);
    auto& accounts = Town.Portal().Get<localportal::Accounts>();
    accounts.Pay(Me().Id, Chance.Below(12'000) - std::min<int64_t>(Me().Chips, 4'000));
    Tent = std::make_unique<Shop>();
    Open();
    const auto before = Figure();
    for (int touches = 1 + Chance.Below(9); touches > 0; --touches) TouchAnything();
    const auto tried = rules::outfit::Drawn(Tent->Me().Tried());
    const int64_t price = Tent->Price().Total, chips = Me().Chips;

    const bool isEnding = Chance.Below(12) == 0;
    if (Chance.Below(3) == 0) Town.Portal().Switches().LoseAnswer("", 1 + Chance.Below(8));
    if (Chance.Below(6) == 0) Town.Portal().Switches().Fail("", engine::Status::Unavailable, 1 + Chance.Below(8));
    if (Chance.Below(8) == 0) Town.Portal().Get<localportal::Once>().FailAfter = 1;
    std::optional<engine::Result<engine::Nothing>> answer;
    Tent->Save(Tent->Price(), {this, [&](const engine::Result<engine::Nothing>& told) { answer = told; }});
    if (Chance.Below(2)) TouchAnything();  // it changes nothing in what is paid for
    if (isEnding) {
      if (Chance.Below(2)) Town.Settle();
      Town.Restart(Folder / "portal");
    }
    Town.Until([&] { return answer.has_value(); }, 300);
    ASSERT_TRUE(answer);
    const bool isKnown = !Tent->IsInDoubt();
    doubts += !isKnown;
    if (answer->Ok) EXPECT_EQ(rules::outfit::Drawn(Tent->Me().Tried()), tried) << "visit " << visit;
    Open();
    EXPECT_FALSE(Tent->IsInDoubt());

    const bool isPaid = Me().Chips != chips, isWorn = Figure() == tried;
    EXPECT_EQ(Me().Chips, isPaid ? chips - price : chips) << "visit " << visit;
    EXPECT_EQ(Figure(), isPaid || isWorn ? tried : before) << "visit " << visit;
    if (price > 0) EXPECT_TRUE(isPaid == isWorn || tried == before) << "visit " << visit;
    if (isKnown) EXPECT_EQ(answer->Ok, isWorn) << "visit " << visit << ": " << answer->Error;
    EXPECT_EQ(rules::outfit::Drawn(Tent->Me().Tried()), Figure()) << "both draw the same";
    if (isWorn && tried != before)
      EXPECT_EQ(App->Get<profile::UserSessionData>().UserAvatar, localportal::AvatarOf(Town.Portal(), Me()))
          << "visit " << visit << ": also if it was in doubt";
    answer->Ok ? ++saved : ++refused;
  }
  EXPECT_GT(saved, visits / 3);
  std::printf("%d visits: %d saved, %d not, %d in doubt\n", visits, saved, refused, doubts);
}

}  // namespace
}  // namespace marketplace
