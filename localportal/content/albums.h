#pragma once
#include <string>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/images/images.pb.h"

namespace localportal {

struct Resident;

// Players' photos, in albums that count from 1. The web server has them under /photos.
class Albums {
 public:
  using Image = quillongames::api::images::Image;

  explicit Albums(Portal& portal);

  std::vector<Image> Read(int64_t owner, uint64_t album);
  Image Add(int64_t owner, uint64_t album, const std::string& photo, int64_t when = Database::Now());
  // From now on it is the owner's picture. False if they have no such photo.
  bool Choose(int64_t owner, int64_t photo);
  // The owner's figure is their picture again.
  void ChooseNone(int64_t owner);
  bool Delete(int64_t owner, int64_t photo);
  // The one that was chosen; 0 without.
  int64_t Chosen(int64_t owner);
  int64_t CountOf(int64_t owner);
  std::string Bytes(int64_t photo);

 private:
  void TakePhotos(const Resident& who);
  Image Describe(const Database::Row& row) const;

  Portal& m_portal;
  Database& m_database;
  const std::string m_address;
};

}  // namespace localportal
