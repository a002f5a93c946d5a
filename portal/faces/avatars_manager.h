#pragma once
#include <list>
#include <map>
#include <vector>

#include "shell/toolkit/player/avatars_manager.h"

namespace portal {

// Fetches players' faces and keeps the ones seen last, for the lobby, tables, chat and friends alike. A face that many
// ask for at once is fetched once.
class AvatarsManager : public shell::IAvatarsManager {
 public:
  static constexpr size_t MAX_CACHED_AVATARS = 200;
  static constexpr int MAX_DOWNLOAD_ATTEMPTS = 2;  // for a user; then their face is left alone for a while
  static constexpr double SecondsUntilNextAttempt = 60;

  AvatarsManager();

  void LoadAvatar(const std::string& userId, const std::string& avatarUrl, shell::AvatarDisplay display,
                  engine::Reply<QImage> reply) override;
  // The same picture in another size: its address holds "=sd", "/sd/" or "{0}" in place of the size's name.
  static std::string FormatAvatarUrl(std::string avatarUrl, shell::AvatarDisplay display);

 private:
  struct Face {
    std::string UserId, Address;
    QImage Picture;  // none while it is on its way
    std::vector<engine::Reply<QImage>> Waiting;
  };
  void Arrived(const std::string& address, const engine::Result<QImage>& answer);
  void Forget();

  std::list<Face> m_faces;  // the one asked for last comes first
  struct Failures {
    int Count = 0;
    double Last = 0;
    engine::Status Why = engine::Status::NotFound;
  };
  std::map<std::string, Failures> m_failures;  // by user
  int m_session = 0;
};

}  // namespace portal
