#include "content/images_service.h"

#include "net/send.h"
#include "quillongames/api/images/images.rpc.h"

namespace content {

using net::Metadata, net::Retry, net::Send;

void ImagesService::GetAlbum(const images::GetAlbumContentRequest& request,
                             engine::Reply<images::GetAlbumContentResponse> reply) {
  Send<rpc::Images::GetAlbumContent>(this, "Error GetAlbum: ", request, Metadata::Session(), reply,
                                     {.Tries = Retry::WithPause()});
}
void ImagesService::SetAvatarImage(const images::SetAvatarImageRequest& request,
                                   engine::Reply<images::SetAvatarImageResponse> reply) {
  Send<rpc::Images::SetAvatarImage>(this, "Error Set Avatar: ", request, Metadata::Session(), reply,
                                    net::ByHand("own picture"));
}
void ImagesService::UploadImageToAlbum(const images::UploadPhotoToAlbumRequest& request,
                                       engine::Reply<images::UploadPhotoToAlbumResponse> reply) {
  const size_t photo = std::hash<std::string>()(request.photo());
  auto options = net::ByHand("photo " + std::to_string(photo) + " for album " + std::to_string(request.album_id()));
  options.Tries.AfterAnyFailure = true;
  Send<rpc::Images::UploadPhotoToAlbum>(this, "Error Images service: ", request, Metadata::Session(), reply, options);
}
void ImagesService::DeletePhoto(const images::DeletePhotoRequest& request,
                                engine::Reply<images::DeletePhotoResponse> reply) {
  Send<rpc::Images::DeletePhoto>(this, "Error Images service deleting photo: ", request, Metadata::Session(), reply,
                                 net::ByHand("photo " + std::to_string(request.image_id())));
}

}  // namespace content
