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

engine::Routine OwnPhotos::SetFace(uint64_t photo, Reply<engine::Nothing> done) {
  ++m_wishes;
  images_api::SetAvatarImageRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_image_id(photo);
  const auto chosen = co_await engine::Ask(&ImagesService::SetAvatarImage, request);
  Tell(chosen, "ALBUM_PICTURE_CHOSEN"_text, "ERROR_OTHER"_text);
  if (!chosen) co_return done.Fail(chosen);
  done.Succeed({});
  ReadFace();
}

void OwnPhotos::ReadFace() {
  profile::api::GetProfileRequest who;
  who.set_user_id(Get<net::SessionService>().UserId());
  Get<profile::ProfileService>().GetProfile(who, {});  // which brings the picture
}

}  // namespace social
