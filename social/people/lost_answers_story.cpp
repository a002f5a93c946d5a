// The portal does what the player wishes, and the line breaks before they hear of it.
#include <gmock/gmock.h>

#include <QtCore/QBuffer>
#include <QtGui/QImage>

#include "localportal/content/albums.h"
#include "localportal/social/letters.h"
#include "quillongames/api/images/images.rpc.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "quillongames/api/social/friends/friends.rpc.h"
#include "social/friends/friendship_answers.h"
#include "social/messages/letter_drafts.h"
#include "social/people/among_people.h"
#include "social/profile/own_photos.h"

using namespace stage::literals;
using testing::ElementsAre, testing::StartsWith;

namespace {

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
  QByteArray photo;
  QBuffer file(&photo);
  file.open(QIODevice::WriteOnly);
  QImage(300, 300, QImage::Format_RGB32).save(&file, "JPEG");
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
       [&] { stage.Get<social::OwnPhotos>().Upload(1, photo.toStdString(), false, {}); },
       [&] { return stage.Portal().Get<localportal::Albums>().Read(Me(), 1).size(); }},
  };
  for (const auto& wish : wishes) {
    SCOPED_TRACE(wish.Call);
    stage.Portal().Switches().LoseAnswer(wish.Call, 5);
    wish.Press();
    stage.Run(10_s);
    EXPECT_THAT(TakeToasts(), ElementsAre("- No hay conexión: aún no sabemos si ha funcionado."));
    wish.Press();
    stage.Run(1_s);
    EXPECT_THAT(TakeToasts(), ElementsAre(StartsWith("+ ")));
    EXPECT_EQ(wish.Done(), 1u);
  }
}
