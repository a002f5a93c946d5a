#include "content/images_service.h"

#include <QtCore/QDebug>

#include "net/network.h"
#include "quillongames/api/images/images.rpc.h"

namespace content {
namespace {

template <class Method>
void Send(engine::Owner& owner, const char* failure, const typename Method::Request& request,
          engine::Reply<typename Method::Response> reply, net::Retry tries) {
  engine::App::Current().Get<net::Network>().Call<Method>(
      request, net::Metadata::Session(),
      {&owner,
       [failure, reply](const engine::Result<typename Method::Response>& answer) {
         if (!answer) qWarning("%s%s", failure, answer.Error.c_str());
         reply(answer);
       }},
      {.Tries = tries});
}

}  // namespace

void ImagesService::GetAlbum(const images::GetAlbumContentRequest& request,
                             engine::Reply<images::GetAlbumContentResponse> reply) {
  Send<rpc::Images::GetAlbumContent>(*this, "Error GetAlbum: ", request, reply, net::Retry::WithPause());
}
void ImagesService::SetAvatarImage(const images::SetAvatarImageRequest& request,
                                   engine::Reply<images::SetAvatarImageResponse> reply) {
  Send<rpc::Images::SetAvatarImage>(*this, "Error Set Avatar: ", request, reply, net::Retry::WithPause());
}
void ImagesService::UploadImageToAlbum(const images::UploadPhotoToAlbumRequest& request,
                                       engine::Reply<images::UploadPhotoToAlbumResponse> reply) {
  Send<rpc::Images::UploadPhotoToAlbum>(*this, "Error Images service: ", request, reply,
                                        {net::Retry::AtOnce().Pauses, /*AfterAnyFailure=*/true});
}
void ImagesService::DeletePhoto(const images::DeletePhotoRequest& request,
                                engine::Reply<images::DeletePhotoResponse> reply) {
  Send<rpc::Images::DeletePhoto>(*this, "Error Images service deleting photo: ", request, reply,
                                 net::Retry::WithPause());
}

}  // namespace content
