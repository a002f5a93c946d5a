#include "social/profile/own_photos.h"

#include "content/images_service.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "social/people/names.h"

namespace social {

using content::ImagesService;
using engine::Reply;

engine::Routine OwnPhotos::Upload(uint64_t album, std::string photo, bool isNewFace, Reply<engine::Nothing> done) {
  images_api::UploadPhotoToAlbumRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_album_id(album);
  request.set_photo(std::move(photo));
  const auto uploaded = co_await engine::Ask(&ImagesService::UploadImageToAlbum, request);
  if (uploaded && isNewFace && request.user_id() == Get<net::SessionService>().UserId()) {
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
  images_api::SetAvatarImageRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  request.set_image_id(photo);
  const auto chosen = co_await engine::Ask(&ImagesService::SetAvatarImage, request);
  Tell(chosen, "ALBUM_PICTURE_CHOSEN"_text, "ERROR_OTHER"_text);
  if (!chosen) co_return done.Fail(chosen);
  done.Succeed({});

  profile::api::GetProfileRequest who;
  who.set_user_id(request.user_id());
  Get<profile::ProfileService>().GetProfile(who, {});  // which brings the picture
}

}  // namespace social
