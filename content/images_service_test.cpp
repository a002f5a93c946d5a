#include "content/images_service.h"

#include <gmock/gmock.h>

#include <QtCore/QBuffer>

#include "engine/web.h"
#include "quillongames/api/images/images.rpc.h"
#include "stage/sign_in.h"

using namespace content;
using namespace stage::literals;
using engine::Status;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct Photos : stage::Story, engine::Owner {
  Photos() : Me(stage::SignIn(stage).UserId) {
    QImage image(600, 400, QImage::Format_RGB32);
    image.fill(QColor("#FF7A6E"));
    QBuffer buffer(&Photo);
    image.save(&buffer, "JPG", 100);
  }
  ImagesService& Service() { return stage.Get<ImagesService>(); }

  template <class Response, class Ask>
  engine::Result<Response> Answer(Ask ask) {
    std::vector<engine::Result<Response>> answers;
    ask(engine::Reply<Response>(this, [&](const engine::Result<Response>& answer) { answers.push_back(answer); }));
    stage.RunUntil([&] { return !answers.empty(); });
    stage.Run(0.1_s);
    EXPECT_THAT(answers, SizeIs(1));
    return answers.at(0);
  }
  OnImageUploaded Upload(const std::string& photo) {
    images::UploadPhotoToAlbumRequest request;
    request.set_user_id(Me);
    request.set_album_id(1);
    request.set_photo(photo);
    return Answer<images::UploadPhotoToAlbumResponse>(
        [&](auto reply) { Service().UploadImageToAlbum(request, reply); });
  }
  auto Album() {
    images::GetAlbumContentRequest request;
    request.set_user_id(Me);
    request.set_album_id(1);
    return Answer<images::GetAlbumContentResponse>([&](auto reply) { Service().GetAlbum(request, reply); })
        .Data.images();
  }
  const std::string Me;
  QByteArray Photo;
};

}  // namespace

TEST_F(Photos, AreUploadedShownChosenAndDeleted) {
  stage.Portal().Switches().Fail(rpc::Images::UploadPhotoToAlbum::Path, Status::Internal, 2);
  const auto uploaded = Upload(Photo.toStdString());
  ASSERT_TRUE(uploaded) << uploaded.Error;
  EXPECT_THAT(stage.Portal().ArrivalsOf<rpc::Images::UploadPhotoToAlbum>(), SizeIs(3));
  ASSERT_THAT(Album(), SizeIs(1));

  std::string thumbnail = Album()[0].thumbnail();
  thumbnail.replace(thumbnail.find("{size}"), 6, "principal");
  const auto picture =
      Answer<engine::WebAnswer>([&](auto reply) { stage.Get<engine::Web>().Get(thumbnail, reply); }).Data.Body;
  EXPECT_EQ(picture, Photo.toStdString());

  images::SetAvatarImageRequest choice;
  choice.set_user_id(Me);
  choice.set_image_id(uploaded.Data.photo().id());
  EXPECT_TRUE(Answer<images::SetAvatarImageResponse>([&](auto reply) { Service().SetAvatarImage(choice, reply); }));
  EXPECT_EQ(Album()[0].image_type(), "avatar");

  images::DeletePhotoRequest removal;
  removal.set_user_id(Me);
  removal.set_image_id(uploaded.Data.photo().id());
  EXPECT_TRUE(Answer<images::DeletePhotoResponse>([&](auto reply) { Service().DeletePhoto(removal, reply); }));
  EXPECT_THAT(Album(), IsEmpty());
}

TEST_F(Photos, AnUploadIsGivenUpAfterFiveFailures) {
  const auto answer = Upload("no picture");
  EXPECT_EQ(answer.Code, Status::InvalidArgument) << "and says why";
  EXPECT_THAT(stage.Portal().ArrivalsOf<rpc::Images::UploadPhotoToAlbum>(), SizeIs(5));
}
