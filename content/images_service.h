#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/images/images.pb.h"

namespace content {

namespace images = quillongames::api::images;

using OnAlbumContent = engine::Result<images::GetAlbumContentResponse>;
using OnSetMainImage = engine::Result<images::SetAvatarImageResponse>;
using OnImageUploaded = engine::Result<images::UploadPhotoToAlbumResponse>;
using OnPhotoDeleted = engine::Result<images::DeletePhotoResponse>;

// The players' photo albums on the backend.
class ImagesService : public engine::Service {
 public:
  void GetAlbum(const images::GetAlbumContentRequest& request, engine::Reply<images::GetAlbumContentResponse> reply);
  void SetAvatarImage(const images::SetAvatarImageRequest& request,
                      engine::Reply<images::SetAvatarImageResponse> reply);
  // The whole encoded picture. Tried again after any failure.
  void UploadImageToAlbum(const images::UploadPhotoToAlbumRequest& request,
                          engine::Reply<images::UploadPhotoToAlbumResponse> reply);
  void DeletePhoto(const images::DeletePhotoRequest& request, engine::Reply<images::DeletePhotoResponse> reply);
};

}  // namespace content
