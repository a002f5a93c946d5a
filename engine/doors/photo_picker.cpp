#include "engine/doors/photo_picker.h"

namespace engine {
namespace {

const Provides<PhotoPicker, PlayPhotoPicker> photoPicker;

}  // namespace

void PlayPhotoPicker::Pick(Reply<std::string> reply) {
  Record("Pick");
  if (const auto path = std::exchange(m_next, std::nullopt)) return reply.Succeed(*path);
  reply.Fail(Status::Cancelled, "nothing was chosen");
}

}  // namespace engine
