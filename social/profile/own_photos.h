#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "quillongames/api/images/images.pb.h"

namespace social {

namespace images_api = quillongames::api::images;

// Brings the player's photos to their albums, deletes them, and makes one of them their face. What has begun is
// finished and told, even if its screen has closed meanwhile.
class OwnPhotos : public engine::Service {
 public:
  OwnPhotos();
  ~OwnPhotos() override { EndLife(); }

  // The photo as JPEG.
  engine::Routine Upload(uint64_t album, std::string photo, bool isNewFace, engine::Reply<engine::Nothing> done);
  // It stands for the player from now on, here and on all other screens.
  void SetFace(uint64_t photo, engine::Reply<engine::Nothing> done);
  void Delete(uint64_t photo, engine::Reply<engine::Nothing> done);

 private:
  template <class Request>
  engine::Routine Change(uint64_t photo, auto call, const char* told, engine::Reply<engine::Nothing> done);
  void ReadFace();

  int m_wishes = 0;  // for a face: only the last one counts, however long a photo is on its way
};

}  // namespace social
