#pragma once
#include <memory>

#include "engine/component.h"
#include "engine/latest.h"

namespace liveops {
class Countdown;
}
namespace quillongames::api::liveops {
class MainLobby;
}

namespace portal {

// The top bar's free chips: a gift that live-ops has ready every so often, and that the shop hands out. The button is
// there only while they wait for the player.
class FreeChipsButtonComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)

 public:
  using Component::Component;
  bool IsReady() const { return m_isReady; }

 private:
  void Awake() override;
  void Update(double) override;
  void Initialize();
  void TakeTimer(const quillongames::api::liveops::MainLobby& lobby);
  engine::Routine ReadAnew();
  // The shop shows the same countdown.
  void TellRemaining() const;

  std::shared_ptr<liveops::Countdown> m_countdown;  // none while live-ops offers nothing
  bool m_isReady = false;
  engine::Latest m_reading;
};

}  // namespace portal
