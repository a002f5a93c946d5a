#pragma once
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// The device's own list of photos, from which the player chooses one. The program puts the real one in place.
class PhotoPicker : public Service {
 public:
  // The path of a picture on this device. Cancelled if the player turns back.
  virtual void Pick(const std::string& title, Reply<std::string> reply) = 0;
};

// For stories: the player chooses what the test says, or turns back.
class PlayPhotoPicker : public PhotoPicker, public Recorder {
 public:
  void Pick(const std::string& title, Reply<std::string> reply) override;
  void ChooseNext(std::string path) { m_next = std::move(path); }

 private:
  std::optional<std::string> m_next;
};

}  // namespace engine
