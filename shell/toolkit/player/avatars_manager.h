#pragma once
#include <QtGui/QImage>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"

namespace shell {

// The sizes in which players' pictures are served.
enum class AvatarDisplay { DEFAULT, HD, MAXI, CABECERA, NORMAL, SD, ROOMS, SIZE };

// Fetches players' pictures and keeps them. While no room provides it, players are shown without a picture.
class IAvatarsManager : public engine::Service {
 public:
  // A picture that cannot be had is a failure: NotFound if there is none.
  virtual void LoadAvatar(const std::string& userId, const std::string& avatarUrl, AvatarDisplay display,
                          engine::Reply<QImage> reply) = 0;
};

}  // namespace shell
