#include <gmock/gmock.h>

#include <QtCore/QTemporaryDir>
#include <QtGui/QImage>

#include "engine/doors/photo_picker.h"
#include "friends/known_people.h"
#include "localportal/content/albums.h"
#include "localportal/profile/profiles.h"
#include "profile/user_session_data.h"
#include "quillongames/api/images/images.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "quillongames/api/social/reports/reports.rpc.h"
#include "social/people/among_people.h"
#include "social/profile/profile_director.h"
#include "social/profile/user_sheet_controller.h"

using namespace stage::literals;

namespace {

namespace api = quillongames::api::profile;

struct ProfileScreens : social::AmongPeople {
  void Show(const std::string& resident) {
    stage.Get<portal::IProfileDirector>().ShowUser(std::to_string(Id(resident)), People().Named(resident).Username);
    stage.Run(2_s);
  }
  void ShowOwn() {
    GoTo("BTN_PROFILE");
    stage.Run(1_s);
  }
  void Edit() {
    ShowOwn();
    GoTo("BTN_Edit");
    stage.Run(2_s);
  }
  localportal::Profiles& Profiles() { return stage.Portal().Get<localportal::Profiles>(); }
  localportal::Account Account() { return *stage.Portal().Get<localportal::Accounts>().Find(Me()); }
};

}  // namespace

TEST_F(ProfileScreens, ThePlayerTellsOthersWhoTheyAre) {
  Arrive();
  stage.Get<profile::UserSessionData>().Chips = 12'345;  // a lesson may show some that the portal pays at its end
  ShowOwn();
  EXPECT_TRUE(stage.Shows("12.345"));
  stage.Shot("own");
  GoTo("BTN_Edit");
  stage.Run(2_s);
  EXPECT_FALSE(stage.Shows(Account().Username)) << "nobody is called so anywhere else";
  stage.Shot("edit");
  stage.Type("FLD_Name", "Ana María");
  const std::string about =
      "Juego al rummy con mi abuela, que hace trampas. Si ves una carta en su manga, no digas nada: el café lo pone "
      "ella.";
  stage.Type("FLD_About", about);
  Choose("TGL_Interest", 1);
  Choose("BTN_Favourite", 0);
  stage.Shot("games");
  Choose("BTN_ChooseGame", 0);
  Choose("DRP_Day", 31);
  Choose("DRP_Month", 4);
  Choose("DRP_Year", 11);
  stage.Click("DRP_Country");
  stage.Run(1_s);
  stage.Drag("DRP_Country_4", {400, 20});
  stage.Run(1_s);
  stage.Shot("further countries");
  EXPECT_FALSE(stage.Find("DRP_Country_0"));
  stage.Press(Qt::Key_Escape);
  Choose("DRP_Country", 1);
  stage.Run(1_s);
  Choose("DRP_Province", 1);
  stage.Run(1_s);
  Choose("DRP_City", 1);
  stage.Shot("filled");
  GoTo("BTN_SaveProfile");
  stage.Shot("saved");
  GoTo("BTN_Success");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene));
  const auto told = Profiles().Read(Account());
  const std::chrono::year_month_day born{
      std::chrono::sys_days(std::chrono::days(told.birth_date().seconds() / (24 * 60 * 60)))};
  EXPECT_EQ(unsigned(born.month()), 4u);
  EXPECT_EQ(unsigned(born.day()), 30u) << "there is no 31 April";
  EXPECT_FALSE(told.city().empty());
  EXPECT_EQ(told.games_id_size(), 1);
  ShowOwn();
  stage.Shot("told");
  EXPECT_TRUE(stage.Shows("Ana María"));
  EXPECT_TRUE(stage.Shows(about));

  // … and takes back what is nobody's business.
  GoTo("BTN_Edit");
  stage.Run(2_s);
  Choose("DRP_Month", 0);
  Choose("DRP_Year", 9);
  GoTo("BTN_SaveProfile");
  stage.Shot("half a birthday");
  EXPECT_TRUE(Profiles().Read(Account()).has_birth_date()) << "nothing is saved yet";
  Choose("DRP_Year", 0);
  stage.Shot("no birthday");
  GoTo("BTN_SaveProfile");
  GoTo("BTN_Success");
  EXPECT_FALSE(Profiles().Read(Account()).has_birth_date());
  ShowOwn();
  GoTo("BTN_Edit");
  stage.Run(2_s);
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene)) << "there is nothing to lose";
}

TEST_F(ProfileScreens, WhatTheFormDoesNotOfferStaysAsItWas) {
  Arrive();
  api::SaveProfileRequest stored;
  stored.set_description("%DESCRIPCIONBANEADA%");
  stored.set_country_id("ES");
  stored.set_province_id(77);  // no longer in the list
  stored.set_city_id(78);
  stored.mutable_birth_date()->set_seconds(-5'000'000'000);                     // older than the list
  for (const int game : {5, 7, 9, 12, 45, 28, 999}) stored.add_games_id(game);  // the form has five places
  stored.add_searching("SEARCHING_TREASURE");
  Profiles().Save(Account(), stored);
  Edit();
  stage.Shot("removed");
  GoTo("BTN_SaveProfile");
  GoTo("BTN_Success");
  const auto kept = Profiles().Read(Account());
  EXPECT_EQ(kept.description(), stored.description());
  EXPECT_EQ(kept.birth_date().seconds(), stored.birth_date().seconds());
  EXPECT_EQ(kept.province_id(), 77u);
  EXPECT_EQ(kept.city_id(), 78);
  EXPECT_THAT(kept.games_id(), testing::UnorderedElementsAreArray(stored.games_id()));
  EXPECT_EQ(kept.searching_size(), 1);

  stored.set_description(std::string(300, 'a') + ".");
  Profiles().Save(Account(), stored);
  Edit();
  GoTo("BTN_SaveProfile");
  GoTo("BTN_Success");
  EXPECT_EQ(Profiles().Read(Account()).description(), stored.description());
}

TEST_F(ProfileScreens, NothingIsLostOnABadLine) {
  Arrive("de");
  ShowOwn();
  stage.Portal().Switches().Fail(rpc::Profile::Get::Path, engine::Status::Unavailable, 99);
  GoTo("BTN_Edit");
  stage.Run(9_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene)) << "an empty form would wipe the profile";
  Show("pili");
  stage.Run(2_s);
  const auto* sheet = stage.Scenes().FindComponent<social::UserSheetController>();
  ASSERT_TRUE(sheet);
  EXPECT_FALSE(sheet->property("isRead").toBool()) << "nobody knows how many chips she has";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.Portal().Switches().Fail(rpc::Profile::Get::Path, engine::Status::Unavailable, 0);

  Edit();
  stage.Type("FLD_About", "Bingo!");
  stage.Portal().Switches().Fail(rpc::Profile::SaveProfile::Path, engine::Status::Unavailable, 99);
  GoTo("BTN_SaveProfile");
  stage.Run(9_s);
  stage.Shot("not-saved");
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::EditProfileScene));
  GoTo("BTN_ClosePopup");
  stage.Shot("leave");
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::EditProfileScene));
  GoTo("BTN_ClosePopup");
  GoTo("BTN_Decline");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene));
}

TEST_F(ProfileScreens, APhotoBecomesThePlayersPicture) {
  Arrive();
  const QTemporaryDir device;
  const auto photo = [&](const char* name, QSize size) {
    QImage picture(size, QImage::Format_RGB32);
    picture.fill(QColor(0x27, 0xB8, 0x72));
    const QString path = device.filePath(QString::fromLatin1(name));
    picture.save(path);
    return path.toStdString();
  };
  auto& picker = stage.Get<engine::PlayPhotoPicker>();
  const auto add = [&](const std::string& path) {
    if (!path.empty()) picker.ChooseNext(path);
    GoTo("BTN_AddPhoto");
    stage.Run(1_s);
  };
  auto& albums = stage.Portal().Get<localportal::Albums>();
  const std::string before = stage.Get<profile::UserSessionData>().UserAvatar;
  const auto listedFace = [&] {
    const auto find = [&] { return stage.Get<friends::KnownPeople>().Find(std::to_string(Me())); };
    stage.RunUntil([&] { return !find().Username.empty(); });
    return find().PictureUrl;
  };
  EXPECT_EQ(listedFace(), before);
  ShowOwn();
  add("");  // and the player turns back
  EXPECT_TRUE(picker.WasAsked("Pick"));
  add(photo("narrow.png", {299, 1000}));
  stage.Shot("too-small");
  EXPECT_TRUE(albums.Read(Me(), 1).empty());

  stage.Portal().Switches().LoseAnswer(rpc::Images::UploadPhotoToAlbum::Path);
  add(photo("first.png", {300, 300}));
  stage.Run(3_s);
  add(photo("second.png", {1200, 900}));
  ASSERT_EQ(albums.Read(Me(), 1).size(), 2u);
  stage.Shot("album");
  const auto answer = [&](int photo, const char* button) {
    Choose("BTN_Photo", photo);
    stage.Run(1_s);
    GoTo(button);
    stage.Run(2_s);
  };
  answer(1, "BTN_Success");
  stage.Shot("chosen");
  EXPECT_EQ(albums.Chosen(Me()), int64_t(albums.Read(Me(), 1)[1].id()));
  EXPECT_NE(stage.Get<profile::UserSessionData>().UserAvatar, before) << "others see it, too";
  EXPECT_NE(listedFace(), before) << "also in lists";

  answer(1, "BTN_Decline");
  ASSERT_EQ(albums.Read(Me(), 1).size(), 1u);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().UserAvatar, before) << "it was the player's picture";
  answer(0, "BTN_Decline");
  stage.Shot("no album");
  EXPECT_TRUE(albums.Read(Me(), 1).empty());
  for (const char* name : {"first.png", "second.png"}) add(device.filePath(QString::fromLatin1(name)).toStdString());

  GoTo("BTN_Edit");
  stage.Run(2_s);
  picker.ChooseNext(photo("third.png", {400, 400}));
  GoTo("BTN_ChangeFace");
  stage.Run(2_s);
  stage.Shot("new-face");
  EXPECT_EQ(albums.Chosen(Me()), int64_t(albums.Read(Me(), 1)[2].id()));

  stage.Portal().Switches().Delay(rpc::Images::UploadPhotoToAlbum::Path, 5);
  picker.ChooseNext(photo("fourth.png", {400, 400}));
  GoTo("BTN_ChangeFace");
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::EditProfileScene));
  stage.Run(7_s);
  ASSERT_EQ(albums.Read(Me(), 1).size(), 4u);
  EXPECT_EQ(albums.Chosen(Me()), int64_t(albums.Read(Me(), 1)[3].id())) << "whoever has closed the form means it, too";
}

TEST_F(ProfileScreens, SomebodyElseIsBefriendedMutedAndReported) {
  Arrive("de");
  Show("marco");
  stage.Shot("sheet");
  GoTo("BTN_AddFriend");
  EXPECT_EQ(Graph().AskedBy(Me()).size(), 1u);
  GoTo("BTN_Mute");
  stage.Shot("mute?");
  EXPECT_FALSE(Graph().HasBlocked(Me(), Id("marco"))) << "his letters would go, too";
  GoTo("BTN_Decline");
  EXPECT_TRUE(Graph().HasBlocked(Me(), Id("marco")));
  GoTo("BTN_ShowProfile");
  stage.Run(1_s);
  stage.Shot("profile");
  Choose("BTN_Photo", 0);
  stage.Run(1_s);
  stage.Shot("album");
  Choose("BTN_Photo", 0);
  EXPECT_FALSE(stage.Find("BTN_AddPhoto")) << "it is not the player's album";
  GoTo("BTN_Report");
  GoTo("BTN_Reason");
  stage.Shot("report");
  GoTo("BTN_SendReport");
  stage.Shot("reported");
  GoTo("BTN_Ok");
  EXPECT_FALSE(stage.IsOpen("UserReportScene"));
  Show("marco");
  GoTo("BTN_Report");
  GoTo("BTN_Reason");
  GoTo("BTN_SendReport");
  EXPECT_TRUE(stage.Shows("Du hast diesen Spieler schon gemeldet. Wir kümmern uns darum."));
}

TEST_F(ProfileScreens, ALikeCanBeTakenBack) {
  Arrive();
  Show("pili");
  const int64_t before = Profiles().ReputationValue(Id("pili"));
  GoTo("BTN_Like");
  stage.Shot("liked");
  EXPECT_EQ(Profiles().ReputationValue(Id("pili")), before + 1);
  stage.Run(5_s);
  GoTo("BTN_Like");
  EXPECT_EQ(Profiles().ReputationValue(Id("pili")), before);
  stage.Portal().Switches().Fail(rpc::Profile::VoteReputation::Path, engine::Status::PermissionDenied, 1);
  GoTo("BTN_Like");
  EXPECT_EQ(Profiles().ReputationValue(Id("pili")), before);
}
