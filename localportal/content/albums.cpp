#include "localportal/content/albums.h"

#include <QtCore/QBuffer>
#include <QtGui/QImage>
#include <QtGui/QImageReader>
#include <QtGui/QPainter>

#include "localportal/http.h"
#include "localportal/people/residents.h"
#include "quillongames/api/images/images.rpc.h"

namespace localportal {

using namespace quillongames::api::images;
using engine::Status;

namespace {

constexpr const char* PhotosPath = "/photos/";

// Residents who like company show where they have been.
constexpr double LikesCompany = 0.8;
constexpr std::array PhotoPlaces = {"mountain", "party", "beach", "city", "dog"};
struct Snapshot {
  uint64_t Album;
  int64_t DaysAgo;
};
constexpr std::array Snapshots = {Snapshot{1, 24}, Snapshot{1, 51}, Snapshot{2, 133}, Snapshot{2, 134},
                                  Snapshot{3, 11}};

constexpr size_t LargestUpload = 20'000'000;               // bytes, as a camera makes them
constexpr int LargestSide = 1280, LargestSource = 12'000;  // points
constexpr int64_t MostPhotos = 200;                        // of one player

std::string Jpeg(const QImage& photo) {
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  photo.save(&buffer, "JPEG", 88);
  return bytes.toStdString();
}

// A photo as it is kept: whoever looks at it has not to read a large one each time. Empty if it is no picture.
std::string Shrunk(const std::string& photo) {
  QByteArray bytes = QByteArray::fromStdString(photo);
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::ReadOnly);
  QImageReader reader(&buffer);
  reader.setAutoTransform(true);
  const QSize size = reader.size();
  if (std::max(size.width(), size.height()) > LargestSource) return {};
  const bool isLarge = std::max(size.width(), size.height()) > LargestSide;
  if (isLarge) reader.setScaledSize(size.scaled(LargestSide, LargestSide, Qt::KeepAspectRatio));
  const QImage image = reader.read();
  return image.isNull() ? std::string() : isLarge ? Jpeg(image) : photo;
}

// The place, and whoever holds the camera in front of it.
std::string Selfie(const std::string& place, const Resident& who) {
  QImage photo(QStringLiteral(":/people/photo-%1.png").arg(QString::fromStdString(place)));
  photo = photo.convertToFormat(QImage::Format_RGB32);
  if (place != "dog") {
    const double size = photo.width() * 0.6;
    QPainter painter(&photo);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(photo.width() * 0.36, photo.height() * 0.74);
    painter.rotate(double(who.Id % 5) * 4 - 8);
    painter.drawImage(QRectF(-size / 2, -size / 2, size, size),
                      QImage(QStringLiteral(":/people/%1.png").arg(QString::fromStdString(who.Key))));
  }
  return Jpeg(photo);
}

}  // namespace

Albums::Albums(Portal& portal)
    : m_portal(portal), m_database(portal.Get<Database>()), m_address(portal.Get<Http>().Address() + PhotosPath) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS photos (id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER, album INTEGER, "
      "uploaded INTEGER, is_avatar INTEGER DEFAULT 0, bytes TEXT)");
  m_database.Run("CREATE INDEX IF NOT EXISTS photos_of_owner ON photos (owner, album)");
}

std::vector<Image> Albums::Read(int64_t owner, uint64_t album) {
  const auto* resident = m_portal.Get<Residents>().Find(owner);
  if (resident && resident->Has.Friendly >= LikesCompany &&
      m_database.Ask("SELECT 1 FROM photos WHERE owner = ? LIMIT 1", {owner}).empty())
    TakePhotos(*resident);
  std::vector<Image> images;
  for (const auto& row :
       m_database.Ask("SELECT id, owner, uploaded, is_avatar FROM photos WHERE owner = ? AND album = ? ORDER BY id",
                      {owner, int64_t(album)}))
    images.push_back(Describe(row));
  return images;
}

void Albums::TakePhotos(const Resident& who) {
  m_database.Together([&] {
    for (size_t i = 0; i < Snapshots.size(); ++i) {
      const char* place = PhotoPlaces[(i + size_t(who.Id)) % PhotoPlaces.size()];
      const auto photo = Add(who.Id, Snapshots[i].Album, Selfie(place, who),
                             Database::Now() - Snapshots[i].DaysAgo * 24 * 60 * 60 - who.Id * 5000);
      if (i == 0) Choose(who.Id, int64_t(photo.id()));
    }
  });
}

Image Albums::Add(int64_t owner, uint64_t album, const std::string& photo, int64_t when) {
  m_database.Run("INSERT INTO photos (owner, album, uploaded, bytes) VALUES (?, ?, ?, ?)",
                 {owner, int64_t(album), when, photo});
  return Describe(
      m_database.Ask("SELECT id, owner, uploaded, is_avatar FROM photos WHERE id = ?", {m_database.LastId()})[0]);
}

bool Albums::Choose(int64_t owner, int64_t photo) {
  if (m_database.Ask("SELECT 1 FROM photos WHERE id = ? AND owner = ?", {photo, owner}).empty()) return false;
  return m_database.Run("UPDATE photos SET is_avatar = (id = ?) WHERE owner = ?", {photo, owner}) > 0;
}

void Albums::ChooseNone(int64_t owner) { m_database.Run("UPDATE photos SET is_avatar = 0 WHERE owner = ?", {owner}); }

bool Albums::Delete(int64_t owner, int64_t photo) {
  return m_database.Run("DELETE FROM photos WHERE id = ? AND owner = ?", {photo, owner}) > 0;
}

int64_t Albums::Chosen(int64_t owner) {
  const auto rows = m_database.Ask("SELECT id FROM photos WHERE owner = ? AND is_avatar", {owner});
  return rows.empty() ? 0 : rows[0].Int(0);
}

int64_t Albums::CountOf(int64_t owner) {
  return m_database.Ask("SELECT COUNT(*) FROM photos WHERE owner = ?", {owner}).at(0).Int(0);
}

std::string Albums::Bytes(int64_t photo) {
  const auto rows = m_database.Ask("SELECT bytes FROM photos WHERE id = ?", {photo});
  return rows.empty() ? std::string() : rows[0].Text(0);
}

Image Albums::Describe(const Database::Row& row) const {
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

namespace {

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
    for (auto& photo : portal.Get<Albums>().Read(std::atoll(request.user_id().c_str()), request.album_id()))
      *response.add_images() = std::move(photo);
    return response;
  });
  portal.Takes<rpc::Images::UploadPhotoToAlbum>(LargestUpload);
  portal.OnPrepared<rpc::Images::UploadPhotoToAlbum>(
      [&portal](const Caller& who, const UploadPhotoToAlbumRequest& request) {
        if (!portal.Get<Accounts>().Of(who)) return Portal::Work();
        return Portal::Work([photo = request.photo()] { return Shrunk(photo); });
      },
      [&portal](const Caller& caller, const UploadPhotoToAlbumRequest& request,
                const std::string& photo) -> Answer<UploadPhotoToAlbumResponse> {
        const auto who = portal.Get<Accounts>().Of(caller);
        if (!who) return Refusal{Status::Unauthenticated, "sign in first"};
        if (request.user_id() != who->IdText()) return Refusal{Status::PermissionDenied, "not your album"};
        if (photo.empty()) return Refusal{Status::InvalidArgument, "it is no picture"};
        if (portal.Get<Albums>().CountOf(who->Id) >= MostPhotos)
          return Refusal{Status::ResourceExhausted, "the albums are full"};
        UploadPhotoToAlbumResponse response;
        *response.mutable_photo() = portal.Get<Albums>().Add(who->Id, request.album_id(), photo);
        return response;
      });
  OnOwnAlbum<rpc::Images::SetAvatarImage>(
      portal, [&portal](int64_t who, const SetAvatarImageRequest& request) -> Answer<SetAvatarImageResponse> {
        if (!portal.Get<Albums>().Choose(who, int64_t(request.image_id())))
          return Refusal{Status::NotFound, "no such photo"};
        return SetAvatarImageResponse();
      });
  OnOwnAlbum<rpc::Images::DeletePhoto>(
      portal, [&portal](int64_t who, const DeletePhotoRequest& request) -> Answer<DeletePhotoResponse> {
        if (!portal.Get<Albums>().Delete(who, int64_t(request.image_id())))
          return Refusal{Status::NotFound, "no such photo"};
        return DeletePhotoResponse();
      });
  portal.Get<Http>().On(PhotosPath, [&portal](const HttpRequest& request) {
    const std::string bytes =
        portal.Get<Albums>().Bytes(std::atoll(request.Path.c_str() + std::string(PhotosPath).size()));
    return HttpAnswer{.Status = bytes.empty() ? 404 : 200, .Body = bytes, .Type = "image/jpeg"};
  });
});

}  // namespace
}  // namespace localportal
