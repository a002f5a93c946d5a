#pragma once
#include <QtCore/QVariant>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "shell/toolkit/list/listed.h"
#include "social/profile/own_photos.h"

namespace social {

// A player's photo albums: first the albums, then the photos in one. The owner adds photos, and touches one to make it
// their picture or to delete it.
class AlbumController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList tiles MEMBER m_tiles NOTIFY changed)  // {id, address, date, isMain}
  Q_PROPERTY(QString owner MEMBER m_owner NOTIFY changed)
  Q_PROPERTY(int album MEMBER m_album NOTIFY changed)  // the open one; 0: all of them
  Q_PROPERTY(bool isOwn MEMBER m_isOwn NOTIFY changed)
  Q_PROPERTY(bool isRead MEMBER m_isRead NOTIFY changed)
  Q_PROPERTY(bool isUploading MEMBER m_isUploading NOTIFY changed)
  Q_PROPERTY(QString mainPhoto MEMBER m_mainPhoto NOTIFY changed)  // the player's picture; empty without one

 public:
  static constexpr int PHOTO_UPLOAD_MINIM_SIZE = 300;

  using Component::Component;
  void ShowUserAlbums(const std::string& userId, const std::string& userName);

 private:
  struct UserAlbumModel {
    uint64_t AlbumId = 0;
    std::vector<images_api::Image> Images;
  };
  struct Tile {
    int Album = 0;  // in which the photo lies; 0: it is an album itself
    uint64_t Id = 0;
    std::string Name() const { return std::to_string(Album) + ":" + std::to_string(Id); }
  };
  void Awake() override;
  engine::Routine Read();
  engine::Routine GetAlbum(uint64_t album);
  engine::Routine UploadPhoto(bool isNewFace);
  void AskAbout(uint64_t photo);
  void Press(const Tile& tile);
  void Refresh();

  std::string m_userId;
  std::vector<UserAlbumModel> m_albums;
  engine::Latest m_reading;
  shell::Listed<Tile> m_touchable{&Tile::Name};  // an upload ends at any moment, and shows its album
  QVariantList m_tiles;
  QString m_owner, m_mainPhoto;
  int m_album = 0;
  bool m_isOwn = false, m_isRead = false, m_isUploading = false;
};

}  // namespace social
