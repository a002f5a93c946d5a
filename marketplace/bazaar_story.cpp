// The avatar shop in the whole app, with the mouse alone.
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "localportal/bazaar/bazaar.h"
#include "marketplace/bazaar_controller.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/bazaar/bazaar.rpc.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;

namespace {

// Most stories start with Come, which leaves the player before a dressed figure. `tent` is null
// until then, so a story that starts with Enter instead can't use Do, Dress or Basket, which all
// read it.
struct InTheTent : portal::LobbyStory {
  // By the dress in the bottom bar, or by a link.
  void Come(const std::string& gender, const std::string& language = "en", const std::string& link = {}) {
    Enter(link, language);
    // A link leads to the tent by itself; without one the bar's button has to be clicked.
    if (link.empty()) stage.Click("BTN_BAR_MARKETPLACE");
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("ChooseGenderScene"); }));
    stage.Run(1_s);
    stage.Click(gender == "boy" ? "TGL_Male" : "TGL_Female");
    stage.Click("BTN_Continue");
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("Bazaar"); }, 20_s));
    tent = engine::Scenes::FindIn<marketplace::BazaarController>(stage.Scenes().Named("Bazaar"));
    Dress();
    stage.Run(2_s);
  }
  // Until the figure and all pictures are drawn.
  void Dress() {
    // isDressing is true from the controller's start, so this also waits for the very first
    // figure. It tells of the figure alone; the half second after it is for the tiles' pictures.
    stage.RunUntil([&] { return !tent->property("isDressing").toBool(); });
    stage.Run(0.5_s);
  }
  // The pause between the click and Dress gives the click time to set isDressing. Without it the
  // wait could end at once, on the old figure.
  void Do(const std::string& button) {
    stage.Click(button);
    stage.Run(0.4_s);
    Dress();
  }
  // The first click opens the basket and the second buys. They need the second between them, for a
  // double click only opens it, as the first story checks.
  void Buy() {
    stage.Click("BTN_ShoppingBasket");
    stage.Run(1_s);
    stage.Click("BTN_ShoppingBasket");
  }
  // A copy, taken anew at each call, so what is kept from before a purchase doesn't change with
  // it.
  localportal::Account AtThePortal() {
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }
  QVariantList Basket() { return tent->property("basket").toMap()[QStringLiteral("rows")].toList(); }
  void Remove(const QString& thing) {
    // Basket() builds a new list each time, so the search and the end it is compared with must
    // share this one. The row's place in it is also the number in its button's name, and that
    // changes as rows go.
    const auto rows = Basket();
    const auto row = std::ranges::find(rows, thing, [](const QVariant& one) { return one.toMap()["name"].toString(); });
    ASSERT_NE(row, rows.end());
    stage.Click("BTN_RemoveItem_" + std::to_string(row - rows.begin()));
  }
  void HaveOnly(int64_t chips) {
    // Pays the difference, which may be negative: with 5000 chips and 100 wanted it pays -4900.
    // The app doesn't learn of it from the account, so the event has to tell it.
    stage.Portal().Get<localportal::Accounts>().Pay(AtThePortal().Id, chips - AtThePortal().Chips);
    Send(portal::OnBalanceUpdated{.Balance = chips});
    stage.Run(2_s);
  }
  // What the app believes, to be held against AtThePortal, which has what is true.
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  marketplace::BazaarController* tent = nullptr;
};

}  // namespace

TEST_F(InTheTent, ANewcomerBuysAHatAndEverybodySeesIt) {
  Come("girl");
  stage.Shot("categories");
  const int64_t before = Shown();
  const std::string face = stage.Get<profile::UserSessionData>().UserAvatar;
  Do("HEADGEAR");
  stage.Shot("hats");
  Do("CATALOG_ITEM_602");
  stage.Shot("colours");
  Do("BTN_Colour_1");
  // A double click must not run through opening and buying in one go; the chips at the portal are
  // compared below to prove it.
  stage.DoubleClick("BTN_ShoppingBasket");
  stage.Run(1_s);
  stage.Shot("basket");
  EXPECT_TRUE(stage.Shows("Buy and save"));
  EXPECT_EQ(AtThePortal().Chips, before) << "nobody has seen the price yet";
  stage.Click("BTN_ShoppingBasket");
  // Waits for the words first and only then a little more, so that the picture catches the chips
  // on their way.
  stage.RunUntil([&] { return bool(stage.Shows("You look great!")); });
  stage.Run(0.4_s);
  stage.Shot("chips fly");
  stage.Run(2_s);
  stage.Shot("saved");
  EXPECT_TRUE(stage.Shows("You look great!"));
  // The app must agree with the portal to the chip. How much was paid isn't fixed here, only that
  // it was something.
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  EXPECT_LT(Shown(), before);
  EXPECT_NE(stage.Get<profile::UserSessionData>().UserAvatar, face);
  stage.Click("BTN_CloseInfo");
  stage.Run(3_s);
  Do("TGL_Wardrobe");
  stage.Shot("wardrobe");
  for (const int width : {2400, 1440}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(1_s);
    stage.Shot("wardrobe " + std::to_string(width) + " wide");
  }
  const auto wearsHat = [&] { return stage.Find("CATALOG_ITEM_602")->property("tried").toBool(); };
  ASSERT_TRUE(wearsHat());
  // Counted as two touches, this could take the hat off and put it on again. It has to end up off.
  stage.DoubleClick("CATALOG_ITEM_602");
  EXPECT_FALSE(wearsHat());
}

// Goes straight to the tutorial's scene instead of through Come. One click on the bar must both
// close that scene and note in the preferences that it was seen.
TEST_F(InTheTent, WhoeverIsLedThereByTheTutorialHasSeenIt) {
  Enter();
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::FTUEAvatarScene);
  stage.Run(1_s);
  stage.Shot("tutorial");
  stage.Click("BTN_BAR_MARKETPLACE");
  stage.Run(2_s);
  stage.Shot("as told");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::FTUEAvatarScene));
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetInt("FTUE_AVATAR"), 1);
}

TEST_F(InTheTent, ABoyIsDressedAsAPirateAndChangesBack) {
  Come("boy", "de", portal::LinkToGame("bazaar"));
  stage.Shot("categories");
  stage.Click("BTN_SwypeRight");
  stage.Run(1_s);
  Do("COSTUMES");
  // A double click isn't a Do, so the wait for the figure has to be asked for.
  stage.DoubleClick("COSTUME_PIRATE");
  Dress();
  stage.Shot("pirate");
  const int64_t price = tent->property("basket").toMap()[QStringLiteral("total")].toLongLong();
  EXPECT_GT(price, 6000);
  stage.Click("BTN_ShoppingBasket");
  stage.Run(1_s);
  stage.Shot("basket");
  // A costume's offer holds for the whole of it. With one piece gone the others cost their own
  // prices again, so the total isn't simply the old one less this piece.
  Remove(QStringLiteral("CATALOG_ITEM_902"));
  stage.Run(1_s);
  EXPECT_EQ(tent->property("basket").toMap()[QStringLiteral("total")].toLongLong(), 8400)
      << "no whole costume, no offer";
  // Escape undoes one step at a time: the first closes the basket and leaves the category open,
  // the second goes back to the categories.
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(tent->property("open").toString(), QString()) << "the basket closes first";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(tent->property("category").toString(), QString());
  Do("BTN_SkinColor");
  Do("BTN_Colour_5");
  stage.Shot("skin");
  stage.Press(Qt::Key_Escape);
  Do("TSHIRT");
  // The list of orders must still be open after a double click, or there would be no choice to
  // click below.
  stage.DoubleClick("TGL_Sort");
  stage.Run(1_s);
  stage.Shot("order");
  // The choices are numbered as in SortMode, so 4 is PRICE_HIGH.
  Do("BTN_Choice_4");
  stage.Shot("dearest");
  EXPECT_FALSE(tent->property("isWardrobe").toBool());
  stage.Click("BTN_HOME");
  stage.Run(1_s);
  stage.Shot("leaving");
  EXPECT_TRUE(stage.IsOpen("QuestionScene")) << "the basket isn't empty";
}

TEST_F(InTheTent, NobodyElseFindsTheShelfInThisOrder) {
  Come("boy");
  // Opens the category before it reads the order, so it has to be called while the categories are
  // on the shelf. That is why BTN_Back comes before each later call.
  const auto order = [this] {
    Do("TSHIRT");
    return tent->property("order").toInt();
  };
  const int usual = order();
  Do("TGL_Sort");
  Do("BTN_Choice_4");
  Do("BTN_Back");
  EXPECT_EQ(order(), 4);
  Do("BTN_Back");
  // The order was kept when the same player came back to the category; for another player it must
  // be the usual one again.
  stage.Get<net::SessionService>().OnOtherPlayer();
  EXPECT_EQ(order(), usual);
}

TEST_F(InTheTent, ABasketThatWasTooDearIsBoughtByWayOfTheShop) {
  Offer({"1-lobby", "2-popups", "3-bonuses"});
  Come("girl");
  Do("HEADGEAR");
  Do("CATALOG_ITEM_901");
  // The chips go only after the hat is in the basket, so it is the purchase that meets the lack of
  // them.
  HaveOnly(100);
  Buy();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene); }));
  stage.Run(1_s);
  stage.Shot("too few");
  stage.Click("BTN_OutOfChips");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::PaymentsScene); }));
  stage.Run(1_s);
  stage.Click("BTN_Pack0");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("TillScene"); }));
  stage.Run(1_s);
  stage.Click("BTN_Pay");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::RewardScene); }));
  stage.Run(1_s);
  stage.Click("BTN_Collect");
  // Nobody presses the basket again: once the reward is collected, the purchase that was held up
  // has to finish by itself.
  EXPECT_TRUE(stage.RunUntil([&] { return bool(stage.Shows("You look great!")); }));
  stage.Run(1_s);
  stage.Shot("bought");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(InTheTent, WithoutALineItLeadsHome) {
  // So many failures that asking again doesn't help, unlike the single one in the next story.
  stage.Portal().Switches().Fail(rpc::Bazaar::GetCatalog::Path, engine::Status::Unavailable, 99);
  Enter();
  stage.Get<profile::UserSessionData>().Gender = profile::UserGender::Male;
  stage.Click("BTN_BAR_MARKETPLACE");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LostConnectionScene); }));
  stage.Run(1_s);
  stage.Shot("lost");
  stage.Click("BTN_SuccessBlue");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("Bazaar"); }, 10_s));
}

TEST_F(InTheTent, ARefusedSaveSaysSoAndLooksAnew) {
  Come("boy");
  Do("BTN_SkinColor");
  Do("BTN_Colour_6");
  stage.Portal().Switches().Fail(rpc::Bazaar::SetOwnerState::Path, engine::Status::InvalidArgument, 1);
  Buy();
  stage.Run(2_s);
  stage.Shot("refused");
  EXPECT_FALSE(stage.Shows("You look great!"));
  // One failure makes the shop's new question take longer, so that the click on the row a moment
  // later falls within it and must do nothing.
  stage.Portal().Switches().Fail(rpc::Bazaar::GetCatalog::Path, engine::Status::Unavailable, 1);
  stage.Click("BTN_CloseInfo");
  stage.Run(0.1_s);
  stage.Click("BTN_RemoveItem_0");
  EXPECT_EQ(Basket().size(), 1) << "nothing changes while the shop asks how things stand";
  stage.Run(5_s);
  EXPECT_EQ(Basket().size(), 0) << "as the portal has it";
}

TEST_F(InTheTent, WhatIsNewerThanTheAppHasANameToo) {
  // Has to be in place before Come, which loads the catalogue. Only the ids of a category and a
  // hat change, to ones the app has no words for; the hat's kind stays, so it still lands on that
  // shelf.
  stage.Portal().On<rpc::Bazaar::GetCatalog>([this](const auto&, const auto&) {
    auto catalogue = stage.Portal().Get<localportal::Bazaar>().Catalogue("girl");
    for (auto& category : *catalogue.mutable_categories())
      if (category.id() == "HEADGEAR") category.set_id("CROWNS");
    for (auto& item : *catalogue.mutable_items())
      if (item.id() == 602) item.set_id(9999);
    return catalogue;
  });
  Come("girl");
  stage.Shot("categories");
  EXPECT_TRUE(stage.Shows("Something new to wear"));
  Do("CROWNS");
  stage.Shot("shelf");
  EXPECT_TRUE(stage.Shows("Something new to wear"));
  Do("CATALOG_ITEM_9999");
  stage.Click("BTN_ShoppingBasket");
  stage.Run(1_s);
  stage.Shot("basket");
  EXPECT_TRUE(stage.Shows("Something new to wear"));
}

// The next row comes to where the finger is.
TEST_F(InTheTent, TheBasketIsEmptiedRowByRow) {
  Come("boy");
  stage.Click("BTN_SwypeRight");
  stage.Run(1_s);
  Do("COSTUMES");
  Do("COSTUME_PIRATE");
  stage.Click("BTN_ShoppingBasket");
  stage.Run(1_s);
  const auto rows = Basket().size();
  // Four rows are taken out below, so there must be at least that many.
  ASSERT_GT(rows, 3);
  for (int removed = 1; removed <= 3; ++removed) {
    // Always the first row, a little under half a second apart: each click must take exactly one,
    // though another row has just moved to its place.
    stage.Click("BTN_RemoveItem_0");
    stage.Run(0.45_s);
    EXPECT_EQ(Basket().size(), rows - removed);
  }
  // Had both clicks counted, five rows would be gone by now instead of four.
  stage.DoubleClick("BTN_RemoveItem_0");
  EXPECT_EQ(Basket().size(), rows - 4) << "once";
}

// The app begins anew then.
TEST_F(InTheTent, AGuestWhoSignsUpIsAskedAboutTheBasket) {
  Come("girl");
  Do("HEADGEAR");
  Do("CATALOG_ITEM_601");
  const auto signUp = [&] {
    stage.Click("BTN_SETTINGS");
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::SettingsScene); });
    stage.Run(1_s);
    stage.Click("BTN_GuestToUser");
    stage.Run(1_s);
  };
  signUp();
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Shot("signs up");
  // Declining must stop the sign-up and leave the basket as it was.
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::GuestToUserScene));
  EXPECT_EQ(Basket().size(), 1);
}

TEST_F(InTheTent, ASaveWhoseAnswerIsLostIsFoundAgain) {
  Come("girl");
  Do("HEADGEAR");
  Do("CATALOG_ITEM_601");
  const std::string face = stage.Get<profile::UserSessionData>().UserAvatar;
  // The portal carries out the save but its answer never arrives, so the app can't know whether it
  // was paid.
  stage.Portal().Switches().LoseAnswer(rpc::Bazaar::SetOwnerState::Path, 99);
  Buy();
  ASSERT_TRUE(stage.RunUntil([&] { return bool(stage.Shows("Oops!")); }, 60_s));
  stage.Portal().Switches().Clear();
  stage.Run(1_s);
  // Closing the notice makes the shop ask how things stand. It must find the save there and say
  // so, without a second purchase.
  stage.Click("BTN_CloseInfo");
  EXPECT_TRUE(stage.RunUntil([&] { return bool(stage.Shows("You look great!")); }));
  stage.Run(1_s);
  stage.Shot("found");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  EXPECT_NE(stage.Get<profile::UserSessionData>().UserAvatar, face);
}

TEST_F(InTheTent, WhoLeavesWhileItIsSavedWearsWhatWasPaid) {
  Come("girl");
  Do("HEADGEAR");
  Do("CATALOG_ITEM_601");
  const std::string face = stage.Get<profile::UserSessionData>().UserAvatar;
  const int64_t before = Shown();
  stage.Portal().Switches().LoseAnswer(rpc::Bazaar::SetOwnerState::Path, 99);
  Buy();
  stage.Run(1_s);
  stage.Click("BTN_HOME");
  stage.Run(1_s);
  stage.Shot("leaving");
  // The save may already be paid for, so the question mustn't threaten with the old clothes.
  EXPECT_FALSE(stage.Shows("you keep your old clothes"));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("Bazaar"); }, 10_s));
  // The tent is closed and the answers are still being lost. Once they come through, the new face
  // and the chips must reach the app without it; `tent` isn't touched any more.
  stage.Run(60_s);
  stage.Portal().Switches().Clear();
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Get<profile::UserSessionData>().UserAvatar != face; }, 60_s));
  stage.Run(2_s);
  EXPECT_LT(Shown(), before);
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}
