// The portal does what the player wishes, and the line breaks before they hear of it.
#include <gmock/gmock.h>

#include <QtCore/QBuffer>
#include <QtGui/QImage>

#include "localportal/content/albums.h"
#include "localportal/social/letters.h"
#include "quillongames/api/images/images.rpc.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "quillongames/api/social/blockade/blockade.rpc.h"
#include "quillongames/api/social/friends/friends.rpc.h"
#include "social/friends/friendship_answers.h"
#include "social/messages/letter_drafts.h"
#include "social/people/among_people.h"
#include "social/profile/own_photos.h"
#include "social/profile/profile_director.h"
#include "social/profile/user_sheet_controller.h"
#include "tables/chat/blocked_users.h"

using namespace stage::literals;
using testing::ElementsAre, testing::StartsWith;

namespace {

constexpr const char* Unclear = "- Sin conexión: aún no sabemos si ha salido bien.";

std::string Photo(Qt::GlobalColor colour) {
  QByteArray photo;
  QBuffer file(&photo);
  file.open(QIODevice::WriteOnly);
  QImage picture(300, 300, QImage::Format_RGB32);
  picture.fill(colour);
  picture.save(&file, "JPEG");
  return photo.toStdString();
}

struct LostAnswers : social::AmongPeople {
  struct Toasts : shell::IToasts {
    void ShowToast(const std::string& text, bool isGood) override { Shown.push_back((isGood ? "+ " : "- ") + text); }
    std::vector<std::string> Shown;
  };
  void AtRestart() override {
    m_toasts = static_cast<Toasts*>(&stage.App().Put<shell::IToasts>(std::make_unique<Toasts>()));
  }
  std::vector<std::string> TakeToasts() { return std::exchange(m_toasts->Shown, {}); }

 private:
  Toasts* m_toasts = nullptr;
};

}  // namespace

TEST_F(LostAnswers, AreNoFailuresAndTheWishCountsOnce) {
  Arrive();
  Graph().Ask(Id("carmen"), Me());
  Befriend("marco");
  stage.Run(1_s);
  const auto id = [&](const char* resident) { return std::to_string(Id(resident)); };
  const auto letters = [&] {
    using namespace quillongames::api::messaging;
    const auto me = *stage.Portal().Get<localportal::Accounts>().Find(Me());
    return stage.Portal().Get<localportal::Letters>().Of(me, MESSAGES_BOX_OUT, MESSAGE_STATUS_ALL, 1).size();
  };
  const struct {
    const char* Call;
    std::function<void()> Press;
    std::function<size_t()> Done;
  } wishes[] = {
      {rpc::SocialFriends::RequestFriendship::Path, [&] { social::AskForFriendship("Pili", id("pili")); },
       [&] { return Graph().AskedBy(Me()).size(); }},
      {rpc::SocialFriends::AcceptFriendship::Path, [&] { social::AcceptFriendship(id("carmen")); },
       [&] { return size_t(Graph().AreFriends(Me(), Id("carmen"))); }},
      {rpc::Messaging::SendMessage::Path,
       [&] { stage.Get<social::LetterDrafts>().Send(id("pili"), QStringLiteral("¿Jugamos?"), {}); }, letters},
      {rpc::Images::UploadPhotoToAlbum::Path,
       [&] { stage.Get<social::OwnPhotos>().Upload(1, Photo(Qt::green), false, {}); },
       [&] { return stage.Portal().Get<localportal::Albums>().Read(Me(), 1).size(); }},
  };
  for (const auto& wish : wishes) {
    SCOPED_TRACE(wish.Call);
    stage.Portal().Switches().LoseAnswer(wish.Call, 5);
    wish.Press();
    stage.Run(10_s);
    EXPECT_THAT(TakeToasts(), ElementsAre(Unclear));
    wish.Press();
    stage.Run(1_s);
    EXPECT_THAT(TakeToasts(), ElementsAre(StartsWith("+ ")));
    EXPECT_EQ(wish.Done(), 1u);
  }
}

// However long an older wish is on its way.
TEST_F(LostAnswers, TheFaceThatWasChosenLastHolds) {
  Arrive();
  auto& photos = stage.Get<social::OwnPhotos>();
  auto& albums = stage.Portal().Get<localportal::Albums>();
  auto& line = stage.Portal().Switches();
  for (const auto colour : {Qt::green, Qt::red}) photos.Upload(1, Photo(colour), false, {});
  stage.Run(2_s);
  ASSERT_EQ(albums.Read(Me(), 1).size(), 2u);
  const uint64_t first = albums.Read(Me(), 1)[0].id(), second = albums.Read(Me(), 1)[1].id();
  TakeToasts();
  line.Fail(rpc::Images::SetAvatarImage::Path, engine::Status::Unavailable, 99);
  photos.SetFace(first, {});
  stage.Run(2_s);
  photos.SetFace(second, {});
  stage.Run(0.2_s);
  line.Clear();
  stage.Run(9_s);
  EXPECT_EQ(albums.Chosen(Me()), int64_t(second));
  EXPECT_THAT(TakeToasts(), ElementsAre(StartsWith("+ "))) << "nobody asks for the first any more";

  line.Delay(rpc::Images::UploadPhotoToAlbum::Path, 5);
  photos.Upload(1, Photo(Qt::blue), true, {});
  photos.SetFace(first, {});
  stage.Run(9_s);
  EXPECT_EQ(albums.Read(Me(), 1).size(), 3u);
  EXPECT_EQ(albums.Chosen(Me()), int64_t(first)) << "while the new one was on its way";
}

TEST_F(LostAnswers, AreLookedForOnceTheLineIsBack) {
  Arrive();
  const std::string pili = std::to_string(Id("pili"));
  stage.Get<portal::IProfileDirector>().ShowUser(pili, People().Named("pili").Username);
  stage.Run(2_s);
  auto& line = stage.Portal().Switches();
  const auto lose = [&](const char* call, std::initializer_list<const char*> buttons) {
    line.LoseAnswer(call, 5);
    for (const char* button : buttons) GoTo(button);
    stage.Run(9_s);
    EXPECT_THAT(TakeToasts(), ElementsAre(Unclear));
  };
  const auto& sheet = *stage.Scenes().FindComponent<social::UserSheetController>();
  const auto& muted = stage.Get<tables::BlockedUsers>();
  lose(rpc::Profile::VoteReputation::Path, {"BTN_Like"});
  lose(rpc::SocialBlockade::Block::Path, {"BTN_Mute", "BTN_Decline"});
  EXPECT_FALSE(sheet.property("hasVoted").toBool() || sheet.property("isMuted").toBool() || muted.Has(pili));
  stage.Portal().Stop();
  stage.Run(2_s);
  stage.Portal().Start();
  stage.Run(10_s);
  EXPECT_TRUE(sheet.property("hasVoted").toBool() && sheet.property("isMuted").toBool() && muted.Has(pili));
}
