#include "social/profile/album_controller.h"

#include <QtCore/QBuffer>
#include <QtGui/QImageReader>
#include <algorithm>

#include "content/images_service.h"
#include "engine/ask.h"
#include "engine/doors/photo_picker.h"
#include "net/session_service.h"
#include "shell/popup/question.h"
#include "shell/texts/dates.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "social/people/names.h"
#include "social/profile/own_photos.h"

namespace social {

using content::ImagesService;

namespace {

constexpr uint64_t FirstAlbum = 1;

bool IsMainPhoto(const images_api::Image& image) {
  return QString::fromStdString(image.image_type()).trimmed() == QStringLiteral("avatar");
}

// As JPEG; nothing if the file holds no picture that is large enough.
std::string PhotoIn(const std::string& path) {
  QImageReader file(QString::fromStdString(path));
  file.setAutoTransform(true);  // cameras only note which side is up, and the note gets lost below
  const QImage photo = file.read();
  if (std::min(photo.width(), photo.height()) < AlbumController::PHOTO_UPLOAD_MINIM_SIZE) return {};
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  photo.convertToFormat(QImage::Format_RGB32).save(&buffer, "JPEG", 100);
  return bytes.toStdString();
}

}  // namespace

void AlbumController::Awake() {
  OnSelect("BTN_Photo", m_touchable, [this](const Tile& tile) { Press(tile); });
  On("BTN_AllAlbums", [this] {
    m_album = 0;
    m_reading = Read();
  });
  On("BTN_AddPhoto", [this] { UploadPhoto(false); });
  On("BTN_ChangeFace", [this] { UploadPhoto(true); });
  // A photo may have arrived without an answer.
  Get<core::F7nBus>().On<friends::OnReconnectListener>(this, [this](const auto&) {
    if (m_isOwn) GetAlbum(m_album ? uint64_t(m_album) : FirstAlbum);
  });
}

void AlbumController::ShowUserAlbums(const std::string& userId, const std::string& userName) {
  m_userId = userId;
  m_isOwn = userId == Get<net::SessionService>().UserId();
  m_owner = QString::fromStdString(shell::PlayerName(userId, userName));
  m_album = 0;
  m_reading.Stop();
  m_reading = Read();
}

// Albums are numbered from 1; the first empty number ends them.
engine::Routine AlbumController::Read() {
  std::vector<UserAlbumModel> albums;
  images_api::GetAlbumContentRequest request;
  request.set_user_id(m_userId);
  for (uint64_t number = FirstAlbum;; ++number) {
    request.set_album_id(number);
    const auto answer = co_await engine::Ask(&ImagesService::GetAlbum, request);
    if (!answer || answer.Data.images().empty()) break;
    albums.push_back({number, {answer.Data.images().begin(), answer.Data.images().end()}});
  }
  m_albums = std::move(albums);
  if (!std::ranges::count(m_albums, uint64_t(m_album), &UserAlbumModel::AlbumId)) m_album = 0;  // its last photo went
  m_isRead = true;
  Refresh();
}

void AlbumController::Refresh() {
  std::vector<Tile> touchable;
  m_tiles.clear();
  m_mainPhoto.clear();
  const auto add = [&](uint64_t id, const images_api::Image& photo, bool isMain) {
    touchable.push_back({m_album, id});
    const auto uploaded = engine::Loop::Wall(std::chrono::seconds(photo.uploaded_at()));
    m_tiles.append(
        QVariantMap{{QStringLiteral("id"), qulonglong(id)},
                    {QStringLiteral("address"), QString::fromStdString(PictureOf(photo.source(), "med_crop"))},
                    {QStringLiteral("date"), QString::fromStdString(shell::FormatDate(uploaded, "d"))},
                    {QStringLiteral("isMain"), isMain}});
  };
  for (const auto& album : m_albums) {
    for (const auto& photo : album.Images)
      if (m_mainPhoto.isEmpty() && IsMainPhoto(photo))
        m_mainPhoto = QString::fromStdString(PictureOf(photo.thumbnail(), "principal"));
    if (m_album == 0)
      add(album.AlbumId, album.Images.front(), false);
    else if (uint64_t(m_album) == album.AlbumId)
      for (const auto& photo : album.Images) add(photo.id(), photo, IsMainPhoto(photo));
  }
  m_touchable.Show(std::move(touchable));
  Q_EMIT changed();
}

void AlbumController::Press(const Tile& tile) {
  if (tile.Album != 0) return AskAbout(tile.Id);
  m_album = int(tile.Id);
  Refresh();
}

void AlbumController::AskAbout(uint64_t photo) {
  if (!m_isOwn) return;
  const engine::Reply<engine::Nothing> done(this, [this](const engine::Result<engine::Nothing>& answer) {
    if (answer) m_reading = Read();
  });
  auto& photos = Get<OwnPhotos>();
  shell::Ask({.size = shell::QuestionSize::Small,
              .title = "ALBUM_PHOTO"_text,
              .decline = "ALBUM_DELETE"_text,
              .success = "ALBUM_MY_PICTURE"_text,
              .DeclineAction = {this, [&photos, photo, done] { photos.Delete(photo, done); }},
              .SuccessAction = {this, [&photos, photo, done] { photos.SetFace(photo, done); }},
              .CloseAction = {this, [] {}},
              .BackgroundCloseAction = {this, [] {}}});
}

engine::Routine AlbumController::GetAlbum(uint64_t album) {
  images_api::GetAlbumContentRequest request;
  request.set_user_id(m_userId);
  request.set_album_id(album);
  const auto answer = co_await engine::Ask(&ImagesService::GetAlbum, request);
  if (!answer || answer.Data.images().empty()) co_return;
  const UserAlbumModel fresh{album, {answer.Data.images().begin(), answer.Data.images().end()}};
  const auto known = std::ranges::find(m_albums, album, &UserAlbumModel::AlbumId);
  if (known == m_albums.end())
    m_albums.push_back(fresh);
  else
    *known = fresh;
  Refresh();
}

engine::Routine AlbumController::UploadPhoto(bool isNewFace) {
  if (!m_isOwn || m_isUploading) co_return;
  Set(m_isUploading, true);
  const uint64_t album = m_album ? uint64_t(m_album) : FirstAlbum;
  const std::string title = shell::MobileLocalization::Get("ALBUM_ADD");
  const auto picked = co_await engine::Ask(&engine::PhotoPicker::Pick, title);
  if (picked.Code == engine::Status::Cancelled) {  // the player turned back
    Set(m_isUploading, false);
    co_return;
  }
  co_await engine::NextFrame();  // a large photo takes its time: the screen says so first
  co_await engine::NextFrame();
  const std::string photo = picked ? PhotoIn(picked.Data) : std::string();
  if (photo.empty()) {
    qWarning("[AlbumController] Upload photo failed with error: %s",
             picked ? "it is no picture, or too small" : picked.Error.c_str());
    Set(m_isUploading, false);
    co_return Tell("UPLOAD_PHOTO_FAIL"_text, false);
  }
  const auto uploaded = [this, album, isNewFace](const engine::Result<engine::Nothing>& answer) {
    Set(m_isUploading, false);
    if (!answer) return;
    if (isNewFace) {
      m_reading = Read();
      return;
    }
    m_album = int(album);
    GetAlbum(album);
  };
  Get<OwnPhotos>().Upload(album, photo, isNewFace, {this, uploaded});
}

}  // namespace social
