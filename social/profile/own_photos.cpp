#include "social/profile/own_photos.h"

#include "content/images_service.h"
#include "core/event_bus.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "social/people/names.h"

namespace social {

using content::ImagesService;
using engine::Reply;

OwnPhotos::OwnPhotos() {
  Get<core::F7nBus>().On<friends::OnReconnectListener>(this, [this](const auto&) { ReadFace(); });
}

engine::Routine OwnPhotos::Upload(uint64_t album, std::string photo, bool isNewFace, Reply<engine::Nothing> done) {
  images_api::UploadPhotoToAlbumRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_album_id(album);
  request.set_photo(std::move(photo));
  const int wish = isNewFace ? ++m_wishes : 0;
  const auto uploaded = co_await engine::Ask(&ImagesService::UploadImageToAlbum, request);
  if (uploaded && isNewFace && wish == m_wishes && request.user_id() == Get<net::SessionService>().UserId()) {
    SetFace(uploaded.Data.photo().id(), std::move(done));
    co_return;
  }
  Tell(uploaded, "UPLOAD_PHOTO_COMPLETED"_text, "UPLOAD_PHOTO_FAIL"_text);
  if (uploaded)
    done.Succeed({});
  else
    done.Fail(uploaded);
}

void OwnPhotos::SetFace(uint64_t photo, Reply<engine::Nothing> done) {
  ++m_wishes;
  Change<images_api::SetAvatarImageRequest>(photo, &ImagesService::SetAvatarImage, "ALBUM_PICTURE_CHOSEN"_text,
                                            std::move(done));
}

void OwnPhotos::Delete(uint64_t photo, Reply<engine::Nothing> done) {
  Change<images_api::DeletePhotoRequest>(photo, &ImagesService::DeletePhoto, "ALBUM_PICTURE_DELETED"_text,
                                         std::move(done));
}

template <class Request>
engine::Routine OwnPhotos::Change(uint64_t photo, auto call, const char* told, Reply<engine::Nothing> done) {
  Request request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_image_id(photo);
  const auto answer = co_await engine::Ask(call, request);
  Tell(answer, told, "ERROR_OTHER"_text);
  if (!answer) co_return done.Fail(answer);
  done.Succeed({});
  ReadFace();
}

void OwnPhotos::ReadFace() {
  profile::api::GetProfileRequest who;
  who.set_user_id(Get<net::SessionService>().UserId());
  Get<profile::ProfileService>().GetProfile(who, {});  // which brings the picture
}

}  // namespace social
