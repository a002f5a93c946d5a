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
                                    {.Tries = Retry::WithPause()});
}
void ImagesService::UploadImageToAlbum(const images::UploadPhotoToAlbumRequest& request,
                                       engine::Reply<images::UploadPhotoToAlbumResponse> reply) {
  Send<rpc::Images::UploadPhotoToAlbum>(this, "Error Images service: ", request, Metadata::Session(), reply,
                                        {.Tries = {Retry::AtOnce().Pauses, /*AfterAnyFailure=*/true}});
}
void ImagesService::DeletePhoto(const images::DeletePhotoRequest& request,
                                engine::Reply<images::DeletePhotoResponse> reply) {
  Send<rpc::Images::DeletePhoto>(this, "Error Images service deleting photo: ", request, Metadata::Session(), reply,
                                 {.Tries = Retry::WithPause()});
}

}  // namespace content
