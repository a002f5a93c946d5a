#include "engine/doors/photo_picker.h"

namespace engine {
namespace {

const Provides<PhotoPicker, PlayPhotoPicker> photoPicker;

}  // namespace

void PlayPhotoPicker::Pick(const std::string& title, Reply<std::string> reply) {
  Record("Pick " + title);
  if (const auto path = std::exchange(m_next, std::nullopt)) return reply.Succeed(*path);
  reply.Fail(Status::Cancelled, "nothing was chosen");
}

}  // namespace engine
