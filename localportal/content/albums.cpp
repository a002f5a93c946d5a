// Players' photo albums. The web server has the pictures under /photos.
#include <QtGui/QImage>

#include "engine/loop.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "quillongames/api/images/images.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::images;
using engine::Status;

constexpr const char* Path = "/photos/";

class Albums {
 public:
  explicit Albums(Portal& portal) : m_database(portal.Get<Database>()), m_address(portal.Get<Http>().Address() + Path) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS photos (id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER, album INTEGER, "
        "uploaded INTEGER, is_avatar INTEGER DEFAULT 0, bytes TEXT)");
  }

  void Read(const std::string& owner, uint64_t album, GetAlbumContentResponse& response) {
    const auto rows =
        m_database.Ask("SELECT id, owner, uploaded, is_avatar FROM photos WHERE owner = ? AND album = ? ORDER BY id",
                       {int64_t(std::atoll(owner.c_str())), int64_t(album)});
    for (const auto& row : rows) *response.add_images() = Describe(row);
  }

  Image Add(int64_t owner, uint64_t album, const std::string& photo) {
    const auto now = std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch());
    m_database.Run("INSERT INTO photos (owner, album, uploaded, bytes) VALUES (?, ?, ?, ?)",
                   {owner, int64_t(album), int64_t(now.count()), photo});
    return Describe(
        m_database.Ask("SELECT id, owner, uploaded, is_avatar FROM photos WHERE id = ?", {m_database.LastId()})[0]);
  }

  bool Choose(int64_t owner, uint64_t photo) {
    m_database.Run("UPDATE photos SET is_avatar = (id = ?) WHERE owner = ?", {int64_t(photo), owner});
    return !m_database.Ask("SELECT 1 FROM photos WHERE id = ? AND owner = ?", {int64_t(photo), owner}).empty();
  }
  bool Delete(int64_t owner, uint64_t photo) {
    return m_database.Run("DELETE FROM photos WHERE id = ? AND owner = ?", {int64_t(photo), owner}) > 0;
  }

  std::string Bytes(int64_t photo) {
    const auto rows = m_database.Ask("SELECT bytes FROM photos WHERE id = ?", {photo});
    return rows.empty() ? std::string() : rows[0].Text(0);
  }

 private:
  Image Describe(const Database::Row& row) const {
    Image image;
    image.set_id(uint64_t(row.Int(0)));
    image.set_owner(uint64_t(row.Int(1)));
    image.set_uploaded_at(row.Int(2));
    image.set_image_type(row.Int(3) ? "avatar" : "photo");
    image.set_state("accepted");
    image.set_thumbnail(m_address + std::to_string(row.Int(0)) + "/{size}");
    image.set_source(m_address + std::to_string(row.Int(0)));
    return image;
  }

  Database& m_database;
  const std::string m_address;
};

// Answers a call about one's own photos.
template <class Method>
void OnOwnAlbum(Portal& portal,
                std::function<Answer<typename Method::Response>(int64_t, const typename Method::Request&)> act) {
  OnSignedIn<Method>(portal, [act](const Account& who, const typename Method::Request& request) {
    return request.user_id() == who.IdText() ? act(who.Id, request)
                                             : Refusal{Status::PermissionDenied, "not your album"};
  });
}

const Serves albums([](Portal& portal) {
  OnSignedIn<rpc::Images::GetAlbumContent>(portal, [&portal](const Account&, const GetAlbumContentRequest& request) {
    GetAlbumContentResponse response;
    portal.Get<Albums>().Read(request.user_id(), request.album_id(), response);
    return response;
  });
  OnOwnAlbum<rpc::Images::UploadPhotoToAlbum>(
      portal, [&portal](int64_t who, const UploadPhotoToAlbumRequest& request) -> Answer<UploadPhotoToAlbumResponse> {
        if (QImage::fromData(QByteArray::fromStdString(request.photo())).isNull())
          return Refusal{Status::InvalidArgument, "it is no picture"};
        UploadPhotoToAlbumResponse response;
        *response.mutable_photo() = portal.Get<Albums>().Add(who, request.album_id(), request.photo());
        return response;
      });
  OnOwnAlbum<rpc::Images::SetAvatarImage>(
      portal, [&portal](int64_t who, const SetAvatarImageRequest& request) -> Answer<SetAvatarImageResponse> {
        if (!portal.Get<Albums>().Choose(who, request.image_id())) return Refusal{Status::NotFound, "no such photo"};
        return SetAvatarImageResponse();
      });
  OnOwnAlbum<rpc::Images::DeletePhoto>(
      portal, [&portal](int64_t who, const DeletePhotoRequest& request) -> Answer<DeletePhotoResponse> {
        if (!portal.Get<Albums>().Delete(who, request.image_id())) return Refusal{Status::NotFound, "no such photo"};
        return DeletePhotoResponse();
      });
  portal.Get<Http>().On(Path, [&portal](const HttpRequest& request) {
    const std::string bytes = portal.Get<Albums>().Bytes(std::atoll(request.Path.c_str() + std::string(Path).size()));
    return HttpAnswer{.Status = bytes.empty() ? 404 : 200, .Body = bytes, .Type = "image/jpeg"};
  });
});

}  // namespace
}  // namespace localportal
